#include <gtest/gtest.h>

#include "../../tools/balance/Lives.h"
#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "engine/io/Resources.h"

namespace Veltrane::Balance {
namespace {

// The numbers may move; what a player lives through may not.
TEST(Balance, FourWeeksOfARegularPlayer) {
    Resources::Open(VELTRANE_CONTENT);
    Loc::UseForTests("vi");
    auto data = GameData::Load();
    G::Data = data.get();
    {
        Life life(Life::Habits()[1], 7);
        const std::vector<Life::Day>& days = life.Live(28);
        Looks looks = LookAt(life);

        for (int day : {7, 28}) {
            double wanted = Life::WantedPace(day), stage = days[size_t(day - 1)].Stage;
            EXPECT_NEAR(stage, wanted, 0.25 * wanted) << "day " << day;
        }
        EXPECT_LE(looks.Wall, 3) << "days without a new stage";
        for (const auto& [what, times] : life.Refused()) ADD_FAILURE() << "offered, then refused: " << what;

        EXPECT_EQ(looks.Deeds.size(), 16u) << "all but the master, whose pupil has gone his way";
        for (const auto& [name, deed] : looks.Deeds) EXPECT_GT(deed.Gems, 10) << name << " pays nothing in a week";
        EXPECT_GT(looks.Narrow, 0.25) << "stages are won without a fight";
        EXPECT_NEAR(looks.FirstWon, looks.FirstOdds, 0.2) << "the arena's odds mislead on the first day";
        EXPECT_NEAR(looks.Won, looks.Odds, 0.2) << "the arena's odds mislead";
    }
    G::Data = nullptr;
}

}  // namespace
}  // namespace Veltrane::Balance
