#include <algorithm>
#include <numeric>

#include "core/Events.h"
#include "core/G.h"
#include "core/TimeUtil.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "meta/DongPhuSystem.h"
#include "meta/Lists.h"
#include "meta/Wallet.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineHash.h"
#include "save/SaveManager.h"

namespace Veltrane::Meta {

namespace {

using Rules = DongPhuRules;
constexpr int64_t unopened = -1;
constexpr size_t caches = 4, digs = 3;

PlayerPtr Player(std::string_view id) {
    return G::Online && !id.empty() ? G::Online->GetPlayer(id) : nullptr;
}

}  // namespace

int64_t DongPhuSystem::Round(float x) {
    return std::max<int64_t>(100, ToLong(100 * double(RoundEven(x / 100))));
}

std::optional<SpinResult> DongPhuSystem::Spin() {
    G::SaveMgr->Urgent();
    Regen();
    SpinResult result;
    result.Bet = Bet();
    if (!G::Wallet->Spend("spin", result.Bet)) return {};

    DongPhuState& s = S();
    if (s.guided >= 1)
        result.Kind = s.guided-- == 2 ? SpinKind::Attack : SpinKind::Raid;
    else
        result.Kind = Rules::Pick(_rng.Value());
    result.Reels = Rules::Reels(result.Kind, _rng);

    float pay = Pay() * float(result.Bet);
    if (int64_t pearls = Rules::Payout(result.Kind)) result.Pearls = Round(pay * float(pearls));
    if (result.Kind == SpinKind::Shield) {
        if (s.shields < Rules::MaxShields)
            ++s.shields;
        else
            result.Pearls = Round(pay * 10000);
    }
    if (result.Kind == SpinKind::Spins) result.Spins = 10 * result.Bet;
    if (result.Pearls >= 1) G::Wallet->Add("pearl", result.Pearls);
    if (result.Spins >= 1) G::Wallet->Add("spin", result.Spins);
    SetPending(result);
    ++s.spinsTotal;
    Events::Track("dongphuSpin");
    G::Save();
    return result;
}

// Whatever the spin before had left to do is dropped.
void DongPhuSystem::SetPending(const SpinResult& result) {
    DongPhuState& s = S();
    auto& hidden = G::S().hidden.raidCaches;
    s.pend.clear();
    s.pendTargets.clear();
    s.pendCaches.clear();
    hidden.clear();
    if (result.Kind == SpinKind::Raid) {
        auto target = RaidTarget();
        if (!target) return;
        s.pend = "raid";
        s.pendBet = result.Bet;
        s.pendTargets = {target->P->Id};
        hidden = RaidCaches(*target, result.Bet);
        s.pendCaches.assign(caches, unopened);
    }
    if (result.Kind == SpinKind::Attack) {
        s.pend = "attack";
        s.pendBet = result.Bet;
        for (auto pick : {&DongPhuSystem::RandomTarget, &DongPhuSystem::EnemyTarget, &DongPhuSystem::FriendTarget}) {
            auto target = (this->*pick)();
            s.pendTargets.push_back(target ? target->P->Id : "");
        }
    }
}

std::vector<PlayerPtr> DongPhuSystem::Pool() {
    std::vector<PlayerPtr> pool;
    if (!G::Online) return pool;
    for (const LeaderEntry& row : G::Online->Leaderboard(Board::Power))
        if (!row.IsMe && row.P && row.P->Id != G::S().playerId) pool.push_back(row.P);
    std::ranges::stable_sort(pool, [](const auto& a, const auto& b) { return Utf::Compare(a->Id, b->Id) < 0; });
    return pool;
}

uint32_t DongPhuSystem::Hash(std::string_view id, uint32_t salt, int64_t t) {
    return OnlineHash::Hash(OnlineHash::Fnv(id), salt, uint32_t(t));
}

DongPhuTarget DongPhuSystem::TargetOf(const PlayerPtr& p) const {
    int64_t day = TimeUtil::NowUnix() / 86400, hour = TimeUtil::NowUnix() / 3600;
    DongPhuTarget t;
    t.P = p;
    t.Village = std::max(1, Village() + int(Hash(p->Id, 208, day) % 3) - 1);
    for (uint32_t k = 0; k < t.Levels.size(); ++k) t.Levels[k] = int(Hash(p->Id, 209 + k, day) % 5) + 1;
    t.Shield = OnlineHash::U01(Hash(p->Id, 215, hour * 13 + S().attacksMade)) < Rules::BotShieldChance;
    float riches = OnlineHash::U01(Hash(p->Id, 216, hour)) * 520000 + 80000;
    t.Stash = ToLong(Rules::PayFactor(t.Village) * riches);
    t.Friend = G::Online && G::Online->IsFriend(p->Id);
    return t;
}

std::optional<DongPhuTarget> DongPhuSystem::RandomTarget() {
    auto pool = Pool();
    if (pool.empty()) return {};
    PlayerPtr drawn;
    for (int i = 0; i < 4; ++i) {
        drawn = _rng.Pick(pool);
        if (drawn->Id != S().lastTarget) break;
    }
    return TargetOf(drawn);
}

std::optional<DongPhuTarget> DongPhuSystem::EnemyTarget() {
    const auto& log = S().log;
    for (auto e = log.rbegin(); e != log.rend(); ++e) {
        if ((*e)->avenged || (*e)->kind == 1) continue;
        PlayerPtr p = Player((*e)->whoId);
        if (!p) continue;
        DongPhuTarget target = TargetOf(p);
        target.Enemy = true;
        return target;
    }
    return {};
}

std::optional<DongPhuTarget> DongPhuSystem::FriendTarget() {
    auto friends = G::Online ? G::Online->Friends() : std::vector<PlayerPtr>();
    if (friends.empty()) return {};
    return TargetOf(_rng.Pick(friends));
}

std::optional<DongPhuTarget> DongPhuSystem::RaidTarget() {
    auto pool = Pool();
    std::optional<DongPhuTarget> richest;
    for (int i = 0; i < 5 && !pool.empty(); ++i) {
        DongPhuTarget target = TargetOf(_rng.Pick(pool));
        if (!richest || target.Stash > richest->Stash) richest = target;
    }
    return richest;
}

std::optional<DongPhuTarget> DongPhuSystem::PendingTarget(std::string_view id) const {
    auto place = std::ranges::find(S().pendTargets, id);
    if (id.empty() || place == S().pendTargets.end()) return {};
    PlayerPtr p = Player(id);
    if (!p) return {};
    DongPhuTarget target = TargetOf(p);
    target.Enemy = place - S().pendTargets.begin() == 1;
    return target;
}

std::optional<int64_t> DongPhuSystem::AttackPending(std::string_view targetId, int b, bool& blocked) {
    blocked = false;
    if (b < 0 || b >= Rules::Buildings || S().pend != "attack") return {};
    auto target = PendingTarget(targetId);
    if (!target) return {};
    S().pend.clear();
    return Attack(*target, b, std::max(1, S().pendBet), blocked);
}

int64_t DongPhuSystem::Attack(const DongPhuTarget& t, int b, int bet, bool& blocked, DongPhuLog* revenge) {
    DongPhuState& s = S();
    blocked = t.Shield;
    float mult = 1 + 0.15f * float(t.Levels[size_t(b)]);
    int64_t pearls = Round(mult * (Pay() * Rules::AttackBase * float(std::max(1, bet))) * (blocked ? 0.3f : 1));
    G::Wallet->Add("pearl", pearls);
    ++s.attacksMade;
    s.lastTarget = t.P->Id;
    if (revenge) revenge->avenged = true;
    s.gained += pearls;
    Events::Track("dongphuAttack");
    G::Save();
    return pearls;
}

std::optional<int64_t> DongPhuSystem::Revenge(int64_t time, int b, bool& blocked) {
    blocked = false;
    if (b < 0 || b >= Rules::Buildings) return {};
    auto open = [&](const auto& e) { return e->time == time && !e->avenged && e->kind != 1 && !e->whoId.empty(); };
    auto entry = std::ranges::find_if(S().log, open);
    PlayerPtr p = entry == S().log.end() ? nullptr : Player((*entry)->whoId);
    if (!p) return {};
    std::shared_ptr<DongPhuLog> avenged = *entry;
    return Attack(TargetOf(p), b, 1, blocked, avenged.get());
}

std::vector<int64_t> DongPhuSystem::RaidCaches(const DongPhuTarget& t, int bet) {
    std::array<float, caches> shares{0.18f, 0.09f, 0.05f, 0};
    _rng.Shuffle(shares);
    int64_t times = std::max(1, bet), most = ToLong(Pay() * Rules::RaidCap * float(times));
    std::vector<int64_t> amounts;
    for (float share : shares) {
        int64_t amount = std::max<int64_t>(100, ToLong(double(share) * double(t.Stash * times)));
        amounts.push_back(share > 0 ? std::min(most, amount) : 0);
    }
    return amounts;
}

std::optional<int64_t> DongPhuSystem::Dig(int i, bool& done) {
    done = false;
    DongPhuState& s = S();
    auto& hidden = G::S().hidden.raidCaches;
    // Older games kept the amounts in the open.
    if (s.pend == "raid" && hidden.empty() && s.pendCaches.size() == caches && !Contains(s.pendCaches, unopened)) {
        hidden = s.pendCaches;
        s.pendCaches.assign(caches, unopened);
    }
    if (s.pend != "raid" || s.pendTargets.empty() || hidden.size() != caches || s.pendCaches.size() != caches)
        return {};
    if (i < 0 || i >= int(caches) || s.pendCaches[size_t(i)] >= 0) return {};

    int64_t found = s.pendCaches[size_t(i)] = hidden[size_t(i)];
    auto opened = s.pendCaches;
    std::erase(opened, unopened);
    if (opened.size() >= digs) {
        s.pend.clear();
        RaidDone(std::accumulate(opened.begin(), opened.end(), int64_t(0)));
        done = true;
    }
    G::Save();
    return found;
}

void DongPhuSystem::RaidDone(int64_t total) {
    if (total > 0) G::Wallet->Add("pearl", total);
    ++S().raidsMade;
    S().gained += total;
    Events::Track("dongphuRaid");
}

}  // namespace Veltrane::Meta
