// Pagodas, pavilions and gates with curved roofs.
#pragma once
#include "Canvas.h"

namespace Veltrane::Scenery {

struct House {
    int tiers = 1;
    Ramp roof, wall;
    uint32_t trim = 0xe8b84a;  // gold of ridges and finial
    uint32_t lamp = 0xffd98a;  // light in the windows
    bool open = false;         // pavilion without walls
    float narrowing = 0.82f;   // each tier to the one below
};

// Painted with its foot at the bottom centre of a picture of the given width.
Image PaintHouse(int width, const House& house);
Image PaintGate(int width, const House& look);

}  // namespace Veltrane::Scenery
