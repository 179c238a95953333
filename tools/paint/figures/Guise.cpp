// Heads of foes in human shape.
#include "Head.h"

namespace Veltrane::Figures {

namespace {

// The slit is drawn once for the near eye; for the far eye the transform mirrors it and narrows it
// to 0.72, so both outer corners point away from the nose. Heights are multiples of h: 5 gives an
// open slit, while 1.2 for Closed or Pain still leaves a thin glowing line.
void PaintGlowingEyes(Painter& g, Rgb light, Mood mood) {
    float h = mood == Mood::Closed || mood == Mood::Pain ? 1.2f : 5;
    for (float side : {1.f, -1.f}) {
        At here(g, Moved({side > 0 ? -3.f : 31.f, 9}) * Scaled(side > 0 ? 1 : -0.72f, 1));
        Path slit = Shape({{-11, -h * 0.9f, C}, {0, -h * 0.5f}, {10, h * 0.6f, C}, {2, h}, {-7, h * 0.7f}});
        g.Outline(slit, 1.4, Hex(0x1b1222));
        g.Glow(slit, light, 5, 0.9, 0.2);
        g.Flat(slit, light);
        // The white core is the same slit shrunk to half about the eye's origin and moved down
        // 0.6, so it follows h by itself.
        g.Flat(Moved({0, 0.6}) * Scaled(0.5, 0.5) * slit, Hex(0xffffff), 0.9);
    }
}

void PaintDemonMask(Painter& g, const HeadStyle& s, Mood mood) {
    Look mask = LookOf(Hex(0xf2ebe4), 7, 1.4), horn = LookOf(s.metal, 4, 1.3);
    g.Part(
        Shape({{-24, -34}, {8, -42}, {38, -32}, {45, -10}, {44, 12}, {36, 30}, {20, 44}, {4, 40}, {-18, 26}, {-29, 2}}),
        mask, [&] {
            for (const Path& stripe : {Line({{10, -44}, {13, -24}, {15, -8}}), Line({{-20, 16}, {-8, 22}, {-4, 34}}),
                                       Line({{42, 16}, {34, 21}, {31, 33}})})
                g.Stroke(stripe, s.gem, 4, 5, 0.4);
            g.Soft(Ellipse({4, 44}, 34, 10), mask.ramp.dark, 4, 0.8);
        });
    PaintGlowingEyes(g, s.iris, mood);
    g.Flat(Shape({{4, 28, C}, {16, 31}, {30, 27, C}, {27, 36}, {17, 39}, {8, 36}}), Hex(0x3a1420));
    // The fangs hang from y 29 to 38, inside the mouth's 28 to 39, so the two shapes have to move
    // together.
    for (float x : {7.f, 23.f}) g.Flat(Shape({{x, 29, C}, {x + 4, 30, C}, {x + 2, 38, C}}), Hex(0xffffff));
    for (float side : {1.f, -1.f})
        g.Part(Tube({{{side > 0 ? 30.f : -12.f, -34}, 5},
                     {{side > 0 ? 38.f : -22.f, -52}, 4},
                     {{side > 0 ? 32.f : -16.f, -70}, 0}}),
               horn);
}

void PaintHood(Painter& g, const HeadStyle& s) {
    Look cloth = LookOf(s.cloth, 9, 1.5, 0.3);
    g.Part(Shape({{-26, -62, C},
                  {6, -60},
                  {36, -46},
                  {50, -20},
                  {47, 14, C},
                  {42, -12},
                  {28, -32},
                  {4, -38},
                  {-16, -28},
                  {-27, -2},
                  {-24, 42, C},
                  {-46, 34},
                  {-54, 0},
                  {-46, -36}}),
           cloth, [&] {
               // The trim repeats the inner points of the outline above, from {47, 14} to {-24,
               // 42}; change one list and the other must follow.
               g.Stroke(Line({{47, 14}, {42, -12}, {28, -32}, {4, -38}, {-16, -28}, {-27, -2}, {-24, 42}}), s.metal, 4,
                        4, 4);
               g.Stroke(Line({{-30, -54}, {-36, -20}, {-38, 20}}), cloth.ramp.dark, 1, 6, 1);
           });
}

}  // namespace

// The hood has to come after the mask, because its inner edge covers the mask's rim and the roots
// of the horns.
void PaintDemon(Painter& g, const HeadStyle& s, Mood mood) {
    PaintDemonMask(g, s, mood);
    PaintHood(g, s);
}

void PaintPuppet(Painter& g, const HeadStyle& s, Mood mood) {
    Look wood = LookOf(Hex(0xc99a6a), 7, 1.4), iron = LookOf(s.metal, 6, 1.5, 0.3);
    g.Part(
        Shape(
            {{-2, -46}, {28, -38}, {43, -16}, {44, 12}, {36, 32}, {20, 45}, {2, 43}, {-20, 28}, {-31, 6}, {-28, -34}}),
        wood, [&] {
            // The seams at x 2 and 30 run down past the chin and the mouth line spans 3 to 30
            // between them, so the jaw reads as a separate piece.
            for (float x : {2.f, 30.f}) g.Stroke(Line({{x, 24}, {x + 1, 34}, {x, 48}}), wood.ramp.ink, 1, 1.2, 1);
            for (float y : {-4.f, 20.f})
                g.Stroke(Line({{-30, y}, {-20, y + 4}, {-14, y + 2}}), wood.ramp.deep, 0.4, 1.4, 0.2);
            g.Stroke(Line({{3, 30}, {16, 32}, {30, 29}}), wood.ramp.ink, 1, 1.6, 1);
        });
    PaintGlowingEyes(g, s.iris, mood);
    g.Part(Shape({{-36, 12, C},
                  {-42, -22},
                  {-26, -50},
                  {2, -60},
                  {30, -52},
                  {47, -26},
                  {47, -10, C},
                  {28, -16},
                  {6, -18},
                  {-18, -12},
                  {-24, 14, C}}),
           iron, [&] {
               // From x -18 to 48 the band keeps one unit above the helmet's lower edge, so it
               // must move with that edge.
               g.Stroke(Line({{-40, -2}, {-18, -13}, {6, -19}, {28, -17}, {48, -11}}), s.gem, 5, 5, 5);
               g.Stroke(Line({{2, -60}, {10, -40}, {12, -20}}), iron.ramp.deep, 1, 3, 1);
           });
    // The plume starts at y -58, two units below the helmet's top at -60, so that no gap shows
    // between them.
    g.Part(Shape({{-2, -58, C}, {-10, -74}, {2, -92, C}, {10, -74}, {6, -58, C}}), LookOf(s.gem, 5, 1.3));
}

}  // namespace Veltrane::Figures
