#pragma once

#include "core/Names.h"
#include "engine/base/Signal.h"

namespace Veltrane::Core {

// Whether the player lets the game tell how it is played. On until switched off.
struct Privacy {
    static inline Signal<> Changed;

    static bool Analytics();
    static void SetAnalytics(bool on);
};

}  // namespace Veltrane::Core
