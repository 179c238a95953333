#include "Effects.h"

namespace Veltrane::Figures {

namespace {

struct Dress {
  const Outfit& o;
  bool female;
  Look coat, robe, trim, sash, skin, boot, hair;
};

Dress dressOf(const Outfit& o, bool female) {
  Look skin = look(o.guise == Guise::Puppet ? hex(0xc99a6a) : o.guise == Guise::Demon ? hex(0xd8c8d0) : o.skin, 5, 1.3);
  if (o.guise == Guise::Human) {
    skin.ramp.dark = graded(o.skin, -0.11, hex(0xe08a80), 0.45);
    skin.ramp.ink = mix(hex(0x5c2632), ramp(o.skin).ink, 0.3f);
  }
  return {o, female, look(o.coat, 9, 1.5, 0.45), look(o.robe, 8, 1.4, 0.4), look(o.trim, 4, 1.2, 0.3), look(o.sash, 5, 1.3, 0.4), skin,
      look(graded(o.sash, -0.08, o.coat, 0.3), 5, 1.4), hairLook(o.hair, 7)};
}

// ---- hair ----

void paintStrands(Painter& g, const Look& hair, const std::vector<const Chain*>& chains, float width) {
  std::vector<Path> locks;
  for (const Chain* c : chains) locks.push_back(tube(c->spineOf(width, width * 0.95f, 0), 5));
  g.part(locks, hair, [&] {
    for (const Chain* c : chains) {
      Path dark, thin, shine;
      for (size_t i = 1; i < c->p.size(); i++) {
        V2 n = perp(unit(c->p[i] - c->p[i - 1]));
        dark.push_back(c->p[i] + n * (width * 0.45f));
        thin.push_back(c->p[i] + n * (width * 0.05f));
        if (i >= 2 && i <= 4) shine.push_back(c->p[i] - n * (width * 0.4f));
      }
      g.stroke(dark, hair.ramp.deep, width * 0.4f, width * 0.5f, 0.3, 0.85);
      g.stroke(thin, hair.ramp.ink, 0.4, 1.0, 0.2);
      g.stroke(shine, mix(hair.ramp.light, hex(0x9fb8ff), 0.4), 0.2, 2.4, 0.2, 0.7);
    }
  });
}

// Flat silk with a swallow-tail end.
void paintSilk(Painter& g, const Chain& c, const Look& k, float width, Rgb end) {
  Brush b = spine(c.spineOf(width * 0.45f, width, width), 4);
  int n = (int)b.size();
  Path left, right, shade;
  for (int i = 0; i < n; i++) {
    V2 across = perp(unit(b[std::min(i + 1, n - 1)].p - b[std::max(i - 1, 0)].p)) * b[i].r;
    left.push_back(b[i].p + across);
    right.push_back(b[i].p - across);
    shade.push_back(b[i].p + across * 0.6f);
  }
  V2 tip = unit(b[n - 1].p - b[n - 3].p) * width;
  left.push_back(left.back() + tip * 1.2f);
  right.push_back(right.back() + tip * 1.2f);
  Path p = left;
  p.push_back(b[n - 1].p - tip * 0.2f);
  p.insert(p.end(), right.rbegin(), right.rend());
  g.part(p, k, [&] {
    g.stroke(shade, k.ramp.dark, 0.5, width * 0.8f, width * 0.5f, 0.8);
    int i = (int)(0.88f * (n - 1));
    g.stroke({left[i], right[i]}, end, 2, 2, 2);
  });
}

// ---- skirts: cloth stretched between two chains ----

struct Panel {
  Path outline, hem;
};

Panel panel(const Chain& a, const Chain& b, float sag, float lift = 0, int folds = 3) {
  V2 from = a.p.back(), to = b.p.back(), down = unit(perp(from - to));
  if (down.y < 0) down = down * -1;
  V2 up{0, -lift};
  Knots hem{{from + up, C}};
  for (int i = 1; i < folds * 2; i++) {
    float t = i / (folds * 2.f);
    hem.push_back(mix(from, to, t) + down * (sag * std::sin(kPi * t) + (i % 2 ? 2.2f : -1.2f)) + up);
  }
  hem.push_back({to + up, C});
  Knots k{{a.p[0] + V2{0, -3}, C}};
  for (size_t i = 1; i + 1 < a.p.size(); i++) k.push_back(a.p[i]);
  k.insert(k.end(), hem.begin(), hem.end());
  for (size_t i = b.p.size() - 2; i > 0; i--) k.push_back(b.p[i]);
  k.push_back({b.p[0] + V2{0, -3}, C});
  return {shape(k, 5), line(hem, 6)};
}

void paintFolds(Painter& g, const Ramp& r, const Chain& a, const Chain& b, int folds) {
  size_t n = std::min(a.p.size(), b.p.size());
  for (int f = 0; f < folds; f++) {
    float t = (f * 2 + 2) / (folds * 2.f) - 0.02f;
    if (t > 0.97f) continue;
    Path p;
    for (size_t i = 1; i < n; i++) p.push_back(mix(a.p[i], b.p[i], mix(0.5f, t, 0.6f + 0.4f * i / (n - 1))));
    g.stroke(p, r.dark, 0.4, 3.5, 7, 0.75);
    g.stroke(p, r.ink, 0.2, 0.5, 1.1, 0.8);
  }
}

void paintPanel(Painter& g, const Dress& d, const Look& cloth, const Chain& a, const Chain& b, float sag, bool edge) {
  Panel s = panel(a, b, sag);
  Look sheer = cloth;
  if (edge) sheer.alpha = 1 - d.o.gauze;
  g.part(s.outline, sheer, [&] {
    V2 top = mix(a.p[0], b.p[0], 0.5), low = mix(a.p.back(), b.p.back(), 0.5);
    g.wash(mix(top, low, 0.4), low, mix(cloth.ramp.light, hex(0xffffff), 0.35), 0.5);
    paintFolds(g, cloth.ramp, a, b, 3);
    if (edge) {
      V2 at = mix(mix(a.p[4], b.p[4], 0.42), low, 0.25);
      paintMotif(g, d.o.motif, at, 11, std::atan2(low.x - top.x, low.y - top.y) * -1, d.o.trim, 0.85);
    }
    g.stroke(s.hem, d.trim.ramp.dark, 9, 9, 9);
    g.stroke(s.hem, d.trim.ramp.base, 6.5, 6.5, 6.5);
    if (edge) g.stroke(a.p, d.trim.ramp.base, 6, 6, 6);
  });
}

void paintCoatInside(Painter& g, const Dress& d, const Frame& f) {
  g.part(panel(f.soft[CoatF], f.soft[CoatB], 2, 5).outline, inShade(d.coat));
}

// ---- legs ----

void paintBoot(Painter& g, const Dress& d, const Limb& leg, float toe) {
  At here(g, moved(leg.end) * turned(toe));
  g.part(shape({{-6, -20, C}, {6, -20, C}, {5.5, -6}, {10, -1}, {16, 0}, {19, -3, C}, {18.5, 8, C}, {-6, 8, C}, {-7, 1}}), d.boot, [&] {
    g.flat(shape({{-10, 5.5, C}, {24, 5.5, C}, {24, 10, C}, {-10, 10, C}}), d.boot.ramp.ink, 0.8);
    g.stroke(line({{-8, -17}, {8, -17}}), d.trim.ramp.base, 3, 3, 3);
  });
}

void paintLeg(Painter& g, const Dress& d, const Limb& l, float toe) {
  Look trousers = look(mix(d.o.robe, d.o.sash, 0.25), 7, 1.4);
  g.part(tube({{l.root, 11}, {mix(l.root, l.bend, 0.6), 10.5}, {l.bend, 9}, {mix(l.bend, l.end, 0.6), 8.5}, {l.end, 6}}), trousers);
  paintBoot(g, d, l, toe);
}

// ---- torso ----

// He is a wedge, she an hourglass.
Path trunkOf(bool female) {
  return female
             ? shape({{-13, 5}, {-9.5f, -12}, {-14, -30}, {-14.5f, -42}, {-7, -52}, {6, -52}, {13, -44}, {16.5f, -32}, {10, -12}, {13, 5}})
             : shape({{-15, 5}, {-15, -14}, {-22, -34}, {-25, -49}, {-11, -60}, {9, -60}, {23, -51}, {23, -36}, {16, -14}, {15, 5}});
}

void paintTorso(Painter& g, const Dress& d, const Frame& f, bool back) {
  At here(g, f.torso());
  g.part(tube({{{0, -72}, d.female ? 5.f : 7.f}, {{1, -50}, d.female ? 5.5f : 8.f}}), d.skin);
  g.part(trunkOf(d.female), d.coat, [&] {
    At wide(g, scaled(d.female ? 0.82f : 1.1f, d.female ? 0.92f : 1.05f));
    if (back) return g.stroke(line({{0, -56}, {-1, -30}, {0, 0}}), d.coat.ramp.dark, 1, 4, 1);
    g.flat(shape({{-9, -60, C}, {14, -60, C}, {17, -30}, {13, 8, C}, {-3, 8, C}, {-8, -30}}), d.robe.ramp.base);
    g.flat(shape({{-9, -60, C}, {-8, -30}, {-3, 8, C}, {1, 8, C}, {-3, -30}, {-3, -60, C}}), d.robe.ramp.dark, 0.8);
    g.flat(shape({{-5, -60, C}, {11, -60, C}, {5, -38, C}}), d.skin.ramp.dark);
    g.stroke(line({{-6, -60}, {-1, -48}, {5, -38}}), d.sash.ramp.dark, 5, 5, 5);
    g.stroke(line({{13, -60}, {8, -44}, {0, -26}, {-9, -8}}), d.sash.ramp.base, 5.5, 5.5, 5.5);
    g.stroke(line({{15.8, -59}, {10.8, -43}, {2.8, -25}, {-6, -6}}), d.robe.ramp.ink, 0.6, 0.8, 0.6);
    for (float w : {7.f, 5.f}) {
      Rgb c = w > 6 ? d.trim.ramp.dark : d.trim.ramp.base;
      g.stroke(line({{-10, -59}, {-10, -32}, {-4, 8}}), c, w, w, w);
      g.stroke(line({{15, -57}, {18, -32}, {14, 8}}), c, w, w, w);
    }
  });
}

void paintSash(Painter& g, const Dress& d, const Frame& f) {
  for (int i : {SashB, SashA}) paintSilk(g, f.soft[i], d.sash, 4.5, d.o.trim);
  At here(g, f.torso() * scaled(d.female ? 0.78f : 1.06f, d.female ? 1.15f : 1));
  g.part(shape({{-16, -12, C}, {0, -10}, {16, -13, C}, {16, 2, C}, {0, 5}, {-16, 3, C}}), d.sash, [&] {
    g.stroke(line({{-18, -9}, {0, -7}, {18, -10}}), d.trim.ramp.base, 1.6, 1.6, 1.6);
    g.stroke(line({{-18, 0}, {0, 2}, {18, -1}}), d.trim.ramp.base, 1.6, 1.6, 1.6);
  });
  g.part(ellipse({8, -4}, 5, 5.5), look(d.o.metal, 3, 1.1));
  g.part(ellipse({8, -4}, 2.6, 3), look(d.o.gem, 3, 0.8));
}

// ---- arms ----

void paintHand(Painter& g, const Dress& d, const Limb& a, bool grip) {
  At here(g, moved(a.end) * turned(std::atan2(a.end.y - a.bend.y, a.end.x - a.bend.x)));
  if (grip) {
    g.part(ellipse({3, 0}, 5.6, 5.8), d.skin, [&] { g.stroke(line({{3, -5}, {6, 0}, {4, 5}}), d.skin.ramp.ink, 0.3, 0.8, 0.3); });
    return;
  }
  g.part({tube({{{0, 0}, 4}, {{6, 0}, 4.6}}), tube({{{6, -2}, 2}, {{16, -3}, 1.6}}), tube({{{6, 1}, 2}, {{10, 4}, 2}})}, d.skin);
}

struct SleeveShape {
  Path outline, cuff;
};

SleeveShape wideSleeve(const Limb& a, const Chain& drape) {
  V2 u = unit(a.bend - a.root), v = unit(a.end - a.bend), tip = drape.p.back(), mid = drape.p[drape.p.size() / 2];
  float side = cross(v, tip - a.end) >= 0 ? 1.f : -1.f;
  V2 nu = perp(u) * side, nv = perp(v) * side, ne = unit(nu + nv), top = a.end - nv * 6.5f, sag = mix(tip, a.bend, 0.4) + ne * 7.f;
  return {shape({a.root - nu * 7.5f - u * 3.f, a.bend - ne * 9.f, {top, C}, mid + v * 6.f, {tip, C}, sag, a.bend + ne * 10.f,
              a.root + nu * 8.f, a.root - u * 7.f}),
      line({top, mid + v * 6.f, tip})};
}

// The far side of the cuff, seen through the opening.
Path cuffMouth(const Path& cuff, V2 forward) {
  Path p = cuff;
  int n = (int)cuff.size();
  for (int i = n; i-- > 0;) p.push_back(cuff[i] + forward * (8 * std::sin(kPi * i / (n - 1))));
  return p;
}

void paintWideSleeve(Painter& g, const Dress& d, const Limb& a, const Chain& drape, bool grip) {
  V2 tip = drape.p.back(), mid = drape.p[drape.p.size() / 2];
  SleeveShape s = wideSleeve(a, drape);
  g.part(cuffMouth(s.cuff, unit(a.end - a.bend)), inShade(d.robe));
  paintHand(g, d, a, grip);
  g.part(s.outline, d.coat, [&] {
    g.wash(a.bend, tip, mix(d.coat.ramp.light, hex(0xffffff), 0.35), 0.5);
    g.stroke({a.bend, mix(a.bend, mid, 0.5), mix(mid, tip, 0.4)}, d.coat.ramp.dark, 1, 6, 2, 0.75);
    g.stroke({a.bend, mix(a.bend, tip, 0.5), mix(a.bend, tip, 0.8)}, d.coat.ramp.ink, 0.3, 1, 0.2, 0.8);
    paintMotif(g, d.o.motif, mix(mix(a.bend, tip, 0.55), mid, 0.3), 8, 0, d.o.trim, 0.85);
    g.stroke(s.cuff, d.trim.ramp.dark, 11, 11, 11);
    g.stroke(s.cuff, d.trim.ramp.base, 8, 8, 8);
  });
}

void paintBoundSleeve(Painter& g, const Dress& d, const Limb& a, bool grip) {
  paintHand(g, d, a, grip);
  g.part(tube({{a.root, 9}, {mix(a.root, a.bend, 0.6), 11}, {a.bend, 10}, {mix(a.bend, a.end, 0.45), 8}}), d.coat);
  g.part(tube({{mix(a.bend, a.end, 0.35), 7.5}, {a.end, 6}}), d.sash, [&] {
    V2 n = perp(unit(a.end - a.bend)) * 8.f;
    for (float t : {0.42f, 0.92f}) g.stroke({mix(a.bend, a.end, t) - n, mix(a.bend, a.end, t) + n}, d.trim.ramp.base, 1.8, 1.8, 1.8);
  });
}

void paintArm(Painter& g, const Dress& d, const Limb& a, const Chain& drape, bool grip) {
  if (d.o.sleeve == Sleeve::Wide)
    paintWideSleeve(g, d, a, drape, grip);
  else
    paintBoundSleeve(g, d, a, grip);
}

// ---- worn over the coat ----

void paintCape(Painter& g, const Dress& d, const Frame& f) {
  paintPanel(g, d, look(graded(d.o.sash, 0.04, d.o.coat, 0.2), 10, 1.5), f.soft[CapeF], f.soft[CapeN], 6, false);
}

void paintFurCollar(Painter& g, const Frame& f) {
  At here(g, f.torso());
  for (const Path& edge : {line({{16, -51}, {19, -40}, {15, -24}}), line({{-6, -55}, {-19, -47}, {-15, -34}, {-8, -20}})}) {
    std::vector<Path> tufts;
    for (size_t i = 0; i < edge.size(); i += 4) tufts.push_back(ellipse(edge[i], 6.5f - 0.08f * i, 5.5f - 0.08f * i, 0.4f * i));
    g.part(tufts, look(hex(0xf4f0f4), 5, 1.3, 0.3));
  }
}

void paintPauldron(Painter& g, const Dress& d, const Limb& a) {
  At here(g, moved(a.root) * turned(std::atan2(a.bend.y - a.root.y, a.bend.x - a.root.x) - kPi / 2));
  Look plate = look(d.o.metal, 4, 1.3, 0.4);
  for (float y : {10.f, 3.f, -4.f}) {
    float w = 11.5f + y * 0.12f;
    g.part(shape({{-w, y - 3, C}, {0, y - 9}, {w, y - 3, C}, {w + 1, y + 5, C}, {0, y + 8}, {-w - 1, y + 5, C}}), plate, [&] {
      g.stroke(line({{-w, y + 2.5f}, {0, y + 5}, {w, y + 2.5f}}), d.sash.ramp.base, 1.2, 1.2, 1.2);
    });
  }
  g.part(ellipse({0, -5}, 3.4, 3.4), look(d.o.gem, 3, 0.9));
}

void paintOver(Painter& g, const Dress& d, const Frame& f) {
  if (d.o.over == Over::Cape) paintFurCollar(g, f);
  if (d.o.over == Over::Pauldron) paintPauldron(g, d, f.rig.nearArm);
  if (d.o.over == Over::Scarf) paintSilk(g, f.soft[ScarfN], look(mix(d.o.trim, d.o.coat, 0.25), 4, 1.2, 0.2), 5, d.o.metal);
}

// The founder's sword, wrapped in old cloth under three paper seals, across the back of whoever carries it.
void paintSealed(Painter& g, const Frame& f) {
  At here(g, f.torso() * moved({-8, -34}) * turned(0.93f));
  Look cloth = look(hex(0xe8e2d2), 4, 1.3, 0.3);
  g.part(tube({{{-92, 0}, 2.6f}, {{-68, 0}, 2.6f}}), look(hex(0x4a3a3a), 2, 1.1));
  g.part(ellipse({-94, 0}, 4, 4), look(hex(0xb89a5a), 2, 1.1));
  g.glow(tube({{{-60, 0}, 6}, {{70, 0}, 5}}), hex(0xbfe6ff), 7, 0.35f, 0.1f);
  g.part(shape({{-66, -5, C}, {-40, -6}, {0, -5.5f}, {62, -4.5f}, {74, 0, C}, {62, 4.5f}, {0, 5.5f}, {-40, 6}, {-66, 5, C}}), cloth, [&] {
    for (int i = 0; i < 9; i++) g.stroke({{-62.f + 15 * i, -7}, {-54.f + 15 * i, 7}}, cloth.ramp.deep, 1, 1.4f, 1, 0.8f);
    g.soft(ellipse({-60, 1}, 8, 5), hex(0x7a3a34), 3, 0.8f);
    for (float x : {-44.f, -6.f, 32.f}) {
      g.flat(shape({{x, -8, C}, {x + 8, -8, C}, {x + 8, 8, C}, {x, 8, C}}, 1), hex(0xf2cf62));
      g.stroke({{x + 4, -5}, {x + 4, 5}}, hex(0xb03030), 1.4f, 1.8f, 1.4f);
    }
  });
  g.part(shape({{-71, -10, C}, {-65, -11, C}, {-64, 11, C}, {-70, 10, C}}, 2), look(hex(0xb89a5a), 2, 1.2));
}

// Folded legs under the robe, for whoever sits in meditation.
void paintLap(Painter& g, const Dress& d, const Frame& f) {
  V2 h = f.rig.hip;
  g.part(shape({{h.x - 62, -3}, {h.x - 44, -24}, {h.x - 14, -30}, {h.x + 16, -30}, {h.x + 50, -24}, {h.x + 66, -4}, {h.x + 40, 3},
             {h.x - 34, 3}}),
      d.coat, [&] {
        g.wash({h.x, -20}, {h.x, 4}, mix(d.coat.ramp.light, hex(0xffffff), 0.3), 0.5);
        g.flat(shape({{h.x - 16, -36}, {h.x + 18, -36}, {h.x + 34, 6}, {h.x - 22, 6}}), d.robe.ramp.base);
        g.stroke(line({{h.x - 50, -8}, {h.x - 10, -14}, {h.x + 30, -4}}), d.coat.ramp.dark, 1, 5, 1);
        g.stroke(line({{h.x + 56, -8}, {h.x + 16, -15}, {h.x - 24, -4}}), d.coat.ramp.ink, 0.4f, 1.4f, 0.4f);
        g.stroke(line({{h.x - 64, -3}, {h.x - 34, 2}, {h.x + 40, 2}, {h.x + 68, -4}}), d.trim.ramp.base, 5, 5, 5);
      });
}

void worn(Painter& g, const Outfit& o, Spot spot, const Frame& f, const Xf& at) {
  if (!o.wear) return;
  At here(g, at);
  o.wear(g, spot, f);
}

// Seen from the front: inner robe, open coat. Seen from behind: the coat alone, hair over it.
void paintBody(Painter& g, const Dress& d, const Frame& f, bool back) {
  auto hair = [&] {
    if (d.o.guise == Guise::Human)
      paintStrands(g, d.hair, {&f.soft[HairA], &f.soft[HairB], &f.soft[HairC], &f.soft[HairD]}, d.o.hairdo == Hairdo::Tail ? 7 : 9);
  };
  if (!back) hair();
  if (!back && d.o.sealed) paintSealed(g, f);
  if (!f.seated) paintCoatInside(g, d, f);
  if (f.armed)
    worn(g, d.o, Spot::FarHand, f,
        moved(f.rig.farArm.end) * turned(std::atan2(f.rig.farArm.end.y - f.rig.farArm.bend.y, f.rig.farArm.end.x - f.rig.farArm.bend.x)));
  paintArm(g, d, f.rig.farArm, f.soft[SleeveF], false);
  if (f.seated) {
    paintTorso(g, d, f, back);
    paintSash(g, d, f);
    paintLap(g, d, f);
  } else {
    paintLeg(g, d, f.rig.farLeg, f.rig.farToe);
    paintLeg(g, d, f.rig.nearLeg, f.rig.nearToe);
    paintPanel(g, d, d.robe, f.soft[SkirtF], f.soft[SkirtB], 4, false);
    paintPanel(g, d, d.coat, f.soft[back ? CoatF : CoatN], f.soft[CoatB], 4, true);
    paintTorso(g, d, f, back);
    if (!back) paintSash(g, d, f);
  }
  if (back) hair();
  if (back && d.o.sealed) paintSealed(g, f);
  if (!back && d.o.guise == Guise::Human) paintStrands(g, d.hair, {&f.soft[Side]}, 5);
}

void paintHeld(Painter& g, const Frame& f) {
  V2 h = f.rig.nearArm.end;
  Look wood = look(hex(0xc08a52), 2, 1.3f), china = look(hex(0xf4f8fa), 4, 1.4f, 0.2f);
  if (f.holds == Holds::Ladle) {
    g.part(tube({{h + V2{2, -12}, 2}, {h + V2{14, 30}, 2}}), wood);
    g.part(shape({h + V2{5, 28}, h + V2{24, 28}, h + V2{20, 38}, h + V2{9, 38}}), wood);
  }
  if (f.holds != Holds::Bowl) return;
  V2 b = f.rig.farArm.end + V2{8, -4};
  g.part(tube({{h + V2{-2, -2}, 1.2f}, {b + V2{2, -6}, 0.9f}}), wood);
  g.part(tube({{h + V2{1, 2}, 1.2f}, {b + V2{6, -5}, 0.9f}}), wood);
  g.part(shape({{b + V2{-12, -7}, C}, {b + V2{12, -7}, C}, b + V2{8, 5}, b + V2{-8, 5}}), china, [&] {
    g.stroke({b + V2{-13, -2}, b + V2{13, -2}}, hex(0x4a86c8), 2, 2, 2);
  });
  g.part(ellipse(b + V2{0, -8}, 9, 3.4f), look(hex(0xfffaf0), 2, 1));
}

void paintHeadOf(Painter& g, const Outfit& o, bool female, const Frame& f, bool back) {
  At head(g, f.head());
  HeadStyle style{female, o.skin, o.hair, o.iris, o.hairdo, o.crown, o.metal, o.gem, o.guise, o.coat, o.beard};
  if (back)
    paintHeadFromBehind(g, style);
  else if (o.guise != Guise::Own)
    paintHead(g, style, f.mood);
  if (o.wear) o.wear(g, Spot::Head, f);
}

}  // namespace

void paintFigure(Painter& g, const Outfit& o, bool female, const Frame& f) {
  Dress d = dressOf(o, female);
  int quarter = (int)std::floor(f.rig.turn * 4 + 0.01f) & 3;  // front right, front left, back left, back right
  bool mirrored = quarter == 1 || quarter == 2, back = quarter >= 2, spinning = f.rig.turn > 0.01f && f.rig.turn < 0.99f && f.trail > 0.05f;
  paintAura(g, o, f);
  if (spinning) paintWhirl(g, o.light, f, mirrored, false);
  {
    At whole(g, mirrored ? moved({2 * f.rig.hip.x, 0}) * scaled(-1, 1) : Xf{});
    worn(g, o, Spot::Behind, f, {});
    if (o.over == Over::Cape && !back && !f.seated) paintCape(g, d, f);
    if (o.over == Over::Scarf) paintSilk(g, f.soft[ScarfF], look(mix(o.trim, o.coat, 0.25), 4, 1.2), 5, o.metal);
    if (o.guise == Guise::Human)
      for (int i : {RibbonB, RibbonA}) paintSilk(g, f.soft[i], d.trim, 3.4, o.sash);
    paintBody(g, d, f, back);
    worn(g, o, Spot::Body, f, f.torso());
    paintHeadOf(g, o, female, f, back);
    if (!spinning && o.sweep && f.armed) paintSweep(g, o.light, f);
    if (f.armed && o.sword) paintSword(g, o, f);
    if (f.armed) worn(g, o, Spot::Hand, f, moved(f.rig.nearArm.end) * turned(f.rig.blade));
    if (f.holds != Holds::Nothing) paintHeld(g, f);
    paintArm(g, d, f.rig.nearArm, f.soft[SleeveN], f.armed || f.holds != Holds::Nothing);
    paintOver(g, d, f);
    if (f.rig.spark > 0.02f) paintSpark(g, o.light, f);
    worn(g, o, Spot::Front, f, {});
  }
  if (spinning) paintWhirl(g, o.light, f, mirrored, true);
}

void paintHero(Painter& g, const Outfit& o, bool female, const Frame& f) {
  paintFigure(g, o, female, f);
  g.rimLight(mix(o.light, hex(0xffffff), 0.4), 0.45);
  g.vanish(f.vanish, o.light);
}

}  // namespace Veltrane::Figures
