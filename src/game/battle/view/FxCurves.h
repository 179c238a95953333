#pragma once

#include <cmath>

#include "engine/base/Clock.h"
#include "engine/base/Color.h"
#include "engine/base/Geometry.h"
#include "engine/base/Maths.h"
#include "ui/Tw.h"

// How effects and fighters move and fade.
namespace Veltrane::Battle {

// From 0 to 1, fast at first; it rests at its ends.
inline float Out(float t) {
    return Tw::Apply(Ease::OutCubic, Clamp01(t));
}

// 1 until `from`, then down to 0 at the end.
inline float Late(float k, float from) {
    return k < from ? 1 : 1 - (k - from) / (1 - from);
}

inline float Wave(double speed, double phase = 0) {
    return float(std::sin(speed * Clock::time + phase));
}

inline Color WithAlpha(const Color& c, float a) {
    return {c.r, c.g, c.b, a};
}

}  // namespace Veltrane::Battle
