#include "engine/base/Record.h"

#include <gtest/gtest.h>

namespace Veltrane::Records {
namespace {

struct Item {
    int uid = 7;
    std::string name;
    float weight = 1.5f;
};
struct Bag {
    int64_t gold = 0;
    std::vector<std::shared_ptr<Item>> items;
    std::array<int, 3> worn{};
    std::shared_ptr<Item> gift;
    Item best;
    std::vector<std::string> notes;
    bool open = false;
};

TEST(Record, ReadsWhatItWrites) {
    Bag bag;
    bag.gold = 9'007'199'254'740'993;
    bag.items = {std::make_shared<Item>(Item{1, "Kiếm \"Thanh\"\n", 0.1f})};
    bag.worn = {1, 2, 3};
    bag.open = true;
    std::string json = ToJson(bag);
    EXPECT_EQ(
        json,
        "{\"gold\":9007199254740993,\"items\":[{\"uid\":1,\"name\":\"Kiếm \\\"Thanh\\\"\\u000a\",\"weight\":0.1}],"
        "\"worn\":[1,2,3],\"gift\":null,\"best\":{\"uid\":7,\"name\":\"\",\"weight\":1.5},\"notes\":[],\"open\":true}");
    Bag copy;
    Read(json, copy);
    EXPECT_EQ(ToJson(copy), json);
}

TEST(Record, KeepsDefaultsAndPassesOverTheUnknown) {
    Bag bag;
    Read(R"( {"new":{"a":[1,{"b":null}]}, "best":{"name":"\u1ebf\ud83d\ude00"}, "items":[null,{}], "worn":[9],
              "gold":"12", "open":null} )",
         bag);
    EXPECT_EQ(bag.best.uid, 7);
    EXPECT_EQ(bag.best.name, "ế😀");
    ASSERT_EQ(bag.items.size(), 1u);
    EXPECT_EQ(bag.worn, (std::array{9, 0, 0}));
    EXPECT_EQ(bag.gold, 12);
}

TEST(Record, RefusesWhatIsNotJson) {
    for (const char* text : {"", "{", "{\"gold\":}", "{\"gold\":1}x", "{gold:1}", "{\"notes\":[\"a]}", "[1]"}) {
        Bag bag;
        EXPECT_THROW(Read(text, bag), Engine::Failure) << text;
    }
    Bag bag;
    EXPECT_THROW(Read("{\"x\":" + std::string(100'000, '['), bag), Engine::Failure);
}

}  // namespace
}  // namespace Veltrane::Records
