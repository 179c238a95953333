/*
 * Composes the picture behind a battle by painting one canvas from back to front. PaintBattlefield
 * restyles a copy of the region and hands it to one step after another; each step paints over what
 * the earlier ones left, so the order of calls is the order of depth. The steps share nothing but
 * the canvas and the region, and take their random numbers from the region's seed plus various
 * offsets. Three last passes set the light of the whole.
 */
#include "Battlefield.h"

#include "Backdrop.h"

namespace Veltrane::Scenery {

using namespace Battlefield;

namespace {

bool Dry(const Region& r) {
    return r.way.flood == Flood::None;
}

// Water counts as green too, so that the rocks in a flood get bushes. Whoever needs a meadow must
// ask Dry as well, as PaintForeground does before PlantThicket.
bool Green(const Region& r) {
    return r.ground.soil == Soil::Turf || r.ground.soil == Soil::Water;
}

bool Forest(const Region& r) {
    return r.grove == Grove::Leafy || r.grove == Grove::Maple;
}

Clump Bushes(const Region& r, float dabSize, float fade) {
    return {Dab::Leaves, r.plants, dabSize, 0.9f, 3, fade, Rgb(r.mist)};
}

float TreeHeight(const Region& r) {
    return r.grove == Grove::Bamboo ? 900 : Forest(r) ? 560 : 380;
}

// Pale trees along the horizon, lower towards the edges.
void PlantFarWood(Image& canvas, const Region& r) {
    if (r.way.flood == Flood::Clouds) return;
    Random rnd(r.seed + 6);
    // Neither count shares a factor with 7, so i * 7 % count gives each tree a slot of its own,
    // out of order: with 9 the slots run 0, 7, 5, 3, 1, 8, 6, 4, 2. A multiple of 7 would heap the
    // trees into a few slots.
    int count = Green(r) && r.grove != Grove::Bare ? 22 : 9;
    for (int i = 0; i < count; i++) {
        float u = Lerp(0.14f, 0.86f, (i * 7 % count + rnd.Unit()) / count);
        float height = std::min(TreeHeight(r), 640.0f) * 0.4f * std::sin(Pi * u) * rnd.Range(0.7f, 1.1f);
        PaintTree(canvas, {u * Width, Horizon + 4}, height, r, Lerp(0.72f, 0.52f, float(i) / count), rnd);
    }
    for (int x = 0; x <= Width && Green(r); x += 24)
        PaintClump(canvas, {float(x), Horizon - 2}, 40, rnd.Range(10, 22), Bushes(r, 14, 0.6f), rnd);
}

// Ground for what stands in a flood: low rocks, or a cloud.
void PaintIslet(Image& canvas, Vec at, float half, const Region& r, uint32_t seed) {
    if (r.way.flood == Flood::Clouds)
        return PaintClouds(canvas, {at.y + 26, 70, at.x - half, at.x + half, r.cloud, seed});
    Random rnd(seed);
    for (float x = -half; x <= half; x += 13) {
        // Stones shrink from 1.1 times their size in the middle to 0.6 at both ends, so the islet
        // tapers off. half must be above zero.
        float size = rnd.Range(36, 70) * (1.1f - 0.5f * std::fabs(x) / half);
        Vec stone{at.x + x, at.y + rnd.Range(-4, 8)};
        CastShadow(canvas, {stone.x, stone.y + size * 0.3f}, size * 0.7f, size * 0.2f, 0.2f);
        LayDab(canvas, Dab::Pebble, stone, size, 0, Lerp(r.stone.At(0.1f), Rgb(r.mist), 0.25f),
               Lerp(r.stone.At(0.7f), Rgb(r.mist), 0.25f));
    }
}

// Beds the foot of a group of trees or of a building.
void PaintFooting(Image& canvas, Vec at, float half, const Region& r, uint32_t seed) {
    // Dry turf needs no islet, but dry sand gets the rocks too. On a green flood both are painted,
    // rocks first, so that the bushes grow on top of them.
    if (!Dry(r) || !Green(r)) PaintIslet(canvas, at, half, r, seed);
    Random rnd(seed);
    for (float x = -half; x <= half && Green(r); x += 30)
        PaintClump(canvas, {at.x + x, at.y - 10 + rnd.Range(-4, 6)}, 34, rnd.Range(12, 24), Bushes(r, 20, 0.25f), rnd);
}

void RaiseLandmark(Image& canvas, const Region& r) {
    Region upright = r;  // a leaning house would meet its mirror image as a roof of cards
    if (r.landmark == Landmark::Ruins) upright.landmark = Landmark::Pagoda;
    bool tall = r.landmark == Landmark::Sword || r.landmark == Landmark::IceSword || r.house.tiers > 3;
    Image house = PaintLandmark(upright, tall ? 370 : 440);
    constexpr int foot = Horizon + 52;
    for (int y = 0; y < house.h; y++)
        for (int x = 0; x < house.w; x++) {
            Rgba& p = house.At(x, y);
            // Colours carry their alpha multiplied in, so the mist is scaled by p[3]: a clear
            // pixel stays clear instead of becoming part of a misty box around the house. The haze
            // grows from 0.14 at the top to 0.36 at the foot.
            p = Lerp(p, Rgb(r.mist) * p[3], 0.14f + 0.22f * Smooth(house.h - 200, house.h, y));
        }
    // Centred on the right edge, only the left half of the house lands on the canvas, and the
    // mirror image supplies the rest. The footing comes afterwards to cover the line where house
    // and ground meet.
    Blit(canvas, house, Width - house.w / 2, foot - house.h);
    PaintFooting(canvas, {Width, foot}, house.w * 0.55f + 20, r, r.seed + 16);
}

// The tree that is the whole forest: twisted stems, and a roof of leaves hung with vines.
void PlantGiant(Image& canvas, Vec foot, const Region& r, Random& rnd) {
    // The outer stems come first and the nearly straight middle one last, so it lies on top. The
    // others change sides on their way up: side 1 goes from 115 right of the foot to 380 left of
    // it, which makes them cross.
    for (float side : {-1.0f, 1.0f, -0.5f, 0.55f, 0.0f}) {
        std::vector<Vec> stem{{foot.x + side * 115, foot.y - 42},
                              {foot.x + side * 56, foot.y - 150},
                              {foot.x - side * 26 + 14, foot.y - 380},
                              {foot.x - side * 110, foot.y - 620},
                              {foot.x - side * 380, foot.y - 800}};
        PaintLimb(canvas, CurveThrough(stem, 24), 38, 18, r.tree.bark, 0.1f + 0.14f * std::fabs(side), Rgb(r.mist));
    }
    for (int i = 0; i < 14; i++) {
        float x = rnd.Range(130, Width - 130), end = rnd.Range(480, 720);
        PaintLimb(canvas, CurveThrough({{x, 300}, {x + 8, end - 140}, {x - 3, end}}), 3, 1.2f, r.plants);
        for (float y = 340; y < end; y += rnd.Range(24, 50))
            LayDab(canvas, Dab::Bamboo, {x + 4, y}, 44, 0, r.plants.At(0.3f), r.plants.At(0.7f));
    }
    // The roof follows stems and vines, to cover their upper ends. Its rows go upwards from 360,
    // and each hangs 90 pixels higher at the edges than in the middle, which makes an arch.
    for (float row = 360; row > -100; row -= 85)
        for (float x = 0; x < Width + 100; x += rnd.Range(120, 190)) {
            Clump leaves{Dab::Leaves, r.tree.leaves, 58, 1, 3, 0.5f * Smooth(380, 100, row), Rgb(r.plants.tone[0])};
            PaintClump(canvas, {x, row - 90 * std::fabs(x / Width * 2 - 1) + rnd.Range(-24, 24)}, 135, 66, leaves, rnd);
        }
}

void PlantGrove(Image& canvas, const Region& r) {
    Random rnd(r.seed + 17);
    // The seed's parity picks the side, and PaintDistance sets its near mountains on the other
    // one: an odd seed puts the grove at 640 and the mountains at 500, an even one at 400 and 600.
    float x = r.seed % 2 ? 640 : 400;
    constexpr float foot = Horizon + 66;
    if (Dry(r)) CastShadow(canvas, {x, foot + 12}, 240, 30, 0.25f);
    PaintTree(canvas, {x - 105, foot - 12}, TreeHeight(r) * 0.68f, r, 0.36f, rnd);
    PaintTree(canvas, {x + 110, foot - 8}, TreeHeight(r) * 0.56f, r, 0.3f, rnd);
    if (Forest(r))
        PlantGiant(canvas, {x, foot}, r, rnd);
    else
        PaintTree(canvas, {x, foot}, TreeHeight(r), r, 0.04f, rnd);
    PaintFooting(canvas, {x, foot}, 150, r, r.seed + 18);
}

// Lanterns, graves, bones, or a field of swords, between two rows; they keep clear of the edges.
void StandProps(Image& canvas, float top, float bottom, const Region& r, uint32_t seed) {
    if (r.props[0] == Sculpture::None || r.way.flood == Flood::Clouds) return;
    const Image shapes[] = {PaintProp(r.props[0], r), PaintProp(r.props[1], r)};
    bool swords = r.props[0] == Sculpture::Sword;
    Random rnd(seed);
    // As in PlantFarWood, no count may be a multiple of 7, or props would share a column. With 4
    // the columns run 0, 3, 2, 1.
    int count = swords ? 16 : r.props[0] == Sculpture::Lantern ? 2 : 4;
    for (int i = 0; i < count; i++) {
        const Image& shape = shapes[i % 3 == 2];
        float y = Lerp(top, bottom, (i + 0.5f) / count);
        Vec foot{Width * Lerp(0.1f, 0.9f, (i * 7 % count + rnd.Range(0.2f, 0.8f)) / count), y};
        // Size grows quickly down to the way and slowly after it: before chance comes in, about
        // 0.52 at WayTop and 0.59 at row 1760. Rows descend with i, so nearer props cover further
        // ones.
        float size = (0.14f + 0.36f * Smooth(Horizon - 40, WayTop, y) + (y - Horizon) / 9000) * rnd.Range(0.75f, 1);
        Image small = Resized(shape, int(shape.w * size), int(shape.h * size));
        float fade = 0.5f * Smooth(WayTop + 40, Horizon, y), lean = rnd.Range(-1, 1) * (swords ? 0.3f : 0.05f);
        CastShadow(canvas, foot, small.w * 0.7f, small.w * 0.16f, 0.45f);
        StandInto(canvas, small, foot, 1, lean, r.omen == Omen::None ? fade : fade + 0.25f, Rgb(r.mist));
        Bury(canvas, foot, small.w, seed + i);
    }
}

// Tufts and pebbles along both sides of a way on dry land.
void PlantVerges(Image& canvas, const Region& r) {
    Random rnd(r.seed + 20);
    for (auto [row, size] : {std::pair{WayTop - 6.0f, 44.0f}, {WayBottom + 18.0f, 84.0f}}) {
        for (int i = 0; i < 14; i++) {
            Vec at{rnd.Range(60, Width - 60), row + rnd.Range(-0.1f, 0.25f) * size};
            float wide = size * rnd.Range(0.2f, 0.55f);
            CastShadow(canvas, {at.x, at.y + wide * 0.2f}, wide * 0.75f, wide * 0.25f, 0.4f);
            LayDab(canvas, Dab::Pebble, at, wide, 0, r.way.stone.At(0.15f), r.way.stone.At(0.8f));
        }
        for (int i = 0; i < 150 * r.ground.tuftCount; i++) {
            Vec at{rnd.Range(0, Width), row + rnd.Range(-0.1f, 0.3f) * size};
            float tone = rnd.Range(0.25f, 0.5f);
            LayDab(canvas, Dab::Grass, at, size * rnd.Range(0.6f, 1.3f), rnd.Range(-0.25f, 0.25f),
                   r.ground.tufts.At(tone), r.ground.tufts.At(tone + 0.35f));
        }
    }
}

// Rafts of lily pads on the water before the way.
void FloatLilies(Image& canvas, const Region& r) {
    constexpr Ramp bloom{{0x9c3c6c, 0xdc6c94, 0xf8a4b8, 0xffdcdc, 0xffffff}};
    constexpr int count = 130;
    Random rnd(r.seed + 21);
    for (int i = 0; i < count; i++) {
        // The power crowds the pads into the far rows, where they are small: the first half ends
        // near row 1628, though the middle would be 1674. Rows descend with i, so nearer pads
        // overlap further ones.
        Vec at{rnd.Range(90, Width - 90), Lerp(WayBottom + 92, Height, std::pow(float(i) / count, 1.3f))};
        if (Noise(at.x * 0.007f, at.y * 0.008f, r.seed) < -0.05f) continue;
        float size = (at.y - Horizon) * rnd.Range(0.14f, 0.24f), tone = rnd.Range(0.2f, 0.45f);
        CastShadow(canvas, {at.x, at.y + size * 0.06f}, size * 0.55f, size * 0.2f, 0.4f);
        LayDab(canvas, Dab::Pad, at, size, 0, r.ground.tufts.At(tone), r.ground.tufts.At(tone + 0.4f));
        if (rnd.Unit() < 0.28f)
            LayDab(canvas, Dab::Lotus, {at.x, at.y - size * 0.2f}, size * 0.7f, 0, bloom.At(0.25f), bloom.At(0.9f));
    }
}

// A mossy boulder, sunk into the grass.
void LayBoulder(Image& canvas, Vec foot, float size, const Region& r, uint32_t seed) {
    int w = int(size * 2.4f), h = int(size * 1.3f);
    std::vector<Peak> lumps{{w * 0.44f, 12, size * 0.7f, 0.45f, 0, 0, 1.5f},
                            {w * 0.68f, h * 0.5f, size * 0.45f, 0.45f, 0, 30, 1.3f}};
    // The place of the mist is taken by a dark plant green, from 0.8 of the height down, so that
    // the boulder's foot melts into the grass.
    Rocks rock = PaintRocks(w, h, lumps, {r.stone, r.plants, 0.3f, size * 0.3f, 1, 1, seed},
                            {r.plants.At(0.1f), h * 0.8f, float(h)});
    Blit(canvas, rock.paint, int(foot.x) - w / 2, int(foot.y) - h);
}

// Boulders among bushes and flowers, down to where the tallest screens end.
void PlantThicket(Image& canvas, const Region& r) {
    constexpr Vec places[] = {{270, 1490}, {790, 1560}, {380, 1730}, {760, 1900}};
    Random rnd(r.seed + 8);
    for (Vec at : places) {
        // Size follows the distance below the horizon, about 92 at row 1490 and 166 at row 1900.
        // side points to the picture's middle, which keeps the bushes away from the seam.
        float size = (at.y - Horizon) / 5.5f, side = at.x < 500 ? 1 : -1;
        CastShadow(canvas, {at.x, at.y - 0.18f * size}, 2 * size, 0.45f * size, 0.4f);
        Clump bush = Bushes(r, 0.45f * size, 0);
        bush.density = 2;
        PaintClump(canvas, {at.x + side * 0.7f * size, at.y - 0.45f * size}, 0.9f * size, 0.55f * size, bush, rnd);
        LayBoulder(canvas, at, size, r, r.seed + int(at.y));
        for (int i = 0; i < 26; i++)
            LayDab(canvas, Dab::Grass, {at.x + rnd.Range(-1.2f, 1.2f) * size, at.y + (i / 130.0f - 0.12f) * size},
                   size * rnd.Range(0.6f, 1), rnd.Range(-0.3f, 0.3f), r.ground.tufts.At(0.3f),
                   r.ground.tufts.At(0.72f));
        for (int i = 0; i < 16; i++)
            LayDab(canvas, Dab::Blossom, {at.x + rnd.Range(-1.6f, 1.6f) * size, at.y + rnd.Range(-0.25f, 0.4f) * size},
                   size * rnd.Range(0.12f, 0.22f), rnd.Range(0, 3), Rgb(r.glow), Rgb(0xffffff));
    }
}

void PaintForeground(Image& canvas, const Region& r) {
    if (Dry(r)) PlantVerges(canvas, r);
    if (r.way.flood == Flood::Water) FloatLilies(canvas, r);
    // Lanterns stand only behind the way, where PaintBattlefield has already put them; other props
    // get this second, nearer row.
    if (r.props[0] != Sculpture::Lantern && Dry(r)) StandProps(canvas, 1480, 1760, r, r.seed + 25);
    if (Dry(r) && Green(r) && r.grove != Grove::Bare) PlantThicket(canvas, r);
    for (int i = 0; i < 5 && r.way.flood == Flood::Clouds; i++)
        PaintClouds(canvas, {1510.0f + 120 * i, 170.0f + 30 * i, -100, Width + 100, r.cloud, r.seed + 90 + i, 0.95f});
}

// Beams fan out from the sun, through the gap between the mountains.
void Beams(Image& canvas, const Region& r) {
    if (r.sky.sunSize <= 0) return;
    EachPixel(Width, WayBottom, [&](int x, int y) {
        float down = y - SunRow, far = Hypotenuse(x, down);
        if (far < 100 || far > 780) return;
        // The angle is 0 straight below the sun. Noise read along the angle alone keeps its value
        // down a whole ray, and that makes the beams. They are gone by 1.4, shortly before the
        // level.
        float turn = std::atan2(float(x), down);
        float beam = Smooth(-0.3f, 0.8f, Noise(turn * 7, 3, r.seed) + 0.4f * Noise(turn * 17, 5, r.seed + 1));
        float strength = 0.2f * beam * Smooth(1.4f, 0.8f, turn) * Smooth(100, 300, far) * Smooth(780, 300, far);
        canvas.At(x, y) = Screen(canvas.At(x, y), Rgb(r.sky.sun) * strength);
    });
}

// Light rests on the way; what is nearer sinks into shade.
void Shade(Image& canvas, const Region& r) {
    Rgba shade = Lerp(Rgb(r.stone.tone[0]), Rgb(0xffffff), 0.3f);
    EachPixel(Width, Height, [&](int x, int y) {
        Rgba& p = canvas.At(x, y);
        p = Lerp(p, p * shade, 0.4f * Smooth(WayBottom - 50, 1540, y) + 0.4f * Smooth(1450, Height, y));
    });
}

// Bright lands are deepened where the fight is, so that pale figures, numbers and light stand out before them.
void Deepen(Image& canvas) {
    EachPixel(Width, Height, [&](int x, int y) {
        Rgba& p = canvas.At(x, y);
        float bright = Smooth(0.3f, 0.9f, 0.3f * p[0] + 0.55f * p[1] + 0.15f * p[2]), fight = Smooth(520, 1000, y);
        // Squaring darkens, and the uneven factors cool the result. Below row 1000 a grey of 0.9
        // has the weight 0.48: its red is drawn towards 0.65 and ends near 0.78. Dark pixels stay
        // as they are.
        p = Lerp(p, p * p * Rgba{0.8f, 0.83f, 0.88f, 1}, bright * (0.15f + 0.33f * fight));
    });
}

// A fight needs more contrast than a view: under a blood moon the mist glows and the land is dark before it, and no
// mist is so white that a sword's light is lost in it.
Region Staged(Region r) {
    if (r.way.flood == Flood::Clouds) r.mist = 0xc8d0f0;
    // The omen comes second, so its red mist also replaces the pale one of a land of clouds.
    if (r.omen == Omen::None) return r;
    r.mist = 0xa8384c;
    if (r.ground.soil == Soil::Turf)
        r.ground.ramp = r.ground.tufts = {{0x0c0818, 0x20142c, 0x402444, 0x7c3850, 0xd87868}};
    return r;
}

}  // namespace

Image PaintBattlefield(const Region& region) {
    const Region r = Staged(region);
    Image canvas(Width, Height);
    PaintDistance(canvas, r);
    PlantFarWood(canvas, r);
    // Water mirrors the canvas as it is now: sky, mountains and far trees show in it, while the
    // landmark and the grove, painted later, do not.
    PaintLand(canvas, r);
    RaiseLandmark(canvas, r);
    PlantGrove(canvas, r);
    StandProps(canvas, Horizon + 50, WayTop - 14, r, r.seed + 5);
    PaintWay(canvas, r);
    PaintForeground(canvas, r);
    // Deepening comes before the beams, or it would take away part of the light they add.
    Deepen(canvas);
    Beams(canvas, r);
    Shade(canvas, r);
    return canvas;
}

}  // namespace Veltrane::Scenery
