// Things of stone, ice, bone and iron that stand in the open: landmarks, and what lies beside the fighting ground.
#pragma once
#include "Canvas.h"

namespace Veltrane::Scenery {

enum class Sculpture { None, Sword, IceSword, Forge, Ribs, Crystals, Rocks, Lantern, Grave };

// The region's own stone and light; crystals, bone, gold and iron are the same everywhere.
struct Quarry {
    Ramp stone;
    uint32_t glow;
};

// Painted with its foot at the bottom centre of a picture of the given width; rocks are the region's own affair.
Image PaintSculpture(Sculpture kind, int width, const Quarry& quarry);

}  // namespace Veltrane::Scenery
