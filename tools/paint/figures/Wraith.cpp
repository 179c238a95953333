#include "Wraith.h"

namespace Veltrane::Figures {

namespace {

class Wraith : public Creature {
 public:
  explicit Wraith(const WraithStyle& s) : s(s) {
    const Feel cloth{1.5, 0.5, 1, 0.018, 0.12, 0.3}, hair{1, 0.45, 0.9, 0.02, 0.13, 0.22};
    for (float length : {88.f, 104.f, 92.f, 74.f}) tails.emplace_back(8, length, cloth);
    for (float length : {52.f, 48.f}) sleeves.emplace_back(6, length * s.sleeve, cloth);
    for (float length : {74.f, 92.f, 84.f}) locks.emplace_back(7, length, hair);
  }

  void step(const Cue& c) override {
    cue = c;
    heart = {
        -18 * c.coil + 46 * c.strike - 20 * c.flinch - 4, -112 + 5 * c.breath() + 8 * c.coil - 8 * c.charge + 46 * c.fall + 16 * s.hunch};
    lean = -0.1f * c.coil + 0.35f * c.strike - 0.3f * c.flinch + 0.15f * c.pace + 0.5f * c.fall + 0.4f * s.hunch;
    Xf t = moved(heart) * turned(lean);
    head = t * moved(V2{5, -34} + V2{7, 5} * s.hunch) *
           turned(-0.4f * lean - 0.15f * s.hunch + 0.25f * c.flinch + (s.weeps ? 0.3f * (1 - c.strike) : 0));
    V2 wind{-0.35f - 0.8f * c.pace - 0.5f * c.strike, 0};
    for (size_t i = 0; i < tails.size(); i++) tails[i].step(t({-15.f + 10 * i, 22}), {-0.5f + 0.22f * i, 1}, wind, c.time * 2 + 0.2f * i);
    V2 near = V2{22, 15}, far = V2{36, 4};
    if (s.weeps) {
      near = mix(V2{16, -18}, near, c.strike);
      far = mix(V2{24, -20}, far, c.strike);
    }
    hands[0] = t(near + V2{-10, -34} * c.coil + V2{24, -6} * c.strike + V2{26, -12} * c.charge);
    hands[1] = t(far + V2{-8, -26} * c.coil + V2{20, -2} * c.strike + V2{12, -40} * c.charge);
    for (int i = 0; i < 2; i++) sleeves[i].step(hands[i], {-0.2, 1}, wind, c.time * 2 + 0.4f * i);
    for (size_t i = 0; i < locks.size(); i++)
      locks[i].step(head({-24.f + 8 * i, -2.f + 8 * i}), {-0.6f + 0.2f * i, 1}, wind, c.time * 2 + 0.15f * i);
  }

  void paint(Painter& g) const override {
    At sized(g, scaled(s.size, s.size));
    Look robe = look(s.robe, 11, 1.6, 0.2), hair = look(s.hair, 9, 1.6);
    g.glow(ellipse(heart + V2{0, 10}, 46, 66), s.glow, 40, 0.35f + 0.4f * cue.charge, 0.05);
    Xf t = moved(heart) * turned(lean);
    worn(g, Spot::Behind, t);
    if (s.veil != Veil::Hood) paintHair(g, hair);
    paintSleeve(g, 1, robe);
    paintRobe(g, robe);
    worn(g, Spot::Body, t);
    {
      At here(g, head);
      paintFace(g);
      if (s.veil == Veil::Hair) paintFringe(g, hair);
      if (s.veil == Veil::Hood) paintHood(g, robe);
    }
    worn(g, Spot::Head, head);
    V2 d = hands[0] - t({-11, -14});
    worn(g, Spot::Hand, moved(hands[0]) * turned(std::atan2(d.y, d.x)));
    paintSleeve(g, 0, robe);
    worn(g, Spot::Front, t);
    g.rimLight(mix(s.glow, hex(0xffffff), 0.4), 0.6);
    g.dissolve({0, -46}, {0, -2}, s.glow);
  }
  Rgb soul() const override { return s.glow; }

 private:
  WraithStyle s;
  Cue cue;
  V2 heart, hands[2];
  Xf head;
  float lean = 0;
  std::vector<Chain> tails, sleeves, locks;

  void worn(Painter& g, Spot spot, const Xf& at) const {
    if (!s.wear) return;
    At here(g, at);
    s.wear(g, spot, cue);
  }
  void paintHair(Painter& g, const Look& hair) const {
    std::vector<Path> all;
    for (const Chain& c : locks) all.push_back(tube(c.spineOf(11, 9, 0), 5));
    g.part(all, hair, [&] {
      for (const Chain& c : locks) g.stroke(c.p, hair.ramp.light, 0.3, 1.6, 0.2, 0.8);
    });
  }
  void paintRobe(Painter& g, const Look& robe) const {
    Xf t = moved(heart) * turned(lean);
    std::vector<Path> all{t * shape({{-12, -22}, {12, -22}, {19, -8}, {20, 14}, {24, 34}, {-24, 34}, {-20, 12}, {-20, -8}})};
    for (const Chain& c : tails) all.push_back(tube(c.spineOf(13, 10, 0), 5));
    g.part(all, robe, [&] {
      for (const Chain& c : tails) {
        Path fold;
        for (V2 p : c.p) fold.push_back(p + V2{-5, 0});
        g.stroke(fold, robe.ramp.dark, 1, 5, 0.4, 0.8);
      }
      for (float side : {-1.f, 1.f}) g.stroke(t * line({{side * 9 + 3, -24}, {3, -4}, {3 - side * 3, 16}}), s.trim, 4.5, 4.5, 4.5);
      g.stroke(t * line({{-26, 15}, {0, 19}, {26, 14}}), s.trim, 8, 8, 8);
    });
  }
  void paintSleeve(Painter& g, int i, const Look& robe) const {
    Xf t = moved(heart) * turned(lean);
    V2 root = t({i ? 12.f : -11.f, -14}), hand = hands[i], tip = sleeves[i].p.back(), mid = sleeves[i].p[3], dir = unit(hand - root);
    if (!s.claws) g.part(tube({{hand - dir * 2, 5}, {hand + dir * 7, 4.5f}, {hand + dir * 13, 2}}), look(s.skin, 4, 1.3));
    for (int f = -1; f <= 1 && s.claws; f++) {
      V2 a = hand + dir * 3, b = a + turned(0.35f * f + 0.25f).dir(dir) * (15 + 4 * cue.strike);
      g.part(tube({{a, 2.8f}, {mix(a, b, 0.5), 2.2f}, {b, 0}}), look(mix(s.glow, hex(0xffffff), 0.6), 3, 1.1));
    }
    V2 top = hand - perp(dir) * 7, under = mix(root, tip, 0.5) + V2{5, -5};
    Path cuff = line({top, mid + V2{6, 0}, tip});
    g.part(shape({root + V2{-4, -9}, mix(root, top, 0.5) + V2{0, -5}, {top, C}, mid + V2{6, 0}, {tip, C}, under, root + V2{-5, 11}}), robe,
        [&] {
          g.stroke(line({root + V2{0, 4}, mix(hand, mid, 0.5) + V2{-8, 0}, tip + V2{-3, -8}}), robe.ramp.dark, 1, 6, 1, 0.8);
          g.stroke(cuff, s.trim, 8, 8, 8);
        });
  }
  void paintFace(Painter& g) const {
    Look skin = look(s.skin, 8, 1.5);
    g.part(shape({{-4, -30}, {18, -26}, {28, -10}, {27, 6}, {19, 20}, {10, 25}, {-4, 22}, {-18, 10}, {-23, -8}, {-18, -24}}), skin, [&] {
      g.patch(shape({{-30, -34}, {34, -34}, {32, -10}, {12, -13}, {-10, -6}, {-16, 20}, {-34, 20}}), skin.ramp.dark, 0, 0.8f);
    });
    if (s.face) return s.face(g, cue);
    float wide = 1 + 0.35f * cue.strike;
    for (Dot e : {Dot{{-1, 0}, 6.6f}, Dot{{18.5f, 0}, 5}}) {
      g.flat(ellipse(e.p, e.r, 7.8f * wide, 0.12f), hex(0x1a1230));
      g.glow(ellipse(e.p + V2{0.6f, 1.2f}, e.r * 0.6f, 3.6f), s.glow, 2.5f, 0.8f);
      g.flat(ellipse(e.p + V2{0.6f, 1.2f}, e.r * 0.42f, 2.8f), mix(s.glow, hex(0xffffff), 0.5f));
      g.stroke({e.p + V2{0, 8 * wide}, e.p + V2{-0.5f, 15}}, s.glow, 1.6, 1.4, 0.1, 0.9);
    }
    float open = std::max({cue.strike, 0.7f * cue.charge, cue.flinch});
    g.flat(ellipse({11, 15}, 3.4f + open, 1.4f + 5 * open), hex(0x2a1230));
  }
  void paintFringe(Painter& g, const Look& hair) const {
    g.part(shape({{2, -38}, {22, -32}, {33, -14}, {33, 18, C}, {27, 4}, {25, -12}, {19, -4, C}, {14, -16}, {9, 2, C}, {2, -16}, {-8, 8, C},
               {-13, -6}, {-18, 34, C}, {-28, 12}, {-30, -12}, {-18, -32}}),
        hair, [&] {
          for (float x : {-16.f, -4.f, 8.f, 20.f})
            g.stroke(line({{2, -37}, {x, -24}, {x * 1.15f, -8}}), hair.ramp.light, 0.2, 1.5, 0.2, 0.8);
        });
  }
  void paintHood(Painter& g, const Look& robe) const {
    g.part(shape({{-14, -44, C}, {14, -38}, {32, -18}, {34, 8, C}, {26, -10}, {12, -20}, {-8, -16}, {-17, 0}, {-12, 28, C}, {-32, 20},
               {-35, -12}}),
        robe, [&] {
          g.stroke(line({{34, 8}, {26, -10}, {12, -20}, {-8, -16}, {-17, 0}, {-12, 28}}), s.trim, 5, 5, 5);
        });
  }
};

}  // namespace

std::unique_ptr<Creature> makeWraith(const WraithStyle& s) { return std::make_unique<Wraith>(s); }

void paintArcEyes(Painter& g, V2 near, V2 far, float size, float bend, Rgb colour) {
  for (Dot e : {Dot{near, size}, Dot{far, size * 0.78f}})
    g.stroke(line({e.p + V2{-e.r, 0}, e.p + V2{0, bend * e.r}, e.p + V2{e.r, 0}}), colour, 0.8f, 2.4f, 0.8f);
}

}  // namespace Veltrane::Figures
