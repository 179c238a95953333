// The ground of a battlefield and the way across it. Nothing runs to a vanishing point: only the rows draw together.
#include "Backdrop.h"
#include "Battlefield.h"

namespace Veltrane::Scenery::Battlefield {

namespace {

constexpr int BankHeight = 64;  // of a way that crosses a flood

// How far a row lies from the viewer, in about the units of a hundred columns.
float Away(float y) {
    // Falls from about -35 at the horizon to -65 at the bottom. One row spans 0.24 units at the
    // horizon but only 0.01 at the bottom, so patterns read through it shrink with distance. y
    // must be greater than Horizon - 40, where the logarithm ends.
    return -9.5f * std::log(y - Horizon + 40);
}

Rgba TurfAt(int x, int y, const Region& r) {
    float u = Eased(x), patch = Fbm(u * 0.005f, Away(y) * 0.5f, 4, r.seed);
    return r.ground.ramp.At(0.5f + 0.2f * patch + 0.05f * Fbm(x * 0.09f, y * 0.16f, 3, r.seed + 1));
}

// Dunes or drifts behind one another, each lit along its crest.
Rgba DriftsAt(int x, int y, const Region& r) {
    float u = Eased(x), z = -Away(y) * 0.3f;
    z += Lerp(0.7f, 0.26f, Smooth(WayTop, WayBottom, y)) * Fbm(u * 0.004f, z * 0.8f, 2, r.seed);
    z *= 1.4f;
    // Each whole number of z starts a new dune. The light rises within the first 0.03 below it and
    // then fades slowly, which gives a sharp crest and a soft slope.
    float down = z - FloorInt(z), crest = Smooth(0, 0.03f, down) * Smooth(1.1f, 0.1f, down);
    float ripple = std::sin(z * 70 + 3 * Noise(u * 0.02f, z * 4, r.seed + 2)) * Smooth(WayTop, WayBottom, y);
    return r.ground.ramp.At(0.48f + 0.32f * crest + 0.015f * ripple + 0.03f * Noise(x * 0.5f, y * 0.6f, r.seed));
}

Rgba WaterAt(const Image& above, int x, int y, const Region& r) {
    float u = Eased(x), near = Smooth(Horizon, Height, y), wave = Fbm(u * 0.008f, Away(y) * 4, 3, r.seed);
    // Row 1085 mirrors row 875. From about row 1880 on the lookup would leave the picture, so it
    // holds at row 0. Waves shift it sideways, more so towards the viewer.
    Rgba mirror = Sample(above, x + wave * (8 + 40 * near), std::max(0.0f, Horizon - (y - Horizon) * 1.1f));
    // The jump from 0.6 to 0.72 falls on WayBottom, where the causeway painted later hides it.
    Rgba c = Lerp(mirror, r.ground.ramp.At(0.5f - 0.4f * near + 0.14f * wave), y < WayBottom ? 0.6f : 0.72f);
    float glint = Smooth(0.55f, 0.8f, Noise(u * 0.018f, Away(y) * 11, r.seed + 3) * 0.8f + wave * 0.5f);
    return Screen(c, r.ground.ramp.At(0.9f) * (0.4f * glint));
}

// Floes of dark crust on a stream of fire.
Rgba LavaAt(int x, int y, const Region& r) {
    float u = Eased(x), z = Away(y), swirl = Fbm(u * 0.008f, z * 0.9f, 4, r.seed);
    Cells floe = CellsAt(u * 0.007f + 0.4f * swirl, z * 1.3f + 0.4f * swirl, r.seed + 1);
    // Crust begins where a point lies further than gap from the edge of its cell. A wide gap
    // therefore shrinks the floes or leaves open fire.
    float gap = 0.04f + 0.5f * Smooth(-0.1f, 0.6f, Fbm(u * 0.003f, z * 0.45f, 2, r.seed + 2));
    Rgba glow = Rgb(r.ground.glow);
    Rgba fire =
        Lerp(ScaleRgb(glow, 0.8f), Screen(glow, Rgb(0xc0a050)), Smooth(gap * 0.8f, 0, floe.edge + 0.2f * swirl));
    Rgba crust = r.ground.ramp.At(0.28f + 0.14f * Fbm(x * 0.05f, y * 0.12f, 3, r.seed + 3));
    crust = Screen(crust, glow * (0.45f * Smooth(gap + 0.25f, gap, floe.edge)));
    return Lerp(fire, crust, Smooth(gap, gap + 0.04f, floe.edge));
}

// The flood is asked before the soil: soil counts on dry land only, and whatever is not turf there
// is painted as drifts.
Rgba LandAt(const Image& above, int x, int y, const Region& r) {
    if (r.way.flood == Flood::Water) return WaterAt(above, x, y, r);
    if (r.way.flood == Flood::Lava) return LavaAt(x, y, r);
    if (r.way.flood == Flood::Clouds) return Lerp(r.cloud.At(0.4f), Rgb(r.sky.top), 0.5f * Smooth(WayTop, 1600, y));
    return r.ground.soil == Soil::Turf ? TurfAt(x, y, r) : DriftsAt(x, y, r);
}

// Strokes in the ground's own colours give it a painted skin.
void BrushGrass(Image& canvas, const Region& r) {
    constexpr int count = 9000;
    Random rnd(r.seed + 22);
    for (int i = 0; i < count; i++) {
        // Strokes go from far to near, so that long near blades cover short far ones. The power
        // crowds them towards the horizon: half of them end above row 1283.
        float near = std::pow((i + 0.5f) / count, 1.7f), contrast = rnd.Range(0.04f, 0.12f) + 0.12f * near;
        Vec at{rnd.Range(0, Width), Lerp(Horizon + 14, Height, near)};
        // Taking the colour already there keeps the patches of the turf visible under the strokes.
        // Clamped is needed at the bottom, where three rows further down lies outside the canvas.
        Rgba own = canvas.Clamped(int(at.x), int(at.y) + 3);
        LayDab(canvas, Dab::Grass, at, Lerp(16, 130, near), rnd.Range(-0.3f, 0.3f), ScaleRgb(own, 1 - contrast),
               Lerp(own, r.ground.ramp.At(0.9f), 1.6f * contrast));
    }
}

// A stone of the paving: how far a point lies inside it, in pixels, and its number, whose last four bits are its shade.
struct Stone {
    float inside;
    uint32_t id;
};

// In courses; their joints stand on the picture's edges, or half a stone from them.
Stone CoursedAt(float x, float z, int perCourse, float courseHeight, uint32_t seed) {
    int course = FloorInt(z);
    float length = float(Width) / perCourse, along = x / length + 0.5f * (course & 1);
    int place = FloorInt(along);
    float across = std::min(z - course, course + 1 - z) * courseHeight * 1.5f;
    float ends = std::min(along - place, place + 1 - along) * length;
    // The third term rounds the corners: a point 3 pixels from both sides counts as 2.2 inside
    // instead of 3.
    return {std::min({across, ends, (across + ends) * 0.7f - 2}), HashInt(place, course, seed)};
}

// Laid as diamonds between two borders: upright joints would make a wall of the floor.
Stone TiledAt(float x, float down, uint32_t seed) {
    constexpr float border = 0.09f;
    float edge = std::min(down, 1 - down);
    if (edge < border) return CoursedAt(x, edge / border, 4, 18, seed);
    // a and b count along the two diagonals, and their whole numbers are the joints. Exactly five
    // diamonds span the width, so the pattern is symmetrical about both edges and continues in the
    // mirror image.
    float along = x * 5 / Width, deep = (down - border) / (1 - 2 * border) * 3;
    float a = along + deep, b = along - deep;
    float inside = std::min(std::fabs(a - std::round(a)), std::fabs(b - std::round(b))) * 74;
    // The last four bits become 0 to 3 on one half of the chequerboard and 12 to 15 on the other;
    // PavingAt turns them into a darker and a lighter tone.
    uint32_t shade = HashInt(FloorInt(a), FloorInt(b), seed) % 4 + ((FloorInt(a) + FloorInt(b)) & 1) * 12;
    return {std::min(inside, (edge - border) * 260), shade};
}

// Laid aslant, with a beam where they meet their mirror images.
Stone PlankAt(float x, float down, uint32_t seed) {
    // At each edge lies half a beam, 16 pixels wide on the far side and 24 on the near one. Within
    // it the depth is returned as positive, so it is painted as one stone and not as a joint.
    float beam = std::min(x, Width - x) - 16 - 8 * down;
    if (beam < 0) return {-beam, 0};
    // A fixed z of 0.5 stays in the middle of one course, so only the joints between the planks
    // remain. Adding 130 * down slants them.
    Stone plank = CoursedAt(x + 130 * down, 0.5f, 17, 99, seed);
    return {std::min(plank.inside, beam), plank.id};
}

Stone FlagAt(float x, float down, uint32_t seed) {
    Cells c = CellsAt(Lerp(x, Eased(x), 0.7f) / 132, down * 6, seed + 41);
    return {c.edge * 34 - 0.5f, c.id};
}

Stone StoneAt(float x, float y, const Region& r) {
    // Halfway across, t is 0.5 but down already 0.63, so the far half holds more of the pattern
    // and looks further away. Planks take the plain t, which keeps their joints straight.
    float t = (y - WayTop) / (WayBottom - WayTop), down = t * 1.7f / (1 + 0.7f * t);
    Stone s = r.way.paving == Paving::Flags   ? FlagAt(x, down, r.seed)
              : r.way.paving == Paving::Tiles ? TiledAt(x, down, r.seed)
                                              : PlankAt(x, t, r.seed);
    return {s.inside + 1.6f * Fbm(x * 0.05f, y * 0.08f, 3, r.seed + 40), s.id};
}

// Quiet, for the fighters stand on it: shallow joints, a lit upper lip.
Rgba PavingAt(int x, int y, const Region& r) {
    Stone stone = StoneAt(x, y, r);
    // Two rows further down, inside is larger at a stone's upper border and smaller at its lower
    // one. The difference thus lights the upper lip and darkens the lower, within 9 pixels of a
    // joint.
    float lip = (StoneAt(x, y + 2, r).inside - stone.inside) * Smooth(9, 3, stone.inside);
    float grain = Fbm(x * 0.05f, y * 0.16f, 4, r.seed + stone.id % 64);
    float tone = 0.57f + (stone.id & 15) / 190.0f + 0.05f * grain + 0.035f * std::clamp(lip, -2.5f, 2.5f);
    tone += 0.08f * Fbm(Eased(x) * 0.006f, y * 0.02f, 3, r.seed + 42) - 0.2f * Smooth(3, 0.5f, stone.inside);
    float dapple = Smooth(0, 0.3f, Fbm(Eased(x) * 0.011f + y * 0.008f, y * 0.04f, 3, r.seed + 45));
    float shaded = Smooth(WayTop + 120, WayTop, y) * (0.06f + 0.1f * dapple * std::sin(Pi * x / Width));
    return r.way.stone.At(tone - shaded);
}

// A way on dry land: grass, sand or snow creeps in from both sides, first along the joints.
void PaintTrack(Image& canvas, const Region& r) {
    EachPixel(Width, WayBottom + 40, [&](int x, int y) {
        if (y < WayTop - 30) return;
        // Roughly the distance from the nearer border, counted 1.5 times as fast on the far side.
        // Where the terms below bring it to zero or less, the land stays as it is.
        float inside = std::min((y - WayTop) * 1.5f, float(WayBottom - y)) + 14 +
                       30 * Fbm(Eased(x) * 0.008f, y * 0.02f, 4, r.seed + 43);
        inside -= 26 * Smooth(7, 0, StoneAt(x, y, r).inside);
        if (r.ground.soil != Soil::Turf) inside -= 130 * Smooth(0, 0.7f, Fbm(Eased(x) * 0.005f, y * 0.022f, 3, r.seed));
        Rgba land = ScaleRgb(canvas.At(x, y), 1 - 0.12f * Smooth(-14, 0, inside));
        canvas.At(x, y) = Lerp(land, PavingAt(x, y, r), Smooth(0, r.ground.soil == Soil::Turf ? 5 : 16, inside));
    });
}

// The side of a raised way: a kerb, and masonry that takes the colour of the flood.
Rgba BankAt(int x, float down, const Region& r) {
    constexpr float kerb = 18;
    Stone s = down < kerb ? CoursedAt(x, down / kerb, 4, kerb, r.seed)
                          : CoursedAt(x, (down - kerb) / 24 + 1, 12, 24, r.seed + 1);
    float tone = down < kerb ? 0.46f + 0.45f * Smooth(5, 2, down) : 0.3f - 0.2f * Smooth(kerb + 14, kerb, down);
    tone += (s.id & 15) / 200.0f + 0.07f * Fbm(x * 0.06f, down * 0.1f, 3, r.seed);
    // The first rows get no joints, so that the lit lip of the kerb runs on unbroken.
    Rgba c = r.way.stone.At(tone - (down > 5 ? 0.2f * Smooth(3, 0, s.inside) : 0));
    if (r.way.flood != Flood::Lava) return c;
    return Screen(c, Rgb(r.ground.glow) * (0.55f * Smooth(kerb, BankHeight + 20, down)));
}

void PaintCauseway(Image& canvas, const Region& r) {
    EachPixel(Width, WayBottom + BankHeight + 70, [&](int x, int y) {
        if (y < WayTop) return;
        // under counts from the foot of the bank, made wavy by noise. The loop goes 70 rows past
        // that foot, enough for the 64 rows of shadow and the waves.
        float down = y - WayBottom, under = down - BankHeight + 4 * Noise(Eased(x) * 0.03f, 0, r.seed);
        Rgba& p = canvas.At(x, y);
        if (under < 0)
            p = down < 0 ? PavingAt(x, y, r) : BankAt(x, down, r);
        else if (r.way.flood == Flood::Lava)
            p = Screen(p, Rgb(r.ground.glow) * Smooth(16, 0, under));
        else
            p = Lerp(Lerp(p, r.way.stone.At(0.05f), 0.55f * Smooth(64, 0, under)), Rgb(r.mist),
                     0.5f * Smooth(4, 1, under));
    });
}

// --- What lines the far side of the way. Posts are evenly spaced from edge to edge, so the row has no seam.

void PaintBlock(Image& canvas, float left, float top, float width, float height, const Ramp& stone, float tone) {
    // Columns are cut to the canvas, so a post may stand half outside an edge. Rows are not:
    // callers must keep them within the canvas.
    for (int y = int(top); y < top + height; y++)
        for (int x = std::max(0, int(left)); x < std::min<float>(Width, left + width); x++) {
            float side = std::min(x - left, left + width - 1 - x), down = y - top;
            float lit = 0.25f * Smooth(5, 2, down) - 0.16f * down / height - 0.14f * Smooth(5, 0, side);
            float ink = Smooth(1.6f, 0.4f, std::min({side, down, height - 1 - down}));
            canvas.At(x, y) = stone.At(tone + lit - 0.3f * ink + 0.05f * Fbm(x * 0.1f, y * 0.1f, 2, 5));
        }
}

void PaintBalustrade(Image& canvas, const Region& r) {
    // Bays come to whole pixels: 180 here, 135 for the fence, 270 for the chains. Adding them up
    // therefore meets Width exactly and the last post stands on the right edge; with a fraction,
    // rounding could lose it.
    constexpr float foot = WayTop + 6, bay = Width / 6.0f;
    const Ramp& stone = r.way.stone;
    for (float x = 0; x <= Width; x += bay / 5) PaintBlock(canvas, x - 6, foot - 50, 12, 42, stone, 0.68f);
    // The rails run 9 pixels past both edges, because PaintBlock darkens the ends of a block and
    // that would show as a line at the seam.
    PaintBlock(canvas, -9, foot - 58, Width + 18, 13, stone, 0.74f);
    PaintBlock(canvas, -9, foot - 14, Width + 18, 14, stone, 0.64f);
    for (float x = 0; x <= Width; x += bay) {
        PaintLimb(canvas, {{x, foot - 86}, {x, foot - 93}}, 10, 7, r.house.roof, 0.15f, Rgb(r.mist));
        PaintBlock(canvas, x - 13, foot - 72, 26, 76, stone, 0.72f);
        PaintBlock(canvas, x - 16, foot - 80, 32, 10, stone, 0.76f);
    }
}

void PaintFence(Image& canvas, const Region& r) {
    constexpr float foot = WayTop - 4, bay = Width / 8.0f;
    Random rnd(r.seed + 44);
    for (float high : {24.0f, 50.0f}) {
        std::vector<Vec> pole;
        for (float x = 0; x <= Width; x += bay) pole.push_back({x, foot - high + rnd.Range(-4, 4)});
        PaintLimb(canvas, pole, 3.5f, 3.5f, r.way.stone, 0.15f, Rgb(r.mist));
    }
    for (float x = 0; x <= Width; x += bay) {
        // Posts on the edges stand upright; a leaning one would form a V with its mirror image.
        float lean = x > 0 && x < Width ? rnd.Range(-4, 4) : 0;
        CastShadow(canvas, {x, foot + 4}, 22, 7, 0.35f);
        PaintLimb(canvas, {{x, foot}, {x + lean, foot - rnd.Range(60, 72)}}, 6, 5, r.way.stone, 0.1f, Rgb(r.mist));
    }
}

void PaintChains(Image& canvas, const Region& r) {
    constexpr float foot = WayTop + 8, bay = Width / 4.0f;
    constexpr int links = 20;
    auto hang = [](int link) {
        // t starts again at every post, so the chain hangs 70 pixels above the foot there and sags
        // to 32.5 midway.
        float t = float(link % links) / links;
        return Vec{link * bay / links, foot - 70 + 150 * t * (1 - t)};
    };
    for (int i = 0; i < 4 * links; i++)
        PaintLimb(canvas, {hang(i), hang(i + 1)}, i % 2 ? 2 : 4.5f, i % 2 ? 2 : 4.5f, r.way.stone);
    for (float x = 0; x <= Width; x += bay) {
        PaintLimb(canvas, {{x, foot - 90}, {x, foot - 118}}, 10, 1, r.way.stone);
        PaintBlock(canvas, x - 14, foot - 86, 28, 80, r.way.stone, 0.42f);
        PaintBlock(canvas, x - 19, foot - 92, 38, 12, r.way.stone, 0.5f);
        PaintBlock(canvas, x - 21, foot - 14, 42, 18, r.way.stone, 0.46f);
    }
}

}  // namespace

void PaintLand(Image& canvas, const Region& r) {
    const Image above = canvas;
    EachPixel(Width, Height, [&](int x, int y) {
        if (y < Horizon) return;
        Rgba c = Lerp(LandAt(above, x, y, r), Rgb(r.mist),
                      (r.way.flood == Flood::Water ? 0.35f : 0.7f) * Smooth(WayTop + 30, Horizon - 20, y));
        canvas.At(x, y) = Lerp(canvas.At(x, y), c, Smooth(Horizon, Horizon + 10, y));
    });
    // Brushing comes after the mist, so the strokes pick up the hazed colours and fade with
    // distance too.
    if (r.way.flood == Flood::None && r.ground.soil == Soil::Turf) BrushGrass(canvas, r);
}

void PaintWay(Image& canvas, const Region& r) {
    if (r.way.flood == Flood::None)
        PaintTrack(canvas, r);
    else
        PaintCauseway(canvas, r);
    if (r.way.rail == Rail::Fence) PaintFence(canvas, r);
    if (r.way.rail == Rail::Balustrade) PaintBalustrade(canvas, r);
    if (r.way.rail == Rail::Chains) PaintChains(canvas, r);
}

}  // namespace Veltrane::Scenery::Battlefield
