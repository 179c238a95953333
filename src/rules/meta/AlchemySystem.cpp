#include "meta/AlchemySystem.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

#include "core/Events.h"
#include "core/G.h"
#include "core/Loc.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "data/StatUtil.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "meta/CultivationSystem.h"
#include "meta/HeroStats.h"
#include "meta/IdleSystem.h"
#include "meta/Lists.h"
#include "meta/ProgressSystem.h"
#include "meta/Wallet.h"

namespace Veltrane::Meta {

const std::array<std::string, 9>& AlchemySystem::RankNums() {
    static const std::array<std::string, 9> names{Loc::T("Nhất"), Loc::T("Nhị"), Loc::T("Tam"),
                                                  Loc::T("Tứ"),   Loc::T("Ngũ"), Loc::T("Lục"),
                                                  Loc::T("Thất"), Loc::T("Bát"), Loc::T("Cửu")};
    return names;
}

const AlchemyDef& AlchemySystem::D() {
    return G::Data->Meta.alchemy;
}

int AlchemySystem::RankMax() const {
    return std::max(1, int(D().ranks.size()));
}
int AlchemySystem::Rank() const {
    return std::clamp(G::S().danRank, 1, RankMax());
}

std::string AlchemySystem::RankName(int rank) const {
    const auto& ranks = D().ranks;
    return rank >= 1 && rank <= int(ranks.size()) ? ranks[rank - 1].name.str() : Loc::T("Luyện Đan Sư");
}

int AlchemySystem::ExpNeed() const {
    return D().ranks.empty() ? 0 : D().ranks[Rank() - 1].exp;
}

bool AlchemySystem::ExamReady() const {
    return !IsMaxRank() && G::S().danExp >= ExpNeed();
}

const DanRecipeDef* AlchemySystem::ExamRecipe() const {
    return IsMaxRank() ? nullptr : Recipe(D().ranks[Rank() - 1].exam);
}

std::string AlchemySystem::RankIcon(int rank) {
    return rank > 6 ? "dan_rank_3" : rank > 3 ? "dan_rank_2" : "dan_rank_1";
}

const DanRecipeDef* AlchemySystem::Recipe(std::string_view id) const {
    return FindDef(D().recipes, id);
}
const DanPillDef* AlchemySystem::Pill(std::string_view id) const {
    return FindDef(D().pills, id);
}

bool AlchemySystem::Mastered(const DanRecipeDef& r) const {
    return Contains(G::S().danMastered, r.id);
}

int64_t AlchemySystem::GoldCost(const DanRecipeDef& r) const {
    return ToLong(std::max(100.f, G::Idle->GoldPerMinute(true) * 60 * r.goldHours));
}

int AlchemySystem::FreeLeft() const {
    const MiniGameDef* game = G::Data->MiniGames.Find("alchemy");
    return game ? G::Progress->MiniPlaysLeft(*game) : 0;
}

bool AlchemySystem::CanAfford(const DanRecipeDef* r, int times, bool free) const {
    if (!r || times < 1) return false;
    return free ||
           (G::Wallet->Has("herb", int64_t(times) * r->herb) &&
            G::Wallet->Has("herbRare", int64_t(times) * r->herbRare) && G::Wallet->Has("gold", times * GoldCost(*r)));
}

bool AlchemySystem::Pay(const DanRecipeDef& r, int times, bool free) {
    if (!Unlocked(r)) {
        Events::ShowToast(Loc::F("{0} mở ở {1}", r.name.str(), RankName(r.rank)));
        return false;
    }
    if (free) {
        const MiniGameDef* game = G::Data->MiniGames.Find("alchemy");
        return game && G::Progress->UseMiniPlay(*game);
    }
    const std::pair<const char*, int64_t> herbs[]{{"herb", int64_t(times) * r.herb},
                                                  {"herbRare", int64_t(times) * r.herbRare}};
    for (auto [id, cost] : herbs) {
        if (G::Wallet->Has(id, cost)) continue;
        Events::NeedMore(id, cost);
        return false;
    }
    if (!G::Wallet->TrySpend("gold", times * GoldCost(r))) return false;
    for (auto [id, cost] : herbs) G::Wallet->Spend(id, cost);
    return true;
}

int AlchemySystem::Yield(const DanRecipeDef* r, const std::vector<int>& grades) const {
    int pills = 0;
    for (int grade : grades) pills += r ? Clamped(r->yield, grade, 1) : 0;
    return pills;
}

int AlchemySystem::RoundGrade(const std::vector<int>& grades) {
    if (grades.empty()) return 0;
    double mean = double(std::accumulate(grades.begin(), grades.end(), 0)) / double(grades.size());
    return std::clamp(ToInt(RoundEven(mean)), 0, 3);
}

std::string AlchemySystem::GradeName(int grade) {
    static const std::array names{Loc::T("Hạ Phẩm"), Loc::T("Trung Phẩm"), Loc::T("Thượng Phẩm"), Loc::T("Cực Phẩm")};
    return Clamped(names, grade);
}

Color AlchemySystem::GradeColor(int grade) {
    return Color::Rgb(Clamped(std::array{0xB0B6C8u, 0x6FC3FFu, 0xC18BFFu, 0xFFD447u}, grade));
}

float AlchemySystem::DoubleChance() const {
    return D().doubleChance * float(Rank() - 1);
}

Reward AlchemySystem::Complete(const DanRecipeDef* r, const std::vector<int>& grades, bool exam, bool& rankUp,
                               bool& doubled) {
    rankUp = doubled = false;
    Reward reward;
    if (!r) return reward;
    int amount = Yield(r, grades);
    doubled = amount > 0 && Random::Value() < DoubleChance();
    reward.Add(r->pill, doubled ? amount * 2 : amount);

    PlayerSave& s = G::S();
    int grade = RoundGrade(grades);
    float factor = std::array{0.6f, 1.f, 1.6f, 2.5f}[grade];
    if (!IsMaxRank()) s.danExp = std::min(ExpNeed(), s.danExp + ToInt(RoundEven(float(r->exp) * factor)));
    if (grade >= 2 && !Mastered(*r)) s.danMastered.push_back(r->id);
    if (exam && grade >= 2 && ExamReady() && ExamRecipe() == r) {
        s.danRank = std::min(RankMax(), Rank() + 1);
        s.danExp = 0;
        rankUp = true;
        Events::Track("danRank", s.danRank);
    }
    reward.Grant();
    Events::Track("craft");
    G::Save();
    return reward;
}

bool AlchemySystem::QuickYields(const DanRecipeDef& r) const {
    return Yield(&r, std::vector(3, QuickGrade())) >= 1;
}

Reward AlchemySystem::Quick(const DanRecipeDef* r, int times) {
    Reward total;
    if (!r || times <= 0 || !Mastered(*r)) return total;
    if (!QuickYields(*r)) {
        Events::ShowToast(Loc::F("Luyện Nhanh {0} cần Cửu Phẩm Đan Sư", r->name.str()));
        return total;
    }
    if (!Pay(*r, times, false)) return total;
    std::vector<int> grades(3, QuickGrade());
    for (int i = 0; i < times; i++) {
        bool rankUp, doubled;
        total.Add(Complete(r, grades, false, rankUp, doubled));
    }
    return total;
}

bool AlchemySystem::Use(std::string_view pillId) {
    const DanPillDef* pill = Pill(pillId);
    if (!pill) return false;
    if (!G::Wallet->Has(pillId, 1)) {
        Events::NeedMore(pill->id, 1);
        return false;
    }
    if (pill->kind == "tuvi") return UseTuVi(*pill);
    if (pill->kind == "energy") return UseEnergy(*pill);
    if (pill->kind == "buff") {
        G::Wallet->Spend(pill->id, 1);
        AddBuff(*pill);
        return true;
    }
    Events::ShowToast(Loc::F("{0}: {1}", pill->name, pill->desc));
    return false;
}

bool AlchemySystem::UseTuVi(const DanPillDef& pill) {
    if (pill.id == "pill") return G::Cult->UsePills(1) > 0;
    if (G::Cult->Complete()) {
        Events::ShowToast(Loc::T("Đã đạt Chân Tiên viên mãn!"));
        return false;
    }
    if (pill.id == "dan_kimdan") {
        std::string today = TimeUtil::DayKey();
        if (G::S().kimDanDay == today) {
            Events::ShowToast(Loc::F("Mỗi ngày chỉ luyện hóa được một viên {0}", pill.name.str()));
            return false;
        }
        G::S().kimDanDay = today;
    }
    G::Wallet->Spend(pill.id, 1);
    G::Wallet->Add("tuvi", ToLong(G::Cult->PillValue() * pill.v));
    return true;
}

bool AlchemySystem::UseEnergy(const DanPillDef& pill) {
    PlayerSave& s = G::S();
    if (std::string today = TimeUtil::DayKey(); s.energyPillDay != today) {
        s.energyPillDay = today;
        s.energyPills = 0;
    }
    if (s.energyPills >= EnergyPillsDaily) {
        Events::ShowToast(Loc::F("Mỗi ngày chỉ dùng được {0} viên {1}", EnergyPillsDaily, pill.name.str()));
        return false;
    }
    s.energyPills++;
    G::Wallet->Spend(pill.id, 1);
    G::Wallet->Add("energy", ToLong(pill.v));
    return true;
}

void AlchemySystem::AddBuff(const DanPillDef& pill) {
    int64_t now = TimeUtil::NowUnix(), length = ToLong(pill.minutes * 60);
    auto& buffs = G::S().buffs;
    if (auto buff = FindId(buffs, pill.id))
        buff->until = std::max(buff->until, now) + length;
    else
        buffs.push_back(std::make_shared<PillBuff>(PillBuff{pill.id, now + length}));
    G::Save();
    G::Hero->Invalidate();
}

int64_t AlchemySystem::BuffLeft(std::string_view id) const {
    auto buff = FindId(G::S().buffs, id);
    return buff ? std::max<int64_t>(0, buff->until - TimeUtil::NowUnix()) : 0;
}

void AlchemySystem::AddBuffStats(StatBlock& stats) const {
    auto& buffs = G::S().buffs;
    if (buffs.empty()) return;
    std::erase_if(buffs, [now = TimeUtil::NowUnix()](const auto& buff) { return buff->until <= now; });
    for (const auto& buff : buffs) {
        const DanPillDef* pill = Pill(buff->id);
        Stat stat;
        if (!pill || !StatUtil::TryParse(pill->stat, stat)) continue;
        stats.Add(stat, pill->v);
        if (pill->v2 > 0 && stat == Stat::crit) stats.Add(Stat::critDmg, pill->v2);
    }
}

std::vector<const DanPillDef*> AlchemySystem::ActiveBuffs() const {
    std::vector<const DanPillDef*> active;
    for (const auto& buff : G::S().buffs)
        if (const DanPillDef* pill = Pill(buff->id); pill && BuffLeft(buff->id) > 0) active.push_back(pill);
    return active;
}

int64_t AlchemySystem::NextBuffEnd() const {
    int64_t end = std::numeric_limits<int64_t>::max();
    for (const auto& buff : G::S().buffs) end = std::min(end, buff->until);
    return end;
}

int AlchemySystem::Slots() const {
    return Clamped(D().slots, G::Cult->RealmIndex(), 2);
}

std::string AlchemySystem::Slot(int i) const {
    const auto& slots = G::S().danSlots;
    return i >= 0 && i < std::min(Slots(), int(slots.size())) ? slots[i] : std::string();
}

void AlchemySystem::SetSlot(int i, std::string pillId) {
    auto& slots = G::S().danSlots;
    if (i < 0 || i >= int(slots.size())) return;
    std::ranges::replace(slots, pillId, std::string());
    slots[i] = std::move(pillId);
    G::Save();
}

std::vector<const DanPillDef*> AlchemySystem::BattlePills() const {
    std::vector<const DanPillDef*> carried;
    for (int i = 0; i < Slots(); i++) {
        const DanPillDef* pill = Pill(Slot(i));
        if (pill && (pill->kind == "heal" || pill->kind == "revive") && G::Wallet->Has(pill->id, 1))
            carried.push_back(pill);
    }
    return carried;
}

void AlchemySystem::Consume(std::string_view pillId) {
    if (!pillId.empty()) G::Wallet->Spend(pillId, 1);
}

}  // namespace Veltrane::Meta
