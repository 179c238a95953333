#include "Bits.h"
#include "Foes.h"

namespace Veltrane::Figures {

namespace {

const Rgb kDark = hex(0x1d1526), kWhite = hex(0xffffff);

// One husk of a bamboo shoot: broad, pointed, hairy at the rim.
void husk(Painter& g, V2 tip, float w, float h, const Look& k) {
  At here(g, moved(tip));
  g.part(shape({{0, 0, C}, {w * 0.42f, h * 0.3f}, {w * 0.5f, h * 0.8f}, {w * 0.3f, h, C}, {-w * 0.3f, h, C}, {-w * 0.5f, h * 0.8f},
             {-w * 0.42f, h * 0.3f}}),
      k, [&] {
        for (float x : {-0.26f, -0.1f, 0.1f, 0.26f})
          g.stroke(line({{x * w * 0.3f, h * 0.12f}, {x * w, h * 0.5f}, {x * w * 1.1f, h}}), k.ramp.dark, 0.3f, 1.6f, 0.8f, 0.8f);
        g.stroke(line({{-w * 0.42f, h * 0.42f}, {0, 1}, {w * 0.42f, h * 0.42f}}), k.ramp.light, 0.5f, 2, 0.5f, 0.8f);
      });
}

void crack(Painter& g, const Path& p, Rgb light) {
  g.glow(tube({{p[0], 2}, {p[p.size() / 2], 2}, {p.back(), 1}}, 2), light, 5, 0.7f, 0.1);
  g.stroke(p, light, 4.5, 3.6, 0.4);
  g.stroke(p, hex(0xfff6d0), 1.8, 1.4, 0.2, 0.9);
}

void mouthOf(Painter& g, V2 at, float w, float open) {
  g.flat(shape({{at.x - w, at.y, C}, {at.x, at.y + 1}, {at.x + w, at.y - 1, C}, {at.x + w * 0.6f, at.y + 2 + open},
             {at.x - w * 0.6f, at.y + 2 + open}}),
      kDark);
}

float openOf(const Cue& c) { return 9 * std::max({c.strike, c.charge, 0.7f * c.flinch}); }

}  // namespace

GiantStyle bambooShoot() {
  const Rgb brown = hex(0xa8774a), green = hex(0x9ccf5a), flesh = hex(0xf4e8bc);
  GiantStyle s{.body = hex(0xd9c48a), .arm = 12, .leg = 13, .head = {8, -26}, .shoulder = {33, -4}, .hip = 16};
  s.torso = [=](Painter& g, const Look&, const Cue& c) {
    Look skin = look(flesh, 10, 1.9f, 0.3f), shell = look(brown, 9, 1.7f, 0.35f), leaf = look(green, 6, 1.6f, 0.2f);
    g.part(shape({{-38, 34}, {-42, 8}, {-33, -28}, {-14, -62}, {4, -80}, {22, -62}, {38, -28}, {45, 8}, {40, 34}, {0, 42}}), skin);
    for (float a : {-0.5f, 0.5f, 0.f}) {
      At here(g, moved({4, -76}) * turned(a + 0.04f * c.breath()) * scaled(1.25f, 1.25f));
      g.part(shape({{-4, 6, C}, {-8, -12}, {0, -34, C}, {8, -12}, {4, 6, C}}), leaf);
    }
    husk(g, {-30, -60}, 30, 62, shell);
    husk(g, {38, -58}, 26, 58, shell);
    husk(g, {4, -90}, 50, 44, shell);
    husk(g, {-32, -10}, 46, 50, shell);
    husk(g, {40, -10}, 42, 50, shell);
    husk(g, {4, 4}, 64, 40, shell);
  };
  s.face = [=](Painter& g, const Look&, const Cue& c) {
    paintSleepyEyes(g, {-9, 0}, {14, 0}, 8, flesh, c.shut());
    for (V2 p : {V2{-16, 10}, V2{21, 10}}) g.soft(ellipse(p, 5, 3), hex(0xf09a70), 3, 0.7f);
    float open = openOf(c) / 9;
    g.flat(ellipse({4, 13 + 2 * open}, 4 + 4 * open, 1.3f + 6 * open), hex(0x5a2a2a));
  };
  s.hand = [=](Painter& g, const Look& k, const Cue&) {
    g.part(tube({{{-24, 0}, 15}, {{-4, 0}, 16}}), look(brown, 7, 1.7f, 0.3f), [&] {
      for (float y : {-8.f, 0.f, 8.f}) g.stroke({{-30, y}, {4, y * 1.2f}}, ramp(brown).dark, 1, 1.8f, 1);
    });
    g.part({ellipse({10, 0}, 13, 13), ellipse({18, -8}, 6, 5), ellipse({21, 1}, 6, 5), ellipse({17, 9}, 6, 5)}, k);
  };
  return s;
}

GiantStyle lavaPuppet() {
  const Rgb lava = hex(0xff7a2a);
  GiantStyle s{.body = hex(0x54475a), .glow = lava, .arm = 13, .leg = 13, .head = {14, -44}, .farHand = false, .rocks = true};
  s.torso = [=](Painter& g, const Look& k, const Cue&) {
    g.flat(ellipse({0, 10}, 24, 26), lava);
    paintRock(g, {0, 26}, 22, 0.5f, k);
    paintRock(g, {0, -10}, 40, 0.2f, k);
    for (const Path& p : {line({{-4, -34, C}, {6, -14, C}, {-2, 0, C}, {12, 22, C}}, 1), line({{6, -14, C}, {24, -8, C}, {32, -18, C}}, 1),
             line({{-2, 0, C}, {-20, 4, C}, {-30, -6, C}}, 1)})
      crack(g, p, lava);
  };
  s.face = [=](Painter& g, const Look& k, const Cue& c) {
    paintRock(g, {2, 0}, 23, 0.3f, k);
    for (float x : {-14.f, 2.f, 16.f}) paintFlame(g, {x, -16}, 16 + 5 * std::sin(2 * kPi * (c.time * 2 + x)), c.time + x * 0.03f, lava);
    paintLampEyes(g, {-3, 0}, {16, 0}, 5.4f, hex(0xffc24a), c.shut());
    g.part(shape({{-16, -12, C}, {5, -5, C}, {28, -12, C}, {28, -5, C}, {6, 1, C}, {-16, -5, C}}, 1), k);
    Path m = shape({{-4, 10, C}, {6, 12}, {18, 10, C}, {14, 13 + openOf(c)}, {0, 13 + openOf(c)}});
    g.flat(m, lava);
    g.glow(m, lava, 4, 0.8f);
  };
  s.hand = [=](Painter& g, const Look& k, const Cue& c) {  // the old forge tongs
    paintRock(g, {2, 0}, 14, 0.2f, k);
    Look iron = look(hex(0x8a8f9e), 4, 1.8f, 0.3f);
    float open = 0.16f + 0.2f * c.coil - 0.1f * c.strike;
    for (float side : {1.f, -1.f}) {
      At half(g, moved({14, 0}) * turned(side * open) * scaled(1, side));
      g.part(tube({{{-6, 3}, 5}, {{18, 10}, 6}, {{38, 8}, 6.5f}, {{50, -3}, 4}}), iron);
      g.glow(tube({{{36, 8}, 5}, {{50, -3}, 4}}), lava, 4, 0.7f);
      g.flat(tube({{{40, 5}, 2}, {{49, -2}, 3}}), hex(0xffa04a));
    }
    g.part(ellipse({14, 0}, 6.5f, 6.5f), iron);
  };
  return s;
}

GiantStyle wellGuard() {
  const Rgb sand = hex(0xcaa070), worn = hex(0x8c6648), water = hex(0x5ae0d8);
  GiantStyle s{.body = sand, .arm = 13, .leg = 15, .head = {10, -48}, .shoulder = {36, -22}, .hip = 17};
  s.torso = [=](Painter& g, const Look& k, const Cue& c) {
    Look plate = look(worn, 6, 1.8f, 0.3f), rope = look(hex(0xe8c88c), 3, 1.5f, 0.3f);
    for (float x : {-36.f, 20.f, -17.f, 2.f})  // a skirt of stone plates
      g.part(shape({{x - 2, 18, C}, {x + 20, 18, C}, {x + 21, 47, C}, {x + 9, 53, C}, {x - 4, 46, C}}, 3), plate, [&] {
        g.stroke({{x + 9, 20}, {x + 9, 48}}, plate.ramp.deep, 1, 2, 1);
      });
    g.part(shape({{-42, -34, C}, {-22, -46, C}, {22, -46, C}, {44, -34, C}, {38, 2}, {35, 27, C}, {-33, 27, C}, {-37, 2}}, 4), k, [&] {
      for (const Path& p :
          {line({{-38, -14, C}, {-24, -8, C}, {-28, 8, C}, {-18, 20, C}}, 1), line({{26, -44, C}, {20, -34, C}, {30, -26, C}}, 1)})
        g.stroke(p, k.ramp.ink, 0.5f, 2.2f, 0.5f);
      g.soft(ellipse({-32, 24}, 17, 9), hex(0x8aa06a), 5, 0.7f);
    });
    g.part(ellipse({6, -12}, 21, 19), plate, [&] {  // the well he guards, carved on the breast
      for (int i = 0; i < 10; i++)
        g.stroke({V2{6, -12} + polar(i * kPi / 5, 12), V2{6, -12} + polar(i * kPi / 5, 24)}, plate.ramp.ink, 1, 1.4f, 1);
    });
    g.part(ellipse({6, -12}, 12, 11), look(water, 5, 1.8f));
    g.glow(ellipse({6, -12}, 12, 11), water, 7, 0.4f + 0.3f * c.breath() + 0.5f * c.charge);
    for (float side : {-1.f, 1.f})
      g.part(
          shape({{side * 22, -50, C}, {side * 46, -44, C}, {side * 58, -22, C}, {side * 50, -8, C}, {side * 31, -18, C}}, 4), plate, [&] {
            g.stroke({{side * 30, -28}, {side * 54, -18}}, plate.ramp.light, 2, 3, 2);
          });
    g.part(tube({{{-38, 8}, 5}, {{0, 21}, 5.5f}, {{37, 13}, 5}}), rope, [&] {  // the well rope as a sash
      for (int i = 0; i < 12; i++) g.stroke({{-40.f + 7 * i, 4}, {-36.f + 7 * i, 30}}, rope.ramp.deep, 1.2f, 1.6f, 1.2f);
    });
    g.part(tube({{{27, 17}, 4.5f}, {{32, 36}, 4}, {{26, 54}, 3.6f}}), rope);
  };
  s.hand = [=](Painter& g, const Look& k, const Cue&) {
    g.part({{-22, -15}, {0, -17}, {0, 17}, {-22, 15}}, look(worn, 5, 1.7f, 0.3f));
    g.part({{-1, -16}, {15, -18}, {26, -9}, {26, 10}, {14, 18}, {-1, 16}}, k, [&] {
      for (float y : {-6.f, 3.f}) g.stroke({{12, y}, {28, y}}, k.ramp.ink, 0.6f, 1.8f, 1);
    });
  };
  s.foot = [=](Painter& g, const Look& k, const Cue&) { g.part({{-17, 0}, {-17, -17}, {12, -18}, {25, -8}, {25, 0}}, k); };
  s.face = [=](Painter& g, const Look& k, const Cue& c) {
    Look plate = look(worn, 4, 1.6f, 0.25f), wood = look(hex(0xa8703e), 6, 1.8f, 0.35f);
    g.part(shape({{-23, 16, C}, {-24, -14, C}, {14, -18, C}, {27, -12, C}, {26, 14, C}, {6, 20, C}}, 4), k, [&] {
      g.stroke(line({{-20, -2, C}, {-14, 6, C}, {-19, 16, C}}, 1), k.ramp.ink, 0.4f, 1.8f, 0.4f);
    });
    paintLampEyes(g, {-5, 0}, {16, 0}, 5, water, c.shut());
    g.part({{-17, -11}, {5, -6}, {29, -11}, {29, -5}, {5, 0}, {-17, -5}}, plate);
    mouthOf(g, {7, 14}, 9, 0.7f * openOf(c));
    g.part({{7, 0}, {12, 8}, {19, 11}, {27, 10}, {24, 16}, {8, 13}, {-7, 17}, {-12, 11}, {-2, 10}, {4, 7}}, plate);  // a carved moustache
    At hat(g, moved({1, -15}) * turned(-0.1f + 0.03f * c.breath()));
    g.part(shape({{-29, 4, C}, {-23, -27, C}, {0, -31}, {23, -27, C}, {30, 4, C}, {0, 9}}), wood, [&] {
      for (float x : {-16.f, -5.f, 6.f, 17.f}) g.stroke({{x * 0.9f, -32}, {x * 1.1f, 10}}, wood.ramp.deep, 1, 1.6f, 1);
      for (float y : {-20.f, -2.f}) g.stroke(line({{-32, y}, {0, y + 4}, {32, y}}), hex(0x8a8f9a), 4, 4, 4);
    });
    g.stroke(line({{-25, 0}, {-32, -30}, {0, -48}, {30, -28}, {28, 0}}), hex(0x5a5a64), 3, 3, 3);
  };
  return s;
}

GiantStyle bellBearer() {
  const Rgb stone = hex(0x9fb0c4), ice = hex(0xc8ecff), bronze = hex(0xb08a4e);
  GiantStyle s{.body = stone, .arm = 12, .leg = 14, .head = {32, -24}, .shoulder = {28, -16}, .nearRest = {16, 44}, .farRest = {22, 44}};
  s.wear = [=](Painter& g, Spot spot, const Cue& c) {
    if (spot != Spot::Behind) return;
    At back(g, moved({-26, -82}) * turned(0.42f + 0.03f * c.breath()));  // the bell on his back
    g.glow(ellipse({0, 40}, 44, 46), ice, 22, 0.35f);
    paintBell(g, {0, 0}, 2.3f, bronze);
    Look frost = look(ice, 4, 1.5f);
    g.part(
        shape({{-28, 22}, {-22, 2}, {0, -8}, {24, 2}, {30, 24}, {22, 30}, {16, 48, C}, {10, 30}, {0, 28}, {-6, 42, C}, {-12, 28}}), frost);
  };
  s.torso = [=](Painter& g, const Look& k, const Cue&) {
    g.part(shape({{-34, -14}, {-20, -36}, {12, -38}, {34, -20}, {36, 8}, {26, 36}, {-22, 38}, {-34, 14}}), k, [&] {
      g.stroke(line({{-28, 0, C}, {-14, 8, C}, {-18, 24, C}}, 1), k.ramp.ink, 0.4f, 2, 0.4f);
    });
    Look rope = look(hex(0xb8a888), 3, 1.4f);
    g.part(tube({{{-30, -22}, 4.5f}, {{6, -6}, 5}, {{34, -2}, 4.5f}}), rope);
  };
  s.face = [=](Painter& g, const Look& k, const Cue& c) {
    g.part(shape({{-22, 6}, {-20, -16}, {-2, -26}, {18, -20}, {26, -4}, {22, 14}, {2, 20}, {-16, 18}}), k);
    paintSleepyEyes(g, {-2, -4}, {16, -4}, 6.4f, stone, c.shut());
    Look frost = look(ice, 4, 1.6f, 0.2f);
    float open = openOf(c);
    if (open > 1) g.flat(ellipse({8, 12}, 6, open), kDark);
    g.part(shape({{-18, 6}, {-2, 10}, {8, 7}, {18, 10}, {27, 4}, {26, 26, C}, {19, 18}, {13, 40 + open, C}, {6, 22}, {-2, 46 + open, C},
               {-7, 22}, {-15, 32, C}}),
        frost, [&] {
          for (float x : {-8.f, 4.f, 16.f}) g.stroke({{x, 10}, {x + 1, 26}}, kWhite, 1, 2, 0.3f, 0.8f);
        });
    for (float x : {-4.f, 15.f}) g.part(shape({{x - 9, -10}, {x, -15}, {x + 9, -10}, {x + 6, -3, C}, {x, -9}, {x - 6, -3, C}}), frost);
  };
  return s;
}

GiantStyle medicineTree() {
  const Rgb bark = hex(0x8f6b4a), moss = hex(0x7fae4e);
  GiantStyle s{.body = bark, .glow = hex(0xb6ff8a), .arm = 10, .leg = 13, .head = {8, -46}, .shoulder = {28, -20}};
  s.wear = [=](Painter& g, Spot spot, const Cue& c) {
    if (spot != Spot::Behind) return;
    Look leaf = look(moss, 10, 1.7f), wood = look(bark, 5, 1.6f);
    for (V2 tip : {V2{-44, -92}, {34, -96}}) g.part(tube({{{0, -30}, 9}, {mix(V2{0, -30}, tip, 0.5) + V2{6, 0}, 6}, {tip, 2}}), wood);
    std::vector<Path> crown;
    for (Dot p : {Dot{{-50, -78}, 22}, {{-28, -100}, 25}, {{8, -108}, 26}, {{40, -92}, 23}, {{54, -72}, 14}}) {
      V2 o = p.p + V2{1.5f * std::sin(2 * kPi * c.time + p.p.x), 0};
      crown.push_back(ellipse(o, p.r, p.r * 0.85f));
      crown += tufts(ellipse(o, p.r * 0.95f, p.r * 0.8f), 8, 7, 0.5);
    }
    g.part(crown, leaf, [&] {
      for (int i = 0; i < 14; i++) {
        V2 o{-60.f + 112 * std::fmod(i * 0.618f, 1.f), -122.f + 56 * std::fmod(i * 0.37f, 1.f)};
        g.stroke({o, o + V2{5, -3}}, leaf.ramp.light, 0.4, 3.4, 0.4, 0.9);
      }
    });
    for (V2 p : {V2{-58, -62}, V2{46, -66}}) {  // herb bundles hung to dry
      float sway = 3 * std::sin(2 * kPi * c.time + p.x);
      g.stroke({p, p + V2{sway * 0.5f, 14}}, hex(0xd8c08a), 1.4f, 1.4f, 1.4f);
      At here(g, moved(p + V2{sway * 0.5f, 14}) * turned(sway * 0.03f));
      g.part(shape({{-4, 0, C}, {4, 0, C}, {12, 24, C}, {4, 18}, {0, 27, C}, {-5, 18}, {-12, 23, C}}), look(hex(0xb8a04a), 4, 1.5f));
      g.stroke({{-6, 4}, {6, 4}}, hex(0xb0403a), 3, 3, 3);
    }
  };
  s.torso = [=](Painter& g, const Look& k, const Cue&) {
    g.part(shape({{-34, -28}, {-12, -44}, {18, -44}, {36, -28}, {32, 0}, {36, 38}, {-32, 38}, {-30, 0}}), k, [&] {
      for (float x : {-26.f, 30.f}) g.stroke(line({{x, -30}, {x + 4, 0}, {x, 34}}), k.ramp.deep, 1, 3, 1, 0.7f);
    });
    Look box = look(hex(0xb88250), 4, 1.4f, 0.3f);  // the apothecary's drawers
    for (int row = 0; row < 3; row++)
      for (int col = 0; col < 2; col++) {
        float x = -17.f + 21 * col, y = -14.f + 16 * row;
        bool open = row == 1 && col == 1;
        g.part({{x, y}, {x + 18, y}, {x + 18, y + 13}, {x, y + 13}}, box, [&] {
          if (open) g.flat({{x, y}, {x + 18, y}, {x + 18, y + 5}, {x, y + 5}}, kDark);
        });
        if (open)
          g.part(shape({{x + 3, y + 4, C}, {x + 6, y - 7}, {x + 10, y - 4}, {x + 15, y - 9}, {x + 15, y + 4, C}}), look(moss, 2, 1.2f));
        g.flat(ellipse({x + 9, y + 8}, 1.8f, 1.8f), hex(0xf0c860));
      }
  };
  s.face = [=](Painter& g, const Look& k, const Cue& c) {
    Look wood = look(hex(0xc89a6a), 8, 1.8f);
    g.part(shape({{-20, 14}, {-21, -10}, {-8, -24}, {14, -24}, {26, -10}, {26, 10}, {14, 24}, {-8, 24}}), wood, [&] {
      for (float y : {-16.f, -11.f}) g.stroke(line({{-10, y}, {4, y - 3}, {20, y}}), k.ramp.deep, 0.4f, 1.6f, 0.4f);
    });
    paintArcEyes(g, {-4, 0}, {16, 0}, c.shut() > 0.5f ? 6.f : 6.4f, -0.75f, kDark);  // a smile that closes the eyes
    g.part(tube({{{8, 0}, 4}, {{13, 8}, 6}, {{10, 12}, 4}}), wood);
    Look beard = look(moss, 5, 1.5f, 0.2f);
    if (openOf(c) > 1) g.flat(ellipse({7, 18}, 5, openOf(c) * 0.7f), kDark);
    g.part(shape({{-20, 8}, {-8, 15}, {4, 14}, {16, 15}, {26, 6}, {22, 26}, {12, 34}, {7, 48, C}, {0, 34}, {-12, 28}}), beard);
    for (float x : {-5.f, 16.f}) g.part(shape({{x - 10, -6}, {x, -13}, {x + 9, -7}, {x + 4, -5}, {x - 4, -5}}), beard);
  };
  s.hand = [=](Painter& g, const Look& k, const Cue&) {
    for (float f : {-0.6f, 0.f, 0.6f}) g.part(tube({{{0, 0}, 7}, {polar(f, 16) + V2{0, f * 4}, 4.5f}, {polar(f * 1.2f, 28), 0}}), k);
  };
  return s;
}

GiantStyle jadeGate() {
  const Rgb jade = hex(0xe4f0e6), gold = hex(0xe9bb52), red = hex(0xb8483e);
  GiantStyle s{.body = jade, .arm = 14, .leg = 16, .head = {8, -52}, .shoulder = {40, -24}, .hip = 18};
  s.torso = [=](Painter& g, const Look& k, const Cue& c) {
    Look metal = look(gold, 4, 1.6f, 0.3f), door = look(red, 6, 1.5f, 0.2f);
    g.part(shape({{-46, -34, C}, {-26, -46}, {26, -46}, {48, -34, C}, {42, 4}, {34, 38, C}, {-32, 38, C}, {-40, 4}}), k, [&] {
      for (float s2 : {-1.f, 1.f})
        g.stroke(line({{s2 * 40, -34, C}, {s2 * 32, -10, C}, {s2 * 37, 6, C}, {s2 * 28, 36, C}}, 1), gold, 1, 2.6f, 1);
    });
    float ajar = std::clamp(c.charge + 0.6f * c.coil, 0.f, 1.f);  // the gate on the chest
    g.part({{-21, -22}, {23, -22}, {23, 32}, {-21, 32}}, look(hex(0xfff2b0), 3, 1.6f));
    if (ajar > 0.05f) g.glow({{-18, -20}, {20, -20}, {20, 30}, {-18, 30}}, hex(0xffe28a), 8, 0.9f * ajar);
    for (float s2 : {-1.f, 1.f}) {
      float in = 20 * ajar, a = s2 > 0 ? 1 + in : -in, b = s2 > 0 ? 22.f : -20.f;
      g.part({{a, -20}, {b, -20}, {b, 31}, {a, 31}}, door, [&] {
        for (int row = 0; row < 4; row++)
          for (int i = 0; i < 2; i++) g.flat(ellipse({mix(a, b, 0.3f + 0.4f * i), -13.f + 12 * row}, 2, 2), gold);
      });
    }
    g.part({{-28, -30}, {30, -30}, {25, -20}, {-23, -20}}, metal);
  };
  s.face = [=](Painter& g, const Look& k, const Cue& c) {
    g.part(shape({{-21, 18, C}, {-23, -8}, {-12, -22}, {14, -22}, {25, -8}, {24, 18, C}, {4, 25}}), k, [&] {
      g.stroke(line({{8, -2}, {12, 9}, {6, 11}}), k.ramp.deep, 0.5f, 2, 0.5f);
      g.stroke(line({{-22, 2, C}, {-13, 8, C}, {-15, 24, C}}, 1), gold, 0.6f, 2, 0.6f);
    });
    paintLampEyes(g, {-4, 0}, {15, 0}, 4.6f, hex(0xffd86a), c.shut());
    mouthOf(g, {6, 16}, 8, 0.6f * openOf(c));
    Look roof = look(hex(0x3f8f80), 5, 1.7f, 0.35f), metal = look(gold, 3, 1.5f, 0.2f);  // a palace roof for a helmet
    g.part(shape({{-44, -18, C}, {-30, -18}, {-14, -32}, {2, -44, C}, {18, -32}, {34, -18}, {48, -18, C}, {42, -10}, {2, -14}, {-38, -10}}),
        roof, [&] {
          for (int i = -4; i <= 4; i++)
            g.stroke(line({{2 + i * 3.f, -42}, {2 + i * 7.f, -26}, {2 + i * 10.5f, -8}}), roof.ramp.deep, 0.6f, 2, 1);
        });
    g.part(shape({{-47, -24, C}, {-38, -16}, {2, -18}, {42, -16}, {51, -24, C}, {44, -8}, {2, -11}, {-40, -8}}), metal);
    g.part(ellipse({2, -46}, 5.5f, 6.5f), metal);
  };
  return s;
}

GiantStyle crystalHeap() {
  const Rgb blue = hex(0x6ab8e8), gold = hex(0xf2c04a);
  GiantStyle s{.body = hex(0x7a88b0), .glow = hex(0x8adcff), .arm = 9, .leg = 11, .head = {6, -14}, .shoulder = {38, 0}, .hip = 16,
      .nearRest = {-20, 30}, .farRest = {24, 28}};
  s.torso = [=](Painter& g, const Look&, const Cue& c) {
    auto crystal = [&](float a, float len, float w, Rgb col) {
      At here(g, moved({2, 24}) * turned(a));
      Look k = look(col, 6, 1.7f, 0.2f);
      g.part({{-w, 0}, {-w, -len * 0.78f}, {-w * 0.2f, -len}, {w, -len * 0.8f}, {w, 0}}, k, [&] {
        g.flat({{-w * 0.2f, -len}, {w, -len * 0.8f}, {w, 0}, {w * 0.3f, 0}, {w * 0.2f, -len * 0.7f}}, k.ramp.dark, 0.8f);
        g.stroke({{-w * 0.6f, -len * 0.74f}, {-w * 0.6f, -len * 0.2f}}, kWhite, 0.6f, 2.4f, 0.6f, 0.8f);
      });
    };
    float b = 0.02f * c.breath();
    crystal(-0.9f, 66, 12, gold);
    crystal(0.95f, 62, 12, blue);
    crystal(-0.5f + b, 92, 14, blue);
    crystal(0.55f - b, 88, 13, gold);
    crystal(0.04f, 106, 16, hex(0x9ad4f4));
    Look lump = look(blue, 12, 1.9f, 0.3f);
    g.part({{-48, 34}, {-50, 2}, {-34, -26}, {-6, -36}, {24, -34}, {46, -10}, {52, 20}, {44, 38}}, lump, [&] {
      g.flat({{-34, -26}, {-6, -36}, {-10, -4}, {-36, 6}}, lump.ramp.light, 0.7f);
      g.flat({{24, -34}, {46, -10}, {52, 20}, {30, 8}}, lump.ramp.dark, 0.6f);
      g.flat({{-50, 2}, {-36, 6}, {-28, 40}, {-50, 40}}, lump.ramp.dark, 0.5f);
    });
    for (const Dot& p : {Dot{{-36, 22}, 8}, {{38, 26}, 8}, {{-22, 32}, 7}, {{20, 34}, 7.5f}, {{0, 36}, 7}, {{44, 4}, 6}})
      paintCoin(g, p.p, p.r, p.p.x * 0.05f);
  };
  s.face = [=](Painter& g, const Look&, const Cue& c) {  // very pleased with itself
    if (c.flinch > 0.4f || c.fall > 0.2f) {
      paintEye(g, {-10, 0}, 8, {hex(0x4a78c8), true}, 0, 1);
      paintEye(g, {16, 0}, 7, {hex(0x4a78c8), true}, 0, 1);
    } else
      paintArcEyes(g, {-10, 0}, {16, 0}, 8, -0.8f, kDark);
    for (V2 p : {V2{-20, 8}, V2{24, 8}}) g.soft(ellipse(p, 6, 3.4f), hex(0xff9ab0), 3, 0.8f);
    float open = 4 + openOf(c);
    g.flat(shape({{-6, 8, C}, {4, 10}, {15, 7, C}, {11, 10 + open}, {4, 12 + open}, {-2, 10 + open}}), hex(0x5a1c38));
    g.flat(shape({{-5, 8, C}, {4, 10}, {14, 7, C}, {13, 10}, {4, 12.5f}, {-4, 11}}), kWhite);
  };
  return s;
}

GiantStyle ginseng() {
  const Rgb root = hex(0xf0d29a);
  GiantStyle s{
      .body = root, .arm = 8, .leg = 10, .head = {4, -22}, .shoulder = {20, 0}, .hip = 11, .nearRest = {-22, -52}, .farRest = {26, -50}};
  s.wear = [=](Painter& g, Spot spot, const Cue& c) {
    if (spot != Spot::Behind) return;
    At bag(g, moved({-36, 6}) * turned(-0.2f + 0.06f * std::sin(4 * kPi * c.time)));  // the stolen herbs
    for (float a : {-0.6f, 0.f, 0.5f})
      g.part(
          shape({V2{0, -18}, V2{0, -18} + polar(a - 1.8f, 18), {V2{0, -18} + polar(a - 1.57f, 30), C}, V2{0, -18} + polar(a - 1.3f, 18)}),
          look(hex(0x7fc05a), 4, 1.4f));
    g.part(shape({{-6, -22, C}, {6, -22, C}, {8, -14}, {20, 2}, {16, 20}, {-14, 20}, {-20, 2}, {-8, -14}}),
        look(hex(0x8a9ac8), 7, 1.7f, 0.2f), [&] {
          g.flat({{-4, 0}, {6, -2}, {7, 8}, {-3, 10}}, hex(0xd8a070));
        });
    g.stroke({{-9, -15}, {9, -15}}, hex(0xc0483a), 3, 3, 3);
  };
  s.torso = [=](Painter& g, const Look& k, const Cue& c) {
    Look leaf = look(hex(0x6fb84a), 5, 1.5f), berry = look(hex(0xe0403a), 3, 1.3f);
    float bounce = 3 * std::sin(4 * kPi * c.time);
    g.part(tube({{{3, -46}, 2.4f}, {{3, -70 - bounce}, 1.8f}}), leaf);
    for (float a : {-2.7f, -0.45f, -2.1f, -1.05f}) {
      V2 o{3, -62 - bounce};
      g.part(shape({{o, C}, o + polar(a - 0.35f, 17), {o + polar(a, 32), C}, o + polar(a + 0.35f, 17)}), leaf, [&] {
        g.stroke({o, o + polar(a, 28)}, leaf.ramp.deep, 1.2f, 1.2f, 0.3f);
      });
    }
    for (V2 p : {V2{-3, -74}, {9, -74}, {3, -80}, {3, -69}}) {
      g.part(ellipse(p + V2{0, -bounce}, 5, 5), berry);
      g.flat(ellipse(p + V2{1.5f, -1.5f - bounce}, 1.3f, 1.1f), kWhite);
    }
    std::vector<Path> body{shape(
        {{-20, 30}, {-27, 8}, {-22, -10}, {-27, -30}, {-14, -48}, {4, -52}, {24, -46}, {34, -28}, {27, -8}, {29, 12}, {22, 32}, {0, 38}})};
    g.part(body, k, [&] {
      for (float y : {2.f, 10.f, 24.f}) {
        g.stroke(line({{-28, y}, {-16, y + 3}, {-10, y + 2}}), k.ramp.dark, 0.5f, 2, 0.3f);
        g.stroke(line({{30, y + 3}, {20, y + 5}, {14, y + 4}}), k.ramp.dark, 0.5f, 2, 0.3f);
      }
    });
  };
  s.face = [=](Painter& g, const Look&, const Cue& c) {  // running for its life
    paintEye(g, {15, 0}, 6.4f, {hex(0x8a5a2a), true}, 0, c.shut());
    paintEye(g, {-6, 0}, 8.4f, {hex(0x8a5a2a), true}, 0, c.shut());
    g.stroke({{-15, -13}, {-4, -16}}, kDark, 0.8f, 2.2f, 0.8f);
    g.stroke({{23, -13}, {13, -16}}, kDark, 0.8f, 2.2f, 0.8f);
    for (V2 p : {V2{-16, 9}, V2{23, 9}}) g.soft(ellipse(p, 5, 3), hex(0xff8d84), 3, 0.8f);
    float open = 4 + 0.7f * openOf(c);
    g.flat(ellipse({5, 11 + open * 0.4f}, 4.4f, open), hex(0x6a1c30));
    g.flat(ellipse({5, 13 + open * 0.8f}, 3, open * 0.4f), hex(0xf08a86));
    for (int i = 0; i < 2; i++) {
      float t = std::fmod(c.time * 2 + 0.5f * i, 1.f);
      g.flat(ellipse({-24 - 14 * t, -14.f + 14 * i - 10 * t}, 2.6f * (1 - t), 3.6f * (1 - t)), hex(0x9adcf4));
    }
  };
  s.hand = [=](Painter& g, const Look& k, const Cue&) {
    for (float f : {-0.5f, 0.1f, 0.7f}) g.part(tube({{{0, 0}, 5}, {polar(f, 8), 3}, {polar(f, 17), 0}}), k);
  };
  return s;
}

}  // namespace Veltrane::Figures
