#pragma once

#include <functional>
#include <string>

#include "core/Names.h"

namespace Veltrane::Core {

// Reminders while the game is closed: what the player wants to hear of, and what there is to say.
struct Notify {
    enum class Kind { Energy, Idle, DongPhu, Spin };
    enum class Perm { Unknown, Granted, Denied };

    static constexpr std::string_view AskedFlag = "notif_asked";
    static constexpr int InviteAfterStage = 2;

    // A device that can remind fills these.
    static inline bool Available = false;
    static inline std::function<Perm()> Query;
    static inline std::function<void(std::function<void(Perm)> done)> Ask;
    static inline std::function<void()> OpenSettings;
    static inline std::function<void()> ShowChoices = [] {};  // the popup

    static bool On(Kind kind);
    static void Set(Kind kind, bool on);
    static Perm Status();
    static void Remember(Perm perm);
    static bool Relevant(Kind kind);
    static bool InviteDue();
    static void Invite();

    struct Reminder {
        int id;  // a new one takes the place of the old
        std::string title, text;
        int64_t seconds;  // from now
    };
    // For a player who leaves now, one after the other: what fails does not take those before it along.
    static void EachReminder(const std::function<void(const Reminder&)>& schedule);
};

}  // namespace Veltrane::Core
