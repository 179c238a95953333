#pragma once

#include <functional>
#include <memory>

#include "battle/AutoPlay.h"
#include "battle/BattleSim.h"

// Battles that play themselves, as the game's own automatic mode does.
namespace Veltrane::Balance {

// Chooses among the offers of a level-up.
using Chooser = std::function<int(const BattleSim&)>;

struct Trial : BattleResult {
    int AdRevives = 0;
    std::vector<std::string> Pills;  // taken
};

// A gift is owned from the start, at half of its levels.
Trial Fight(BattleConfig cfg, int seed, const Chooser& choose = AutoPlay::PickPerk, const PerkDef* gift = nullptr);

// Calls `work(i)` for each i below count, on all cores.
void Spread(int count, const std::function<void(int)>& work);

// The share of won battles over seeds 1 to count.
double WinRate(const BattleConfig& cfg, int count, const Chooser& choose = AutoPlay::PickPerk);

}  // namespace Veltrane::Balance
