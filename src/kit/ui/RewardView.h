#pragma once

#include <string_view>

#include "engine/canvas/Layout.h"
#include "meta/Reward.h"
#include "ui/RectOf.h"

// How every dialog shows a reward.
namespace Veltrane::UI::RewardView {

// A cell for each currency, then one for each piece of gear, as children of the grid. `size` is the side of an item.
void Fill(RectOf grid, const Reward& r, float size, bool animate);
// Scales the grid down, never up, until all of it fits.
void Fit(RectOf grid, GridLayout* gl, const Reward& r, float areaW, float areaH, int maxCols);

int Tier(std::string_view id);  // a currency's rarity
void Tile(RectNode* cell, RectOf tile, float size, std::string_view name, int tier);

}  // namespace Veltrane::UI::RewardView
