#include "net/OldSave.h"

#include "core/G.h"
#include "save/SaveFixture.h"
#include "save/SaveJson.h"

namespace Veltrane::Save {

// A game of the first release lies aside; a new one is being played, with a server at hand.
struct OldGame : SaveFolder {
    OldGame() {
        SaveManager::FromPlay = true;
        OldSave::Connected = [] { return true; };
    }
    ~OldGame() override {
        G::SaveMgr = nullptr;
        SaveManager::FromPlay = false;
        OldSave::Connected = [] { return false; };
    }

    static std::string Text(int stage, int tamper = 0) {
        PlayerSave old;
        old.stageCleared = stage;
        old.tamper = tamper;
        return SaveManager::Seal(SaveToJson(old));
    }
};

TEST_F(OldGame, ReadsOnlyWhatWasNeverTouched) {
    std::string text = Text(30);
    ASSERT_TRUE(OldSave::Read(text, true));
    EXPECT_EQ(OldSave::Read(text, true)->stageCleared, 30);
    EXPECT_FALSE(OldSave::Read(text, false)) << "not from the store";
    EXPECT_FALSE(OldSave::Read(Text(30, 1), true));
    text.at(text.find("\"stageCleared\":30") + 15) = '9';
    EXPECT_FALSE(OldSave::Read(text, true));
    EXPECT_FALSE(OldSave::Read("", true));
}

TEST_F(OldGame, IsOfferedWhenItWentFurtherAndSettledOnce) {
    SaveManager now = Loaded();
    G::SaveMgr = &now;
    now.Data->stageCleared = 20;
    Files::Write(folder / "save_v1.json.old", Text(25));
    Files::Write(folder / "save_v1.json.bak.old", Text(30));
    EXPECT_EQ(OldSave::OldStage(), 30);
    OldSave::Later();
    EXPECT_FALSE(OldSave::Offer()) << "not twice in a start";
    EXPECT_FALSE(Preferences::Has("save57.done"));
    OldSave::Keep();
    EXPECT_EQ(Preferences::Int("save57.done"), 1);
}

}  // namespace Veltrane::Save
