/*
 * Paints five large effects, each returned as a new picture: a bird, a wave, a flower, a wound
 * ribbon and rising rock. The first three are built from plumes, tapered strokes laid one over
 * another in a box of 100 units, so the order of the calls decides what lies in front. The bird
 * and the wave are wavered before their glow is added, which leaves light and sparks unwarped. The
 * random seeds are fixed, so the same size gives the same picture.
 */
#include "Apparitions.h"

#include "Glow.h"
#include "Rocks.h"

namespace Veltrane::Scenery {

namespace {

constexpr Ramp Gore{{0x38020c, 0x8c0818, 0xd82030, 0xff7868, 0xffe4d8}};
constexpr Ramp Silk{{0x6c0820, 0xc01830, 0xf84848, 0xffa870, 0xfff4c8}};
constexpr Ramp Bloom{{0xa01868, 0xe8489c, 0xff98c8, 0xffdcec, 0xffffff}};
constexpr Ramp Clay{{0x2c1810, 0x64401f, 0xa87838, 0xe4bc70, 0xfff0c0}};

// A feather, petal or tongue along a curve, in a box of 100. Its tone runs from root to tip, and its edge is bright.
struct Plume {
    // In units of a hundredth of the picture's width, for y as well. The curve starts at root and
    // ends at tip but is merely pulled towards bend, which may lie outside the box.
    Vec root, bend, tip;
    float width;
    float rootTone, tipTone;
    // Must lie strictly between 0 and 1, as Lay divides by its logarithm.
    float belly = 0.5f;  // where it is widest
};

Vec Along(const Plume& p, float t) {
    return {Lerp(Lerp(p.root.x, p.bend.x, t), Lerp(p.bend.x, p.tip.x, t), t),
            Lerp(Lerp(p.root.y, p.bend.y, t), Lerp(p.bend.y, p.tip.y, t), t)};
}

// Stamps discs along the curve and keeps for each pixel the disc it lies deepest in, then colours
// each pixel once. Colouring disc by disc would pile up the soft edges.
void Lay(Image& img, const Plume& p, const Ramp& ramp) {
    constexpr int steps = 240;
    // swell bends t so that the sine peaks at belly: for 0.62 it is about 1.45, and 0.62 to that
    // power is 0.5, where the sine is 1.
    const float unit = img.w / 100.0f, swell = std::log(0.5f) / std::log(p.belly);
    struct Hit {
        float inside = 0, t = 0, across = 0;
    };
    Grid<Hit> hits(img.w, img.h);
    // Both ends are left out: the stroke has no width there to divide off by.
    for (int i = 1; i < steps; i++) {
        float t = float(i) / steps, half = p.width * unit * std::sin(Pi * std::pow(t, swell));
        Vec at = Along(p, t);
        for (int y = int(at.y * unit - half); y <= at.y * unit + half; y++)
            for (int x = int(at.x * unit - half); x <= at.x * unit + half; x++) {
                float off = Hypotenuse(x - at.x * unit, y - at.y * unit);
                if (hits.Has(x, y) && half - off > hits.At(x, y).inside) hits.At(x, y) = {half - off, t, off / half};
            }
    }
    for (size_t i = 0; i < img.px.size(); i++) {
        auto [inside, t, across] = hits.px[i];
        if (inside <= 0) continue;
        float grain = 0.07f * Noise(across * 7, t * 3, uint32_t(p.tip.x * 7));
        // The edge light fades out 1.1 box units inside the border, so strokes thinner than that
        // are lit right through.
        float tone = Lerp(p.rootTone, p.tipTone, t) + 0.3f * Smooth(1.1f * unit, 0, inside) + grain;
        img.px[i] = Over(ramp.At(tone) * (0.94f * Smooth(0, 1.5f, inside)), img.px[i]);
    }
}

// Wavering like fire or water, by a share of its width.
Image Stirred(const Image& in, float share) {
    // Asks for each new pixel where in the old picture it comes from, so no holes open. Different
    // seeds keep the shifts in x and y independent.
    return FieldPicture(in.w, in.h, [&](float u, float v) {
        float x = (u + 1) / 2 + share * Fbm(u * 6, v * 6, 3, 1), y = (v + 1) / 2 + share * Fbm(u * 6, v * 6, 3, 7);
        return Sample(in, x * in.w, y * in.h);
    });
}

// With its own light around it, and sparks in that light.
Image Aglow(const Image& drawing, const Ramp& ramp, int sparks, uint32_t seed) {
    const Image soft = Blur(drawing, drawing.w * 0.035f);
    Image img = FieldPicture(drawing.w, drawing.h, [&](float u, float v) {
        // The blurred opacity tells how near the drawing is. The last factor takes the light down
        // to nothing at the border, where a cut glow would show the picture's square.
        float near = Sample(soft, (u + 1) / 2 * soft.w, (v + 1) / 2 * soft.h)[3];
        return ramp.At(0.3f) * (Smooth(0, 0.8f, near) * 0.8f * Smooth(1, 0.88f, std::max(std::fabs(u), std::fabs(v))));
    });
    Blit(img, drawing);
    Random rnd(seed);
    for (int i = 0; i < sparks; i++) {
        Vec at{rnd.Range(-0.85f, 0.85f), rnd.Range(-0.85f, 0.7f)};
        Spark(img, at.x, at.y, rnd.Range(0.012f, 0.03f), ramp, 1);
    }
    return img;
}

// Long feathers first, then the short ones over their roots.
void SpreadWing(Image& img, Vec shoulder, float reach, float from, float to, float tone) {
    for (float length : {1.0f, 0.62f, 0.36f})
        for (int i = 7; i >= 0; i--) {
            // Feather 0 lies at the angle from, is the longest and comes last in its row; feather
            // 7 reaches 0.615 times as far. As y points down, negative angles rise.
            float turn = Lerp(from, to, i / 7.0f), far = reach * length * (1 - 0.055f * i);
            float lead = turn + (from - to) * 0.5f;
            Vec bend{shoulder.x + std::cos(lead) * far * 0.62f, shoulder.y + std::sin(lead) * far * 0.62f};
            Vec tip{shoulder.x + std::cos(turn) * far, shoulder.y + std::sin(turn) * far};
            // Shorter rows get lighter tips, which sets them off from the long feathers beneath:
            // for tone 0.5 the tip is 0.2 at full length and about 0.46 at 0.36.
            Lay(img, {shoulder, bend, tip, 3, tone + 0.3f, tone + 0.1f - 0.4f * length, 0.62f}, Flame);
        }
}

}  // namespace

Image Phoenix(int w, int h) {
    Image img(w, h);
    SpreadWing(img, {66, 54}, 40, 2, 2.8f, 0.35f);
    // From the outside in, so the middle tail feather, which reaches furthest, lies on top.
    for (int i : {0, 4, 1, 3, 2})
        Lay(img, {{72, 55}, {30, 60.0f - i}, {3.0f + 3 * std::abs(i - 2), 42.0f + 11 * i}, 3, 0.9f, 0.15f, 0.58f},
            Flame);
    SpreadWing(img, {68, 56}, 57, -2, -3, 0.5f);
    for (int i = 0; i < 3; i++)
        Lay(img, {{86, 38}, {84.0f - 2 * i, 29}, {78.0f - 3 * i, 24.0f + 5 * i}, 1.3f, 0.8f, 0.3f, 0.7f}, Flame);
    Lay(img, {{44, 58}, {80, 64}, {84, 35}, 5, 0.55f, 0.9f}, Flame);
    Lay(img, {{78, 54}, {82, 32}, {95, 42}, 3.1f, 0.85f, 0.75f}, Flame);
    // The tone starts below 0 because this stroke is thin enough for the edge light to raise all
    // of it.
    Lay(img, {{85, 38.5f}, {87, 38.5f}, {89, 40}, 0.8f, -0.3f, -0.3f}, Flame);
    return Aglow(Stirred(img, 0.012f), Flame, 22, 3);
}

Image BloodWave(int w, int h) {
    Image img(w, h);
    Random rnd(5);
    for (int i = 0; i < 7; i++) {  // the outer sheets reach highest and curl furthest
        float out = 1 - i / 6.0f;
        // The outermost bend is far above the box, yet the curve stays inside: halfway along, y is
        // about 88 / 4 - 34 / 2 + 46 / 4 = 16.5.
        Vec root{Lerp(50, 4, out), 88}, bend{Lerp(30, 62, out), Lerp(40, -34, out)};
        Vec tip{Lerp(72, 94, out) + rnd.Range(-4, 0), Lerp(40, 46, out) + rnd.Range(-7, 7)};
        Lay(img, {root, bend, tip, 7.5f, 0, 0.4f + 0.4f * out, 0.45f}, Gore);
    }
    for (int i = 0; i < 4; i++)
        Lay(img, {{14.0f + 8 * i, 76.0f - 11 * i}, {46, 98.0f - 6 * i}, {95.0f - 6 * i, 84.0f - 5 * i}, 5, 0.1f, 0.6f},
            Gore);
    for (int i = 0; i < 16; i++) {
        Vec drop{rnd.Range(62, 92), rnd.Range(10, 66)};
        Lay(img, {{drop.x - 4, drop.y - 2}, drop, {drop.x + 2, drop.y + 2}, rnd.Range(0.5f, 1.2f), 0.3f, 0.6f, 0.75f},
            Gore);
    }
    return Aglow(Stirred(img, 0.01f), Gore, 8, 2);
}

Image SpiritLotus(int w, int h) {
    Image img(w, h);
    auto petals = [&](std::initializer_list<float> turns, float length, float tone) {
        for (float turn : turns)
            for (float side : {-1.0f, 1.0f}) {
                Vec tip{50 + side * std::sin(turn) * length * 0.72f, 80 - std::cos(turn) * length};
                Lay(img, {{50, 82}, {Lerp(50, tip.x, 0.9f), Lerp(84, tip.y, 0.3f)}, tip, 9, tone + 0.5f, tone, 0.55f},
                    Bloom);
            }
    };
    petals({1.25f, 0.85f, 0.42f, 0}, 64, 0.1f);
    // The light goes between the back petals and the front ones, so it shines out from within the
    // flower.
    Spark(img, 0, 0.05f, 0.3f, GoldenRamp, 1.3f);
    petals({1.42f}, 56, 0.15f);
    petals({1.1f, 0.55f, 0}, 42, 0.3f);
    return Aglow(img, Bloom, 14, 8);
}

// A ribbon that winds up around who wears it, turning over on its way.
Image Sash(int w, int h) {
    Image img(w, h);
    // In 6 * w steps x moves by less than a pixel each time, at most about 13.5 * 0.42 / 6 = 0.95,
    // so no column is skipped. A wider or faster winding needs more steps.
    for (int i = 0; i < 6 * w; i++) {
        float t = i / (6.0f * w), turn = t * 13.5f, face = std::sin(turn);
        float x = w * (0.5f + Lerp(0.42f, 0.3f, t) * std::cos(turn)), y = h * (Lerp(0.8f, 0.16f, t) + 0.09f * face);
        float half = h * 0.05f * Pulse(t, 0.15f, 0.2f) * (1 + 0.3f * std::sin(t * 37));
        // No bounds are checked: the middle of the ribbon stays between 0.07 and 0.89 of the
        // height and 0.08 and 0.92 of the width. Keep that margin when changing the numbers above.
        for (int py = int(y - half); py <= y + half; py++) {
            float across = std::fabs(py - y) / (half + 0.01f), tone = 0.32f + 0.2f * face + 0.08f * std::sin(t * 74);
            Rgba& p = img.At(int(x), py);
            p = Lerp(p, Silk.At(Lerp(tone, 0.9f, Smooth(0.72f, 0.86f, across))), Smooth(1, 0.9f, across));
        }
    }
    return Aglow(img, Silk, 12, 4);
}

// Rock thrown up through its own dust, with light in the rift it comes from.
Image EarthSpikes(int w, int h) {
    std::vector<Peak> spikes;
    for (auto [side, top] : {std::pair{-0.42f, 0.5f},
                             {0.43f, 0.46f},
                             {-0.25f, 0.24f},
                             {0.24f, 0.2f},
                             {0.02f, 0.04f},
                             {-0.13f, 0.55f},
                             {0.15f, 0.6f}})
        spikes.push_back({w * (0.5f + side), h * top, w * 0.12f, 0.8f, -0.5f * side, 60 * top, 6});
    // The second Clay stands where other rocks have their plants; the cover of 0 goes with it.
    Image img = PaintRocks(w, h, spikes, {Clay, Clay, 0, 34, 2.6f, 1, 7}, {Clay.At(0.7f), h * 0.84f, h * 0.97f}).paint;
    Blit(img, FieldPicture(w, h, [](float u, float v) {
             float billow = Fbm(u * 5, v * 6, 4, 2),
                   dust = Smooth(1, 0.4f, Hypotenuse(u, (v - 0.72f) * 4) + 0.45f * billow);
             Rgba cloud = Clay.At(0.66f + 0.3f * billow) * (0.9f * dust * Smooth(1, 0.9f, std::max(std::fabs(u), v)));
             return Over(Energy(GoldenRamp, 0.8f * Gauss(u, 0.5f) * Gauss(v - 0.76f + 0.06f * billow, 0.07f)), cloud);
         }));
    Random rnd(6);
    // After the dust, so that the stones fly in front of it.
    for (int i = 0; i < 16; i++) {
        Vec at{w * rnd.Range(0.08f, 0.92f), h * rnd.Range(0.1f, 0.7f)};
        LayDab(img, Dab::Pebble, at, w * rnd.Range(0.02f, 0.05f), rnd.Range(0, 3), Clay.At(0.1f), Clay.At(0.7f));
    }
    return img;
}

}  // namespace Veltrane::Scenery
