#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/Names.h"
#include "engine/base/Sequence.h"

namespace Veltrane::Net {

// What the game server may know of the player's identity at the store.
struct PlayGamesLink {
    using Answer = std::function<void(bool ok)>;

    // Filled where the store's sign-in is there. A session is a word that the server can check with the store.
    static inline std::function<void(std::function<void(const std::string& session)>)> RequestSession;
    static inline std::function<void(Answer)> SignInManually;

    static inline std::optional<bool> SignedIn;  // unknown until the store has answered

    static void SetSignedIn(bool ok);
    static void WhenSignedIn(Answer done, double maxWait);  // then the answer is no

private:
    static inline std::vector<Answer> _waiting;
    static inline SequenceHost _host;
};

}  // namespace Veltrane::Net
