// Colours and the palette rule: every part is painted from a ramp grown out of one base colour.
#pragma once
#include <cstdint>
#include "Geom.h"

namespace Veltrane::Figures {

struct Rgb {
    float r = 0, g = 0, b = 0;
    constexpr float operator[](int channel) const { return channel == 0 ? r : channel == 1 ? g : b; }
};
inline Rgb operator*(Rgb c, float s) {
    return {c.r * s, c.g * s, c.b * s};
}
inline Rgb operator+(Rgb a, Rgb b) {
    return {a.r + b.r, a.g + b.g, a.b + b.b};
}
inline Rgb Mix(Rgb a, Rgb b, float t) {
    return a * (1 - t) + b * t;
}
constexpr Rgb Hex(uint32_t v) {
    return {((v >> 16) & 255) / 255.f, ((v >> 8) & 255) / 255.f, (v & 255) / 255.f};
}

// Moves a colour towards `to` in hue and by `dl` in lightness.
Rgb Graded(Rgb c, float dl, Rgb to, float amount);

// Shadows lean to violet, lights to warm cream, ink is a near-black of the same hue.
struct Ramp {
    Rgb deep, dark, base, light, ink;
};
Ramp RampOf(Rgb base, float contrast = 1);

}  // namespace Veltrane::Figures
