// The user interface's skin: nine-slice panels, buttons, item frames and bars.
#pragma once
#include <functional>

#include "Canvas.h"

namespace Veltrane::Scenery {

struct SkinPiece {
    std::string name;
    int w, h;
    int slice;  // margin on every side that is never stretched; 0 = used as it is
    std::function<Image()> paint;
};
std::vector<SkinPiece> SkinPieces();

}  // namespace Veltrane::Scenery
