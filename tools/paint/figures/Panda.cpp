#include "Panda.h"

#include "Bits.h"

namespace Veltrane::Figures {

namespace {

const Rgb kInk = hex(0x14181c), kWhite = hex(0xffffff);

// Light that runs through dark fur in slow curls.
void spiritCurls(Painter& g, const std::vector<Path>& curls, Rgb light, float strength) {
  for (const Path& p : curls) {
    g.glow(tube({{p[0], 2}, {p[p.size() / 2], 3}, {p.back(), 1}}, 4), light, 5, 0.6f * strength);
    g.stroke(p, light, 0.6f, 2.8f, 0.4f, 0.9f);
  }
}

void pandaTorso(Painter& g, const PandaFur& f, const Cue& c, bool cub) {
  Look fur = look(f.pale, 17, 2, 0.3f);
  std::vector<Path> all{
      shape({{-58, 20}, {-60, -10}, {-46, -42}, {-16, -58}, {20, -58}, {50, -42}, {63, -8}, {60, 24}, {40, 50}, {0, 58}, {-40, 50}})};
  all += tufts(line({{60, -6}, {59, 22}, {44, 46}}), 3, 8, 1.2f);
  all += tufts(line({{-36, 50}, {-56, 24}, {-60, 2}}), 3, 8, -1.2f);
  g.part(all, fur, [&] {
    g.patch(shape({{-70, -70}, {70, -70}, {66, -24}, {44, -30}, {16, -38}, {-14, -38}, {-40, -28}, {-66, -14}}), f.dark);
    hairs(g, line({{-44, -22}, {-14, -32}, {18, -32}, {50, -22}}), 9, 9, ramp(f.pale).dark, 0.9f);
    g.soft(ellipse({10, 26}, 34, 22), mix(f.pale, kWhite, 0.6f), 9, 0.7f);
    if (!cub) {
      spiritCurls(g, {line({{-52, -30}, {-40, -48}, {-22, -44}, {-30, -36}}), line({{30, -50}, {50, -40}, {54, -26}, {46, -32}})}, f.glow,
          0.8f + 0.3f * c.breath());
    }
  });
  for (int i = 0; i < (cub ? 4 : 8); i++) {  // iron crumbs on the belly
    V2 p{-16.f + 50 * std::fmod(i * 0.618f, 1.f), -8.f + 34 * std::fmod(i * 0.37f, 1.f)};
    paintShard(g, p, 2.4f * i, 7 + 4 * std::fmod(i * 0.5f, 1.f), hex(0xb8c4cc));
  }
}

void paw(Painter& g, const Look& k, float r, Rgb pad, bool claws) {
  if (claws)
    for (float a : {-0.75f, -0.3f, 0.15f, 0.6f})
      g.part(
          tube({{polar(a, r * 0.9f) + V2{4, 0}, 3.6f}, {polar(a, r * 1.3f) + V2{5, 0}, 2.6f}, {polar(a + 0.18f, r * 1.6f) + V2{4, 0}, 0}}),
          look(hex(0xe8ecdc), 2, 1.4f));
  g.part(ellipse({4, 0}, r, r * 0.95f), k, [&] {
    g.flat(ellipse({6, 2}, r * 0.42f, r * 0.36f), pad);
    for (float a : {-0.9f, -0.3f, 0.3f}) g.flat(ellipse(V2{6, 2} + polar(a, r * 0.66f), r * 0.16f, r * 0.14f), pad);
  });
}

// A cone of woven bamboo.
void paintHat(Painter& g, Rgb straw) {
  Look k = look(straw, 10, 2, 0.4f);
  g.part(shape({{-74, 6}, {-40, -14}, {0, -46, C}, {42, -18}, {78, 0}, {60, 12}, {0, 14}, {-58, 14}}), k, [&] {
    for (int i = -6; i <= 6; i++) g.stroke(line({{0, -46}, {i * 6.f, -18}, {i * 12.5f, 16}}), k.ramp.deep, 0.5f, 1.8f, 1.2f, 0.8f);
    for (float t : {0.35f, 0.65f, 0.92f})
      g.stroke(line({{-76 * t, -46 + 54 * t}, {0, -46 + 66 * t}, {78 * t, -46 + 48 * t}}), k.ramp.dark, 0.8f, 2.2f, 0.8f);
  });
  g.part(ellipse({0, -46}, 5, 4), look(hex(0xb0483a), 2, 1.4f));
}

}  // namespace

void paintPandaHead(Painter& g, const PandaFur& f, float open, float shut, bool gentle) {
  Look fur = look(f.pale, 13, 2, 0.35f), dark = look(f.dark, 7, 1.9f, 0.2f);
  for (float x : {28.f, -30.f})
    g.part(ellipse({x, -35}, x > 0 ? 13 : 16, 15), dark, [&] { g.soft(ellipse({x + 2, -32}, 7, 7), ramp(f.dark).light, 4, 0.8f); });
  if (open > 0.05f)
    g.part(shape({{4, 16}, {20, 20}, {40, 14}, {37, 24 + 16 * open}, {24, 31 + 20 * open}, {8, 26 + 14 * open}}), look(hex(0x7a2433), 6, 2),
        [&] {
          g.flat(ellipse({24, 32 + 16 * open}, 11, 8), hex(0xf08a86));
          for (float x : {12.f, 32.f}) g.flat({{x - 3, 36 + 14 * open}, {x + 3, 36 + 14 * open}, {x, 26 + 10 * open}}, kWhite);
        });
  std::vector<Path> all{shape({{-46, 8}, {-44, -16}, {-26, -38}, {4, -44}, {32, -36}, {46, -14}, {48, 8}, {38, 23}, {22, 25 - 4 * open},
      {2, 27 - 2 * open}, {-14, 33}, {-34, 27}})};
  all += tufts(line({{-14, 32}, {-34, 26}, {-46, 8}}), 3, 9, -0.9f);
  all += tufts(line({{48, 4}, {44, 16}, {34, 25}}), 2, 7, 0.9f);
  all += tufts(line({{-6, -43}, {4, -44}, {14, -42}}), 2, 7, 0.6f);
  g.part(all, fur, [&] {
    g.patch(ellipse({-8, 0}, 14, 17.5f, 0.5f), f.dark);
    g.patch(ellipse({30, -1}, 9.5f, 15, -0.35f), f.dark);
    if (gentle)
      for (V2 p : {V2{-24, 18}, V2{40, 15}}) g.soft(ellipse(p, 7, 4), hex(0xff8d84), 4, 0.7f);
    g.soft(ellipse({22, 15}, 17, 11), mix(f.pale, kWhite, 0.7f), 4, 0.9f);
    g.stroke(line({{4, 18}, {12, 22}, {21, 18}, {30, 22}, {38, 17}}), fur.ramp.ink, 0.8f, 2.2f, 0.8f);
  });
  g.part(shape({{14, 4}, {22, 1}, {31, 4}, {28, 11}, {22, 13}, {17, 11}}), look(kInk, 2, 1.2f));
  g.flat(ellipse({24, 4}, 3, 1.4f), kWhite, 0.8f);
  g.stroke({{22, 12}, {21, 18}}, fur.ramp.ink, 1.6f, 1.6f, 1.6f);
  if (!gentle && open > 0.05f)
    for (float x : {9.f, 34.f}) g.part(Path{{x - 3.4f, 18}, {x + 3.4f, 18}, {x, 30}}, look(hex(0xfffaf0), 2, 1.2f));
  if (f.coals) {
    for (Dot e : {Dot{{29, 0}, 5}, Dot{{-5, 1}, 7}}) {
      if (shut > 0.6f) {
        g.stroke({e.p + V2{-e.r, 0}, e.p + V2{e.r, 0}}, f.eye, 1, 2.6f, 1);
        continue;
      }
      g.glow(ellipse(e.p, e.r + 4, e.r + 3), f.eye, 9, 1, 0.1f);
      g.part(ellipse(e.p, e.r, e.r * 0.9f), look(f.eye, 3, 1.4f));
      g.flat(ellipse(e.p + V2{0.6f, 0.4f}, e.r * 0.6f, e.r * 0.5f), hex(0xffe08a));
      g.flat(ellipse(e.p + V2{1, 0}, e.r * 0.26f, e.r * 0.24f), kWhite);
    }
    return;
  }
  paintEye(g, {29, 0}, gentle ? 7 : 5.8f, {f.eye, true}, 0, shut);
  paintEye(g, {-5, 1}, gentle ? 9.6f : 8, {f.eye, true}, 0, shut);
  if (!gentle)  // drowsy lids of an old king
    for (Dot e : {Dot{{29, -4}, 7}, Dot{{-5, -4}, 9.5f}})
      g.flat(
          shape({{e.p.x - e.r, e.p.y - 7, C}, {e.p.x + e.r, e.p.y - 7, C}, {e.p.x + e.r, e.p.y + 1, C}, {e.p.x - e.r, e.p.y + 0.2f, C}}, 3),
          f.dark);
}

void paintBentSword(Painter& g, float size, bool burning) {
  At here(g, scaled(size, size));
  Look steel = look(burning ? hex(0xb8a8a4) : hex(0xdcecf2), 3, 1.6f), gold = look(hex(0xd8a84a), 2.5f, 1.5f);
  Path blade = shape(
      {{10, -5, C}, {34, -7}, {52, -14}, {64, -28, C}, {66, -22}, {71, -23, C}, {66, -15}, {72, -12, C}, {58, -3}, {36, 5}, {10, 5, C}});
  g.glow(blade, burning ? hex(0xff6a2a) : hex(0x8affc8), 7, 0.6f);
  g.part(tube({{{-18, 0}, 3.4f}, {{8, 0}, 3.4f}}), look(hex(0x5a3a34), 2, 1.4f));
  g.part(blade, steel, [&] {
    g.stroke(line({{12, 0}, {36, -1}, {54, -9}, {66, -22}}), kWhite, 1, 2, 0.6f, 0.9f);
    if (burning) g.wash({40, 0}, {66, -20}, hex(0xff7a2a), 0.9f);
  });
  g.part(shape({{5, -11, C}, {13, -9}, {14, 0}, {13, 9}, {5, 11, C}, {8, 0}}), gold);
  g.part(ellipse({-20, 0}, 4.6f, 4.6f), gold);
}

GiantStyle pandaKing(bool nightmare) {
  PandaFur f = nightmare ? PandaFur{hex(0xb4a097), hex(0x4a241e), hex(0xff6a2a), hex(0xff5a1e), true}
                         : PandaFur{hex(0xf6f4ea), hex(0x26363a), hex(0x5affb0), hex(0x4ac890), false};
  GiantStyle s{.body = f.dark, .glow = f.glow, .arm = 20, .leg = 22, .head = {14, -62}, .shoulder = {46, -26}, .hip = 25};
  s.nearRest = {30, 44};
  s.farRest = {16, 44};
  s.furry = true;
  s.torso = [=](Painter& g, const Look&, const Cue& c) { pandaTorso(g, f, c, false); };
  s.face = [=](Painter& g, const Look&, const Cue& c) {
    float chew = std::max(0.f, std::sin(4 * kPi * c.time)) * 0.3f * (c.pace == 0 && c.coil + c.strike + c.charge + c.flinch < 0.1f);
    if (!nightmare) {
      At back(g, moved({-8, -28}) * turned(-0.2f));
      paintHat(g, hex(0xe6c878));
    }
    paintPandaHead(g, f, std::max({c.strike, c.charge, 0.6f * c.flinch, chew}), c.shut(), false);
    if (nightmare)  // sword points for teeth
      for (float x : {12.f, 19.f, 26.f, 33.f}) paintShard(g, {x, 22}, 1.57f, 11, hex(0xd0c4c0));
  };
  s.hand = [=](Painter& g, const Look& k, const Cue& c) {
    bool near = k.ramp.base.r == ramp(f.dark).base.r;
    if (near) {
      At grip(g, moved({10, -2}) * turned(-0.32f + 0.2f * c.strike));
      paintBentSword(g, 1.25f, nightmare);
    }
    paw(g, k, 21, mix(f.dark, hex(0xe8a0a0), 0.45f), true);
  };
  s.foot = [=](Painter& g, const Look& k, const Cue&) {
    g.part(shape({{-24, 0}, {-25, -13}, {-8, -23}, {16, -20}, {33, -8}, {32, 0}}), k, [&] {
      for (float x : {16.f, 24.f}) g.stroke({{x, -16}, {x + 5, -3}}, k.ramp.ink, 0.5f, 2, 1);
    });
    for (float x : {18.f, 26.f, 33.f}) g.part(Path{{x - 4, -7}, {x + 2, -8}, {x + 6, 1}}, look(hex(0xe8ecdc), 2, 1.2f));
  };
  s.wear = [=](Painter& g, Spot spot, const Cue& c) {
    if (spot != Spot::Behind) return;
    int n = nightmare ? 9 : 3;  // swords he could not finish
    for (int i = 0; i < n; i++) {
      float a = nightmare ? -3.15f + 0.2f * i : -2.85f + 0.28f * i, len = (nightmare ? 92 : 70) + 16 * std::sin(i * 2.1f);
      At blade(g, moved({-12 + 3.f * i, -22}) * turned(a + 0.015f * c.breath()));
      Look steel = look(nightmare ? hex(0x9a8680) : hex(0xc4d4dc), 4, 1.9f);
      if (nightmare) g.glow(tube({{{34, 0}, 9}, {{len, 0}, 4}}), f.glow, 10, 0.5f);
      g.part({{30, -7}, {len - 22, -6}, {len - 22, 6}, {30, 7}}, steel, [&] {
        g.stroke({{30, 0}, {len, 0}}, kWhite, 1.2f, 1.6f, 1);
        if (nightmare) g.wash({len - 10, 0}, {36, 0}, hex(0xff5a1e), 0.9f);
      });
      g.part(tube({{{len - 18, 0}, 3.6f}, {{len + 8, 0}, 3.4f}}), look(hex(0x4a3434), 2, 1.5f));
      g.part({{len - 24, -13}, {len - 17, -13}, {len - 17, 13}, {len - 24, 13}}, look(hex(0xb8904a), 3, 1.6f));
      g.part(ellipse({len + 10, 0}, 5, 5), look(hex(0xb8904a), 2, 1.5f));
    }
  };
  return s;
}

GiantStyle pandaCub() {
  PandaFur f{hex(0xfbfaf2), hex(0x2f4a48), hex(0x7ce0b0), hex(0x3aa878), false};
  GiantStyle s{.body = f.dark, .size = 0.86f, .arm = 14, .leg = 15, .head = {10, -50}, .shoulder = {32, -8}, .hip = 18};
  s.nearRest = {20, 34};
  s.farRest = {6, 26};
  s.farHand = false;
  s.torso = [=](Painter& g, const Look&, const Cue& c) {
    At small(g, moved({2, 12}) * scaled(0.72f, 0.66f));
    pandaTorso(g, f, c, true);
  };
  s.face = [=](Painter& g, const Look&, const Cue& c) {
    float chew = std::max(0.f, std::sin(4 * kPi * c.time)) * 0.35f * (c.pace == 0);
    At big(g, scaled(1.08f, 1.08f));
    paintPandaHead(g, f, std::max({0.7f * c.strike, c.charge, chew}), c.shut(), true);
  };
  s.hand = [=](Painter& g, const Look& k, const Cue& c) {
    At grip(g, moved({6, -2}) * turned(-0.5f + 0.4f * c.strike));
    paintBentSword(g, 0.72f, false);
    paw(g, k, 14, hex(0xd89a9a), false);
  };
  return s;
}

}  // namespace Veltrane::Figures
