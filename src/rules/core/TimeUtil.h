#pragma once

#include <chrono>
#include <cstdint>
#include <string>

#include "core/Names.h"

namespace Veltrane::Core {

// The game's clock. Days begin at midnight in UTC+7, weeks on Monday; the clock never runs backwards.
struct TimeUtil {
    using Moment = std::chrono::sys_time<std::chrono::milliseconds>;

    static inline int64_t DebugOffsetSeconds = 0;  // the server's time minus the device's
    static inline int64_t FrozenUnix = 0;          // in tests: the time stands here
    static inline int64_t Floor = 0;               // the latest time seen; 0: none
    static inline int64_t DayHold = 0;             // the day keys stand still until then

    static Moment UtcNow();
    static Moment LocalNow() { return UtcNow() + std::chrono::hours(7); }  // the wall clock of the game's zone
    static int64_t NowUnix();

    static std::string DayKey();  // "2025-03-09"
    static std::string DayKeyOf(int64_t unix);
    static std::string WeekKey();                      // "2025-W10"
    static int64_t DayStart(std::string_view dayKey);  // its first second, or -1 for what is no day key
    static int64_t SecondsToNextDay();
    static int64_t SecondsToNextWeek();

    static std::string Hms(double seconds);
};

}  // namespace Veltrane::Core
