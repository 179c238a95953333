#pragma once

#include <functional>

#include "core/Names.h"
#include "core/Notify.h"

namespace Veltrane::Platform {

// Reminds the player while the game is away, on devices that can.
struct GameNotifications {
    static constexpr std::string_view Channel = "veltrane_reminders";

    // What a phone answers when it is asked whether the game may remind.
    enum class Answer { Allowed, NotAsked, Pending, Denied, DeniedForGood, Blocked };

    // What a phone's build connects. Calls may throw.
    struct Device {
        virtual ~Device() = default;
        virtual void Open(std::string_view channel, const std::string& name, const std::string& about) = 0;
        virtual void Schedule(const Notify::Reminder& reminder) = 0;
        virtual void CancelScheduled() = 0;
        virtual void RemoveShown() = 0;
        virtual Answer Permission() = 0;
        virtual void Ask(std::function<void(Answer)> done) = 0;
        virtual void OpenSettings() = 0;
    };

    static void Install(Device* device);  // none: nobody is reminded
    static void OnPause(bool paused);

private:
    static Notify::Perm QueryPermission();
    static void Ask(std::function<void(Notify::Perm)> done);
    static void ScheduleReminders();
    static void ClearAll();
    static void OpenSystemSettings();

    static inline Device* _device = nullptr;
};

}  // namespace Veltrane::Platform
