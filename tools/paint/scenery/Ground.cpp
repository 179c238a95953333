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
Tone Turf(Spot s, uint32_t seed) {
    float patch = Fbm(s.x * 1.3f, s.z * 1.3f, 4, seed), bend = 0.5f * Fbm(s.z * 0.4f, 3, 2, seed + 1);
    float way = std::fabs(s.x + bend) + 0.5f * patch + 0.12f * Noise(s.x * 9, s.z * 9, seed + 2);
    float bare = Smooth(0.95f, 0.6f, way), grain = 0.07f * Fbm(s.x * 22 + s.z * 9, s.z * 22 - s.x * 9, 4, seed);
    Cells c = CellsAt(s.x * 2.3f + 0.2f * patch, s.z * 2.3f, seed + 4);
    if (bare > 0.5f && (c.id & 7) < 4) {
        float slab = Smooth(0.09f, 0.13f, c.edge), lip = Smooth(0.22f, 0.13f, c.edge);
        return {Lerp(0.4f, 0.66f + 0.1f * lip + (c.id >> 8 & 15) / 200.0f, slab) + 0.08f * patch + grain, 0, bare};
    }
    return {0.45f + 0.22f * patch + 0.1f * Smooth(1.6f, 0.9f, way) - 0.05f * bare + grain, 0, bare};
}

// Low dunes with a lit and a shaded flank, and fine ripples where the wind has combed them.
Tone Sand(Spot s, uint32_t seed) {
    float dune = Fbm(s.x * 0.5f, s.z * 0.5f, 2, seed), behind = Fbm(s.x * 0.5f + 0.16f, s.z * 0.5f + 0.16f, 2, seed);
    float combed = Smooth(-0.15f, 0.35f, Fbm(s.x * 0.9f + 7, s.z * 0.9f, 3, seed + 2)) * Smooth(0.02f, 0.3f, s.near);
    float ripple = std::sin((s.z * 1.6f + s.x * 0.35f + 0.35f * dune) * 42 + 2 * Noise(s.x * 3, s.z * 3, seed + 3));
    float grain = 0.05f * Fbm(s.x * 26, s.z * 26, 3, seed + 4);
    return {0.6f + 0.1f * dune + 0.75f * (dune - behind) + 0.05f * ripple * combed + grain};
}

Tone Snow(Spot s, uint32_t seed) {
    float drift = Fbm(s.x * 0.8f, s.z * 0.8f, 4, seed),
          ice = Smooth(0.1f, 0.2f, Fbm(s.x * 0.9f + 9, s.z * 0.9f, 4, seed + 5));
    Cells c = CellsAt(s.x * 1.8f, s.z * 1.8f, seed);
    float crack = Smooth(0.035f, 0, c.edge);
    return {0.78f + 0.25f * drift - ice * (0.33f - 0.3f * crack), ice * crack};  // the cracks glow in cursed ice
}

Tone Basalt(Spot s, uint32_t seed) {
    float bend = Fbm(s.x * 1.4f, s.z * 1.4f, 3, seed) * 0.5f;
    Cells c = CellsAt(s.x * 1.5f + bend, s.z * 1.5f - bend, seed);
    float heat = Smooth(-0.1f, 0.5f, Fbm(s.x * 0.6f, s.z * 0.6f, 3, seed + 3));
    float plate = (c.id & 255) / 255.0f * 0.14f + 0.14f * Fbm(s.x * 6, s.z * 6, 3, seed + 4);
    float lip = Smooth(0.2f, 0.08f, c.edge) * Smooth(0.02f, 0.08f, c.edge);
    return {0.34f + plate + 0.18f * lip - 0.3f * Smooth(0.07f, 0.02f, c.edge), Smooth(0.1f, 0, c.edge) * heat};
}

// Jade slabs set in gold, every other one with a golden ring.
Tone Tiles(Spot s, uint32_t seed) {
    float gx = (s.x + s.z) * 0.75f, gz = (s.x - s.z) * 0.75f;  // laid as diamonds
    float ex = gx - std::round(gx), ez = gz - std::round(gz), edge = std::min(std::fabs(ex), std::fabs(ez));
    int ix = FloorInt(gx), iz = FloorInt(gz);
    float slab = Hash01(ix, iz, seed), ring = Hypotenuse(gx - ix - 0.5f, gz - iz - 0.5f);
    float vein = std::max(0.0f, 1 - std::fabs(Fbm(gx * 1.1f + slab * 9, gz * 1.1f, 4, seed + 2)) * 7);
    float inlay =
        std::max(Smooth(0.035f, 0.022f, edge), (ix + iz) % 2 ? 0.0f : Smooth(0.016f, 0.008f, std::fabs(ring - 0.3f)));
    return {0.64f + 0.1f * slab + 0.06f * vein + 0.12f * Smooth(0.08f, 0.05f, edge) - 0.1f * inlay, 0.6f * inlay,
            inlay};
}

Tone ToneOf(Soil soil, Spot s, uint32_t seed) {
    switch (soil) {
        case Soil::Sand:
            return Sand(s, seed);
        case Soil::Snow:
            return Snow(s, seed);
        case Soil::Basalt:
            return Basalt(s, seed);
        case Soil::Tiles:
            return Tiles(s, seed);
        default:
            return Turf(s, seed);
    }
}

Rgba WaterAt(const Image& scene, int x, int y, int horizon, const Ramp& ramp, float near, uint32_t seed) {
    float z = 1 / (near + 0.05f);
    float wave = Fbm(x * 0.004f * z, z * 9, 4, seed), lap = Noise(x * 0.012f * z, z * 34, seed + 3);
    float my = horizon - (y - horizon) * 0.9f - wave * 60 * near;
    Rgba mirror = Sample(scene, x + wave * 50 * near, std::max(0.0f, my));
    Rgba deep = ramp.At(0.35f + 0.35f * (1 - near) + 0.2f * wave);
    Rgba c = Lerp(mirror, deep, 0.38f + 0.34f * near);
    return Screen(c, ramp.At(1) * (0.45f * Smooth(0.62f, 0.8f, lap + wave * 0.5f) *
                                   Smooth(-0.2f, 0.4f, Noise(x * 0.05f, y * 0.3f, seed + 4))));
}

// Calls place(at, near, size) from far to near; size follows the perspective.
template <class Place>
void Scatter(const Image& canvas, int horizon, int count, float small, float large, Random& rnd, Place place) {
    for (int i = 0; i < count; i++) {
        float near = std::pow((i + 0.5f) / count, 1.25f);
        Vec at{rnd.Range(-0.03f, 1.03f) * canvas.w, horizon + 6 + near * (canvas.h - horizon)};
        place(at, near, Lerp(small, large, near) * rnd.Range(0.7f, 1.25f));
    }
}

float Edgeness(const Image& canvas, Vec at) {
    return std::fabs(at.x / canvas.w - 0.5f) * 2;
}

// Strokes in the ground's own colours give it a painted skin; the middle stays calm for the fight.
void BrushSkin(Image& canvas, int horizon, int count, uint32_t seed) {
    Random rnd(seed);
    Scatter(canvas, horizon, count, 7, 74, rnd, [&](Vec at, float, float size) {
        if (std::fabs(at.x / canvas.w - 0.5f) < 0.22f && rnd.Unit() < 0.8f) return;
        Rgba own = canvas.Clamped(int(at.x), int(at.y));
        float contrast = 0.07f + 0.16f * Edgeness(canvas, at);
        LayDab(canvas, Dab::Grass, at, size, rnd.Range(-0.3f, 0.3f), ScaleRgb(own, 1 - contrast),
               Lerp(own, Rgb(0xfffbe0), contrast * 0.9f));
    });
}

void ScatterTufts(Image& canvas, int horizon, const Ground& g, Rgba haze, uint32_t seed) {
    Random rnd(seed);
    Scatter(canvas, horizon, int(1500 * g.tuftCount), 16, 130, rnd, [&](Vec at, float near, float size) {
        float open = Edgeness(canvas, at) + 0.35f * Noise(at.x * 0.006f, at.y * 0.01f, seed);
        if (open < rnd.Range(0.55f, 1.1f)) return;
        float tone = 0.36f + 0.2f * Noise(at.x * 0.01f, at.y * 0.02f, seed + 1) + rnd.Range(-0.08f, 0.08f);
        float fade = 0.55f * (1 - Smooth(0, 0.35f, near));
        LayDab(canvas, g.tuft, at, size, rnd.Range(-0.25f, 0.25f), Lerp(g.tufts.At(tone - 0.12f), haze, fade),
               Lerp(g.tufts.At(tone + 0.35f), haze, fade));
    });
}

void FloatLilies(Image& canvas, int horizon, const Ramp& pad, Rgba haze, uint32_t seed) {
    constexpr Ramp bloom{{0x9c3c6c, 0xdc6c94, 0xf8a4b8, 0xffdcdc, 0xffffff}};
    Random rnd(seed);
    Scatter(canvas, horizon, 420, 14, 190, rnd, [&](Vec at, float near, float size) {
        float open = Edgeness(canvas, at) + 0.4f * Noise(at.x * 0.005f, at.y * 0.008f, seed);
        if (open < 0.78f) return;
        float fade = 0.5f * (1 - Smooth(0, 0.3f, near)), tone = rnd.Range(0.2f, 0.5f);
        CastShadow(canvas, {at.x + size * 0.04f, at.y + size * 0.05f}, size * 0.5f, size * 0.19f, 0.4f);
        LayDab(canvas, Dab::Pad, at, size, 0, Lerp(pad.At(tone), haze, fade), Lerp(pad.At(tone + 0.45f), haze, fade));
        if (rnd.Unit() < 0.3f)
            LayDab(canvas, Dab::Lotus, {at.x, at.y - size * 0.2f}, size * 0.62f, 0, Lerp(bloom.At(0.25f), haze, fade),
                   Lerp(bloom.At(0.9f), haze, fade));
    });
}

}  // namespace

void PaintGround(Image& canvas, const Image& scene, int horizon, const Ground& g, Rgba haze, uint32_t seed) {
    float depth = float(canvas.h - horizon);
    std::vector<float> shore(canvas.w);
    for (int x = 0; x < canvas.w; x++) shore[x] = horizon + 8 * Fbm(x * 0.01f, 1, 3, seed);
    EachPixel(canvas.w, canvas.h, [&](int x, int y) {
        if (y < shore[x]) return;
        float near = (y - shore[x]) / depth, z = 1 / (near + 0.09f);
        Spot s{(x - canvas.w / 2) / 420.0f * z * 0.8f, z * 1.5f, near};
        Rgba c;
        if (g.soil == Soil::Water) {
            c = WaterAt(scene, x, y, horizon, g.ramp, near, seed);
        } else {
            Tone t = ToneOf(g.soil, s, seed);
            float dx = (x / float(canvas.w) - 0.5f) * 1.7f, dy = (near - 0.38f) * 1.9f;
            float pool = Smooth(1.1f, 0, std::sqrt(dx * dx + dy * dy));  // light rests where the fight is
            float value = t.value - 0.14f + 0.2f * pool;
            c = t.bare > 0 ? Lerp(g.ramp.At(value), g.bare.At(value), t.bare) : g.ramp.At(value);
            c = Screen(c, Rgb(g.glow) * (t.glow * 0.95f));
        }
        canvas.At(x, y) = Lerp(c, haze, 0.75f * (1 - Smooth(0, 0.16f, near)));
    });
    if (g.soil == Soil::Water) return FloatLilies(canvas, horizon, g.tufts, haze, seed + 21);
    if (g.soil == Soil::Turf) BrushSkin(canvas, horizon, 5200, seed + 22);
    if (g.tuftCount > 0) ScatterTufts(canvas, horizon, g, haze, seed + 20);
}

}  // namespace Veltrane::Scenery
