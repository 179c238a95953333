#include "online/WorshipRules.h"

#include <algorithm>

#include "core/Events.h"
#include "core/G.h"
#include "engine/base/Numbers.h"
#include "meta/IdleSystem.h"
#include "online/OnlineHash.h"
#include "online/WorldTime.h"

namespace Veltrane::Online {

static constexpr int AllBoards = 0b1111;

static int DoneToday() {
    return G::S().worshipDay == TimeUtil::DayKey() ? G::S().worshipMask : 0;
}

bool WorshipRules::Done(Board b) {
    return DoneToday() >> int(b) & 1;
}
bool WorshipRules::AnyLeft() {
    return (DoneToday() & AllBoards) != AllBoards;
}

int64_t WorshipRules::Gold() {
    return std::max<int64_t>(2000, ToLong(G::Idle->GoldPerMinute(true) * 20));
}

std::optional<Reward> WorshipRules::Claim(Board b) {
    if (Done(b)) return {};
    G::S().worshipMask = DoneToday() | 1 << int(b);
    G::S().worshipDay = TimeUtil::DayKey();
    Reward reward = Reward().Add("gold", Gold());
    reward.Grant();
    Events::Track("worship");
    G::Save();
    return reward;
}

int WorshipRules::Count(std::string_view playerId, Board b) {
    int64_t now = WorldTime::Now();
    uint32_t h = OnlineHash::Hash(OnlineHash::Fnv(playerId), uint32_t(int(b) + 17), uint32_t(WorldTime::DayIndex(now)));
    float day = float(WorldTime::SecOfDay(now)) / 86400;
    return ToInt((0.75f * day + 0.25f) * (740 * OnlineHash::U01(h) + 160)) + Done(b);
}

}  // namespace Veltrane::Online
