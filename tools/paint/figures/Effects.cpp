/*
 * Paints light from the outfit, the colour and the frame it is given, and keeps nothing between
 * calls. PaintAura lays a breathing glow, then picks swords, petals or flames to go over it.
 * PaintSweep judges the recorded path of the blade and sends a thrust to PaintLance and a cut to
 * PaintCrescent, which also fills the ring that PaintWhirl builds.
 */
#include "Effects.h"

namespace Veltrane::Figures {

namespace {

const Rgb White = Hex(0xffffff);

// The blade lies along x with its point at `length`, which is a place, not a distance from `from`:
// 14 and 112 make a blade 98 long.
Path BladeShape(float from, float length, float half) {
    return Shape({{from, -half, C},
                  {length * 0.88f, -half * 0.78f, C},
                  {length, 0, C},
                  {length * 0.88f, half * 0.78f, C},
                  {from, half, C}},
                 2);
}

// Rounding down keeps negative input between 0 and 1: -0.25 gives 0.75. PaintWhirl relies on this.
float Fract(float v) {
    return v - std::floor(v);
}

// A fan of spirit swords that breathes behind the back.
void PaintSwordFan(Painter& g, Rgb light, const Frame& f) {
    V2 heart = f.rig.neck + V2{-14, 14};
    for (int i = 0; i < 7; i++) {
        float a = -Pi / 2 - 0.25f + (i - 3) * 0.36f, out = 34 + 3 * std::sin(2 * Pi * (f.time + i / 7.f));
        At here(g, Moved(heart + Polar(a, out)) * Turned(a));
        Path blade = BladeShape(0, 74, 3.4);
        g.Glow(blade, light, 9, 0.7, 0.1);
        g.Glow(blade, Mix(light, White, 0.35), 1, 0.85, 0.8);
        g.Glow(BladeShape(4, 64, 1.2), White, 1, 0.9, 0.8);
        g.Glow(Shape({{-2, -7, C}, {4, -4}, {6, 0}, {4, 4}, {-2, 7, C}, {0, 0}}), light, 1, 0.9, 0.8);
    }
}

void PaintPetals(Painter& g, Rgb colour, const Frame& f) {
    for (int i = 0; i < 16; i++) {
        // `fade` is 0 at both ends of the fall, which hides the jump from the ground back to the
        // top.
        float t = Fract(i * 0.618f + f.time), fade = std::sin(Pi * t), a = 2 * Pi * Fract(i * 0.37f + f.time);
        V2 p{-70.f + 150 * Fract(i * 0.754f) - 30 * t + 8 * std::sin(a), -225 + 215 * t};
        g.c.Flat(g.Fill(Ellipse(p, 4.6f * fade, 2.2f * fade, a)), Mix(colour, White, 0.3f * Fract(i * 0.3f)),
                 0.9f * fade);
    }
}

// Tongues of flame that lick up from the ground, each on its own beat.
void PaintFlames(Painter& g, Rgb light, const Frame& f) {
    for (int i = 0; i < 10; i++) {
        float t = Fract(f.time * 2 + i * 0.41f), x = -56.f + 12 * i, foot = 3.f - 8 * Fract(i * 0.618f);
        // The first sine makes the fire tallest in the middle, about 49 at the first tongue
        // against 97 at the fifth. The beat then takes it down to 0.44 of that at the lowest.
        float h = (40 + 58 * std::sin(Pi * (i + 0.5f) / 10)) * (0.72f + 0.28f * std::sin(2 * Pi * t)),
              sway = 7 * std::sin(2 * Pi * (t + 0.25f));
        Path tongue = Shape({{x, foot},
                             {x - 9, foot - 10},
                             {x - 7, foot - h * 0.42f},
                             {x - 3 + sway * 0.6f, foot - h * 0.72f},
                             {x - 5 + sway, foot - h, C},
                             {x + 5 + sway * 0.4f, foot - h * 0.6f},
                             {x + 9, foot - h * 0.25f},
                             {x + 7, foot - 6}});
        g.Glow(tongue, light, 7, 0.22, 0.3);
        g.Glow(Moved({x * 0.4f, foot * 0.4f}) * Scaled(0.6, 0.6) * tongue, Mix(light, Hex(0xffd070), 0.5), 2, 0.3, 0.5);
    }
}

// Light between two edges: a white outer rim that thins out into colour.
void PaintCrescent(Painter& g, Rgb light, const Path& outer, const Path& inner, float strength) {
    // Goes out along the outer edge and back along a line `depth` of the way to the inner one.
    // Points are paired by index, so `inner` needs at least as many as `outer`.
    auto band = [&](float depth) {
        Path p = outer;
        for (int i = (int)outer.size(); i-- > 0;) p.push_back(Mix(outer[i], inner[i], depth));
        return p;
    };
    g.Glow(band(1), light, 7, 0.34f * strength, 0.1);
    g.Glow(band(0.66f), light, 5, 0.34f * strength, 0.1);
    g.Glow(band(0.34f), Mix(light, White, 0.5), 2, 0.6f * strength, 0.3);
    g.Glow(band(0.16f), White, 1, 0.85f * strength, 0.7);
}

void PaintLance(Painter& g, Rgb light, V2 tip, V2 along, float strength) {
    for (float side : {-1.f, 0.f, 1.f}) {
        // `along` has to be a unit vector. The middle streak runs from 70 behind the tip to 12
        // past it; the side ones stop 34 short.
        V2 off = Perp(along) * (13 * side), from = tip + off - along * (side == 0 ? 70.f : 120.f),
           to = tip + off + along * (side == 0 ? 12.f : -34.f);
        Path streak = Tube({{from, 0}, {Mix(from, to, 0.7), side == 0 ? 8.f : 2.6f}, {to, 0}});
        g.Glow(streak, light, 8, 0.8f * strength, 0.2);
        g.Glow(streak, White, 1.5, 0.8f * strength, 0.6);
    }
}

}  // namespace

void PaintSword(Painter& g, const Outfit& o, const Frame& f) {
    V2 hand = f.rig.nearArm.end;
    g.Part(Tube(f.soft[Tassel].SpineOf(0.7, 1.6, 2.4), 4), LookOf(o.light, 2, 0.9));
    At here(g, Moved(hand) * Turned(f.rig.blade));
    Look steel = LookOf(Hex(0xe4f2ff), 2.5, 1.0), metal = LookOf(o.metal, 2.5, 1.0), grip = LookOf(o.sash, 2, 1.0);
    Path blade = BladeShape(14, 112, 3.2);
    g.Glow(blade, o.light, 8, 0.9);
    g.Part(Tube({{{-14, 0}, 2.2}, {{10, 0}, 2.2}}), grip);
    g.Part(blade, steel, [&] {
        g.Flat(Shape({{14, 0, C}, {112, 0, C}, {98, 4, C}, {14, 4, C}}, 2), Mix(o.light, Hex(0x5070a0), 0.4), 0.75);
        g.Stroke({{14, 0}, {104, 0}}, White, 1, 1, 0.3);
    });
    // The guard covers 8 to 17 and hides where grip and blade meet, so it comes after both.
    g.Part(Shape({{8, -7, C}, {13, -5}, {17, 0}, {13, 5}, {8, 7, C}, {10, 0}}), metal);
    g.Part(Ellipse({-15, 0}, 2.6, 2.6), metal);
}

// The area the blade has just passed: full at the blade, narrow at the tail. A thrust leaves a lance of light instead.
void PaintSweep(Painter& g, Rgb light, const Frame& f) {
    int n = (int)f.blades.size();
    if (f.trail < 0.05f || n < 3) return;
    std::vector<float> way(n, 0.f);
    float across = 0;  // how much of the way the blade cuts, rather than slides along itself
    for (int i = 1; i < n; i++) {
        V2 step = f.blades[i] - f.blades[i - 1];
        way[i] = way[i - 1] + Length(step);
        // The cross product keeps only the sideways part of a step: 10 units straight along the
        // blade add 10 to `way` and nothing to `across`.
        across += std::fabs(Cross(step, Unit(f.blades[i] - f.hands[i])));
    }
    // Besides dropping tiny moves, this keeps the division by way.back() below off zero.
    if (way.back() < 12) return;
    if (across < 0.3f * way.back())
        return PaintLance(g, light, f.blades.back(), Unit(f.blades.back() - f.hands.back()), f.trail);
    Knots tips, roots;
    for (int i = 0; i < n; i++) {
        // At the oldest sample the root equals the tip, so the band has no width. At the newest it
        // lies 45% of the way from hand to tip, and halfway along the path 72.5%.
        V2 tip = f.blades[i], root = Mix(f.hands[i], tip, Mix(1.f, 0.45f, way[i] / way.back()));
        tips.push_back(tip);
        roots.push_back(root);
    }
    PaintCrescent(g, light, Line(tips, 4), Line(roots, 4), f.trail);
}

// Half a flat ring around the body: widest at the blade, which points right or, in a mirrored view, left.
void PaintWhirl(Painter& g, Rgb light, const Frame& f, bool mirrored, bool front) {
    V2 o = f.rig.neck + V2{0, 32};
    float blade = mirrored ? Pi : 0, swept = std::clamp(f.rig.turn + 0.25f, 0.3f, 0.9f);
    Path outer, inner;
    for (int i = 0; i <= 28; i++) {
        // Width falls with the distance behind the blade: half a turn back, with `swept` at 0.9,
        // leaves 0.44. The clamp keeps points off the exact blade angle, where Fract gives 0 and a
        // single point on the empty side would jump to full width.
        float a = (front ? 0 : Pi) + Pi * std::clamp(i / 28.f, 0.001f, 0.999f),
              width = Clamp01(1 - Fract((blade - a) / (2 * Pi)) / swept);
        V2 e = Polar(a);
        outer.push_back(o + V2{e.x * 150, e.y * 42});
        inner.push_back(o + V2{e.x * Mix(150, 96, width), e.y * Mix(42, 23, width)});
    }
    PaintCrescent(g, light, outer, inner, 1);
}

void PaintSpark(Painter& g, Rgb light, const Frame& f) {
    // Continues the line of the forearm 18 units past the far hand.
    V2 at = f.rig.farArm.end + Unit(f.rig.farArm.end - f.rig.farArm.bend) * 18;
    float s = f.rig.spark;
    g.Glow(Ellipse(at, 20 * s, 20 * s), light, 14, 0.9, 0.2);
    for (int i = 0; i < 4; i++)
        g.Glow(
            Tube({{at + Polar(i * Pi / 2 + 0.3f, 30 * s), 0}, {at, 3 * s}, {at - Polar(i * Pi / 2 + 0.3f, 30 * s), 0}}),
            White, 1, 0.8, 0.7);
    g.Glow(Ellipse(at, 7 * s, 7 * s), White, 2, 1, 0.9);
}

void PaintAura(Painter& g, const Outfit& o, const Frame& f) {
    if (o.aura == Aura::None) return;
    V2 heart = Mix(f.rig.hip, f.rig.neck, 0.5);
    float breath = 1 + 0.05f * std::sin(2 * Pi * f.time);
    g.Glow(Ellipse(heart, 50 * breath, 82 * breath), o.light, 60, 0.32, 0.05);
    if (o.aura == Aura::Swords) PaintSwordFan(g, o.light, f);
    if (o.aura == Aura::Petals) PaintPetals(g, o.light, f);
    if (o.aura == Aura::Flames) PaintFlames(g, o.light, f);
}

}  // namespace Veltrane::Figures
