// Sheets are stored with 256 colours: a quarter of the size, and nobody sees it on drawn figures.
#pragma once
#include "Canvas.h"

namespace Veltrane::Figures {

Image paletted(const Image& i);

}  // namespace Veltrane::Figures
