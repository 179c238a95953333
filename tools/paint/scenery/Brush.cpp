#include "Brush.h"

#include <array>

namespace Veltrane::Scenery {

namespace {

constexpr int kStamp = 96;  // pixels of a dab's master picture

// Master picture of a dab: x = tone, w = cover.
struct Stamp {
    Image img{kStamp, kStamp};

    // A leaf from its root outwards; bend curves it, all in units of the stamp.
    void leaf(float x, float y, float angle, float length, float width, float tone, float bend = 0) {
        float c = std::cos(angle), s = std::sin(angle);
        for (int py = 0; py < kStamp; py++)
            for (int px = 0; px < kStamp; px++) {
                float dx = (px + 0.5f) / kStamp - x, dy = (py + 0.5f) / kStamp - y;
                float u = (dx * c + dy * s) / length, v = -dx * s + dy * c - bend * u * u * length;
                if (u < 0 || u > 1) continue;
                float half = width * std::pow(std::sin(kPi * std::pow(u, 0.75f)), 0.8f);
                float cover = smooth(-0.006f, 0.012f, half - std::fabs(v));
                float shade = tone + 0.25f * u + (v < 0 ? 0.12f : -0.08f);
                Rgba& p = img.at(px, py);
                p = over(Rgba{shade, 0, 0, 1} * cover, p);
            }
    }
};

Stamp leafFan(int count, float spread, float length, float width, uint32_t seed, float up) {
    Stamp s;
    Random rnd(seed);
    for (int i = 0; i < count; i++) {
        float a = up + spread * (rnd.unit() - 0.5f);
        s.leaf(0.5f, 0.5f, a, length * rnd.range(0.7f, 1.05f), width * rnd.range(0.8f, 1.2f), rnd.range(0.1f, 0.6f),
               rnd.range(-0.25f, 0.25f));
    }
    return s;
}

Stamp scatteredLeaves(int count, float length, float width, uint32_t seed) {
    Stamp s;
    Random rnd(seed);
    for (int i = 0; i < count; i++) {
        float a = rnd.range(0, 2 * kPi), r = 0.27f * std::sqrt(rnd.unit());
        s.leaf(0.5f + r * std::cos(a), 0.5f + r * std::sin(a), a + rnd.range(-0.8f, 0.8f),
               length * rnd.range(0.8f, 1.2f), width, rnd.range(0, 0.6f));
    }
    return s;
}

Stamp flower() {
    Stamp s;
    for (int i = 0; i < 5; i++) s.leaf(0.5f, 0.5f, i * 2 * kPi / 5 + 0.3f, 0.4f, 0.15f, 0.25f + 0.1f * (i % 3));
    s.leaf(0.44f, 0.5f, 0, 0.12f, 0.05f, -0.3f);
    return s;
}

Stamp palmFrond() {
    Stamp s;
    for (int i = 0; i < 15; i++) {
        float u = i / 15.0f, x = 0.06f + 0.8f * u, y = 0.4f + 0.35f * u * u;
        float len = 0.3f * std::sin(kPi * (0.12f + 0.8f * u)) + 0.06f;
        s.leaf(x, y, 0.95f + u * 0.4f, len, 0.022f, 0.05f);
        s.leaf(x, y, -0.55f + u * 0.9f, len, 0.022f, 0.45f);
    }
    return s;
}

// A flat disc seen from the side, lit from the upper left; notch cuts it like a lotus leaf.
Stamp disc(float ry, float bulge, float notch) {
    Stamp s;
    for (int y = 0; y < kStamp; y++)
        for (int x = 0; x < kStamp; x++) {
            float u = (x + 0.5f) / kStamp * 2 - 1, v = ((y + 0.5f) / kStamp * 2 - 1) / ry;
            float r = hypotenuse(u, v) * 1.1f + bulge * 0.1f * noise(u * 2.2f, v * 2.2f, 4),
                  a = std::atan2(v, u + 0.001f);
            if (std::fabs(a - 0.9f) < notch * r) continue;
            float vein = notch > 0 ? 0.1f * std::cos(a * 13) : 0;
            float tone = 0.5f + vein - bulge * 0.45f * (u * 0.6f + v) +
                         (notch > 0 ? 0.35f * smooth(0.86f, 0.96f, r) - 0.15f : 0);
            s.img.at(x, y) = Rgba{clamp01(tone), 0, 0, 1} * smooth(1, 0.95f, r);
        }
    return s;
}

Stamp waterLily() {
    Stamp s;
    for (float side : {1.0f, -1.0f})
        for (int i = 0; i < 3; i++)
            s.leaf(0.5f, 0.72f, -kPi / 2 + side * (1.25f - 0.42f * i), 0.42f, 0.08f, 0.05f + 0.12f * i);
    s.leaf(0.5f, 0.74f, -kPi / 2, 0.5f, 0.09f, 0.45f);
    return s;
}

const Stamp& master(Dab kind) {
    static const std::array<Stamp, size_t(Dab::Count)> all = {
        scatteredLeaves(16, 0.2f, 0.055f, 3),
        leafFan(17, 2.6f, 0.48f, 0.014f, 5, -kPi / 2),
        flower(),
        leafFan(6, 1.9f, 0.48f, 0.04f, 12, kPi / 2),
        leafFan(8, 1.3f, 0.49f, 0.02f, 8, -kPi / 2),
        palmFrond(),
        leafFan(9, 5.6f, 0.3f, 0.06f, 14, -kPi / 2),
        disc(0.55f, 0.4f, 0),
        disc(0.36f, 0, 0.16f),
        waterLily(),
    };
    return all[size_t(kind)];
}

}  // namespace

void dab(Image& canvas, Dab kind, Vec at, float size, float turn, Rgba dark, Rgba light) {
    const Image& img = master(kind).img;
    float c = std::cos(turn) * kStamp / size, s = std::sin(turn) * kStamp / size, r = size * 0.7f;
    int x0 = std::max(0, int(at.x - r)), x1 = std::min(canvas.w - 1, int(at.x + r));
    int y0 = std::max(0, int(at.y - r)), y1 = std::min(canvas.h - 1, int(at.y + r));
    for (int y = y0; y <= y1; y++)
        for (int x = x0; x <= x1; x++) {
            float dx = x - at.x, dy = y - at.y;
            float u = dx * c + dy * s + kStamp / 2, v = -dx * s + dy * c + kStamp / 2;
            if (u < 1 || v < 1 || u > kStamp - 2 || v > kStamp - 2) continue;
            Rgba p = sample(img, u, v);
            if (p[3] < 0.01f) continue;
            Rgba& below = canvas.at(x, y);
            below = over(lerp(dark, light, clamp01(p[0] / p[3])) * p[3], below);
        }
}

void castShadow(Image& canvas, Vec at, float rx, float ry, float strength) {
    for (int y = std::max(0, int(at.y - ry)); y < std::min<int>(canvas.h, int(at.y + ry)); y++)
        for (int x = std::max(0, int(at.x - rx)); x < std::min<int>(canvas.w, int(at.x + rx)); x++) {
            float d = hypotenuse((x - at.x) / rx, (y - at.y) / ry), dark = strength * smooth(1, 0.25f, d);
            canvas.at(x, y) *= Rgba{1 - dark, 1 - dark * 0.92f, 1 - dark * 0.75f, 1};
        }
}

void paintClump(Image& canvas, Vec at, float rx, float ry, const Clump& k, Random& rnd) {
    int count = std::max(6, int(k.density * 20 * rx * ry / (k.dabSize * k.dabSize)));
    for (int i = 0; i < count; i++) {
        float order = float(i) / count;  // from the shaded underside to the sunlit top
        float a = rnd.range(0, 2 * kPi), r = std::sqrt(rnd.unit());
        float nx = r * std::cos(a), ny = r * std::sin(a) * (1 - 0.4f * order) - 0.25f * order;
        float sun = -0.5f * nx - 0.75f * ny;
        float tone = 0.2f + 0.3f * order + 0.3f * sun + rnd.range(-0.08f, 0.08f);
        Rgba dark = lerp(k.ramp.at(tone - 0.12f), k.haze, k.fade);
        Rgba light = lerp(k.ramp.at(tone + 0.2f), k.haze, k.fade);
        dab(canvas, k.kind, {at.x + nx * rx, at.y + ny * ry}, k.dabSize * rnd.range(0.75f, 1.25f),
            rnd.range(-k.turn, k.turn), dark, light);
    }
}

std::vector<Vec> curveThrough(const std::vector<Vec>& p, int steps) {
    std::vector<Vec> out;
    int n = int(p.size());
    for (int i = 0; i + 1 < n; i++) {
        Vec a = p[std::max(0, i - 1)], b = p[i], c = p[i + 1], d = p[std::min(n - 1, i + 2)];
        for (int k = 0; k < steps; k++) {
            float t = float(k) / steps, t2 = t * t, t3 = t2 * t;
            auto mixed = [&](float a, float b, float c, float d) {
                return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t2 + (3 * b - a - 3 * c + d) * t3);
            };
            out.push_back({mixed(a.x, b.x, c.x, d.x), mixed(a.y, b.y, c.y, d.y)});
        }
    }
    out.push_back(p.back());
    return out;
}

namespace {

// Calls paint(x, y, half, off, side, along) for pixels within reach of a tapering polyline.
template <class Paint>
void alongLimb(Image& canvas, const std::vector<Vec>& pts, float from, float to, Paint paint) {
    float total = 0.01f, done = 0;
    for (size_t i = 1; i < pts.size(); i++) total += hypotenuse(pts[i].x - pts[i - 1].x, pts[i].y - pts[i - 1].y);
    for (size_t i = 1; i < pts.size(); i++) {
        Vec a = pts[i - 1], b = pts[i];
        float dx = b.x - a.x, dy = b.y - a.y, len = std::max(0.01f, hypotenuse(dx, dy));
        float wa = lerp(from, to, done / total), wb = lerp(from, to, (done + len) / total);
        float reach = std::max(wa, wb) + 3;
        int x0 = std::max(0, int(std::min(a.x, b.x) - reach)),
            x1 = std::min(canvas.w - 1, int(std::max(a.x, b.x) + reach));
        int y0 = std::max(0, int(std::min(a.y, b.y) - reach)),
            y1 = std::min(canvas.h - 1, int(std::max(a.y, b.y) + reach));
        for (int y = y0; y <= y1; y++)
            for (int x = x0; x <= x1; x++) {
                float px = x - a.x, py = y - a.y, t = clamp01((px * dx + py * dy) / (len * len));
                float ox = px - t * dx, oy = py - t * dy, half = lerp(wa, wb, t);
                float across = (px * dy - py * dx) / len, sun = (0.75f * dy - 0.65f * dx) / len;
                float side = across * sun / std::max(half, 0.5f);  // + is away from the sun
                paint(x, y, half, hypotenuse(ox, oy), side, done + t * len);
            }
        done += len;
    }
}

}  // namespace

void paintLimb(Image& canvas, const std::vector<Vec>& pts, float from, float to, const Ramp& bark, float fade,
               Rgba haze) {
    Rgba ink = lerp(rgb(bark.tone[0]), haze, fade);
    alongLimb(canvas, pts, from, to, [&](int x, int y, float half, float off, float, float) {
        Rgba& below = canvas.at(x, y);
        below = over(ink * clamp01(half + std::min(1.6f, half * 0.25f) - off + 0.5f), below);
    });
    alongLimb(canvas, pts, from, to, [&](int x, int y, float half, float off, float side, float along) {
        float cover = clamp01(half - off + 0.5f);
        if (cover <= 0) return;
        float grain = noise(along * 0.07f, side * 3, 7) * 0.14f;
        Rgba& below = canvas.at(x, y);
        below = over(lerp(bark.at(0.52f - 0.42f * side + grain), haze, fade) * cover, below);
    });
}

}  // namespace Veltrane::Scenery
