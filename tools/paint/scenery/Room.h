// Halls and chambers in one-point perspective: floor, walls, ceiling and columns, each with its own pattern.
#pragma once
#include <string>

#include "Brush.h"

namespace Veltrane::Scenery {

enum class Wall { Panels, Screens, Books, Jars, Boxes, Slips, Stone, Curtains, Open };
enum class Floor { Planks, Slabs, Mats };

// Lengths are metres; the viewer's eye is the origin and looks at the back wall.
struct Room {
    Vec eye{540, 800};  // vanishing point, in pixels
    float focal = 900;  // pixels per metre at one metre
    float up = 3, down = 1.7f, side = 3.5f, deep = 9;
    Floor floor = Floor::Planks;
    Wall walls = Wall::Panels, back = Wall::Screens;
    Ramp boards{}, wood{}, plaster{}, carpet{}, lacquer{};
    float carpetHalf = 0;                                  // half width of a runner, 0 = none
    float columnSide = 0, columnFrom = 2, columnStep = 2;  // two rows of columns, 0 = none
    uint32_t light = 0xffdca0;
    uint32_t seed = 1;
};

// Paints over the whole canvas; an open wall lets through what is there.
void PaintRoom(Image& canvas, const Room& room);

}  // namespace Veltrane::Scenery
