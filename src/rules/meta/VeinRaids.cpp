#include <algorithm>

#include "core/Calendar.h"
#include "core/DetMath.h"
#include "core/Events.h"
#include "core/G.h"
#include "core/TimeUtil.h"
#include "engine/base/Numbers.h"
#include "meta/HeroStats.h"
#include "meta/Lists.h"
#include "meta/VeinSystem.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineHash.h"

namespace Veltrane::Meta {

namespace {

constexpr int64_t lookBack = 48 * 3600;
constexpr size_t raidsLogged = 40;

int64_t HourOf(int64_t unix) {
    return (unix + ZoneSeconds) / 3600;
}

// Without a world of players a nameless wanderer comes.
PlayerPtr Nameless(const VeinGradeDef& g, uint32_t hash) {
    auto raider = std::make_shared<PlayerSnapshot>();
    raider->Name = Loc::T("Tán tu vô danh");
    float share = g.powLo + (g.powHi - g.powLo) * OnlineHash::U01(hash ^ 0x51);
    raider->Power = ToLong(VeinSystem::TypicalPower() * double(share));
    return raider;
}

double ChanceToTake(const PlayerSnapshot& raider, double holderPower, double spread) {
    double ahead = DetMath::LogD(double(std::max<int64_t>(1, raider.Power)) / holderPower);
    return 1 / (1 + DetMath::ExpD(-ahead / spread));
}

}  // namespace

// Hour by hour from the last check: who comes and who wins follows from the player, the node and the hour.
int VeinSystem::SimulateRaids() {
    if (!On() || !LocalOnlineService::Authority) return 0;
    PlayerSave& s = G::S();
    int64_t now = TimeUtil::NowUnix();
    double power = double(std::max<int64_t>(1, G::Hero->Power()));
    double spread = std::max(0.05, double(D().raidSigma));
    int lost = 0;

    RecordList<VeinHold> holds = s.veins;
    for (const auto& hold : holds) {
        const VeinNodeDef* node = Node(hold->node);
        if (hold->lostAt > 0 || !node) continue;
        const VeinGradeDef& g = GradeDef(node->grade);
        int64_t start = std::max({hold->raidChecked, hold->shieldUntil, now - lookBack});
        for (int64_t hour = HourOf(start) + 1; hour <= HourOf(now); ++hour) {
            uint32_t hash = OnlineHash::Hash(OnlineHash::Fnv(s.playerId.empty() ? "p" : s.playerId),
                                             OnlineHash::Fnv(node->id), uint32_t(hour));
            if (OnlineHash::U01(hash) >= g.attack) continue;
            PlayerPtr raider = G::Online ? G::Online->VeinRaider(node->id, node->grade, hour) : Nameless(g, hash);
            if (!raider) continue;

            bool taken = ChanceToTake(*raider, power, spread) > double(OnlineHash::U01(hash ^ 0x9E37));
            int64_t time = hour * 3600 - ZoneSeconds;
            Log({time, node->id, raider->Name, raider->Id, taken ? 0 : 1, raider->Avatar, raider->RealmStep,
                 raider->Power});
            if (!taken) continue;
            hold->lostTo = raider->Name;
            hold->lostAt = time;
            ++lost;
            break;
        }
        hold->raidChecked = now;
    }
    if (lost) Events::Track("veinLost", lost);
    G::Save();
    return lost;
}

PlayerPtr VeinSystem::Raider(const VeinLog& l) const {
    const VeinNodeDef* node = Node(l.node);
    return node && G::Online ? G::Online->VeinRaider(node->id, node->grade, HourOf(l.time)) : nullptr;
}

void VeinSystem::Log(VeinLog entry) {
    auto& log = G::S().veinLog;
    log.push_back(std::make_shared<VeinLog>(std::move(entry)));
    std::ranges::stable_sort(log, std::less(), [](const auto& l) { return l->time; });
    KeepNewest(log, raidsLogged);
}

bool VeinSystem::CanRevenge(const VeinLog* l) const {
    return l && l->kind == 0 && !l->avenged && !l->revengeTried &&
           double(D().revengeHours) * 3600 > double(TimeUtil::NowUnix() - l->time);
}

void VeinSystem::Revenge(const std::shared_ptr<VeinLog>& l, const std::function<void(bool)>& done) {
    const VeinNodeDef* node = l ? Node(l->node) : nullptr;
    if (!node || !CanRevenge(l.get())) return done(false);
    Seize(*node, done, l);
}

bool VeinSystem::HasNews() const {
    return std::ranges::any_of(G::S().veinLog,
                               [&](const auto& l) { return CanRevenge(l.get()) && l->time > G::S().veinSeen; });
}

void VeinSystem::MarkSeen() {
    G::S().veinSeen = TimeUtil::NowUnix();
    G::Save();
}

}  // namespace Veltrane::Meta
