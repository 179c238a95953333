#include <gtest/gtest.h>

#include "ScreenFixture.h"
#include "ui/screens/growth/CultivationScreen.h"
#include "ui/screens/home/HomeScreen.h"
#include "ui/tutorial/Tutorial.h"

namespace Veltrane::UI {
namespace {

struct TutorialTest : Screens {
    TutorialTest() {
        G::Ready = true;
        S().SetFlag(Tutorial::SkipFlag);  // only what cannot be skipped
        Clock::Advance(3);
        Scene::Root().AddChild("Tutorial")->Add<Tutorial>();
    }
    ~TutorialTest() override { G::Ready = false; }
};

TEST_F(TutorialTest, AHintThatWasPassedByHoldsUpNothing) {
    G::UI->ShowTab<CultivationScreen>();
    Run(1);
    EXPECT_EQ(Tutorial::CurrentId(), "meridian_tab");
    G::UI->ShowTab<HomeScreen>();
    Run(1);
    EXPECT_EQ(Tutorial::CurrentId(), "unlock_MiniGames");
    EXPECT_FALSE(Tutorial::Flag("meridian_tab"));
}

}  // namespace
}  // namespace Veltrane::UI
