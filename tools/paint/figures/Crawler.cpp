#include "Crawler.h"

namespace Veltrane::Figures {

namespace {

struct Leg {
  V2 root, knee, shin, foot;
};

class Crawler : public Creature {
 public:
  explicit Crawler(const CrawlerStyle& s) : s(s), height(s.scorpion ? 34 : 52) {}

  void step(const Cue& c) override {
    cue = c;
    V2 centre{-16 * c.coil + 30 * c.strike - 18 * c.flinch,
        -height + 1.5f * c.breath() + 8 * c.coil - 12 * c.strike - 6 * c.charge + (height - 20) * c.fall};
    body = moved(centre) * turned(-0.16f * c.coil - (s.scorpion ? 0.05f : 0.3f) * c.strike - 0.15f * c.flinch);
    for (int i = 0; i < 8; i++) legs[i] = solveLeg(i % 4, i >= 4);
  }

  void paint(Painter& g) const override {
    At sized(g, scaled(s.size, s.size));
    Look shell = look(s.shell, 10, 1.8, 0.35), far = inShade(shell);
    g.glow(ellipse(body({-10, 0}), 50, 34), s.glow, 34, 0.14f + 0.3f * cue.charge, 0.05);
    for (int i = 4; i < 8; i++) paintLeg(g, legs[i], far);
    if (s.scorpion) {
      paintClaw(g, far, true);
      paintSting(g, shell);
    } else
      paintAbdomen(g, shell);
    for (int i = 0; i < 4; i++) paintLeg(g, legs[i], shell);  // behind the head, which stays clear
    {
      At here(g, body);
      if (s.scorpion) paintPlates(g, shell);
      worn(g, Spot::Body);
      paintHead(g, shell);
      worn(g, Spot::Head);
    }
    if (s.scorpion) paintClaw(g, shell, false);
    g.rimLight(mix(s.glow, hex(0xffffff), 0.5), 0.5);
  }

 private:
  CrawlerStyle s;
  float height;
  Cue cue;
  Xf body;
  Leg legs[8];

  void worn(Painter& g, Spot spot) const {
    if (s.wear) s.wear(g, spot, cue);
  }
  Leg solveLeg(int i, bool away) const {
    static const float spread[] = {-86, -46, 48, 92};
    float span = s.scorpion ? 0.66f : 1.1f, phase = cue.stride * 2 + 0.5f * ((i + away) & 1), x = 0, up = 0;
    phase -= std::floor(phase);
    if (cue.pace > 0) {
      x = phase < 0.5f ? mix(14, -14, phase * 2) : mix(-14, 14, phase * 2 - 1);
      up = phase < 0.5f ? 0 : 14 * std::sin(2 * kPi * (phase - 0.5f));
    }
    V2 root = body({(s.scorpion ? 2.f : 14.f) + spread[i] * (s.scorpion ? 0.34f : 0.18f) + (away ? 6 : 0), 2}),
       foot{spread[i] * span + 8 + x + (away ? 12 : 0), -1 - up - (away ? 5.f : 0)};
    if (!s.scorpion && i == 3) foot = foot + V2{28, -70} * std::max(cue.strike, 0.9f * cue.coil) + V2{-20, 0} * cue.coil;
    V2 knee{mix(root.x, foot.x, 0.62), std::min(root.y, foot.y) - (s.scorpion ? 6 : 46) - 6 * cue.coil};
    return {root, knee, mix(knee, foot, 0.55) + V2{spread[i] > 0 ? 7.f : -7.f, -4}, foot};
  }
  void paintLeg(Painter& g, const Leg& l, const Look& k) const {
    float w = s.scorpion ? 0.8f : 1.1f;
    std::vector<Path> all{tube({{l.root, 6 * w}, {mix(l.root, l.knee, 0.6), 6.5f * w}, {l.knee, 5 * w}}),
        tube({{l.knee, 5.4f * w}, {l.shin, 4.4f * w}, {l.foot, 0.3f}})};
    if (!s.scorpion) all += tufts(line({l.root + V2{0, -6}, mix(l.root, l.knee, 0.6) + V2{0, -6}, l.knee + V2{0, -4}}), 4, 6, 0.6);
    g.part(all, k, [&] {
      for (float t : {0.2f, 0.55f}) {
        V2 p = mix(l.knee, l.shin, t), n = perp(unit(l.shin - l.knee)) * 8.f;
        g.stroke({p - n, p + n}, s.belly, 3.2, 3.2, 3.2, 0.9);
      }
    });
  }

  // ---- spider ----

  void paintAbdomen(Painter& g, const Look& shell) const {
    At here(g, body * moved({-48, -36}) * turned(0.12f + 0.03f * cue.breath() - 0.3f * cue.charge));
    std::vector<Path> all{shape({{-52, 2}, {-46, -24}, {-22, -40}, {10, -38}, {34, -20}, {38, 4}, {24, 24}, {-8, 32}, {-38, 24}})};
    all += tufts(shape({{-50, 2}, {-44, -22}, {-22, -38}, {10, -36}, {32, -18}, {36, 4}, {22, 22}, {-8, 30}, {-38, 22}}), 15, 8, -0.7);
    g.part(all, shell, [&] {
      g.patch(shape({{-54, 10}, {-10, 18}, {38, 6}, {30, 36}, {-40, 40}}), s.belly);
      float pulse = 0.7f + 0.3f * cue.breath() + 0.5f * cue.charge;
      for (const Path& mark :
          {shape({{-30, -12, C}, {-14, -24}, {-6, -10}, {2, -25}, {18, -12, C}, {6, -2}, {14, 12, C}, {-6, 4}, {-26, 12, C}, {-18, -2}}),
              shape({{-40, -2, C}, {-34, -8}, {-32, 0}, {-36, 8, C}})}) {
        g.glow(mark, s.glow, 6, 0.9f * pulse, 0.1);
        g.flat(mark, s.glow);
        g.flat(moved({-1.5f, -1.5f}) * scaled(0.6, 0.6) * mark, hex(0xffffff), 0.55);
      }
      hairs(g, line({{-40, -14}, {-10, -30}, {24, -16}}), 8, 9, shell.ramp.light, 0.6);
    });
  }
  void paintHead(Painter& g, const Look& shell) const {
    if (s.scorpion) return paintScorpionFace(g);
    At larger(g, moved({4, 0}) * scaled(1.25, 1.25));
    float open = std::max(cue.strike, 0.6f * cue.flinch);
    std::vector<Path> all{shape({{-8, -20}, {14, -28}, {36, -22}, {46, -6}, {42, 10}, {24, 18}, {0, 16}, {-12, 0}})};
    all += tufts(line({{-4, -22}, {14, -28}, {34, -23}}), 5, 8, -0.6);
    g.part(all, shell, [&] { g.soft(ellipse({26, 12}, 18, 9), s.belly, 4, 0.6); });
    for (float x : {24.f, 38.f}) {
      At fang(g, moved({x, 8}) * turned(0.25f - 0.7f * open));
      g.part(shape({{-6, -5}, {6, -5}, {6, 8}, {2, 26, C}, {-5, 10}}), look(mix(s.shell, hex(0x1d1526), 0.5), 4, 1.4), [&] {
        g.wash({0, 8}, {1, 24}, s.glow, 1);
      });
    }
    const Dot eyes[] = {{{22, -6}, 6.6f}, {{37, -6}, 5}, {{13, -15}, 3.4f}, {{25, -18}, 3}, {{36, -17}, 2.6f}, {{10, -4}, 2.6f}};
    for (const Dot& e : eyes) {
      g.glow(ellipse(e.p, e.r, e.r), s.glow, 5, 0.7, 0.1);
      g.part(ellipse(e.p, e.r, e.r), look(s.glow, 3, 1.4));
      g.flat(ellipse(e.p + V2{0.5f, 0.5f}, e.r * 0.24f, e.r * 0.66f), hex(0x1d1526));
      g.flat(ellipse(e.p + V2{e.r * 0.35f, -e.r * 0.4f}, e.r * 0.26f, e.r * 0.22f), hex(0xffffff));
    }
    g.flat(shape({{10, -14, C}, {24, -13, C}, {31, -7, C}, {24, -10, C}}), shell.ramp.ink);
    g.flat(shape({{46, -15, C}, {38, -13, C}, {31, -7, C}, {38, -10, C}}), shell.ramp.ink);
  }

  // ---- scorpion ----

  void paintPlates(Painter& g, const Look& shell) const {
    for (int i = 0; i < 5; i++) {
      float x = -46 + 14 * i, h = 12 + 2.6f * i;
      g.part(shape({{x - 9, -h * 0.4f}, {x - 2, -h}, {x + 14, -h - 1}, {x + 15, 0}, {x + 12, h * 0.7f}, {x - 4, h * 0.6f}}), shell, [&] {
        g.stroke(line({{x - 6, h * 0.2f}, {x + 14, h * 0.25f}}), s.belly, 2, 3, 2, 0.8);
      });
    }
    g.part(shape({{2, -22}, {22, -31}, {44, -25}, {55, -8}, {48, 10}, {26, 17}, {6, 14}}), shell, [&] {
      g.patch(shape({{4, 6}, {30, 4}, {56, 2}, {56, 24}, {4, 24}}), s.belly);
    });
  }
  void paintScorpionFace(Painter& g) const {
    Eye e{s.glow};
    paintEye(g, {42, -10}, 5.4, e, 0.35, cue.shut());
    paintEye(g, {26, -11}, 7.4, e, 0.35, cue.flinch);
    for (float x : {36.f, 46.f}) g.part(shape({{x - 4, 4}, {x + 4, 3}, {x + 6, 12, C}, {x - 1, 9}}), look(s.belly, 3, 1.2));
  }
  void paintSting(Painter& g, const Look& shell) const {
    V2 p = body({-48, -4});
    float turn = -2.75f - 0.2f * cue.coil + 0.05f * cue.breath() + 0.9f * cue.strike, curl = 0.44f + 0.12f * cue.coil - 0.16f * cue.strike;
    std::vector<Dot> beads;
    for (int i = 0; i < 7; i++) {
      beads.push_back({p, 14 - 0.9f * i});
      p = p + polar(turn, 17 + 3 * cue.strike);
      turn += curl;
    }
    for (const Dot& b : beads)
      g.part(ellipse(b.p, b.r, b.r * 0.9f), shell, [&] {
        g.flat(ellipse(b.p + V2{-1, b.r * 0.7f}, b.r * 0.7f, b.r * 0.35f), s.belly, 0.7);
      });
    At here(g, moved(p) * turned(turn + 0.3f));
    Path sting = shape({{-12, -7}, {0, -11}, {12, -6}, {28, 8, C}, {10, 5}, {-2, 9}, {-12, 6}});
    g.glow(sting, s.glow, 9, 0.9, 0.1);
    g.part(sting, look(s.glow, 5, 1.6));
    g.flat(ellipse({2, -5}, 4, 2), hex(0xffffff), 0.8);
    worn(g, Spot::Hand);
  }
  void paintClaw(Painter& g, const Look& shell, bool away) const {
    V2 root = body({34, away ? 2.f : 12.f}), elbow = root + V2{away ? 26.f : 20.f, away ? -14.f : -1.f},
       wrist = elbow + V2{24, away ? -4.f : 2.f} + V2{30, -10} * cue.strike + V2{-16, -10} * cue.coil;
    g.part(tube({{root, 6}, {elbow, 7}, {wrist, 6}}), shell);
    float open = 0.25f + 0.45f * cue.coil - 0.2f * cue.strike + 0.08f * cue.breath();
    At here(g, moved(wrist) * turned(-0.1f) * scaled(away ? 0.85 : 1, away ? 0.85 : 1));
    for (float side : {1.f, -1.f}) {
      At half(g, turned(side * open));
      g.part(side > 0 ? shape({{0, -4}, {16, 4}, {34, 2}, {46, -7, C}, {34, 12}, {14, 15}, {0, 9}})
                      : shape({{-2, 10}, {-8, -6}, {8, -18}, {28, -18}, {48, -3, C}, {30, -5}, {14, 0}}),
          shell, [&] {
            g.stroke(line({{4, side * 9}, {20, side * 13}, {36, side * 9}}), shell.ramp.light, 0.5, 2.4, 0.3, 0.8);
          });
    }
  }
};

}  // namespace

std::unique_ptr<Creature> makeCrawler(const CrawlerStyle& s) { return std::make_unique<Crawler>(s); }

}  // namespace Veltrane::Figures
