#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "battle/BattleConfig.h"

namespace Veltrane::Battle {

// A fighter of the given combat power, as players stand at that stage.
HeroLoadout SampleHero(int64_t power, int stage);

// Plays one battle by itself and prints its course: "stage=12", "tower=5" or "dungeon=mine:3", then "--seed 7" and
// "power=1.2" for a hero above or below the recommended strength. Needs the game's resources.
int RunBattleConsole(const std::vector<std::string>& args);

}  // namespace Veltrane::Battle
