// The scorpion queen who keeps the last water, and the grandmother who leads the dead.
#include "Bits.h"
#include "Wardens.h"
#include "Wraith.h"

namespace Veltrane::Figures {

namespace {

const Rgb kWhite = hex(0xffffff), kDark = hex(0x1b1222);

class ScorpionQueen : public Creature {
 public:
  explicit ScorpionQueen(bool nm) : nm(nm) {}

  void step(const Cue& c) override {
    cue = c;
    V2 centre{-14 * c.coil + 26 * c.strike - 18 * c.flinch, -48 + 1.4f * c.breath() + 5 * c.coil + 24 * c.fall};
    body = moved(centre) * turned(0.05f * std::sin(4 * kPi * c.stride) * (c.pace > 0) - 0.04f * c.coil);
    chest = body * moved({26, -6}) * turned(0.12f - 0.22f * c.coil + 0.25f * c.strike - 0.25f * c.flinch + 0.5f * c.fall);
    head = chest * moved({12, -70}) * turned(-0.12f + 0.1f * c.coil - 0.15f * c.strike + 0.03f * c.breath() + 0.2f * c.fall);
    // The tail: from behind, over the crown.
    V2 p = body({-58, -8});
    float turn = -2.62f - 0.12f * c.coil + 0.03f * c.breath() + 0.32f * c.strike + 0.3f * c.fall,
          curl = 0.335f + 0.06f * c.coil - 0.03f * c.strike - 0.02f * c.charge;
    tail.clear();
    for (int i = 0; i < 8; i++) {
      tail.push_back({p, 17 - 0.9f * i});
      p = p + polar(turn, 28 - 0.6f * i);
      turn += curl;
    }
    bulb = p;
    aim = turn;
  }

  void paint(Painter& g) const override {
    Look k = look(shell, 10, 2, 0.3f), far = inShade(k);
    g.glow(ellipse(body({0, -20}), 90, 60), water, 46, 0.16f, 0.02f);
    for (int i = 0; i < 4; i++) paintLeg(g, i, true, far);
    paintClaw(g, far, true);
    paintTail(g, k);
    paintTrunk(g, k);
    for (int i = 0; i < 4; i++) paintLeg(g, i, false, k);
    paintChest(g, k);
    {
      At here(g, head);
      paintHead(g, k);
    }
    paintClaw(g, k, false);
    paintBulb(g, k);
    g.rimLight(nm ? hex(0xffb0a0) : hex(0xffeed0), 0.5);
  }
  Rgb soul() const override { return water; }

 private:
  bool nm;
  Rgb shell = nm ? hex(0x8a5a48) : hex(0xb86c34), belly = nm ? hex(0xc8a08a) : hex(0xf4cc88), water = nm ? hex(0xe0303e) : hex(0x3fd8d0),
      tile = nm ? hex(0x6a3a3a) : hex(0xb8583a);
  Cue cue;
  Xf body, chest, head;
  Brush tail;
  V2 bulb;
  float aim = 0;

  void cracks(Painter& g, V2 o, float r) const {
    if (!nm) return;
    for (int i = 0; i < 5; i++) {
      float a = i * 1.3f;
      g.stroke(line({o, o + polar(a, r * 0.5f), o + polar(a + 0.4f, r), o + polar(a + 0.1f, r * 1.4f)}), hex(0x3a1c1c), 0.6f, 2.4f, 0.4f);
    }
  }
  void paintLeg(Painter& g, int i, bool away, const Look& k) const {
    static const float spread[] = {-96, -58, -8, 36};
    float phase = cue.stride * 2 + 0.5f * ((i + away) & 1), x = 0, up = 0;
    phase -= std::floor(phase);
    if (cue.pace > 0) {
      x = phase < 0.5f ? mix(16, -16, phase * 2) : mix(-16, 16, phase * 2 - 1);
      up = phase < 0.5f ? 0 : 14 * std::sin(2 * kPi * (phase - 0.5f));
    }
    V2 root = body({-40.f + 22 * i + (away ? 8 : 0), 6}), foot{spread[i] + x + (away ? 16 : 0), -1 - up - (away ? 5.f : 0)};
    V2 knee{mix(root.x, foot.x, 0.62f), root.y - 20 - 4 * cue.coil};
    g.part({tube({{root, 9}, {mix(root, knee, 0.6), 9}, {knee, 7}}),
               tube({{knee, 8}, {mix(knee, foot, 0.5) + V2{foot.x < root.x ? -5.f : 5.f, -4}, 6}, {foot, 0.4f}})},
        k, [&] {
          for (float t : {0.2f, 0.5f}) g.stroke({mix(knee, foot, t) + V2{-10, 0}, mix(knee, foot, t) + V2{10, 0}}, belly, 3, 3, 3, 0.8f);
        });
  }
  void paintTrunk(Painter& g, const Look& k) const {
    At here(g, body);
    for (int i = 0; i < 5; i++) {
      float x = -58 + 19 * i, h = 18 + 3.4f * i;
      g.part(shape({{x - 12, -h * 0.3f}, {x - 3, -h}, {x + 17, -h - 1}, {x + 20, 0}, {x + 15, h * 0.7f}, {x - 6, h * 0.62f}}), k, [&] {
        g.patch(shape({{x - 14, h * 0.25f}, {x + 24, h * 0.2f}, {x + 20, h}, {x - 12, h}}), belly);
        g.stroke(line({{x - 4, -h * 0.7f}, {x + 6, -h * 0.75f}, {x + 13, -h * 0.6f}}), k.ramp.light, 1, 3, 0.6f);
        cracks(g, {x + 4, -4}, 11);
      });
    }
  }
  void paintChest(Painter& g, const Look& k) const {
    At here(g, chest);
    for (int i = 0; i < 4; i++) {  // a raised breast, like armour
      float y = 10 - 16 * i, w = 30 - 3.6f * i;
      g.part(shape({{-w, y - 6}, {-w * 0.7f, y - 17}, {w * 0.5f, y - 18}, {w, y - 4}, {w * 0.8f, y + 9}, {0, y + 13}, {-w * 0.8f, y + 8}}),
          k, [&] {
            g.patch(shape({{w * 0.1f, y - 20}, {w * 1.2f, y - 16}, {w * 1.2f, y + 14}, {w * 0.3f, y + 14}}), belly);
            cracks(g, {-8, y - 4}, 9);
          });
    }
    Look rope = look(hex(0xd8b880), 3, 1.5f, 0.3f), wood = look(hex(0x9a6a42), 4, 1.7f, 0.3f);  // the necklace of well buckets
    Path cord = line({{-20, -50}, {-14, -32}, {8, -22}, {26, -32}, {26, -50}});
    g.part(tube({{cord[0], 3}, {cord[20], 3.4f}, {cord.back(), 3}}, 1), rope);
    g.stroke(cord, rope.ramp.ink, 6, 6, 6);
    g.stroke(cord, rope.ramp.base, 3.6f, 3.6f, 3.6f);
    for (int i : {6, 17, 28}) {
      V2 p = cord[i];
      At bucket(g, moved(p) * turned(0.12f * std::sin(2 * kPi * cue.time + i)));
      g.part(shape({{-8, 6, C}, {8, 6, C}, {6, 20, C}, {-6, 20, C}}, 2), wood, [&] {
        for (float y : {9.f, 16.f}) g.stroke({{-10, y}, {10, y}}, hex(0xe0c890), 2, 2, 2);
      });
      g.stroke(line({{-7, 7}, {0, -1}, {7, 7}}), rope.ramp.ink, 1.4f, 1.6f, 1.4f);
      if (i == 17) g.flat(ellipse({0, 6}, 6, 1.8f), water);
    }
  }
  void paintHead(Painter& g, const Look& k) const {
    float open = std::max({cue.strike, 0.7f * cue.charge, 0.5f * cue.flinch});
    for (float side : {1.f, -1.f}) {  // mandibles
      At jaw(g, moved({20 + 9 * side, 22}) * turned(-side * (0.1f + 0.4f * open)) * scaled(side, 1));
      g.part(shape({{-4, -6}, {7, -4}, {10, 8}, {3, 22, C}, {-2, 8}}), look(hex(0x5a3428), 3, 1.6f));
    }
    g.part(shape({{-34, 2}, {-30, -22}, {-10, -36}, {16, -36}, {38, -24}, {44, -4}, {38, 14}, {24, 26}, {4, 27}, {-20, 20}}), k, [&] {
      g.patch(shape({{-6, 10}, {18, 6}, {46, 4}, {36, 40}, {-10, 40}}), belly);
      for (V2 p : {V2{-20, 8}, V2{36, 6}}) g.soft(ellipse(p, 7, 4), hex(0xe06a50), 4, 0.6f);
      cracks(g, {-18, -16}, 12);
    });
    g.stroke(line({{12, 17}, {20, 15 + 2 * open}, {29, 16}}), hex(0x7a2a2a), 1, 3, 1);
    for (Dot e : {Dot{{31, -6}, 7.4f}, Dot{{6, -5}, 10}}) {  // heavy painted lids
      paintEye(g, e.p, e.r, {water, true}, 0, cue.shut());
      if (cue.shut() > 0.6f) continue;
      float s = e.r / 10;
      g.flat(shape({{e.p.x - 15 * s, e.p.y - 8 * s, C}, {e.p.x, e.p.y - 14 * s}, {e.p.x + 13 * s, e.p.y - 5 * s, C},
                 {e.p.x + 11 * s, e.p.y - 1 * s}, {e.p.x, e.p.y - 4 * s}, {e.p.x - 11 * s, e.p.y - 1 * s}}),
          mix(water, hex(0x2a4a7a), 0.5f));
      g.stroke(
          line({{e.p.x + 12 * s, e.p.y - 2 * s}, {e.p.x, e.p.y - 5 * s}, {e.p.x - 12 * s, e.p.y - 2 * s}, {e.p.x - 19 * s, e.p.y - 9 * s}}),
          kDark, 1, 3.4f, 0.4f);
    }
    // A crown of clay roof tiles.
    Look clay = look(tile, 5, 1.8f, 0.3f), gold = look(hex(0xe9bb52), 3, 1.6f, 0.3f);
    for (int i = 0; i < 7; i++) {
      float a = -2.62f + 0.35f * i;
      if (nm && (i == 2 || i == 5)) continue;
      At up(g, moved({4, -14}) * turned(a + kPi / 2));
      float h = 44 + 12 * std::sin(kPi * i / 6);
      g.part(shape({{-9, -17, C}, {-8, -h, C}, {0, -h - 8}, {8, -h, C}, {9, -17, C}}), clay, [&] {
        g.stroke({{0, -16}, {0, -h - 4}}, clay.ramp.light, 4, 4, 3);
        g.stroke({{-7, -30}, {7, -30}}, clay.ramp.deep, 1.4f, 1.6f, 1.4f);
        g.flat(ellipse({0, -h + 1}, 3, 3), hex(0xf0c860));
      });
    }
    g.part(tube({{{-31, -16}, 5}, {{-14, -34}, 5.4f}, {{18, -35}, 5.4f}, {{40, -20}, 4.6f}}), gold, [&] {
      for (V2 p : {V2{-22, -27}, V2{2, -36}, V2{28, -31}}) g.flat(ellipse(p, 2.6f, 2.6f), water);
    });
  }
  void paintTail(Painter& g, const Look& k) const {
    for (const Dot& b : tail)
      g.part(ellipse(b.p, b.r, b.r * 0.94f), k, [&] {
        g.patch(ellipse(b.p + V2{0.5f * b.r, 0.6f * b.r}, b.r * 0.8f, b.r * 0.5f), belly);
        cracks(g, b.p, 7);
      });
  }
  // The last water of the desert, and the needle.
  void paintBulb(Painter& g, const Look& k) const {
    At here(g, moved(bulb));
    float slosh = 0.16f * std::sin(2 * kPi * cue.time) + 0.3f * cue.coil - 0.4f * cue.strike;
    g.glow(ellipse({6, 10}, 38, 38), water, 22, 0.55f + 0.4f * cue.charge, 0.05f);
    {
      At sting(g, moved({10, 12}) * turned(0.1f * aim + 0.05f - 0.3f * cue.coil + 0.45f * cue.strike));
      g.part(shape({{22, -10, C}, {40, -8}, {66, 6, C}, {42, 6}, {22, 12, C}}), look(hex(0x5a3428), 4, 1.9f));
    }
    g.part(ellipse({6, 10}, 33, 32), look(mix(water, kWhite, 0.55f), 11, 2.2f, 0.2f), [&] {
      At level(g, moved({6, 10}) * turned(slosh));
      g.patch(shape({{-40, -6}, {-20, -10}, {0, -5}, {20, -9}, {40, -5}, {40, 40}, {-40, 40}}), water);
      g.stroke(line({{-34, -6}, {-18, -10}, {0, -5}, {18, -9}, {34, -5}}), kWhite, 1.5f, 2.6f, 1.5f, 0.9f);
      for (int i = 0; i < 5; i++) {
        float t = std::fmod(cue.time + i * 0.37f, 1.f);
        g.stroke(ellipse({-16.f + 8 * i, 24 - 28 * t}, 2.4f, 2.4f, 0, 12), kWhite, 1, 1, 1, 0.8f);
      }
    });
    g.flat(ellipse({-6, -6}, 8, 5, -0.6f), kWhite, 0.9f);
    g.flat(ellipse({20, 28}, 4, 2.4f, -0.5f), kWhite, 0.6f);
    for (float a : {-2.4f, -0.6f, 1.3f})
      g.stroke(line({V2{6, 10} + polar(a - 0.32f, 33), V2{6, 10} + polar(a, 34), V2{6, 10} + polar(a + 0.32f, 33)}), k.ramp.base, 2, 6, 2);
  }
  void paintClaw(Painter& g, const Look& k, bool away) const {
    V2 root = chest({away ? 20.f : 4.f, -22}), elbow = root + V2{away ? 36.f : 26.f, away ? 2.f : 22.f},
       wrist = elbow + V2{26, away ? -26.f : -14.f} + V2{28, 4} * cue.strike + V2{-14, -20} * cue.coil + V2{-4, -24} * cue.charge;
    g.part(tube({{root, 11}, {elbow, 11}, {wrist, 9}}), k);
    float open = 0.24f + 0.4f * cue.coil - 0.2f * cue.strike + 0.06f * cue.breath(), s = away ? 1.05f : 1.35f;
    At here(g, moved(wrist) * turned(-0.35f + 0.3f * cue.strike) * scaled(s, s));
    for (float side : {1.f, -1.f}) {
      At half(g, turned(side * open));
      g.part(side > 0 ? shape({{0, -4}, {16, 4}, {34, 2}, {46, -7, C}, {34, 12}, {14, 15}, {0, 9}})
                      : shape({{-2, 10}, {-8, -6}, {8, -18}, {28, -18}, {48, -3, C}, {30, -5}, {14, 0}}),
          k, [&] {
            g.stroke(line({{4, side * 9}, {20, side * 13}, {36, side * 9}}), k.ramp.light, 0.5, 2.6f, 0.3, 0.9);
            cracks(g, {12, side * 8}, 8);
          });
    }
  }
};

// A child of the valley: a round head, a sheet, and a sleeve to hold on to.
void littleGhost(Painter& g, V2 at, float size, float time, bool angry, Rgb glow) {
  At here(g, moved(at + V2{0, 3 * std::sin(2 * kPi * time)}) * scaled(size, size));
  float w = 2 * std::sin(2 * kPi * time);
  g.glow(ellipse({0, 4}, 17, 20), glow, 9, 0.5f);
  g.part(shape({{-14, 0}, {-12, -14}, {0, -20}, {12, -14}, {14, 0}, {15, 18}, {18 + w, 28, C}, {7, 23}, {2 + w, 31, C}, {-6, 23},
             {-14 + w, 29, C}, {-14, 14}}),
      look(angry ? hex(0xd8b0c0) : hex(0xf0fff6), 7, 1.7f));
  for (float x : {-4.f, 6.f}) g.flat(ellipse({x, -4}, 2.2f, angry ? 4.f : 3.f), kDark);
  g.flat(ellipse({1, 4}, 2.2f, angry ? 4.f : 1.6f), angry ? hex(0x8a1a2a) : kDark);
  if (!angry)
    for (float x : {-9.f, 11.f}) g.soft(ellipse({x, 1}, 3, 2), hex(0xffa0a0), 2, 0.8f);
}

}  // namespace

std::unique_ptr<Creature> makeScorpionQueen(bool nm) { return std::make_unique<ScorpionQueen>(nm); }

std::unique_ptr<Creature> makeLampGrandmother(bool nm) {
  const Rgb glow = nm ? hex(0xff4a5a) : hex(0x8affc0), light = nm ? hex(0xff5a4a) : hex(0xffd88a),
            grey = nm ? hex(0xa89aa4) : hex(0xe8e4ec);
  WraithStyle s{.robe = nm ? hex(0x4a2a4a) : hex(0x7a68a0), .trim = nm ? hex(0x8a3a4a) : hex(0xc8a8d8), .hair = grey, .glow = glow,
      .skin = nm ? hex(0xc0a8b0) : hex(0xf2dccc), .veil = Veil::None, .hunch = 1.1f, .sleeve = 1.35f, .claws = false};
  s.face = [=](Painter& g, const Cue& c) {
    for (float y : {4.f, 8.f, 12.f}) g.stroke(line({{-9, y}, {-14, y + 2}, {-17, y + 6}}), hex(0xa87a70), 0.4f, 1.4f, 0.4f);
    if (nm) {
      for (Dot e : {Dot{{-1, 0}, 6}, Dot{{18, 0}, 4.8f}}) {
        g.flat(ellipse(e.p, e.r, 5), hex(0x2a0a14));
        g.glow(ellipse(e.p, 2.6f, 2.6f), glow, 5, 1);
        g.flat(ellipse(e.p, 1.8f, 1.8f), hex(0xffd0c0));
      }
      g.flat(shape({{0, 12, C}, {10, 16}, {21, 11, C}, {16, 20 + 6 * c.strike}, {6, 20 + 6 * c.strike}}), hex(0x3a0a18));
    } else {
      if (c.shut() > 0.5f || c.strike > 0.3f)
        paintArcEyes(g, {-1, 0}, {18, 0}, 5.4f, -0.8f, kDark);
      else {
        paintEye(g, {18, 0}, 4.2f, {hex(0x6a8a5a), true});
        paintEye(g, {-1, 0}, 5.6f, {hex(0x6a8a5a), true});
      }
      g.stroke(line({{3, 13}, {11, 17}, {19, 12}}), hex(0x8a3a3a), 0.8f, 2.4f, 0.8f);
      for (V2 p : {V2{-8, 8}, V2{23, 7}}) g.soft(ellipse(p, 4.6f, 2.8f), hex(0xff9a84), 3, 0.8f);
    }
  };
  s.wear = [=](Painter& g, Spot spot, const Cue& c) {
    Look hair = look(grey, 6, 1.6f, 0.2f), cloth = look(nm ? hex(0x6a2a3a) : hex(0xb85a6a), 6, 1.7f, 0.3f);
    if (spot == Spot::Behind && !nm) {  // they hold on to her sleeves
      littleGhost(g, {-58, 14}, 0.95f, c.time, false, glow);
      littleGhost(g, {-36, 44}, 0.8f, c.time + 0.4f, false, glow);
    }
    if (spot == Spot::Body) {  // patches
      const Rgb patch[] = {hex(0xd8a86a), hex(0x6a9ab0), hex(0xb87a9a)};
      const V2 at[] = {{-14, 26}, {6, 36}, {-12, 52}};
      for (int i = 0; i < 3; i++) {
        At here(g, moved(at[i]) * turned(0.2f - 0.25f * i));
        g.flat({{-7, -7}, {7, -7}, {7, 7}, {-7, 7}}, nm ? mix(patch[i], hex(0x4a1a2a), 0.6f) : patch[i]);
        for (float t : {-5.f, 0.f, 5.f}) {
          g.stroke({{t, -10}, {t, -5}}, kWhite, 1, 1.3f, 1);
          g.stroke({{t, 5}, {t, 10}}, kWhite, 1, 1.3f, 1);
        }
      }
    }
    if (spot == Spot::Head) {
      g.part(ellipse({-20, -32}, 13, 12), hair, [&] { g.stroke(line({{-30, -32}, {-20, -38}, {-10, -32}}), hair.ramp.dark, 1, 2.4f, 1); });
      g.part(shape({{-25, 10}, {-28, -14}, {-14, -31}, {8, -33}, {26, -22}, {30, -8, C}, {18, -18}, {2, -21}, {-12, -13}, {-16, 10, C}}),
          hair, [&] {
            for (float x : {-14.f, 0.f, 14.f}) g.stroke(line({{-10, -30}, {x, -25}, {x + 6, -17}}), hair.ramp.dark, 0.5f, 1.8f, 0.5f);
          });
      g.part(shape({{-30, -8}, {-16, -24}, {8, -28}, {30, -16}, {32, -9, C}, {10, -19}, {-12, -14}, {-26, 0, C}}), cloth);  // headscarf
      g.part(tube({{{-30, -46}, 1.6f}, {{-8, -24}, 1.6f}}), look(hex(0x5ac0a0), 2, 1.3f));
    }
    if (spot == Spot::Hand) {
      if (nm)  // the little ghosts are her fingers
        for (int i = 0; i < 4; i++) {
          float a = -0.9f + 0.5f * i;
          V2 tip = polar(a, 46 + 10 * std::sin(i * 2.f) + 12 * c.strike);
          g.part(tube({{{0, 0}, 5}, {tip * 0.6f + V2{0, -4}, 4.4f}, {tip, 4}}), look(hex(0xc0a8b0), 4, 1.6f));
          littleGhost(g, tip + V2{2, 0}, 0.62f, c.time + 0.2f * i, true, glow);
        }
    }
    if (spot != Spot::Front) return;
    Look pole = look(hex(0x8a5a3a), 3, 1.8f, 0.3f);  // the lamp on its long pole
    At here(g, moved({30 + 8 * c.strike, 26 - 14 * c.charge}) * turned(-0.2f * c.coil + 0.35f * c.strike));
    V2 tip{54, -124};
    g.part(tube({{{-16, 66}, 3.6f}, {{6, -10}, 3.4f}, {{26, -104}, 3}, {tip, 2}}), pole);
    float swing = 0.16f * std::sin(2 * kPi * c.time) + 0.5f * c.strike;
    At lamp(g, moved(tip) * turned(swing) * scaled(1.75f, 1.75f));
    g.glow(ellipse({0, 22}, 34, 34), light, 26, 0.28f + 0.25f * std::max(c.charge, c.strike), 0.05f);
    paintLantern(g, {0, 4}, 1, nm ? hex(0xd8b0a0) : hex(0xfff2d0), light);
    if (nm) {
      g.flat(ellipse({0, 22}, 10, 8), hex(0xfff0e0));
      g.flat(ellipse({2, 22}, 5.4f, 6), hex(0xd02a2a));
      g.flat(ellipse({2.4f, 22}, 2.2f, 4.4f), kDark);
      g.stroke(line({{-11, 22}, {0, 13}, {11, 22}}), hex(0x5a1a1a), 1, 2.4f, 1);
      g.stroke(line({{-11, 22}, {0, 31}, {11, 22}}), hex(0x5a1a1a), 1, 2.4f, 1);
    }
  };
  return makeWraith(s);
}

}  // namespace Veltrane::Figures
