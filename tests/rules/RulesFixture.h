#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <vector>

#include "core/Events.h"
#include "core/G.h"
#include "core/Loc.h"
#include "core/Rng.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "engine/base/Clock.h"
#include "engine/io/Resources.h"
#include "online/LocalOnlineService.h"
#include "save/SaveManager.h"

namespace Veltrane {

// All rules on the built data, with a new player whose save lives in memory. Time stands still, seeds are fixed, texts
// are Vietnamese. There are no other people until World() makes them.
struct Rules : testing::Test {
    static constexpr int64_t start = 1767578400;  // Monday 2026-01-05, 09:00 in the game's zone

    Rules() {
        Loc::UseForTests("vi");
        Clock::Reset();
        TimeUtil::FrozenUnix = start;
        Rng::Reseed(7);
        Events::ResetAll();
        LocalOnlineService::Authority = true;
        G::Online = nullptr;
        save = SaveManager::InMemory();
        toast = Events::Toast.Listen([this](const std::string& text) { toasts.push_back(text); });
        G::InitSystems(&Data(), save.get());
    }

    ~Rules() override {
        Events::ResetAll();
        G::Online = nullptr;
        G::SaveMgr = nullptr;
        TimeUtil::FrozenUnix = TimeUtil::Floor = TimeUtil::DayHold = 0;
        Rng::Reseed(0);
    }

    static GameData& Data() {
        static const std::unique_ptr<GameData> data = [] {
            Resources::Open(VELTRANE_CONTENT);
            return GameData::Load();
        }();
        return *data;
    }

    static PlayerSave& S() { return G::S(); }
    static void Pass(int64_t seconds) { TimeUtil::FrozenUnix += seconds; }

    LocalOnlineService& World() {
        if (!world) {
            world = std::make_unique<LocalOnlineService>();
            G::Online = world.get();
            world->Init();
        }
        return *world;
    }

    std::unique_ptr<SaveManager> save;
    std::unique_ptr<LocalOnlineService> world;
    std::vector<std::string> toasts;
    Subscription toast;
};

}  // namespace Veltrane
