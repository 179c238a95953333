// Small embroidered and floating motifs, drawn as single-colour strokes in a square of radius 10.
#pragma once
#include "Painter.h"

namespace Veltrane::Figures {

enum class Motif { None, Cloud, Flame, Wave, Leaf, Blossom };

void PaintMotif(Painter& g, Motif m, V2 at, float size, float angle, Rgb colour, float alpha = 1);

}  // namespace Veltrane::Figures
