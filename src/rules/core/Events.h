#pragma once

#include <cstdint>
#include <string>

#include "core/Names.h"
#include "engine/base/Signal.h"

namespace Veltrane::Core {

// Tells the screens and services what has changed: first the save is changed, then the change is announced.
struct Events {
    static inline Signal<> WalletChanged;     // all currencies
    static inline Signal<> InventoryChanged;  // gear, artifacts and pets, worn or not, and the look
    static inline Signal<> ProfileChanged;    // name, portrait's frame, strength
    static inline Signal<> ProgressChanged;   // stages, realm, what is open
    static inline Signal<> QuestsChanged;     // quests, journey, pass, check-in
    static inline Signal<> SocialChanged;     // sect, friends, chat, master and disciples
    static inline Signal<const std::string&> Toast;
    static inline Signal<const std::string&> Answered;                       // heard right before its toast
    static inline Signal<const std::string&> FriendRequestArrived;           // player id
    static inline Signal<const std::string&> MentorRequestArrived;           // player id
    static inline Signal<const std::string&, const std::string&> PmArrived;  // player id, message
    static inline Signal<const std::string&, int> GameEvent;                 // event word, amount
    static inline Signal<const std::string&, int64_t> Lack;                  // currency id, amount

    static void RaiseWallet() { WalletChanged.Raise(); }
    static void RaiseInventory() { InventoryChanged.Raise(); }
    static void RaiseProfile() { ProfileChanged.Raise(); }
    static void RaiseProgress() { ProgressChanged.Raise(); }
    static void RaiseQuests() { QuestsChanged.Raise(); }
    static void RaiseSocial() { SocialChanged.Raise(); }
    static void ShowToast(const std::string& message) { Toast.Raise(message); }
    // To a tap. Whoever taps on in haste reads the last answer: one that still waits gives way to it.
    static void Answer(const std::string& message) {
        Answered.Raise(message);
        ShowToast(message);
    }

    // These answer whether anyone listened.
    static bool RaiseFriendRequest(const std::string& playerId) { return FriendRequestArrived.Raise(playerId); }
    static bool RaiseMentorRequest(const std::string& playerId) { return MentorRequestArrived.Raise(playerId); }
    static bool RaisePm(const std::string& playerId, const std::string& text) {
        return PmArrived.Raise(playerId, text);
    }

    static void Track(const std::string& word, int amount = 1) { GameEvent.Raise(word, amount); }
    static void NeedMore(const std::string& currency, int64_t amount);  // a toast when nobody listens

    static void ResetAll();  // whoever hears of requests and messages stays
};

}  // namespace Veltrane::Core
