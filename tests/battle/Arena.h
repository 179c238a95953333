#pragma once

#include <memory>
#include <string>

#include "battle/BattleConsole.h"
#include "battle/BattleSim.h"
#include "core/G.h"
#include "engine/io/Resources.h"
#include "meta/ProgressSystem.h"
#include "net/BattleReplay.h"
#include "net/BattleSetup.h"

namespace Veltrane {

// The game's data and heroes to fight with.
struct Arena {
    std::unique_ptr<GameData> Data;
    ProgressSystem Progress;

    Arena() {
        Resources::Open(VELTRANE_CONTENT);
        Loc::UseForTests("vi");
        Data = GameData::Load();
        G::Data = Data.get();
        G::Progress = &Progress;
    }
    ~Arena() {
        G::Data = nullptr;
        G::Progress = nullptr;
    }

    static Arena& The() {
        static Arena arena;
        return arena;
    }

    static BattleConfig Stage(int id, float power = 1) {
        return With(BattleSetup::Stage(G::Data->Stage(id), 0), power);
    }
    static BattleConfig With(BattleConfig cfg, float power = 1) {
        int64_t needed = cfg.Stage ? cfg.Stage->recPower : G::Data->RecPower(cfg.EnemyLevel);
        cfg.Hero = std::make_shared<const HeroLoadout>(SampleHero(int64_t(float(needed) * power), cfg.EnemyLevel));
        return cfg;
    }
};

}  // namespace Veltrane
