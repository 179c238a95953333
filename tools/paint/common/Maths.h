#pragma once
#include <algorithm>

namespace Veltrane {

constexpr float Pi = 3.14159265f;

// 0 also for what is not a number.
inline float Clamp01(float v) {
    return std::min(std::max(0.0f, v), 1.0f);
}

// From 0 to 1 between the two ends, level at both.
inline float Smooth(float from, float to, float v) {
    float t = Clamp01((v - from) / (to - from));
    return t * t * (3 - 2 * t);
}

}  // namespace Veltrane
