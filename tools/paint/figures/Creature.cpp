#include "Creature.h"

namespace Veltrane::Figures {

namespace {
// Rises over a..b, stays, falls over c..d.
float Plateau(float t, float a, float b, float c, float d) {
    return Smooth(a, b, t) * (1 - Smooth(c, d, t));
}
}  // namespace

Cue CueAt(Act act, float t) {
    Cue c;
    c.time = t;
    float dizzy = 0.12f * std::sin(6 * Pi * t);
    switch (act) {
        case Act::Idle:
            c.blink = t > 0.78f && t < 0.87f;
            break;
        case Act::Walk:
            c.stride = t, c.pace = 0.5;
            break;
        case Act::Run:
            c.stride = t, c.pace = 1;
            break;
        case Act::Attack:
            c.coil = Plateau(t, 0, 0.3, 0.38, 0.48), c.strike = Plateau(t, 0.4, 0.5, 0.66, 1);
            break;
        case Act::Cast:
            c.charge = Plateau(t, 0, 0.33, 0.66, 1) * (1 + 0.6f * dizzy);
            break;
        case Act::Stagger:
            c.flinch = Plateau(t, 0, 0.25, 0.66, 1) * (0.85f + dizzy);
            break;
        case Act::Death:
            c.flinch = Plateau(t, 0, 0.15, 0.3, 0.6), c.fall = Smooth(0.12f, 0.55f, t);
            break;
    }
    return c;
}

void PaintEye(Painter& g, V2 at, float s, const Eye& e, float slant, float shut) {
    At here(g, Moved(at) * Scaled(s, s));
    const Rgb dark = Hex(0x1b1222), white = Hex(0xffffff);
    if (shut > 0.6f) return g.Stroke(Line({{-0.9, 0}, {0, 0.45}, {0.9, 0}}), dark, 0.6, 1.8, 0.6);
    if (e.gentle) {
        Ramp r = RampOf(e.colour);
        g.Flat(Ellipse({0, 0}, 0.92, 1.08), dark);
        g.Flat(Ellipse({0.02, 0.06}, 0.78, 0.92), r.dark);
        g.Soft(Ellipse({0.02, 0.5}, 0.6, 0.45), r.light, 1.2, 1);
        g.Flat(Ellipse({0.02, 0}, 0.4, 0.55), dark);
        g.Flat(Ellipse({0.3, -0.42}, 0.3, 0.34), white);
        g.Flat(Ellipse({-0.3, 0.45}, 0.14, 0.16), white);
        return;
    }
    Path ball =
        Shape({{-1.15f, -0.3f - slant, C}, {-0.1f, -0.55f}, {1.05f, 0.1f + slant, C}, {0.5f, 0.78f}, {-0.5f, 0.62f}});
    g.Glow(ball, e.colour, 5, 0.5, 0.05);
    g.Outline(ball, 1.7, dark);
    Mask m = g.Fill(ball);
    g.c.Flat(m, Mix(e.colour, dark, 0.22f));
    {
        Inside only(g.c, m);
        g.Soft(Ellipse({0.05f, 0.42f}, 0.85f, 0.5f), Mix(e.colour, white, 0.25f), 1.2, 1);
        g.Flat(Ellipse({0.18f, 0.12f}, 0.23f, 0.58f), dark);
        g.Flat(Ellipse({0.42f, -0.06f}, 0.17f, 0.17f), white);
    }
    g.Flat(Shape({{-1.65f, -0.85f - slant, C}, {-0.1f, -0.98f}, {1.45f, 0.1f + slant, C}, {0, -0.42f}}), dark);
}

std::vector<Path> Tufts(const Path& along, int count, float size, float lean) {
    std::vector<Path> out;
    int n = (int)along.size();
    for (int i = 0; i < count; i++) {
        int k = std::clamp((int)((i + 0.5f) * (n - 1) / count), 1, n - 2);
        V2 t = Unit(along[k + 1] - along[k - 1]), side = Perp(t) * -1.f;
        float s = size * (0.8f + 0.4f * std::fabs(std::sin(i * 2.4f)));
        V2 tip = along[k] + side * s + t * (lean * s), a = along[k] - t * (s * 0.7f) - side * (s * 0.5f),
           b = along[k] + t * (s * 0.7f) - side * (s * 0.5f);
        V2 m = Mix(a, tip, 0.6) + side * (s * 0.12f), q = Mix(b, tip, 0.5) + side * (s * 0.05f);
        out.push_back(Shape({{a, C}, m, {tip, C}, q, {b, C}}, 6));
    }
    return out;
}

void operator+=(std::vector<Path>& a, const std::vector<Path>& b) {
    a.insert(a.end(), b.begin(), b.end());
}

void Hairs(Painter& g, const Path& along, int count, float length, Rgb colour, float lean) {
    int n = (int)along.size();
    for (int i = 0; i < count; i++) {
        int k = std::clamp((int)((i + 0.5f) * (n - 1) / count), 1, n - 2);
        V2 t = Unit(along[k + 1] - along[k - 1]), d = Unit(t + Perp(t) * lean), p = along[k];
        float len = length * (0.7f + 0.5f * std::fabs(std::sin(i * 1.9f)));
        g.Stroke(Line({p, p + d * (len * 0.5f) + t, p + d * len}), colour, 0.5, 1.7, 0.1, 0.85);
    }
}

}  // namespace Veltrane::Figures
