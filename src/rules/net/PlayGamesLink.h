#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/Names.h"
#include "engine/base/Sequence.h"
#include "net/Backend.h"

namespace Veltrane::Net {

// Ties the account on the game server to the player's identity at the store, so that a new install finds it again.
struct PlayGamesLink {
    using Answer = std::function<void(bool ok)>;
    using SessionDone = std::function<void(const std::string& session)>;  // empty: none
    using ReplyDone = std::function<void(const AccountReply*)>;           // null: none

    // Filled where the store's sign-in is there. A session is a word that the server can check with the store.
    static inline std::function<void(SessionDone)> RequestSession;
    static inline std::function<void(Answer)> SignInManually;

    static inline std::optional<bool> SignedIn;  // unknown until the store has answered
    static inline bool Linked = false;
    static inline int OtherStage = 0;  // of another character that the identity is tied to

    static void Reset();
    static bool Available() { return bool(RequestSession); }
    static void SetSignedIn(bool ok);
    static void WhenSignedIn(Answer done, double maxWait);  // then the answer is no
    static void FindOnNewInstall(ReplyDone done);
    static void LinkNow(ReplyDone done);

private:
    static void Session(SessionDone done);
    static void OnHello();
    static void Link(const std::string& player, bool manual, ReplyDone done);

    static inline std::string _linkedFor;
    static inline std::vector<Answer> _waiting;
    static inline Subscription _hello;
    static inline SequenceHost _host;
};

}  // namespace Veltrane::Net
