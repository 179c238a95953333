#include "../../tools/balance/Life.h"

#include <gtest/gtest.h>

#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "engine/io/Resources.h"

namespace Veltrane::Balance {
namespace {

// The numbers may move; what a player lives through may not.
TEST(Balance, SixtyDaysOfAPlayerWhoBuysNothing) {
    Resources::Open(VELTRANE_CONTENT);
    Loc::UseForTests("vi");
    auto data = GameData::Load();
    G::Data = data.get();
    Life life(7);
    const std::vector<Life::Day>& days = life.Live(60);

    auto expect = [&](int day, int fewest, int most) {
        EXPECT_GE(days[size_t(day - 1)].Stage, fewest) << "day " << day;
        EXPECT_LE(days[size_t(day - 1)].Stage, most) << "day " << day;
    };
    expect(1, 9, 20);
    expect(7, 35, 80);
    expect(30, 90, 190);
    expect(60, 140, 280);
    EXPECT_GE(days[13].RealmStep, 9) << "the first tribulation lies behind two weeks of play";
    for (size_t day = 0; day + 7 < days.size(); ++day) {
        EXPECT_GT(days[day + 7].Stage, days[day].Stage) << "a week without a step after day " << day + 1;
        EXPECT_GT(double(days[day + 7].Power), double(days[day].Power) * 1.03) << "no growth after day " << day + 1;
    }

    int early = 0;
    for (const auto& [stage, clear] : life.Clears()) {
        if (stage < 8) early += clear.Losses;
        EXPECT_LE(clear.Losses, 20) << "stage " << stage << " is a wall";
    }
    EXPECT_LE(early, 1) << "the first hour is for winning";
    G::Data = nullptr;
}

}  // namespace
}  // namespace Veltrane::Balance
