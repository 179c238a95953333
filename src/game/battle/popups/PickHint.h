#pragma once

#include <string>

#include "battle/BattleSim.h"

// Points out the perk that is best taken, and says why: to new players, or as the player has chosen.
namespace Veltrane::Battle::PickHint {

inline constexpr int AutoUntil = 20;  // stages cleared

bool On();
void Toggle();
int Choose(const BattleSim& sim);
std::string Reason(const BattleSim& sim, const PerkRuntime::Offer& offer);

}  // namespace Veltrane::Battle::PickHint
