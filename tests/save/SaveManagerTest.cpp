#include "save/SaveManager.h"

#include <algorithm>

#include "SaveFixture.h"
#include "core/TimeUtil.h"
#include "save/SaveJson.h"

namespace Veltrane::Save {

TEST_F(SaveFolder, NewGameThenTheSameAgain) {
    SaveManager first = Loaded();
    EXPECT_TRUE(first.IsNew);
    EXPECT_EQ(first.Data->playerId.size(), 11u);
    EXPECT_EQ(first.Data->origin, "store1");
    EXPECT_FALSE(std::filesystem::exists(folder / "save_v1.json.corrupt"));
    first.Data->wallet.push_back(std::make_shared<WalletEntry>(WalletEntry{"gold", 9007199254740993}));
    first.Data->settings.devMode = true;
    first.WriteNow();

    SaveManager second = Loaded();
    EXPECT_FALSE(second.IsNew);
    EXPECT_EQ(second.Data->playerId, first.Data->playerId);
    EXPECT_EQ(second.Data->wallet.at(0)->amount, 9007199254740993);
    EXPECT_FALSE(second.Data->settings.devMode);
    EXPECT_EQ(SaveToJson(*second.Data).find("\"amount\":9007199254740993") == std::string::npos, false);
    EXPECT_TRUE(warnings.empty());
}

// What lies on the disk, and what the next start makes of it.
TEST_F(SaveFolder, TakesTheBestOfWhatIsThere) {
    const Path main = SaveManager::PathMain(), backup = SaveManager::PathBak();
    struct Case {
        const char* name;
        std::function<void()> damage;
        int stage, tamper;
        const char* warning;
    } cases[] = {
        {"nothing wrong", [] {}, 20, 0, ""},
        {"one character changed", [&] { Spoil(main); }, 10, 1, "failed its seal: the backup is used"},
        {"main missing", [&] { Files::Remove(main); }, 10, 0, "did not read: the backup is used"},
        {"main cut short", [&] { Files::Write(main, Files::Read(main)->substr(0, 500)); }, 10, 0, "did not read"},
        {"main empty", [&] { Files::Write(main, ""); }, 10, 0, "did not read"},
        {"backup missing", [&] { Files::Remove(backup); }, 20, 0, ""},
        {"both changed", [&] { Spoil(main), Spoil(backup); }, 20, 1, "loaded, counted"},
        {"seal taken off",
         [&] {
             std::string json;
             SaveManager::Unseal(*Files::Read(main), json);
             Files::Write(main, json), Files::Remove(backup);
         },
         20, 1, "loaded, counted"},
    };
    for (const auto& c : cases) {
        std::filesystem::remove_all(folder);
        Store(10);
        Store(20);
        warnings.clear();
        c.damage();
        SaveManager manager = Loaded();
        EXPECT_FALSE(manager.IsNew) << c.name;
        EXPECT_EQ(manager.Data->stageCleared, c.stage) << c.name;
        EXPECT_EQ(manager.Data->tamper, c.tamper) << c.name;
        bool warned =
            std::ranges::any_of(warnings, [&](const auto& w) { return w.find(c.warning) != std::string::npos; });
        EXPECT_EQ(warned, *c.warning != 0) << c.name;
    }
}

TEST_F(SaveFolder, KeepsWhatCannotBeRead) {
    Files::Write(SaveManager::PathMain(), "not a save");
    EXPECT_TRUE(Loaded().IsNew);
    EXPECT_EQ(Files::Read(folder / "save_v1.json.corrupt"), "not a save");
}

// After a start from the backup, the spoiled main file must not replace it.
TEST_F(SaveFolder, BackupStaysSound) {
    Store(10);
    Store(20);
    Spoil(SaveManager::PathMain());
    SaveManager manager = Loaded();
    manager.WriteNow();
    SealMark mark;
    EXPECT_EQ(SaveManager::TryRead(SaveManager::PathBak(), mark)->stageCleared, 10);
    EXPECT_EQ(mark, SealMark::Sound);
    manager.Data->stageCleared = 30;
    manager.WriteNow();
    manager.WriteNow();
    EXPECT_EQ(SaveManager::TryRead(SaveManager::PathBak(), mark)->stageCleared, 30);
}

TEST_F(SaveFolder, WritesAtItsPace) {
    Clock::Reset();
    SaveManager manager = Loaded();
    auto written = [&, last = -1](double at) mutable {
        Clock::unscaledTime = at;
        manager.Data->version = int(at * 10);
        manager.Tick();
        SealMark mark;
        auto save = SaveManager::TryRead(SaveManager::PathMain(), mark);
        return std::exchange(last, save ? save->version : -1) != last;
    };
    manager.MarkDirty();
    EXPECT_FALSE(written(1.9));
    EXPECT_TRUE(written(2.1));
    EXPECT_FALSE(written(9));  // nothing changed
    manager.MarkDirty();
    EXPECT_TRUE(written(9.1));
    manager.MarkDirty();
    EXPECT_FALSE(written(9.6));
    manager.Urgent();
    EXPECT_TRUE(written(9.7));
    Clock::Reset();
}

// A full disk: tried again at the same pace, one line in the log, and the player is told once.
TEST_F(SaveFolder, SaysOnceThatItFails) {
    Clock::Reset();
    SaveManager manager = Loaded();
    std::filesystem::create_directories(SaveManager::PathTmp());  // a folder in the way of the temporary file
    int toasts = 0;
    auto heard = Events::Toast.Listen([&](const std::string&) { ++toasts; });
    for (int frame = 1; frame <= 600; ++frame) {
        Clock::unscaledTime = frame / 60.0;
        manager.Urgent();
        manager.Tick();
    }
    EXPECT_EQ(toasts, 1);
    EXPECT_EQ(warnings.size(), 1u);
    std::filesystem::remove_all(SaveManager::PathTmp());
    Clock::unscaledTime = 20;
    manager.Tick();
    EXPECT_TRUE(std::filesystem::exists(SaveManager::PathMain()));
    Clock::Reset();
}

TEST_F(SaveFolder, WipeMakesAnotherGame) {
    Store(10);
    SaveManager manager = Loaded();
    auto* old = manager.Data.get();
    std::string id = manager.Data->playerId;
    manager.DeleteAll();
    EXPECT_TRUE(manager.IsNew);
    EXPECT_NE(manager.Data.get(), old);
    EXPECT_NE(manager.Data->playerId, id);
    EXPECT_EQ(Loaded().Data->playerId, manager.Data->playerId);
}

TEST_F(SaveFolder, AdmitsWhatAStoreBuildMade) {
    struct {
        const char* origin;
        bool fromPlay, devMode, played;
    } cases[] = {{"store1", false, false, true},
                 {"test", true, false, false},
                 {"", true, false, true},
                 {"", true, true, false},
                 {"", false, false, false}};
    for (const auto& c : cases) {
        std::filesystem::remove_all(folder);
        PlayerSave save;
        save.playerId = "POLD";
        save.origin = c.origin;
        save.settings.devMode = c.devMode;
        Files::Write(SaveManager::PathMain(), SaveManager::Seal(SaveToJson(save)));
        SaveManager::FromPlay = c.fromPlay;
        SaveManager manager = Loaded();
        EXPECT_EQ(manager.Data->playerId == "POLD", c.played) << c.origin;
        EXPECT_EQ(manager.Data->origin, "store1");
        EXPECT_EQ(std::filesystem::exists(folder / "save_v1.json.old"), !c.played);
    }
    SaveManager::FromPlay = false;
}

TEST(Save, SealIsTheFirstMember) {
    std::string json, sealed = SaveManager::Seal(R"({"a":1})");
    EXPECT_EQ(sealed.substr(0, 7), "{\"_m\":\"");
    EXPECT_EQ(sealed.substr(71), "\",\"a\":1}");
    EXPECT_EQ(SaveManager::Unseal(sealed, json), SealMark::Sound);
    EXPECT_EQ(json, R"({"a":1})");
    EXPECT_EQ(SaveManager::Unseal(SaveManager::Seal("{}"), json), SealMark::Sound);
    EXPECT_EQ(json, "{}");
    for (const char* broken : {"{\"_m\":\"", "{\"_m\":\"abc\",\"a\":1}"})
        EXPECT_EQ(SaveManager::Unseal(broken, json), SealMark::Broken);
}

TEST(Save, BringsOlderOnesUpToDate) {
    PlayerSave d;
    d.stageCleared = 10;
    d.stageSelected = 3;
    d.stars[10] = 2;
    d.gearPreset = 5;
    d.equipped = {1, 2, 3, 4, 5, 6};
    d.danRank = d.veinLevel = 0;
    d.clan = std::make_shared<ClanState>();
    d.market.consigned = {std::make_shared<Consignment>()};
    for (int again = 0; again < 2; ++again) {
        SaveManager::Normalize(d);
        EXPECT_EQ(d.stageCleared, 40);
        EXPECT_EQ(d.stageSelected, 12);
        EXPECT_EQ(std::vector(d.stars.begin() + 36, d.stars.begin() + 42), (std::vector{0, 2, 2, 2, 2, 0}));
        EXPECT_EQ(d.gearPreset, 0);
        EXPECT_EQ(d.gearPresets.at(0)->gear, d.equipped);
        EXPECT_EQ(d.mail.size(), 1u);
        EXPECT_EQ(d.danRank + d.veinLevel, 2);
        EXPECT_FALSE(d.clan);
        EXPECT_TRUE(d.market.consigned.empty());
    }
    PlayerSave hostile;
    hostile.stageCleared = hostile.stageSelected = INT32_MAX;
    SaveManager::Normalize(hostile);
    EXPECT_EQ(hostile.stageCleared, 400);
}

}  // namespace Veltrane::Save
