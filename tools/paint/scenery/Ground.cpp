#include "Ground.h"

namespace Veltrane::Scenery {

namespace {

struct Spot {    // a place on the ground
    float x, z;  // world position: sideways, and away from the viewer
    float near;  // 0 at the horizon, 1 at the lower edge
};

struct Tone {
    float value;  // into the ramp
    float glow = 0;
    float bare = 0;  // share of the second ramp
};

// Grass with a trodden way in the middle, here and there paved with old flagstones.
Tone turf(Spot s, uint32_t seed) {
    float patch = fbm(s.x * 1.3f, s.z * 1.3f, 4, seed), bend = 0.5f * fbm(s.z * 0.4f, 3, 2, seed + 1);
    float way = std::fabs(s.x + bend) + 0.5f * patch + 0.12f * noise(s.x * 9, s.z * 9, seed + 2);
    float bare = smooth(0.95f, 0.6f, way), grain = 0.07f * fbm(s.x * 22 + s.z * 9, s.z * 22 - s.x * 9, 4, seed);
    Cells c = cells(s.x * 2.3f + 0.2f * patch, s.z * 2.3f, seed + 4);
    if (bare > 0.5f && (c.id & 7) < 4) {
        float slab = smooth(0.09f, 0.13f, c.edge), lip = smooth(0.22f, 0.13f, c.edge);
        return {lerp(0.4f, 0.66f + 0.1f * lip + (c.id >> 8 & 15) / 200.0f, slab) + 0.08f * patch + grain, 0, bare};
    }
    return {0.45f + 0.22f * patch + 0.1f * smooth(1.6f, 0.9f, way) - 0.05f * bare + grain, 0, bare};
}

// Low dunes with a lit and a shaded flank, and fine ripples where the wind has combed them.
Tone sand(Spot s, uint32_t seed) {
    float dune = fbm(s.x * 0.5f, s.z * 0.5f, 2, seed), behind = fbm(s.x * 0.5f + 0.16f, s.z * 0.5f + 0.16f, 2, seed);
    float combed = smooth(-0.15f, 0.35f, fbm(s.x * 0.9f + 7, s.z * 0.9f, 3, seed + 2)) * smooth(0.02f, 0.3f, s.near);
    float ripple = std::sin((s.z * 1.6f + s.x * 0.35f + 0.35f * dune) * 42 + 2 * noise(s.x * 3, s.z * 3, seed + 3));
    float grain = 0.05f * fbm(s.x * 26, s.z * 26, 3, seed + 4);
    return {0.6f + 0.1f * dune + 0.75f * (dune - behind) + 0.05f * ripple * combed + grain};
}

Tone snow(Spot s, uint32_t seed) {
    float drift = fbm(s.x * 0.8f, s.z * 0.8f, 4, seed),
          ice = smooth(0.1f, 0.2f, fbm(s.x * 0.9f + 9, s.z * 0.9f, 4, seed + 5));
    Cells c = cells(s.x * 1.8f, s.z * 1.8f, seed);
    float crack = smooth(0.035f, 0, c.edge);
    return {0.78f + 0.25f * drift - ice * (0.33f - 0.3f * crack), ice * crack};  // the cracks glow in cursed ice
}

Tone basalt(Spot s, uint32_t seed) {
    float bend = fbm(s.x * 1.4f, s.z * 1.4f, 3, seed) * 0.5f;
    Cells c = cells(s.x * 1.5f + bend, s.z * 1.5f - bend, seed);
    float heat = smooth(-0.1f, 0.5f, fbm(s.x * 0.6f, s.z * 0.6f, 3, seed + 3));
    float plate = (c.id & 255) / 255.0f * 0.14f + 0.14f * fbm(s.x * 6, s.z * 6, 3, seed + 4);
    float lip = smooth(0.2f, 0.08f, c.edge) * smooth(0.02f, 0.08f, c.edge);
    return {0.34f + plate + 0.18f * lip - 0.3f * smooth(0.07f, 0.02f, c.edge), smooth(0.1f, 0, c.edge) * heat};
}

// Jade slabs set in gold, every other one with a golden ring.
Tone tiles(Spot s, uint32_t seed) {
    float gx = (s.x + s.z) * 0.75f, gz = (s.x - s.z) * 0.75f;  // laid as diamonds
    float ex = gx - std::round(gx), ez = gz - std::round(gz), edge = std::min(std::fabs(ex), std::fabs(ez));
    int ix = floorInt(gx), iz = floorInt(gz);
    float slab = hash01(ix, iz, seed), ring = hypotenuse(gx - ix - 0.5f, gz - iz - 0.5f);
    float vein = std::max(0.0f, 1 - std::fabs(fbm(gx * 1.1f + slab * 9, gz * 1.1f, 4, seed + 2)) * 7);
    float inlay =
        std::max(smooth(0.035f, 0.022f, edge), (ix + iz) % 2 ? 0.0f : smooth(0.016f, 0.008f, std::fabs(ring - 0.3f)));
    return {0.64f + 0.1f * slab + 0.06f * vein + 0.12f * smooth(0.08f, 0.05f, edge) - 0.1f * inlay, 0.6f * inlay,
            inlay};
}

Tone toneOf(Soil soil, Spot s, uint32_t seed) {
    switch (soil) {
        case Soil::Sand:
            return sand(s, seed);
        case Soil::Snow:
            return snow(s, seed);
        case Soil::Basalt:
            return basalt(s, seed);
        case Soil::Tiles:
            return tiles(s, seed);
        default:
            return turf(s, seed);
    }
}

Rgba waterAt(const Image& scene, int x, int y, int horizon, const Ramp& ramp, float near, uint32_t seed) {
    float z = 1 / (near + 0.05f);
    float wave = fbm(x * 0.004f * z, z * 9, 4, seed), lap = noise(x * 0.012f * z, z * 34, seed + 3);
    float my = horizon - (y - horizon) * 0.9f - wave * 60 * near;
    Rgba mirror = sample(scene, x + wave * 50 * near, std::max(0.0f, my));
    Rgba deep = ramp.at(0.35f + 0.35f * (1 - near) + 0.2f * wave);
    Rgba c = lerp(mirror, deep, 0.38f + 0.34f * near);
    return screen(c, ramp.at(1) * (0.45f * smooth(0.62f, 0.8f, lap + wave * 0.5f) *
                                   smooth(-0.2f, 0.4f, noise(x * 0.05f, y * 0.3f, seed + 4))));
}

// Calls place(at, near, size) from far to near; size follows the perspective.
template <class Place>
void scatter(const Image& canvas, int horizon, int count, float small, float large, Random& rnd, Place place) {
    for (int i = 0; i < count; i++) {
        float near = std::pow((i + 0.5f) / count, 1.25f);
        Vec at{rnd.range(-0.03f, 1.03f) * canvas.w, horizon + 6 + near * (canvas.h - horizon)};
        place(at, near, lerp(small, large, near) * rnd.range(0.7f, 1.25f));
    }
}

float edgeness(const Image& canvas, Vec at) { return std::fabs(at.x / canvas.w - 0.5f) * 2; }

// Strokes in the ground's own colours give it a painted skin; the middle stays calm for the fight.
void brushSkin(Image& canvas, int horizon, int count, uint32_t seed) {
    Random rnd(seed);
    scatter(canvas, horizon, count, 7, 74, rnd, [&](Vec at, float, float size) {
        if (std::fabs(at.x / canvas.w - 0.5f) < 0.22f && rnd.unit() < 0.8f) return;
        Rgba own = canvas.clamped(int(at.x), int(at.y));
        float contrast = 0.07f + 0.16f * edgeness(canvas, at);
        dab(canvas, Dab::Grass, at, size, rnd.range(-0.3f, 0.3f), scaleRgb(own, 1 - contrast),
            lerp(own, rgb(0xfffbe0), contrast * 0.9f));
    });
}

void scatterTufts(Image& canvas, int horizon, const Ground& g, Rgba haze, uint32_t seed) {
    Random rnd(seed);
    scatter(canvas, horizon, int(1500 * g.tuftCount), 16, 130, rnd, [&](Vec at, float near, float size) {
        float open = edgeness(canvas, at) + 0.35f * noise(at.x * 0.006f, at.y * 0.01f, seed);
        if (open < rnd.range(0.55f, 1.1f)) return;
        float tone = 0.36f + 0.2f * noise(at.x * 0.01f, at.y * 0.02f, seed + 1) + rnd.range(-0.08f, 0.08f);
        float fade = 0.55f * (1 - smooth(0, 0.35f, near));
        dab(canvas, g.tuft, at, size, rnd.range(-0.25f, 0.25f), lerp(g.tufts.at(tone - 0.12f), haze, fade),
            lerp(g.tufts.at(tone + 0.35f), haze, fade));
    });
}

void floatLilies(Image& canvas, int horizon, const Ramp& pad, Rgba haze, uint32_t seed) {
    constexpr Ramp bloom{{0x9c3c6c, 0xdc6c94, 0xf8a4b8, 0xffdcdc, 0xffffff}};
    Random rnd(seed);
    scatter(canvas, horizon, 420, 14, 190, rnd, [&](Vec at, float near, float size) {
        float open = edgeness(canvas, at) + 0.4f * noise(at.x * 0.005f, at.y * 0.008f, seed);
        if (open < 0.78f) return;
        float fade = 0.5f * (1 - smooth(0, 0.3f, near)), tone = rnd.range(0.2f, 0.5f);
        castShadow(canvas, {at.x + size * 0.04f, at.y + size * 0.05f}, size * 0.5f, size * 0.19f, 0.4f);
        dab(canvas, Dab::Pad, at, size, 0, lerp(pad.at(tone), haze, fade), lerp(pad.at(tone + 0.45f), haze, fade));
        if (rnd.unit() < 0.3f)
            dab(canvas, Dab::Lotus, {at.x, at.y - size * 0.2f}, size * 0.62f, 0, lerp(bloom.at(0.25f), haze, fade),
                lerp(bloom.at(0.9f), haze, fade));
    });
}

}  // namespace

void paintGround(Image& canvas, const Image& scene, int horizon, const Ground& g, Rgba haze, uint32_t seed) {
    float depth = float(canvas.h - horizon);
    eachPixel(canvas.w, canvas.h, [&](int x, int y) {
        float shore = horizon + 8 * fbm(x * 0.01f, 1, 3, seed);
        if (y < shore) return;
        float near = (y - shore) / depth, z = 1 / (near + 0.09f);
        Spot s{(x - canvas.w / 2) / 420.0f * z * 0.8f, z * 1.5f, near};
        Rgba c;
        if (g.soil == Soil::Water) {
            c = waterAt(scene, x, y, horizon, g.ramp, near, seed);
        } else {
            Tone t = toneOf(g.soil, s, seed);
            float dx = (x / float(canvas.w) - 0.5f) * 1.7f, dy = (near - 0.38f) * 1.9f;
            float pool = smooth(1.1f, 0, std::sqrt(dx * dx + dy * dy));  // light rests where the fight is
            float value = t.value - 0.14f + 0.2f * pool;
            c = t.bare > 0 ? lerp(g.ramp.at(value), g.bare.at(value), t.bare) : g.ramp.at(value);
            c = screen(c, rgb(g.glow) * (t.glow * 0.95f));
        }
        canvas.at(x, y) = lerp(c, haze, 0.75f * (1 - smooth(0, 0.16f, near)));
    });
    if (g.soil == Soil::Water) return floatLilies(canvas, horizon, g.tufts, haze, seed + 21);
    if (g.soil == Soil::Turf) brushSkin(canvas, horizon, 5200, seed + 22);
    if (g.tuftCount > 0) scatterTufts(canvas, horizon, g, haze, seed + 20);
}

}  // namespace Veltrane::Scenery
