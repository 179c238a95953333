// The dragon with a moon in her belly, and the dragon of whom only bones are left.
#include "Bits.h"
#include "Dragon.h"
#include "Wardens.h"

namespace Veltrane::Figures {

namespace {
const Rgb kWhite = hex(0xffffff);
}

std::unique_ptr<Creature> makeMoonDragon(bool nm) {
  const Rgb moon = nm ? hex(0xff4a4a) : hex(0xfff2b0), halo = nm ? hex(0xff3a4a) : hex(0x8ac0ff);
  DragonStyle s;
  s.face = nm ? DragonFace{hex(0x3a3450), hex(0x6a5a74), hex(0x7a3a58), {hex(0xff6a5a)}, hex(0xb08a9a), Horns::Single}
              : DragonFace{hex(0x6f9cd2), hex(0xc4dcf4), hex(0x3f6cb8), {hex(0xffe07a)}, hex(0xf4f0e0), Horns::Single};
  s.body = {{{-128, -66}, 1.5f}, {{-124, -30}, 7}, {{-88, -14}, 14}, {{-42, -26}, 25}, {{2, -50}, 42}, {{22, -98}, 30}, {{-4, -134}, 22},
      {{-4, -170}, 18}, {{18, -192}, 16}};
  s.head = {34, -198};
  s.headSize = 1.02f;
  s.torn = nm;
  s.glow = nm ? hex(0xff5a6a) : hex(0x9ad0ff);
  s.heart = [=](Painter& g, const Cue& c) {
    float pulse = 1 + 0.03f * c.breath() + 0.1f * c.charge;
    At here(g, scaled(pulse, pulse));
    g.glow(ellipse({2, 4}, 33, 33), halo, 18, 0.9f, 0.05f);
    g.soft(ellipse({2, 4}, 42, 42), mix(halo, hex(0x2a4a9a), nm ? 0.f : 0.35f), 8, 0.7f);
    g.soft(ellipse({2, 4}, 34, 34), mix(moon, halo, 0.3f), 4, 0.8f);
    g.flat(ellipse({2, 4}, 29, 29), moon);
    g.soft(ellipse({-7, 11}, 20, 20), mix(moon, nm ? hex(0x7a1020) : hex(0xd8c890), 0.55f), 9, 0.8f);
    for (const Dot& d : {Dot{{10, -6}, 6}, {{-9, 3}, 4.5f}, {{9, 16}, 5}, {{-2, -12}, 3}, {{19, 5}, 3}})
      g.flat(ellipse(d.p, d.r, d.r * 0.86f), mix(moon, nm ? hex(0x8a1a2a) : hex(0xc8b48a), 0.6f), 0.75f);
    g.stroke(ellipse({2, 4}, 29, 29), mix(moon, kWhite, 0.7f), 1.6f, 1.6f, 1.6f);
  };
  s.wear = [=](Painter& g, Spot spot, const Cue& c) {
    if (nm && (spot == Spot::Body || spot == Spot::Head))  // ink runs from her
      for (int i = 0; i < 6; i++) {
        V2 p = spot == Spot::Head ? V2{22.f + 7 * i, 14.f - 1.5f * i} : V2{-52.f + 17 * i, 30 + 9 * std::sin(0.6f * i)};
        float len = (spot == Spot::Head ? 9 : 15) + 8 * std::sin(i * 2.3f) + 2 * std::sin(2 * kPi * (c.time + i * 0.2f));
        g.part(tube({{p, 3.6f}, {p + V2{0, len * 0.6f}, 1.8f}, {p + V2{0, len}, 3}}), look(hex(0x17131f), 2, 1));
      }
    if (spot == Spot::Head) {  // lotus caught in the mane
      const V2 at[] = {{-40, 14}, {-52, -12}, {-30, -30}};
      for (int i = 0; i < 3; i++) {
        V2 p = at[i] + V2{0, 2 * std::sin(2 * kPi * (c.time + i * 0.3f))};
        g.part(tube({{p, 2}, {p + V2{-12, 18}, 1.8f}, {p + V2{-10, 38}, 1}}), look(hex(nm ? 0x3a3a34 : 0x5a9a6a), 2, 1.3f));
        At here(g, moved(p) * turned(-0.5f + 0.4f * i) * scaled(0.8f, 0.8f));
        Look petal = look(nm ? hex(0x5a2a3a) : hex(0xffb0cc), 4, 1.5f);
        for (float a : {-1.1f, 1.1f, -0.55f, 0.55f, 0.f}) {
          At leaf(g, turned(a));
          g.part(shape({{0, 4, C}, {-8, -9}, {0, -25, C}, {8, -9}}), petal);
        }
      }
    }
    if (spot != Spot::Behind) return;
    for (int i = 0; i < 7; i++) {  // water, or ink, that falls upwards and comes back
      float t = std::fmod(c.time + i * 0.37f, 1.f), x = -70.f + 150 * std::fmod(i * 0.618f, 1.f);
      Path drop = ellipse({x, 30 - 70 * std::sin(kPi * t)}, 3.4f, 4.6f, 0, 14);
      if (nm)
        g.part(drop, look(hex(0x1a1626), 2, 1));
      else
        g.part(drop, look(hex(0xbfe6ff), 2, 1));
    }
  };
  return makeDragon(s);
}

std::unique_ptr<Creature> makeBoneDragon(bool nm) {
  const Rgb fire = nm ? hex(0x9a5aff) : hex(0xff6aa0);
  DragonStyle s;
  s.face = {nm ? hex(0x4a4458) : hex(0xf0e6d8), nm ? hex(0x4a4458) : hex(0xf0e6d8), fire, {nm ? hex(0xc08aff) : hex(0xff9ac0)},
      nm ? hex(0x6a6078) : hex(0xd8c8b0), Horns::Antlers, true, 1, fire};
  s.body = {{{-136, -20}, 2}, {{-112, -48}, 7}, {{-70, -50}, 13}, {{-34, -24}, 20}, {{10, -22}, 26}, {{44, -54}, 27}, {{32, -98}, 24},
      {{-8, -126}, 18}, {{-12, -164}, 13}, {{14, -190}, 11}};
  s.head = {32, -198};
  s.headSize = 1.05f;
  s.torn = nm;
  s.bones = true;
  s.glow = fire;
  s.sway = 7;
  s.wear = [=](Painter& g, Spot spot, const Cue& c) {
    if (spot == Spot::Behind)
      for (int i = 0; i < 9; i++) {  // threads of water that flow up to the sky
        float x = -150.f + 30 * i, t = std::fmod(c.time + i * 0.29f, 1.f), top = -190.f + 40 * std::sin(i * 1.7f);
        Path p;
        for (int k = 0; k <= 8; k++) p.push_back({x + 5 * std::sin(k * 0.9f + 2 * kPi * c.time + i), 50 + (top - 50) * k / 8.f});
        g.glow(ribbon(spine({{p[0], 0.4f}, {p[4], 1.6f}, {p[8], 0.2f}}, 4)), nm ? hex(0x8a6aff) : hex(0x9ad8ff), 2, 0.5f);
        V2 q = mix(p[0], p[8], t);
        g.glow(ellipse(q, 2.2f, 5, 0, 12), kWhite, 2, 0.8f * std::sin(kPi * t));
      }
    if (spot == Spot::Head) {  // the one reversed scale at the throat
      At here(g, moved({-10, 38}) * turned(0.3f));
      Look gold = look(nm ? hex(0xc83a3a) : hex(0xf2c04a), 5, 1.9f, 0.3f);
      g.glow(ellipse({0, 0}, 17, 20), nm ? hex(0xff3a4a) : hex(0xffd86a), 10, 0.6f + 0.4f * c.charge);
      g.part(shape({{0, 20}, {-15, 8}, {-14, -10}, {0, -22, C}, {14, -10}, {15, 8}}), gold, [&] {
        for (float r : {6.f, 12.f})
          g.stroke(line({{-r, 12 - r * 0.4f}, {-r * 0.9f, -r}, {0, -r * 1.5f}, {r * 0.9f, -r}, {r, 12 - r * 0.4f}}), gold.ramp.light, 0.8f,
              2, 0.8f);
        if (nm) g.stroke(line({{-8, -20, C}, {2, -6, C}, {-5, 3, C}, {6, 20, C}}, 1), hex(0xfff0a0), 1, 3, 1);
      });
    }
  };
  return makeDragon(s);
}

}  // namespace Veltrane::Figures
