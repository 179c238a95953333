// Mountains, cliffs and boulders: a height relief of chiselled planes, lit and inked per pixel.
#pragma once
#include "Canvas.h"

namespace Veltrane::Scenery {

struct Peak {
    float x, top;        // tip, in pixels of the layer
    float width;         // half width far below the tip
    float steep;         // 0.3 = pillar with a blunt head, 1 = cone
    float lean = 0;      // sideways drift per pixel of descent
    float depth = 0;     // larger stands in front
    float tall = 5;      // how far below its tip it is fully grown, in widths
    bool hangs = false;  // grows downwards, as under a floating island
};

struct RockStyle {
    Ramp stone;
    Ramp plants;  // moss, bushes or snow on ledges
    float plantCover = 0.5f;
    float grain = 60;      // size of the large planes in pixels
    float stretch = 2.2f;  // planes are taller than wide
    float ink = 1;         // strength of the drawn lines
    uint32_t seed = 1;
};

struct Mist {
    Rgba colour;
    float from, to;  // rows between which the rock sinks into mist
    float haze = 0;  // how much of the whole layer is veiled
};

struct Rocks {
    Image paint;
    Field height;  // 0 outside
};

Rocks PaintRocks(int w, int h, const std::vector<Peak>& peaks, const RockStyle& style, const Mist& mist);

// Far mountains as one wash of ink: dark along the crest, dissolving downwards.
void PaintWashRange(Image& canvas, float base, float height, Rgba ink, uint32_t seed);

}  // namespace Veltrane::Scenery
