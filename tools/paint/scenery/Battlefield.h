// A region seen from the side, as it lies behind a battle.
//
// The game lays the picture side by side with its mirror image. So the sun stands on the left edge and the landmark on
// the right one, where each half meets its other half, and all that would betray the mirror keeps to the middle.
#pragma once
#include "Regions.h"

namespace Veltrane::Scenery {

Image PaintBattlefield(const Region& region);

namespace Battlefield {

constexpr int Width = 1080, Height = 1920;
constexpr int SunRow = 540, Horizon = 985;
constexpr int WayTop = 1122, WayBottom = 1336;  // the regions' laneV lies between them

// A column for reading noise: it comes to rest at both edges, so that lines cross them level.
inline float Eased(float x) {
    constexpr float reach = 110, half = Width / 2.0f;
    return x < half ? Hypotenuse(x, reach) : 2 * Hypotenuse(half, reach) - Hypotenuse(Width - x, reach);
}

// From back to front.
void PaintDistance(Image& canvas, const Region& region);
void PaintLand(Image& canvas, const Region& region);
void PaintWay(Image& canvas, const Region& region);

}  // namespace Battlefield

}  // namespace Veltrane::Scenery
