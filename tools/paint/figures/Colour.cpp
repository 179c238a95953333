/*
 * Shifts colours in a space of even lightness steps and grows the five tones of a ramp from one
 * base. Graded does each shift by way of ToLab and ToRgb.
 */
#include "Colour.h"

namespace Veltrane::Figures {

namespace {

// Lightness, a, b of the OKLab space, in which equal steps look equal.
struct Lab {
    float l, a, b;
};

// Undoes the sRGB curve first, since the matrix holds for linear light only.
Lab ToLab(Rgb c) {
    auto lin = [](float v) { return v <= 0.04045f ? v / 12.92f : std::pow((v + 0.055f) / 1.055f, 2.4f); };
    float r = lin(c.r), g = lin(c.g), b = lin(c.b);
    float l = std::cbrt(0.4122214708f * r + 0.5363325363f * g + 0.0514459929f * b);
    float m = std::cbrt(0.2119034982f * r + 0.6806995451f * g + 0.1073969566f * b);
    float s = std::cbrt(0.0883024619f * r + 0.2817188376f * g + 0.6299787005f * b);
    return {0.2104542553f * l + 0.7936177850f * m - 0.0040720468f * s,
            1.9779984951f * l - 2.4285922050f * m + 0.4505937099f * s,
            0.0259040371f * l + 0.7827717662f * m - 0.8086757660f * s};
}

Rgb ToRgb(Lab c) {
    float l = c.l + 0.3963377774f * c.a + 0.2158037573f * c.b, m = c.l - 0.1055613458f * c.a - 0.0638541728f * c.b,
          s = c.l - 0.0894841775f * c.a - 1.2914855480f * c.b;
    l = l * l * l;
    m = m * m * m;
    s = s * s * s;
    auto gam = [](float v) {
        // A shifted colour can fall outside what RGB can show, and a negative value would break
        // the power.
        v = Clamp01(v);
        return v <= 0.0031308f ? v * 12.92f : 1.055f * std::pow(v, 1 / 2.4f) - 0.055f;
    };
    return {gam(4.0767416621f * l - 3.3077115913f * m + 0.2309699292f * s),
            gam(-1.2684380046f * l + 2.6097574011f * m - 0.3413193965f * s),
            gam(-0.0041960863f * l - 0.7034186147f * m + 1.7076147010f * s)};
}

}  // namespace

Rgb Graded(Rgb c, float dl, Rgb to, float amount) {
    Lab x = ToLab(c), t = ToLab(to);
    // Lightness follows dl alone; `to` lends only its hue and strength.
    return ToRgb({std::clamp(x.l + dl, 0.02f, 1.f), Mix(x.a, t.a, amount), Mix(x.b, t.b, amount)});
}

Ramp RampOf(Rgb base, float contrast) {
    Lab b = ToLab(base);
    // Light colours get wider steps: at contrast 1 and lightness 0.5 drop is 0.115, so dark lies
    // at 0.385 and deep at 0.27.
    float drop = contrast * (0.07f + 0.09f * b.l);
    const Rgb violet = Hex(0x4a3a86), cream = Hex(0xffe9b8), night = Hex(0x1a1030);
    Rgb ink = Graded(base, 0, night, 0.45f);
    Lab i = ToLab(ink);
    // Lightness is set anew between 0.17 and 0.27, so ink stays dark even for a white base.
    ink = ToRgb({0.17f + 0.10f * b.l, i.a * 0.9f, i.b * 0.9f});
    return {Graded(base, -2.0f * drop, violet, 0.34f), Graded(base, -drop, violet, 0.2f), base,
            Graded(base, 0.5f * drop + 0.02f, cream, 0.25f), ink};
}

}  // namespace Veltrane::Figures
