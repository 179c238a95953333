// The user interface's skin: nine-slice panels, buttons, ribbons, frames, bars and medals.
#pragma once
#include <functional>

#include "Canvas.h"

namespace Veltrane::Scenery {

struct Sprite {
    std::string name;
    Image picture;
    int slice;  // margin on every side that is never stretched; 0 = used as it is
};

struct SkinPainter {
    std::string name;
    std::function<Sprite()> paint;
};
std::vector<SkinPainter> SkinPainters();

Image Stretched(const Sprite& sprite, int w, int h);

}  // namespace Veltrane::Scenery
