#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "battle/BattleConfig.h"
#include "data/CombatDefs.h"

namespace Veltrane::Battle {

// How a battle ended.
struct BattleResult {
    BattleKind Kind = BattleKind::Stage;
    bool Won = false;
    int Stars = 0;
    float Time = 0;
    int Kills = 0;
    int64_t Gold = 0;
    float Score01 = 0;  // partial success
    double DamageDealt = 0, DamageAbsorbed = 0;
    float HeroHpFrac = 0;
    float GateHpFrac = 1;
    bool UsedRevive = false;
    int Level = 0;
    std::vector<std::string> Perks;
};

struct RunEventOption {
    std::string Label, Desc;
    int Cost = 0;      // run gold
    int FullCost = 0;  // before a discount
    const PerkDef* Perk = nullptr;
    std::function<void()> Apply;
};

// An encounter between two waves.
struct RunEvent {
    std::string Id, Title, Desc, Npc;
    int Kind = 0;
    std::vector<RunEventOption> Options;
};

}  // namespace Veltrane::Battle
