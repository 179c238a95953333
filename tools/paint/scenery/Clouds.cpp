#include "Clouds.h"

namespace Veltrane::Scenery {

void PaintSky(Image& canvas, const Sky& sky, int horizon) {
    float sx = sky.sunX * canvas.w, sy = sky.sunY * canvas.w, r = sky.sunSize * canvas.w;
    EachPixel(canvas.w, canvas.h, [&](int x, int y) {
        float wash = Fbm(x * 0.0022f, y * 0.006f, 4, 91);
        float t = Clamp01(y / float(horizon) + wash * 0.1f);
        Rgba c = t < 0.5f ? Lerp(Rgb(sky.top), Rgb(sky.middle), Smooth(0, 0.5f, t))
                          : Lerp(Rgb(sky.middle), Rgb(sky.low), Smooth(0.5f, 1, t));
        if (r > 0) {
            float d = Hypotenuse(x - sx, y - sy) / r;
            c = Screen(c, Rgb(sky.sun) * (0.55f / (1 + d * d * 0.6f)));
            float disc = Smooth(1 + 2 / r, 1 - 2 / r, d);
            if (disc <= 0) return void(canvas.At(x, y) = c);
            float seas = Smooth(-0.1f, 0.5f, Fbm(x * 3 / r, y * 3 / r, 3, 17)) * 0.08f;
            c = Lerp(c, ScaleRgb(Rgb(sky.sun), 1 - seas), disc);
        }
        canvas.At(x, y) = c;
    });
}

namespace {

struct Puff {
    float x, y, r, depth;
};

std::vector<Puff> HeapPuffs(const CloudBank& b) {
    Random rnd(b.seed);
    std::vector<Puff> puffs;
    float span = b.right - b.left;
    int heaps = std::max(1, int(span / (b.height * 1.5f)));
    for (int i = 0; i < heaps; i++) {
        float cx = b.left + span * (i + rnd.Range(0.2f, 0.8f)) / heaps;
        float tall = b.height * rnd.Range(0.55f, 1);
        for (int k = 0; k < 34; k++) {
            float side = rnd.Range(-1, 1), lift = (1 - side * side) * rnd.Range(0.1f, 0.8f);
            float r = tall * rnd.Range(0.12f, 0.3f) * (1.15f - 0.6f * lift);
            puffs.push_back({cx + side * tall * 1.15f, b.base - lift * tall, r, -lift * tall * 0.3f});
        }
    }
    return puffs;
}

Field HeapHeight(int w, int h, const std::vector<Puff>& puffs) {
    Field z(w, h);
    for (const Puff& p : puffs)
        for (int y = std::max(0, int(p.y - p.r)); y < std::min(h, int(p.y + p.r)); y++)
            for (int x = std::max(0, int(p.x - p.r)); x < std::min(w, int(p.x + p.r)); x++) {
                float d2 = (x - p.x) * (x - p.x) + (y - p.y) * (y - p.y);
                if (d2 < p.r * p.r) z.At(x, y) = std::max(z.At(x, y), std::sqrt(p.r * p.r - d2) + p.depth + p.r);
            }
    return z;
}

}  // namespace

void PaintClouds(Image& canvas, const CloudBank& b) {
    int top = std::max(0, int(b.base - b.height * 1.4f)), bottom = std::min(canvas.h, int(b.base + b.height * 0.6f));
    int h = bottom - top;
    if (h <= 0) return;
    std::vector<Puff> puffs = HeapPuffs(b);
    for (Puff& p : puffs) p.y -= top;
    const Field round = Blur(HeapHeight(canvas.w, h, puffs), b.height * 0.03f);
    Field z(canvas.w, h);
    float f = 6 / b.height;
    EachPixel(canvas.w, h, [&](int x, int y) {
        float body = round.At(x, y);
        if (body > 0) z.At(x, y) = body + std::min(body, b.height * 0.1f) * Fbm(x * f, y * f, 5, b.seed + 3);
    });
    const Field soft = Blur(z, b.height * 0.03f);
    EachPixel(canvas.w, h, [&](int x, int y) {
        float melt = Smooth(b.height * 0.5f, -b.height * 0.25f, y + top - b.base);
        float cover = Smooth(b.height * 0.02f, b.height * (0.1f + 0.25f * (1 - melt)), z.At(x, y)) * melt;
        if (cover <= 0) return;
        float dx = (soft.Clamped(x + 2, y) - soft.Clamped(x - 2, y)) / 4;
        float dy = (soft.Clamped(x, y + 2) - soft.Clamped(x, y - 2)) / 4;
        float norm = 1 / std::sqrt(dx * dx + dy * dy + 1);
        float high = (b.base - top - y) / b.height;
        float fine = (z.At(x, y) - soft.At(x, y)) / b.height;
        float tone = 0.4f + (dx * 0.3f + dy * 0.4f) * norm + 0.3f * high + fine * 1.5f;
        Rgba& below = canvas.At(x, y + top);
        below = Over(b.ramp.At(tone) * (cover * b.opacity), below);
    });
}

void PaintMist(Image& canvas, float top, float bottom, Rgba colour, float strength, uint32_t seed) {
    EachPixel(canvas.w, canvas.h, [&](int x, int y) {
        float t = (y - top) / (bottom - top);
        if (t <= 0 || t >= 1) return;
        float veil = Smooth(-0.35f, 0.55f, Fbm(x * 0.0028f, y * 0.011f, 5, seed));
        Rgba& below = canvas.At(x, y);
        below = Over(colour * (strength * veil * std::sin(Pi * t)), below);
    });
}

}  // namespace Veltrane::Scenery
