// The game's name as it stands on the title screen.
#pragma once
#include "Canvas.h"

namespace Veltrane::Scenery {

Image PaintLogo();  // 920 x 600

}  // namespace Veltrane::Scenery
