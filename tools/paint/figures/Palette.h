// Sheets are stored with 256 colours: a quarter of the size, and nobody sees it on drawn figures.
#pragma once
#include "Canvas.h"

namespace Veltrane::Figures {

Image Paletted(const Image& i);

}  // namespace Veltrane::Figures
