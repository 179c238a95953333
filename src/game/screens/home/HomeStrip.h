#pragma once

#include <algorithm>

#include "core/Names.h"

namespace Veltrane::UI {

// Where the figures of the hub may walk, from the lower middle of their stage.
struct HomeStrip {
    float ground = 96, left = -215, right = 215;
    float scale = 1;    // of the figures
    float petOut = 70;  // the pet may go this far beyond the ends

    float Clamp(float x, float beyond = 0) const { return std::clamp(x, left - beyond, right + beyond); }
    float Middle() const { return (left + right) / 2; }
};

}  // namespace Veltrane::UI
