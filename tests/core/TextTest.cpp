#include <gtest/gtest.h>

#include "core/Fmt.h"
#include "core/Loc.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "engine/base/Failure.h"
#include "engine/io/Preferences.h"

namespace Veltrane::Core {

struct CoreTexts : testing::Test {
    ~CoreTexts() override { Loc::UseForTests("vi"); }
};

TEST_F(CoreTexts, Numbers) {
    struct {
        std::string got, expected;
    } english[] = {
        {(Loc::UseForTests("en"), Fmt::Num(9999)), "9,999"},
        {Fmt::Num(9999.5), "10,000"},
        {Fmt::Num(2.5), "2"},
        {Fmt::Num(3.5), "4"},
        {Fmt::Num(10000), "10K"},
        {Fmt::Num(12345), "12.3K"},
        {Fmt::Num(-12345), "-12.3K"},
        {Fmt::Num(999950), "1000K"},
        {Fmt::Num(1234567), "1.23M"},
        {Fmt::Num(-0.2), "0"},
        {Fmt::Num(5e13), "50T"},
        {Fmt::Full(9223372036854775807), "9,223,372,036,854,775,807"},
        {Fmt::Full(-1234), "-1,234"},
        {Fmt::Times(2.5), "×2.5"},
        {Fmt::Times(12.34), "×12.3"},
        {Fmt::Times(150), "×150"},
        {Fmt::Times(25000), "×25K"},
        {Fmt::Times(0.9996), "×1"},
        {Fmt::Pct(0), "0%"},
        {Fmt::Pct(0.1f), "10%"},
        {Fmt::Pct(0.1296f), "13%"},
        {Fmt::Pct(0.125f), "12.5%"},
        {Fmt::Pct(12.5f), "1250%"},
        {Fmt::Stat(Stat::atkPct, 0, GameData()), "+0%"},
        {Fmt::Stat(Stat::atkPct, -0.05f, GameData()), "-5%"},
        {NumberText::Write(0.125, "0.##"), "0.13"},
        {NumberText::Write(0.05, "0.#"), "0.1"},
        {NumberText::Write(0.04, "0.#"), "0"},
        {NumberText::Write(1.23456f, "0.###"), "1.235"},
        {NumberText::Write(int64_t(7), "00"), "07"},
        {NumberText::Write(int64_t(7), "+0;-0"), "+7"},
        {NumberText::Write(int64_t(-7), "+0;-0"), "-7"},
    };
    for (const auto& c : english) EXPECT_EQ(c.got, c.expected);

    Loc::UseForTests("vi");
    EXPECT_EQ(Fmt::Num(9999), "9.999");
    EXPECT_EQ(Fmt::Num(12345), "12,3K");
    EXPECT_EQ(Fmt::Pct(0.125f), "12,5%");
}

TEST_F(CoreTexts, Translations) {
    Loc::UseForTests("th", {{"Kiếm", "th-kiem"}, {"Kiếm|vũ khí", "th-vukhi"}, {"{0} trên {1}", "{2} broken"}},
                     {{"Đan", "pill"}, {"Kiếm", "sword"}});
    EXPECT_EQ(Loc::T("Kiếm"), "th-kiem");
    EXPECT_EQ(Loc::T("Kiếm", "vũ khí"), "th-vukhi");
    EXPECT_EQ(Loc::T("Kiếm", "người"), "th-kiem");
    EXPECT_EQ(Loc::T("Đan"), "pill");
    EXPECT_EQ(Loc::T("Phù"), "Phù");
    EXPECT_EQ(Loc::F("{0} trên {1}", 3, 2.5f), "3 trên 2.5");
    EXPECT_EQ(Loc::F("{0} và {1}", 1), "{0} và {1}");
    EXPECT_EQ(Loc::F("{0:0.#}|{1:00}", 1.25, 4), "1.3|04");
    EXPECT_EQ(Loc::Vi("pill"), "Đan");
    EXPECT_EQ(Loc::Vi("th-vukhi"), "Kiếm|vũ khí");
    EXPECT_EQ(Loc::Join("a", "b"), "a b");
    Loc::UseForTests("ja");
    EXPECT_EQ(Loc::Join("a", "b"), "ab");
    EXPECT_THROW(NumberText::Fill("{x}", {1}), Failure);
    EXPECT_THROW(NumberText::Fill("a } b", {1}), Failure);
}

TEST_F(CoreTexts, LanguageOfTheDevice) {
    using enum SystemLanguage;
    struct {
        const char* tag;
        SystemLanguage system;
        const char* expected;
    } cases[] = {
        {"zh-HK", Other, "zh-Hant"},
        {"zh_TW", Other, "zh-Hant"},
        {"zh-Hant-MO", Other, "zh-Hant"},
        {"zh-CN", Other, "zh-Hans"},
        {"zh", Other, "zh-Hans"},
        {"in-ID", Vietnamese, "en"},
        {"zsm-MY", Other, "ms"},
        {"", Vietnamese, "vi"},
        {"", Other, "en"},
        {"VI_vn", Other, "vi"},
        {"", ChineseTraditional, "zh-Hant"},
    };
    for (const auto& c : cases) EXPECT_EQ(Loc::FromTag(c.tag, c.system), c.expected) << c.tag;

    Preferences::Set("vl.lang", std::string_view("fr"));  // not one of ours
    Loc::Init("ko");
    EXPECT_EQ(Loc::Lang(), "ko");
    Loc::Choose("th");
    Loc::Init();
    EXPECT_TRUE(Loc::Thai());
    Preferences::Forget();
}

struct GameClock : CoreTexts {
    GameClock() { Reset(); }
    ~GameClock() override { Reset(); }
    static void Reset() {
        TimeUtil::FrozenUnix = TimeUtil::Floor = TimeUtil::DayHold = TimeUtil::DebugOffsetSeconds = 0;
    }
};

TEST_F(GameClock, Keys) {
    struct {
        int64_t unix;
        const char *day, *week;
        int64_t toNextWeek;
    } cases[] = {
        {1741545000, "2025-03-10", "2025-W11", 604800 - 5400},  // 18:30 UTC on the 9th
        {1735491600, "2024-12-30", "2025-W1", 604800},          // Monday 00:00 in UTC+7
        {1735491599, "2024-12-29", "2024-W52", 1},
        {1609606800, "2021-01-03", "2020-W53", 86400},
    };
    for (const auto& c : cases) {
        TimeUtil::FrozenUnix = c.unix;
        EXPECT_EQ(TimeUtil::DayKey(), c.day);
        EXPECT_EQ(TimeUtil::DayKeyOf(c.unix), c.day);
        EXPECT_EQ(TimeUtil::WeekKey(), c.week);
        EXPECT_EQ(TimeUtil::SecondsToNextWeek(), c.toNextWeek);
        EXPECT_EQ(TimeUtil::DayStart(c.day) + 86400, c.unix + TimeUtil::SecondsToNextDay());
    }
    for (const char* bad : {"", "2025-13-01", "2025-02-30", "2025/02/03", "2025-2-003"})
        EXPECT_EQ(TimeUtil::DayStart(bad), -1);
}

TEST_F(GameClock, NeverRunsBackwards) {
    int64_t now = TimeUtil::NowUnix();
    TimeUtil::Floor = now - 5;
    EXPECT_GE(TimeUtil::NowUnix(), now);
    EXPECT_GE(TimeUtil::Floor, now);
    TimeUtil::Floor = now + 100;
    EXPECT_EQ(TimeUtil::NowUnix(), now + 100);
    EXPECT_EQ(TimeUtil::Floor, now + 100);

    TimeUtil::FrozenUnix = 1741545000;
    TimeUtil::DayHold = TimeUtil::FrozenUnix + 3 * 86400;
    EXPECT_EQ(TimeUtil::DayKey(), "2025-03-13");
    EXPECT_GT(TimeUtil::SecondsToNextDay(), 3 * 86400);
    TimeUtil::FrozenUnix = TimeUtil::DayHold;
    EXPECT_EQ(TimeUtil::DayKey(), "2025-03-13");
    EXPECT_EQ(TimeUtil::DayHold, 0);
}

TEST_F(GameClock, Durations) {
    Loc::UseForTests("vi");
    struct {
        double seconds;
        const char* text;
    } cases[] = {{-5, "00:00"},       {3599.4, "59:59"}, {3600, "01:00:00"},
                 {18429, "05:07:09"}, {86400, "1n 0g"},  {277300, "3n 5g"}};
    for (const auto& c : cases) EXPECT_EQ(TimeUtil::Hms(c.seconds), c.text);
}

}  // namespace Veltrane::Core
