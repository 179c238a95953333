// The tiger's head, for the mossy grandfather and his grandchild.
#pragma once
#include "Creature.h"

namespace Veltrane::Figures {

struct TigerFace {
    Rgb fur, belly, stripe;
    Eye eye;
};
// Skull centre at the origin, facing right, about 100 units wide.
void PaintTigerHead(Painter& g, const TigerFace& f, float jaw, float shut);
// Stripes for the trunk of a beast.
void TigerStripes(Painter& g, const Xf& trunk, Rgb colour);

}  // namespace Veltrane::Figures
