#pragma once

#include "core/Names.h"

namespace Veltrane::Online {

struct FriendRules {
    static constexpr int MaxFriends = 30, MaxIncoming = 8;
    static constexpr int GiftEnergy = 2, GiftEnergyDaily = 20;

    static int EnergyClaimedToday();
    static void NoteClaimed(int energy);  // the caller saves
    static int PendingGifts();
    static int GiftsSendable();
};

}  // namespace Veltrane::Online
