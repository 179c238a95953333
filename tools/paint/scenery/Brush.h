// Brush work: dabs of leaves, needles and grass, clumps built from dabs, and shaded limbs.
#pragma once
#include "Noise.h"

namespace Veltrane::Scenery {

enum class Dab { Leaves, Needles, Blossom, Bamboo, Grass, Frond, Maple, Pebble, Pad, Lotus, Count };

struct Vec {
    float x, y;
};

// One touch of the brush; its leaves run from the dark to the light colour.
void LayDab(Image& canvas, Dab kind, Vec at, float size, float turn, Rgba dark, Rgba light);

// Darkens what is painted already, where something stands on it.
void CastShadow(Image& canvas, Vec at, float rx, float ry, float strength);

// A rounded mass of dabs: dark below, light towards the sun.
struct Clump {
    Dab kind;
    Ramp ramp;
    float dabSize;
    float density = 1;
    float turn = 0.6f;  // random turn of each dab
    float fade = 0;     // towards the haze colour
    Rgba haze = Rgb(0xffffff);
};
void PaintClump(Image& canvas, Vec at, float rx, float ry, const Clump& style, Random& rnd);

// A smooth curve through the points.
std::vector<Vec> CurveThrough(const std::vector<Vec>& points, int steps = 8);

// A tapering limb along the points, shaded as a cylinder with an ink edge.
void PaintLimb(Image& canvas, const std::vector<Vec>& points, float from, float to, const Ramp& bark, float fade = 0,
               Rgba haze = Rgb(0xffffff));

}  // namespace Veltrane::Scenery
