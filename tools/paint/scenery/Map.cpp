/*
 * Paints a region's map as one image and writes the road points of every region as JSON, both from
 * the same hand-set courses. PaintMap scales a course to the canvas and turns its curve into a
 * field of distances to the road. That field then steers the rest: where land becomes paving,
 * where mountains, woods and landmarks find room, and where clouds open. Painting runs from the
 * ground up, so each later step covers the earlier ones. Placement draws on seeds taken from the
 * region, so a region keeps its look from run to run.
 */
#include "Map.h"

#include "Backdrop.h"
#include "Relief.h"

namespace Veltrane::Scenery {

namespace {

// Five courses; the later regions walk them mirrored. All climb without a dip: the ink recedes by height.
// clang-format off
const std::vector<Vec> Courses[] = {
    {{250, 1420}, {560, 1410}, {850, 1340}, {800, 1190}, {480, 1130}, {190, 1040}, {230, 880}, {540, 830},
     {840, 750}, {810, 590}, {500, 530}, {230, 440}, {290, 290}, {520, 180}},
    {{830, 1430}, {520, 1400}, {220, 1340}, {200, 1190}, {470, 1120}, {760, 1060}, {850, 920}, {650, 820},
     {350, 780}, {180, 660}, {300, 530}, {600, 490}, {840, 410}, {760, 270}, {500, 190}},
    {{180, 1430}, {470, 1410}, {680, 1320}, {520, 1200}, {230, 1140}, {220, 990}, {520, 940}, {830, 880},
     {830, 720}, {560, 660}, {270, 600}, {200, 450}, {450, 370}, {740, 340}, {790, 230}, {580, 170}},
    {{560, 1440}, {260, 1400}, {170, 1260}, {400, 1170}, {700, 1130}, {860, 1000}, {740, 870}, {430, 820},
     {180, 720}, {220, 570}, {500, 510}, {810, 470}, {850, 330}, {640, 240}, {380, 200}},
    {{200, 1430}, {520, 1400}, {830, 1350}, {840, 1200}, {580, 1120}, {280, 1080}, {180, 940}, {400, 850},
     {700, 810}, {850, 690}, {700, 580}, {440, 520}, {380, 400}, {600, 330}, {560, 180}},
};
// clang-format on

std::vector<std::vector<Vec>> AllRoads() {
    // With five courses, region index 7 takes course 2 mirrored: its first point 180, 1430 becomes
    // 844, 1430. Mirroring touches x only, so the climb stays as it was. From index 10 on, the
    // mirrored courses come round again.
    std::vector<std::vector<Vec>> roads;
    for (size_t i = 0; i < Regions().size(); i++) {
        roads.push_back(Courses[i % std::size(Courses)]);
        if (i >= std::size(Courses))
            for (Vec& p : roads.back()) p.x = LayoutW - p.x;
    }
    return roads;
}

float Length(Vec a, Vec b) {
    return Hypotenuse(a.x - b.x, a.y - b.y);
}

}  // namespace

// The roads are built on the first call and kept for the whole run, so the returned reference
// stays valid, but a later change to Regions() goes unnoticed. Regions are matched by name: of two
// with the same name both get the first one's road.
const std::vector<Vec>& RoadOf(const Region& r) {
    static const std::vector<std::vector<Vec>> roads = AllRoads();
    for (size_t i = 0; i < roads.size(); i++)
        if (std::string(r.name) == Regions()[i].name) return roads[i];
    // An unknown name gets the first region's road, so Regions() must hold at least one entry.
    return roads[0];
}

// Measures the curve once, then walks it again and drops a stop at the first curve point at or
// past each equal share of the length. With a count of 20 the shares are nineteenths. Stops
// therefore sit on curve points, and their spacing is only as exact as the curve is fine. The
// count must be at least 2, which gives just the two ends.
std::vector<Vec> StopsAlong(const std::vector<Vec>& road, int count) {
    const std::vector<Vec> way = CurveThrough(road, 60);
    float total = 0, walked = 0;
    for (size_t i = 1; i < way.size(); i++) total += Length(way[i], way[i - 1]);
    std::vector<Vec> stops{way.front()};
    for (size_t i = 1; i < way.size(); i++) {
        walked += Length(way[i], way[i - 1]);
        // Stopping at count - 1 keeps the last place for the road's exact end, which is added
        // after the loop.
        if (int(stops.size()) < count - 1 && walked >= total * stops.size() / (count - 1)) stops.push_back(way[i]);
    }
    stops.push_back(way.back());
    return stops;
}

// Each road is one flat list of x and y by turns, in layout units and cut to whole numbers: the
// first begins 250, 1420, 560, 1410. Ids count from 1 in the order of Regions(). A last character
// of '[' marks an empty list, so the first number gets no comma before it.
std::string MapLayoutJson() {
    std::string text =
        "{\"w\": " + std::to_string(LayoutW) + ", \"h\": " + std::to_string(LayoutH) + ", \"regions\": [\n";
    for (size_t i = 0; i < Regions().size(); i++) {
        text += "  {\"id\": " + std::to_string(i + 1) + ", \"road\": [";
        for (const Vec& p : RoadOf(Regions()[i]))
            text += (text.back() == '[' ? "" : ", ") + std::to_string(int(p.x)) + ", " + std::to_string(int(p.y));
        text += i + 1 < Regions().size() ? "]},\n" : "]}\n";
    }
    return text + "]}\n";
}

namespace {

// The river keeps to one side and swings differently in every region.
float RiverAt(const Region& r, int w, int h, float y) {
    // An odd seed puts the river left of the middle, an even one right. The two waves add up to
    // 0.19 of the width at most, so on a canvas 1080 wide an odd seed keeps the centre between
    // about 184 and 594. Painting and placing both ask this function, so they agree on where the
    // water is.
    float side = r.seed % 2 ? 0.36f : 0.64f;
    return w * (side + 0.16f * std::sin(y / h * (4 + r.seed % 3) + r.seed) + 0.03f * std::sin(y / h * 17 + r.seed));
}

// How far every pixel is from the middle of the path.
Field PathDistance(int w, int h, const std::vector<Vec>& path) {
    // Only the points themselves are marked, not the lines between them, so the path has to come
    // in finely divided. Points outside the canvas are skipped.
    Field line(w, h);
    for (const Vec& p : path)
        if (line.Has(int(p.x), int(p.y))) line.At(int(p.x), int(p.y)) = 1;
    return DistanceTo(line, false);
}

// Water, lava, or blood.
Ramp StreamOf(const Region& r) {
    // The moon is asked first: a region with both a blood moon and glowing ground gets blood, not
    // lava.
    if (r.omen == Omen::BloodMoon) return {{0x2c0614, 0x6c1028, 0xb02c3c, 0xe86c60, 0xffd0c0}};
    if (r.ground.glow) return {{0x6c1c14, 0xc83c14, 0xff8a28, 0xffd060, 0xfff8c0}};
    return {{0x1c5c7c, 0x3488a4, 0x68b8c4, 0xb4e4dc, 0xffffff}};
}

// Roads stay the lightest thing on the ground, also where the land is cursed.
Ramp PavingOf(const Region& r) {
    if (r.omen == Omen::BloodMoon) return {{0x3c1420, 0x9c5c58, 0xe0ac98, 0xf8d8c0, 0xfff4e4}};
    if (r.omen == Omen::Embers) return {{0x2c201c, 0x8c6c54, 0xd4b490, 0xf4dcb8, 0xfff8e8}};
    return {{0x6c4c30, 0xa88454, 0xdcbc84, 0xf4dcac, 0xfff4d4}};
}

// Colours each pixel in layers: land, dark bank, water, dark verge, paving, mist. Paving follows
// water, so the road crosses the river unbroken. The distance field must be as large as the
// canvas, since it is read at the same x and y.
void PaintLand(Image& canvas, const Region& r, const Field& toPath) {
    const Ramp water = StreamOf(r), earth = PavingOf(r);
    const Ramp& land = r.ground.soil == Soil::Water ? r.plants : r.ground.ramp;
    // Both values depend on the row alone, so they are worked out once per row instead of once per
    // pixel.
    std::vector<float> middle, half;  // of the river, row by row
    for (int y = 0; y < canvas.h; y++) {
        middle.push_back(RiverAt(r, canvas.w, canvas.h, y));
        half.push_back(canvas.w * 0.036f * (1 + 0.4f * Noise(y * 0.01f, 3, 5)));
    }
    EachPixel(canvas.w, canvas.h, [&](int x, int y) {
        float patch = Fbm(x * 0.005f, y * 0.008f, 5, r.seed), blade = Noise(x * 0.3f, y * 0.16f, r.seed + 1);
        Rgba c = land.At(0.52f + 0.36f * patch + 0.05f * blade);
        // Distance from the river's centre in half widths: 1 is the shore. The same wobble also
        // frays the road's edge below.
        float wobble = Fbm(x * 0.02f, y * 0.02f, 4, 9), off = std::fabs(x - middle[y] + 26 * wobble) / half[y];
        c = Lerp(c, land.At(0.1f), 0.6f * Smooth(1.5f, 1.1f, off));
        if (off < 1.12f) {
            float ripple = Smooth(0.5f, 0.8f, Noise(x * 0.03f, y * 0.14f, 6));
            Rgba wet = Lerp(water.At(0.4f + 0.3f * off * off + 0.35f * ripple), Rgb(r.mist), 0.25f);
            c = Lerp(c, wet, Smooth(1.12f, 1.04f, off));
        }
        float way = toPath.At(x, y) + 7 * wobble;
        // The verge darkens from 26 pixels inwards, and paving sets in at 18 and is full at 15, so
        // a dark rim remains around the road.
        c = Lerp(c, land.At(0.12f), 0.55f * Smooth(26, 17, way));
        if (way < 18) {
            Cells stone = CellsAt(x * 0.045f, y * 0.06f, 7);
            // Joints stay dark where a cell's edge value is small. One id in four, those with both
            // low bits clear, gets no slab at all and shows as bare earth.
            float slab = Smooth(0.06f, 0.14f, stone.edge) * ((stone.id & 3) ? 1 : 0);
            c = Lerp(c, earth.At(0.42f + 0.3f * slab + 0.06f * blade - 0.012f * way), Smooth(18, 15, way));
        }
        canvas.At(x, y) = Lerp(c, Rgb(r.mist), 0.3f * Smooth(0.5f, 0, y / float(canvas.h)));
    });
}

// A patch of wood with its own shade.
void PaintWood(Image& canvas, Vec at, const Region& r, Random& rnd) {
    Dab leaf = r.grove == Grove::Blossom ? Dab::Blossom : Dab::Leaves;
    CastShadow(canvas, {at.x + 8, at.y + 12}, 46, 17, 0.5f);
    for (int i = 0; i < 5; i++) {
        // The five clumps form a dome: u runs from -1 to 1, and rise goes 0.4, 0.85, 1, 0.85, 0.4.
        float u = i * 0.5f - 1, rise = 1 - u * u * 0.6f;
        PaintClump(canvas, {at.x + u * 27, at.y - 11 * rise + rnd.Range(-4, 4)}, 17, 13 * rise + 3,
                   {leaf, r.tree.leaves, 13, 0.9f, 3}, rnd);
    }
}

// One small mountain group on its own ground, melting into mist at the foot.
void PaintMount(Image& canvas, Vec foot, float size, const Region& r, uint32_t seed) {
    // A generator of its own means the caller's sequence moves on by the one draw that made the
    // seed, however many this mountain uses.
    Random rnd(seed);
    int w = int(size * 1.7f), h = int(size * 1.25f);
    std::vector<Peak> peaks;
    for (int i = 0; i < 3; i++) {
        float u = 0.5f + (i - 1) * 0.24f + rnd.Range(-0.05f, 0.05f);
        peaks.push_back({w * u, h * (i == 1 ? 0.08f : rnd.Range(0.28f, 0.5f)), size * rnd.Range(0.15f, 0.22f),
                         r.peaks.steep, 0, i == 1 ? 0.0f : 20.0f});
    }
    Rocks rocks = PaintRocks(w, h, peaks, {r.stone, r.plants, r.peaks.cover, size * 0.16f, 2, 1, seed},
                             {Rgb(r.mist), h * 0.62f, h * 1.05f, 0});
    PlantLedges(rocks.paint, rocks.height, r, size * 0.045f, 26, 0, seed + 1);
    // Scales all channels down towards the lower edge, with noise to break the line. The foot sits
    // at 0.85 of the height, inside this fade, so the rock has no hard base.
    for (int y = 0; y < h; y++)
        for (int x = 0; x < w; x++)
            rocks.paint.At(x, y) =
                rocks.paint.At(x, y) * Smooth(1, 0.74f, y / float(h) + 0.1f * Fbm(x * 0.03f, y * 0.03f, 3, seed));
    Blit(canvas, rocks.paint, int(foot.x - w / 2), int(foot.y - h * 0.85f));
}

// Landmarks where the road leaves room for them, the largest near its end.
void PlaceLandmarks(Image& canvas, const Region& r, const std::vector<Vec>& stops, const Field& toPath) {
    std::vector<Vec> taken;
    // Twenty stops give landmarks at 2, 6, 10, 14 and 18; only 18 has no successor four stops on
    // and gets size 200.
    for (size_t i = 2; i < stops.size(); i += 4) {
        Image house = PaintLandmark(r, i + 4 >= stops.size() ? 200 : 140);
        float half = house.w * 0.5f, room = 0;
        Vec best{};
        // Tries 24 spots on a flattened ring around the stop, 15 degrees apart, and keeps the one
        // whose tightest clearance is widest. The clamp needs a canvas at least as wide as the
        // house.
        for (int k = 0; k < 24; k++) {
            float a = k * Pi / 12, far = half + 60;
            Vec at{std::clamp(stops[i].x + far * std::cos(a), half, canvas.w - half),
                   stops[i].y + far * std::sin(a) * 0.8f};
            float top = at.y - house.h, free = 1e9f;
            // Probes the house from foot to top. Higher probes earn a bonus, so a roof may come
            // nearer to the road than the foot may.
            for (float up : {0.0f, 0.35f, 0.7f, 1.0f})
                free = std::min(free, toPath.Clamped(int(at.x), int(at.y - up * house.h)) + up * half * 0.6f);
            free = std::min(free, std::fabs(at.x - RiverAt(r, canvas.w, canvas.h, at.y)) - half * 0.4f);
            for (Vec other : taken) free = std::min(free, Length(at, other) - half);
            if (free > room && top > canvas.h * 0.06f) room = free, best = at;
        }
        // A house 200 wide needs a clearance of 64, otherwise this stop goes without. This also
        // catches the case where no spot was accepted and best was never set.
        if (room < house.w * 0.32f) continue;
        taken.push_back(best);
        CastShadow(canvas, {best.x + 10, best.y}, house.w * 0.55f, 22, 0.6f);
        Blit(canvas, house, int(best.x - half), int(best.y - house.h));
    }
}

}  // namespace

Image PaintMap(const Region& r, int w, int h, int stages) {
    Image canvas(w, h);
    // A copy, because the shared layout road must keep its own units when the points are scaled
    // below.
    std::vector<Vec> road = RoadOf(r);
    for (Vec& p : road) p = {p.x * w / LayoutW, p.y * h / LayoutH};
    std::vector<Vec> places = StopsAlong(road, stages), path = CurveThrough(road, 200);
    const Field toPath = PathDistance(w, h, path);
    PaintLand(canvas, r, toPath);
    const Ramp round = r.omen == Omen::None ? r.stone : PavingOf(r);
    for (const Vec& p : places) {  // a paved round for every stage
        CastShadow(canvas, {p.x, p.y + 8}, 50, 24, 0.5f);
        LayDab(canvas, Dab::Pebble, {p.x, p.y + 7}, 90, 0, round.At(0.1f), round.At(0.35f));
        LayDab(canvas, Dab::Pebble, p, 88, 0, round.At(0.45f), round.At(0.85f));
        LayDab(canvas, Dab::Pebble, p, 68, 0, round.At(0.6f), round.At(1));
    }
    // One sequence serves all placing, and the branches below use different numbers of draws.
    // Changing a threshold or adding a draw therefore moves everything placed after it.
    Random rnd(r.seed + 60);
    for (int row = 0; row < 84; row++)  // from far to near, so that nearer things cover farther ones
        for (int i = 0; i < 5; i++) {
            Vec at{rnd.Unit() * w, h * (0.05f + row / 84.0f) + rnd.Range(-12, 12)};
            float room = std::min(toPath.Clamped(int(at.x), int(at.y)), toPath.Clamped(int(at.x), int(at.y - 90)));
            float wet = std::fabs(at.x - RiverAt(r, w, h, at.y)),
                  wild = Fbm(at.x * 0.004f, at.y * 0.004f, 2, r.seed + 61);
            float size = rnd.Range(150, 240), wide = room;  // mountains must not hide the road beside or behind them
            for (float side : {-0.55f, 0.55f})
                for (float up : {0.0f, 0.5f})
                    wide = std::min(wide, toPath.Clamped(int(at.x + side * size), int(at.y - up * size)));
            // The first two tries of a row may become mountains and, failing that, woods; the next
            // two only woods; the last only a single tree.
            if (wide > 44 && wet > 105 && wild > 0.02f && i < 2)
                PaintMount(canvas, at, size, r, uint32_t(rnd.Range(1, 9999)));
            else if (room > 50 && wet > 80 && wild < 0.3f && r.grove != Grove::Bare && i < 4)
                PaintWood(canvas, at, r, rnd);
            else if (room > 58 && wet > 60 && i == 4)
                PaintTree(canvas, at, rnd.Range(74, 110), r, 0, rnd);
        }
    PlaceLandmarks(canvas, r, places, toPath);
    // Clouds get a layer of their own so that they can be thinned over the road without touching
    // the land beneath.
    Image drift(w, h);  // clouds part over the road
    for (float side : {-0.12f, 0.78f})
        for (int i = 0; i < 4; i++)
            PaintClouds(drift, {h * (0.1f + 0.27f * i + rnd.Range(0, 0.08f)), 90, side * w, (side + 0.34f) * w, r.cloud,
                                r.seed + 70 + i, 0.9f});
    PaintClouds(drift, {h * 0.045f, 120, -60, w + 60.0f, r.cloud, r.seed + 80, 1});
    PaintClouds(drift, {h * 1.025f, 110, -60, w + 60.0f, r.cloud, r.seed + 81, 1});
    // No cloud within 40 pixels of the road's middle, full cloud from 92. These are fixed pixels
    // and do not scale with the canvas.
    EachPixel(w, h, [&](int x, int y) { drift.At(x, y) *= Smooth(40, 92, toPath.At(x, y)); });
    Blit(canvas, drift);
    return canvas;
}

}  // namespace Veltrane::Scenery
