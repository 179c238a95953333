#include "base/SmallServer.h"
#include "core/Front.h"
#include "core/NetClock.h"
#include "core/Privacy.h"
#include "core/ReviewAsk.h"
#include "engine/io/Http.h"
#include "engine/io/Preferences.h"
#include "meta/DongPhuSystem.h"
#include "meta/IdleSystem.h"
#include "meta/ProgressSystem.h"
#include "meta/Wallet.h"
#include "net/PlayGamesLink.h"
#include "platform/FirebaseKit.h"
#include "platform/GameNotifications.h"
#include "rules/RulesFixture.h"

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

struct Services : Rules {
    Services() { Preferences::Forget(); }
    ~Services() override { Preferences::Forget(); }

    static void Frames(double seconds) {
        for (constexpr double step = 0.25; seconds > 0; seconds -= step) {
            Clock::Advance(step);
            SequenceHost::StepAll();
        }
    }
};

TEST_F(Services, AskForAReviewOnceTheScreenIsCalm) {
    constexpr int64_t day = 86400;
    bool calm = false;
    int asked = 0;
    Front::Calm = [&] { return calm; };
    ReviewAsk::Launch = [&](auto& outcome) {
        ++asked;
        outcome = ReviewAsk::Flow::Completed;
    };
    Clock::deviceStart = start;
    S().stageCleared = 15;
    Preferences::Set("rv.first", start - 2 * day);
    Preferences::Set("rv.starts", 4);

    ReviewAsk::Moment("boss");
    Frames(181);
    calm = true;
    Frames(2);
    EXPECT_EQ(asked, 0) << "too late";
    ReviewAsk::Moment("boss");
    Frames(1);
    EXPECT_EQ(asked, 0);
    Frames(0.5);
    EXPECT_EQ(asked, 1);
    EXPECT_EQ(Preferences::Int("rv.n"), 1);

    Preferences::Remove("rv.last");
    ReviewAsk::Moment("realm");
    ReviewAsk::Lost();
    Frames(2);
    EXPECT_EQ(asked, 1) << "not after a loss";

    ReviewAsk::Launch = nullptr;
    Front::Calm = [] { return false; };
    Clock::deviceStart = 0;
}

struct FakeReminders : GameNotifications::Device {
    void Open(std::string_view, const std::string&, const std::string&) override {}
    void Schedule(const Notify::Reminder& reminder) override {
        if (reminder.id == broken) throw Failure("no room");
        scheduled[reminder.id] = reminder.seconds;
    }
    void CancelScheduled() override { scheduled.clear(); }
    void RemoveShown() override {}
    GameNotifications::Answer Permission() override { throw Failure("no answer"); }
    void Ask(std::function<void(GameNotifications::Answer)> done) override { done(answer); }
    void OpenSettings() override {}

    std::map<int, int64_t> scheduled;
    int broken = 0;
    GameNotifications::Answer answer = GameNotifications::Answer::Denied;
};

TEST_F(Services, RemindOfWhatIsWorthComingBackFor) {
    FakeReminders phone;
    GameNotifications::Install(&phone);
    G::Ready = true;
    auto leave = [&](int64_t energy, int64_t energySince, int64_t spins, int64_t spinSince) {
        G::Wallet->Entry("energy")->amount = G::Progress->EnergyMax() - energy;
        S().energyUpdatedUtc = start - energySince;
        G::Wallet->Entry("spin")->amount = spins;
        S().dongPhu.spinAt = start - spinSince;
        GameNotifications::OnPause(true);
        return phone.scheduled;
    };
    const int64_t point = G::Data->B().energyRegenMinutes * 60;
    S().stageCleared = 300;
    S().dongPhu.intro = true;
    S().idleStartUtc = start;
    ASSERT_TRUE(G::DongPhu->Unlocked());

    auto both = leave(5, point - 40, 40, 300);
    EXPECT_EQ(both.at(7101), 40 + 4 * point);
    EXPECT_EQ(both.at(7102), G::Idle->CapHours() * 3600);
    EXPECT_EQ(both.at(7104), 9 * 600 + 300);
    auto neither = leave(1, point - 50, 49, 300);
    EXPECT_FALSE(neither.contains(7101) || neither.contains(7104));

    phone.broken = 7102;
    EXPECT_TRUE(leave(5, 0, 50, 0).contains(7101)) << "what was scheduled before a failure stays";
    phone.broken = 0;
    Notify::Set(Notify::Kind::Energy, false);
    EXPECT_FALSE(leave(5, 0, 50, 0).contains(7101));
    GameNotifications::OnPause(false);
    EXPECT_TRUE(phone.scheduled.empty());

    EXPECT_EQ(Notify::Status(), Notify::Perm::Unknown);
    Notify::Ask(Notify::Remember);
    EXPECT_EQ(Notify::Status(), Notify::Perm::Denied);
    phone.answer = GameNotifications::Answer::Allowed;
    Notify::Ask(nullptr);
    Notify::Ask(Notify::Remember);
    EXPECT_EQ(Notify::Status(), Notify::Perm::Granted);
    G::Ready = false;
    GameNotifications::Install(nullptr);
}

TEST_F(Services, AskAPublicClockOnlyWhenTheSavedTimeIsFarAhead) {
    int asked = 0;
    std::string date;
    SmallServer server([&](const std::string&) {
        ++asked;
        return "HTTP/1.1 204 No Content\r\nDate: " + date + "\r\nConnection: close\r\n\r\n";
    });
    const std::string url = std::exchange(NetClock::Url, server.url);
    Clock::deviceStart = start;
    TimeUtil::FrozenUnix = 0;
    auto check = [&](int64_t ahead) {
        TimeUtil::Floor = start + ahead;
        SequenceHost host;
        auto running = host.Start(NetClock::Check());
        while (!running.Done()) {
            HttpCall::StepAll(50);
            SequenceHost::StepAll();
        }
        return S().clockRescued;
    };
    date = "Mon, 05 Jan 2026 02:10:01 GMT";
    EXPECT_FALSE(check(2 * 86400 - 1));
    EXPECT_EQ(asked, 0);
    EXPECT_FALSE(check(5 * 86400)) << "the device itself is wrong";
    EXPECT_EQ(asked, 1);
    date = "Mon, 05 Jan 2026 02:00:00 GMT";
    EXPECT_TRUE(check(5 * 86400));
    EXPECT_EQ(TimeUtil::Floor, start);
    check(5 * 86400);
    EXPECT_EQ(asked, 2) << "once for each save";
    Clock::deviceStart = 0;
    NetClock::Url = url;
}

TEST_F(Services, SignInTellsEveryoneWhoWaits) {
    std::string heard;
    auto hear = [&](bool ok) { heard += ok ? '+' : '-'; };
    PlayGamesLink::WhenSignedIn(hear, 6);
    EXPECT_EQ(heard, "-") << "nobody to ask";
    PlayGamesLink::RequestSession = [](auto) {};
    PlayGamesLink::WhenSignedIn(hear, 6);
    Frames(7);
    EXPECT_EQ(heard, "--");
    PlayGamesLink::WhenSignedIn(hear, 6);
    PlayGamesLink::WhenSignedIn(hear, 6);
    PlayGamesLink::SetSignedIn(true);
    Frames(7);
    EXPECT_EQ(heard, "--++");
    PlayGamesLink::RequestSession = nullptr;
    PlayGamesLink::SignedIn.reset();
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

struct FakeAnalytics : FirebaseKit::Sdk {
    void SetConsent(const FirebaseKit::Consent& consent) override {
        heard += consent.analyticsStorage && !consent.adStorage ? "consent " : "wrong ";
    }
    void Collect(bool on) override { heard += on ? "on " : "off "; }
    void SetUser(const std::string&) override {}
    void SetProperty(const std::string&, const std::string&) override {}
    void SetCrashKey(const std::string&, const std::string&) override {}
    void Trace(const std::string& line) override { heard += line + ' '; }
    void Log(const FirebaseKit::Event&) override {}

    std::string heard;
};

TEST_F(Services, TellNothingThatThePlayerKeepsPrivate) {
    static FakeAnalytics service;  // stays connected
    auto raise = [](std::string_view event) { Telemetry::Logged.Raise(event, {}); };
    FirebaseKit::Connect = [] {};
    FirebaseKit::Boot();
    raise("early");
    FirebaseKit::Ready(&service);
    raise("then");
    Privacy::SetAnalytics(false);
    raise("secret");
    Privacy::SetAnalytics(true);
    EXPECT_EQ(service.heard, "consent on early then off on ");
    FirebaseKit::Connect = nullptr;
}

}  // namespace
}  // namespace Veltrane
