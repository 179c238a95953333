// Lettering with Pango.
#pragma once
#include "Canvas.h"

namespace Veltrane::Scenery {

// In black, its middle at the place, its strokes wider by `bolder` on either side. Sizes are pixels.
void WriteTitle(Image& canvas, const std::string& text, float x, float y, float size, float bolder);

}  // namespace Veltrane::Scenery
