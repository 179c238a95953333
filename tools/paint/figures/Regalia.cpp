/*
 * Paints the ornaments that belong to particular outfits, behind the torso or on the head.
 * RegaliaOf looks an outfit's name up in a fixed table and returns a function holding up to two
 * drawing routines; called with a spot, that function draws the fitting piece or nothing. It sets
 * the torso's frame for back pieces, while head pieces use whatever place the painter has at that
 * moment. The routines keep nothing between calls: movement comes from the frame's time alone, so
 * a piece can be drawn for any frame in any order.
 */
#include "Regalia.h"

#include <map>

#include "Bits.h"

namespace Veltrane::Figures {

namespace {

const Rgb White = Hex(0xffffff);

using Draw = void (*)(Painter&, const Frame&);

// Swings between -1 and 1 and repeats when time grows by 1. The phase is a fraction of that cycle:
// 0.25 at time 0 gives 1.
float Wave(const Frame& f, float phase = 0) {
    return std::sin(2 * Pi * (f.time + phase));
}

// ---- behind the back; the painter stands in the torso: waist at 0, shoulders at -46 ----

void Firewood(Painter& g, const Frame&) {
    At wide(g, Moved({-16, -4}) * Scaled(1.15f, 1.15f));
    Look bark = LookOf(Hex(0x8a6848), 3, 1.4f, 0.2f);
    for (int i = 0; i < 6; i++) {
        // The remainders vary height and angle without chance, so the bundle is the same in each
        // frame. Stick 4 lies at {-18, -31}, turned by -1.15.
        At stick(g, Moved({-34.f + 4 * i, -36.f + 5.f * (i % 3)}) * Turned(-1.15f + 0.07f * (i % 4)));
        g.Part(Tube({{{-30, 0}, 4.4f}, {{34, 0}, 4}}), bark);
        // Centred at 35, just past the tube's last dot at 34, so the pale cut face sits on the
        // stick's end.
        g.Part(Ellipse({35, 0}, 2.6f, 4.2f), LookOf(Hex(0xe8cc98), 2, 1.2f));
    }
    // Comes after the loop to cross over all the sticks, and uses the bundle's coordinates rather
    // than those of one stick.
    g.Stroke(Line({{-46, -30}, {-30, -24}, {-8, -28}}), Hex(0xd8b878), 4, 4, 4);
}

void TortoiseShell(Painter& g, const Frame&) {
    At here(g, Moved({-33, -32}) * Turned(-0.16f));
    Look shell = LookOf(Hex(0x4a6a58), 12, 1.8f, 0.2f);
    // The larger ellipse goes first; the shell over it is 5 smaller in each direction and leaves a
    // rim of that width.
    g.Part(Ellipse({0, 0}, 31, 38), LookOf(Hex(0xa89860), 5, 1.8f));
    g.Part(Ellipse({0, 0}, 26, 33), shell, [&] {
        // One plate in the middle and eight around it. The outer centres lie at or just past the
        // edge of the 26 by 33 ellipse, so only a part of those plates falls on the shell.
        for (V2 p : {V2{0, 0}, V2{-14, -18}, V2{14, -18}, V2{-14, 18}, V2{14, 18}, V2{-26, 0}, V2{26, 0}, V2{0, -34},
                     V2{0, 34}}) {
            Path hexagon;
            // Seven points for six corners: the last repeats the first, so that the stroked line
            // comes back to its start.
            for (int i = 0; i <= 6; i++) hexagon.push_back(p + Polar(i * Pi / 3 + Pi / 6, 12));
            g.Stroke(hexagon, shell.ramp.ink, 1.6f, 1.6f, 1.6f);
        }
    });
}

void TornCloak(Painter& g, const Frame& f) {
    // Only the points of the hem and the lower ends of the folds carry w. The points at the
    // shoulders and halfway down stay put, so the cloth swings by up to 4 from a fixed top.
    float w = 4 * Wave(f);
    Look red = LookOf(Hex(0x9a2f38), 9, 1.8f);
    g.Part(Shape({{-14, -54, C},
                  {12, -52, C},
                  {4, -10},
                  {-6 + w, 34, C},
                  {-16 + w, 22, C},
                  {-24 + w, 42, C},
                  {-32 + w, 25, C},
                  {-44 + w, 38, C},
                  {-36, -8}}),
           red, [&] {
               for (float x : {-10.f, -20.f})
                   g.Stroke(Line({{-4, -48}, {x, -10}, {x - 8 + w, 34}}), red.ramp.dark, 1, 5, 2);
           });
}

void ShortCape(Painter& g, const Frame& f) {  // of jade silk, to the belt, blown back
    float w = 4 * Wave(f);
    Look jade = LookOf(Hex(0x2fa98a), 9, 1.8f);
    // These are the last five points of the outline below, with the same w. Change both together,
    // or the trim leaves the edge of the cloth.
    const Path hem = Line({{-62 + w, -2}, {-48 + w, 8}, {-36 + w, 4}, {-22 + w, 12}, {-6, 6}});
    g.Part(Shape({{12, -56, C},
                  {-12, -58, C},
                  {-38, -36},
                  {-62 + w, -2, C},
                  {-48 + w, 8},
                  {-36 + w, 4},
                  {-22 + w, 12},
                  {-6, 6, C}}),
           jade, [&] {
               for (float x : {-18.f, -34.f})
                   g.Stroke(Line({{-8, -50}, {x, -24}, {x - 8 + w, 6}}), jade.ramp.dark, 1, 5, 2);
               // Follows the folds so that the trim lies over their lower ends.
               g.Stroke(hem, Hex(0xdfe8f0), 6, 6, 6);
           });
}

void LotusCollar(Painter& g, const Frame& f) {
    // The six long petals go first, then the five short ones over them.
    for (bool back : {true, false})
        for (int i = 0; i < (back ? 6 : 5); i++) {
            // Both rows step by 0.52, and the front one starts about half a step later, at -1.05
            // against -1.3, so its petals stand in the gaps of the back row. The phase of 0.2 for
            // each petal lets the sway run round the collar.
            At here(g, Moved({-3, -40}) * Turned((back ? -1.3f : -1.05f) + 0.52f * i + 0.02f * Wave(f, i * 0.2f)));
            Look petal = LookOf(back ? Hex(0xf28aa8) : Hex(0xffc4d4), 8, 1.7f);
            float h = back ? 68 : 56;
            g.Part(Shape({{0, 4, C}, {-15, -h * 0.45f}, {0, -h, C}, {15, -h * 0.45f}}), petal, [&] {
                g.Wash({0, -h * 0.9f}, {0, -6}, Hex(0xfff4f2), 0.9f);
                g.Stroke({{0, -6}, {0, -h * 0.8f}}, petal.ramp.dark, 1, 1.6f, 0.3f);
            });
        }
}

void ThunderDrums(Painter& g, const Frame& f) {
    Look brass = LookOf(Hex(0xd8a83a), 4, 1.7f, 0.2f), skin = LookOf(Hex(0xfff0c8), 5, 1.4f);
    Path hoop;
    // An open arc from -3.5 to 0.5 radians. It shares its centre and radius of 66 with the drums,
    // which reach from -3.3 to 0.18 and so all sit on the hoop.
    for (int i = 0; i <= 20; i++) hoop.push_back(V2{-4, -52} + Polar(-3.5f + 0.2f * i, 66));
    g.Part(Ribbon([&] {
               Brush b;
               for (V2 p : hoop) b.push_back({p, 2.4f});
               return b;
           }()),
           brass);
    for (int i = 0; i < 5; i++) {
        V2 p = V2{-4, -52} + Polar(-3.3f + 0.87f * i, 66);
        g.Part(Ellipse(p, 13.5f, 13.5f), brass);
        g.Part(Ellipse(p, 10, 10), skin, [&] { PaintMotif(g, Motif::Cloud, p, 6, 0, Hex(0x3a4a9a), 1); });
        // Each drum is linked to the next one, so the last has no bolt: five drums, four bolts.
        if (i == 4) continue;
        V2 q = V2{-4, -52} + Polar(-3.3f + 0.87f * (i + 1), 66), at = p;
        for (int k = 1; k <= 5; k++) {
            // Points on the straight line between two drums are pushed outwards, by 17 at odd
            // steps and 8 at even ones, which makes the zigzag. At k = 5 the factor is 0, so the
            // bolt ends at the next drum's centre but for the wave of up to 3.
            V2 next = Mix(p, q, k / 5.f) + Unit(Mix(p, q, 0.5f) - V2{-4, -52}) *
                                               ((k & 1 ? 17.f : 8.f) * (k < 5) + 3 * Wave(f, k * 0.3f + i));
            // A wide tinted glow, then a thin white one along the same piece as its core.
            g.Glow(Tube({{at, 1.6f}, {next, 1.6f}}, 2), Hex(0xc8b0ff), 3, 0.9f);
            g.Glow(Tube({{at, 0.8f}, {next, 0.8f}}, 2), White, 1, 0.9f, 0.6f);
            at = next;
        }
    }
}

void MountainBack(Painter& g, const Frame&) {
    Look rock = LookOf(Hex(0x8a8078), 12, 1.9f, 0.2f);
    g.Part(Shape({{-76, -2, C},
                  {-70, -44},
                  {-52, -92, C},
                  {-36, -62},
                  {-16, -100, C},
                  {10, -70},
                  {36, -96, C},
                  {56, -50},
                  {66, -6, C},
                  {0, 6}}),
           rock, [&] {
               // Both caps start 3 above a peak of the outline, {-52, -92} and {36, -96}, so that
               // no rock shows over the snow. A moved peak needs its cap moved along.
               g.Flat(Shape({{-64, -68}, {-52, -95}, {-42, -74, C}, {-49, -66, C}, {-55, -72, C}}), White);
               g.Flat(Shape({{25, -84}, {36, -99}, {49, -72, C}, {41, -66, C}, {34, -74, C}}), White);
               for (V2 p : {V2{-56, -46}, V2{42, -52}, V2{48, -26}})
                   g.Stroke(Line({p, p + V2{6, 12}, p + V2{2, 24}}), rock.ramp.deep, 1, 2.6f, 0.6f);
           });
}

void CommandFlags(Painter& g, const Frame& f) {  // four flags, as generals wear them on the stage
    for (int i = 0; i < 4; i++) {
        // The angles are -2.75, -2.27, -1.57 and -1.09: the added 0.22 widens the gap between the
        // second and third pole from 0.48 to 0.70.
        float a = -2.75f + 0.48f * i + (i > 1 ? 0.22f : 0), w = 3 * Wave(f, i * 0.25f);
        At pole(g, Moved({-6, -40}) * Turned(a));
        g.Part(Tube({{{10, 0}, 2}, {{106, 0}, 1.6f}}), LookOf(Hex(0xd8a84a), 2, 1.3f));
        // The x axis runs along the pole, so the sign of y chooses the side on which the cloth
        // hangs; the two pairs hang on opposite sides.
        float s = i < 2 ? -1 : 1;
        // The two corners at y = 0 are tied to the pole and carry no w; only the free points wave.
        // The border below goes through the same points and has to change with them.
        g.Part(Shape({{100, 0, C}, {50, 0, C}, {64, s * 20 + w}, {70, s * 40 + w, C}, {88, s * 18 + w}}),
               LookOf(i % 2 ? Hex(0xfff4dc) : Hex(0xc83a32), 6, 1.6f), [&] {
                   g.Stroke(Line({{50, 0}, {64, s * 20 + w}, {70, s * 40 + w}, {88, s * 18 + w}, {100, 0}}),
                            Hex(0xf0c04a), 4, 4, 4);
                   g.Flat(Ellipse({76, s * 13 + w}, 4.6f, 4.6f), Hex(0xf0c04a));
               });
        g.Part(Shape({{104, -4, C}, {120, 0, C}, {104, 4, C}}, 2), LookOf(Hex(0xf4e4b0), 2, 1.3f));
    }
}

void HeavenlyScarf(Painter& g, const Frame& f) {  // floats over the head as if there were no weight
    Brush b;
    for (int i = 0; i <= 12; i++) {
        // The arc runs from -1.16 Pi to 0.16 Pi, so both ends come down a little below the centre.
        // Using t in the phase sends the wave along the band instead of moving it as a whole. The
        // radius grows from 1.5 at the ends to 5.9 in the middle.
        float t = i / 12.f, a = -Pi * 1.16f + Pi * 1.32f * t;
        b.push_back({V2{2, -66} + V2{std::cos(a) * (66 + 4 * Wave(f, t)), std::sin(a) * (88 + 5 * Wave(f, t * 1.5f))},
                     1.5f + 4.4f * std::sin(Pi * t)});
    }
    Look silk = LookOf(Hex(0xd8f0e4), 4, 1.6f);
    g.Part(Tube(b, 5), silk, [&] {
        Path p;
        for (const Dot& d : b) p.push_back(d.p + V2{0, 2});
        g.Stroke(p, Hex(0x8ad0c0), 1, 3, 1);
    });
}

void IceCrystals(Painter& g, const Frame&) {
    Look ice = LookOf(Hex(0xc4ecff), 5, 1.6f);
    for (int i = 0; i < 7; i++) {
        // The length depends on i alone and stays between 42 and 82, which looks irregular but
        // doesn't flicker from frame to frame. The first crystal is about 79 long.
        float a = -2.95f + 0.42f * i, len = 62 + 20 * std::sin(i * 2.2f + 1);
        At here(g, Moved({-4, -38}) * Turned(a));
        g.Part({{14, -8}, {len - 14, -7}, {len, 0}, {len - 14, 7}, {14, 8}}, ice, [&] {
            // The shaded half reaches to 9, past the outline's 8 and 7, so no light strip is left
            // along the lower edge.
            g.Flat({{14, 0}, {len, 0}, {len - 14, 9}, {14, 9}}, ice.ramp.dark, 0.8f);
            g.Stroke({{18, -3}, {len - 16, -3}}, White, 1, 2, 0.6f);
        });
    }
}

void SettingSun(Painter& g, const Frame& f) {
    V2 o{-4, -66};
    g.Glow(Ellipse(o, 60, 60), Hex(0xff4a4a), 16, 0.5f);
    g.Part(Ellipse(o, 56, 56), LookOf(Hex(0xd8323e), 18, 1.9f), [&] {
        g.Soft(Ellipse(o + V2{0, -20}, 44, 34), Hex(0xff9a5a), 14, 0.9f);
        // Five dark bars, 11 apart, whose middles thicken from 1.6 to 5.2 going down. The left
        // ends sway by 3 around -64 and so stay beyond the disc's radius of 56; no end shows on
        // the sun.
        for (int i = 0; i < 5; i++)
            g.Flat(Tube({{o + V2{-64 + 3 * Wave(f, i * 0.2f), 2.f + 11 * i}, 0.5f},
                         {o + V2{0, 1.f + 11 * i}, 1.6f + 0.9f * i},
                         {o + V2{64, 2.f + 11 * i}, 0.5f}}),
                   Hex(0x2a1620));
    });
}

void FoldedWings(Painter& g, const Frame& f) {
    for (float side : {1.f, -1.f})
        for (int i = 6; i >= 0; i--) {
            // The square term bends the row of roots into an arch: y is -52 at i = 0, about -59 at
            // i = 3 and about -50 at i = 6.
            V2 root = V2{side * (14.f + 5 * i) - 6, -52.f - 5 * i + 0.9f * i * i};
            // Pi / 2 points down; side mirrors the lean, which shrinks from 0.62 to 0.32 towards
            // the outer feathers.
            float a = Pi / 2 - side * (0.62f - 0.05f * i + 0.02f * Wave(f, i * 0.1f)), len = 46 + 9 * i;
            At here(g, Moved(root) * Turned(a));
            Look k = LookOf(Mix(Hex(0xe0482e), Hex(0xffb04a), i / 7.f), 5, 1.6f);
            g.Part(Shape({{-8, -7}, {len * 0.6f, -9}, {len, 0, C}, {len * 0.6f, 8}, {-8, 7}}), k, [&] {
                g.Wash({len * 0.5f, 0}, {len, 0}, Hex(0xffe08a), 1);
                g.Stroke({{0, 0}, {len * 0.9f, 0}}, k.ramp.deep, 1, 1.6f, 0.4f);
            });
        }
}

void DarkMoon(Painter& g, const Frame& f) {
    V2 o{-4, -74};
    g.Glow(Ellipse(o, 60, 60), Hex(0xb8a8ff), 14, 0.55f + 0.08f * Wave(f));
    g.Part(Ellipse(o, 55, 55), LookOf(Hex(0x2a2644), 16, 0), [&] {
        g.Soft(Ellipse(o + V2{14, -12}, 34, 34), Hex(0x3c3660), 14, 0.8f);
    });
    // A crescent as one outline: up the left and over the top to {46, -36} from the centre, then
    // back along a flatter inner curve to the start.
    Path rim = Shape({{o.x - 38, o.y + 42, C},
                      {o.x - 58, o.y + 4},
                      {o.x - 36, o.y - 44},
                      {o.x + 16, o.y - 56},
                      {o.x + 46, o.y - 36, C},
                      {o.x + 8, o.y - 49},
                      {o.x - 32, o.y - 34},
                      {o.x - 47, o.y + 4}});
    g.Part(rim, LookOf(Hex(0xf0eaff), 3, 1.4f));
}

void FiveStones(Painter& g, const Frame& f) {
    // Indexed by the loop below, so the number of colours has to match its five turns.
    const Rgb stones[] = {Hex(0x58c070), Hex(0xe8503a), Hex(0xe8b84a), Hex(0xf4f4f8), Hex(0x4a8ae0)};
    V2 o{-4, -68};
    Look gold = LookOf(Hex(0xf0c860), 3, 1.6f);
    Path band = Ellipse(o, 60, 60);
    // Three strokes, each narrower than the last: the ink stays visible on both sides of the gold,
    // and the highlight lies a little outside the middle.
    g.Stroke(band, gold.ramp.ink, 8, 8, 8);
    g.Stroke(band, gold.ramp.base, 5, 5, 5);
    g.Stroke(Ellipse(o, 61.5f, 61.5f), gold.ramp.light, 1.4f, 1.4f, 1.4f);
    for (int i = 0; i < 5; i++) {
        // One unit of time moves a stone by a fifth of the circle, 72 degrees. The -Pi / 2 puts
        // the first at the top at time 0.
        V2 p = o + Polar(2 * Pi * (i / 5.f + f.time / 5) - Pi / 2, 60);
        g.Glow(Ellipse(p, 15, 15), stones[i], 9, 0.7f);
        g.Part(Ellipse(p, 12.5f, 12.5f), gold);
        g.Part(Ellipse(p, 9, 9), LookOf(stones[i], 4, 1.5f));
        g.Flat(Ellipse(p + V2{2.6f, -3.4f}, 2.6f, 1.8f), White, 0.9f);
    }
}

void StarRiver(Painter& g, const Frame& f) {
    for (int lane = 0; lane < 2; lane++) {
        Brush b;
        for (int i = 0; i <= 14; i++) {
            float t = i / 14.f, a = -3.7f + 4.3f * t;
            b.push_back({V2{0, -52} + V2{std::cos(a) * (78 - 15 * lane),
                                         std::sin(a) * (72 - 10 * lane) + 9 * std::sin(6 * t + lane)},
                         (lane ? 5.f : 9.f) * std::sin(Pi * t) + 0.5f});
        }
        // Only the first lane has a visible band; the second just gives its stars a path of their
        // own, further in.
        if (lane == 0)
            g.Part(Tube(b, 4), LookOf(Hex(0x3a4a98), 7, 1.5f), [&] {
                Path p;
                for (const Dot& d : b) p.push_back(d.p);
                g.Stroke(p, Hex(0x8aa0f0), 2, 7, 2, 0.8f);
            });
        for (int i = 0; i < 15; i++) {
            // A star moves 0.2 of the way in one unit of time and wraps at 1. The sine takes its
            // size to zero at both ends, which hides the jump.
            float t = std::fmod(i / 15.f + f.time / 5 + 0.03f * lane, 1.f),
                  r = (1.6f + 2 * std::fmod(i * 0.618f, 1.f)) * std::sin(Pi * t);
            // With 13.9 instead of 14 the index stays at 13 or less, so that index + 1 is still
            // one of the 15 dots. At t = 0.5 the value is 6.95: nearly all the way from dot 6 to
            // dot 7.
            V2 p = Mix(b[(int)(t * 13.9f)].p, b[(int)(t * 13.9f) + 1].p, std::fmod(t * 13.9f, 1.f)) +
                   V2{0, 6 * std::sin(i * 2.4f)};
            g.Glow(Ellipse(p, r * 1.8f, r * 1.8f, 0, 14), Hex(0xa8c0ff), r * 1.4f, 0.8f);
            // Four points at a distance of 2r, with corners at 0.5r between them to draw the sides
            // in.
            g.Flat(Shape({{p.x, p.y - 2 * r, C},
                          {p.x + 0.5f * r, p.y - 0.5f * r},
                          {p.x + 2 * r, p.y, C},
                          {p.x + 0.5f * r, p.y + 0.5f * r},
                          {p.x, p.y + 2 * r, C},
                          {p.x - 0.5f * r, p.y + 0.5f * r},
                          {p.x - 2 * r, p.y, C},
                          {p.x - 0.5f * r, p.y - 0.5f * r}},
                         3),
                   Hex(0xfff4c8));
        }
    }
}

// ---- on the head ----

void NightMask(Painter& g, const Frame&) {
    g.Part(Shape({{-24, 17, C}, {0, 20}, {22, 19}, {43, 14, C}, {38, 34}, {20, 49}, {4, 47}, {-18, 33}}),
           LookOf(Hex(0x3a3260), 6, 1.6f), [&] {
               for (float y : {27.f, 36.f})
                   g.Stroke(Line({{-20, y}, {6, y + 4}, {40, y - 3}}), Hex(0x6a5a9a), 0.6f, 2, 0.6f);
           });
}
void PheasantPlumes(Painter& g, const Frame& f) {
    for (float s : {1.f, -1.f}) {
        float w = 6 * Wave(f, s * 0.1f);
        // The first two dots carry no w, so the plume is firm at its root and sways from the third
        // dot on. Both plumes sweep to the left; s only picks the nearer or the farther curve.
        Brush b{{{4 + 10 * s, -58}, 3},
                {{10 * s + (s > 0 ? 10 : -14), -80}, 4},
                {{(s > 0 ? 4.f : -50.f), -94 + w}, 4},
                {{(s > 0 ? -34.f : -86.f), -88 + w}, 3},
                {{(s > 0 ? -64.f : -104.f), -56 + w}, 0.4f}};
        Look k = LookOf(Hex(0xc8763a), 3, 1.5f);
        Path spineLine;
        for (const Dot& d : Spine(b, 6)) spineLine.push_back(d.p);
        g.Part(Tube(b, 6), k, [&] {
            // The direction at a point comes from its two neighbours, so the first and last point
            // get no stripe. Writing i + 1 on the left avoids an unsigned wrap on an empty line.
            for (size_t i = 1; i + 1 < spineLine.size(); i += 2) {
                // 6 to each side is more than the plume's largest radius of 4, so the stripes go
                // right across.
                V2 n = Perp(Unit(spineLine[i + 1] - spineLine[i - 1])) * 6.f;
                g.Stroke({spineLine[i] - n, spineLine[i] + n}, Hex(0x4a2420), 2, 2.4f, 2);
            }
        });
    }
}
void AntlerPin(Painter& g, const Frame&) {
    Look horn = LookOf(Hex(0xd8c09a), 3, 1.5f);
    for (float s : {1.f, -1.f}) {
        // A negative x scale mirrors the antler. The bases stand at 7 and -13, 10 to each side of
        // -3.
        At here(g, Moved({s * 10 - 3, -60}) * Scaled(s, 1));
        g.Part({Tube({{{0, 0}, 3}, {{12, -14}, 2.6f}, {{14, -32}, 0.4f}}),
                Tube({{{10, -12}, 2.2f}, {{24, -18}, 1.6f}, {{28, -28}, 0.3f}})},
               horn);
    }
}

// A null entry means that the outfit has nothing at that spot.
struct Regalia {
    Draw back = nullptr, head = nullptr;
};
// The keys have to equal the outfits' names, which AddHeroes passes in. Entries with one routine
// leave head null.
const std::map<std::string, Regalia> RegaliaOfOutfits = {{"n_truyphong", {ShortCape}},
                                                         {"n_thiethuyet", {TornCloak}},
                                                         {"n_huyenquy", {TortoiseShell}},
                                                         {"n_amda", {nullptr, NightMask}},
                                                         {"n_sonlam", {Firewood, AntlerPin}},
                                                         {"s_lien", {LotusCollar}},
                                                         {"s_loi", {ThunderDrums}},
                                                         {"s_batdong", {MountainBack}},
                                                         {"s_phaquan", {CommandFlags, PheasantPlumes}},
                                                         {"s_phong", {HeavenlyScarf}},
                                                         {"s_bang", {IceCrystals}},
                                                         {"s_huyet", {SettingSun}},
                                                         {"s_viem", {FoldedWings}},
                                                         {"s_tuyetanh", {DarkMoon}},
                                                         {"s_nguhanh", {FiveStones}},
                                                         {"s_tinhha", {StarRiver}}};

}  // namespace

Wear RegaliaOf(const std::string& outfit) {
    auto found = RegaliaOfOutfits.find(outfit);
    if (found == RegaliaOfOutfits.end()) return {};
    // The pair is captured by value, so the function holds its own copy.
    return [r = found->second](Painter& g, Spot spot, const Frame& f) {
        if (spot == Spot::Behind && r.back) {
            At here(g, f.Torso());
            r.back(g, f);
        }
        // Head pieces are left out once the turn reaches 0.49.
        if (spot == Spot::Head && r.head && f.rig.turn < 0.49f) r.head(g, f);
    };
}

}  // namespace Veltrane::Figures
