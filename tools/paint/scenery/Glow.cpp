#include "Glow.h"

namespace Veltrane::Scenery {

void Spark(Image& img, float u, float v, float radius, const Ramp& ramp, float strength) {
    float cx = (u + 1) / 2 * img.w, cy = (v + 1) / 2 * img.h, r = radius * img.w / 2;
    for (int y = std::max(0, int(cy - 2 * r)); y < std::min(img.h, int(cy + 2 * r) + 1); y++)
        for (int x = std::max(0, int(cx - 2 * r)); x < std::min(img.w, int(cx + 2 * r) + 1); x++) {
            float glow = strength * Gauss(Hypotenuse(x - cx, y - cy), r);
            img.At(x, y) = Over(ramp.At(0.45f + 0.55f * glow) * Smooth(0, 0.9f, glow), img.At(x, y));
        }
}

void BurstSparks(Image& img, Vec from, int count, float t, float reach, float rise, const Ramp& ramp, uint32_t seed) {
    if (t <= 0) return;
    Random rnd(seed);
    for (int i = 0; i < count; i++) {
        float a = rnd.Range(0, 2 * Pi), far = reach * rnd.Range(0.4f, 1) * EaseOut(t), size = rnd.Range(0.016f, 0.045f);
        Spark(img, from.x + far * std::cos(a), from.y + far * std::sin(a) - rise * t * t, size * (1.2f - 0.6f * t),
              ramp, 1.5f * Smooth(1, rnd.Range(0.3f, 0.7f), t));
    }
}

void RisingLights(Image& img, int count, float t, const Ramp& ramp, float strength, uint32_t seed) {
    Random rnd(seed);
    for (int i = 0; i < count; i++) {
        float way = Wrapped(t + rnd.Unit()), x = rnd.Range(-0.55f, 0.55f), size = rnd.Range(0.02f, 0.05f);
        Spark(img, x + 0.05f * std::sin(way * 9 + i), 0.75f - 1.5f * way, size, ramp,
              1.4f * strength * std::sin(Pi * way));
    }
}

float Crescent(float u, float v, float from, float to, float wide, float rough, uint32_t seed) {
    float x = u + 0.3f, r = Hypotenuse(x, v), a = std::atan2(v, x), along = (a - from) / std::max(to - from, 0.01f);
    if (along <= 0 || along >= 1) return 0;
    float thick = wide * std::pow(std::sin(Pi * std::pow(along, 1.7f)), 0.9f);
    float depth = (0.95f + rough * 0.05f * Noise(a * 8, 1, seed) - r) / std::max(thick, 0.001f);
    if (depth < 0 || depth > 1) return 0;
    float streak = 0.5f + 0.5f * Noise(r * 24, a * 1.6f, seed) + (0.3f + rough) * Fbm(r * 8 - a * 2, a * 4, 3, seed);
    float keen = Smooth(0, 0.04f, depth) * std::exp(-depth * 4.5f);
    return Clamp01(1.35f * keen + (1 - depth) * (1 - depth) * (0.35f + 0.6f * streak) * Smooth(0, 0.06f, depth));
}

Image Glowing(const Image& drawing, const Ramp& ramp, float reach) {
    Image halo = Blur(drawing, reach);
    for (size_t i = 0; i < halo.px.size(); i++)
        halo.px[i] = Over(ramp.At(0.85f) * drawing.px[i][3], ramp.At(0.35f) * Clamp01(halo.px[i][3] * 1.5f));
    return halo;
}

void GrowBolt(Image& img, Vec a, Vec b, float girth, int depth, Random& rnd) {
    std::vector<Vec> p{a, b};
    float jag = Hypotenuse(b.x - a.x, b.y - a.y) * 0.2f;
    for (int round = 0; round < 5; round++, jag *= 0.52f) {
        std::vector<Vec> finer;
        for (size_t i = 0; i + 1 < p.size(); i++) {
            finer.push_back(p[i]);
            float dx = rnd.Range(-jag, jag), dy = rnd.Range(-jag, jag) * 0.5f;
            finer.push_back({(p[i].x + p[i + 1].x) / 2 + dx, (p[i].y + p[i + 1].y) / 2 + dy});
        }
        finer.push_back(p.back());
        p = finer;
    }
    constexpr Ramp white{{0xffffff, 0xffffff, 0xffffff, 0xffffff, 0xffffff}};
    PaintLimb(img, p, girth, girth * 0.6f, white);
    for (int i = 0; depth > 0 && i < 3; i++) {
        Vec from = p[size_t(rnd.Range(0.15f, 0.8f) * p.size())];
        float dx = (i % 2 ? 1 : -1) * img.w * rnd.Range(0.12f, 0.3f), dy = img.h * rnd.Range(0.1f, 0.26f);
        GrowBolt(img, from, {from.x + dx, from.y + dy}, girth * 0.5f, depth - 1, rnd);
    }
}

}  // namespace Veltrane::Scenery
