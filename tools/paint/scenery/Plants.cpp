/*
 * Paints trees and bamboo out of tapering limbs, leaf clumps and single leaf dabs. Each painter
 * first lays out a trunk or cane as points, then hangs boughs and foliage on it, and the order of
 * drawing decides what covers what. Sizes are shares of the height given, so plants scale as a
 * whole. All variation comes from the caller's generator, which moves on with each plant. y grows
 * downwards, so up is minus.
 */
#include "Plants.h"

namespace Veltrane::Scenery {

namespace {

Clump Foliage(Dab kind, const Plant& look, float dabSize) {
    return {kind,
            look.leaves,
            dabSize,
            1,
            kind == Dab::Leaves || kind == Dab::Blossom || kind == Dab::Maple ? 3.0f : 0.5f,
            look.fade,
            look.haze};
}

// Rises in four equal steps. The side flips after each step but the second, so the moves go out,
// back, back, out, and the top ends roughly above the foot. With height 200 and sway 0.12 a step
// shifts x by 9.6 to 24.
std::vector<Vec> WindingTrunk(Vec foot, float height, float sway, Random& rnd) {
    std::vector<Vec> p{foot};
    float x = foot.x, side = rnd.Unit() < 0.5f ? -1 : 1;
    for (int i = 1; i <= 4; i++) {
        x += side * sway * height * rnd.Range(0.4f, 1.0f);
        if (i != 2) side = -side;
        p.push_back({x, foot.y - height * i / 4});
    }
    return CurveThrough(p);
}

}  // namespace

void PaintPine(Image& canvas, Vec foot, float height, const Plant& look, Random& rnd) {
    std::vector<Vec> trunk = WindingTrunk(foot, height, 0.12f, rnd);
    Clump pad = Foliage(Dab::Needles, look, std::max(8.0f, height * 0.11f));
    pad.density = 2.2f;
    PaintLimb(canvas, trunk, height * 0.035f, height * 0.012f, look.bark, look.fade, look.haze);
    int boughs = 6;
    for (int i = 0; i < boughs; i++) {
        // Boughs start at 0.42 of the trunk and end at 1, its last point. Reach shrinks on the way
        // up, which gives the tree its taper.
        float t = 0.42f + 0.58f * i / (boughs - 1);
        Vec from = trunk[size_t(t * (trunk.size() - 1))];
        float side = i % 2 ? 1 : -1, reach = height * rnd.Range(0.2f, 0.42f) * (1.25f - 0.75f * t);
        // The last bough has no reach, so its pad sits on the trunk's top as the crown.
        if (i == boughs - 1) side = reach = 0;
        Vec tip{from.x + side * reach, from.y - height * rnd.Range(0.0f, 0.05f)};
        PaintLimb(canvas, CurveThrough({from, {(from.x + tip.x) / 2, from.y + height * 0.02f}, tip}, 5),
                  height * 0.014f, height * 0.006f, look.bark, look.fade, look.haze);
        float rx = height * rnd.Range(0.15f, 0.24f) * (1.2f - 0.4f * t);
        PaintClump(canvas, {tip.x, tip.y - rx * 0.2f}, rx, rx * 0.36f, pad, rnd);
    }
}

void PaintCrownTree(Image& canvas, Vec foot, float height, Dab leaf, const Plant& look, Random& rnd) {
    // The trunk takes only 0.6 of the height; the crown fills the rest.
    std::vector<Vec> trunk = WindingTrunk(foot, height * 0.6f, 0.1f, rnd);
    Clump mass = Foliage(leaf, look, std::max(10.0f, height * 0.085f));
    Vec crown = trunk.back();
    std::vector<Vec> tips;
    for (int i = 0; i < 9; i++) {
        // Spreads nine tips over the half circle above the crown, from about 10 to 170 degrees,
        // left to right.
        float a = Pi * (i + 0.5f) / 9 + rnd.Range(-0.15f, 0.15f), r = height * rnd.Range(0.2f, 0.38f);
        tips.push_back({crown.x - std::cos(a) * r * 1.25f, crown.y - std::sin(a) * r * 0.9f + height * 0.05f});
    }
    // Every second tip gets a clump before the wood is painted, so the limbs have foliage behind
    // them as well as in front.
    for (int i = 0; i < 9; i += 2) PaintClump(canvas, tips[i], height * 0.15f, height * 0.11f, mass, rnd);
    PaintLimb(canvas, trunk, height * 0.045f, height * 0.02f, look.bark, look.fade, look.haze);
    for (Vec tip : tips) {
        // Limbs leave from the top third of the trunk. With 20 points the index runs from 13 to
        // 18, so it stays inside.
        Vec from = trunk[trunk.size() * 2 / 3 + rnd.Pick(int(trunk.size()) / 3)];
        PaintLimb(canvas, CurveThrough({from, {(from.x + tip.x) / 2, (from.y + tip.y) / 2 - height * 0.03f}, tip}, 5),
                  height * 0.016f, height * 0.004f, look.bark, look.fade, look.haze);
    }
    for (Vec tip : tips) {
        float r = height * rnd.Range(0.09f, 0.15f);
        PaintClump(canvas, tip, r * 1.25f, r * 0.8f, mass, rnd);
    }
    PaintClump(canvas, {crown.x, crown.y - height * 0.12f}, height * 0.2f, height * 0.12f, mass, rnd);
}

namespace {

// Draws one limb of three bent pieces, then calls itself for the forks. Depth 4 gives 1 + 3 + 9 +
// 18 + 36 = 67 limbs, so one more level costs a lot. The angle keeps its bends, so forks follow
// the direction in which the limb ends. They start at one of its last six points, slightly thinner
// than its tip.
void GrowBare(Image& canvas, Vec from, float angle, float length, float girth, int depth, const Plant& look,
              Random& rnd) {
    std::vector<Vec> p{from};
    for (int i = 0; i < 3; i++) {
        angle += rnd.Range(-0.4f, 0.4f);
        p.push_back({p.back().x + std::cos(angle) * length / 3, p.back().y + std::sin(angle) * length / 3});
    }
    p = CurveThrough(p, 5);
    PaintLimb(canvas, p, girth, girth * 0.55f, look.bark, look.fade, look.haze);
    if (depth == 0) return;
    int forks = depth > 2 ? 3 : 2;
    for (int i = 0; i < forks; i++)
        GrowBare(canvas, p[p.size() - 1 - size_t(rnd.Pick(6))],
                 angle + (i - (forks - 1) * 0.5f) * 0.9f + rnd.Range(-0.3f, 0.3f), length * rnd.Range(0.6f, 0.8f),
                 girth * 0.52f, depth - 1, look, rnd);
}

}  // namespace

void PaintBareTree(Image& canvas, Vec foot, float height, const Plant& look, Random& rnd) {
    // The first limb is only 0.42 of the height because the forks add to it: at an average factor
    // of 0.7 a full chain of five measures about 1.17 heights before bends.
    GrowBare(canvas, foot, -Pi / 2 + rnd.Range(-0.2f, 0.2f), height * 0.42f, height * 0.05f, 4, look, rnd);
}

void PaintPalm(Image& canvas, Vec foot, float height, const Plant& look, Random& rnd) {
    std::vector<Vec> trunk = WindingTrunk(foot, height, 0.06f, rnd);
    PaintLimb(canvas, trunk, height * 0.035f, height * 0.02f, look.bark, look.fade, look.haze);
    for (int i = 0; i < 12; i++) {
        // Steps of 5 modulo 12 visit each rise once in mixed order: 0, 5, 10, 3, 8 and so on.
        // Hanging and standing fronds thus overlap at random-looking depths.
        float side = i % 2 ? 1 : -1, rise = (i * 5 % 12) / 11.0f;  // 0 hangs, 1 stands
        float turn = Lerp(0.9f, -1.1f, rise) + rnd.Range(-0.1f, 0.1f), size = height * rnd.Range(0.42f, 0.55f);
        float dx = std::cos(turn), dy = std::sin(turn);
        // The frond is laid with its middle 0.42 of its size out from the trunk's top, so its
        // inner end meets the trunk. Left fronds mirror the angle with Pi - turn.
        Vec at{trunk.back().x + side * dx * size * 0.42f, trunk.back().y + dy * size * 0.42f};
        float tone = 0.15f + 0.4f * rise + (side < 0 ? 0.12f : 0);
        LayDab(canvas, Dab::Frond, at, size, side > 0 ? turn : Pi - turn,
               Lerp(look.leaves.At(tone), look.haze, look.fade),
               Lerp(look.leaves.At(tone + 0.35f), look.haze, look.fade));
    }
}

void PaintBamboo(Image& canvas, Vec foot, float height, float girth, const Plant& look, Random& rnd) {
    // The lower bound of height / 22 keeps the number of joints to about 22, however thin the
    // cane.
    float bow = rnd.Range(-0.09f, 0.09f), joint = std::max(girth * rnd.Range(9, 12), height / 22);
    int joints = std::max(3, int(height / joint));
    auto at = [&](float i) {  // straight below, bowing at the top
        float t = i / joints;
        // The cube leaves the lower half nearly straight: at t = 0.5 only an eighth of the bow has
        // set in.
        return Vec{foot.x + bow * height * t * t * t, foot.y - i * joint * (1 - 0.06f * t * t)};
    };
    const Ramp& cane = look.bark;
    Ramp ring{{cane.tone[0], cane.tone[1], cane.tone[3], cane.tone[4], cane.tone[4]}};
    for (int i = 0; i < joints; i++) {
        float g = girth * (1 - 0.6f * i / joints);
        Vec a = at(i), b = at(i + 1);
        PaintLimb(canvas, {a, b}, g, g * 0.96f, cane, look.fade, look.haze);
        PaintLimb(canvas, {{b.x - g * 1.1f, b.y}, {b.x + g * 1.1f, b.y}}, g * 0.22f, g * 0.22f, ring, look.fade,
                  look.haze);
    }
    // Leaves come after the whole cane, so they lie over it. With 12 joints they begin at joint 3,
    // two to a joint, and four from joint 9 up.
    float leaf = std::max(girth * 8, height * 0.085f);
    for (int i = joints / 4; i <= joints; i++)
        for (int k = 0; k < (i * 3 > joints * 2 ? 4 : 2); k++) {
            float tone = rnd.Range(0.15f, 0.5f) + 0.25f * i / joints, size = leaf * rnd.Range(0.8f, 1.35f),
                  side = k % 2 ? 1 : -1;
            Vec p = at(i), tip{p.x + side * size * rnd.Range(0.15f, 0.6f), p.y - size * rnd.Range(-0.1f, 0.4f)};
            PaintLimb(canvas, {p, tip}, girth * 0.13f, girth * 0.06f, cane, look.fade, look.haze);
            LayDab(canvas, Dab::Bamboo, tip, size, -side * rnd.Range(0, 0.6f),
                   Lerp(look.leaves.At(tone - 0.1f), look.haze, look.fade),
                   Lerp(look.leaves.At(tone + 0.25f), look.haze, look.fade));
        }
}

}  // namespace Veltrane::Scenery
