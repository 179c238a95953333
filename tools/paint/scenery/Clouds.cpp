#include "Clouds.h"

namespace Veltrane::Scenery {

void paintSky(Image& canvas, const Sky& sky, int horizon) {
    float sx = sky.sunX * canvas.w, sy = sky.sunY * canvas.w, r = sky.sunSize * canvas.w;
    eachPixel(canvas.w, canvas.h, [&](int x, int y) {
        float wash = fbm(x * 0.0022f, y * 0.006f, 4, 91);
        float t = clamp01(y / float(horizon) + wash * 0.1f);
        Rgba c = t < 0.5f ? lerp(rgb(sky.top), rgb(sky.middle), smooth(0, 0.5f, t))
                          : lerp(rgb(sky.middle), rgb(sky.low), smooth(0.5f, 1, t));
        if (r > 0) {
            float d = hypotenuse(x - sx, y - sy) / r;
            c = screen(c, rgb(sky.sun) * (0.55f / (1 + d * d * 0.6f)));
            float disc = smooth(1 + 2 / r, 1 - 2 / r, d);
            float seas = smooth(-0.1f, 0.5f, fbm(x * 3 / r, y * 3 / r, 3, 17)) * 0.08f;
            c = lerp(c, scaleRgb(rgb(sky.sun), 1 - seas), disc);
        }
        canvas.at(x, y) = c;
    });
}

namespace {

struct Puff {
    float x, y, r, depth;
};

std::vector<Puff> heapPuffs(const CloudBank& b) {
    Random rnd(b.seed);
    std::vector<Puff> puffs;
    float span = b.right - b.left;
    int heaps = std::max(1, int(span / (b.height * 1.5f)));
    for (int i = 0; i < heaps; i++) {
        float cx = b.left + span * (i + rnd.range(0.2f, 0.8f)) / heaps;
        float tall = b.height * rnd.range(0.55f, 1);
        for (int k = 0; k < 34; k++) {
            float side = rnd.range(-1, 1), lift = (1 - side * side) * rnd.range(0.1f, 0.8f);
            float r = tall * rnd.range(0.12f, 0.3f) * (1.15f - 0.6f * lift);
            puffs.push_back({cx + side * tall * 1.15f, b.base - lift * tall, r, -lift * tall * 0.3f});
        }
    }
    return puffs;
}

Field heapHeight(int w, int h, const std::vector<Puff>& puffs) {
    Field z(w, h);
    for (const Puff& p : puffs)
        for (int y = std::max(0, int(p.y - p.r)); y < std::min(h, int(p.y + p.r)); y++)
            for (int x = std::max(0, int(p.x - p.r)); x < std::min(w, int(p.x + p.r)); x++) {
                float d2 = (x - p.x) * (x - p.x) + (y - p.y) * (y - p.y);
                if (d2 < p.r * p.r) z.at(x, y) = std::max(z.at(x, y), std::sqrt(p.r * p.r - d2) + p.depth + p.r);
            }
    return z;
}

}  // namespace

void paintClouds(Image& canvas, const CloudBank& b) {
    int top = std::max(0, int(b.base - b.height * 1.4f)), bottom = std::min(canvas.h, int(b.base + b.height * 0.6f));
    int h = bottom - top;
    if (h <= 0) return;
    std::vector<Puff> puffs = heapPuffs(b);
    for (Puff& p : puffs) p.y -= top;
    const Field round = blur(heapHeight(canvas.w, h, puffs), b.height * 0.03f);
    Field z(canvas.w, h);
    float f = 6 / b.height;
    eachPixel(canvas.w, h, [&](int x, int y) {
        float body = round.at(x, y);
        if (body > 0) z.at(x, y) = body + std::min(body, b.height * 0.1f) * fbm(x * f, y * f, 5, b.seed + 3);
    });
    const Field soft = blur(z, b.height * 0.03f);
    eachPixel(canvas.w, h, [&](int x, int y) {
        float melt = smooth(b.height * 0.5f, -b.height * 0.25f, y + top - b.base);
        float cover = smooth(b.height * 0.02f, b.height * (0.1f + 0.25f * (1 - melt)), z.at(x, y)) * melt;
        if (cover <= 0) return;
        float dx = (soft.clamped(x + 2, y) - soft.clamped(x - 2, y)) / 4;
        float dy = (soft.clamped(x, y + 2) - soft.clamped(x, y - 2)) / 4;
        float norm = 1 / std::sqrt(dx * dx + dy * dy + 1);
        float high = (b.base - top - y) / b.height;
        float fine = (z.at(x, y) - soft.at(x, y)) / b.height;
        float tone = 0.4f + (dx * 0.3f + dy * 0.4f) * norm + 0.3f * high + fine * 1.5f;
        Rgba& below = canvas.at(x, y + top);
        below = over(b.ramp.at(tone) * (cover * b.opacity), below);
    });
}

void paintMist(Image& canvas, float top, float bottom, Rgba colour, float strength, uint32_t seed) {
    eachPixel(canvas.w, canvas.h, [&](int x, int y) {
        float t = (y - top) / (bottom - top);
        if (t <= 0 || t >= 1) return;
        float veil = smooth(-0.35f, 0.55f, fbm(x * 0.0028f, y * 0.011f, 5, seed));
        Rgba& below = canvas.at(x, y);
        below = over(colour * (strength * veil * std::sin(kPi * t)), below);
    });
}

}  // namespace Veltrane::Scenery
