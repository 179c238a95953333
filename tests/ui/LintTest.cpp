#include <gtest/gtest.h>

#include <future>

#include "WholeGame.h"
#include "core/Loc.h"

namespace Veltrane::UI {
namespace {

TEST(Lint, FindsNothingInAnyLanguage) {
    std::vector<std::future<std::string>> looks;
    for (std::string_view language : Loc::Langs)
        looks.push_back(std::async(std::launch::async, RunSelf, "--look " + std::string(language)));
    for (size_t i = 0; i < looks.size(); i++) EXPECT_EQ(looks[i].get(), "") << Loc::Langs[i];
}

TEST(Doors, AllOpenAndCloseWheneverRepliesCome) {
    auto late = std::async(std::launch::async, RunSelf, "--try late");
    EXPECT_EQ(RunSelf("--try now"), "");
    EXPECT_EQ(late.get(), "");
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
