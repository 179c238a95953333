// The iron-eating panda: the warden, his nightmare, and the cub he adopted.
#pragma once
#include "Giant.h"

namespace Veltrane::Figures {

struct PandaFur {
    Rgb pale, dark, glow;  // glow: light in the dark fur
    Rgb eye;
    bool coals = false;  // eyes like forge coals
};
// Origin in the middle of the head, about 92 wide; `open` 0 to 1.
void PaintPandaHead(Painter& g, const PandaFur& f, float open, float shut, bool gentle);
// A sword that was bent and bitten like a bamboo stalk; grip at the origin, blade along +x.
void PaintBentSword(Painter& g, float size, bool burning);

GiantStyle PandaKing(bool nightmare);
GiantStyle PandaCub();

}  // namespace Veltrane::Figures
