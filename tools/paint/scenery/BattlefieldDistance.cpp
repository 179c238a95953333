// All that lies beyond the horizon of a battlefield: sky, mountains, far woods.
#include "Backdrop.h"
#include "Battlefield.h"

namespace Veltrane::Scenery::Battlefield {

namespace {

// Forty rows go past the horizon because PaintLand fades in over its first ten: the mountains have
// to continue beneath that blend.
constexpr int Rows = Horizon + 40;

// Long thin clouds, lit from below.
void PaintWisps(Image& canvas, float top, float bottom, const Region& r, float opacity, uint32_t seed) {
    EachPixel(Width, int(bottom), [&](int x, int y) {
        if (y <= top) return;
        float u = Eased(x), curl = 16 * Fbm(u * 0.012f, y * 0.02f, 4, seed + 9);
        auto thickness = [&](float row) {
            return Noise(u * 0.0026f, row * 0.016f, seed) * 0.7f + Noise(u * 0.006f, row * 0.045f, seed + 1) * 0.3f;
        };
        float here = thickness(y + curl);
        // The sine thins the clouds towards both limits: nothing is taken off halfway between
        // them, 0.6 at top and bottom, so the band shows no hard border. top must be less than
        // bottom.
        float cover = Smooth(0.1f, 0.5f, here - 0.6f * (1 - std::sin(Pi * (y - top) / (bottom - top))));
        if (cover <= 0) return;
        // Positive where the cloud is thinner nine rows further down, that is on its underside,
        // which then takes a lighter tone.
        float lit = here - thickness(y + curl + 9);
        Rgba tone = r.cloud.At(0.62f + 1.1f * lit + 0.2f * Smooth(500, 0, x));
        canvas.At(x, y) = Over(tone * (cover * opacity), canvas.At(x, y));
    });
}

void PaintHeavens(Image& canvas, const Region& r) {
    Sky sky = r.sky;
    sky.sunX = 0;
    // The sky measures in picture widths, so row 540 becomes 0.5; the radius below is turned back
    // into pixels the same way.
    sky.sunY = float(SunRow) / Width;
    sky.sunSize *= 1.15f;
    PaintSky(canvas, sky, Horizon - 60);
    float radius = sky.sunSize * Width;
    EachPixel(int(radius) + 2, Horizon, [&](int x, int y) {  // a clear disc: mirrored, its spots would be a face
        float off = Hypotenuse(x, y - SunRow);
        Rgba disc = Lerp(Rgb(sky.sun), Rgb(0xffffff), 0.4f * Smooth(radius, -radius, y - SunRow));
        canvas.At(x, y) = Lerp(canvas.At(x, y), disc, Clamp01(radius - off));
    });
    PaintWisps(canvas, 60, 760, r, 0.7f, r.seed + 30);
}

// Ranges of flat ink, each nearer one darker.
void PaintWashes(Image& canvas, const Region& r) {
    // Eased runs from 110 to about 992 over the canvas, so the lookup below reads columns 60 to
    // 942 and stays inside this image.
    Image washes(Width + 60, Rows);
    Rgba ink = Lerp(Rgb(r.stone.tone[1]), Rgb(r.sky.middle), 0.5f);
    for (int i = 0; i < 3; i++)
        PaintWashRange(washes, 800 + 75 * i, 270 - 40 * i, Lerp(ink, Rgb(r.mist), 0.58f - 0.1f * i), r.seed + 31 + i);
    EachPixel(Width, Rows,
              [&](int x, int y) { canvas.At(x, y) = Over(Sample(washes, Eased(x) - 50, y), canvas.At(x, y)); });
}

struct Massif {
    float x, spread;  // its middle, and how far its peaks stand from it
    // top is a row, so a smaller number means a higher peak. width is not in pixels but a factor
    // on the region's own peak width.
    float top, width;
    int count;
    float haze;
};

// One high peak among lower ones, each with a shoulder or two.
std::vector<Peak> PeaksOf(const Massif& m, const Region& r, uint32_t seed) {
    Random rnd(seed);
    std::vector<Peak> peaks;
    for (int i = 0; i < m.count; i++) {
        float side = 2 * (i + rnd.Range(0.3f, 0.7f)) / m.count - 1, x = m.x + side * m.spread;
        // At the outer ends a peak loses half the way from m.top to the horizon, and chance takes
        // more: up to 0.32 of the way for odd i, under 0.05 for even i, which makes the heights
        // uneven.
        float top = m.top + (Horizon - m.top) * (0.5f * std::fabs(side) + rnd.Range(0, 0.16f) * (i % 2 ? 2 : 0.3f));
        float width = r.peaks.width * m.width * rnd.Range(0.8f, 1.15f), depth = rnd.Range(0, 40);
        peaks.push_back({x, top, width, r.peaks.steep, rnd.Range(-0.04f, 0.04f), depth});
        for (float way : {-1.0f, 1.0f})
            peaks.push_back({x + way * width * rnd.Range(0.35f, 0.6f), top + width * rnd.Range(0.5f, 2), width * 0.6f,
                             r.peaks.steep, way * 0.03f, depth + width * 0.35f});
    }
    return peaks;
}

// Trees on the tops of the rocks give them their size.
void CrownPeaks(Rocks& rocks, const Region& r, float size, float haze, uint32_t seed) {
    if (r.peaks.cover < 0.4f) return;
    Random rnd(seed);
    Plant pine{r.tree.bark, r.plants, haze, Rgb(r.mist)};
    const Field& z = rocks.height;
    auto crest = [&](int x) {
        // An empty column counts through to Rows, which then fails the test against 720, so no
        // tree is planted in the air.
        int y = 0;
        while (y < Rows && z.Clamped(x, y) <= 0) y++;
        return y;
    };
    for (int x = 0; x < Width; x += 14 + rnd.Pick(22)) {
        int y = crest(x);
        // Only crests that change by less than 14 rows over ten columns carry a tree, which keeps
        // the steep flanks bare. The foot is set 8 rows into the rock.
        if (y < 720 && std::abs(crest(x + 5) - crest(x - 5)) < 14)
            PaintPine(rocks.paint, {float(x), y + 8.0f}, size * rnd.Range(0.6f, 1.2f), pine, rnd);
    }
}

void PaintMassif(Image& canvas, const Massif& m, const Region& r, uint32_t seed) {
    RockStyle style = RockStyleFor(r, m.width * 0.8f, seed);
    style.stretch = 3;
    Mist mist{Rgb(r.mist), Lerp(m.top, Horizon, 0.5f), Horizon - 10.0f, m.haze};
    Rocks rocks = PaintRocks(Width, Rows, PeaksOf(m, r, seed), style, mist);
    PlantLedges(rocks.paint, rocks.height, r, 12 * m.width, 220, m.haze, seed + 1);
    CrownPeaks(rocks, r, 44 * m.width, m.haze, seed + 2);
    Blit(canvas, rocks.paint);
}

// Its smoke glows from below, and fire runs down its flanks in veins.
void PaintBurningMountain(Image& canvas, const Region& r) {
    constexpr float x = 540, top = 470;
    Rgba fire = Rgb(r.ground.glow);
    EachPixel(Width, int(top) + 30, [&](int px, int py) {
        float up = top + 30 - py, smoke = Fbm(px * 0.009f, py * 0.011f, 5, r.seed + 12);
        float cover = Smooth(1, 0.45f, std::fabs(px - x - 0.2f * up) / (70 + 0.55f * up) + 0.6f * smoke);
        Rgba tone = r.cloud.At(0.1f + std::exp(-up / 170) + 0.3f * smoke);
        canvas.At(px, py) = Over(tone * (0.9f * cover), canvas.At(px, py));
    });
    Rocks cone = PaintRocks(Width, Rows, {{x, top - 80, 400, 0.9f, 0, 0, 1.4f}}, RockStyleFor(r, 0.7f, r.seed + 13),
                            {Rgb(r.mist), 700, Horizon, 0.08f});
    EachPixel(Width, Rows, [&](int px, int py) {
        // fan is measured from a point 110 rows above the rim, so lines of equal fan spread apart
        // on their way down. Where the noise along them crosses zero, vein is small and the fire
        // shows.
        float down = py - top - 14 * Fbm(px * 0.04f, 1, 3, r.seed), fan = (px - x) / (down + 110);
        float vein =
            std::fabs(Noise(fan * 5 + 0.5f * Fbm(px * 0.02f, py * 0.02f, 3, r.seed), py * 0.002f, r.seed + 14));
        float heat = Smooth(0.16f, 0, vein) * Smooth(400, 40, down) + Smooth(30, 0, down);
        Rgba& p = cone.paint.At(px, py);
        // p[3] keeps the fire within the cone. The last factor clears everything above the ragged
        // rim: the cone's tip was set 80 rows higher, and cutting it off leaves the crater.
        p = Lerp(p, Lerp(fire, Rgb(0xffe890), Smooth(0.6f, 1, heat)) * p[3], Clamp01(heat)) * Smooth(0, 2, down);
    });
    Blit(canvas, cone.paint);
}

}  // namespace

// Far ranges come first and have more haze, 0.58 against 0.2 for the near mountains. The wisps
// painted in between lie behind the near ones and part the two.
void PaintDistance(Image& canvas, const Region& r) {
    PaintHeavens(canvas, r);
    PaintWashes(canvas, r);
    PaintMassif(canvas, {560, 380, 400, 0.5f, 7, 0.58f}, r, r.seed);
    PaintWisps(canvas, 600, 900, r, 0.6f, r.seed + 35);
    if (r.landmark == Landmark::Forge)
        PaintBurningMountain(canvas, r);
    else
        PaintMassif(canvas, {r.seed % 2 ? 500.0f : 600.0f, 200, 300, 0.9f, 3, 0.2f}, r, r.seed + 3);
    PaintWisps(canvas, 680, Horizon, r, 0.75f, r.seed + 38);
    PaintMist(canvas, 800, Horizon + 140, Rgb(r.mist), 0.7f, r.seed + 7);
}

}  // namespace Veltrane::Scenery::Battlefield
