#include "Regalia.h"

#include <map>

#include "Bits.h"

namespace Veltrane::Figures {

namespace {

const Rgb kWhite = hex(0xffffff);

using Draw = void (*)(Painter&, const Frame&);

float wave(const Frame& f, float phase = 0) { return std::sin(2 * kPi * (f.time + phase)); }

// ---- behind the back; the painter stands in the torso: waist at 0, shoulders at -46 ----

void firewood(Painter& g, const Frame&) {
  At wide(g, moved({-16, -4}) * scaled(1.15f, 1.15f));
  Look bark = look(hex(0x8a6848), 3, 1.4f, 0.2f);
  for (int i = 0; i < 6; i++) {
    At stick(g, moved({-34.f + 4 * i, -36.f + 5.f * (i % 3)}) * turned(-1.15f + 0.07f * (i % 4)));
    g.part(tube({{{-30, 0}, 4.4f}, {{34, 0}, 4}}), bark);
    g.part(ellipse({35, 0}, 2.6f, 4.2f), look(hex(0xe8cc98), 2, 1.2f));
  }
  g.stroke(line({{-46, -30}, {-30, -24}, {-8, -28}}), hex(0xd8b878), 4, 4, 4);
}

void tortoiseShell(Painter& g, const Frame&) {
  At here(g, moved({-33, -32}) * turned(-0.16f));
  Look shell = look(hex(0x4a6a58), 12, 1.8f, 0.2f);
  g.part(ellipse({0, 0}, 31, 38), look(hex(0xa89860), 5, 1.8f));
  g.part(ellipse({0, 0}, 26, 33), shell, [&] {
    for (V2 p : {V2{0, 0}, V2{-14, -18}, V2{14, -18}, V2{-14, 18}, V2{14, 18}, V2{-26, 0}, V2{26, 0}, V2{0, -34}, V2{0, 34}}) {
      Path hexagon;
      for (int i = 0; i <= 6; i++) hexagon.push_back(p + polar(i * kPi / 3 + kPi / 6, 12));
      g.stroke(hexagon, shell.ramp.ink, 1.6f, 1.6f, 1.6f);
    }
  });
}

void tornCloak(Painter& g, const Frame& f) {
  float w = 4 * wave(f);
  Look red = look(hex(0x9a2f38), 9, 1.8f);
  g.part(shape({{-14, -54, C}, {12, -52, C}, {4, -10}, {-6 + w, 34, C}, {-16 + w, 22, C}, {-24 + w, 42, C}, {-32 + w, 25, C},
             {-44 + w, 38, C}, {-36, -8}}),
      red, [&] {
        for (float x : {-10.f, -20.f}) g.stroke(line({{-4, -48}, {x, -10}, {x - 8 + w, 34}}), red.ramp.dark, 1, 5, 2);
      });
}

void lotusCollar(Painter& g, const Frame& f) {
  for (bool back : {true, false})
    for (int i = 0; i < (back ? 6 : 5); i++) {
      At here(g, moved({-3, -40}) * turned((back ? -1.3f : -1.05f) + 0.52f * i + 0.02f * wave(f, i * 0.2f)));
      Look petal = look(back ? hex(0xf28aa8) : hex(0xffc4d4), 8, 1.7f);
      float h = back ? 68 : 56;
      g.part(shape({{0, 4, C}, {-15, -h * 0.45f}, {0, -h, C}, {15, -h * 0.45f}}), petal, [&] {
        g.wash({0, -h * 0.9f}, {0, -6}, hex(0xfff4f2), 0.9f);
        g.stroke({{0, -6}, {0, -h * 0.8f}}, petal.ramp.dark, 1, 1.6f, 0.3f);
      });
    }
}

void thunderDrums(Painter& g, const Frame& f) {
  Look brass = look(hex(0xd8a83a), 4, 1.7f, 0.2f), skin = look(hex(0xfff0c8), 5, 1.4f);
  Path hoop;
  for (int i = 0; i <= 20; i++) hoop.push_back(V2{-4, -52} + polar(-3.5f + 0.2f * i, 66));
  g.part(ribbon([&] {
    Brush b;
    for (V2 p : hoop) b.push_back({p, 2.4f});
    return b;
  }()),
      brass);
  for (int i = 0; i < 5; i++) {
    V2 p = V2{-4, -52} + polar(-3.3f + 0.87f * i, 66);
    g.part(ellipse(p, 13.5f, 13.5f), brass);
    g.part(ellipse(p, 10, 10), skin, [&] { paintMotif(g, Motif::Cloud, p, 6, 0, hex(0x3a4a9a), 1); });
    if (i == 4) continue;
    V2 q = V2{-4, -52} + polar(-3.3f + 0.87f * (i + 1), 66), at = p;
    for (int k = 1; k <= 5; k++) {
      V2 next = mix(p, q, k / 5.f) + unit(mix(p, q, 0.5f) - V2{-4, -52}) * ((k & 1 ? 17.f : 8.f) * (k < 5) + 3 * wave(f, k * 0.3f + i));
      g.glow(tube({{at, 1.6f}, {next, 1.6f}}, 2), hex(0xc8b0ff), 3, 0.9f);
      g.glow(tube({{at, 0.8f}, {next, 0.8f}}, 2), kWhite, 1, 0.9f, 0.6f);
      at = next;
    }
  }
}

void mountainBack(Painter& g, const Frame&) {
  Look rock = look(hex(0x8a8078), 12, 1.9f, 0.2f);
  g.part(
      shape({{-76, -2, C}, {-70, -44}, {-52, -92, C}, {-36, -62}, {-16, -100, C}, {10, -70}, {36, -96, C}, {56, -50}, {66, -6, C}, {0, 6}}),
      rock, [&] {
        g.flat(shape({{-64, -68}, {-52, -95}, {-42, -74, C}, {-49, -66, C}, {-55, -72, C}}), kWhite);
        g.flat(shape({{25, -84}, {36, -99}, {49, -72, C}, {41, -66, C}, {34, -74, C}}), kWhite);
        for (V2 p : {V2{-56, -46}, V2{42, -52}, V2{48, -26}})
          g.stroke(line({p, p + V2{6, 12}, p + V2{2, 24}}), rock.ramp.deep, 1, 2.6f, 0.6f);
      });
}

void commandFlags(Painter& g, const Frame& f) {  // four flags, as generals wear them on the stage
  for (int i = 0; i < 4; i++) {
    float a = -2.75f + 0.48f * i + (i > 1 ? 0.22f : 0), w = 3 * wave(f, i * 0.25f);
    At pole(g, moved({-6, -40}) * turned(a));
    g.part(tube({{{10, 0}, 2}, {{106, 0}, 1.6f}}), look(hex(0xd8a84a), 2, 1.3f));
    float s = i < 2 ? -1 : 1;
    g.part(shape({{100, 0, C}, {50, 0, C}, {64, s * 20 + w}, {70, s * 40 + w, C}, {88, s * 18 + w}}),
        look(i % 2 ? hex(0xfff4dc) : hex(0xc83a32), 6, 1.6f), [&] {
          g.stroke(line({{50, 0}, {64, s * 20 + w}, {70, s * 40 + w}, {88, s * 18 + w}, {100, 0}}), hex(0xf0c04a), 4, 4, 4);
          g.flat(ellipse({76, s * 13 + w}, 4.6f, 4.6f), hex(0xf0c04a));
        });
    g.part(shape({{104, -4, C}, {120, 0, C}, {104, 4, C}}, 2), look(hex(0xf4e4b0), 2, 1.3f));
  }
}

void heavenlyScarf(Painter& g, const Frame& f) {  // floats over the head as if there were no weight
  Brush b;
  for (int i = 0; i <= 12; i++) {
    float t = i / 12.f, a = -kPi * 1.16f + kPi * 1.32f * t;
    b.push_back({V2{2, -66} + V2{std::cos(a) * (66 + 4 * wave(f, t)), std::sin(a) * (88 + 5 * wave(f, t * 1.5f))},
        1.5f + 4.4f * std::sin(kPi * t)});
  }
  Look silk = look(hex(0xd8f0e4), 4, 1.6f);
  g.part(tube(b, 5), silk, [&] {
    Path p;
    for (const Dot& d : b) p.push_back(d.p + V2{0, 2});
    g.stroke(p, hex(0x8ad0c0), 1, 3, 1);
  });
}

void iceCrystals(Painter& g, const Frame&) {
  Look ice = look(hex(0xc4ecff), 5, 1.6f);
  for (int i = 0; i < 7; i++) {
    float a = -2.95f + 0.42f * i, len = 62 + 20 * std::sin(i * 2.2f + 1);
    At here(g, moved({-4, -38}) * turned(a));
    g.part({{14, -8}, {len - 14, -7}, {len, 0}, {len - 14, 7}, {14, 8}}, ice, [&] {
      g.flat({{14, 0}, {len, 0}, {len - 14, 9}, {14, 9}}, ice.ramp.dark, 0.8f);
      g.stroke({{18, -3}, {len - 16, -3}}, kWhite, 1, 2, 0.6f);
    });
  }
}

void settingSun(Painter& g, const Frame& f) {
  V2 o{-4, -66};
  g.glow(ellipse(o, 60, 60), hex(0xff4a4a), 16, 0.5f);
  g.part(ellipse(o, 56, 56), look(hex(0xd8323e), 18, 1.9f), [&] {
    g.soft(ellipse(o + V2{0, -20}, 44, 34), hex(0xff9a5a), 14, 0.9f);
    for (int i = 0; i < 5; i++)
      g.flat(tube({{o + V2{-64 + 3 * wave(f, i * 0.2f), 2.f + 11 * i}, 0.5f}, {o + V2{0, 1.f + 11 * i}, 1.6f + 0.9f * i},
                 {o + V2{64, 2.f + 11 * i}, 0.5f}}),
          hex(0x2a1620));
  });
}

void foldedWings(Painter& g, const Frame& f) {
  for (float side : {1.f, -1.f})
    for (int i = 6; i >= 0; i--) {
      V2 root = V2{side * (14.f + 5 * i) - 6, -52.f - 5 * i + 0.9f * i * i};
      float a = kPi / 2 - side * (0.62f - 0.05f * i + 0.02f * wave(f, i * 0.1f)), len = 46 + 9 * i;
      At here(g, moved(root) * turned(a));
      Look k = look(mix(hex(0xe0482e), hex(0xffb04a), i / 7.f), 5, 1.6f);
      g.part(shape({{-8, -7}, {len * 0.6f, -9}, {len, 0, C}, {len * 0.6f, 8}, {-8, 7}}), k, [&] {
        g.wash({len * 0.5f, 0}, {len, 0}, hex(0xffe08a), 1);
        g.stroke({{0, 0}, {len * 0.9f, 0}}, k.ramp.deep, 1, 1.6f, 0.4f);
      });
    }
}

void darkMoon(Painter& g, const Frame& f) {
  V2 o{-4, -74};
  g.glow(ellipse(o, 60, 60), hex(0xb8a8ff), 14, 0.55f + 0.08f * wave(f));
  g.part(ellipse(o, 55, 55), look(hex(0x2a2644), 16, 0), [&] { g.soft(ellipse(o + V2{14, -12}, 34, 34), hex(0x3c3660), 14, 0.8f); });
  Path rim = shape({{o.x - 38, o.y + 42, C}, {o.x - 58, o.y + 4}, {o.x - 36, o.y - 44}, {o.x + 16, o.y - 56}, {o.x + 46, o.y - 36, C},
      {o.x + 8, o.y - 49}, {o.x - 32, o.y - 34}, {o.x - 47, o.y + 4}});
  g.part(rim, look(hex(0xf0eaff), 3, 1.4f));
}

void fiveStones(Painter& g, const Frame& f) {
  const Rgb stones[] = {hex(0x58c070), hex(0xe8503a), hex(0xe8b84a), hex(0xf4f4f8), hex(0x4a8ae0)};
  V2 o{-4, -68};
  Look gold = look(hex(0xf0c860), 3, 1.6f);
  Path band = ellipse(o, 60, 60);
  g.stroke(band, gold.ramp.ink, 8, 8, 8);
  g.stroke(band, gold.ramp.base, 5, 5, 5);
  g.stroke(ellipse(o, 61.5f, 61.5f), gold.ramp.light, 1.4f, 1.4f, 1.4f);
  for (int i = 0; i < 5; i++) {
    V2 p = o + polar(2 * kPi * (i / 5.f + f.time / 5) - kPi / 2, 60);
    g.glow(ellipse(p, 15, 15), stones[i], 9, 0.7f);
    g.part(ellipse(p, 12.5f, 12.5f), gold);
    g.part(ellipse(p, 9, 9), look(stones[i], 4, 1.5f));
    g.flat(ellipse(p + V2{2.6f, -3.4f}, 2.6f, 1.8f), kWhite, 0.9f);
  }
}

void starRiver(Painter& g, const Frame& f) {
  for (int lane = 0; lane < 2; lane++) {
    Brush b;
    for (int i = 0; i <= 14; i++) {
      float t = i / 14.f, a = -3.7f + 4.3f * t;
      b.push_back({V2{0, -52} + V2{std::cos(a) * (78 - 15 * lane), std::sin(a) * (72 - 10 * lane) + 9 * std::sin(6 * t + lane)},
          (lane ? 5.f : 9.f) * std::sin(kPi * t) + 0.5f});
    }
    if (lane == 0)
      g.part(tube(b, 4), look(hex(0x3a4a98), 7, 1.5f), [&] {
        Path p;
        for (const Dot& d : b) p.push_back(d.p);
        g.stroke(p, hex(0x8aa0f0), 2, 7, 2, 0.8f);
      });
    for (int i = 0; i < 15; i++) {
      float t = std::fmod(i / 15.f + f.time / 5 + 0.03f * lane, 1.f), r = (1.6f + 2 * std::fmod(i * 0.618f, 1.f)) * std::sin(kPi * t);
      V2 p = mix(b[(int)(t * 13.9f)].p, b[(int)(t * 13.9f) + 1].p, std::fmod(t * 13.9f, 1.f)) + V2{0, 6 * std::sin(i * 2.4f)};
      g.glow(ellipse(p, r * 1.8f, r * 1.8f, 0, 14), hex(0xa8c0ff), r * 1.4f, 0.8f);
      g.flat(shape({{p.x, p.y - 2 * r, C}, {p.x + 0.5f * r, p.y - 0.5f * r}, {p.x + 2 * r, p.y, C}, {p.x + 0.5f * r, p.y + 0.5f * r},
                       {p.x, p.y + 2 * r, C}, {p.x - 0.5f * r, p.y + 0.5f * r}, {p.x - 2 * r, p.y, C}, {p.x - 0.5f * r, p.y - 0.5f * r}},
                 3),
          hex(0xfff4c8));
    }
  }
}

// ---- on the head ----

void nightMask(Painter& g, const Frame&) {
  g.part(shape({{-24, 17, C}, {0, 20}, {22, 19}, {43, 14, C}, {38, 34}, {20, 49}, {4, 47}, {-18, 33}}), look(hex(0x3a3260), 6, 1.6f), [&] {
    for (float y : {27.f, 36.f}) g.stroke(line({{-20, y}, {6, y + 4}, {40, y - 3}}), hex(0x6a5a9a), 0.6f, 2, 0.6f);
  });
}
void pheasantPlumes(Painter& g, const Frame& f) {
  for (float s : {1.f, -1.f}) {
    float w = 6 * wave(f, s * 0.1f);
    Brush b{{{4 + 10 * s, -58}, 3}, {{10 * s + (s > 0 ? 10 : -14), -104}, 4}, {{(s > 0 ? 8.f : -62.f), -142 + w}, 4},
        {{(s > 0 ? -38.f : -112.f), -138 + w}, 3}, {{(s > 0 ? -74.f : -140.f), -106 + w}, 0.4f}};
    Look k = look(hex(0xc8763a), 3, 1.5f);
    Path spineLine;
    for (const Dot& d : spine(b, 6)) spineLine.push_back(d.p);
    g.part(tube(b, 6), k, [&] {
      for (size_t i = 1; i + 1 < spineLine.size(); i += 2) {
        V2 n = perp(unit(spineLine[i + 1] - spineLine[i - 1])) * 6.f;
        g.stroke({spineLine[i] - n, spineLine[i] + n}, hex(0x4a2420), 2, 2.4f, 2);
      }
    });
  }
}
void antlerPin(Painter& g, const Frame&) {
  Look horn = look(hex(0xd8c09a), 3, 1.5f);
  for (float s : {1.f, -1.f}) {
    At here(g, moved({s * 10 - 3, -60}) * scaled(s, 1));
    g.part(
        {tube({{{0, 0}, 3}, {{12, -14}, 2.6f}, {{14, -32}, 0.4f}}), tube({{{10, -12}, 2.2f}, {{24, -18}, 1.6f}, {{28, -28}, 0.3f}})}, horn);
  }
}

struct Regalia {
  Draw back = nullptr, head = nullptr;
};
const std::map<std::string, Regalia> kRegalia = {{"n_thiethuyet", {tornCloak}}, {"n_huyenquy", {tortoiseShell}},
    {"n_amda", {nullptr, nightMask}}, {"n_sonlam", {firewood, antlerPin}}, {"s_lien", {lotusCollar}}, {"s_loi", {thunderDrums}},
    {"s_batdong", {mountainBack}}, {"s_phaquan", {commandFlags, pheasantPlumes}}, {"s_phong", {heavenlyScarf}}, {"s_bang", {iceCrystals}},
    {"s_huyet", {settingSun}}, {"s_viem", {foldedWings}}, {"s_tuyetanh", {darkMoon}}, {"s_nguhanh", {fiveStones}},
    {"s_tinhha", {starRiver}}};

}  // namespace

Wear regaliaOf(const std::string& outfit) {
  auto found = kRegalia.find(outfit);
  if (found == kRegalia.end()) return {};
  return [r = found->second](Painter& g, Spot spot, const Frame& f) {
    if (spot == Spot::Behind && r.back) {
      At here(g, f.torso());
      r.back(g, f);
    }
    if (spot == Spot::Head && r.head && f.rig.turn < 0.49f) r.head(g, f);
  };
}

}  // namespace Veltrane::Figures
