#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/BattleSim.h"

// Battles that play themselves, as the game's own automatic mode would.
namespace Veltrane::Balance {

struct Trial {
    BattleResult Result;
    std::map<std::string, float> DealtBy;
};

// Chooses among the offers of a level-up.
using Chooser = std::function<int(const BattleSim&)>;
int AutoPick(const BattleSim& sim);

// A gift is owned from the start, at half of its levels.
Trial Fight(BattleConfig cfg, int seed, const Chooser& choose = AutoPick, const PerkDef* gift = nullptr);

// Calls `work(i)` for each i below count, on all cores.
void Spread(int count, const std::function<void(int)>& work);

// The share of won battles over seeds 1 to count.
double WinRate(const BattleConfig& cfg, int count, const Chooser& choose = AutoPick);

}  // namespace Veltrane::Balance
