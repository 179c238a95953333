// Trees and bamboo, built from limbs and clumps.
#pragma once
#include "Brush.h"

namespace Veltrane::Scenery {

struct Plant {
    Ramp bark, leaves;
    float fade = 0;  // towards the haze colour with distance
    Rgba haze = rgb(0xffffff);
};

void paintPine(Image& canvas, Vec foot, float height, const Plant& look, Random& rnd);
void paintCrownTree(Image& canvas, Vec foot, float height, Dab leaf, const Plant& look, Random& rnd);
void paintBareTree(Image& canvas, Vec foot, float height, const Plant& look, Random& rnd);
void paintPalm(Image& canvas, Vec foot, float height, const Plant& look, Random& rnd);
void paintBamboo(Image& canvas, Vec foot, float height, float girth, const Plant& look, Random& rnd);

}  // namespace Veltrane::Scenery
