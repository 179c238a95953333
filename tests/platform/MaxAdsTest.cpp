#include "platform/MaxAds.h"

#include <gtest/gtest.h>

#include "core/Loc.h"
#include "core/Telemetry.h"
#include "save/SaveFixture.h"

namespace Veltrane {
namespace {

struct FakeSdk : AdsSdk {
    void Initialize() override {}
    bool IsReady(const std::string&) const override { return ready; }
    void Load(const std::string&) override { ++loads; }
    void Show(const std::string&, const std::string&) override { ++shows; }
    void SetUserId(const std::string&) override {}

    bool ready = false;
    int loads = 0, shows = 0;
};

struct Adverts : testing::Test {
    Adverts() { Clock::deviceStart = 1; }  // all time goes with the frames
    ~Adverts() override { Clock::deviceStart = 0; }
    static void Pass(double seconds) {
        Clock::Advance(seconds);
        SequenceHost::StepAll();
    }
    void Show() {
        ads.ShowRewarded(
            "quick", [&] { heard += '+'; }, [&] { heard += '-'; });
    }

    FakeSdk* sdk = new FakeSdk;
    MaxAds ads{std::unique_ptr<AdsSdk>(sdk)};
    const std::string unit = MaxAds::RewardedUnit;
    std::string heard;
};

TEST_F(Adverts, LoadsAgainLaterAndLater) {
    ads.Preload();
    EXPECT_EQ(sdk->loads, 0);
    sdk->Initialized.Raise();
    EXPECT_EQ(sdk->loads, 1);
    auto waits = [&](int seconds) {
        sdk->LoadFailed.Raise(unit);
        int before = sdk->loads;
        Pass(seconds - 0.5);
        EXPECT_EQ(sdk->loads, before) << seconds;
        Pass(0.6);
        EXPECT_EQ(sdk->loads, before + 1) << seconds;
    };
    sdk->LoadFailed.Raise("another");
    for (int seconds : {2, 4, 8, 16, 32, 64, 64}) waits(seconds);
    sdk->Loaded.Raise(unit);
    waits(2);
}

TEST_F(Adverts, EndOnce) {
    sdk->Initialized.Raise();
    Show();
    EXPECT_EQ(heard, "-");

    sdk->ready = true;
    Show();
    Show();  // the first is still on screen
    EXPECT_EQ(heard, "--");
    EXPECT_EQ(sdk->shows, 1);
    sdk->Hidden.Raise(unit);
    sdk->Rewarded.Raise(unit);
    EXPECT_EQ(heard, "--");
    Pass(1.1);
    EXPECT_EQ(heard, "--+");

    Show();
    sdk->Hidden.Raise(unit);
    Pass(1.1);
    EXPECT_EQ(heard, "--+-");

    Show();
    sdk->DisplayFailed.Raise(unit);
    sdk->Hidden.Raise(unit);
    Pass(1.1);
    EXPECT_EQ(heard, "--+--");

    Show();
    Pass(121);
    Show();
    EXPECT_EQ(sdk->shows, 5);
    EXPECT_EQ(heard, "--+--");
}

struct EventLog : SaveFolder {
    ~EventLog() override { Telemetry::Stop(); }
};

TEST_F(EventLog, KnowsOfSkippedAdverts) {
    Loc::UseForTests("vi");
    Telemetry::Init();
    std::string heard;
    auto log = Telemetry::Logged.Listen([&](std::string_view event, auto) { heard += event; });
    Ads::ShowRewarded(
        "quick", [&] { heard += '+'; }, [&] { heard += '-'; });
    EXPECT_EQ(heard, "ad_skip+");
}

}  // namespace
}  // namespace Veltrane
