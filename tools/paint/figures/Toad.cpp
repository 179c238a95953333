#include "Toad.h"

namespace Veltrane::Figures {

namespace {

class Toad : public Creature {
 public:
  explicit Toad(const ToadStyle& s) : s(s) {}

  void step(const Cue& c) override {
    cue = c;
    float hop = c.pace > 0 ? std::max(0.f, std::sin(2 * kPi * c.stride)) : 0,
          land = c.pace > 0 ? std::max(0.f, -std::sin(2 * kPi * c.stride)) : 0;
    float flat = 0.16f * c.coil + 0.1f * land + 0.14f * c.flinch - 0.16f * c.strike - 0.12f * hop + 0.025f * c.breath();
    float big = 1 + s.swell * (c.coil + 1.4f * c.strike + 0.6f * c.charge);
    flat += 0.3f * c.fall;
    body = moved({-10 * c.coil + 16 * c.strike - 14 * c.flinch, -30 * hop - 5 * c.strike}) *
           turned(-0.12f * c.strike - 0.1f * hop + 0.06f * c.coil - 0.15f * c.flinch) * scaled(big * (1 + flat * 0.8f), big * (1 - flat));
    stretch = hop + 0.4f * c.strike;
  }

  void paint(Painter& g) const override {
    At here(g, scaled(s.size, s.size) * body);
    Look skin = look(s.skin, 13, 1.8, 0.35), far = inShade(skin);
    worn(g, Spot::Behind);
    paintFoot(g, {44, -3}, far, 0.85);
    paintFoot(g, {-8, -3}, far, 0.85);
    g.part(tube({{{42, -26}, 10}, {{46, -12}, 7}, {{44, -4}, 6}}), far);
    paintBody(g, skin);
    worn(g, Spot::Body);
    paintThigh(g, skin);
    paintArm(g, skin);
    paintEyes(g, skin);
    worn(g, Spot::Head);
    if (s.tongue && cue.strike > 0.1f) paintTongue(g);
    worn(g, Spot::Front);
    g.rimLight(lit(s.glow) ? mix(s.glow, hex(0xffffff), 0.5) : hex(0xe0f0ff), 0.45);
  }
  Rgb soul() const override { return lit(s.glow) ? s.glow : s.wart; }

 private:
  ToadStyle s;
  Cue cue;
  Xf body;
  float stretch = 0;

  void worn(Painter& g, Spot spot) const {
    if (s.wear) s.wear(g, spot, cue);
  }
  void paintBody(Painter& g, const Look& skin) const {
    float sac = 3 + 3 * cue.breath() + 12 * cue.charge, open = 14 * std::max(cue.strike, 0.5f * cue.flinch);
    std::vector<Path> all{shape({{-56, -10}, {-58, -28}, {-44, -48}, {-22, -59}, {0, -66}, {24, -68}, {46, -60}, {60, -46}, {64, -34},
        {60, -20 + open}, {46, -6 + open * 0.5f + sac * 0.4f}, {20, 0 + sac * 0.3f}, {-24, 0}, {-48, -1}})};
    all.push_back(ellipse({8, -68}, 16, 15));
    all.push_back(ellipse({42, -66}, 13, 13));
    g.part(all, skin, [&] {
      g.patch(shape({{70, -36}, {48, -30}, {22, -26}, {0, -14}, {-8, 8}, {50, 12}, {72, 0}}), s.belly);
      for (float y : {-18.f, -10.f, -3.f})
        g.stroke(line({{10 - y * 0.3f, y}, {34, y + 3}, {56, y - 3}}), mix(s.belly, s.skin, 0.45), 0.4, 1.6, 0.4);
      paintWarts(g);
      paintMouth(g, skin, open);
    });
  }
  void paintWarts(Painter& g) const {
    const Dot warts[] = {
        {{-38, -36}, 6}, {{-24, -50}, 5}, {{-46, -20}, 4.5f}, {{-10, -54}, 4}, {{-20, -34}, 4}, {{-32, -22}, 3.2f}, {{-4, -40}, 3}};
    for (const Dot& w : warts) {
      if (lit(s.glow)) g.glow(ellipse(w.p, w.r, w.r), s.glow, 4, 0.6, 0.1);
      g.part(ellipse(w.p, w.r, w.r * 0.9f), look(s.wart, 3, 1));
      g.flat(ellipse(w.p + V2{1.2f, -1.4f}, w.r * 0.28f, w.r * 0.22f), hex(0xffffff), 0.9);
    }
  }
  void paintMouth(Painter& g, const Look& skin, float open) const {
    if (open > 1) {
      g.flat(shape({{66, -40, C}, {40, -30}, {10, -30, C}, {34, -24 + open}, {66, -30 + open, C}}), hex(0x6a1c30));
      g.flat(ellipse({48, -26 + open * 0.7f}, 16, 6), hex(0xf08a86));
    }
    g.stroke(line({{66, -39}, {44, -29}, {22, -28}, {6, -36}}), skin.ramp.ink, 0.8, 2.2, 0.6);
    g.stroke(line({{4, -40}, {6, -35}, {10, -33}}), skin.ramp.ink, 0.4, 1.4, 0.4);
    g.flat(ellipse({56, -50}, 1.6, 1.1), skin.ramp.ink);
  }
  void paintThigh(Painter& g, const Look& skin) const {
    paintFoot(g, {-30, -3}, skin, 1);
    At here(g, moved({-34, -18}) * turned(-0.5f * stretch) * moved({34, 18}));
    g.part(shape({{-58, -8}, {-60, -24}, {-46, -38}, {-26, -36}, {-14, -22}, {-16, -8}, {-30, -1}, {-48, 0}}), skin, [&] {
      for (float x : {-48.f, -38.f, -28.f}) g.stroke(line({{x, -36}, {x + 3, -28}, {x + 2, -21}}), skin.ramp.deep, 3, 4, 0.3, 0.7);
    });
  }
  void paintArm(Painter& g, const Look& skin) const {
    paintFoot(g, {20 + 6 * stretch, -3}, skin, 1);
    g.part(tube({{{14, -26}, 11}, {{12, -12}, 8.5}, {{18 + 6 * stretch, -4}, 7}}), skin);
  }
  void paintFoot(Painter& g, V2 at, const Look& skin, float size) const {
    At here(g, moved(at) * scaled(size, size));
    std::vector<Path> toes{ellipse({2, 0}, 8, 5)};
    for (V2 t : {V2{20, 2}, {16, 5}, {9, 6}}) {
      toes.push_back(tube({{{2, 0}, 4}, {t, 2.6f}}));
      toes.push_back(ellipse(t, 3.2, 2.8));
    }
    g.part(toes, skin);
  }
  void paintEyes(Painter& g, const Look& skin) const {
    struct {
      V2 at;
      float r;
    } eyes[] = {{{45, -67}, 8.6f}, {{12, -69}, 10.6f}};
    for (auto& e : eyes) {
      g.part(ellipse(e.at, e.r, e.r), look(s.eye, 6, 1.5));
      g.flat(ellipse(e.at + V2{2.5f, 0.5f}, e.r * 0.62f, e.r * 0.26f), hex(0x1b1222));
      g.flat(ellipse(e.at + V2{3.5f, -3.6f}, e.r * 0.2f, e.r * 0.16f), hex(0xffffff));
      float lid = s.gentle ? -0.3f + 1.4f * cue.shut() : 0.35f + 0.35f * cue.coil + 0.65f * cue.shut();
      Mask ball = g.fill(ellipse(e.at, e.r + 0.5f, e.r + 0.5f));
      Inside only(g.c, ball);
      Path cover = shape({{e.at.x - 16, e.at.y - 16, C}, {e.at.x + 16, e.at.y - 16, C}, {e.at.x + 16, e.at.y - e.r + e.r * 1.7f * lid, C},
                             {e.at.x - 16, e.at.y - e.r + e.r * 0.6f * lid, C}},
          2);
      g.flat(cover, skin.ramp.base);
      g.stroke(
          {{e.at.x - 14, e.at.y - e.r + e.r * 0.65f * lid}, {e.at.x + 14, e.at.y - e.r + e.r * 1.65f * lid}}, skin.ramp.ink, 2.2, 2.2, 2.2);
    }
  }
  void paintTongue(Painter& g) const {
    float out = 70 * cue.strike;
    g.part({tube({{{50, -24}, 5}, {{50 + out * 0.5f, -20}, 3.4f}, {{50 + out, -28}, 4}}), ellipse({52 + out, -29}, 7, 6)},
        look(hex(0xf0707c), 4, 1.4));
  }
};

}  // namespace

std::unique_ptr<Creature> makeToad(const ToadStyle& s) { return std::make_unique<Toad>(s); }

}  // namespace Veltrane::Figures
