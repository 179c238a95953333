// Wardens in human shape: the general who counts swords, the nun in the middle of her stroke, the lady with the mirror.
#include "Bits.h"
#include "Clips.h"
#include "Wardens.h"

namespace Veltrane::Figures {

namespace {

const Rgb kWhite = hex(0xffffff), kDark = hex(0x1b1222);

// A whole sword that stands in something; the tip is at the origin, the pommel out along +x.
void plantedSword(Painter& g, float length, Rgb steel, Rgb hilt, float burning, float time) {
  Look k = look(steel, 3, 1.5f), gold = look(hilt, 2.5f, 1.5f, 0.2f);
  g.part({{0, 0}, {10, -5}, {length - 30, -5}, {length - 30, 5}, {10, 5}}, k, [&] {
    g.flat({{0, 0}, {length, 0}, {length, 6}, {0, 6}}, k.ramp.dark, 0.8f);
    g.stroke({{4, 0}, {length - 30, 0}}, kWhite, 0.8f, 1.2f, 0.8f);
  });
  if (burning > 0)
    for (int i = 0; i < 3; i++) {
      At up(g, moved({length * (0.35f + 0.2f * i), 0}) * turned(-kPi / 2));
      paintFlame(g, {0, 3}, (17 + 7 * std::sin(2 * kPi * (time * 2 + i * 0.4f))) * burning, time + 0.3f * i, hex(0xff6a2a));
    }
  g.part(tube({{{length - 28, 0}, 2.6f}, {{length - 8, 0}, 2.4f}}), look(hex(0x4a3438), 2, 1.3f));
  g.part({{length - 33, -9}, {length - 27, -10}, {length - 27, 10}, {length - 33, 9}}, gold);
  g.part(ellipse({length - 5, 0}, 4, 4), gold);
}

}  // namespace

namespace {

// What the general wears and carries.
struct GeneralKit {
  bool nm;
  Rgb iron, rust, bronze, light;
  Look plate = look(iron, 6, 1.8f, 0.35f);

  // Every sword without a name.
  void swords(Painter& g, const Frame& f) const {
    At back(g, f.torso() * moved({-4, -34}));
    for (int i = 0; i < 11; i++) {
      float a = -3.55f + 0.34f * i + 0.01f * std::sin(2 * kPi * f.time + i), len = 118 + 16 * std::sin(i * 2.4f);
      At blade(g, turned(a));
      if (nm) g.glow(tube({{{20, 0}, 8}, {{len, 0}, 4}}), light, 10, 0.4f);
      plantedSword(g, len, mix(hex(0xa8b0c0), rust, 0.2f + 0.1f * (i % 4)), i % 3 ? bronze : hex(0x6a7a8a), nm, f.time);
    }
  }

  void armour(Painter& g, const Frame& f) const {
    g.part(shape({{-21, -54}, {0, -47}, {21, -53}, {24, -34}, {17, -14}, {0, -10}, {-16, -14}, {-24, -34}}), plate,
        [&] {  // breastplate of scales
          for (int row = 0; row < 5; row++)
            for (int i = 0; i < 7; i++)
              g.stroke(line({{-24.f + 7 * i + 3.5f * (row & 1), -50.f + 8 * row}, {-20.5f + 7 * i + 3.5f * (row & 1), -45.f + 8 * row},
                           {-17.f + 7 * i + 3.5f * (row & 1), -50.f + 8 * row}}),
                  plate.ramp.deep, 0.5f, 1.5f, 0.5f);
          for (V2 p : {V2{-14, -22}, V2{12, -44}}) g.soft(ellipse(p, 9, 8), rust, 4, 0.7f);
        });
    g.part(ellipse({4, -34}, 7.5f, 7.5f), look(bronze, 3, 1.5f), [&] {
      g.stroke(ellipse({4, -34}, 4, 4), ramp(bronze).deep, 1.2f, 1.2f, 1.2f);
    });
    for (float x : {-17.f, 9.f})
      g.part(shape({{x - 5, -3, C}, {x + 13, -3, C}, {x + 16, 24}, {x + 4, 31, C}, {x - 8, 24}}), plate, [&] {
        for (float y : {6.f, 14.f, 22.f}) g.stroke(line({{x - 10, y}, {x + 4, y + 3}, {x + 18, y}}), bronze, 1.4f, 2, 1.4f);
        g.soft(ellipse({x + 8, 24}, 8, 6), rust, 3, 0.7f);
      });
  }

  void ledger(Painter& g, const Frame& f) const {
    float sway = 4 * std::sin(2 * kPi * f.time);
    paintScroll(g, {21, 6}, 24, 5.5f, 0.3f, hex(0xf0e4c4), rust);
    Look page = look(hex(0xf4ead0), 5, 1.4f);
    g.part(shape({{15, 8, C}, {31, 12, C}, {32 + sway * 0.4f, 34}, {28 + sway, 62, C}, {14 + sway, 60, C}, {17 + sway * 0.4f, 34}}), page,
        [&] {
          for (int row = 0; row < 7; row++)
            for (int i = 0; i < 3; i++)
              g.stroke({{19.f + 4 * i + sway * row * 0.13f, 14.f + 6.6f * row}, {19.4f + 4 * i + sway * row * 0.13f, 18.f + 6.6f * row}},
                  kDark, 1.2f, 1.5f, 0.8f);
          if (nm) g.wash({22, 34}, {22, 62}, hex(0xb01a20), 0.9f);
        });
    if (nm)
      for (int i = 0; i < 3; i++) {
        float t = std::fmod(f.time * 2 + i * 0.37f, 1.f);
        g.flat(ellipse({18.f + 5 * i + sway, 63 + 34 * t * t}, 2.2f, 3.4f), hex(0xb01a20), 1 - t);
      }
  }
  // Of one who never went home.
  void helmet(Painter& g, const Frame& f) const {
    g.part(shape({{-42, 2, C}, {-45, -24}, {-28, -52}, {2, -61}, {30, -53}, {47, -28}, {47, -16, C}, {30, -27}, {8, -31}, {-16, -24},
               {-25, 4, C}}),
        plate, [&] {
          g.stroke(line({{-44, -6}, {-18, -22}, {8, -29}, {48, -17}}), bronze, 5, 5, 5);
          g.stroke(line({{4, -60}, {12, -46}, {14, -30}}), plate.ramp.light, 2, 4, 1);
          g.soft(ellipse({-26, -34}, 12, 10), rust, 5, 0.7f);
        });
    for (float s : {-1.f, 1.f})
      g.part(nm ? tube({{{4 + 26 * s, -46}, 5}, {{4 + 44 * s, -64}, 4}, {{4 + 40 * s, -88}, 0}})
                : shape({{4 + 16 * s, -44, C}, {4 + 34 * s, -52}, {4 + 40 * s, -74, C}, {4 + 24 * s, -62}}),
          look(bronze, 3, 1.6f));
    float w = 5 * std::sin(2 * kPi * f.time);
    g.part(tube({{{0, -60}, 4}, {{-6, -84}, 7}, {{-26, -94 + w * 0.4f}, 8}, {{-50, -84 + w}, 0}}),
        look(nm ? hex(0xff5a2a) : hex(0xb8403a), 4, 1.6f));
  }
  // As broad as a door.
  void blade(Painter& g, const Frame& f) const {
    Look steel = look(nm ? hex(0xe8dcc8) : hex(0xb8c0d0), 5, 2);
    g.part(tube({{{-46, 0}, 3.6f}, {{14, 0}, 3.6f}}), look(hex(0x4a3438), 2, 1.5f), [&] {
      for (float x : {-36.f, -20.f, -4.f}) g.stroke({{x, -6}, {x + 4, 6}}, bronze, 2, 2.2f, 2);
    });
    Path blade = shape({{14, -6, C}, {44, -9}, {84, -16}, {116, -12}, {130, -24, C}, {128, 0}, {112, 14}, {76, 15}, {40, 9}, {14, 6, C}});
    g.glow(blade, light, 9, 0.6f);
    g.part(blade, steel, [&] {
      g.flat(shape({{14, 2, C}, {60, 5}, {112, 6}, {132, -16, C}, {128, 20}, {40, 20}, {14, 8, C}}), kWhite, 0.5f);
      for (V2 p : {V2{52, -8}, V2{94, -6}}) g.soft(ellipse(p, 14, 5), rust, 4, 0.7f);
      g.stroke(line({{18, -2}, {70, -4}, {118, -8}}), steel.ramp.deep, 1, 1.8f, 0.6f);
    });
    g.part(shape({{8, -13, C}, {16, -10}, {19, 0}, {16, 10}, {8, 13, C}, {11, 0}}), look(bronze, 3, 1.6f));
  }

  void shoulder(Painter& g, const Frame& f) const {
    V2 a = f.rig.nearArm.root;
    At shoulder(g, moved(a) * turned(0.5f * std::atan2(f.rig.nearArm.bend.y - a.y, f.rig.nearArm.bend.x - a.x) - kPi / 4));
    for (float y : {14.f, 5.f, -5.f}) {
      float w = 17 + y * 0.16f;
      g.part(shape({{-w, y - 4, C}, {0, y - 12}, {w, y - 4, C}, {w + 2, y + 6, C}, {0, y + 10}, {-w - 2, y + 6, C}}), plate, [&] {
        g.stroke(line({{-w, y + 4}, {0, y + 7}, {w, y + 4}}), bronze, 2, 2, 2);
      });
    }
    Look jaw = look(bronze, 4, 1.7f);  // a beast's face on the shoulder
    g.part(shape({{-10, -10}, {-12, -20, C}, {-4, -16}, {4, -16}, {12, -20, C}, {10, -10}, {6, 0}, {-6, 0}}), jaw);
    for (float x : {-4.f, 4.f}) g.flat(ellipse({x, -10}, 1.8f, 2), nm ? hex(0xffb04a) : kDark);
  }
};

}  // namespace

Outfit graveGeneral(bool nm) {
  const Rgb iron = nm ? hex(0xd8ccb4) : hex(0x7a7484), rust = nm ? hex(0xa8302a) : hex(0xa8603a),
            bronze = nm ? hex(0x8a3a30) : hex(0xb88a4a);
  Outfit o{.name = "thutrungtuong", .coat = nm ? hex(0x5a2a2c) : hex(0x5a5468), .robe = nm ? hex(0x3a1a20) : hex(0x7a3434),
      .trim = bronze, .sash = hex(0x3a2c34), .light = nm ? hex(0xff5a2a) : hex(0xb8a8ff), .gem = rust, .metal = iron,
      .sleeve = Sleeve::Bound, .over = Over::None, .motif = Motif::None, .hairdo = Hairdo::Knot, .crown = Crown::Band,
      .hair = nm ? hex(0xd8d0cc) : hex(0xb4b2bc), .iris = nm ? hex(0xff4a2a) : hex(0x8a7ad0), .sword = false, .beard = Beard::Long};
  const GeneralKit kit{nm, iron, rust, bronze, o.light};
  o.wear = [=](Painter& g, Spot spot, const Frame& f) {
    switch (spot) {
      case Spot::Behind: return kit.swords(g, f);
      case Spot::Body: kit.armour(g, f); return kit.ledger(g, f);
      case Spot::Head: return kit.helmet(g, f);
      case Spot::Hand: return kit.blade(g, f);
      case Spot::Front: return kit.shoulder(g, f);
      default: return;
    }
  };
  return o;
}

namespace {

// What the nun wears and carries.
struct NunKit {
  bool nm;
  Rgb ice, bronze, red, light, trim;
  Look frost = look(ice, 4, 1.6f, 0.2f);
  Look metal = look(bronze, 5, 1.8f, 0.25f);

  // Bell fragments behind her head.
  void halo(Painter& g, const Frame& f) const {
    V2 heart = f.rig.head + V2{-6, -4};
    g.glow(ellipse(heart, 78, 78), light, 26, 0.3f);
    for (int i = 0; i < 12; i++) {
      float a = 2 * kPi * (i / 12.f + f.time / 12), r = 76 + 3 * std::sin(2 * kPi * f.time + i), w = 0.17f + 0.05f * std::sin(i * 2.6f);
      Path piece;
      for (float t : {-1.f, -0.3f, 0.4f, 1.f}) piece.push_back(heart + polar(a + w * t, r + 11 + 2 * std::sin(i + t * 5)));
      for (float t : {1.f, 0.2f, -0.5f, -1.f}) piece.push_back(heart + polar(a + w * t, r - 9 + 2.5f * std::sin(i * 2 + t * 4)));
      if (nm) g.glow(piece, red, 6, 0.7f);
      g.part(piece, metal, [&] {
        g.stroke(
            line({heart + polar(a - w, r + 5), heart + polar(a, r + 6), heart + polar(a + w, r + 5)}), metal.ramp.light, 1.6f, 2.4f, 1.6f);
      });
    }
  }

  void beads(Painter& g, const Frame& f) const {
    Path beads = line({{-11, -50}, {-9, -30}, {2, -22}, {11, -32}, {11, -50}});
    for (size_t i = 0; i < beads.size(); i += 4) g.part(ellipse(beads[i], 3.4f, 3.4f), look(hex(0x8a5a3a), 2, 1.2f));
    if (nm)
      for (const Path& p : {line({{-12, -48, C}, {-4, -34, C}, {-10, -22, C}, {2, -8, C}, {-4, 12, C}, {8, 34, C}, {0, 60, C}}, 1),
               line({{-4, -34, C}, {10, -28, C}, {14, -12, C}}, 1), line({{-4, 12, C}, {-18, 26, C}, {-16, 48, C}}, 1)}) {
        for (size_t i = 0; i + 1 < p.size(); i++) {
          g.glow(tube({{p[i], 3}, {p[i + 1], 3}}, 2), red, 6, 0.7f);
          g.stroke({p[i], p[i + 1]}, red, 3.4f, 3.4f, 3.4f);
          g.stroke({p[i], p[i + 1]}, hex(0xffd0c0), 1.2f, 1.2f, 1.2f);
        }
      }
  }

  void hood(Painter& g, const Frame& f) const {
    if (!nm) {
      HeadStyle face{true, hex(0xe4edf6), hex(0x6a86ac), hex(0x7ab8e8)};
      face.fringe = false;
      paintFace(g, face, f.mood == Mood::Shout ? Mood::Shout : f.mood == Mood::Pain ? Mood::Pain : Mood::Closed);
      for (V2 p : {V2{-12, 20}, V2{33, 20}}) g.part(tube({{p, 2.4f}, {p + V2{0, 9}, 0.3f}}), frost);  // frozen tears
    }
    Look hood = look(nm ? hex(0xb4c0d4) : hex(0xf4f9fd), 9, 1.8f, 0.3f);
    g.part(shape({{-26, -60, C}, {4, -62}, {34, -48}, {49, -20}, {47, 12, C}, {42, -12}, {28, -30}, {4, -35}, {-16, -26}, {-27, -2},
               {-27, 40, C}, {-54, 56, C}, {-56, 10}, {-48, -32}}),
        hood, [&] {
          g.stroke(line({{47, 12}, {42, -12}, {28, -30}, {4, -35}, {-16, -26}, {-27, -2}, {-27, 40}}), trim, 4, 4, 4);
          for (float x : {-34.f, -42.f}) g.stroke(line({{-16, -58}, {x, -20}, {x, 44}}), hood.ramp.dark, 1, 5, 2);
        });
    if (nm) {  // the face is the mouth of a bell
      g.part(ellipse({8, 4}, 35, 41, -0.06f), metal, [&] { g.stroke(ellipse({8, 4}, 31, 37, -0.06f), metal.ramp.light, 2, 2, 2); });
      Path deep = ellipse({9, 5}, 27, 33, -0.06f);
      g.flat(deep, hex(0x1a0a14));
      g.glow(ellipse({9, 8}, 20, 25), red, 12, 0.7f);
      g.flat(ellipse({9, 12}, 16, 20), hex(0x5a1020), 0.8f);
      float swing = 7 * std::sin(2 * kPi * f.time);
      g.part(tube({{{9, -26}, 2.4f}, {{9 + swing, 6}, 2.4f}}), metal);
      g.part(ellipse({9 + swing, 13}, 9, 10), metal);
    } else {
      for (int i = 0; i < 6; i++) {  // icicles on the hood
        V2 p{-14.f + 11 * i, -33.f + 3 * std::fabs(i - 2.2f)};
        g.part(tube({{p, 2.6f}, {p + V2{0, 8 + 5 * std::sin(i * 2.f)}, 0}}), frost);
      }
    }
  }
  // For the bell, of ice.
  void hammer(Painter& g, const Frame& f) const {
    g.glow(ellipse({66, 0}, 26, 22), light, 14, 0.6f);
    g.part(tube({{{-20, 0}, 3}, {{56, 0}, 3.4f}}), look(hex(0x7a9ac0), 2, 1.5f));
    g.part({{46, -26}, {74, -28}, {84, -10}, {84, 12}, {73, 28}, {47, 26}, {40, 8}, {40, -10}}, frost, [&] {
      g.flat({{46, -26}, {74, -28}, {68, -8}, {50, -6}}, kWhite, 0.8f);
      g.flat({{68, -8}, {84, -10}, {84, 12}, {73, 28}, {64, 10}}, frost.ramp.dark, 0.7f);
    });
    for (float a : {-0.7f, 0.2f, 0.9f})
      g.part({V2{82, 0} + polar(a + 1.5f, 6), V2{82, 0} + polar(a, 24), V2{82, 0} + polar(a - 1.5f, 6)}, frost);
  }
  // Under the arm that never came down.
  void icicles(Painter& g, const Frame& f) const {
    if (nm) return;
    for (int i = 0; i < 5; i++) {
      V2 p = mix(f.rig.nearArm.root, f.rig.nearArm.end, 0.15f + 0.17f * i) + V2{-3, 9};
      g.part(tube({{p, 3}, {p + V2{0, 13 + 9 * std::sin(i * 2.3f)}, 0.2f}}), frost);
    }
  }
};

}  // namespace

Outfit frozenNun(bool nm) {
  const Rgb ice = hex(0xc8efff), bronze = hex(0xb89058), red = hex(0xff3a4a);
  Outfit o{.name = "hanchungni", .coat = nm ? hex(0xc4cede) : hex(0xeaf3fb), .robe = hex(0xb4d2ea), .trim = hex(0x8ab4d8),
      .sash = hex(0x6a8ab4), .light = nm ? red : hex(0x9adcff), .gem = hex(0x9ae8ff), .metal = bronze, .motif = Motif::None,
      .iris = hex(0x7ab8e8), .gauze = 0.1f, .guise = Guise::Own, .sword = false};
  o.bend = [=](Pose& p) {  // her arm is still in the middle of the stroke
    if (nm || p.trail > 0.3f) return;
    float raised = 1 - std::min(1.f, std::fabs(p.lean) * 1.6f);
    p.nearHandX = mix(p.nearHandX, -16, raised);
    p.nearHandY = mix(p.nearHandY, -46, raised);
    p.blade = mix(p.blade, -2.05f, raised);
  };
  const NunKit kit{nm, ice, bronze, red, o.light, o.trim};
  o.wear = [=](Painter& g, Spot spot, const Frame& f) {
    switch (spot) {
      case Spot::Behind: return kit.halo(g, f);
      case Spot::Body: return kit.beads(g, f);
      case Spot::Head: return kit.hood(g, f);
      case Spot::Hand: return kit.hammer(g, f);
      case Spot::Front: return kit.icicles(g, f);
      default: return;
    }
  };
  return o;
}

namespace {

// The mirror as tall as its keeper; `at` is its centre.
void tallMirror(Painter& g, V2 at, float size, bool cracked, const std::function<void()>& inside) {
  At here(g, moved(at) * scaled(size, size));
  Look gold = look(cracked ? hex(0xa8803a) : hex(0xf0c860), 7, 2.2f, 0.2f);
  for (int i = 0; i < 16; i++) {  // petals of the frame
    At petal(g, turned(2 * kPi * i / 16));
    g.part(shape({{84, -14, C}, {98, -11}, {110, 0, C}, {98, 11}, {84, 14, C}}), gold, [&] {
      g.flat(ellipse({96, 0}, 4, 4), cracked ? hex(0x8a1a2a) : hex(0x7ac8f0));
    });
  }
  g.part(ellipse({0, 0}, 92, 92), gold, [&] { g.stroke(ellipse({0, 0}, 86, 86), gold.ramp.light, 3, 3, 3); });
  Path glass = ellipse({0, 0}, 78, 78);
  g.part(glass, look(cracked ? hex(0x3a1a2e) : hex(0xb8dcf4), 22, 2), [&] {
    if (!cracked) {
      g.soft(ellipse({0, 30}, 70, 40), hex(0xf4fbff), 18, 0.9f);
      g.flat({{-90, 20}, {20, -90}, {44, -90}, {-90, 46}}, kWhite, 0.4f);
      g.flat({{-90, 60}, {64, -90}, {72, -90}, {-90, 70}}, kWhite, 0.35f);
    }
    inside();
    if (cracked)
      for (int i = 0; i < 9; i++) {
        float a = i * 0.7f + 0.2f;
        V2 o{14, -10};
        g.stroke(line({{o, C}, {o + polar(a, 34), C}, {o + polar(a + 0.2f, 64), C}, {o + polar(a + 0.05f, 110), C}}, 1), hex(0xffc0c8),
            1.6f, 2.4f, 1);
      }
  });
  if (cracked) g.glow(ellipse({0, 0}, 70, 70), hex(0xff3a5a), 30, 0.25f);
}

}  // namespace

Outfit mirrorLady(bool nm) {
  const Rgb gold = hex(0xf0c860);
  Outfit lady{.name = "chapkinhnuong", .coat = hex(0xfbf7ee), .robe = hex(0xf4e2b4), .trim = gold, .sash = hex(0xc89a4a),
      .light = hex(0xffeeb0), .gem = hex(0x8ad0ff), .metal = gold, .over = Over::Scarf, .hairdo = Hairdo::Loops, .crown = Crown::Phoenix,
      .hair = hex(0xe8e0d8), .iris = hex(0x7ab0d8), .gauze = 0.1f, .sword = false, .sweep = false};
  auto blades = [](Painter& g, const Frame& f, Rgb light) {  // nine blades of light
    for (int i = 0; i < 9; i++) {
      float a = -kPi / 2 + (i - 4) * 0.38f + 0.03f * std::sin(2 * kPi * f.time + i);
      At here(g, moved(V2{-12, -124} + polar(a, 116 + 5 * std::sin(2 * kPi * (f.time + i / 9.f)))) * turned(a));
      Path blade = shape({{-30, -5, C}, {20, -5}, {40, 0, C}, {20, 5}, {-30, 5, C}}, 3);
      g.glow(blade, light, 10, 0.6f);
      g.part(blade, look(mix(light, kWhite, 0.5f), 3, 1.5f), [&] { g.stroke({{-30, 0}, {36, 0}}, kWhite, 2, 3, 0.6f); });
      g.part(shape({{-34, -9, C}, {-27, -6}, {-27, 6}, {-34, 9, C}, {-31, 0}}), look(hex(0xe9bb52), 2, 1.4f));
    }
  };
  if (!nm) {
    lady.bend = [](Pose& p) {  // court manners: the sleeves stay together
      if (p.trail > 0.3f || std::fabs(p.lean) > 0.2f) return;
      p.nearHandX = 16;
      p.nearHandY = 26;
      p.farHandX = 4;
      p.farHandY = 24;
    };
    lady.wear = [=](Painter& g, Spot spot, const Frame& f) {
      if (spot == Spot::Behind) {
        blades(g, f, hex(0xffe9a0));
        tallMirror(g, {-12, -122 + 2 * std::sin(2 * kPi * f.time)}, 0.92f, false, [] {});
      }
      if (spot == Spot::Head)
        for (float s : {-1.f, 1.f})  // golden pendants beside the face
          for (int i = 0; i < 4; i++)
            g.part(ellipse({5 + 40 * s, -10.f + 9 * i + std::sin(2 * kPi * f.time + i)}, 2.8f, 3.4f),
                look(i == 3 ? hex(0x8ad0ff) : gold, 2, 1.2f));
    };
    return lady;
  }
  // In the nightmare she stands inside the mirror; outside stands your own face.
  Outfit twin{.name = "chapkinhnuong_nm", .coat = hex(0x2a1620), .robe = hex(0x7a1828), .trim = hex(0xc8384a), .sash = hex(0x1a0e18),
      .light = hex(0xff4a5a), .gem = hex(0xff5a5a), .metal = hex(0x9a8a94), .motif = Motif::Flame, .hairdo = Hairdo::Knot,
      .crown = Crown::Pin, .hair = hex(0x1c1424), .iris = hex(0xff2a3a)};
  twin.wear = [=](Painter& g, Spot spot, const Frame& f) {
    if (spot != Spot::Behind) return;
    {
      At aside(g, moved({38, 0}));
      blades(g, f, hex(0xff6a6a));
    }
    tallMirror(g, {26, -122}, 0.95f, true, [&] {
      At inside(g, moved({36, 92}) * scaled(0.8f, 0.8f));
      Outfit wet = lady;
      wet.coat = hex(0x5a2030);
      wet.robe = hex(0x2a1420);
      wet.trim = hex(0xa8404a);
      wet.hair = hex(0xb8a8b0);
      wet.over = Over::None;
      wet.wear = nullptr;
      wet.bend = nullptr;
      static const std::vector<Frame> still = animate(clipOf(true, "portrait"), wet, true);
      Frame pose = still[0];
      pose.armed = false;
      paintFigure(g, wet, true, pose);
    });
  };
  return twin;
}

}  // namespace Veltrane::Figures
