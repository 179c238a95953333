// Trees and bamboo, built from limbs and clumps.
#pragma once
#include "Brush.h"

namespace Veltrane::Scenery {

struct Plant {
    Ramp bark, leaves;
    float fade = 0;  // towards the haze colour with distance
    Rgba haze = Rgb(0xffffff);
};

void PaintPine(Image& canvas, Vec foot, float height, const Plant& look, Random& rnd);
void PaintCrownTree(Image& canvas, Vec foot, float height, Dab leaf, const Plant& look, Random& rnd);
void PaintBareTree(Image& canvas, Vec foot, float height, const Plant& look, Random& rnd);
void PaintPalm(Image& canvas, Vec foot, float height, const Plant& look, Random& rnd);
void PaintBamboo(Image& canvas, Vec foot, float height, float girth, const Plant& look, Random& rnd);

}  // namespace Veltrane::Scenery
