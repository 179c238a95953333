#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <string>
#include <vector>

#include "core/Events.h"
#include "core/Loc.h"
#include "engine/base/Log.h"
#include "engine/io/Folders.h"
#include "engine/io/Preferences.h"
#include "save/SaveManager.h"

namespace Veltrane::Save {

// A folder of its own, and the warnings that were logged.
struct SaveFolder : testing::Test {
    SaveFolder() {
        Loc::UseForTests("vi");
        std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
        Path memory = "/dev/shm";  // where waiting for the disk costs nothing
        folder = (std::filesystem::exists(memory) ? memory : std::filesystem::temp_directory_path()) /
                 ("veltrane-save-" + std::to_string(::getpid()) + "-" + name);
        std::filesystem::remove_all(folder);
        Folders::UseOwn(folder);
        Preferences::Open(folder / "preferences.json");
        SaveManager::Admitted57 = false;
        listening = Log::Written.Listen([this](LogLevel level, std::string_view line) {
            if (level != LogLevel::Message) warnings.emplace_back(line);
        });
    }
    ~SaveFolder() override {
        Preferences::Forget();
        std::filesystem::remove_all(folder);
    }

    static SaveManager Loaded() {
        SaveManager manager;
        manager.Load();
        return manager;
    }
    static void Store(int stage) {
        SaveManager manager = Loaded();
        manager.Data->stageCleared = stage;
        manager.WriteNow();
    }
    static void Spoil(const Path& path) {
        std::string text = Files::Read(path).value();
        text.at(text.find("\"version\":1") + 10) = '2';
        Files::Write(path, text);
    }

    Path folder;
    std::vector<std::string> warnings;
    Subscription listening;
};

}  // namespace Veltrane::Save
