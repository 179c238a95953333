#include "net/Backend.h"

#include "core/Front.h"
#include "net/AdCredits.h"
#include "net/BattleReplay.h"
#include "net/Features.h"
#include "net/TxCommands.h"
#include "rules/RulesFixture.h"

namespace Veltrane {
namespace {

struct BackendRules : Rules {
    ~BackendRules() override {
        Backend::LateFrames = 0;
        Front::InBattle = [] { return false; };
    }
};

TEST_F(BackendRules, AnswersAtOnceOrLater) {
    std::string heard;
    auto hear = [&](std::string name) {
        return [&heard, name](const TxReply& reply) { heard += name + (reply.Ok ? "+" : "-"); };
    };
    Backend::Send("hello", {}, hear("a"));
    EXPECT_EQ(heard, "a+");

    Backend::LateFrames = 2;
    Backend::Send("mail_claim", TxArgs::A("id", "welcome"), [&](const TxReply&) {
        heard += 'b';
        Backend::Send("mail_clean", {}, hear("d"));
        throw Failure("a screen that fails");
    });
    Backend::LateFrames = 0;
    Backend::SendAfterAd("mail_claim", TxArgs::A("id", "welcome"), hear("c"));  // keeps its place in the line
    EXPECT_EQ(heard, "a+");
    EXPECT_FALSE(S().mail[0]->claimed);
    Backend::Tick();
    EXPECT_EQ(heard, "a+");
    Backend::Tick();
    EXPECT_EQ(heard, "a+bc-d+");
    EXPECT_TRUE(Backend::Idle());
}

TEST_F(BackendRules, OnlyItsOwnAnswersComeDuringAFight) {
    std::string heard;
    bool fighting = false;
    Front::InBattle = [&fighting] { return fighting; };
    auto ask = [&heard](const char* cmd, std::string name, const TxArgs& args = {}) {
        Backend::Send(cmd, args, [&heard, name](const TxReply&) { heard += name; });
    };
    Backend::LateFrames = 1;
    ask("mail_clean", "before ");
    Backend::Send("battle_start", TxArgs::A("kind", "stage", "stage", 1), [&](const TxReply& reply) {
        fighting = reply.Ok;
        heard += "fight ";
    });
    ask("mail_clean", "meanwhile ");
    Backend::Tick();
    Backend::Tick();
    EXPECT_EQ(heard, "fight ");
    ask("battle_finish", "result ");
    Backend::Tick();
    EXPECT_EQ(heard, "fight result ");
    fighting = false;
    Backend::Tick();
    EXPECT_EQ(heard, "fight result before meanwhile ");

    heard.clear();
    ask("mail_clean", "before ");
    ask("battle_start", "refused ", TxArgs::A("kind", "stage", "stage", 30));
    Backend::Tick();
    Backend::Tick();
    EXPECT_EQ(heard, "refused before ");
}

TEST_F(BackendRules, AnAdvertPaysOnce) {
    TxCommands::AdsOnDevice = false;
    auto taken = [](std::string_view placement) { return AdCredits::Take(placement); };
    AdCredits::Add("energy", "1");
    Pass(3601);
    EXPECT_FALSE(taken("energy"));
    AdCredits::Add("energy", "2");
    AdCredits::Add("energy", "3");
    EXPECT_FALSE(taken("chest"));
    EXPECT_TRUE(taken("energy"));
    EXPECT_EQ(S().hidden.ads[0]->eventId, "3");
    EXPECT_TRUE(taken("energy"));
    EXPECT_FALSE(taken("energy"));
    EXPECT_THROW(AdCredits::Spend("energy"), TxFail);

    const ReplayCosts replay = ReplayCosts::OfPlayer();  // what a battle's log says was watched
    for (auto [placement, pay] : {std::pair("revive", replay.AdRevive), {"reroll", [&] { replay.AdReroll(); }}}) {
        EXPECT_THROW(pay(), TxFail) << placement;
        AdCredits::Add(placement, "1");
        EXPECT_NO_THROW(pay()) << placement;
        EXPECT_TRUE(S().hidden.ads.empty()) << placement;
    }

    for (int i = 0; i < 21; ++i) AdCredits::Add("quick", std::to_string(i));
    EXPECT_EQ(S().hidden.ads.size(), AdCredits::Max);
    EXPECT_EQ(S().hidden.ads[0]->eventId, "1");
    Backend::Send("energy_ad");
    EXPECT_EQ(S().energyAds, 1);
    EXPECT_EQ(S().hidden.ads.size(), AdCredits::Max);
}

TEST(Features, FollowTheLastAnswer) {
    int changes = 0;
    auto counting = Features::Changed.Listen([&] { ++changes; });
    Features::Heard(" ads , ,arena," + std::string(25, 'x'));
    Features::Heard(" ads , ,arena," + std::string(25, 'x'));
    EXPECT_EQ(Features::Off().size(), 2u);
    EXPECT_TRUE(!Features::IsOn("ads") && !Features::IsOn("arena") && Features::IsOn(""));
    Features::Heard("");
    EXPECT_TRUE(Features::IsOn("ads"));
    EXPECT_EQ(changes, 2);
}

}  // namespace
}  // namespace Veltrane
