#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "battle/BattleConfig.h"

namespace Veltrane::Battle {

class BattleSim;

// A fighter of the given combat power, as players stand at that stage.
HeroLoadout SampleHero(int64_t power, int stage);

// "stage=12", "tower=5" or "dungeon=mine:3", then "--seed 7" and "power=1.2" for a hero above or below the recommended
// strength. None when no battle is named so.
std::optional<BattleConfig> SampleBattle(const std::vector<std::string>& args);

// Decides in the player's place what the battle waits for; answers what.
std::string AnswerAlone(BattleSim& sim);

// Plays such a battle by itself and prints its course. Needs the game's resources.
int RunBattleConsole(const std::vector<std::string>& args);

}  // namespace Veltrane::Battle
