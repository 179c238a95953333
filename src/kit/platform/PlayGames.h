#pragma once

#include <functional>
#include <string>

#include "core/Names.h"

namespace Veltrane::Platform {

// The store's sign-in, by which a player's account is found again on a new device. The build decides whether it is
// used: its text "Net/pgs_app_id" names the game to the store.
struct PlayGames {
    // What a phone's build connects. Calls may throw.
    struct Service {
        virtual ~Service() = default;
        virtual void Activate(const std::string& appId) = 0;
        virtual void SignIn(bool manually, std::function<void(bool ok)> done) = 0;
        virtual void RequestSession(std::function<void(const std::string& session)> done) = 0;
    };
    static inline Service* Store = nullptr;

    static void Install();
};

}  // namespace Veltrane::Platform
