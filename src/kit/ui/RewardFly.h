#pragma once

#include "meta/Reward.h"
#include "ui/RectOf.h"

namespace Veltrane::UI::RewardFly {

// Currencies that the top bar shows fly there from their cells, which come first in the grid.
void FromGrid(RectOf grid, const Reward& r);

}  // namespace Veltrane::UI::RewardFly
