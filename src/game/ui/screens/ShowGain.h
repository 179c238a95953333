#pragma once

#include <string>

#include "core/G.h"
#include "net/ReplyRecords.h"
#include "net/TxReply.h"
#include "ui/RewardPopup.h"
#include "ui/UIManager.h"

namespace Veltrane::UI {

// What a command has granted, laid out for the player.
inline void ShowGain(std::string title, const TxReply& reply) {
    const auto gain = reply.Result<RewardOut>();
    G::UI->Open<RewardPopup>(std::move(title), gain ? gain->ToReward() : Reward());
}

}  // namespace Veltrane::UI
