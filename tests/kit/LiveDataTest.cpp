#include "packs/LiveData.h"

#include <gtest/gtest.h>

#include <mutex>
#include <thread>

#include "MadeContent.h"
#include "base/SmallServer.h"
#include "core/Live.h"
#include "core/TimeUtil.h"
#include "data/DataSource.h"
#include "engine/base/Clock.h"
#include "engine/io/Digest.h"
#include "engine/io/Folders.h"
#include "engine/io/Http.h"
#include "engine/io/Resources.h"

namespace Veltrane::Platform {
namespace {

std::string Sha(std::string_view text) {
    return Digest::Hex(Digest::Sha256(text));
}

// A build with one data file, and a server that has another one for it.
class LiveDataTest : public testing::Test {
protected:
    LiveDataTest() {
        std::filesystem::remove_all(Folders::Own() / "live");
        MadeContent::Here().Text("Data/wolves.json", "{\"count\":1}");
        Resources::Open(MadeContent::Here().root);
        Live::Begin(_server.url + "packs/", 0);
        Start();
    }
    ~LiveDataTest() override {
        std::filesystem::remove_all(Folders::Own() / "live");
        std::filesystem::remove(MadeContent::Here().root / "Data/wolves.json");
        Resources::Open(MadeContent::Here().root);
        LiveData::Init();
        Live::Stop();
    }

    static void Start() {
        LiveData::Init();
        LiveData::Begin();
    }
    static std::string Wolves() { return DataSource::Text("Data/wolves"); }

    void Offer(const std::string& codes) {
        const std::string digest = Sha(_wolves);
        id = LiveData::IdOf({{"Data/wolves.json", digest}});
        const std::lock_guard hold(_lock);
        _manifest = R"({"id":")" + id + R"(","codes":)" + codes + R"(,"files":[{"p":"Data/wolves.json","h":")" +
                    digest + R"(","n":)" + std::to_string(_wolves.size()) + "}]}";
    }
    LiveData::State Fetch() const {
        LiveData::Heard(id);
        for (int frame = 0; frame < 6000 && LiveData::Busy(); frame++) {
            Clock::Advance(1 / 60.);
            HttpCall::StepAll(2);
            SequenceHost::StepAll();
        }
        return LiveData::Status;
    }

    std::string id;
    std::atomic<bool> damages = false;

private:
    std::string Answer(const std::string& request) {
        const std::lock_guard hold(_lock);
        const bool file = request.starts_with("GET /live/data/f/");
        std::string body = file ? _wolves : request.starts_with("GET /live/data/") ? _manifest : "";
        if (file && damages) body[2] = 'C';
        const char* status = body.empty() ? "404 None" : "200 OK";
        return std::string("HTTP/1.1 ") + status + "\r\nConnection: close\r\n\r\n" + body;
    }

    const std::string _wolves = "{\"count\":2}";
    std::mutex _lock;
    std::string _manifest;
    SmallServer _server{[this](const std::string& request) { return Answer(request); }};
};

TEST_F(LiveDataTest, ASetIsReadFromTheNextStartOn) {
    Offer("[0]");
    EXPECT_EQ(Fetch(), LiveData::State::Ready);
    EXPECT_EQ(Wolves(), "{\"count\":1}") << "not in the midst of a game";
    EXPECT_TRUE(LiveData::RulesPending && LiveData::MayRestart());
    Start();
    EXPECT_EQ(Wolves(), "{\"count\":2}");
    EXPECT_EQ(LiveData::Id, id);

    Files::Write(Folders::Own() / "live/f" / (Sha("{\"count\":2}") + ".json"), "{\"count\":9}");
    Start();
    EXPECT_EQ(Wolves(), "{\"count\":1}") << "a damaged file is never read";
    EXPECT_EQ(LiveData::Id, "");
}

// Whole by its digest, and yet no data for this game.
TEST_F(LiveDataTest, ASetThatDoesNotFitIsGivenUpForGood) {
    Offer("[0]");
    EXPECT_EQ(Fetch(), LiveData::State::Ready);
    Start();
    LiveData::Drop("no game data");
    EXPECT_EQ(Wolves(), "{\"count\":1}");
    for (int start = 0; start < 2; start++) {
        Start();
        EXPECT_EQ(Fetch(), LiveData::State::Idle) << "fetched again";
        EXPECT_TRUE(LiveData::PendingId.empty());
    }
}

TEST_F(LiveDataTest, WhatIsDamagedOrForOthersIsRefused) {
    Offer("[0]");
    damages = true;
    EXPECT_EQ(Fetch(), LiveData::State::Failed);
    damages = false;
    EXPECT_EQ(Fetch(), LiveData::State::Failed) << "not again at once";
    Start();
    Offer("[7]");
    EXPECT_EQ(Fetch(), LiveData::State::Idle);
    Start();
    EXPECT_EQ(Wolves(), "{\"count\":1}");
}

TEST(LiveData, NamesFromOutsideAreTakenInOneForm) {
    for (const char* good : {"Data/meta.json", "Loc/zh-Hans.json"}) EXPECT_TRUE(LiveData::SafePath(good)) << good;
    for (const char* bad : {"", "Data/packs.json", "Data/sub/x.json", "Other/x.json", "Data/a b.json", "Data/.json",
                            "Data/..json", "Data/a\\b.json", "Loc/en.txt", "/Data/x.json"})
        EXPECT_FALSE(LiveData::SafePath(bad)) << bad;
    EXPECT_TRUE(LiveData::Hex("0a", 2));
    EXPECT_FALSE(LiveData::Hex("0A", 2));
}

TEST(Live, TellsOfMaintenanceVersionsAndNews) {
    EXPECT_EQ(Live::DeriveUrl("https://a.example/x/packs/"), "https://a.example/x/live/notice.json");
    EXPECT_EQ(Live::DeriveUrl("https://a.example/x/art/"), "https://a.example/x/live/notice.json");
    EXPECT_EQ(Live::DeriveUrl("https://a.example/"), "https://a.example/live/notice.json");
    EXPECT_EQ(Live::DeriveUrl(""), "");
    EXPECT_TRUE(Live::Older("1.9", "1.10"));
    EXPECT_FALSE(Live::Older("1.10.0", "1.10"));
    EXPECT_FALSE(Live::Older("1.0", "1.2a.0") && Live::Older("1.0", ""));

    TimeUtil::FrozenUnix = 1'767'323'045;  // 2026-01-02 03:04:05 UTC
    ASSERT_TRUE(Live::Apply(R"({"minVersion":"99","maintenance":{"start":"2026-01-02T10:04:05+07:00",
        "end":"2026-01-02 04:00"},"notices":[{"id":"old","to":"2026-01-02T03:04:05Z"},{"id":"a"},{"id":"b"}]})"));
    EXPECT_TRUE(Live::UpdateRequired);
    EXPECT_TRUE(Live::InMaintenance());
    TimeUtil::FrozenUnix -= 60;
    EXPECT_FALSE(Live::InMaintenance());
    EXPECT_EQ(Live::Until(), 60);
    TimeUtil::FrozenUnix += 60;
    ASSERT_EQ(Live::NextUnseen()->id, "a");
    Live::MarkSeen(*Live::NextUnseen());
    EXPECT_EQ(Live::NextUnseen()->id, "b");
    EXPECT_FALSE(Live::Apply("<html>"));
    EXPECT_TRUE(Live::InMaintenance()) << "the last good word holds";
    Live::Stop();
    TimeUtil::FrozenUnix = 0;
}

}  // namespace
}  // namespace Veltrane::Platform
