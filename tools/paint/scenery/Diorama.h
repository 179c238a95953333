// Floating islands that stand behind the hero, and the terraces of mountain maps.
#pragma once
#include "Regions.h"

namespace Veltrane::Scenery {

Image PaintDiorama(const Region& region, int size = 1000);

// A piece of level ground on a cliff that sinks into the mist below; (x, y) is the middle of its upper face.
void PaintTerrace(Image& canvas, const Region& region, float x, float y, float rx, float ry, float depth);

// The same, afloat: its rock hangs below it, about as deep as the face is half wide.
void PaintIsle(Image& canvas, const Region& region, float x, float y, float rx, float ry);

}  // namespace Veltrane::Scenery
