#include "core/TimeUtil.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>

#include "core/Loc.h"
#include "engine/base/Clock.h"
#include "engine/base/Numbers.h"

namespace Veltrane::Core {

namespace chrono = std::chrono;

namespace {

using Day = chrono::sys_days;

// Times from outside may be of any size.
TimeUtil::Moment At(int64_t unix) {
    constexpr int64_t year9999 = 253'402'300'799;
    return TimeUtil::Moment(chrono::seconds(std::clamp(unix, -year9999, year9999)));
}

int64_t UnixOf(TimeUtil::Moment moment) {
    return chrono::floor<chrono::seconds>(moment).time_since_epoch().count();
}

// The held moment lies ahead, so that its day is shown until the clock gets there.
TimeUtil::Moment DayNow() {
    auto now = TimeUtil::UtcNow();
    if (TimeUtil::DayHold <= 0) return now;
    if (UnixOf(now) < TimeUtil::DayHold) return At(TimeUtil::DayHold);
    TimeUtil::DayHold = 0;
    return now;
}

Day GameDay(TimeUtil::Moment utc) {
    return chrono::floor<chrono::days>(utc + chrono::hours(7));
}

std::string KeyOf(Day day) {
    chrono::year_month_day date(day);
    char text[40];
    std::snprintf(text, sizeof text, "%04d-%02u-%02u", int(date.year()), unsigned(date.month()), unsigned(date.day()));
    return text;
}

unsigned DaysSinceMonday(Day day) {
    return chrono::weekday(day).iso_encoding() - 1;
}

int64_t SecondsUntil(Day day) {
    return chrono::duration_cast<chrono::seconds>(day - TimeUtil::LocalNow()).count();
}

}  // namespace

TimeUtil::Moment TimeUtil::UtcNow() {
    if (FrozenUnix > 0) return At(FrozenUnix);
    auto now = Clock::Device();
    if (Floor > 0) {
        if (UnixOf(now) < Floor)
            now = At(Floor);
        else
            Floor = UnixOf(now);
    }
    return now + chrono::seconds(DebugOffsetSeconds);
}

int64_t TimeUtil::NowUnix() {
    return UnixOf(UtcNow());
}

std::string TimeUtil::DayKey() {
    return KeyOf(GameDay(DayNow()));
}

std::string TimeUtil::DayKeyOf(int64_t unix) {
    return KeyOf(GameDay(At(unix)));
}

// A week belongs to the year of its Thursday.
std::string TimeUtil::WeekKey() {
    Day today = GameDay(DayNow());
    Day thursday = today + chrono::days(3 - int(DaysSinceMonday(today)));
    auto year = chrono::year_month_day(thursday).year();
    auto dayOfYear = (thursday - Day(year / chrono::January / 1)).count();
    return std::to_string(int(year)) + "-W" + std::to_string(dayOfYear / 7 + 1);
}

int64_t TimeUtil::DayStart(std::string_view key) {
    auto number = [&](size_t from, size_t length) {
        unsigned value = 0;
        const char* last = key.data() + from + length;
        return std::from_chars(key.data() + from, last, value).ptr == last ? int(value) : -1;
    };
    if (key.size() != 10 || key[4] != '-' || key[7] != '-') return -1;
    int y = number(0, 4), m = number(5, 2), d = number(8, 2);
    if (y < 0 || m < 0 || d < 0) return -1;
    chrono::year_month_day date{chrono::year(y), chrono::month(unsigned(m)), chrono::day(unsigned(d))};
    return date.ok() ? UnixOf(Day(date) - chrono::hours(7)) : -1;
}

int64_t TimeUtil::SecondsToNextDay() {
    return SecondsUntil(GameDay(DayNow()) + chrono::days(1));
}

int64_t TimeUtil::SecondsToNextWeek() {
    Day today = GameDay(DayNow());
    return SecondsUntil(today + chrono::days(7 - int(DaysSinceMonday(today))));
}

std::string TimeUtil::Hms(double duration) {
    int64_t all = ToLong(std::round(std::max(0.0, duration) * 1000)) / 1000;
    int64_t h = all / 3600, m = all / 60 % 60, s = all % 60;
    if (h >= 24) return Loc::F("{0}n {1}g", h / 24, h % 24);
    char text[16];
    if (h > 0)
        std::snprintf(text, sizeof text, "%02d:%02d:%02d", int(h), int(m), int(s));
    else
        std::snprintf(text, sizeof text, "%02d:%02d", int(m), int(s));
    return text;
}

}  // namespace Veltrane::Core
