#include "save/SaveMerge.h"

#include <gtest/gtest.h>

#include "engine/base/Failure.h"

namespace Veltrane::Save {

using Names = std::vector<std::string>;

TEST(SaveMerge, KeepsWhatIsThePhonesAndWhatOthersHold) {
    PlayerSave save;
    save.flags = {"a", "net.x", "vl.y"};
    save.settings.vibrate = false;
    save.stageSelected = 4;
    for (int uid : {1, 2}) save.items.push_back(std::make_shared<GearItem>(GearItem{.uid = uid, .level = 3}));
    const auto held = save.items[1];

    const Names touched = SaveMerge::Apply(save, R"({"settings":{"vibrate":true},"stageSelected":9,"nonsense":1,
        "flags":["net.z","vl.w","a","b"],"stageCleared":8,"towerFloor":2,"clan":{"id":"c1"},
        "items":[{"uid":2,"level":5},{"uid":3},{"uid":2,"level":6}]})");

    EXPECT_EQ(touched, (Names{"flags", "stageCleared", "towerFloor", "clan", "items"}));
    EXPECT_FALSE(save.settings.vibrate);
    EXPECT_EQ(save.stageSelected, 4);
    EXPECT_EQ(save.flags, (Names{"net.z", "a", "b", "vl.y"}));
    EXPECT_EQ(save.stageCleared, 8);
    ASSERT_EQ(save.items.size(), 3u);
    EXPECT_EQ(save.items[0], held);
    EXPECT_EQ(held->level, 5);
    EXPECT_EQ(save.items[1]->uid, 3);
    EXPECT_EQ(save.items[2]->level, 6);
    ASSERT_TRUE(save.clan);
    EXPECT_EQ(save.clan->id, "c1");
}

TEST(SaveMerge, ChangesNothingWhenItCannotBeRead) {
    PlayerSave save;
    for (const char* text : {"[1]", R"({"stageCleared":7,"items":5})", R"({"stageCleared":7)"})
        EXPECT_THROW(SaveMerge::Apply(save, text), Failure) << text;
    EXPECT_TRUE(SaveMerge::Apply(save, "").empty());
    EXPECT_TRUE(SaveMerge::Apply(save, "{}").empty());
    EXPECT_EQ(save.stageCleared, 0);
}

}  // namespace Veltrane::Save
