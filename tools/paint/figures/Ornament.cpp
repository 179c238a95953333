#include "Ornament.h"

namespace Veltrane::Figures {

namespace {

Path curl(V2 centre, float radius, float from, float turns) {
  Path p;
  int n = 18;
  for (int i = 0; i <= n; i++) {
    float t = (float)i / n;
    p.push_back(centre + polar(from + 2 * kPi * turns * t, radius * (1 - 0.82f * t)));
  }
  return p;
}

// Three curls over a drifting tail.
void cloud(Painter& g, Rgb c, float a) {
  g.stroke(curl({-6, 0}, 5.4, 0.9, -1.25), c, 1.0, 1.5, 0.7, a);
  g.stroke(curl({1, -3.5}, 6.2, 2.6, 1.3), c, 1.0, 1.6, 0.7, a);
  g.stroke(curl({9, 1}, 4.6, 2.4, 1.25), c, 1.0, 1.5, 0.7, a);
  g.stroke(line({{-14, 7}, {-4, 5.5}, {6, 6.5}, {17, 5}}), c, 0.2, 1.6, 0.2, a);
  g.stroke(line({{-6, 9.5}, {2, 9}, {10, 10}}), c, 0.2, 1.3, 0.2, a);
}

void flame(Painter& g, Rgb c, float a) {
  for (float s : {-1.f, 0.f, 1.f}) {
    float h = s == 0 ? 12 : 7;
    g.flat(shape({{s * 6 - 3, 6}, {s * 6 - 2.4f, -1}, {s * 7, 5 - h, C}, {s * 6 + 2.6f, 0}, {s * 6 + 2.6f, 6}}), c, a);
  }
}

void wave(Painter& g, Rgb c, float a) {
  for (float r : {4.f, 7.f, 10.f}) {
    Path p;
    for (int i = 0; i <= 12; i++) p.push_back(V2{0, 6} + polar(kPi + kPi * i / 12, r));
    g.stroke(p, c, 1.3, 1.3, 1.3, a);
  }
}

void leaf(Painter& g, Rgb c, float a) {
  g.stroke(line({{-9, 8}, {0, 0}, {7, -9}}), c, 0.7, 1, 0.4, a);
  for (float t : {-0.9f, 0.1f, 0.9f})
    g.flat(tube({{{-2, 2}, 0.3f}, {V2{-2, 2} + polar(t - 0.8f, 6), 2}, {V2{-2, 2} + polar(t - 0.6f, 12), 0}}), c, a);
}

void blossom(Painter& g, Rgb c, float a) {
  for (int i = 0; i < 5; i++) g.flat(ellipse(polar(2 * kPi * i / 5 - 0.3f, 5), 3.6, 3.2, 2 * kPi * i / 5), c, a);
  g.flat(ellipse({0, 0}, 1.6, 1.6), hex(0xe8b84a), a);
}

}  // namespace

void paintMotif(Painter& g, Motif m, V2 at, float size, float angle, Rgb c, float a) {
  At here(g, moved(at) * turned(angle) * scaled(size / 10, size / 10));
  switch (m) {
    case Motif::Cloud: return cloud(g, c, a);
    case Motif::Flame: return flame(g, c, a);
    case Motif::Wave: return wave(g, c, a);
    case Motif::Leaf: return leaf(g, c, a);
    case Motif::Blossom: return blossom(g, c, a);
    case Motif::None: return;
  }
}

}  // namespace Veltrane::Figures
