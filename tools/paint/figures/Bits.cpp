#include "Bits.h"

namespace Veltrane::Figures {

namespace {
const Rgb kWhite = hex(0xffffff);
}

void paintCoin(Painter& g, V2 at, float r, float turn) {
  At here(g, moved(at) * turned(turn) * scaled(r / 10, r / 10));
  g.part(ellipse({0, 0}, 10, 9.4f), look(hex(0xf2c04a), 3, 1.3), [&] {
    g.stroke(ellipse({0, 0}, 7.4f, 7), hex(0xb87a26), 1, 1, 1);
    g.flat({{-2.6f, -2.6f}, {2.6f, -2.6f}, {2.6f, 2.6f}, {-2.6f, 2.6f}}, hex(0x7a4a1a));
  });
}

void paintBell(Painter& g, V2 hang, float size, Rgb bronze) {
  At here(g, moved(hang) * scaled(size, size));
  Look k = look(bronze, 7, 1.7, 0.3);
  g.part(tube({{{-3, 0}, 2}, {{0, -5}, 2}, {{3, 0}, 2}}), k);
  g.part(shape({{-7, 0}, {0, -3}, {7, 0}, {12, 12}, {14, 28}, {19, 38, C}, {0, 42}, {-19, 38, C}, {-14, 28}, {-12, 12}}), k, [&] {
    for (float y : {10.f, 29.f}) g.stroke(line({{-20, y}, {0, y + 3}, {20, y}}), k.ramp.deep, 1.4f, 1.6f, 1.4f);
    for (float x : {-7.f, 0.f, 7.f}) g.flat(ellipse({x, 20}, 1.9f, 1.9f), k.ramp.light);
  });
}

void paintFlame(Painter& g, V2 foot, float h, float time, Rgb light) {
  float sway = 0.1f * h * std::sin(4 * kPi * time), w = h * 0.34f;
  auto tongue = [&](float k) {
    return shape({foot + V2{0, 0.02f * h}, foot + V2{-w * k, -h * 0.2f * k}, foot + V2{-w * 0.75f * k, -h * 0.5f * k},
        {foot + V2{sway * k, -h * k}, C}, foot + V2{w * 0.6f * k, -h * 0.55f * k}, foot + V2{w * k, -h * 0.22f * k}});
  };
  g.glow(tongue(1), light, h * 0.25f, 0.6f, 0.1f);
  g.part(tongue(1), look(light, 4, 1.3));
  g.flat(tongue(0.66f), mix(light, hex(0xfff4b8), 0.55f));
  g.flat(tongue(0.34f), kWhite);
}

void paintLantern(Painter& g, V2 hang, float size, Rgb paper, Rgb light) {
  At here(g, moved(hang) * scaled(size, size));
  Look k = look(paper, 7, 1.6), wood = look(hex(0x5a3a34), 2, 1.2);
  g.glow(ellipse({0, 18}, 20, 18), light, 16, 0.7f, 0.1f);
  g.stroke({{0, -2}, {0, 5}}, wood.ramp.ink, 1.4f, 1.4f, 1.4f);
  g.part(ellipse({0, 18}, 15, 13), k, [&] {
    g.soft(ellipse({0, 20}, 9, 9), mix(light, kWhite, 0.5f), 5, 1);
    for (float x : {-9.f, -3.f, 3.f, 9.f})
      g.stroke(line({{x * 0.5f, 5}, {x * 1.1f, 18}, {x * 0.5f, 31}}), k.ramp.dark, 0.6f, 1, 0.6f, 0.8f);
  });
  g.part(shape({{-6, 4, C}, {6, 4, C}, {6, 8, C}, {-6, 8, C}}, 2), wood);
  g.part(shape({{-6, 29, C}, {6, 29, C}, {6, 32, C}, {-6, 32, C}}, 2), wood);
  g.stroke(line({{0, 32}, {-1, 38}, {0, 44}}), hex(0xd0483a), 1.6f, 2, 1);
}

void paintShard(Painter& g, V2 at, float angle, float length, Rgb steel) {
  At here(g, moved(at) * turned(angle) * scaled(length / 30, length / 30));
  Look k = look(steel, 2.5, 1.3);
  g.part({{-14, -3}, {-9, -6}, {8, -5}, {16, 0}, {8, 4}, {-6, 5}, {-11, 2}}, k, [&] {
    g.flat({{-14, 0}, {16, 0}, {8, 6}, {-10, 6}}, k.ramp.dark, 0.8f);
    g.stroke({{-10, -0.5f}, {14, -0.5f}}, kWhite, 0.8f, 1.1f, 0.3f);
  });
}

void paintBlossom(Painter& g, V2 at, float size, Rgb petal, Rgb heart) {
  At here(g, moved(at) * scaled(size, size));
  std::vector<Path> petals;
  for (int i = 0; i < 5; i++) petals.push_back(ellipse(polar(2 * kPi * i / 5 - 0.5f, 6), 5, 4.2, 2 * kPi * i / 5 - 0.5f));
  Look k = look(petal, 3, 1.2);
  g.part(petals, k, [&] {
    for (int i = 0; i < 5; i++) g.stroke({{0, 0}, polar(2 * kPi * i / 5 - 0.5f, 7)}, k.ramp.deep, 1.2, 0.6, 0.1);
  });
  g.part(ellipse({0, 0}, 2.6f, 2.6f), look(heart, 2, 1));
}

void paintScroll(Painter& g, V2 at, float length, float r, float angle, Rgb paper, Rgb band) {
  At here(g, moved(at) * turned(angle));
  Look k = look(paper, r * 0.7f, 1.5, 0.2);
  g.part(tube({{{-length * 0.5f, 0}, r}, {{length * 0.5f, 0}, r}}), k, [&] {
    for (float x : {-0.25f, 0.25f}) g.stroke({{x * length, -r * 1.2f}, {x * length, r * 1.2f}}, band, r * 0.7f, r * 0.7f, r * 0.7f);
  });
  g.part(ellipse({length * 0.5f + r * 0.2f, 0}, r * 0.62f, r), k, [&] {
    g.stroke(ellipse({length * 0.5f + r * 0.2f, 0}, r * 0.3f, r * 0.5f), k.ramp.deep, 1, 1, 1);
  });
}

}  // namespace Veltrane::Figures
