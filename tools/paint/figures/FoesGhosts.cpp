#include "Bits.h"
#include "Foes.h"

namespace Veltrane::Figures {

namespace {

const Rgb kDark = hex(0x1d1526), kWhite = hex(0xffffff);

// Drops that fall and begin again.
void drips(Painter& g, V2 from, float width, float fall, int count, float time, Rgb colour) {
  for (int i = 0; i < count; i++) {
    float t = std::fmod(time * 2 + i * 0.618f, 1.f), x = from.x + width * std::fmod(i * 0.754f, 1.f);
    g.flat(shape({{x, from.y + fall * t * t - 7, C}, {x + 2.6f, from.y + fall * t * t}, {x, from.y + fall * t * t + 3},
               {x - 2.6f, from.y + fall * t * t}}),
        colour, 1 - t * t);
  }
}

void smallMouth(Painter& g, float open) { g.flat(ellipse({11, 14 + open}, 2.6f + open, 1.1f + 3 * open), hex(0x5a2438)); }

}  // namespace

WraithStyle drownedOne() {
  WraithStyle s{.robe = hex(0xa8cfe4), .trim = hex(0x6f9ec0), .hair = hex(0x22303c), .glow = hex(0x7fe0ff), .skin = hex(0xcfe4ea),
      .sleeve = 1.5f, .claws = false};
  s.wear = [](Painter& g, Spot spot, const Cue& c) {
    if (spot == Spot::Hand) drips(g, {-18, 30}, 24, 40, 4, c.time, hex(0x9adcf4));
    if (spot != Spot::Head) return;
    Look hair = hairLook(hex(0x22303c), 8);  // wet hair over all but one eye
    g.part(shape({{2, -40}, {26, -33}, {36, -10}, {35, 34, C}, {29, 22}, {25, 44, C}, {19, 20}, {13, 30, C}, {10, 8}, {4, -8}, {-4, 2},
               {-6, 34, C}, {-14, 24}, {-20, 50, C}, {-28, 24}, {-32, -6}, {-22, -32}}),
        hair, [&] {
          for (float x : {-22.f, -12.f, 18.f, 28.f})
            g.stroke(line({{2, -38}, {x, -16}, {x * 1.05f, 24}}), hair.ramp.light, 0.3f, 1.8f, 0.3f, 0.8f);
        });
    g.flat(ellipse({3, 2}, 5.6f, 7), hex(0x10182a));
    g.glow(ellipse({3, 2}, 4, 5), hex(0x7fe0ff), 4, 0.9f);
    g.flat(ellipse({3.5f, 2.5f}, 2.6f, 3.4f), hex(0xd8fbff));
    Look leaf = look(hex(0x6fb85a), 6, 1.7f, 0.3f);  // a lily leaf for a hat
    g.part(shape({{-32, -30}, {-18, -44}, {8, -48}, {34, -38}, {42, -28, C}, {14, -34, C}, {36, -22}, {6, -24}, {-20, -22}}), leaf, [&] {
      for (V2 p : {V2{-28, -30}, V2{-8, -44}, V2{16, -46}, V2{-6, -22}}) g.stroke({{12, -34}, p}, leaf.ramp.deep, 1.2f, 1.4f, 0.4f);
    });
    paintBlossom(g, {-16, -42}, 0.9f, hex(0xffb8d0), hex(0xf8d060));
  };
  return s;
}

WraithStyle merchantGhost() {
  const Rgb gold = hex(0xf2c04a);
  WraithStyle s{.robe = hex(0xb0784a), .trim = hex(0xe8c070), .hair = hex(0x3a2a2a), .glow = hex(0xffd88a), .skin = hex(0xdcc8b0),
      .veil = Veil::Hood, .hunch = 0.4f, .claws = false};
  s.face = [=](Painter& g, const Cue& c) {  // still smiling at customers
    if (c.flinch > 0.4f)
      paintArcEyes(g, {-1, 0}, {18, 0}, 5, 0.7f, kDark);
    else
      paintArcEyes(g, {-1, 0}, {18, 0}, 5.4f, -0.9f, kDark);
    for (float x : {-1.f, 18.f}) g.glow(ellipse({x, 0}, 4, 3), hex(0xffd88a), 5, 0.5f);
    Path grin = shape({{-4, 9, C}, {9, 13}, {23, 8, C}, {19, 17}, {9, 20 + 4 * c.strike}, {0, 17}});
    g.part(grin, look(gold, 3, 1.5f), [&] {
      for (float x : {1.f, 6.f, 11.f, 16.f}) g.stroke({{x, 8}, {x, 24}}, hex(0x7a4a1a), 1.2f, 1.4f, 1.2f);
    });
    g.stroke(line({{6, 8}, {1, 7}, {-6, 12}}), hex(0x3a2a2a), 1, 2.4f, 0.2f);
    g.stroke(line({{11, 8}, {17, 7}, {25, 11}}), hex(0x3a2a2a), 1, 2.4f, 0.2f);
  };
  s.wear = [=](Painter& g, Spot spot, const Cue& c) {
    if (spot == Spot::Behind) {
      const Rgb rug[] = {hex(0xb83a48), hex(0x3a78a0), hex(0x8a5aa0), hex(0xd8903a)};
      const V2 at[] = {{-34, -34}, {-40, -16}, {-30, -50}, {-36, 2}};
      for (int i : {2, 0, 1, 3}) paintScroll(g, at[i], 66, 10, 0.12f, rug[i], gold);
      g.stroke(line({{-48, -60}, {-56, -20}, {-46, 16}}), hex(0x5a3a2a), 3, 3, 3);
    }
    if (spot == Spot::Hand) paintCoin(g, V2{17, -6} + V2{40, -10} * c.strike, 8, 12 * c.time);
  };
  return s;
}

WraithStyle brokenBlade() {
  const Rgb steel = hex(0xd0dcea);
  WraithStyle s{
      .robe = hex(0x9aa0b4), .trim = hex(0xc8ccd8), .hair = hex(0x5a5f74), .glow = hex(0xa8c8ff), .veil = Veil::None, .claws = false};
  s.face = [](Painter&, const Cue&) {};
  s.wear = [=](Painter& g, Spot spot, const Cue& c) {
    if (spot == Spot::Head) {  // a grey veil, two lights behind it
      Look veil = look(hex(0xb4bace), 12, 1.7f, 0.2f);
      g.part(shape({{0, -38}, {24, -31}, {35, -10}, {34, 14}, {40, 38, C}, {24, 33}, {14, 44, C}, {2, 34}, {-12, 46, C}, {-20, 34},
                 {-36, 40, C}, {-32, 8}, {-31, -14}, {-20, -33}}),
          veil, [&] {
            for (float x : {-20.f, -8.f, 24.f}) g.stroke(line({{2, -36}, {x, -10}, {x * 1.2f, 38}}), veil.ramp.dark, 1, 4, 2, 0.8f);
            g.stroke(line({{-30, 32}, {0, 30}, {36, 30}}), veil.ramp.light, 2, 3, 2);
          });
      for (Dot e : {Dot{{0, 0}, 5}, Dot{{19, 0}, 4}}) {
        g.glow(ellipse(e.p, e.r + 2, e.r), hex(0xa8d8ff), 6, 0.9f);
        g.flat(shape({{e.p.x - e.r, e.p.y - 2, C}, {e.p.x + e.r, e.p.y + 1, C}, {e.p.x, e.p.y + 4}}), hex(0xeafaff));
      }
    }
    if (spot == Spot::Hand) {  // half a sword
      At up(g, turned(-1.1f + 0.9f * c.strike) * scaled(1.5f, 1.5f));
      g.part(tube({{{-8, 0}, 2.6f}, {{8, 0}, 2.6f}}), look(hex(0x4a4a5e), 2, 1.2f));
      g.part({{9, -4}, {34, -4}, {38, 1}, {33, 0}, {36, 4}, {9, 4}}, look(steel, 2.5f, 1.4f));
      g.part(shape({{6, -9, C}, {11, -9, C}, {11, 9, C}, {6, 9, C}}, 2), look(hex(0xb89a5a), 2, 1.3f));
    }
    if (spot == Spot::Front || spot == Spot::Behind)  // five shards circle it, so that the face stays clear
      for (int i = 0; i < 5; i++) {
        float a = 2 * kPi * (c.time + i / 5.f), thrown = i == 0 ? c.strike : 0;
        if ((std::sin(a) > 0 || thrown > 0) != (spot == Spot::Front)) continue;
        V2 p = V2{4 + 70 * std::cos(a), -4 + 30 * std::sin(a) - 8 * c.charge} + V2{50, 0} * thrown;
        g.glow(ellipse(p, 10, 6), hex(0xa8d8ff), 6, 0.5f);
        paintShard(g, p, mix(a + 0.5f, 0.f, thrown), 36 + 4 * i, steel);
      }
  };
  return s;
}

WraithStyle frostMaid() {
  const Rgb ice = hex(0xbfe8ff);
  WraithStyle s{.robe = hex(0x7ab2e6), .trim = hex(0xf4faff), .hair = hex(0x5f82c0), .glow = hex(0x9adcff), .skin = hex(0xf0f4fa),
      .veil = Veil::Hair, .sleeve = 1.4f, .claws = false};
  s.face = [](Painter& g, const Cue& c) {
    paintArcEyes(g, {-1, 2}, {18, 2}, 6.4f, 0.55f, hex(0x4a6a9a));
    for (float x : {-6.f, 0.f}) g.stroke({{x, 5}, {x - 2, 9}}, hex(0x4a6a9a), 1, 1, 0.3f);
    for (V2 p : {V2{-8, 11}, V2{23, 10}}) g.soft(ellipse(p, 4, 2.4f), hex(0x9ac8ff), 3, 0.8f);
    smallMouth(g, 1.4f * std::max(c.strike, c.charge));
  };
  s.wear = [=](Painter& g, Spot spot, const Cue& c) {
    Look crystal = look(ice, 3, 1.5f);
    if (spot == Spot::Head)
      for (float a : {-2.75f, -2.35f, -1.95f, -1.55f, -1.15f}) {  // crystal hair pins
        At here(g, moved({0, -16}) * turned(a));
        float len = 44 + 9 * std::sin((a + 2.9f) * 1.7f);
        g.part({{16, -3}, {len - 8, -5}, {len, 0}, {len - 8, 5}, {16, 3}}, crystal, [&] {
          g.flat({{16, 0}, {len, 0}, {len - 8, 6}, {16, 5}}, crystal.ramp.dark, 0.8f);
        });
      }
    if (spot == Spot::Hand) {
      float len = 30 + 26 * std::max(c.coil, c.strike);
      At needle(g, turned(0.2f - 0.2f * c.strike));
      g.glow(tube({{{10, 0}, 4}, {{len, 0}, 1}}), ice, 6, 0.8f);
      g.part({{8, -2.4f}, {len * 0.7f, -2.8f}, {len + 8, 0}, {len * 0.7f, 2.8f}, {8, 2.4f}}, crystal);
    }
  };
  return s;
}

WraithStyle weepingGhost() {
  WraithStyle s{.robe = hex(0xf4f4f8), .trim = hex(0xd8dcea), .hair = hex(0x23203a), .glow = hex(0x9af0d8), .skin = hex(0xe4e8f0),
      .sleeve = 1.3f, .claws = false, .weeps = true};
  s.face = [](Painter& g, const Cue& c) {
    for (Dot e : {Dot{{-1, 1}, 6.4f}, Dot{{18.5f, 1}, 5}}) {
      g.flat(ellipse(e.p, e.r, 7 + 2 * c.strike), hex(0x1a1230));
      g.flat(ellipse(e.p + V2{0, 1}, 2, 2.6f), hex(0xc8fff0));
    }
    g.flat(ellipse({10, 16}, 3.4f, 2 + 5 * c.strike), hex(0x2a1230));
  };
  s.wear = [](Painter& g, Spot spot, const Cue& c) {
    if (spot == Spot::Hand) {  // the red string
      g.stroke(line({{-6, -8}, {-3, 0}, {-6, 8}}), hex(0xe03a4a), 3, 3.4f, 3);
      g.stroke(line({{-5, 7}, {-9, 20 + 3 * c.breath()}, {-6, 32}}), hex(0xe03a4a), 2, 2, 1);
    }
    if (spot == Spot::Head && c.strike < 0.3f) drips(g, {2, 22}, 16, 40, 3, c.time, hex(0xb8f4ff));
  };
  return s;
}

WraithStyle oilGhost() {
  const Rgb green = hex(0x6affa0);
  WraithStyle s{.robe = hex(0x7a8a72), .trim = hex(0xb8a878), .hair = hex(0xd8dcd0), .glow = green, .skin = hex(0xe0d8c0),
      .veil = Veil::None, .size = 0.95f, .hunch = 1, .claws = false};
  s.face = [](Painter& g, const Cue& c) {
    paintArcEyes(g, {-1, 0}, {18, 0}, 5.4f, c.flinch > 0.4f ? 0.7f : -0.8f, kDark);
    for (float y : {5.f, 9.f}) g.stroke(line({{-9, y}, {-13, y + 2}, {-15, y + 5}}), hex(0x9a8870), 0.4f, 1.4f, 0.4f);
    g.stroke(line({{4, 13}, {11, 17}, {18, 12}}), hex(0x6a3a3a), 0.8f, 2.2f, 0.8f);
    Look grey = look(hex(0xeceee4), 4, 1.4f);
    for (float x : {-3.f, 18.f}) g.part(shape({{x - 8, -7}, {x, -13}, {x + 7, -8}, {x + 8, -3, C}, {x, -8}}), grey);
    g.part(shape({{4, 20}, {11, 19}, {18, 20}, {16, 32}, {10, 46, C}, {6, 32}}), grey);
    g.part(shape({{-22, 6}, {-25, -12}, {-16, -26}, {0, -31}, {-2, -22}, {-12, -14}, {-16, 6, C}}), grey);
    g.part(ellipse({-18, -32}, 9, 8), grey);
  };
  s.wear = [=](Painter& g, Spot spot, const Cue& c) {
    if (spot == Spot::Hand) {  // pot of green fire
      At level(g, moved({12, 4}) * turned(-0.5f));
      Look pot = look(hex(0x8a5a42), 6, 1.7f, 0.3f);
      paintFlame(g, {0, -6}, 30 + 16 * c.charge, c.time, green);
      g.part(shape({{-17, -8, C}, {17, -8, C}, {20, 6}, {12, 18}, {-12, 18}, {-20, 6}}), pot, [&] {
        g.stroke({{-20, -3}, {20, -3}}, hex(0xd8b070), 2.6f, 2.6f, 2.6f);
      });
    }
    if (spot == Spot::Front) {  // the ladle
      At reach(g, moved({44 + 20 * c.strike, -26 - 16 * c.coil}) * turned(-0.6f + 1.1f * c.strike));
      g.part(tube({{{-26, 0}, 2.4f}, {{10, 0}, 2.4f}}), look(hex(0xa8784a), 2, 1.3f));
      g.part(shape({{8, -5, C}, {26, -5, C}, {24, 6}, {17, 9}, {10, 6}}), look(hex(0x8a8f9a), 3, 1.5f));
      g.glow(ellipse({17, -5}, 8, 3), green, 4, 0.8f);
      g.flat(ellipse({17, -5}, 7, 2), green);
    }
  };
  return s;
}

WraithStyle graveMonk() {
  const Rgb violet = hex(0xb88aff);
  WraithStyle s{.robe = hex(0x6a5f80), .trim = hex(0xa89ab8), .hair = hex(0x23203a), .glow = violet, .skin = hex(0xb8b0c4),
      .veil = Veil::Hood, .size = 1.05f, .claws = false};
  s.face = [=](Painter& g, const Cue& c) {
    for (Dot e : {Dot{{-1, 0}, 6}, Dot{{18.5f, 0}, 4.8f}}) {
      g.flat(ellipse(e.p, e.r, 5.6f), hex(0x150f24));
      g.glow(ellipse(e.p, 3, 3), violet, 5, 0.9f);
      if (c.shut() < 0.5f) g.flat(ellipse(e.p, 2.6f, 2.2f), hex(0xeedcff));
    }
    for (float x : {4.f, 10.f, 16.f}) g.stroke({{x, 12}, {x, 20}}, hex(0x4a3f5a), 1.4f, 1.6f, 1.4f);  // lips sewn shut
    g.stroke({{0, 16}, {20, 15.5f}}, hex(0x4a3f5a), 1, 1.8f, 1);
  };
  s.wear = [=](Painter& g, Spot spot, const Cue& c) {
    if (spot == Spot::Body) {  // a rosary of coffin nails
      Path beads = line({{-15, -22}, {-14, 4}, {4, 20}, {18, 2}, {13, -22}});
      for (size_t i = 2; i + 2 < beads.size(); i += 5) {
        g.part(tube({{beads[i], 2}, {beads[i] + V2{0, 11}, 0.4f}}, 3), look(hex(0x8a8090), 2, 1.2f));
        g.part(ellipse(beads[i], 3.6f, 2.8f), look(hex(0x4a4256), 2, 1.2f));
      }
    }
    if (spot == Spot::Front) {  // the cracked wooden fish and its stick
      At fish(g, moved({48, 14 - 2 * c.strike}));
      Look wood = look(hex(0xa8603a), 7, 1.8f, 0.3f);
      if (c.strike > 0.2f) g.glow(ellipse({0, 0}, 24 + 22 * c.strike, 18 + 16 * c.strike), violet, 9, 0.6f * c.strike, 0);
      g.part({shape({{-20, 2}, {-14, -12}, {4, -15}, {19, -6}, {20, 6}, {8, 15}, {-12, 13}}),
                 shape({{-18, 0, C}, {-30, -8}, {-28, 8}, {-18, 6, C}})},
          wood, [&] {
            g.flat(shape({{2, 3}, {22, 1}, {22, 5}, {2, 7}}), kDark);
            g.flat(ellipse({7, -5}, 2.4f, 2.4f), kDark);
            g.stroke(line({{-14, -14, C}, {-8, -4, C}, {-13, 3, C}, {-6, 15, C}}, 1), kDark, 0.5f, 2, 0.5f);
          });
      At stick(g, moved({-4, -24 - 16 * c.coil}) * turned(-0.7f - 0.8f * c.coil + 0.6f * c.strike));
      g.part(tube({{{0, 0}, 2.4f}, {{34, 0}, 2.4f}}), wood);
      g.part(ellipse({0, 0}, 6, 5), look(hex(0xd8b890), 3, 1.4f));
    }
  };
  return s;
}

WraithStyle zitherMaid() {
  const Rgb silk = hex(0xd0c0f0), bolt = hex(0xd8c8ff);
  WraithStyle s{.robe = silk, .trim = hex(0xf0d890), .hair = hex(0x4a3f6e), .glow = hex(0xc0a8ff), .skin = hex(0xfdeee6), .sleeve = 1.3f,
      .claws = false};
  s.face = [](Painter& g, const Cue& c) {
    if (c.shut() > 0.5f || c.breath() < -0.2f)
      paintArcEyes(g, {-1, 0}, {18, 0}, 5.6f, 0.6f, hex(0x3a2a4a));
    else {
      paintEye(g, {18, 0}, 5, {hex(0x8a6ad0), true});
      paintEye(g, {-1, 0}, 6.8f, {hex(0x8a6ad0), true});
    }
    Look veil = look(hex(0xf4ecff), 7, 1.2f);  // over the mouth
    veil.alpha = 0.9f;
    g.part(shape({{-18, 8, C}, {6, 10}, {27, 7, C}, {26, 22}, {14, 36}, {8, 42, C}, {-4, 32}, {-14, 24}}), veil, [&] {
      g.stroke(line({{-18, 9}, {6, 11}, {28, 8}}), hex(0xe9bb52), 2, 2, 2);
    });
  };
  s.wear = [=](Painter& g, Spot spot, const Cue& c) {
    if (spot == Spot::Head) {
      Look metal = look(hex(0xe9bb52), 2.5f, 1.3f);
      for (float a : {-2.2f, -1.57f, -0.95f}) {
        g.part(tube({{V2{0, -30}, 2}, {V2{0, -30} + polar(a, 20), 1}}), metal);
        g.part(ellipse(V2{0, -30} + polar(a, 22), 3.4f, 3.4f), look(hex(0xc89aff), 2, 1.2f));
      }
      for (float x : {-13.f, 13.f})
        g.part(shape({{x - 8, -30}, {x - 10, -46}, {x, -56}, {x + 10, -46}, {x + 8, -30}, {x, -38}}), hairLook(hex(0x4a3f6e), 5));
    }
    if (spot != Spot::Front) return;
    At zither(g, moved({36, 22 + 2 * c.breath()}) * turned(-0.12f));
    Look wood = look(hex(0x9a4a3a), 5, 1.8f, 0.35f);
    g.part(shape({{-46, -6, C}, {-30, -11}, {30, -11}, {50, -5, C}, {48, 8, C}, {0, 12}, {-44, 9, C}}), wood, [&] {
      g.stroke(line({{-46, 7}, {0, 10}, {50, 6}}), hex(0xe9bb52), 2, 2.4f, 2);
    });
    for (int i = 0; i < 5; i++) {
      float y = -8.f + 3.2f * i, shake = i == 2 ? 3 * c.strike * std::sin(40 * c.time) : 0;
      g.stroke(line({{-40, y}, {0, y + shake}, {44, y}}), hex(0xfff4d0), 1, 1, 1);
    }
    float power = std::max(c.strike, c.charge);
    if (power > 0.1f)
      for (float side : {0.f, 1.f}) {
        Path p{{12, -8}};
        for (int i = 1; i < 6; i++) p.push_back(p.back() + V2{14, (i % 2 ? -13.f : 9.f) + 4 * side});
        g.glow(tube({{p[0], 2}, {p[2], 3}, {p[5], 1}}, 2), bolt, 6, 0.4f * power);
        for (size_t i = 0; i + 1 < p.size(); i++) g.glow(tube({{p[i], 2.2f}, {p[i + 1], 1.6f}}, 2), kWhite, 1.5f, 0.9f * power, 0.6f);
      }
  };
  return s;
}

}  // namespace Veltrane::Figures
