// Sky, billowing clouds and drifting mist.
#pragma once
#include "Noise.h"

namespace Veltrane::Scenery {

struct Sky {
    uint32_t top, middle, low;                    // colours from zenith to horizon
    float sunX = 0.3f, sunY = 0.2f, sunSize = 0;  // relative to the picture's width
    uint32_t sun = 0xfff4d0;
};
void PaintSky(Image& canvas, const Sky& sky, int horizon);

// A bank of round billows standing on a base line; it melts away below it.
struct CloudBank {
    float base, height, left, right;
    Ramp ramp;
    uint32_t seed = 1;
    float opacity = 1;
};
void PaintClouds(Image& canvas, const CloudBank& bank);

// Thin horizontal veils between the rows.
void PaintMist(Image& canvas, float top, float bottom, Rgba colour, float strength, uint32_t seed);

}  // namespace Veltrane::Scenery
