#pragma once

#include "core/Names.h"

namespace Veltrane::Battle {

// What scripts can do with battles:
//     fight stage 3 | dungeon ID LEVEL | tower 1 | arena | sect | spar
//     until levelup | event | revive | ended | left
void AddBattleSteps();

}  // namespace Veltrane::Battle
