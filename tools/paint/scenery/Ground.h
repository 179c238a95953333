// The field the heroes stand on, seen in perspective below the horizon.
#pragma once
#include "Plants.h"

namespace Veltrane::Scenery {

enum class Soil { Turf, Water, Basalt, Sand, Snow, Tiles };

struct Ground {
    Soil soil;
    Ramp ramp;
    uint32_t glow = 0;  // light in cracks, if any
    Ramp bare{};        // trodden earth on turf, inlays of tiles
    Dab tuft = Dab::Grass;
    Ramp tufts{};
    float tuftCount = 1;  // 0 = bare
};

// Paints every row below the horizon; water mirrors what is already on the canvas above it.
void PaintGround(Image& canvas, const Image& scene, int horizon, const Ground& ground, Rgba haze, uint32_t seed);

}  // namespace Veltrane::Scenery
