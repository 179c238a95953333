#include "online/FriendRules.h"

#include <algorithm>

#include "core/G.h"
#include "save/PlayerSave.h"

namespace Veltrane::Online {

template <class Test>
static int CountFriends(Test test) {
    return int(std::ranges::count_if(G::S().friends, [&](const auto& f) { return test(*f); }));
}

int FriendRules::EnergyClaimedToday() {
    int claimed = CountFriends([](const FriendState& f) { return f.giftClaimed; });
    return std::max(GiftEnergy * claimed, G::S().giftEnergyToday);
}

void FriendRules::NoteClaimed(int energy) {
    G::S().giftEnergyToday += std::max(0, energy);
}

int FriendRules::PendingGifts() {
    return CountFriends([](const FriendState& f) { return f.giftFromThem && !f.giftClaimed; });
}

int FriendRules::GiftsSendable() {
    return CountFriends([](const FriendState& f) { return !f.giftSentToday; });
}

}  // namespace Veltrane::Online
