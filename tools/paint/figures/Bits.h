// Small things that more than one character wears or carries.
#pragma once
#include "Painter.h"

namespace Veltrane::Figures {

void PaintCoin(Painter& g, V2 at, float r, float turn = 0);                 // round, with the square hole
void PaintBell(Painter& g, V2 hang, float size, Rgb bronze);                // hangs from `hang`
void PaintFlame(Painter& g, V2 foot, float height, float time, Rgb light);  // body and light
void PaintLantern(Painter& g, V2 hang, float size, Rgb paper, Rgb light);
void PaintShard(Painter& g, V2 at, float angle, float length, Rgb steel);  // a piece of a blade
void PaintBlossom(Painter& g, V2 at, float size, Rgb petal, Rgb heart);
void PaintScroll(Painter& g, V2 at, float length, float r, float angle, Rgb paper, Rgb band);

}  // namespace Veltrane::Figures
