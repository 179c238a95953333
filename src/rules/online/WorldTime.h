#pragma once

#include <cstdint>

#include "core/Calendar.h"
#include "core/TimeUtil.h"

// The world's days and hours, which run on UTC+7 for everyone.
namespace Veltrane::Online::WorldTime {

inline constexpr int64_t Day = 86400, VnOffset = Core::ZoneSeconds;

inline int64_t Now() {
    return TimeUtil::NowUnix();
}
inline double RealNow() {
    return double(TimeUtil::UtcNow().time_since_epoch().count()) / 1000;
}
constexpr int64_t DayIndex(int64_t unix) {
    return (unix + VnOffset) / Day;
}
constexpr int64_t HourIdx(int64_t unix) {
    return (unix + VnOffset) / 3600;
}
constexpr int64_t SecOfDay(int64_t unix) {
    return ((unix + VnOffset) % Day + Day) % Day;
}
constexpr int64_t NextVnMidnight(int64_t unix) {
    return DayIndex(unix) * Day + Day - VnOffset;
}

}  // namespace Veltrane::Online::WorldTime
