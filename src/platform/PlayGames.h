#pragma once

#include <functional>
#include <string>

#include "core/Names.h"

namespace Veltrane::Platform {

// The store's sign-in, by which a player's account is found again on a new device. The build decides whether it is
// used: its text "Net/pgs_app_id" names the game to the store.
struct PlayGames {
    // What a phone's build connects. It tells whether the player is signed in.
    static inline std::function<void(const std::string& appId)> Start;

    static void Install();
};

}  // namespace Veltrane::Platform
