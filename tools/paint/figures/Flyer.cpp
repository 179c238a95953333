#include "Flyer.h"

namespace Veltrane::Figures {

namespace {

const Rgb kWhite = hex(0xffffff), kDark = hex(0x1b1222);

// What all flyers share: the beat of the wings and a body that bobs against it.
class Flyer : public Creature {
 public:
  void step(const Cue& c) override {
    cue = c;
    float turns = c.time * (c.pace > 0.7f ? 3 : 2);
    beat = std::sin(2 * kPi * turns);
    drag = std::sin(2 * kPi * turns - 0.9f);
    if (c.fall > 0) {
      beat = mix(beat, -0.9f, c.fall);
      drag = mix(drag, -0.7f, c.fall);
    }
    heart = {-20 * c.coil + 44 * c.strike - 20 * c.flinch,
        height() - 6 * drag * (1 - c.fall) - 16 * c.coil + 10 * c.strike + 8 * c.flinch - 10 * c.charge - height() * 0.55f * c.fall};
    body = moved(heart) * turned(0.12f * c.pace - 0.25f * c.coil + 0.3f * c.strike - 0.4f * c.flinch - 0.15f * c.charge + 0.9f * c.fall);
  }

 protected:
  Cue cue;
  V2 heart;
  Xf body;
  float beat = 0, drag = 0;
  virtual float height() const { return -46; }
};

// ---- birds, from the side ----

class Bird : public Flyer {
 public:
  explicit Bird(const BirdStyle& s) : s(s) {
    if (s.tailLength > 60)
      for (int i = 0; i < s.tail; i++) plumes.emplace_back(9, s.tailLength * (1 - 0.12f * i), Feel{1.4, 0.5, 1.1, 0.018, 0.12, 0.4});
  }
  void step(const Cue& c) override {
    Flyer::step(c);
    head = body * moved({24 + 0.5f * s.neck + 8 * c.strike - 6 * c.coil, -20 - s.neck + 6 * c.coil + 5 * c.strike}) *
           turned(-0.12f * c.pace + 0.2f * c.coil - 0.2f * c.strike - 0.35f * c.charge);
    for (size_t i = 0; i < plumes.size(); i++)
      plumes[i].step(body({-30, 4}), {-1, 0.15f + 0.25f * i}, {-0.9f - c.pace, -0.5}, c.time * 2 + 0.2f * i);
  }
  void paint(Painter& g) const override {
    At sized(g, scaled(s.size, s.size));
    if (lit(s.glow)) g.glow(ellipse(heart, 40, 34), s.glow, 26, 0.6, 0.05);
    worn(g, Spot::Behind, body);
    paintPlumes(g);
    {
      At here(g, body);
      paintWing(g, true);
      if (plumes.empty()) paintTail(g);
      paintLegs(g);
    }
    Look k = look(s.body, 10, 1.7, 0.2);
    V2 a = body({14, -6}), b = head({-4, 8}), m = mix(a, b, 0.5) + V2{-0.25f * s.neck, 0};
    std::vector<Path> all{body * shape({{-36, 4}, {-22, -13}, {0, -19}, {18, -13}, {26, 2}, {18, 17}, {0, 22}, {-20, 15}}),
        tube({{a, 13}, {m, s.neck > 10 ? 7.f : 12.f}, {b, 11 * s.head}})};
    if (s.ragged) all += tufts(body * line({{24, 6}, {14, 19}, {-4, 22}, {-24, 14}}), 5, 8, 0.9);
    g.part(all, k, [&] { g.patch(body * shape({{30, -6}, {14, 2}, {-6, 8}, {-30, 9}, {-10, 30}, {30, 24}}), s.belly); });
    worn(g, Spot::Body, body);
    paintHead(g);
    worn(g, Spot::Head, head);
    At here(g, body);
    paintWing(g, false);
    g.rimLight(lit(s.glow) ? mix(s.glow, kWhite, 0.5) : hex(0xd8e4ff), 0.45);
  }
  Rgb soul() const override { return lit(s.glow) ? s.glow : mix(s.belly, hex(0xc0ecff), 0.5); }

 private:
  BirdStyle s;
  Xf head;
  std::vector<Chain> plumes;

  void worn(Painter& g, Spot spot, const Xf& at) const {
    if (!s.wear) return;
    At here(g, at);
    s.wear(g, spot, cue);
  }
  Path feather(V2 root, V2 d, float length, float width) const {
    V2 tip = root + d * length, n = perp(d) * width;
    if (s.blades) return {root - n * 0.6f, mix(root, tip, 0.7f) - n, tip, mix(root, tip, 0.75f) + n * 0.5f, root + n * 0.6f};
    if (s.ragged)
      return {root - n, mix(root, tip, 0.6f) - n, mix(root, tip, 0.75f) - n * 0.2f, mix(root, tip, 0.85f) - n, tip,
          mix(root, tip, 0.8f) + n * 0.3f, mix(root, tip, 0.55f) + n, root + n};
    return shape({root, mix(root, tip, 0.6f) + n, {tip, C}, mix(root, tip, 0.6f) - n}, 6);
  }
  void paintWing(Painter& g, bool away) const {
    V2 root = away ? V2{10, -11} : V2{2, -10}, wrist = root + V2{away ? 6.f : -3.f, -33 * beat - 4},
       end = wrist + V2{away ? -10.f : -26.f, -42 * drag - 5};
    Look k = look(s.wing, 7, 1.6, away ? 0 : 0.3f);
    if (away) k = inShade(k);
    V2 out = unit(end - wrist), back = unit(V2{-1, 0.22f - 0.12f * beat});
    for (int i = 8; i >= 0; i--) {
      float t = i / 8.f;
      V2 at = t < 0.45f ? mix(root, wrist, t / 0.45f) : mix(wrist, end, (t - 0.45f) / 0.6f), d = unit(mix(back, out, t * t));
      Path p = feather(at, d, 32 + 22 * t, 5.6f);
      g.part(p, k, [&] {
        V2 tip = at + d * (32 + 22 * t);
        g.wash(mix(at, tip, 0.55f), mix(at, tip, 0.8f), away ? ramp(s.tip).dark : s.tip, 1);
        if (s.blades) g.stroke({at, tip}, kWhite, 0.5f, 1, 0.3f, 0.9f);
      });
    }
    if (s.blades) return g.part(tube({{root, 6}, {wrist, 5}, {mix(wrist, end, 0.7), 2}}), look(s.body, 4, 1.5));
    g.part(tube({{root, 8}, {wrist, 5}, {mix(wrist, end, 0.4), 1}}), away ? inShade(look(s.body, 5, 1.5)) : look(s.body, 5, 1.5));
    for (int i = 4; i >= 0; i--) {  // coverts
      V2 at = mix(root, wrist, i / 4.f);
      g.part(feather(at, unit(mix(back, out, 0.15f * i)), 19, 5), look(mix(s.wing, s.body, 0.6f), 5, 1.3));
    }
  }
  void paintTail(Painter& g) const {
    for (int i = s.tail - 1; i >= 0; i--) {
      float a = kPi - 0.3f + 0.22f * i - 0.1f * drag;
      g.part(feather({-28, 4}, polar(a), s.tailLength, 5.5f), look(s.wing, 5, 1.5), [&] {
        g.wash(V2{-28, 4} + polar(a, s.tailLength * 0.5f), V2{-28, 4} + polar(a, s.tailLength * 0.85f), s.tip, 1);
      });
    }
  }
  void paintPlumes(Painter& g) const {
    for (const Chain& p : plumes) {
      if (lit(s.glow)) g.glow(tube(p.spineOf(3, 6, 0), 5), s.glow, 8, 0.5f, 0.1f);
      g.part(tube(p.spineOf(3, 6, 0), 5), look(s.wing, 4, 1.5), [&] { g.stroke(p.p, s.tip, 0.5f, 4, 0.2f); });
    }
  }
  void paintLegs(Painter& g) const {
    for (float x : {2.f, -8.f})
      g.part({tube({{{x, 18}, 2.6f}, {{x - 4, 29}, 1.8f}}), tube({{{x - 4, 28}, 1.8f}, {{x + 3, 33}, 0.4f}}),
                 tube({{{x - 4, 28}, 1.8f}, {{x - 9, 33}, 0.4f}})},
          look(s.beak, 2, 1.2));
  }
  void paintHead(Painter& g) const {
    At here(g, head * scaled(s.head, s.head));
    Look k = look(s.body, 8, 1.7, 0.2);
    float jaw = std::max({cue.strike, cue.charge, 0.5f * cue.flinch}), b = s.bill;
    {
      At low(g, moved({11, 5}) * turned(0.6f * jaw));
      g.part(shape({{0, -3, C}, {b * 0.8f, -1 + s.hook * 0.4f, C}, {b * 0.4f, 4}, {0, 4, C}}),
          look(graded(s.beak, -0.12f, s.beak, 0), 3, 1.3));
    }
    std::vector<Path> all{ellipse({0, 0}, 17, 16)};
    if (s.ragged) all += tufts(line({{-14, 10}, {-17, 0}, {-11, -12}, {0, -16}}), 4, 7, -0.6);
    g.part(all, k, [&] { g.patch(ellipse({3, 12}, 13, 8), s.belly); });
    g.part(shape({{11, -6, C}, {13 + b * 0.5f, -4}, {13 + b, 2 + s.hook, C}, {11 + b * 0.5f, 4 + s.hook * 0.2f}, {11, 6, C}}),
        look(s.beak, 3, 1.4));
    g.flat(ellipse({15 + b * 0.15f, -2}, 1.4f, 0.8f), kDark, 0.7f);
    paintEye(g, {12, -6}, s.eye.gentle ? 4.4f : 3.6f, s.eye, 0.35, cue.shut());
    paintEye(g, {1, -4}, s.eye.gentle ? 7.4f : 6.4f, s.eye, 0.35, cue.shut());
  }
};

// ---- bats, from the front ----

class Bat : public Flyer {
 public:
  explicit Bat(const BatStyle& s) : s(s) {}
  void paint(Painter& g) const override {
    At sized(g, scaled(s.size, s.size));
    if (lit(s.glow)) g.glow(ellipse(heart, 40, 36), s.glow, 28, 0.6, 0.05);
    At here(g, body);
    paintWing(g, true);
    paintWing(g, false);
    paintBody(g);
    g.rimLight(hex(0xd8e4ff), 0.45);
  }
  Rgb soul() const override { return lit(s.glow) ? s.glow : s.veins; }

 private:
  BatStyle s;
  float height() const override { return -38; }

  void paintWing(Painter& g, bool away) const {
    At here(g, moved(away ? V2{16, -8} : V2{-13, -6}) * scaled(away ? 0.8 : -1, 1));
    float up = -0.55f - 0.6f * beat, tip = -0.1f - 0.8f * drag;  // the wing tip follows the wrist
    V2 root{0, 0}, wrist = polar(up, 40), end = wrist + polar(tip, 56);
    Look k = look(s.wing, 9, 1.7);
    if (away) k = inShade(k);
    V2 f1 = wrist + polar(tip + 0.65f, 54), f2 = wrist + polar(tip + 1.25f, 47), hip{-4, 24};
    auto sag = [&](V2 a, V2 b) { return Knot(mix(mix(a, b, 0.5), wrist, 0.28)); };
    g.part(shape({{root, C}, {wrist, C}, {end, C}, sag(end, f1), {f1, C}, sag(f1, f2), {f2, C}, sag(f2, hip), {hip, C}}), k, [&] {
      for (V2 f : {f1, f2, mix(f2, hip, 0.5f)}) {
        g.stroke({wrist, f}, k.ramp.deep, 5, 4, 1, 0.6);
        g.stroke({wrist, mix(wrist, f, 0.9f)}, s.veins, 1.4f, 1.6f, 0.4f);
        g.stroke({mix(wrist, f, 0.45f), mix(wrist, f, 0.7f) + V2{7, 4}}, s.veins, 0.8f, 1.1f, 0.2f);
      }
    });
    g.part(tube({{root, 5}, {wrist, 3.6f}, {mix(wrist, end, 0.5), 2.4f}, {end, 0.6f}}), look(s.fur, 3, 1.5));
    g.part(tube({{wrist, 2.5f}, {wrist + polar(up - 0.3f, 12), 0}}), look(hex(0xf3ead8), 2, 1.2));
  }
  void paintBody(Painter& g) const {
    Look fur = look(s.fur, 10, 1.7, 0.2);
    for (float x : {14.f, -12.f}) {
      Path ear = shape({{x - 9, -14, C}, {x - 9 + x * 0.3f, -34}, {x + x * 0.7f, -54, C}, {x + 10 + x * 0.2f, -32}, {x + 9, -14, C}});
      g.part(ear, fur, [&] { g.patch(moved({x * 0.4f, -8}) * scaled(0.6, 0.66) * ear, mix(s.belly, hex(0xd87888), 0.4)); });
    }
    for (V2 f : {V2{-6, 24}, {10, 24}})
      g.part({tube({{f, 2.6f}, {f + V2{-2, 9}, 2}}), tube({{f + V2{-2, 8}, 1.8f}, {f + V2{4, 13}, 0.4f}}),
                 tube({{f + V2{-2, 8}, 1.8f}, {f + V2{-6, 13}, 0.4f}})},
          look(s.fur, 2, 1.2));
    std::vector<Path> all{ellipse({1, 0}, 28, 26)};
    all += tufts(line({{22, 17}, {10, 25}, {-6, 25}, {-20, 18}, {-27, 4}, {-24, -8}}), 7, 7, 0.6);
    g.part(all, fur, [&] { g.patch(shape({{-12, 22}, {-4, 12}, {10, 9}, {26, 12}, {20, 30}, {-4, 34}}), s.belly); });
    float jaw = std::max({cue.strike, cue.charge, 0.5f * cue.flinch, s.annoyed ? 0.f : 0.2f});
    if (jaw > 0.1f)
      g.flat(shape({{2, 8, C}, {13, 10}, {24, 7, C}, {22, 10 + 9 * jaw}, {13, 13 + 12 * jaw}, {5, 11 + 8 * jaw}}), hex(0x6a1c30));
    else
      g.stroke(line({{7, 13}, {13, 10}, {20, 13}}), fur.ramp.ink, 0.8f, 2, 0.8f);
    for (float x : {5.f, 19.f}) g.part(Path{{x, 9}, {x + 4.4f, 9}, {x + 2.2f, jaw > 0.1f ? 18.f : 14.f}}, look(hex(0xfffaf0), 2, 0.7f));
    g.flat(ellipse({14, 4}, 3, 2), fur.ramp.ink);
    if (s.annoyed) {
      for (Dot e : {Dot{{3, -5}, 8.2f}, Dot{{20, -5}, 6.6f}}) {
        paintEye(g, e.p, e.r, {s.eye.colour, true}, 0, cue.shut());
        g.part(shape({{e.p.x - e.r * 1.2f, e.p.y - e.r * 1.3f, C}, {e.p.x + e.r * 1.2f, e.p.y - e.r * 1.3f, C},
                         {e.p.x + e.r * 1.1f, e.p.y - 1, C}, {e.p.x - e.r * 1.1f, e.p.y - 1, C}},
                   3),
            fur);
      }
      g.stroke({{-4, -15}, {8, -11}}, kDark, 1, 3, 1);
      return g.stroke({{28, -15}, {17, -11}}, kDark, 1, 3, 1);
    }
    paintEye(g, {20, -5}, 6.2f, s.eye, 0.35, cue.shut());
    paintEye(g, {3, -4}, 8.4f, s.eye, 0.35, cue.shut());
  }
};

// ---- a moth with a sleeping face on each wing ----

class SoulMoth : public Flyer {
 public:
  void paint(Painter& g) const override {
    const Rgb pale = hex(0xd9f5d0), green = hex(0x7fd8a8), glow = hex(0x9affc8);
    At here(g, body);
    g.glow(ellipse({0, 0}, 46, 36), glow, 26, 0.5f + 0.5f * cue.charge + 0.6f * cue.strike, 0.05);
    for (int i = 0; i < 9; i++) {  // dust
      float t = std::fmod(i * 0.618f + cue.time, 1.f);
      g.glow(ellipse({-30.f - 40 * t + 6 * i, -30.f + 70 * std::fmod(i * 0.37f, 1.f) + 16 * t}, 2.4f, 2.4f, 0, 10), glow, 2,
          std::sin(kPi * t), 0.2);
    }
    float flap = 0.72f + 0.28f * beat;
    for (bool away : {true, false}) {
      At wing(g, moved({away ? 6.f : -4.f, -6}) * turned(away ? 0.25f : -0.1f) * scaled((away ? 0.78f : -1) * flap, 1));
      Look k = look(pale, 10, 1.7, 0.2);
      if (away) k = inShade(k);
      g.part(shape({{0, 6, C}, {14, 8}, {34, 14}, {40, 32, C}, {24, 44}, {8, 30}}), k, [&] {
        g.stroke(line({{12, 34}, {30, 34}, {38, 20}}), green, 2, 4, 1);
      });
      g.part(shape({{0, 2, C}, {10, -30}, {40, -48}, {66, -42, C}, {62, -14}, {40, 8}, {12, 12}}), k, [&] {
        g.stroke(line({{14, -30}, {42, -44}, {62, -38}, {58, -14}}), green, 3, 6, 2);
        for (float x : {28.f, 46.f}) g.stroke(line({{x - 6, -22}, {x, -18}, {x + 6, -22}}), hex(0x3a6a58), 1, 2.2f, 1);  // a face asleep
        g.stroke(line({{33, -8}, {37, -6}, {41, -8}}), hex(0x3a6a58), 0.8f, 1.8f, 0.8f);
        for (float x : {24.f, 50.f}) g.soft(ellipse({x, -12}, 4, 2.6f), hex(0xf0a0a0), 2, 0.7f);
      });
    }
    std::vector<Path> fluff{tube({{{0, -16}, 11}, {{-2, 6}, 10}, {{-8, 30}, 3}})};
    fluff += tufts(line({{-12, 14}, {-12, 0}, {-10, -14}}), 3, 6, 0.6);
    fluff += tufts(line({{11, -16}, {12, -4}, {8, 10}}), 3, 6, 0.6);
    g.part(fluff, look(hex(0xf4f0dc), 6, 1.6), [&] {
      for (float y : {14.f, 21.f}) g.stroke({{-14, y}, {6, y}}, green, 2, 2.6f, 2);
    });
    for (float side : {-1.f, 1.f}) {
      V2 tip{6 + 14 * side, -44 - 2 * beat};
      g.stroke(line({{3 + 3 * side, -24}, {4 + 10 * side, -34}, tip}), hex(0x3a6a58), 2.4f, 1.8f, 0.8f);
      g.flat(ellipse(tip, 2.6f, 2.6f), green);
    }
    paintEye(g, {9, -18}, 3.8f, {hex(0x3a8a6a), true}, 0, cue.shut());
    paintEye(g, {-1, -17}, 5.2f, {hex(0x3a8a6a), true}, 0, cue.shut());
    g.rimLight(glow, 0.4);
  }
  Rgb soul() const override { return hex(0x9affc8); }
};

// ---- a folded prayer ----

class PaperCrane : public Flyer {
 public:
  void paint(Painter& g) const override {
    const Rgb glow = hex(0xffe9a8);
    Look paper = look(hex(0xfaf8f2), 12, 1.7), fold = paper, deep = paper;
    fold.ramp.light = fold.ramp.base = hex(0xd9dce8);
    fold.ramp.dark = hex(0xc0c6dc);
    deep.ramp.light = deep.ramp.base = hex(0xb4bcd8);
    At here(g, body);
    g.glow(ellipse({0, 0}, 44, 30), glow, 24, 0.22f + 0.6f * std::max(cue.charge, cue.strike), 0.05);
    float up = 40 * beat, tip = 58 * drag;
    auto edge = [&](const Path& p) {
      g.glow(tube({{p[0], 1.4f}, {mix(p[0], p[1], 0.5f), 1.4f}, {p[1], 1.4f}}, 2), glow, 2.5f, 0.9f, 0.2f);
    };
    g.part({{8, -6}, {20, -10 - up * 0.9f}, {2, -16 - tip * 0.9f}, {-8, -4}}, deep);
    g.part({{-10, 6}, {-58, -20}, {-24, 14}}, fold);
    g.part({{-10, 6}, {-58, -20}, {-30, -2}, {-6, -4}}, paper);
    g.part({{8, 8}, {34, -34}, {20, -12}, {2, -2}}, fold);
    g.part({{8, 8}, {34, -34}, {28, -2}}, paper);
    g.part({{34, -34}, {56, -24}, {31, -22}}, fold);
    g.part({{34, -34}, {56, -24}, {38, -30}}, paper);
    g.part({{-24, 8}, {2, -8}, {26, 6}, {0, 24}}, paper, [&] {
      g.flat({{-24, 8}, {0, 24}, {26, 6}, {0, 12}}, fold.ramp.base);
      for (int i = 0; i < 4; i++) g.stroke({{-8.f + 5 * i, 1 + 0.5f * i}, {-7.f + 5 * i, 9 + 0.4f * i}}, hex(0xb0483a), 1.2f, 1.5f, 0.8f);
    });
    g.part({{-12, 2}, {10, 0}, {-4, -up}, {-34, -14 - tip}}, paper, [&] {
      g.flat({{-12, 2}, {-4, -up * 0.7f}, {-34, -14 - tip}, {-30, 10}}, fold.ramp.base);
      g.stroke({{-4, -4 - up * 0.25f}, {-16, -8 - tip * 0.5f}}, hex(0xb0483a), 1, 1.4f, 0.6f);
    });
    edge({{10, 0}, {-4, -up}});
    edge({{-4, -up}, {-34, -14 - tip}});
    edge({{34, -34}, {56, -24}});
    g.flat(ellipse({40, -29}, 1.8f, 1.8f), kDark);
    g.rimLight(glow, 0.3);
  }
  Rgb soul() const override { return hex(0xffe9a8); }
};

}  // namespace

std::unique_ptr<Creature> makeBird(const BirdStyle& s) { return std::make_unique<Bird>(s); }
std::unique_ptr<Creature> makeBat(const BatStyle& s) { return std::make_unique<Bat>(s); }
std::unique_ptr<Creature> makeSoulMoth() { return std::make_unique<SoulMoth>(); }
std::unique_ptr<Creature> makePaperCrane() { return std::make_unique<PaperCrane>(); }

}  // namespace Veltrane::Figures
