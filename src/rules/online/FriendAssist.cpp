#include "online/FriendAssist.h"

#include <algorithm>

#include "core/G.h"
#include "core/TimeUtil.h"
#include "meta/Lists.h"
#include "online/LocalOnlineService.h"

namespace Veltrane::Online {

static std::vector<std::string>& UsedToday() {
    PlayerSave& s = G::S();
    if (std::string today = TimeUtil::DayKey(); s.assistDay != today) {
        s.assistDay = today;
        s.assistUsed.clear();
    }
    return s.assistUsed;
}

int FriendAssist::Left() {
    return std::max(0, PerDay - int(UsedToday().size()));
}

bool FriendAssist::Helped(std::string_view playerId) {
    return Contains(UsedToday(), playerId);
}

PlayerPtr FriendAssist::Pick() {
    if (!G::Online || Left() < 1) return nullptr;
    PlayerPtr best;
    for (const PlayerPtr& p : G::Online->Friends())
        if (p && !Helped(p->Id) && (!best || p->Power > best->Power)) best = p;
    return best;
}

void FriendAssist::Use(const std::string& playerId) {
    if (!Helped(playerId)) UsedToday().push_back(playerId);
    G::Save();
}

float FriendAssist::Mult(int64_t friendPower, int64_t myPower) {
    return std::clamp(float(friendPower) / float(std::max<int64_t>(1, myPower)), 0.6f, 1.7f) * 0.35f;
}

}  // namespace Veltrane::Online
