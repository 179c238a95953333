#include "Beast.h"

namespace Veltrane::Figures {

namespace {

const Rgb kTooth = hex(0xfffaf0), kMouth = hex(0x7a2433), kTongue = hex(0xf08a86), kWhite = hex(0xffffff);

struct Leg {
  V2 root, knee, hock, foot;
  float toe;
};

class Beast : public Creature {
 public:
  explicit Beast(const BeastStyle& s) : s(s) {
    for (int i = 0; i < s.tails; i++) tails.emplace_back(9, s.tailLength * (1 - 0.05f * i), Feel{2.6, 0.4, 0.4, 0.02, 0.12, 0.35});
    if (lit(s.spirit))
      for (float length : {76.f, 64.f, 58.f, 40.f, 40.f}) wisps.emplace_back(9, length, Feel{1.2, 0.5, 1, 0.02, 0.12, 0.75});
  }

  void step(const Cue& c) override {
    cue = c;
    float gallop = std::sin(4 * kPi * c.stride);
    V2 centre{-16 * c.coil + 36 * c.strike - 18 * c.flinch, -s.legs - 17 * s.bulk + 11 * c.coil - 18 * c.strike + 1.2f * c.breath() -
                                                                4 * c.pace * gallop - 5 * c.charge + (s.legs - 4) * c.fall};
    trunk = moved(centre) * turned(0.16f * c.coil - 0.26f * c.strike - 0.25f * c.flinch + 0.1f * c.pace * std::sin(4 * kPi * c.stride + 1) -
                                   0.12f * c.charge + 0.1f * c.fall);
    V2 neck = trunk({s.length * 0.5f + s.neck * 0.25f, -12 - s.neck});
    float nod = 0.06f + 0.3f * c.coil - 0.2f * c.strike - 0.6f * c.flinch + 0.04f * c.breath() - 0.45f * c.charge + 0.5f * c.fall;
    head =
        moved(neck + V2{15 + 9 * c.strike - 8 * c.coil, 7 - 25 * s.bulk + 13 * c.coil + 7 * c.strike - 2 * c.pace * gallop + 26 * c.fall}) *
        turned(nod) * scaled(s.head, s.head);
    jaw = s.eye.gentle ? 0.5f * std::max(c.strike, c.charge) : std::max({c.strike, 0.8f * c.charge, 0.5f * c.flinch});
    for (int i = 0; i < 4; i++) legs[i] = solveLeg(i);
    for (int i = 0; i < s.tails; i++) {
      float fan = s.tails == 1 ? 0 : i / (s.tails - 1.f) - 0.5f;
      tails[i].step(trunk({-s.length * 0.5f - 8, -12}), polar(-2.4f + 1.6f * fan + 0.3f * c.coil + 0.7f * c.fall),
          {-0.5f - c.pace, -1.2f - 0.9f * fan + 1.4f * c.fall}, c.time * 2 + 0.2f * i);
    }
    V2 roots[] = {trunk({s.length * 0.3f, -23 * s.bulk}), trunk({s.length * 0.02f, -15 * s.bulk}), trunk({-s.length * 0.34f, -17 * s.bulk}),
        legs[2].hock + V2{-3, 0}, legs[0].hock + V2{-5, 0}};
    for (size_t i = 0; i < wisps.size(); i++) wisps[i].step(roots[i], {-0.8, -1}, {-0.8f - c.pace, -1.35}, c.time * 2 + 0.3f * i);
  }

  void paint(Painter& g) const override {
    At sized(g, scaled(s.size, s.size));
    Look fur = look(s.fur, 12, 1.8, 0.3);
    if (lit(s.spirit)) g.glow(ellipse(trunk({0, -6}), 70, 46), s.spirit, 40, 0.35f + 0.3f * cue.charge, 0.05);
    worn(g, Spot::Behind, trunk);
    for (size_t i = tails.size(); i-- > 0;) paintTail(g, tails[i]);
    for (int i : {1, 3}) g.part(legPaths(i), inShade(fur), [&] { paintPaw(g, legs[i], fur); });
    paintTrunk(g, fur);
    paintWisps(g);
    worn(g, Spot::Body, trunk);
    if (s.mane)
      paintMane(g);
    else if (s.ruff)
      paintRuff(g);
    {
      At here(g, head);
      if (s.face)
        s.face(g, cue, jaw);
      else
        paintHead(g, fur);
    }
    worn(g, Spot::Head, head);
    worn(g, Spot::Front, {});
    g.rimLight(lit(s.spirit) ? mix(s.spirit, kWhite, 0.5) : hex(0xcfe6ff), 0.5);
  }
  Rgb soul() const override { return lit(s.spirit) ? s.spirit : mix(s.fur, hex(0xc0ffe8), 0.6); }

 private:
  BeastStyle s;
  Cue cue;
  Xf trunk, head;
  float jaw = 0;
  Leg legs[4];  // near fore, far fore, near hind, far hind
  std::vector<Chain> tails, wisps;

  void worn(Painter& g, Spot spot, const Xf& at) const {
    if (!s.wear) return;
    At here(g, at);
    s.wear(g, spot, cue);
  }

  // ---- legs ----

  Leg solveLeg(int i) const {
    bool hind = i >= 2, away = i & 1;
    float phase = cue.stride + (hind ? 0.5f : 0) + (away ? (cue.pace > 0.7f ? 0.12f : 0.5f) : 0), x = 0, up = 0;
    phase -= std::floor(phase);
    if (cue.pace > 0) {
      float t = phase < 0.5f ? phase * 2 : phase * 2 - 1, far = 34 * cue.pace;
      x = phase < 0.5f ? mix(far, -far, t) : mix(-far, far, smoothstep(0, 1, t));
      up = phase < 0.5f ? 0 : 26 * cue.pace * std::sin(kPi * t);
    }
    V2 root = trunk({(hind ? -0.42f : 0.44f) * s.length + (away ? 9 : 0), 2});
    V2 foot{(hind ? -0.5f : 0.48f) * s.length + (away ? 12 : 0) + x, -6 * s.bulk - up};
    if (hind)
      foot = foot + V2{8, 0} * cue.strike;
    else
      foot = foot + V2{50, -36} * cue.strike + V2{-6, 0} * cue.coil + V2{8, -18} * (cue.flinch * (away ? 1 : 0.5f));
    foot = foot + V2{hind ? -8.f : 22.f, 0} * cue.fall;
    V2 hock = foot + (hind ? V2{-9, -15} : V2{-1.5, -13}) * s.bulk;
    V2 knee = mix(root, hock, 0.5) + (hind ? V2{9, 2} : V2{-4, 0}) * s.bulk;
    return {root, knee, hock, foot, up > 2 ? 0.5f : 0.f};
  }
  Xf footFrame(const Leg& l) const { return moved(l.foot) * turned(l.toe) * scaled(s.bulk, s.bulk); }
  Path paw(const Leg& l) const {
    if (s.hoofs) return footFrame(l) * shape({{-6, -8, C}, {6, -8, C}, {10, 6.5, C}, {-7, 6.5, C}}, 4);
    return footFrame(l) * shape({{-7, -4}, {0, -8}, {9, -5}, {15, 1}, {13, 6.5}, {-7, 6.5}});
  }
  std::vector<Path> legPaths(int i) const {
    const Leg& l = legs[i];
    bool hind = i >= 2;
    float w = s.bulk * (s.hoofs ? 0.8f : 1);
    return {tube({{l.root, (hind ? 17 : 13) * w}, {l.knee, (hind ? 10.5f : 8.5f) * w}, {l.hock, 5.6f * w}, {l.foot, 6.5f * w}}), paw(l)};
  }
  void paintPaw(Painter& g, const Leg& l, const Look& k) const {
    if (s.socks) {
      V2 top = mix(l.knee, l.hock, 0.35f), d = unit(l.hock - l.knee) * 5.f, side = perp(d) * 2.f;  // a jagged upper edge
      g.patch({top - side, top - side * 0.5f - d, top, top + side * 0.5f - d, top + side, l.hock + side, l.hock - side}, s.accent);
      g.patch(tube({{l.hock, 9 * s.bulk}, {l.foot, 11 * s.bulk}}), s.accent);
      g.patch(paw(l), s.accent);
    }
    At here(g, footFrame(l));
    if (s.hoofs) {
      g.patch(shape({{-12, -6}, {0, -3}, {14, -7}, {14, 9}, {-12, 9}}), s.accent);
      return g.stroke({{4, -3}, {6, 8}}, k.ramp.ink, 0.6f, 1.6f, 1);
    }
    for (float x : {4.f, 9.f}) g.stroke(line({{x - 1, -2}, {x + 1.5f, 2}, {x + 1, 6}}), k.ramp.ink, 0.4, 1.1, 0.5);
    if (!s.eye.gentle)
      for (float x : {5.f, 10.f, 14.f}) g.flat(shape({{x - 2.6f, 2.6f, C}, {x + 1.6f, 2, C}, {x + 3, 8, C}}), s.claw);
  }

  // ---- trunk ----

  Xf trunkFrame() const { return trunk * scaled(s.length / 62, s.bulk); }
  void paintTrunk(Painter& g, const Look& fur) const {
    float y = s.bulk;
    Xf t = trunkFrame();
    std::vector<Path> all{t * shape({{-42, -6}, {-30, -21}, {-8, -16}, {12, -19}, {26, -25}, {42, -18}, {47, -2}, {42, 14}, {26, 22},
                                  {4, 14}, {-14, 9}, {-32, 14}, {-42, 6}}),
        tube({{t({24, -6}), 19 * y}, {mix(t({30, -10}), head({-8, 6}), 0.5), 15 * y}, {head({-8, 6}), 15 * s.head}})};
    if (!s.hoofs) {
      all += tufts(t * line({{-42, 10}, {-44, -4}, {-34, -18}}), 2, 6 * y, -1.2);
      all += tufts(t * line({{-6, -16}, {14, -20}, {30, -26}}), 3, 5 * y, -1.4);
      all += tufts(t * line({{26, 20}, {8, 14}, {-10, 9}}), 3, 4 * y, 0.9);
    }
    for (int i : {0, 2}) all += legPaths(i);
    g.part(all, fur, [&] {
      g.patch(t * shape({{-3, 6}, {4, 6}, {15, 9}, {14, 30}, {-6, 26}}), s.belly);
      if (s.coat) s.coat(g, t);
      hairs(g, t * line({{24, -12}, {0, -7}, {-30, -8}}), s.hoofs ? 0 : 5, 8, fur.ramp.dark, 0.5);
      for (int i : {0, 2}) paintLegForm(g, legs[i], i == 2, fur);
    });
  }
  // The near legs grow out of the trunk: only a soft shade and a short line say where.
  void paintLegForm(Painter& g, const Leg& l, bool hind, const Look& fur) const {
    float w = s.bulk;
    V2 a = l.root + V2{hind ? 14.f : -13.f, -8} * w, b = l.root + V2{hind ? 17.f : -13.f, 8} * w,
       c = l.knee + V2{hind ? 10.f : -9.f, 4} * w;
    g.stroke(line({a, b, c}), fur.ramp.dark, 2, 6, 1, 0.7);
    g.stroke(line({a, b, c}), fur.ramp.ink, 0.2, 1.4, 0.4, 0.8);
    paintPaw(g, l, fur);
  }
  // Flames of spirit light that stream from shoulder, haunch and heels.
  void paintWisps(Painter& g) const {
    for (const Chain& w : wisps) {
      Path flame = tube(w.spineOf(3.5, 7.5, 0), 5), core = tube(w.spineOf(1, 3, 0), 5);
      g.glow(flame, s.spirit, 7, 0.7, 0.1);
      g.part(flame, look(s.spirit, 5, 1.2), [&] { g.flat(core, mix(s.spirit, kWhite, 0.7)); });
    }
  }
  // A bib of long fur under the cheeks.
  void paintRuff(Painter& g) const {
    At here(g, moved(mix(head({-2, 18}), trunk({s.length * 0.54f, 2}), 0.5f)) * turned(-0.15f) * scaled(s.bulk, s.bulk));
    g.part(shape({{-18, -18}, {14, -18}, {19, -2, C}, {14, 0}, {16, 13, C}, {8, 9}, {4, 24, C}, {-3, 11}, {-11, 19, C}, {-13, 6},
               {-22, 7, C}, {-18, -6}}),
        look(s.belly, 9, 1.6, 0.25), [&] {
          for (V2 p : {V2{-10, -4}, V2{0, -2}, V2{8, -6}})
            g.stroke(line({p, p + V2{1, 6}, p + V2{-1, 12}}), ramp(s.belly).dark, 0.5f, 1.8f, 0.2f);
        });
  }

  // ---- mane and tail ----

  void paintMane(Painter& g) const {
    Look mane = look(s.accent, 8, 1.6, 0.3);
    V2 a = head({10, -24}), b = head({-20, -26}), c = head({-34, -2}), d = trunk({s.length * 0.28f, -24 * s.bulk}),
       e = trunk({s.length * 0.1f, -18 * s.bulk});
    std::vector<Path> all = tufts(line({e, d, c, b, a}), 9, 19, -1.1);
    all.push_back(tube({{head({-2, -12}), 14 * s.head}, {head({-16, 8}), 20 * s.head}, {trunk({s.length * 0.36f, -8}), 15 * s.bulk}}));
    all += tufts(line({head({-4, 30}), trunk({s.length * 0.62f, 0}), trunk({s.length * 0.5f, 20})}), 3, 14, 0.8);
    g.part(all, mane, [&] { hairs(g, line({e + V2{0, 8}, d + V2{0, 12}, c + V2{14, 6}, b + V2{10, 12}}), 8, 13, mane.ramp.deep, 0.3); });
  }

  void paintTail(Painter& g, const Chain& t) const {
    if (s.tail == TailKind::None) return;
    if (s.tail == TailKind::Whip) return paintWhip(g, t);
    if (s.tail == TailKind::Puff) {
      std::vector<Path> puff{ellipse(t.p[2], 11, 10)};
      puff += tufts(ellipse(t.p[2], 10, 9), 9, 5, 0.5);
      return g.part(puff, look(s.belly, 6, 1.5));
    }
    bool flame = s.tail == TailKind::Flame;
    Look k = look(flame ? s.accent : s.fur, 9, 1.7);
    Brush b = spine(t.spineOf(5, 17 * s.bulk, 0), 5);
    std::vector<Path> all{ribbon(b)};
    for (float side : {1.f, -1.f}) {
      Path edge;
      for (size_t i = b.size() / 4; i + 4 < b.size(); i++)
        edge.push_back(b[i].p + perp(unit(b[i + 1].p - b[i].p)) * (b[i].r * 0.8f * side));
      if (side > 0) std::reverse(edge.begin(), edge.end());
      all += tufts(edge, 3, 8, side > 0 ? -1.3f : 1.3f);
    }
    if (flame) g.glow(all[0], s.accent, 12, 0.7);
    g.part(all, k, [&] {
      if (flame) {
        g.flat(tube(t.spineOf(1, 9 * s.bulk, 0), 5), mix(s.accent, hex(0xfff0a0), 0.6));
        return g.flat(tube(t.spineOf(0, 4 * s.bulk, 0), 5), hex(0xfffbe0));
      }
      V2 cut = unit(t.p[6] - t.p[5]) * 6.f, side = perp(cut) * 6.f;  // a clean jagged border to the pale tip
      V2 m = mix(t.p[5], t.p[6], 0.4f);
      g.patch({m - side, m - side * 0.5f - cut, m, m + side * 0.4f - cut, m + side, m + side + cut * 12, m - side + cut * 12}, s.belly);
      hairs(g, t.p, 5, 11, k.ramp.dark, 0.25);
    });
  }
  void paintWhip(Painter& g, const Chain& t) const {
    g.part(tube(t.spineOf(6 * s.bulk, 5 * s.bulk, 5 * s.bulk), 5), look(s.fur, 7, 1.7), [&] {
      for (size_t i = 1; i < t.p.size(); i++) {
        V2 n = perp(unit(t.p[i] - t.p[i - 1])) * (9 * s.bulk);
        g.stroke({t.p[i] + n, t.p[i] - n}, s.accent, 4.5f * s.bulk, 4.5f * s.bulk, 4.5f * s.bulk);
      }
    });
  }

  // ---- the canine head: skull centre at the origin, facing right ----

  void paintHead(Painter& g, const Look& fur) const {
    bool kind = s.eye.gentle;
    float m = s.muzzle * (kind ? 0.5f : 1), nose = 24 + 17 * m;
    paintEar(g, {9, -20}, 0.42f, fur, 0.82f);
    if (jaw > 0.05f) paintJaw(g, fur, nose);
    Path skull = shape({{-8, -27}, {9, -27}, {20, -19}, {25, -9}, {mix(25, nose, 0.5f), -4 + 2 * m}, {nose - 1, 0}, {nose + 2, 5},
        {nose - 2, 11}, {mix(18, nose, 0.5f), 15}, {15, 19}, {13, 28, C}, {4, 23}, {-3, 34, C}, {-10, 23}, {-22, 29, C}, {-22, 15},
        {-34, 13, C}, {-28, 1}, {-32, -8, C}, {-25, -14}, {-20, -23}});
    g.part(skull, fur, [&] {
      g.patch(shape({{nose - 12, 0}, {nose + 6, 2}, {nose + 4, 20}, {14, 34}, {-10, 40}, {-30, 32}, {-27, 16, C}, {-14, 15}, {-2, 15},
                  {10, 9}, {22, 2}}),
          s.belly);
      if (!kind) g.patch(shape({{-2, -12, C}, {8, -16}, {16, -12, C}, {8, -10}}), mix(s.fur, s.belly, 0.75f));
      if (kind)
        for (V2 p : {V2{-10, 13}, V2{27, 11}}) g.soft(ellipse(p, 5, 2.8f), hex(0xff8d84), 3, 0.7f);
      g.stroke(line({{4, -26}, {8, -17}, {11, -10}}), fur.ramp.dark, 3, 4, 0.4f, 0.7f);
      hairs(g, line({{-8, 18}, {-16, 16}, {-24, 10}}), 3, 9, ramp(s.belly).dark, 0.9);
      g.stroke(line({{nose - 1, 10}, {mix(14, nose, 0.55f), 13}, {14, 13}, {9, 9}}), fur.ramp.ink, 0.7f, 1.6f, 0.4f);
    });
    g.part(ellipse({nose - 0.5f, 2}, kind ? 3.6f : 4.6f, kind ? 2.8f : 3.6f, 0.3f), look(hex(0x2c2230), 2, 1));
    g.flat(ellipse({nose + 0.6f, 0.6f}, 1.6f, 0.9f), kWhite, 0.8);
    if (!kind)
      for (float x : {nose - 6, nose - 15})
        g.part(Path{{x - 2.6f, 11}, {x + 2.4f, 10.5f}, {x - 0.2f, x > nose - 8 ? 19.f : 16.f}}, look(kTooth, 2, 0.8));
    paintEar(g, {-14, -17}, -0.26f, fur, 1);
    float e = kind ? 9.4f : 7.6f;
    paintEye(g, {kind ? 24.5f : 23.f, kind ? 0.f : -3.f}, e * (kind ? 0.8f : 0.7f), s.eye, 0.4, cue.shut());
    paintEye(g, {5, kind ? 1.f : -1.f}, e, s.eye, 0.4, cue.shut());
  }
  // Lower jaw and throat, behind the skull.
  void paintJaw(Painter& g, const Look& fur, float nose) const {
    float reach = nose - 8;
    At hinge(g, moved({6, 9}) * turned(0.62f * jaw));
    g.part(shape({{-2, -12}, {reach, -14 * jaw}, {reach, 4}, {4, 8}}), look(kMouth, 4, 0));
    g.part(shape({{-6, 4}, {8, 5}, {reach * 0.7f, 4}, {reach - 2, 2, C}, {reach, 7}, {reach * 0.7f, 12}, {8, 14}, {-8, 14}}), fur, [&] {
      g.patch(shape({{-4, 9}, {reach, 6}, {reach, 18}, {-4, 20}}), s.belly);
    });
    g.flat(tube({{{8, 4}, 2}, {{reach * 0.55f, 2}, 4}, {{reach * 0.85f, 2}, 2}}), kTongue);
    if (s.eye.gentle) return;
    for (float t : {0.72f, 0.9f}) g.flat(shape({{reach * t - 2.2f, 4, C}, {reach * t + 2.2f, 3.4, C}, {reach * t + 0.6f, -5, C}}), kTooth);
  }
  Path earShape() const {
    switch (s.ears) {
      case Ears::Leaf: return shape({{-6, 9, C}, {-15, -12}, {-9, -30}, {3, -46, C}, {10, -24}, {9, 9, C}});
      case Ears::Round: return shape({{-13, 8}, {-15, -8}, {0, -18}, {15, -8}, {13, 8}});
      case Ears::Long: return shape({{-6, 9, C}, {-10, -18}, {-9, -44}, {0, -58}, {8, -44}, {8, -18}, {7, 9, C}});
      case Ears::Side: return shape({{-4, 8, C}, {-22, -2}, {-36, -10, C}, {-24, -18}, {6, -8, C}});
      default: return shape({{-11, 9, C}, {-13, -10}, {-5, -33, C}, {9, -12}, {11, 9, C}});
    }
  }
  void paintEar(Painter& g, V2 at, float angle, const Look& fur, float wide) const {
    At here(g, moved(at) * turned(angle - 0.45f * cue.coil - 0.6f * cue.flinch - 0.5f * cue.fall) * scaled(wide * s.earSize, s.earSize));
    Path outer = earShape();
    g.part(outer, fur, [&] {
      g.patch(moved({1, 1}) * scaled(0.62, 0.7) * outer, mix(s.belly, s.inner, 0.55f));
      if (s.ears == Ears::Long) g.patch(shape({{-14, -38, C}, {0, -44}, {14, -38, C}, {14, -70}, {-14, -70}}), s.accent);
      if (s.ears == Ears::Leaf) {  // veins
        g.stroke(line({{0, 8}, {0, -16}, {2, -40}}), fur.ramp.deep, 1.6f, 1.4f, 0.3f);
        for (float y : {-4.f, -14.f, -24.f}) {
          g.stroke({{0, y}, {-9, y - 9}}, fur.ramp.deep, 1, 0.9f, 0.2f);
          g.stroke({{0, y}, {8, y - 9}}, fur.ramp.deep, 1, 0.9f, 0.2f);
        }
      }
    });
  }
};

}  // namespace

std::unique_ptr<Creature> makeBeast(const BeastStyle& s) { return std::make_unique<Beast>(s); }

}  // namespace Veltrane::Figures
