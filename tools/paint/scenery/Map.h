// Chapter maps: a region seen from above, with a road that leads through its stages.
#pragma once
#include "Brush.h"
#include "Regions.h"

namespace Veltrane::Scenery {

// Every region has a road of its own, from the first stage below to the last. Its points are measured on a map of
// 1024 x 1536, as the game's layout file wants them.
constexpr int LayoutW = 1024, LayoutH = 1536;
const std::vector<Vec>& RoadOf(const Region& region);
std::vector<Vec> StopsAlong(const std::vector<Vec>& road, int count);  // evenly spread
std::string MapLayoutJson();

Image PaintMap(const Region& region, int w = 1080, int h = 1620, int stages = 20);

}  // namespace Veltrane::Scenery
