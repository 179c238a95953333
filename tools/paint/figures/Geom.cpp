/*
 * Turns sparse control points into the dense polylines that the figures are drawn with. Curve
 * interpolates knots with cubic Hermite pieces, and Spine does the same for brush dots while also
 * blending their half-widths. Ribbon then walks around such a spine to make one closed outline.
 */
#include "Geom.h"

namespace Veltrane::Figures {

namespace {

// Direction of the curve at knot b between a and c (chord-length weighted).
V2 Tangent(V2 a, V2 b, V2 c) {
    // The floor on both lengths keeps coinciding knots from dividing by zero. The nearer neighbour
    // weighs more: for (0,0), (1,0), (1,3) the result is (0.75, 0.25).
    float u = std::max(Length(b - a), 1e-4f), v = std::max(Length(c - b), 1e-4f);
    return ((b - a) * (v / u) + (c - b) * (u / v)) * (1 / (u + v));
}

}  // namespace

Path Curve(const Knots& k, bool closed, int steps) {
    int n = (int)k.size(), segments = closed ? n : n - 1;
    auto at = [&](int i) { return k[(i + n) % n].p; };
    auto isEnd = [&](int i) { return k[i % n].corner || (!closed && (i == 0 || i == n - 1)); };
    Path out;
    out.reserve(segments * steps + 1);
    for (int i = 0; i < segments; i++) {
        V2 p = at(i), q = at(i + 1), chord = q - p;
        float len = Length(chord);
        bool pEnd = isEnd(i), qEnd = isEnd(i + 1);
        V2 m0 = pEnd ? chord : Tangent(at(i - 1), p, q) * len;
        V2 m1 = qEnd ? chord : Tangent(p, q, at(i + 2)) * len;
        // Gives zero curvature at the free or corner end, so the piece runs out straight there.
        // With two such ends it is simply the chord.
        if (pEnd && !qEnd) m0 = chord * 1.5f - m1 * 0.5f;
        if (qEnd && !pEnd) m1 = chord * 1.5f - m0 * 0.5f;
        // Stops short of q, which the next piece adds. Four knots at 10 steps give 40 points
        // closed, 31 open.
        for (int s = 0; s < steps; s++) {
            float t = (float)s / steps, t2 = t * t, t3 = t2 * t;
            out.push_back(p * (2 * t3 - 3 * t2 + 1) + m0 * (t3 - 2 * t2 + t) + q * (3 * t2 - 2 * t3) + m1 * (t3 - t2));
        }
    }
    if (!closed) out.push_back(at(n - 1));
    return out;
}

Path Ellipse(V2 c, float rx, float ry, float angle, int n) {
    Path p;
    for (int i = 0; i < n; i++) {
        V2 e = Polar(2 * Pi * i / n);
        V2 q = {e.x * rx, e.y * ry};
        p.push_back(c +
                    V2{q.x * std::cos(angle) - q.y * std::sin(angle), q.x * std::sin(angle) + q.y * std::cos(angle)});
    }
    return p;
}

Brush Spine(const Brush& d, int steps) {
    Knots k;
    for (const Dot& e : d) k.push_back(e.p);
    Path p = Line(k, steps);
    Brush out;
    int n = (int)d.size();
    for (int i = 0; i < (int)p.size(); i++) {
        float t = (float)i / steps;
        // Needs at least two dots. The last point has t = n - 1, so the clamp reads it as f = 1 on
        // the final piece.
        int a = std::min((int)t, n - 2);
        float f = t - a, r0 = d[std::max(a - 1, 0)].r, r1 = d[a].r, r2 = d[a + 1].r, r3 = d[std::min(a + 2, n - 1)].r;
        float m1 = (r2 - r0) * 0.5f, m2 = (r3 - r1) * 0.5f, f2 = f * f, f3 = f2 * f;
        float r = r1 * (2 * f3 - 3 * f2 + 1) + m1 * (f3 - 2 * f2 + f) + r2 * (3 * f2 - 2 * f3) + m2 * (f3 - f2);
        out.push_back({p[i], std::max(r, 0.f)});
    }
    return out;
}

Path Ribbon(const Brush& s) {
    int n = (int)s.size();
    Path p;
    auto across = [&](int i) { return Perp(Unit(s[std::min(i + 1, n - 1)].p - s[std::max(i - 1, 0)].p)); };
    auto cap = [&](int i, V2 from) {
        if (s[i].r < 0.5f) return;
        for (int k = 1; k < 6; k++) {
            float a = Pi * k / 6;
            // Five points bulge away from the spine, closing the end between both sides.
            p.push_back(s[i].p + from * (s[i].r * std::cos(a)) - Perp(from) * (s[i].r * std::sin(a)));
        }
    };
    for (int i = 0; i < n; i++) p.push_back(s[i].p + across(i) * s[i].r);
    cap(n - 1, across(n - 1));
    for (int i = n - 1; i >= 0; i--) p.push_back(s[i].p - across(i) * s[i].r);
    cap(0, across(0) * -1);
    return p;
}
}  // namespace Veltrane::Figures
