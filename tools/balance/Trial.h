#pragma once

#include <functional>
#include <memory>

#include "battle/BattleSim.h"

// Battles that play themselves, as the game's own automatic mode would.
namespace Veltrane::Balance {

// Chooses among the offers of a level-up.
using Chooser = std::function<int(const BattleSim&)>;
int AutoPick(const BattleSim& sim);

// A gift is owned from the start, at half of its levels.
BattleResult Fight(BattleConfig cfg, int seed, const Chooser& choose = AutoPick, const PerkDef* gift = nullptr);

// Calls `work(i)` for each i below count, on all cores.
void Spread(int count, const std::function<void(int)>& work);

// The share of won battles over seeds 1 to count.
double WinRate(const BattleConfig& cfg, int count, const Chooser& choose = AutoPick);

}  // namespace Veltrane::Balance
