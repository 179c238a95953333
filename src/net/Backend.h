#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "net/TxArgs.h"
#include "net/TxReply.h"

namespace Veltrane::Net {

// The one road on which the player's state changes. A reply may come inside the call or frames later.
struct Backend {
    using Done = std::function<void(const TxReply&)>;

    static void Send(std::string_view cmd, const TxArgs& args = {}, Done done = nullptr);
    // For rewards of a watched advert, which may still have to be confirmed.
    static void SendAfterAd(std::string_view cmd, const TxArgs& args = {}, Done done = nullptr);

    // The game starts anew. `why` is the server's word for a refusal.
    static void DeleteAccount(const std::function<void(bool ok, const std::string& why)>& done);

    // For development: commands run this many frames after they were sent, as with a far server.
    static inline int LateFrames = 0;
    static void Tick();
    static bool Idle();
};

}  // namespace Veltrane::Net
