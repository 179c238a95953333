// Light that belongs to the hero: the sword, its sweep, and the aura behind the body.
#pragma once
#include "Hero.h"

namespace Veltrane::Figures {

void PaintSword(Painter& g, const Outfit& o, const Frame& f);
void PaintSweep(Painter& g, Rgb light, const Frame& f);
void PaintWhirl(Painter& g, Rgb light, const Frame& f, bool mirrored, bool front);  // ring of a spinning cut
void PaintSpark(Painter& g, Rgb light, const Frame& f);
void PaintAura(Painter& g, const Outfit& o, const Frame& f);

}  // namespace Veltrane::Figures
