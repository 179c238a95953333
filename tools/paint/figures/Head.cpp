#include "Head.h"

namespace Veltrane::Figures {

namespace {

const Rgb kLash = hex(0x1b1222), kMouth = hex(0x7c2c38), kBlush = hex(0xff8d84), kWhite = hex(0xffffff);

// ---- eyes: each in its own square, x and y from -1 to 1, outer corner at x = -1 ----

void paintIris(Painter& g, Rgb colour, float shift, float light) {
  Ramp r = ramp(colour);
  V2 o{shift, 0.04};
  g.flat(ellipse(o, 0.64, 1.0), r.ink);
  g.flat(ellipse(o, 0.57, 0.92), r.dark);
  g.soft(ellipse(o + V2{0, 0.5}, 0.5, 0.55), mix(r.light, kWhite, 0.3), 1.4, 1);
  g.flat(ellipse(o + V2{0, -0.05}, 0.25, 0.42), r.ink);
  g.soft(shape({{-1.3, -1.4}, {1.3, -1.4}, {1.2, -0.5}, {0, -0.68}, {-1.2, -0.3}}), kLash, 1.6, 0.75);
  g.flat(ellipse(o + V2{0.24f * light, -0.42}, 0.22, 0.27), kWhite);
  g.flat(ellipse(o + V2{-0.26f * light, 0.48}, 0.11, 0.14), kWhite, 0.9);
}

void paintEye(Painter& g, const Xf& at, const HeadStyle& s, float open, float light, float shift) {
  At here(g, at);
  if (open < 0.2f) {
    g.stroke(line({{-1.2, 0.1}, {-0.5, 0.55}, {0.3, 0.6}, {1.0, 0.2}}), kLash, 0.9, 2.0, 0.6);
    return;
  }
  float top = -open, lid = s.female ? 0.3f : 0.24f, wing = s.female ? -1.5f : -1.3f;
  Path white = shape(
      {{-0.98, -0.2, C}, {-0.55, top * 0.84f}, {0.1, top}, {0.78, top * 0.72f}, {1.0, 0.08, C}, {0.7, 0.74}, {0.05, 1.0}, {-0.62, 0.72}});
  Mask m = g.fill(white);
  g.c.flat(m, hex(0xfdf9f6));
  {
    Inside only(g.c, m);
    paintIris(g, s.iris, shift, light);
  }
  g.flat(shape({{wing, top * 0.5f - 0.08f, C}, {-0.62, top - lid * 0.4f}, {0.12, top - lid}, {0.88, top * 0.8f - lid * 0.5f},
             {1.1, -0.02, C}, {0.76, top * 0.66f}, {0.1, top * 0.93f}, {-0.55, top * 0.75f}, {-0.95, -0.12, C}}),
      kLash);
  if (s.female) g.stroke(line({{-1.0, top * 0.55f}, {-1.35, top * 0.75f}, {-1.6, top * 0.95f}}), kLash, 0.9, 0.7, 0.1);
  g.stroke(line({{-0.7, 0.74}, {0.0, 1.04}, {0.6, 0.86}}), kLash, 0.2, 0.8, 0.2, 0.75);
  g.stroke(line({{-0.8, top * 1.25f - lid}, {0.1, top * 1.3f - lid * 1.2f}, {0.85, top * 1.1f - lid}}), hex(0xb06a66), 0.1, 0.6, 0.1, 0.7);
}

// ---- face ----

void paintBrows(Painter& g, const HeadStyle& s, Mood mood) {
  float in = mood == Mood::Fierce || mood == Mood::Shout ? 4.5f : mood == Mood::Pain ? -3.5f : 0.5f;
  float w = s.female ? 1.5f : s.beard == Beard::Long ? 3.4f : 2.9f;
  Rgb c = s.beard == Beard::Long ? ramp(s.hair).light : mix(ramp(s.hair).ink, s.hair, 0.3);
  g.stroke(line({{-17, -8 - in * 0.5f}, {-5, -12.5f - in * 0.2f}, {9, -8 + in}}), c, w * 0.35f, w, w * 0.5f);
  g.stroke(line({{25, -8 + in}, {32, -12 - in * 0.1f}, {39.5, -9 - in * 0.5f}}), c, w * 0.5f, w, w * 0.3f);
}

void paintOpenMouth(Painter& g, float h) {
  Path open = shape({{11, 31, C}, {18, 30}, {25, 30.5, C}, {23, 31 + 7 * h}, {17, 32 + 9 * h}, {12, 31 + 6 * h}});
  g.outline(open, 0.7, kMouth);
  Mask m = g.fill(open);
  g.c.flat(m, hex(0x8c2f3c));
  Inside only(g.c, m);
  g.flat(ellipse({17, 42}, 6, 5), hex(0xf08a86));
  g.flat(shape({{8, 28}, {28, 28}, {26, 32.5}, {10, 33}}), kWhite);
}

void paintMouth(Painter& g, Mood mood) {
  if (mood == Mood::Shout || mood == Mood::Pain) return paintOpenMouth(g, mood == Mood::Shout ? 1 : 0.6f);
  float up = mood == Mood::Smile ? 2.6f : mood == Mood::Fierce ? -1.2f : 1.0f;
  g.stroke(line({{11.5, 34.5f - up * 0.5f}, {17, 35 + up}, {23.5, 33.5f - up * 0.4f}}), kMouth, 0.4, 1.3, 0.4);
  g.stroke(line({{15.5, 39}, {17.5, 39.6}, {19.5, 39}}), hex(0xd08a80), 0.1, 0.7, 0.1, 0.8);
}

Look skinLook(Rgb skin) {
  Look k = look(skin, 6.5, 1.3);
  k.ramp.dark = graded(skin, -0.11, hex(0xe08a80), 0.45);
  k.ramp.deep = graded(skin, -0.2, hex(0xc86a70), 0.5);
  k.ramp.ink = hex(0x5c2632);
  return k;
}

void paintBeard(Painter& g, const HeadStyle& s) {
  if (s.beard == Beard::None) return;
  Look hair = look(mix(s.hair, hex(0xffffff), 0.1), 5, 1.3, 0.3);
  if (s.beard == Beard::Chin) return g.part(shape({{9, 42}, {18, 45}, {28, 41}, {24, 52}, {18, 60, C}, {12, 52}}), hair);
  for (float side : {1.f, -1.f}) g.part(tube({{{17 + 2 * side, 29}, 2.4f}, {{17 + 11 * side, 32}, 2.6f}, {{17 + 14 * side, 48}, 0}}), hair);
  g.part(shape({{-3, 39}, {8, 41}, {18, 42}, {28, 40}, {38, 32}, {37, 56}, {28, 82}, {20, 104, C}, {12, 84}, {0, 62}}), hair, [&] {
    for (float x : {8.f, 16.f, 25.f}) g.stroke(line({{x, 44}, {x + 1, 66}, {18, 92}}), hair.ramp.dark, 0.4f, 1.8f, 0.3f);
  });
  for (float y : {17.f, 21.f}) g.stroke(line({{-14, y}, {-19, y + 2}, {-22, y + 6}}), hex(0xb06a5a), 0.3f, 0.9f, 0.3f, 0.8f);
}

}  // namespace

void paintFace(Painter& g, const HeadStyle& s, Mood mood) {
  Look skin = skinLook(s.skin);
  float blush = s.female ? 0.55f : 0.3f;
  g.part(shape({{-31, 0}, {-25, -5}, {-19, 4}, {-21, 18}, {-28, 17}}), skin);
  Path face = s.female ? shape({{-2, -46}, {28, -38}, {42.5, -16}, {43.5, 0}, {43, 15}, {35, 30}, {21.5, 43}, {16, 45}, {8, 43}, {-8, 36},
                             {-21, 25}, {-30, 10}, {-36, -10}, {-28, -36}})
                       : shape({{-2, -46}, {28, -38}, {42, -16}, {42.5, 0}, {43.5, 16}, {39, 32}, {27, 46.5}, {18, 49}, {8, 47.5}, {-8, 41},
                             {-20, 30}, {-29, 10}, {-36, -10}, {-28, -36}});
  g.part(face, skin, [&] {
    g.soft(ellipse({-13, 26}, 8, 4), kBlush, 4, blush);
    g.soft(ellipse({38, 25}, 4, 4), kBlush, 3, blush);
    if (s.fringe)
      g.flat(
          shape({{-40, -50}, {50, -50}, {48, -12}, {38, -7}, {30, -12}, {20, -4}, {10, -11}, {-4, -3}, {-14, -10}, {-24, 14}, {-40, 16}}),
          skin.ramp.dark, 0.85);
  });
  float open = mood == Mood::Closed ? 0 : mood == Mood::Pain ? 0.45f : mood == Mood::Fierce ? 0.72f : mood == Mood::Smile ? 0.9f : 1;
  float h = s.female ? 12.6f : 8.8f, w = s.female ? 1.05f : 0.95f;
  if (s.beard == Beard::Long) open *= 0.7f;
  paintEye(g, moved({-3, 11}) * scaled(10.6f * w, h), s, open, 1, 0.14);
  paintEye(g, moved({31.5, 11}) * scaled(-7.2f * w, h), s, open, -1, -0.04);
  paintBrows(g, s, mood);
  g.stroke(line({{23, 20.5}, {25.2, 23.6}, {22.4, 24.8}}), hex(0xa85450), 0.3, 0.9, 0.3);
  paintMouth(g, mood);
  paintBeard(g, s);
}

namespace {

// ---- hair ----

// One pointed lock: root, bend, tip, half-width.
struct Lock {
  float x0, y0, x1, y1, x2, y2, width;
};
using Locks = std::vector<Lock>;
Path lockShape(const Lock& l) { return tube({{{l.x0, l.y0 + 5}, l.width * 0.72f}, {{l.x1, l.y1}, l.width}, {{l.x2, l.y2}, 0}}, 9); }

const Locks& locksOf(const HeadStyle& s) {
  static const Locks male = {{32, -44, 46, -26, 47.5, 8, 6}, {22, -48, 39, -28, 36, -4, 8}, {12, -50, 27, -30, 21, 2, 9},
      {-26, -40, -36, -6, -27, 34, 8}, {-18, -46, -23, -20, -20, 8, 9}, {-8, -50, -9, -27, -3, -2, 10}};
  static const Locks female = {{32, -44, 47.5, -22, 44, 34, 6}, {22, -48, 40, -28, 39, -2, 8}, {12, -50, 29, -30, 27, -3, 9},
      {-26, -40, -37, 0, -25, 56, 8}, {-18, -46, -26, -20, -20, 8, 9}, {-8, -50, -12, -28, -8, -1, 9}, {2, -51, 9, -28, 10, -4, 10}};
  return s.female ? female : male;
}

void paintShine(Painter& g, const Ramp& r) {
  g.flat(shape({{-43, -16, C}, {-36, -30}, {-18, -40}, {4, -43}, {26, -39}, {44, -22, C}, {35, -30, C}, {31, -24, C}, {25, -34, C},
             {17, -28, C}, {10, -37, C}, {1, -30, C}, {-8, -36, C}, {-15, -26, C}, {-22, -32, C}, {-30, -19, C}, {-35, -24, C}}),
      mix(r.light, hex(0x9fb8ff), 0.4), 0.7);
}

// Skull cap and locks are one shape; dark halves and lines part the locks.
void paintFringe(Painter& g, const Locks& locks, const Look& hair) {
  std::vector<Path> all{shape({{0, -57}, {26, -52}, {42, -36}, {46, -18}, {38, -26}, {24, -34}, {8, -34}, {-10, -30}, {-22, -14}, {-28, 8},
      {-37, 14}, {-44, -8}, {-40, -34}, {-24, -52}})};
  for (const Lock& l : locks) all.push_back(lockShape(l));
  g.part(all, hair, [&] {
    for (const Lock& l : locks)
      g.flat(lockShape({l.x0 - l.width * 0.55f, l.y0 + 14, l.x1 - l.width * 0.55f, l.y1, l.x2, l.y2, l.width * 0.5f}), hair.ramp.deep, 0.8);
    paintShine(g, hair.ramp);
    for (const Lock& l : locks)
      g.stroke(line({{l.x0 * 0.2f, -56}, {l.x0 - l.width * 0.9f, l.y0 + 8}, {l.x1 - l.width, l.y1 + 4}}), hair.ramp.ink, 0.2, 0.9, 0.4);
  });
}

// She wears it loose, in two soft rolls at the back of the crown.
void paintRolls(Painter& g, const Look& hair) {
  for (const Path& roll : {shape({{-34, -42}, {-50, -50}, {-52, -66}, {-38, -74}, {-24, -66}, {-20, -52}}),
           shape({{-22, -50}, {-34, -64}, {-28, -80}, {-12, -82}, {-2, -70}, {-4, -54}})})
    g.part(roll, hair, [&] {
      V2 m{(roll[0].x + roll[30].x) * 0.5f, (roll[0].y + roll[30].y) * 0.5f};
      g.stroke(line({roll[0], m, roll[30]}), hair.ramp.ink, 0.2f, 1, 0.2f);
      g.stroke(line({m + V2{-6, -8}, m + V2{2, -10}, m + V2{9, -6}}), mix(hair.ramp.light, hex(0x9fb8ff), 0.4), 0.2f, 3, 0.2f, 0.7f);
    });
}

void paintKnot(Painter& g, const Look& hair) {
  g.part(shape({{-12, -54}, {-19, -63}, {-14, -75}, {-2, -78}, {10, -73}, {12, -61}, {6, -54}}), hair, [&] {
    g.stroke(line({{-12, -58}, {-9, -69}, {2, -77}}), hair.ramp.ink, 0.2, 0.8, 0.2);
    g.stroke(line({{2, -56}, {6, -66}, {2, -77}}), hair.ramp.ink, 0.2, 0.8, 0.2);
  });
}

// Root of the high ponytail; the tail itself is a soft part of the figure.
void paintTailRoot(Painter& g, const Look& hair) {
  g.part(shape({{-6, -54}, {-18, -68}, {-34, -70}, {-46, -58}, {-50, -38}, {-38, -46}, {-26, -48}}), hair, [&] {
    g.stroke(line({{-10, -58}, {-28, -62}, {-44, -46}}), hair.ramp.ink, 0.2, 0.9, 0.2);
  });
}

void paintLoops(Painter& g, const Look& hair) {
  for (float s : {1.f, -1.f}) {
    At here(g, moved({s > 0 ? 14.f : -20.f, -58}) * turned(s * 0.5f) * scaled(s > 0 ? 0.8 : 1, 1));
    Path ring = tube({{{-5, 4}, 4.5}, {{-13, -12}, 6}, {{0, -27}, 6.5}, {{13, -12}, 6}, {{5, 4}, 4.5}}, 10);
    g.part(ring, hair, [&] {
      g.stroke(line({{-13, -4}, {-10, -20}, {2, -27}}), mix(hair.ramp.light, hex(0x9fb8ff), 0.4), 0.2, 2.2, 0.2, 0.7);
    });
  }
}

// ---- ornaments ----

void paintPin(Painter& g, const HeadStyle& s, const Look& metal, const Look& gem) {
  At here(g, s.female && s.hairdo == Hairdo::Knot ? moved({-22, -2}) : Xf{});
  g.part(tube({{{-27, -67}, 1.2}, {{21, -62}, 1.2}}), metal);
  g.part(ellipse({-29, -67}, 3.2, 3.2), gem);
  g.stroke(line({{-29, -63}, {-31, -54}, {-30, -46}}), gem.ramp.dark, 0.8, 0.9, 0.6);
  g.part(ellipse({-30, -45}, 1.8, 2.8), gem);
}

// Scholar's crown: a small cup around the knot.
void paintGuan(Painter& g, const Look& metal, const Look& gem) {
  g.part(tube({{{-24, -63}, 1.1}, {{19, -60}, 1.1}}), metal);
  g.part(shape({{-13, -52, C}, {-16, -66, C}, {-9, -63}, {-3, -73, C}, {3, -63}, {10, -65, C}, {8, -52, C}, {-3, -50}}), metal, [&] {
    g.stroke(line({{-15, -56}, {-3, -53}, {10, -56}}), metal.ramp.deep, 0.7, 0.9, 0.7);
  });
  g.part(ellipse({-3, -60}, 2.3, 3.1), gem);
}

void paintBand(Painter& g, const Look& metal, const Look& gem) {
  g.part(
      shape({{-41, -20, C}, {-20, -33}, {6, -37}, {30, -32}, {45, -20, C}, {45, -15, C}, {30, -27}, {6, -32}, {-20, -28}, {-41, -14, C}}),
      metal);
  g.part(shape({{17, -38, C}, {22, -32}, {17, -24, C}, {12, -32}}), gem);
}

void paintFlower(Painter& g, V2 at, float size, const Look& petal, const Look& heart) {
  At here(g, moved(at) * scaled(size, size));
  std::vector<Path> petals;
  for (int i = 0; i < 5; i++) petals.push_back(ellipse(polar(2 * kPi * i / 5 - 0.5f, 6), 5, 4.2, 2 * kPi * i / 5 - 0.5f));
  g.part(petals, petal, [&] {
    for (int i = 0; i < 5; i++) g.stroke({{0, 0}, polar(2 * kPi * i / 5 - 0.5f, 7)}, petal.ramp.deep, 1.2, 0.6, 0.1);
  });
  g.part(ellipse({0, 0}, 2.4, 2.4), heart);
}

void paintFlowers(Painter& g, const Look& metal, const Look& gem) {
  paintFlower(g, {-30, -36}, 1.25, gem, metal);
  paintFlower(g, {-18, -50}, 0.85, gem, metal);
  g.stroke(line({{-36, -28}, {-41, -14}, {-40, 0}}), metal.ramp.base, 0.8, 1, 0.8);
  for (float y : {-16.f, -7.f, 2.f}) g.part(ellipse({-40.5, y}, 2, 2.2), metal);
}

void paintPhoenix(Painter& g, const Look& metal, const Look& gem) {
  for (int i = 4; i >= 0; i--) {
    float a = -2.35f + 0.4f * i, len = 26 + 6 * std::sin(kPi * i / 4);
    V2 root{-3, -52}, tip = root + polar(a, len), side = perp(polar(a, 1));
    g.part(shape({{root, C}, mix(root, tip, 0.6) + side * 4, {tip, C}, mix(root, tip, 0.6) - side * 4}), metal);
    g.flat(ellipse(mix(root, tip, 0.78f), 2, 2), gem.ramp.base);
  }
  g.part(shape({{-15, -49, C}, {-12, -57}, {-3, -60}, {6, -57}, {9, -49, C}, {-3, -46}}), metal);
  g.part(ellipse({-3, -53}, 3, 3.4), gem);
}

void paintLotus(Painter& g, const Look& metal, const Look& gem) {
  for (float a : {-0.9f, 0.9f, -0.45f, 0.45f, 0.f}) {
    At here(g, moved({-3, -50}) * turned(a));
    g.part(shape({{0, 2, C}, {-5.5, -10}, {0, -25, C}, {5.5, -10}}), a == 0 ? gem : metal);
  }
  g.part(tube({{{-14, -51}, 2}, {{-3, -48}, 2.2}, {{8, -51}, 2}}), metal);
}

// A flower at the temple and an earring.
void paintJewels(Painter& g, const Look& metal, const Look& gem) {
  paintFlower(g, {-33, -22}, 0.8, gem, metal);
  g.stroke(line({{-25, 18}, {-25, 26}}), metal.ramp.base, 0.8, 0.8, 0.8);
  g.part(ellipse({-25, 28}, 2.2, 3.2), gem);
}

void paintOrnament(Painter& g, const HeadStyle& s) {
  Look metal = look(s.metal, 2.5, 1.0, 0.3), gem = look(s.gem, 2, 0.8);
  if (s.female && s.crown != Crown::Flowers) paintJewels(g, metal, gem);
  switch (s.crown) {
    case Crown::Guan: return paintGuan(g, metal, gem);
    case Crown::Pin: return paintPin(g, s, metal, gem);
    case Crown::Band: return paintBand(g, metal, gem);
    case Crown::Flowers: return paintFlowers(g, metal, gem);
    case Crown::Phoenix: return paintPhoenix(g, metal, gem);
    case Crown::Lotus: return paintLotus(g, metal, gem);
  }
}

void paintTop(Painter& g, const HeadStyle& s, const Look& hair) {
  switch (s.hairdo) {
    case Hairdo::Knot: return s.female ? paintRolls(g, hair) : paintKnot(g, hair);
    case Hairdo::Tail: return paintTailRoot(g, hair);
    case Hairdo::Loops: return paintLoops(g, hair);
  }
}

}  // namespace

Look hairLook(Rgb base, float form) {
  Look k = look(base, form, 1.3);
  k.ramp.light = graded(base, 0.1, hex(0x8fa0e8), 0.3);
  return k;
}

void paintHead(Painter& g, const HeadStyle& s, Mood mood) {
  if (s.guise == Guise::Demon) return paintDemon(g, s, mood);
  if (s.guise == Guise::Puppet) return paintPuppet(g, s, mood);
  Look hair = hairLook(s.hair, 8);
  if (s.hairdo == Hairdo::Loops) paintTop(g, s, hair);
  paintFace(g, s, mood);
  if (s.hairdo != Hairdo::Loops) paintTop(g, s, hair);
  paintFringe(g, locksOf(s), hair);
  paintOrnament(g, s);
}

void paintHeadFromBehind(Painter& g, const HeadStyle& s) {
  Look hair = hairLook(s.hair, 8);
  g.part(shape({{0, -57}, {28, -50}, {45, -24}, {44, 4}, {30, 34}, {0, 46}, {-30, 34}, {-44, 4}, {-44, -26}, {-26, -51}}), hair, [&] {
    paintShine(g, hair.ramp);
    for (float x : {-30.f, -15.f, 0.f, 15.f, 30.f})
      g.stroke(line({{x * 0.2f, -56}, {x, -20}, {x * 1.1f, 30}}), hair.ramp.ink, 0.2, 1.2, 0.2);
  });
  paintTop(g, s, hair);
  paintOrnament(g, s);
}

}  // namespace Veltrane::Figures
