#include "Effects.h"

namespace Veltrane::Figures {

namespace {

const Rgb kWhite = hex(0xffffff);

Path bladeShape(float from, float length, float half) {
  return shape(
      {{from, -half, C}, {length * 0.88f, -half * 0.78f, C}, {length, 0, C}, {length * 0.88f, half * 0.78f, C}, {from, half, C}}, 2);
}

float fract(float v) { return v - std::floor(v); }

// A fan of spirit swords that breathes behind the back.
void paintSwordFan(Painter& g, Rgb light, const Frame& f) {
  V2 heart = f.rig.neck + V2{-14, 14};
  for (int i = 0; i < 7; i++) {
    float a = -kPi / 2 - 0.25f + (i - 3) * 0.36f, out = 34 + 3 * std::sin(2 * kPi * (f.time + i / 7.f));
    At here(g, moved(heart + polar(a, out)) * turned(a));
    Path blade = bladeShape(0, 74, 3.4);
    g.glow(blade, light, 9, 0.7, 0.1);
    g.glow(blade, mix(light, kWhite, 0.35), 1, 0.85, 0.8);
    g.glow(bladeShape(4, 64, 1.2), kWhite, 1, 0.9, 0.8);
    g.glow(shape({{-2, -7, C}, {4, -4}, {6, 0}, {4, 4}, {-2, 7, C}, {0, 0}}), light, 1, 0.9, 0.8);
  }
}

void paintPetals(Painter& g, Rgb colour, const Frame& f) {
  for (int i = 0; i < 16; i++) {
    float t = fract(i * 0.618f + f.time), fade = std::sin(kPi * t), a = 2 * kPi * fract(i * 0.37f + f.time);
    V2 p{-70.f + 150 * fract(i * 0.754f) - 30 * t + 8 * std::sin(a), -225 + 215 * t};
    g.c.flat(g.fill(ellipse(p, 4.6f * fade, 2.2f * fade, a)), mix(colour, kWhite, 0.3f * fract(i * 0.3f)), 0.9f * fade);
  }
}

// Tongues of flame that lick up from the ground, each on its own beat.
void paintFlames(Painter& g, Rgb light, const Frame& f) {
  for (int i = 0; i < 10; i++) {
    float t = fract(f.time * 2 + i * 0.41f), x = -56.f + 12 * i, foot = 3.f - 8 * fract(i * 0.618f);
    float h = (40 + 58 * std::sin(kPi * (i + 0.5f) / 10)) * (0.72f + 0.28f * std::sin(2 * kPi * t)),
          sway = 7 * std::sin(2 * kPi * (t + 0.25f));
    Path tongue = shape({{x, foot}, {x - 9, foot - 10}, {x - 7, foot - h * 0.42f}, {x - 3 + sway * 0.6f, foot - h * 0.72f},
        {x - 5 + sway, foot - h, C}, {x + 5 + sway * 0.4f, foot - h * 0.6f}, {x + 9, foot - h * 0.25f}, {x + 7, foot - 6}});
    g.glow(tongue, light, 7, 0.22, 0.3);
    g.glow(moved({x * 0.4f, foot * 0.4f}) * scaled(0.6, 0.6) * tongue, mix(light, hex(0xffd070), 0.5), 2, 0.3, 0.5);
  }
}

// Light between two edges: a white outer rim that thins out into colour.
void paintCrescent(Painter& g, Rgb light, const Path& outer, const Path& inner, float strength) {
  auto band = [&](float depth) {
    Path p = outer;
    for (int i = (int)outer.size(); i-- > 0;) p.push_back(mix(outer[i], inner[i], depth));
    return p;
  };
  g.glow(band(1), light, 7, 0.34f * strength, 0.1);
  g.glow(band(0.66f), light, 5, 0.34f * strength, 0.1);
  g.glow(band(0.34f), mix(light, kWhite, 0.5), 2, 0.6f * strength, 0.3);
  g.glow(band(0.16f), kWhite, 1, 0.85f * strength, 0.7);
}

void paintLance(Painter& g, Rgb light, V2 tip, V2 along, float strength) {
  for (float side : {-1.f, 0.f, 1.f}) {
    V2 off = perp(along) * (13 * side), from = tip + off - along * (side == 0 ? 70.f : 120.f),
       to = tip + off + along * (side == 0 ? 12.f : -34.f);
    Path streak = tube({{from, 0}, {mix(from, to, 0.7), side == 0 ? 8.f : 2.6f}, {to, 0}});
    g.glow(streak, light, 8, 0.8f * strength, 0.2);
    g.glow(streak, kWhite, 1.5, 0.8f * strength, 0.6);
  }
}

}  // namespace

void paintSword(Painter& g, const Outfit& o, const Frame& f) {
  V2 hand = f.rig.nearArm.end;
  g.part(tube(f.soft[Tassel].spineOf(0.7, 1.6, 2.4), 4), look(o.light, 2, 0.9));
  At here(g, moved(hand) * turned(f.rig.blade));
  Look steel = look(hex(0xe4f2ff), 2.5, 1.0), metal = look(o.metal, 2.5, 1.0), grip = look(o.sash, 2, 1.0);
  Path blade = bladeShape(14, 112, 3.2);
  g.glow(blade, o.light, 8, 0.9);
  g.part(tube({{{-14, 0}, 2.2}, {{10, 0}, 2.2}}), grip);
  g.part(blade, steel, [&] {
    g.flat(shape({{14, 0, C}, {112, 0, C}, {98, 4, C}, {14, 4, C}}, 2), mix(o.light, hex(0x5070a0), 0.4), 0.75);
    g.stroke({{14, 0}, {104, 0}}, kWhite, 1, 1, 0.3);
  });
  g.part(shape({{8, -7, C}, {13, -5}, {17, 0}, {13, 5}, {8, 7, C}, {10, 0}}), metal);
  g.part(ellipse({-15, 0}, 2.6, 2.6), metal);
}

// The area the blade has just passed: full at the blade, narrow at the tail. A thrust leaves a lance of light instead.
void paintSweep(Painter& g, Rgb light, const Frame& f) {
  int n = (int)f.blades.size();
  if (f.trail < 0.05f || n < 3) return;
  std::vector<float> way(n, 0.f);
  float across = 0;  // how much of the way the blade cuts, rather than slides along itself
  for (int i = 1; i < n; i++) {
    V2 step = f.blades[i] - f.blades[i - 1];
    way[i] = way[i - 1] + length(step);
    across += std::fabs(cross(step, unit(f.blades[i] - f.hands[i])));
  }
  if (way.back() < 12) return;
  if (across < 0.3f * way.back()) return paintLance(g, light, f.blades.back(), unit(f.blades.back() - f.hands.back()), f.trail);
  Knots tips, roots;
  for (int i = 0; i < n; i++) {
    V2 tip = f.blades[i], root = mix(f.hands[i], tip, mix(1.f, 0.45f, way[i] / way.back()));
    tips.push_back(tip);
    roots.push_back(root);
  }
  paintCrescent(g, light, line(tips, 4), line(roots, 4), f.trail);
}

// Half a flat ring around the body: widest at the blade, which points right or, in a mirrored view, left.
void paintWhirl(Painter& g, Rgb light, const Frame& f, bool mirrored, bool front) {
  V2 o = f.rig.neck + V2{0, 32};
  float blade = mirrored ? kPi : 0, swept = std::clamp(f.rig.turn + 0.25f, 0.3f, 0.9f);
  Path outer, inner;
  for (int i = 0; i <= 28; i++) {
    float a = (front ? 0 : kPi) + kPi * std::clamp(i / 28.f, 0.001f, 0.999f), width = clamp01(1 - fract((blade - a) / (2 * kPi)) / swept);
    V2 e = polar(a);
    outer.push_back(o + V2{e.x * 150, e.y * 42});
    inner.push_back(o + V2{e.x * mix(150, 96, width), e.y * mix(42, 23, width)});
  }
  paintCrescent(g, light, outer, inner, 1);
}

void paintSpark(Painter& g, Rgb light, const Frame& f) {
  V2 at = f.rig.farArm.end + unit(f.rig.farArm.end - f.rig.farArm.bend) * 18;
  float s = f.rig.spark;
  g.glow(ellipse(at, 20 * s, 20 * s), light, 14, 0.9, 0.2);
  for (int i = 0; i < 4; i++)
    g.glow(
        tube({{at + polar(i * kPi / 2 + 0.3f, 30 * s), 0}, {at, 3 * s}, {at - polar(i * kPi / 2 + 0.3f, 30 * s), 0}}), kWhite, 1, 0.8, 0.7);
  g.glow(ellipse(at, 7 * s, 7 * s), kWhite, 2, 1, 0.9);
}

void paintAura(Painter& g, const Outfit& o, const Frame& f) {
  if (o.aura == Aura::None) return;
  V2 heart = mix(f.rig.hip, f.rig.neck, 0.5);
  float breath = 1 + 0.05f * std::sin(2 * kPi * f.time);
  g.glow(ellipse(heart, 50 * breath, 82 * breath), o.light, 60, 0.32, 0.05);
  if (o.aura == Aura::Swords) paintSwordFan(g, o.light, f);
  if (o.aura == Aura::Petals) paintPetals(g, o.light, f);
  if (o.aura == Aura::Flames) paintFlames(g, o.light, f);
}

}  // namespace Veltrane::Figures
