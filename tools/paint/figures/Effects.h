// Light that belongs to the hero: the sword, its sweep, and the aura behind the body.
#pragma once
#include "Hero.h"

namespace Veltrane::Figures {

void paintSword(Painter& g, const Outfit& o, const Frame& f);
void paintSweep(Painter& g, Rgb light, const Frame& f);
void paintWhirl(Painter& g, Rgb light, const Frame& f, bool mirrored, bool front);  // ring of a spinning cut
void paintSpark(Painter& g, Rgb light, const Frame& f);
void paintAura(Painter& g, const Outfit& o, const Frame& f);

}  // namespace Veltrane::Figures
