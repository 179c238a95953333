#include "meta/IdleSystem.h"

#include <algorithm>
#include <cmath>

#include "core/Calendar.h"
#include "core/Events.h"
#include "core/G.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "engine/base/Numbers.h"
#include "meta/AlchemySystem.h"
#include "meta/CultivationSystem.h"
#include "meta/DongPhuSystem.h"
#include "meta/HeroStats.h"
#include "meta/InventorySystem.h"
#include "meta/PetSystem.h"
#include "meta/ProgressSystem.h"
#include "meta/Sect.h"
#include "meta/VeinSystem.h"
#include "meta/Wallet.h"

namespace Veltrane::Meta {

int IdleSystem::CapHours() const {
    int extra = ToInt(RoundEven(G::Hero->Current()->Stats[Stat::idleCap]));
    return std::max(24, G::Data->B().idleBaseHours + extra);
}

double IdleSystem::ElapsedSeconds() const {
    int64_t& start = G::S().idleStartUtc;
    int64_t now = TimeUtil::NowUnix();
    if (start < 1 || now < start) start = now;
    return std::clamp(float(now - start), 0.f, float(CapHours() * 3600));
}

double IdleSystem::TideSeconds(double from, double to) {
    if (from >= to) return 0;
    auto day = [](double t) { return (ToLong(t) + ZoneSeconds) / SecondsPerDay; };
    double sum = 0;
    for (int64_t d = day(from) - 1; d <= day(to); d++) {
        for (int hour : TideStart) {
            double start = double(hour * 3600 + d * SecondsPerDay - ZoneSeconds);
            sum += std::max(0.0, std::min(to, start + TideHours * 3600) - std::max(from, start));
        }
    }
    return sum;
}

bool IdleSystem::InTide(int& minutesLeft) {
    int second = int((TimeUtil::NowUnix() + ZoneSeconds) % SecondsPerDay);
    for (int hour : TideStart) {
        int left = (hour + TideHours) * 3600 - second;
        if (left <= 0 || left > TideHours * 3600) continue;
        minutesLeft = (left + 59) / 60;
        return true;
    }
    minutesLeft = 0;
    return false;
}

double IdleSystem::RewardSeconds() const {
    double elapsed = ElapsedSeconds(), start = double(G::S().idleStartUtc);
    return elapsed + TideSeconds(start, start + elapsed);
}

float IdleSystem::GoldPerMinute(bool gear) const {
    const BalanceDef& b = G::Data->B();
    float gold = b.idleGoldPerMin * std::pow(b.idleGoldGrowth, G::Progress->ProgressIndex());
    if (gear) gold *= 1 + G::Hero->Current()->Stats[Stat::goldGain];
    return gold * 1.2f;
}

float IdleSystem::VeinBonus() const {
    float bonus = 0;
    if (G::Vein) bonus += G::Vein->IdleBonus();
    if (G::DongPhu) bonus += G::DongPhu->IdleBonus();
    return bonus + Sect::ArrayIdleBonus();
}

float IdleSystem::TuViPerMinute() const {
    double pills = double(G::Cult->PillValue()) * double(G::Data->B().idlePillEqPerHour);
    return float(double(1.4f + VeinBonus() + Sect::ArrayTuViBonus()) * pills / 60);
}

int64_t IdleSystem::Carry(std::string_view id, float x, bool commit) {
    PlayerSave& s = G::S();
    s.idleCarry.resize(s.idleCarryIds.size());
    size_t at = size_t(std::ranges::find(s.idleCarryIds, id) - s.idleCarryIds.begin());
    float amount = (at < s.idleCarry.size() ? s.idleCarry[at] : 0) + std::max(0.f, x);
    float whole = std::floor(amount);
    if (!commit) return ToLong(whole);
    if (at == s.idleCarry.size()) {
        s.idleCarryIds.emplace_back(id);
        s.idleCarry.push_back(0);
    }
    s.idleCarry[at] = amount - whole;
    return ToLong(whole);
}

Reward IdleSystem::Preview(double seconds, bool commit) const {
    float minutes = float(seconds / 60), progress = G::Progress->ProgressIndex();
    Reward reward;
    reward.Add("gold", ToLong(minutes * GoldPerMinute(true) * (1 + VeinBonus())));
    reward.Add("tuvi", ToLong(minutes * TuViPerMinute()));
    auto addCarried = [&](const char* id, float amount) { reward.Add(id, Carry(id, amount, commit)); };
    addCarried("pill", minutes * G::Data->B().idlePillPerHour / 60);
    addCarried("forgeStone", minutes * (2 + 0.2f * progress) / 60);
    addCarried("scroll", minutes / 240);
    if (G::Dan && G::Dan->On()) addCarried("herb", minutes / 60);
    if (G::Pets && G::Pets->Unlocked()) addCarried("petFood", minutes * (4 + 0.04f * progress) / 60);
    return reward;
}

Reward IdleSystem::Claim() {
    Reward reward = Preview(RewardSeconds(), true);
    reward.Grant();
    int64_t drops = Carry("gear", float(ElapsedSeconds() / 7200), true);
    int center = std::clamp(ToInt(G::Progress->ProgressIndex() / 10), 0, 3);
    for (int64_t i = 0; i < drops; i++) reward.Gear.push_back(G::Inv->DropForStage(center));
    G::S().idleStartUtc = TimeUtil::NowUnix();
    Events::Track("idle");
    Events::RaiseInventory();
    G::Save();
    return reward;
}

int IdleSystem::QuickFreeLeft() const {
    return QuickFree - G::S().quickIdleUsed;
}

int IdleSystem::QuickGemCost() const {
    int used = G::S().quickIdleUsed;
    return used < QuickFree ? 0 : 50 * used + 50;
}

bool IdleSystem::QuickAvailable() const {
    return G::S().quickIdleUsed < QuickPerDay;
}

Reward IdleSystem::GrantQuick() {
    Reward reward = Preview(QuickSeconds, true);
    reward.Grant();
    G::Save();
    return reward;
}

std::optional<Reward> IdleSystem::QuickIdle() {
    if (!QuickAvailable() || !G::Wallet->TrySpend("gem", QuickGemCost())) return {};
    G::S().quickIdleUsed++;
    return GrantQuick();
}

int IdleSystem::QuickAdsLeft() const {
    return std::max(0, QuickAdsPerDay - G::S().quickIdleAds);
}

std::optional<Reward> IdleSystem::QuickIdleAd() {
    if (QuickAdsLeft() < 1) return {};
    G::S().quickIdleAds++;
    return GrantQuick();
}

}  // namespace Veltrane::Meta
