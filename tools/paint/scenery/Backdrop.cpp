/*
 * Builds a region's landscape by painting from far to near on one canvas: sky, mountains, shore,
 * landmark, ground, props, light, foreground and drifting air. Mountains, sunbeams and the
 * landmark come as transparent pictures that are laid on; the other parts paint straight into the
 * canvas, and some read what is already there, so their order matters beyond mere overlap. Most
 * parts draw their chance from the region's seed plus an offset of their own, so a region looks
 * the same each time and a change in one part does not reshuffle the others. The same parts serve
 * the cloud sea, which leaves out shore, landmark and ground.
 */
#include "Backdrop.h"

#include <tuple>

#include "Vector.h"

namespace Veltrane::Scenery {

// Works on a copy of the region's plant, so that fade and haze hold for this one tree. The
// caller's rnd moves on by an amount that depends on the grove, which shifts what the caller draws
// afterwards.
void PaintTree(Image& canvas, Vec foot, float height, const Region& r, float fade, Random& rnd) {
    Plant look = r.tree;
    look.fade = fade;
    look.haze = Rgb(r.mist);
    switch (r.grove) {
        case Grove::Pine:
            PaintPine(canvas, foot, height, look, rnd);
            break;
        case Grove::Blossom:
            PaintCrownTree(canvas, foot, height, Dab::Blossom, look, rnd);
            break;
        case Grove::Leafy:
            PaintCrownTree(canvas, foot, height, Dab::Leaves, look, rnd);
            break;
        case Grove::Maple:
            PaintCrownTree(canvas, foot, height, Dab::Maple, look, rnd);
            break;
        case Grove::Bare:
            PaintBareTree(canvas, foot, height, look, rnd);
            break;
        case Grove::Palm:
            PaintPalm(canvas, foot, height, look, rnd);
            break;
        case Grove::Bamboo:  // never one alone
            // The outer stems come first and the middle one last, in front. At height 200 they
            // spread from 26 pixels left to 24 right, and 1.6 is the least thickness, for small
            // groves.
            for (float u : {-0.13f, 0.12f, -0.05f, 0.05f, 0.0f})
                PaintBamboo(canvas, {foot.x + u * height, foot.y + rnd.Range(-0.03f, 0.01f) * height},
                            height * rnd.Range(0.7f, 1), std::max(1.6f, height * 0.012f), look, rnd);
            break;
    }
}

// Throws random points at the rock and plants where its relief steps out. The field z must match
// the canvas in size, since both are read at the same point.
void PlantLedges(Image& canvas, const Field& z, const Region& r, float size, int count, float fade, uint32_t seed) {
    if (r.peaks.cover <= 0) return;
    Random rnd(seed);
    Clump bush{Dab::Leaves, r.plants, size * 0.8f, 0.7f, 3, fade, Rgb(r.mist)};
    // Rock with few ledges would keep this loop busy forever, so it gives up after 60 tries for
    // each bush wanted and may plant fewer than count.
    for (int tries = 0, done = 0; tries < count * 60 && done < count; tries++) {
        // Starting at 8 keeps the look 6 pixels up inside the field.
        int x = rnd.Pick(z.w), y = 8 + rnd.Pick(z.h - 8);
        float here = z.At(x, y), above = z.At(x, y - 6);
        // A ledge is a rise of at least 7 in relief against the point 6 pixels higher. The opacity
        // test keeps bushes off the empty air and the soft rim of the rock.
        if (here <= 0 || canvas.At(x, y)[3] < 0.9f || here - above < 7) continue;  // ledges jut out below
        PaintClump(canvas, {float(x), float(y)}, size * rnd.Range(0.7f, 1.5f), size * rnd.Range(0.35f, 0.6f), bush,
                   rnd);
        done++;
    }
}

// The stream widens on its way down from 0.7 to 1.5 times width, as half is measured to each side.
void PaintWaterfall(Image& canvas, float x, float top, float bottom, float width, Rgba light, uint32_t seed) {
    for (int py = std::max(0, int(top)); py < std::min(canvas.h, int(bottom)); py++) {
        float t = (py - top) / (bottom - top), half = width * (0.35f + 0.4f * t);
        for (int px = std::max(0, int(x - half)); px < std::min(canvas.w, int(x + half)); px++) {
            float u = (px - x) / half;
            // The noise runs about 18 times faster across than down, which draws it out into long
            // falling threads.
            float thread = Fbm(px * 0.22f, py * 0.012f, 3, seed);
            float cover = Smooth(1, 0.55f, std::fabs(u) + 0.3f * thread) * Smooth(0, 0.04f, t) * Smooth(1, 0.7f, t);
            Rgba& below = canvas.At(px, py);
            // Scaled by the opacity below, so water shows on painted rock and not on empty parts
            // of a layer. The rock must therefore be on the canvas first.
            below = Over(light * (cover * Clamp01(0.78f + 0.5f * thread)) * below[3], below);
        }
    }
}

// Walks over the canvas and turns each pixel back into the picture, which leaves no gaps at any
// scale above 0. The point at half the picture's width and 0.95 of its height lands on foot; a
// positive lean tips the top to the right.
void StandInto(Image& canvas, const Image& img, Vec foot, float scale, float lean, float fade, Rgba haze) {
    float c = std::cos(lean) / scale, s = std::sin(lean) / scale, reach = (float(img.h) + img.w) * scale;
    // Stops 2 pixels below the foot, so the lowest part of the picture is cut off there.
    for (int y = std::max(0, int(foot.y - reach)); y < std::min<int>(canvas.h, int(foot.y + 2)); y++)
        for (int x = std::max(0, int(foot.x - reach)); x < std::min<int>(canvas.w, int(foot.x + reach)); x++) {
            float dx = x - foot.x, dy = y - foot.y;
            float u = dx * c + dy * s + img.w / 2.0f, v = -dx * s + dy * c + img.h * 0.95f;
            if (u < 0 || v < 0 || u >= img.w - 1 || v >= img.h - 1) continue;
            Rgba p = Sample(img, u, v);
            // The haze is multiplied by the picture's own opacity; otherwise it would fill the
            // clear parts around the shape.
            canvas.At(x, y) = Over(Lerp(p, haze * p[3], fade), canvas.At(x, y));
        }
}

Image PaintProp(Sculpture kind, const Region& r) {
    if (kind != Sculpture::Rocks) return PaintSculpture(kind, kind == Sculpture::Sword ? 100 : 220, {r.stone, r.glow});
    std::vector<Peak> peaks;
    for (auto [x, top] : {std::pair{0.14f, 0.5f}, {0.3f, 0.22f}, {0.5f, 0.02f}, {0.7f, 0.34f}, {0.88f, 0.6f}})
        peaks.push_back({x * 240, top * 220, 34, 0.85f, 0, x * 20, 4});
    // The mist is set to begin at 500, far below this picture of 220, so the rocks stay clear of
    // it. Distance haze is added later by StandInto.
    return PaintRocks(240, 220, peaks, {r.stone, r.plants, r.peaks.cover, 26, 2, 1, r.seed + 20},
                      {Rgb(r.mist), 500, 600, 0})
        .paint;
}

// Copies ground from lower down over the foot, with a ragged upper edge. For a width of 100 it
// fetches from 23 pixels below, and the ground starts about 4 pixels above the foot in the middle,
// before the noise.
void Bury(Image& canvas, Vec foot, float width, uint32_t seed) {
    int down = int(width * 0.22f) + 1;
    // Must go from top to bottom: the lowest rows written here are also read as a source, and they
    // are read before they are overwritten.
    for (int y = std::max(0, int(foot.y - width * 0.2f)); y < std::min<int>(canvas.h, int(foot.y + width * 0.1f)); y++)
        for (int x = std::max(0, int(foot.x - width * 0.8f)); x < std::min<int>(canvas.w, int(foot.x + width * 0.8f));
             x++) {
            float u = (x - foot.x) / (width * 0.8f), v = (y - foot.y) / width;
            float heap = v + 0.1f - 0.06f * (1 - u * u) + 0.06f * Fbm(x * 7 / width, 3, 3, seed);
            float cover = Smooth(0, 0.035f, heap) * Smooth(1, 0.6f, std::fabs(u)) * Smooth(0.1f, 0.04f, v);
            canvas.At(x, y) = Lerp(canvas.At(x, y), canvas.Clamped(x, y + down), cover);
        }
}

namespace {

Image Mirrored(const Image& in) {
    Image out(in.w, in.h);
    for (int y = 0; y < in.h; y++)
        for (int x = 0; x < in.w; x++) out.At(x, y) = in.At(in.w - 1 - x, y);
    return out;
}

// What stands beside the fighting ground, from far to near; the middle stays free.
void PlantProps(Image& canvas, int horizon, const Region& r) {
    // The first entry decides for the whole list, both whether there are props and whether they
    // are spaced as swords.
    if (r.props[0] == Sculpture::None) return;
    bool swords = r.props[0] == Sculpture::Sword;
    std::vector<Image> shapes;
    for (Sculpture kind : r.props) {
        shapes.push_back(PaintProp(kind, r));
        shapes.push_back(Mirrored(shapes.back()));
    }
    Random rnd(r.seed + 5);
    float cursedFade = r.omen == Omen::None ? 0 : 0.3f;
    int count = swords ? 46 : 8;
    for (int i = 0; i < count; i++) {
        // Each i has its own slice of depth, so near grows with i and nearer things are drawn
        // later. The power crowds them towards the horizon, and 0.78 keeps them off the lower
        // edge.
        float near = std::pow((i + rnd.Unit()) / count, swords ? 1.5f : 1.1f) * 0.78f;
        // Distance from one side as a share of the width. Swords close to the horizon may come
        // almost to the middle, as they are small there; nearer ones stop at 0.2.
        float in = rnd.Range(-0.02f, swords ? (near < 0.12f ? 0.45f : 0.2f) : 0.16f);
        const Image& shape = shapes[rnd.Pick(int(shapes.size()))];
        float size = Lerp(0.18f, 0.9f, near) * rnd.Range(0.7f, 1.15f);
        Vec foot{(rnd.Unit() < 0.5f ? in : 1 - in) * canvas.w, horizon + near * (canvas.h - horizon) + 10};
        // Shadow, thing, then ground over its foot: Bury would otherwise have nothing to cover.
        CastShadow(canvas, {foot.x + shape.w * size * 0.12f, foot.y}, shape.w * size * 0.6f, shape.w * size * 0.13f,
                   0.5f);
        // Strong shrinking would skip pixels and flicker, so small things start from a half-size
        // copy: size 0.4 becomes 0.8 of the half picture, which is equally large on the canvas.
        StandInto(canvas, size < 0.5f ? Resized(shape, shape.w / 2, shape.h / 2) : shape, foot,
                  size < 0.5f ? size * 2 : size, rnd.Range(-1, 1) * (shape.h > 2 * shape.w ? 0.35f : 0.08f),
                  std::max(cursedFade, 0.6f * (1 - Smooth(0, 0.25f, near))), Rgb(r.mist));
        Bury(canvas, foot, shape.w * size, r.seed + i);
    }
}

// Places one peak in each of count equal strips. high and low are heights on the canvas, so high
// is the smaller number; at the exact middle rise is 0 and the peak stays at low.
std::vector<Peak> Range(int w, float high, float low, float width, int count, const Region& r, uint32_t seed) {
    Random rnd(seed);
    std::vector<Peak> peaks;
    for (int i = 0; i < count; i++) {
        float u = (i + rnd.Range(0.15f, 0.85f)) / count;
        float rise = std::pow(std::fabs(u * 2 - 1), 0.8f);  // the middle stays open
        // Values in braces are drawn in the order written, so moving one changes the shape of
        // every range.
        peaks.push_back({u * w, Lerp(low, high, rise * rnd.Range(0.6f, 1)), width * rnd.Range(0.7f, 1.25f),
                         r.peaks.steep, rnd.Range(-0.04f, 0.04f), rnd.Range(0, 30)});
    }
    return peaks;
}

}  // namespace

RockStyle RockStyleFor(const Region& r, float scale, uint32_t seed) {
    return {r.stone, r.plants, r.peaks.cover, r.peaks.grain * scale, 2.2f, 1, seed};
}

namespace {

// The glowing cloud goes first, so that it shows through the crater cut out of the cone, and the
// lava last, because it needs the cone's opacity beneath it.
void PaintVolcano(Image& layer, int horizon, const Region& r) {
    float w = layer.w, x = w * 0.46f, top = horizon * 0.3f;
    Rgba lava = Rgb(r.ground.glow);
    PaintClouds(layer, {top + 30,
                        horizon * 0.3f,
                        x - w * 0.2f,
                        x + w * 0.24f,
                        {{0x2c1018, 0x6c2018, 0xd8541c, 0xffa838, 0xfff0a0}},
                        r.seed + 12,
                        1});
    Rocks cone = PaintRocks(layer.w, layer.h, {{x, top - 70, w * 0.42f, 0.8f, 0, 0, 1.5f}},
                            RockStyleFor(r, 1, r.seed + 13), {Rgb(r.mist), horizon * 0.66f, horizon * 0.95f, 0.1f});
    for (int py = 0; py < layer.h; py++)  // the crater
        for (int px = 0; px < layer.w; px++)
            if (py < top + 14 * Fbm(px * 0.03f, 1, 3, r.seed)) cone.paint.At(px, py) = Rgba{};
    Blit(layer, cone.paint);
    // Each stream is painted twice: a broad, dim one and over it a narrow, bright core that ends a
    // little earlier. A width of 34 gives about 51 and 24.
    for (auto [dx, len, width] : {std::tuple{-0.05f, 0.3f, 26.0f}, {0.02f, 0.52f, 34.0f}, {0.07f, 0.22f, 20.0f}}) {
        PaintWaterfall(layer, x + dx * w, top - 4, top + len * horizon, width * 1.5f, lava * 0.6f, r.seed + 14);
        PaintWaterfall(layer, x + dx * w, top - 4, top + len * horizon * 0.9f, width * 0.7f, Rgb(0xffe080),
                       r.seed + 15);
    }
}

}  // namespace

Image FarMountains(int w, int h, int horizon, const Region& r) {
    Image layer(w, h);
    Rgba ink = Lerp(Lerp(Rgb(r.stone.tone[1]), Rgb(r.sky.middle), 0.45f), Rgb(r.mist), 0.25f);
    // Each ridge sits lower and takes less mist than the one before: shares of 0.35, 0.18 and
    // 0.01. That makes the last one the nearest.
    for (int i = 0; i < 3; i++)
        PaintWashRange(layer, horizon * (0.62f + 0.13f * i), horizon * 0.42f, Lerp(ink, Rgb(r.mist), 0.35f - 0.17f * i),
                       r.seed + 31 + i);
    if (r.landmark == Landmark::Forge) {
        PaintVolcano(layer, horizon, r);
    } else {
        auto back = Range(w, horizon * 0.26f, horizon * 0.6f, r.peaks.width * 0.85f, 6, r, r.seed);
        Blit(layer, PaintRocks(w, h, back, RockStyleFor(r, 0.6f, r.seed),
                               {Rgb(r.mist), horizon * 0.55f, horizon * 0.9f, 0.42f})
                        .paint);
    }
    PaintClouds(layer, {horizon * 0.82f, horizon * 0.13f, -60, w + 60.0f, r.cloud, r.seed + 1, 0.85f});
    return layer;
}

Image NearMountains(int w, int h, int horizon, const Region& r) {
    auto front = Range(w, horizon * 0.16f, horizon * 1.0f, r.peaks.width * 1.5f, 5, r, r.seed + 2);
    // Tops above 0.7 of the horizon are kept. A middle peak with a rise of 0.3 would lie at 1 -
    // 0.84 * 0.3 = 0.75 and goes; the outermost two reach at least 0.64, so the list does not run
    // empty.
    std::erase_if(front, [&](const Peak& p) { return p.top > horizon * 0.7f; });  // those would drown in the mist
    Rocks rocks =
        PaintRocks(w, h, front, RockStyleFor(r, 1, r.seed + 3), {Rgb(r.mist), horizon * 0.62f, horizon * 0.92f, 0.08f});
    PlantLedges(rocks.paint, rocks.height, r, 13, 170, 0.1f, r.seed + 4);
    // A member of a local is not moved by itself on return; without the move the whole picture
    // would be copied.
    return std::move(rocks.paint);
}

namespace {

// Mist first, then a hedge along the horizon that climbs towards the sides, then trees in front of
// it.
void PaintShore(Image& layer, int horizon, const Region& r) {
    Random rnd(r.seed + 6);
    PaintMist(layer, horizon * 0.74f, horizon * 1.12f, Rgb(r.mist), 0.9f, r.seed + 7);
    Clump wood{Dab::Leaves, r.grove == Grove::Bare ? r.stone : r.tree.leaves, 20, 0.8f, 3, 0.4f, Rgb(r.mist)};
    for (int i = 0; i < 40; i++) {
        float x = layer.w * (i + rnd.Unit()) / 40, side = std::fabs(x / layer.w * 2 - 1);
        PaintClump(layer, {x, horizon - 4 - 34 * side * side}, rnd.Range(34, 64), rnd.Range(14, 30) * (0.5f + side),
                   wood, rnd);
    }
    for (int i = 0; i < 10; i++) {  // small and hazy in the middle, large at the sides
        // Even trees go left and odd ones right, each further out than the last: the first stands
        // near 0.22 of the width, the tenth near 1.
        float t = i / 9.0f, u = 0.5f + (i % 2 ? 1 : -1) * Lerp(0.28f, 0.5f, t) + rnd.Range(-0.02f, 0.02f);
        float size = layer.w * Lerp(0.13f, 0.34f, t) * (r.grove == Grove::Bamboo ? 1.55f : 1);
        PaintTree(layer, {u * layer.w, horizon + Lerp(2, 22, t)}, size, r, Lerp(0.42f, 0.1f, t), rnd);
    }
}

}  // namespace

Image Sunbeams(int w, int h, const Region& r) {
    Image layer(w, h);
    float sx = r.sky.sunX * w, sy = r.sky.sunY * w;
    if (r.sky.sunSize <= 0) return layer;
    // A round halo plus beams that begin a little away from the sun, point downwards and die out
    // by 0.62 of the height.
    EachPixel(w, h, [&](int x, int y) {
        float dx = x - sx, dy = y - sy, far = Hypotenuse(dx, dy) / h, strength = 0.2f * std::exp(-far * far * 40);
        // The added 1 avoids dividing by zero on the sun's own pixel.
        float beams = Smooth(0.25f, 0.8f, dy / (far * h + 1)) * Smooth(0.05f, 0.2f, far) * Smooth(0.62f, 0.15f, far);
        if (beams > 0) {
            float a = std::atan2(dy, dx);
            // The noise depends on the angle alone, so it stays the same along a ray and forms
            // straight beams.
            strength +=
                0.17f * beams * Smooth(-0.2f, 0.8f, Noise(a * 7, 3, r.seed) + 0.4f * Noise(a * 17, 5, r.seed + 1));
        }
        layer.At(x, y) = Rgb(r.sky.sun) * strength;
    });
    return layer;
}

namespace {

void FrameForeground(Image& layer, const Region& r) {
    Random rnd(r.seed + 8);
    Region dark = r;
    for (Ramp* ramp : {&dark.tree.leaves, &dark.tree.bark})
        for (int i = 4; i > 0; i--) ramp->tone[i] = ramp->tone[i - 1];
    float w = layer.w, h = layer.h;
    Dab leaf = r.grove == Grove::Blossom ? Dab::Blossom : r.grove == Grove::Pine ? Dab::Needles : Dab::Leaves;
    Clump bush{Dab::Leaves, r.grove == Grove::Bare ? dark.tree.bark : dark.tree.leaves, 74, 0.8f, 3};
    for (float side : {0.0f, 1.0f}) {
        float x = side * w, in = side ? -1 : 1;
        for (int i = 0; i < 3 && r.grove == Grove::Bamboo; i++)
            PaintBamboo(layer, {x + in * (i * 40.0f - 34), h}, h * rnd.Range(1.0f, 1.2f), 12 + 4 * i, dark.tree, rnd);
        for (int i = 0; i < 6 && r.ground.soil != Soil::Sand; i++)
            PaintClump(layer, {x + in * i * 56.0f, h + 10 + i * 16.0f}, 140, 170.0f - i * 20, bush, rnd);
    }
    if (r.grove == Grove::Bamboo || r.grove == Grove::Palm) return;
    // Odd seeds bring the bough in from the left and even ones from the right. PaintBackdrop picks
    // the landmark's side by the same test, which puts the two on opposite sides.
    float x = r.seed % 2 ? 0 : w, in = x > 0 ? -1 : 1;  // a bough reaches in from an upper corner
    // Starts 40 pixels outside the picture, so the cut end of the bough is out of sight.
    std::vector<Vec> bough = CurveThrough({{x - in * 40, h * 0.1f},
                                           {x + in * w * 0.14f, h * 0.085f},
                                           {x + in * w * 0.3f, h * 0.11f},
                                           {x + in * w * 0.46f, h * 0.095f}});
    PaintLimb(layer, bough, 20, 4, dark.tree.bark);
    for (size_t i = 4; i < bough.size(); i += 3) {
        Vec tip{bough[i].x + in * rnd.Range(20, 60), bough[i].y + rnd.Range(-70, 60)};
        PaintLimb(layer, CurveThrough({bough[i], {(bough[i].x + tip.x) / 2, (bough[i].y + tip.y) / 2 - 8}, tip}, 4), 6,
                  2, dark.tree.bark);
        if (r.grove != Grove::Bare)
            PaintClump(layer, tip, rnd.Range(50, 84), rnd.Range(26, 46),
                       {leaf, r.tree.leaves, 44, 0.9f, leaf == Dab::Needles ? 0.5f : 3.0f}, rnd);
    }
}

}  // namespace

void ScatterAir(Image& layer, const Region& r) {
    Random rnd(r.seed + 9);
    for (int i = 0; i < 70 && r.air != Air::Clear; i++) {
        Vec at{rnd.Range(0, layer.w), rnd.Range(0.1f, 1) * layer.h};
        // Every ninth speck is twice as large.
        float size = rnd.Range(3, 9) * (i % 9 ? 1 : 2);
        if (r.air == Air::Petals || r.air == Air::Leaves) {
            Dab kind = r.air == Air::Petals ? Dab::Blossom : Dab::Bamboo;
            LayDab(layer, kind, at, size * 2.6f, rnd.Range(0, 6), r.tree.leaves.At(0.5f), r.tree.leaves.At(0.95f));
            continue;
        }
        // Three sizes is where the faint outer glow reaches nothing, so the square does not show.
        float reach = size * 3;
        for (int y = std::max(0, int(at.y - reach)); y < std::min<int>(layer.h, int(at.y + reach)); y++)
            for (int x = std::max(0, int(at.x - reach)); x < std::min<int>(layer.w, int(at.x + reach)); x++) {
                float d = Hypotenuse(x - at.x, y - at.y) / size;
                Rgba light = Rgb(r.glow) * (0.85f * std::exp(-d * d * 2.2f) + 0.22f * Smooth(3, 0, d));
                layer.At(x, y) = Over(light, layer.At(x, y));
            }
    }
}

namespace {

// Time or fire has eaten into a building; embers glow along the gaps if a colour is given.
void Ruin(Image& house, uint32_t ember, uint32_t seed) {
    for (int y = 0; y < house.h; y++)
        for (int x = 0; x < house.w; x++) {
            float u = x / float(house.w), v = y / float(house.h);
            // Where whole falls below 0 the wall is gone. Without the noise, the foot at u = 0.3
            // has 0.62 and the upper right corner -0.01, so decay starts high and on the right.
            float whole = 0.42f * v - 0.3f * std::fabs(u - 0.3f) + 0.2f + 0.6f * Fbm(u * 5, v * 5, 4, seed);
            Rgba& p = house.At(x, y);
            p = ScaleRgb(p, 0.45f + 0.55f * Smooth(0.05f, ember ? 0.4f : 0.15f, whole));
            // Embers sit in a thin band around 0.03, just inside the gap. They go on before the
            // opacity is cut, so that the gap trims them too.
            if (ember) p = Lerp(p, Rgb(ember) * p[3], Smooth(0.06f, 0.02f, std::fabs(whole - 0.03f)));
            p = p * Smooth(0, 0.02f, whole);
        }
}

Sculpture SculptureOf(Landmark landmark) {
    switch (landmark) {
        case Landmark::Sword:
            return Sculpture::Sword;
        case Landmark::IceSword:
            return Sculpture::IceSword;
        case Landmark::Forge:
            return Sculpture::Forge;
        default:
            return Sculpture::None;
    }
}

}  // namespace

Image PaintLandmark(const Region& r, int width) {
    Sculpture sculpture = SculptureOf(r.landmark);
    // Swords are drawn at 0.42 of the given width, so callers should measure the returned picture
    // and not count on width.
    if (sculpture != Sculpture::None)
        return PaintSculpture(sculpture, sculpture == Sculpture::Sword ? int(width * 0.42f) : width, {r.stone, r.glow});
    House house = r.house;
    house.open = r.landmark == Landmark::Pavilion && house.tiers == 1;
    Image img = r.landmark == Landmark::Gate ? PaintGate(width, house) : PaintHouse(width, house);
    if (r.omen == Omen::Embers) Ruin(img, r.glow, r.seed + 18);
    if (r.landmark != Landmark::Ruins) return img;
    Ruin(img, 0, r.seed + 19);
    Image leaning(img.w, img.h);  // half sunk into the sand
    // StandInto puts the row at 0.95 of the height on the foot, here at 1.04, so the building
    // sinks by 0.09 of its height and loses that part at the lower edge.
    StandInto(leaning, img, {img.w * 0.5f, img.h * 1.04f}, 1, 0.1f, 0, Rgb(0));
    return leaning;
}

Image SkyLayer(int w, int h, int horizon, const Region& r) {
    Image sky(w, h);
    PaintSky(sky, r.sky, horizon);
    // The seed also sets how high the clouds hang: 57 gives 57 / 11 % 10 = 5, and so 0.4 of the
    // horizon.
    PaintClouds(sky, {horizon * (0.3f + 0.02f * (r.seed / 11 % 10)), horizon * 0.16f, -80, w + 80.0f, r.cloud,
                      r.seed + 30, 0.55f});
    return sky;
}

Image PaintBackdrop(const Region& r, int w, int h) {
    int horizon = int(h * 0.44f);
    Image canvas = SkyLayer(w, h, horizon, r);
    Blit(canvas, FarMountains(w, h, horizon, r));
    Blit(canvas, NearMountains(w, h, horizon, r));
    PaintShore(canvas, horizon, r);
    Image house = PaintLandmark(r, int(w * 0.27f));
    float x = w * (r.seed % 2 ? 0.57f : 0.17f);
    for (Rgba& p : house.px) p = Lerp(p, Rgb(r.mist) * p[3], 0.14f);
    // The foot reaches 6 pixels below the horizon, and the bushes that follow cover the line where
    // it ends.
    Blit(canvas, house, int(x), horizon - house.h + 6);
    Random rnd(r.seed + 16);
    for (float u : {0.1f, 0.24f, 0.74f, 0.9f})
        PaintClump(canvas, {x + u * house.w, horizon + 4.0f}, 34, 17,
                   {Dab::Leaves, r.grove == Grove::Bare ? r.stone : r.tree.leaves, 18, 0.8f, 3, 0.15f, Rgb(r.mist)},
                   rnd);
    // The ground gets its own copy of the scene, so that writing to the canvas cannot change what
    // it reads.
    PaintGround(canvas, Image(canvas), horizon, r.ground, Rgb(r.mist), r.seed + 10);
    // Needs the finished ground, because Bury copies pixels of it over each foot.
    PlantProps(canvas, horizon, r);
    Blit(canvas, Sunbeams(w, h, r));
    // After the sunbeams, so the light does not wash out the dark frame.
    FrameForeground(canvas, r);
    ScatterAir(canvas, r);
    return canvas;
}

Image PaintCloudSea(const Region& r, int w, int h) {
    int horizon = int(h * 0.5f);
    Image canvas = SkyLayer(w, h, horizon, r);
    Blit(canvas, FarMountains(w, h, horizon, r));
    // Laid on at 0.7, which lets the far range show through and keeps the peaks pale.
    Blit(canvas, NearMountains(w, h, horizon, r), 0, 0, 0.7f);
    PaintMist(canvas, -h * 0.1f, h * 0.9f, Rgb(r.mist), 0.6f, r.seed + 89);  // keeps what stands before it clear
    Blit(canvas, Sunbeams(w, h, r));
    // Below 0.56 of the height this hides the mountains completely, so gaps between the billows
    // show cloud colour and no rock.
    EachPixel(w, h, [&](int x, int y) {  // haze between the billows
        canvas.At(x, y) = Lerp(canvas.At(x, y), r.cloud.At(0.62f), Smooth(0.47f, 0.56f, y / float(h)));
    });
    for (int i = 0; i < 9; i++) {  // billows overlap to one sea and grow towards the viewer
        // The last row has its base at about 1.0 and a height of 0.22, so the sea runs past the
        // lower edge.
        float base = 0.475f + 0.066f * i, height = 0.05f + 0.021f * i;
        PaintClouds(canvas, {h * base, h * height, -w * 0.2f, w * 1.2f, r.cloud, r.seed + 90 + i, 0.9f});
    }
    EachPixel(w, h, [&](int x, int y) {  // light lies on the middle and keeps it calm
        float u = (x / float(w) - 0.5f) * 1.5f, v = (y / float(h) - 0.68f) * 2.2f;
        // The second factor keeps the light off the peaks above the sea.
        float pool = 0.42f * Smooth(1, 0.1f, Hypotenuse(u, v)) * Smooth(0.47f, 0.56f, y / float(h));
        canvas.At(x, y) = Lerp(canvas.At(x, y), r.cloud.At(0.74f), pool);
    });
    return canvas;
}

}  // namespace Veltrane::Scenery
