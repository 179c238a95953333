// Single effect pictures that the game moves, turns and tints by itself.
#pragma once
#include <string>

#include "Canvas.h"

namespace Veltrane::Scenery {

struct Still {
    const char* name;  // below VFX/ unless it names its folder
    int w, h;
    Image (*paint)(int w, int h);
};
const std::vector<Still>& Stills();

}  // namespace Veltrane::Scenery
