#pragma once

#include <functional>

#include "core/Names.h"
#include "core/Notify.h"
#include "engine/base/Signal.h"

namespace Veltrane::Platform {

// Reminds the player while the game is away, on devices that can.
struct GameNotifications {
    static constexpr std::string_view Channel = "veltrane_reminders";

    // What a phone's build connects. Calls may throw.
    struct Device {
        virtual ~Device() = default;
        virtual void Open(std::string_view channel, const std::string& name, const std::string& about) = 0;
        virtual void Schedule(const Notify::Reminder& reminder) = 0;
        virtual void ClearAll() = 0;  // scheduled and shown ones
        virtual Notify::Perm Permission() = 0;
        virtual void Ask(std::function<void(Notify::Perm)> done) = 0;
        virtual void OpenSettings() = 0;
    };

    static void Install(Device* device);  // none: nobody is reminded
    static void OnPause(bool paused);

private:
    static void Guarded(const char* what, const std::function<void()>& call);

    static inline Device* _device = nullptr;
};

}  // namespace Veltrane::Platform
