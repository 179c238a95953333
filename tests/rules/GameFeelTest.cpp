#include "core/Haptics.h"
#include "core/Juice.h"
#include "rules/RulesFixture.h"

namespace Veltrane {

struct GameFeel : Rules {
    GameFeel() {
        Juice::Init();
        Haptics::Reset();
    }
    ~GameFeel() override {
        Haptics::Motor = nullptr;
        Clock::Reset();
    }
};

TEST_F(GameFeel, HitStopsKeepTheirGap) {
    Juice::HitStop(.05f);
    EXPECT_EQ(Clock::Scale(), 0);
    Clock::Advance(.1);
    EXPECT_EQ(Clock::Scale(), 1);
    Juice::HitStop(.05f);
    EXPECT_EQ(Clock::Scale(), 1) << "too soon";
    Juice::HitStop(.05f, 0);
    EXPECT_EQ(Clock::Scale(), 0);

    Clock::Advance(1);
    G::S().settings.lowFx = true;
    Juice::HitStop(.05f);
    Juice::SlowMo(.2f, 1);
    Clock::Advance(.5);
    EXPECT_EQ(Clock::Scale(), 1) << "light effects";
    G::S().settings.lowFx = false;
    Juice::HitStop(.05f, 1);
    EXPECT_EQ(Clock::Scale(), 0) << "what did not happen must not keep others away";
}

TEST_F(GameFeel, SlowMotionOutlastsAHitStop) {
    Juice::SlowMo(.2f, 1.1f);
    Clock::Advance(.5);
    Juice::HitStop(.05f);
    EXPECT_EQ(Clock::Scale(), 0);
    Clock::Advance(.1);
    EXPECT_NEAR(Clock::Scale(), .2, 1e-6);
    Juice::ResetTime();
    EXPECT_EQ(Clock::Scale(), 1);
}

TEST_F(GameFeel, VibratesOnceInAWhileAndOnlyWhenWanted) {
    std::vector<Haptics::Kind> felt;
    Haptics::Motor = [&](Haptics::Kind kind) { felt.push_back(kind); };
    Clock::Advance(1);
    G::S().settings.vibrate = false;
    Haptics::Play(Haptics::Kind::Heavy);
    G::S().settings.vibrate = true;
    Haptics::Play(Haptics::Kind::Light);
    Clock::Advance(.05);
    Haptics::Play(Haptics::Kind::Medium);
    Clock::Advance(.05);
    Haptics::Play(Haptics::Kind::Success);
    EXPECT_EQ(felt, (std::vector{Haptics::Kind::Light, Haptics::Kind::Success}));
}

}  // namespace Veltrane
