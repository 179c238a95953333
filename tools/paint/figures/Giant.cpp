#include "Giant.h"

#include "Biped.h"

namespace Veltrane::Figures {

namespace {

class Giant : public Creature {
 public:
  explicit Giant(const GiantStyle& s) : s(s) {}

  void step(const Cue& c) override {
    cue = c;
    float walk = std::sin(2 * kPi * c.stride), step = c.pace > 0 ? 1 : 0;
    heart = {-12 * c.coil + 24 * c.strike - 22 * c.flinch,
        -84 + 1.5f * c.breath() + 10 * c.strike + 5 * c.coil - 3 * step * std::fabs(walk) + 40 * c.fall};
    body = moved(heart) * turned(0.03f - 0.18f * c.coil + 0.28f * c.strike - 0.34f * c.flinch + 0.07f * step * walk + 0.55f * c.fall);
    head = body * moved(s.head + V2{0, 1.5f * c.breath()}) * turned(0.1f * c.coil - 0.15f * c.strike + 0.25f * c.flinch + 0.3f * c.fall);
    V2 nearFist = s.nearRest + V2{-22, -116} * c.coil + V2{74, 22} * c.strike + V2{-10, -30} * c.flinch + V2{16 * step * walk, -2} +
                  V2{-16, -84} * c.charge;
    V2 farFist = s.farRest + V2{-14, -104} * c.coil + V2{52, 26} * c.strike + V2{16, -20} * c.flinch + V2{-14 * step * walk, 0} +
                 V2{18, -80} * c.charge;
    V2 a = body({-s.shoulder.x, s.shoulder.y}), b = body({s.shoulder.x, s.shoulder.y + 2});
    near = reach(a, a + nearFist, 37, 37, 1);
    far = reach(b, b + farFist, 34, 34, 1);
    feet[0] = {-s.hip - 5 + 20 * step * walk, -14 * step * std::max(0.f, std::cos(2 * kPi * c.stride))};
    feet[1] = {s.hip + 6 - 20 * step * walk, -14 * step * std::max(0.f, -std::cos(2 * kPi * c.stride))};
  }

  void paint(Painter& g) const override {
    At sized(g, scaled(s.size, s.size));
    Look k = look(s.body, 9, 1.9, 0.4), dim = inShade(k);
    if (lit(s.glow)) g.glow(ellipse(heart, 44, 48), s.glow, 26, 0.4f + 0.4f * cue.charge, 0.1);
    worn(g, Spot::Behind, body);
    paintArm(g, far, dim, 0.85, s.farHand);
    paintLeg(g, 1, dim);
    paintLeg(g, 0, k);
    {
      At here(g, body);
      s.torso(g, k, cue);
    }
    worn(g, Spot::Body, body);
    {
      At here(g, head);
      s.face(g, k, cue);
    }
    worn(g, Spot::Head, head);
    paintArm(g, near, k, 1, true);
    worn(g, Spot::Front, {});
    g.rimLight(lit(s.glow) ? mix(s.glow, hex(0xffffff), 0.5) : hex(0xe6f0ff), 0.5);
  }
  Rgb soul() const override { return lit(s.glow) ? s.glow : hex(0xd8ffc0); }

 private:
  GiantStyle s;
  Cue cue;
  V2 heart, feet[2];
  Xf body, head;
  Limb near, far;

  void worn(Painter& g, Spot spot, const Xf& at) const {
    if (!s.wear) return;
    At here(g, at);
    s.wear(g, spot, cue);
  }
  void paintArm(Painter& g, const Limb& a, const Look& k, float size, bool own) const {
    if (s.arm <= 0) return;
    V2 dir = unit(a.end - a.bend);
    float w = s.arm * size;
    if (s.rocks)
      paintBoulders(g, a, k, size);
    else {
      std::vector<Path> all{tube(
          {{a.root, w * 1.15f}, {mix(a.root, a.bend, 0.6), w}, {a.bend, w * 0.92f}, {mix(a.bend, a.end, 0.5), w * 1.05f}, {a.end, w}})};
      if (s.furry) {
        V2 n = perp(dir) * (w * 0.9f);
        all += tufts(line({a.bend + n * 0.9f, mix(a.bend, a.end, 0.4f) + n, mix(a.bend, a.end, 0.8f) + n}), 3, w * 0.4f, 0.9f);
        all += tufts(line({a.end - n * 0.9f, mix(a.bend, a.end, 0.5f) - n, a.bend - n}), 2, w * 0.4f, -0.9f);
      }
      g.part(all, k);
    }
    At here(g, moved(a.end) * turned(std::atan2(dir.y, dir.x)) * scaled(size, size));
    if (s.hand && own)
      s.hand(g, k, cue);
    else
      g.part(ellipse({8, 0}, s.arm * 1.35f, s.arm * 1.25f), k, [&] {
        for (float y : {-0.5f, 0.05f, 0.55f})
          g.stroke({{8 + s.arm * 0.5f, s.arm * y}, {8 + s.arm * 1.4f, s.arm * y}}, k.ramp.ink, 0.4f, 1.4f, 1);
      });
  }
  void paintBoulders(Painter& g, const Limb& a, const Look& k, float size) const {
    g.glow(tube({{a.root, 5}, {a.bend, 5}, {a.end, 5}}), s.glow, 5, 0.8, 0.2);
    g.flat(tube({{a.root, 5}, {a.bend, 6}, {a.end, 5}}), s.glow);
    float turn = std::atan2(a.end.y - a.bend.y, a.end.x - a.bend.x);
    paintRock(g, mix(a.root, a.bend, 0.6), 13 * size, turn, k);
    paintRock(g, mix(a.bend, a.end, 0.4), 15 * size, turn + 0.3f, k);
    paintRock(g, a.root + V2{0, -3}, 19 * size, 0.2f, k);
  }
  void paintLeg(Painter& g, int i, const Look& k) const {
    V2 foot = feet[i], hip = body({i ? s.hip : -s.hip, 26});
    if (s.rocks) {
      g.flat(tube({{hip, 6}, {foot + V2{0, -10}, 6}}), s.glow);
      paintRock(g, mix(hip, foot, 0.35), s.leg, 0.5, k);
    } else
      g.part(tube({{hip, s.leg * 1.1f}, {mix(hip, foot, 0.5) + V2{2, 0}, s.leg * 0.95f}, {foot + V2{0, -s.leg}, s.leg * 0.9f}}), k);
    At here(g, moved(foot));
    if (s.foot)
      s.foot(g, k, cue);
    else
      g.part(shape({{-s.leg, 0}, {-s.leg * 0.95f, -10}, {0, -15}, {s.leg * 1.1f, -11}, {s.leg * 1.5f, 0}}), k);
  }
};

}  // namespace

std::unique_ptr<Creature> makeGiant(const GiantStyle& s) { return std::make_unique<Giant>(s); }

void paintRock(Painter& g, V2 o, float r, float turn, const Look& k) {
  static const float chips[] = {1.0f, 0.92f, 1.06f, 0.9f, 1.02f, 0.94f, 1.05f, 0.9f};
  Knots p;
  for (int i = 0; i < 8; i++) p.push_back({o + polar(turn + i * kPi / 4, r * chips[i]), C});
  g.part(shape(p, 1), k, [&] {
    V2 a = o + V2{-r * 0.3f, -r * 0.25f}, b = o + V2{r * 0.5f, -r * 0.35f}, c = o + V2{r * 0.2f, r * 0.5f};
    g.flat({o + V2{-r * 2, -r * 2}, o + V2{r * 2, -r * 2}, b, a}, k.ramp.light, 0.6);
    g.flat({a, c, o + V2{-r * 0.4f, r * 2}, o + V2{-r * 2, r * 2}, o + V2{-r * 2, 0}}, k.ramp.dark, 0.55);
    for (V2 q : {a, b, c}) g.stroke({o + V2{r * 0.1f, 0}, q, q + (q - o) * 1.2f}, k.ramp.deep, 0.4, 1.4, 0.2, 0.8);
  });
}

void paintLampEyes(Painter& g, V2 near, V2 far, float size, Rgb light, float shut) {
  for (Dot e : {Dot{near, size}, Dot{far, size * 0.8f}}) {
    if (shut > 0.6f) {
      g.stroke({e.p + V2{-e.r, 0}, e.p + V2{e.r, 0}}, mix(light, hex(0x1d1526), 0.4f), 1, 2, 1);
      continue;
    }
    g.flat(ellipse(e.p, e.r * 1.4f, e.r * 1.25f), hex(0x1d1526));
    g.glow(ellipse(e.p, e.r + 1, e.r), light, 5, 0.9, 0.2);
    g.flat(ellipse(e.p, e.r, e.r * 0.8f), light);
    g.flat(ellipse(e.p + V2{e.r * 0.15f, -e.r * 0.1f}, e.r * 0.5f, e.r * 0.42f), hex(0xffffff));
  }
}

void paintSleepyEyes(Painter& g, V2 near, V2 far, float size, Rgb lid, float shut) {
  const Rgb dark = hex(0x1b1222);
  Ramp r = ramp(lid);
  for (Dot e : {Dot{near, size}, Dot{far, size * 0.82f}}) {
    At here(g, moved(e.p) * scaled(e.r, e.r));
    if (shut > 0.6f) {
      g.stroke(line({{-1, 0.1f}, {0, 0.5f}, {1, 0.1f}}), dark, 0.6f, 1.9f, 0.6f);
      continue;
    }
    Path ball = ellipse({0, 0}, 1.05f, 1);
    g.outline(ball, 1.4f, dark);
    Mask m = g.fill(ball);
    g.c.flat(m, hex(0xfffdf4));
    Inside only(g.c, m);
    g.flat(ellipse({0.22f, 0.28f}, 0.52f, 0.62f), dark);
    g.flat(ellipse({0.42f, 0.12f}, 0.17f, 0.17f), hex(0xffffff));
    g.flat(shape({{-1.4f, -1.4f, C}, {1.4f, -1.4f, C}, {1.4f, 0.12f, C}, {-1.4f, -0.08f, C}}, 2), r.base);
    g.stroke({{-1.2f, -0.06f}, {1.2f, 0.12f}}, r.ink, 2, 2, 2);
  }
}

}  // namespace Veltrane::Figures
