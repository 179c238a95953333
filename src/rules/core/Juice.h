#pragma once

#include "core/Names.h"

namespace Veltrane::Core {

// Plays with game time, so that heavy hits and great moments are felt. Not with light effects chosen in the settings.
struct Juice {
    static void Init();
    static bool Off();

    static void HitStop(float seconds, float minGap = 0.14f);
    static void SlowMo(float scale, float seconds);
    static void ResetTime();

private:
    static inline double _lastStop = -10;
};

}  // namespace Veltrane::Core
