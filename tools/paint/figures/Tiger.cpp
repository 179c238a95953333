/*
 * Paints a tiger's head and the stripes of a trunk from fixed shapes, keeping no state between
 * calls. The head is layered from back to front: ears, skull with its markings, open mouth, chin,
 * teeth, muzzle, nose and eyes, each hiding the roots of what lies beneath. The gentle flag of the
 * eye changes the whole face, not just the eye: it enlarges ears and eyes, adds blushing cheeks
 * and leaves out the upper fangs.
 */
#include "Tiger.h"

namespace Veltrane::Figures {

namespace {
const Rgb White = Hex(0xffffff), Tooth = Hex(0xfffaf0);
}

void TigerStripes(Painter& g, const Xf& t, Rgb colour) {
    // Only the points go through t, not the widths, so a scaled trunk spreads the stripes without
    // thickening them.
    auto stripe = [&](V2 a, V2 b, V2 c, float w) { g.Flat(Tube({{t(a), w * 0.5f}, {t(b), w}, {t(c), 0}}), colour); };
    for (int i = -3; i <= 3; i++) {
        float x = i * 11.f - 2;
        // Odd stripes end at 12 and even ones at 7, and the odd ones get a second streak from
        // below, so the pattern does not look ruled. The test also holds for negative i, as -3 & 1
        // is 1.
        stripe({x + 6, -30}, {x - 3, -10}, {x + 5, 7 + 5.f * (i & 1)}, 3.2f);
        if (i & 1) stripe({x + 9, 24}, {x + 3, 15}, {x + 8, 6}, 2.4f);
    }
    for (float x : {-46.f, 20.f})
        for (float y : {12.f, 20.f, 28.f}) stripe({x - 2, y - 2}, {x + 8, y + 1}, {x + 18, y}, 2.4f);
}

void PaintTigerHead(Painter& g, const TigerFace& f, float jaw, float shut) {
    bool kind = f.eye.gentle;
    Look fur = LookOf(f.fur, 14, 2.1f, 0.35f), pale = LookOf(f.belly, 7, 1.7f, 0.15f);
    // Sized and turned about its own origin before it is moved, so `at` stays put whatever the
    // size.
    auto ear = [&](V2 at, float turn, float size) {
        At here(g, Moved(at) * Turned(turn) * Scaled(size, size));
        g.Part(Shape({{-15, 12}, {-17, -5}, {-2, -18}, {16, -6}, {15, 12}}), fur, [&] {
            g.Patch(Shape({{-8, 12}, {-9, -2}, {0, -10}, {9, -2}, {9, 12}}), Mix(f.belly, Hex(0xd87888), 0.5f));
            g.Stroke(Line({{-15, -5}, {-2, -16}, {15, -6}}), f.stripe, 3, 7, 3);
        });
    };
    // The ears come before the skull, which covers their lower edges. The right one is smaller, as
    // it is on the far side of the turned head.
    ear({31, -34}, 0.5f, kind ? 0.95f : 0.68f);
    ear({-29, -31}, -0.5f, kind ? 1.15f : 0.85f);
    g.Part(Shape({{-10, -39},   {14, -40}, {34, -31},    {46, -13}, {51, 2},      {57, 10, C},  {49, 14},
                  {53, 26, C},  {42, 27},  {30, 36},     {8, 38},   {-8, 34},     {-13, 48, C}, {-24, 33},
                  {-39, 43, C}, {-38, 25}, {-57, 27, C}, {-46, 9},  {-61, -2, C}, {-44, -12},   {-34, -30}}),
           fur, [&] {
               // This patch and several stripes run past the skull and count on being cut to its
               // outline.
               g.Patch(Shape({{0, 22}, {60, 10}, {60, 50}, {-60, 60}, {-50, 22}, {-34, 26}, {-18, 22}}), f.belly);
               for (V2 p : {V2{4, -21}, V2{36, -24}}) g.Patch(Ellipse(p, 9, 4.4f, 0.1f), f.belly);
               auto stripe = [&](V2 a, V2 b, V2 c, float w) {
                   g.Flat(Tube({{a, w * 0.6f}, {b, w}, {c, 0}}), f.stripe);
               };
               stripe({20, -44}, {21, -32}, {22, -17}, 2.4f);  // the mark of a king
               stripe({8, -38}, {21, -38}, {33, -35}, 2);
               stripe({10, -31}, {21, -32}, {32, -29}, 2);
               stripe({12, -24}, {21, -25}, {31, -23}, 2);
               stripe({-8, -42}, {-4, -32}, {-6, -24}, 3);
               stripe({-22, -38}, {-16, -28}, {-18, -20}, 3);
               for (float y : {-8.f, 5.f, 18.f}) stripe({-62, y - 5}, {-40, y}, {-18, y + 3}, 3.8f);
               for (float y : {-2.f, 9.f}) stripe({60, y - 2}, {52, y}, {45, y + 3}, 2.6f);
               for (float x : {-18.f, 0.f}) stripe({x - 4, 52}, {x, 40}, {x + 6, 31}, 2.8f);
               if (kind)
                   for (V2 p : {V2{-10, 13}, V2{47, 8}}) g.Soft(Ellipse(p, 6, 3.4f), Hex(0xff8d84), 4, 0.7f);
           });
    // Added to the lower parts of the mouth while its upper edge stays fixed. At jaw 0.5 it is
    // 8.5, which takes the bottom of the chin from 37 to 45.5.
    float drop = 17 * jaw;
    if (jaw > 0.05f)
        g.Part(Shape({{8, 16}, {30, 12}, {55, 13}, {52, 24 + drop}, {32, 30 + drop}, {14, 26 + drop}}),
               LookOf(Hex(0x7a2433), 6, 1.8f), [&] {
                   g.Flat(Ellipse({32, 27 + drop}, 12, 8), Hex(0xf08a96));
               });
    // Painted even when the mouth is shut; the muzzle then covers its upper edge.
    g.Part(
        Shape({{14, 21 + drop}, {32, 25 + drop}, {51, 19 + drop}, {49, 31 + drop}, {33, 37 + drop}, {18, 33 + drop}}),
        pale);
    // The lower teeth ride on the chin and appear only once it has dropped by more than 3.4 units.
    if (jaw > 0.2f)
        for (float x : {19.f, 46.f})
            g.Part(Path{{x - 3, 24 + drop}, {x + 3, 24 + drop}, {x, 13 + drop}}, LookOf(Tooth, 2, 1.1f));
    // The upper fangs hang from a fixed root, and their tips follow a fifth of the drop, from 34
    // to 37.4 at full jaw. The muzzle painted next hides the roots.
    if (!kind)
        for (float x : {17.f, 49.f})
            g.Part(Path{{x - 4, 16}, {x + 4, 16}, {x, 34 + 0.2f * drop}}, LookOf(Tooth, 2, 1.3f));
    g.Part(Shape({{4, 10},
                  {12, -1},
                  {24, -5},
                  {44, -5},
                  {55, 0},
                  {61, 10},
                  {57, 19},
                  {45, 23},
                  {33, 18},
                  {20, 24},
                  {8, 19}}),
           pale, [&] {
               for (V2 p : {V2{13, 9}, V2{18, 13}, V2{12, 15}, V2{50, 7}, V2{53, 12}})
                   g.Flat(Ellipse(p, 1.3f, 1.3f), fur.ramp.ink);
               g.Stroke({{34, 4}, {33, 18}}, fur.ramp.ink, 1.8f, 2, 1.8f);
           });
    g.Part(Shape({{23, -7}, {35, -10}, {47, -7}, {43, 1}, {35, 6}, {27, 1}}), LookOf(Hex(0xd8707c), 3, 1.5f));
    g.Flat(Ellipse({37, -6}, 5, 1.4f), White, 0.8f);
    for (float y : {7.f, 12.f}) g.Stroke(Line({{8, y}, {-8, y - 1}, {-22, y + 5}}), White, 0.8f, 1.5f, 0.2f);
    // The far eye comes first and is the smaller one. Both get the same `shut`, so they blink
    // together.
    PaintEye(g, {kind ? 41.f : 38.f, kind ? -9.f : -13.f}, kind ? 8.6f : 6.6f, f.eye, 0.35f, shut);
    PaintEye(g, {kind ? 6.f : 7.f, kind ? -8.f : -11.f}, kind ? 12 : 10, f.eye, 0.35f, shut);
    if (!kind) g.Stroke(Line({{20, -8}, {24, -10}, {27, -18}}), fur.ramp.ink, 0.6f, 2.4f, 0.6f);
}

}  // namespace Veltrane::Figures
