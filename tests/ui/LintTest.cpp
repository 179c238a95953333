#include <gtest/gtest.h>

#include <future>

#include "WholeGame.h"
#include "core/Loc.h"

namespace Veltrane::UI {
namespace {

// On an ordinary screen in every language, and on a tall phone with a notch and a tablet.
TEST(Lint, FindsNothingInAnyLanguageOrShape) {
    std::vector<std::string> looks{"--size 1080x2400 --look vi", "--size 1536x2048 --look vi"};
    for (std::string_view language : Loc::Langs) looks.push_back("--look " + std::string(language));
    std::vector<std::future<std::string>> found;
    for (const std::string& look : looks) found.push_back(std::async(std::launch::async, RunSelf, look));
    for (size_t i = 0; i < looks.size(); i++) EXPECT_EQ(found[i].get(), "") << "test_ui " << looks[i];
}

// Replies come late on every second door, and the other way round in the long run.
TEST(Doors, AllOpenAndCloseWheneverRepliesCome) {
    constexpr int parts = 8;
    for (int turn = 0; turn < (std::getenv("VELTRANE_LONG") ? 2 : 1); turn++) {
        std::vector<std::future<std::string>> found;
        for (int part = 1; part <= parts; part++) {
            const std::string mode = (part + turn) % 2 ? "now " : "late ";
            found.push_back(std::async(std::launch::async, RunSelf,
                                       "--try " + mode + std::to_string(part) + " " + std::to_string(parts)));
        }
        for (int part = 1; part <= parts; part++) EXPECT_EQ(found[size_t(part) - 1].get(), "") << "part " << part;
    }
}

TEST(RandomPlayer, FindsNoFaultInAnHour) {
    const int players = std::getenv("VELTRANE_LONG") ? 60 : 6;
    std::vector<std::future<std::string>> tales;
    for (int i = 0; i < players; i++) {
        if (i >= 6) tales[size_t(i - 6)].wait();
        tales.push_back(std::async(std::launch::async, RunSelf, "--roam " + std::to_string(i) + " 10"));
    }
    for (size_t i = 0; i < tales.size(); i++) EXPECT_EQ(tales[i].get(), "") << "test_ui --roam " << i << " 10";
}

}  // namespace
}  // namespace Veltrane::UI
