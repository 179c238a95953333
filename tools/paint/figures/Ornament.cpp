/*
 * Draws one small motif at a given place, size, angle and colour. PaintMotif sets up the transform
 * and hands over to one painter per motif, each working around the origin in fixed units. They
 * share no state beyond the Painter, so the transform must be in place before they draw.
 */
#include "Ornament.h"

namespace Veltrane::Figures {

namespace {

// A spiral that tightens to 18% of its radius: 5.4 ends near 1. Negative turns wind the other way.
Path Curl(V2 centre, float radius, float from, float turns) {
    Path p;
    int n = 18;
    for (int i = 0; i <= n; i++) {
        float t = (float)i / n;
        p.push_back(centre + Polar(from + 2 * Pi * turns * t, radius * (1 - 0.82f * t)));
    }
    return p;
}

// Three curls over a drifting tail.
void Cloud(Painter& g, Rgb c, float a) {
    g.Stroke(Curl({-6, 0}, 5.4, 0.9, -1.25), c, 1.0, 1.5, 0.7, a);
    g.Stroke(Curl({1, -3.5}, 6.2, 2.6, 1.3), c, 1.0, 1.6, 0.7, a);
    g.Stroke(Curl({9, 1}, 4.6, 2.4, 1.25), c, 1.0, 1.5, 0.7, a);
    g.Stroke(Line({{-14, 7}, {-4, 5.5}, {6, 6.5}, {17, 5}}), c, 0.2, 1.6, 0.2, a);
    g.Stroke(Line({{-6, 9.5}, {2, 9}, {10, 10}}), c, 0.2, 1.3, 0.2, a);
}

void Flame(Painter& g, Rgb c, float a) {
    for (float s : {-1.f, 0.f, 1.f}) {
        // The middle tongue stands taller: its tip lies at y = -7, the outer two at -2.
        float h = s == 0 ? 12 : 7;
        g.Flat(Shape({{s * 6 - 3, 6}, {s * 6 - 2.4f, -1}, {s * 7, 5 - h, C}, {s * 6 + 2.6f, 0}, {s * 6 + 2.6f, 6}}), c,
               a);
    }
}

void Wave(Painter& g, Rgb c, float a) {
    for (float r : {4.f, 7.f, 10.f}) {
        Path p;
        // Half circles around (0, 6), arching upwards as y grows downwards, so the three nest on a
        // common base line.
        for (int i = 0; i <= 12; i++) p.push_back(V2{0, 6} + Polar(Pi + Pi * i / 12, r));
        g.Stroke(p, c, 1.3, 1.3, 1.3, a);
    }
}

void Leaf(Painter& g, Rgb c, float a) {
    g.Stroke(Line({{-9, 8}, {0, 0}, {7, -9}}), c, 0.7, 1, 0.4, a);
    // Three blades fan out from one point on the stem, each swelling to 2 and closing to 0 at its
    // tip.
    for (float t : {-0.9f, 0.1f, 0.9f})
        g.Flat(Tube({{{-2, 2}, 0.3f}, {V2{-2, 2} + Polar(t - 0.8f, 6), 2}, {V2{-2, 2} + Polar(t - 0.6f, 12), 0}}), c,
               a);
}

void Blossom(Painter& g, Rgb c, float a) {
    for (int i = 0; i < 5; i++) g.Flat(Ellipse(Polar(2 * Pi * i / 5 - 0.3f, 5), 3.6, 3.2, 2 * Pi * i / 5), c, a);
    // The heart keeps its own gold whatever colour is asked for, but follows the alpha.
    g.Flat(Ellipse({0, 0}, 1.6, 1.6), Hex(0xe8b84a), a);
}

}  // namespace

void PaintMotif(Painter& g, Motif m, V2 at, float size, float angle, Rgb c, float a) {
    // Must outlive the switch, so it needs its name. A size of 25 scales the drawing by 2.5.
    At here(g, Moved(at) * Turned(angle) * Scaled(size / 10, size / 10));
    switch (m) {
        case Motif::Cloud:
            return Cloud(g, c, a);
        case Motif::Flame:
            return Flame(g, c, a);
        case Motif::Wave:
            return Wave(g, c, a);
        case Motif::Leaf:
            return Leaf(g, c, a);
        case Motif::Blossom:
            return Blossom(g, c, a);
        case Motif::None:
            return;
    }
}

}  // namespace Veltrane::Figures
