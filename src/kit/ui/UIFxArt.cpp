#include <algorithm>
#include <cmath>

#include "engine/base/Maths.h"
#include "engine/render/Pictures.h"
#include "ui/Art.h"
#include "ui/UIFx.h"

namespace Veltrane::UI {

namespace {

// White, with `shade` for its alpha; row 0 is the lowest.
template <class Shade>
Sprite Light(const char* name, int width, int height, const Shade& shade, bool repeats = false) {
    Pixels pixels(width, height);
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            uint8_t* pixel = pixels.At(x, height - 1 - y);
            pixel[0] = pixel[1] = pixel[2] = 255;
            pixel[3] = uint8_t(255 * Clamp01(shade(x, y)));
        }
    }
    return Pictures::Make(name, std::move(pixels), repeats);
}

float Ray(int x, int y) {
    float dx = (float(x) - 127.5f) / 127.5f, dy = (float(y) - 127.5f) / 127.5f, r = std::hypot(dx, dy);
    float beams = std::pow(std::cos(18 * std::atan2(dy, dx)) * 0.5f + 0.5f, 3.f);
    float heart = Clamp01(1 - 2.6f * r);
    return beams * std::pow(Clamp01(1 - r), 1.4f) + 0.6f * heart * heart;
}

float Glint(int x, int y) {
    float ax = std::abs(float(x) - 31.5f) / 31.5f, ay = std::abs(float(y) - 31.5f) / 31.5f;
    float arms = std::max(Clamp01(1 - 9 * ax) * Clamp01(1 - ay), Clamp01(1 - ax) * Clamp01(1 - 9 * ay));
    float core = Clamp01(1 - 2.2f * std::hypot(ax, ay));
    return std::pow(arms, 1.6f) + core * core;
}

}  // namespace

Sprite UIFx::StripeTexture() {
    static const Sprite stripes = Light(
        "fxstripes", 32, 32,
        [](int x, int y) {
            int d = (x + y) % 32;
            return d <= 15 ? float(std::min(d, 16 - d)) / 3 : 0;
        },
        true);
    return stripes;
}

Sprite UIFx::BeamTexture() {
    static const Sprite beam = Light("fxbeam", 64, 256, [](int x, int y) {
        float across = Clamp01(1 - std::abs((float(x) + 0.5f) / 32 - 1));
        return std::pow(1 - float(y) / 255, 0.65f) * std::pow(across, 1.8f);
    });
    return beam;
}

Sprite UIFx::Rays() {
    if (Sprite painted = Art::Get("VFX/fx_rays")) return painted;
    static const Sprite rays = Light("fxrays", 256, 256, Ray);
    return rays;
}

Sprite UIFx::Band() {
    static const Sprite band =
        Light("fxband", 64, 4, [](int x, int) { return std::pow(Clamp01(1 - std::abs(float(x) - 31.5f) / 32), 1.8f); });
    return band;
}

Sprite UIFx::Star() {
    static const Sprite star = Light("fxstar", 64, 64, Glint);
    return star;
}

}  // namespace Veltrane::UI
