#include <gtest/gtest.h>

#include "core/NetClock.h"
#include "core/Notify.h"
#include "core/ReviewAsk.h"
#include "core/TimeUtil.h"
#include "engine/io/Preferences.h"
#include "platform/FirebaseKit.h"
#include "save/PlayerSave.h"

namespace Veltrane {
namespace {

TEST(ReviewAsk, WaitsForPlayersWhoKnowTheGame) {
    constexpr int64_t day = 86400, now = 1'000 * day;
    const ReviewAsk::History ready{now - 2 * day, 4, 0, 0, 0};
    auto with = [&](auto change) {
        ReviewAsk::History past = ready;
        change(past);
        return ReviewAsk::Eligible(now, past, 15);
    };
    EXPECT_TRUE(ReviewAsk::Eligible(now, ready, 15));
    EXPECT_FALSE(ReviewAsk::Eligible(now, ready, 14));
    EXPECT_FALSE(with([](auto& past) { past.firstStart++; }));
    EXPECT_FALSE(with([](auto& past) { past.starts = 3; }));
    EXPECT_FALSE(with([](auto& past) { past.asks = 4; }));
    EXPECT_FALSE(with([](auto& past) { past.lastAsk = now - 29 * day; }));
    EXPECT_TRUE(with([](auto& past) { past.lastAsk = now - 30 * day; }));
    EXPECT_FALSE(with([](auto& past) { past.lastLoss = now - 1799; }));
    EXPECT_TRUE(with([](auto& past) { past.lastLoss = now - 1800; }));
    EXPECT_TRUE(ReviewAsk::BossMoment(20, true, 3, true));
    EXPECT_FALSE(ReviewAsk::BossMoment(25, true, 3, true));
    EXPECT_FALSE(ReviewAsk::BossMoment(20, true, 2, true));
}

TEST(NetClock, GoesBackOnceAndOpensNoDayTwice) {
    constexpr int64_t day = 86400, real = 20'000 * day;
    EXPECT_EQ(NetClock::ReadDate("Tue, 15 Nov 1994 08:12:31 GMT"), 784887151);
    EXPECT_FALSE(NetClock::ReadDate("yesterday"));
    EXPECT_TRUE(NetClock::MayRescue(real + 2 * day, real, real + 600));
    EXPECT_FALSE(NetClock::MayRescue(real + 2 * day, real, real + 601));
    EXPECT_FALSE(NetClock::MayRescue(real + 2 * day - 1, real, real));

    for (int opened : {1, 3}) {
        PlayerSave save;
        TimeUtil::Floor = save.clockMax = real + 5 * day;
        TimeUtil::DayHold = 0;
        for (int i = 0; i <= opened; i++) save.resetDays.push_back(TimeUtil::DayKeyOf(real + i * day));
        NetClock::Rescue(save, real, real + 1);
        EXPECT_EQ(save.clockMax, real + 1);
        EXPECT_TRUE(save.clockRescued);
        EXPECT_EQ(save.dayHold, opened > 1 ? real + 5 * day : 0);
    }
    TimeUtil::Floor = TimeUtil::DayHold = 0;
}

TEST(FirebaseKit, NamesEventsAsTheServiceDoes) {
    using Platform::FirebaseKit;
    const EventField fields[] = {{"id", 12}, {"won", true}, {"text", "secret"}, {"time", 31.5}};
    FirebaseKit::Event event = FirebaseKit::Map("stage_end", fields);
    EXPECT_EQ(event.name, "level_end");
    ASSERT_EQ(event.params.size(), 3u);
    EXPECT_EQ(std::get<std::string>(event.params[0].second.value), "stage_12");
    EXPECT_EQ(std::get<int64_t>(event.params[1].second.value), 1);
    EXPECT_EQ(std::get<double>(event.params[2].second.value), 31.5);
    EXPECT_EQ(FirebaseKit::Breadcrumb("stage_end", fields), "stage_end id=12 won=True time=31.5");
    EXPECT_TRUE(FirebaseKit::Map("fps", fields).name.empty());
}

}  // namespace
}  // namespace Veltrane
