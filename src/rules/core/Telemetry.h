#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "core/Names.h"
#include "engine/base/Signal.h"

namespace Veltrane::Core {

struct EventValue {
    std::variant<std::nullptr_t, bool, int64_t, double, float, std::string> value;

    EventValue(std::nullptr_t) {}
    EventValue(std::same_as<bool> auto v) : value(v) {}
    template <class T>
    requires(std::integral<T> && !std::same_as<T, bool>) EventValue(T v) : value(int64_t(v)) {}
    EventValue(double v) : value(v) {}
    EventValue(float v) : value(v) {}
    template <std::convertible_to<std::string_view> T>
    EventValue(const T& v) : value(std::string(std::string_view(v))) {}
};

struct EventField {
    std::string_view key;
    EventValue value;
};

// The game's own record of what happens: one line of JSON an event, in a file that stays on the device.
// Telemetry::Log("stage_end", {{"id", 12}, {"won", true}});
struct Telemetry {
    static constexpr int64_t MaxFileBytes = 4 << 20;

    static inline Signal<std::string_view, std::span<const EventField>> Logged;

    static void Init();
    static void Log(std::string_view event, std::initializer_list<EventField> fields = {});
    static void Flush();
    static void Tick();
    static void OnPause(bool paused);
    static void OnQuit();
    static void Forget();  // what was noted so far
    static void Stop();    // the opposite of Init
    static std::vector<std::string> ReadAll();
    static const std::string& SessionId();
    static std::string FilePath();
};

}  // namespace Veltrane::Core
