#pragma once

#include <string_view>

#include "data/Stat.h"

namespace Veltrane::Battle {

enum class EvType {
    Spawn,
    Death,
    Damage,
    Heal,
    Miss,
    Attack,
    ProjSpawn,
    ProjEnd,
    Vfx,
    Chain,
    WaveStart,
    TravelStart,
    TravelEnd,
    BossCast,
    BossCastEnd,
    Telegraph,
    LevelUp,
    Event,
    Revive,
    Won,
    Lost,
    Text,
    Shield,
    Buff,
    PetSkill
};

// Something to show. What the fields carry depends on the type; the text lives as long as the battle.
struct BattleEvent {
    EvType Type = EvType::Spawn;
    int A = 0, B = 0;
    float X = 0, Y = 0, X2 = 0, Y2 = 0, Value = 0;
    bool Crit = false;
    Data::Elem Elem = Data::Elem::none;
    std::string_view S;
    int I = 0;
};

}  // namespace Veltrane::Battle
