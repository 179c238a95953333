// Large effects that have a shape: drawn in light, without the ink line of icons.
#pragma once
#include "Canvas.h"

namespace Veltrane::Scenery {

Image Phoenix(int w, int h);    // flies to the right
Image BloodWave(int w, int h);  // breaks to the right
Image SpiritLotus(int w, int h);
Image Sash(int w, int h);
Image EarthSpikes(int w, int h);

}  // namespace Veltrane::Scenery
