#pragma once

#include <string>

#include "core/G.h"
#include "net/ReplyRecords.h"
#include "net/TxReply.h"
#include "ui/RewardPopup.h"
#include "ui/UIManager.h"

namespace Veltrane::UI {

// What a command has granted: nothing when it was refused.
inline Reward GainOf(const TxReply& reply) {
    const auto gain = reply.Ok ? reply.Result<RewardOut>() : std::nullopt;
    return gain ? gain->ToReward() : Reward();
}

// The same, laid out for the player.
inline void ShowGain(std::string title, const TxReply& reply) {
    G::UI->Open<RewardPopup>(std::move(title), GainOf(reply));
}

}  // namespace Veltrane::UI
