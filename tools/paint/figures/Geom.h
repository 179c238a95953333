// Plane geometry: vectors, affine transforms, smooth paths and ribbons.
#pragma once
#include <algorithm>
#include <cmath>
#include <initializer_list>
#include <vector>

#include "../common/Maths.h"

namespace Veltrane::Figures {

struct V2 {
    float x = 0, y = 0;
};
inline V2 operator+(V2 a, V2 b) {
    return {a.x + b.x, a.y + b.y};
}
inline V2 operator-(V2 a, V2 b) {
    return {a.x - b.x, a.y - b.y};
}
inline V2 operator*(V2 a, float s) {
    return {a.x * s, a.y * s};
}
inline float DotProduct(V2 a, V2 b) {
    return a.x * b.x + a.y * b.y;
}
inline float Cross(V2 a, V2 b) {
    return a.x * b.y - a.y * b.x;
}
inline float Length(V2 a) {
    return std::sqrt(DotProduct(a, a));
}
inline V2 Unit(V2 a) {
    float l = Length(a);
    return l > 1e-6f ? a * (1 / l) : V2{1, 0};
}
inline V2 Perp(V2 a) {
    return {-a.y, a.x};
}
inline V2 Polar(float angle, float r = 1) {
    return {std::cos(angle) * r, std::sin(angle) * r};
}
inline float Mix(float a, float b, float t) {
    return a + (b - a) * t;
}
inline V2 Mix(V2 a, V2 b, float t) {
    return a + (b - a) * t;
}

// Affine transform; angles in radians, y points down.
struct Xf {
    float a = 1, b = 0, c = 0, d = 1, x = 0, y = 0;
    V2 operator()(V2 p) const { return {a * p.x + c * p.y + x, b * p.x + d * p.y + y}; }
    V2 Dir(V2 p) const { return {a * p.x + c * p.y, b * p.x + d * p.y}; }
    Xf operator*(const Xf& o) const {
        V2 i = Dir({o.a, o.b}), j = Dir({o.c, o.d}), t = (*this)({o.x, o.y});
        return {i.x, i.y, j.x, j.y, t.x, t.y};
    }
};
inline Xf Moved(V2 p) {
    return {1, 0, 0, 1, p.x, p.y};
}
inline Xf Scaled(float sx, float sy) {
    return {sx, 0, 0, sy, 0, 0};
}
inline Xf Turned(float r) {
    return {std::cos(r), std::sin(r), -std::sin(r), std::cos(r), 0, 0};
}

using Path = std::vector<V2>;  // flattened polyline

inline Path operator*(const Xf& f, Path p) {
    for (V2& v : p) v = f(v);
    return p;
}

// A control point; `corner` breaks the smoothness there.
struct Knot {
    V2 p;
    bool corner = false;
    Knot(float x, float y, bool corner = false) : p{x, y}, corner(corner) {}
    Knot(V2 p, bool corner = false) : p(p), corner(corner) {}
};
using Knots = std::vector<Knot>;
constexpr bool C = true;  // short for "corner" in shape tables

namespace detail {
// Direction of the curve at knot b between a and c (chord-length weighted).
inline V2 Tangent(V2 a, V2 b, V2 c) {
    float u = std::max(Length(b - a), 1e-4f), v = std::max(Length(c - b), 1e-4f);
    return ((b - a) * (v / u) + (c - b) * (u / v)) * (1 / (u + v));
}
}  // namespace detail

// Smooth curve through the knots.
inline Path Curve(const Knots& k, bool closed, int steps = 10) {
    int n = (int)k.size(), segments = closed ? n : n - 1;
    auto at = [&](int i) { return k[(i + n) % n].p; };
    auto isEnd = [&](int i) { return k[i % n].corner || (!closed && (i == 0 || i == n - 1)); };
    Path out;
    out.reserve(segments * steps + 1);
    for (int i = 0; i < segments; i++) {
        V2 p = at(i), q = at(i + 1), chord = q - p;
        float len = Length(chord);
        bool pEnd = isEnd(i), qEnd = isEnd(i + 1);
        V2 m0 = pEnd ? chord : detail::Tangent(at(i - 1), p, q) * len;
        V2 m1 = qEnd ? chord : detail::Tangent(p, q, at(i + 2)) * len;
        if (pEnd && !qEnd) m0 = chord * 1.5f - m1 * 0.5f;
        if (qEnd && !pEnd) m1 = chord * 1.5f - m0 * 0.5f;
        for (int s = 0; s < steps; s++) {
            float t = (float)s / steps, t2 = t * t, t3 = t2 * t;
            out.push_back(p * (2 * t3 - 3 * t2 + 1) + m0 * (t3 - 2 * t2 + t) + q * (3 * t2 - 2 * t3) + m1 * (t3 - t2));
        }
    }
    if (!closed) out.push_back(at(n - 1));
    return out;
}
inline Path Shape(const Knots& k, int steps = 10) {
    return Curve(k, true, steps);
}
inline Path Line(const Knots& k, int steps = 10) {
    return Curve(k, false, steps);
}

inline Path Ellipse(V2 c, float rx, float ry, float angle = 0, int n = 40) {
    Path p;
    for (int i = 0; i < n; i++) {
        V2 e = Polar(2 * Pi * i / n);
        V2 q = {e.x * rx, e.y * ry};
        p.push_back(c +
                    V2{q.x * std::cos(angle) - q.y * std::sin(angle), q.x * std::sin(angle) + q.y * std::cos(angle)});
    }
    return p;
}

// A point on a brush line or spine, with its half-width.
struct Dot {
    V2 p;
    float r;
};
using Brush = std::vector<Dot>;

// Smooth spine through a few dots.
inline Brush Spine(const Brush& d, int steps = 8) {
    Knots k;
    for (const Dot& e : d) k.push_back(e.p);
    Path p = Line(k, steps);
    Brush out;
    int n = (int)d.size();
    for (int i = 0; i < (int)p.size(); i++) {
        float t = (float)i / steps;
        int a = std::min((int)t, n - 2);
        float f = t - a, r0 = d[std::max(a - 1, 0)].r, r1 = d[a].r, r2 = d[a + 1].r, r3 = d[std::min(a + 2, n - 1)].r;
        float m1 = (r2 - r0) * 0.5f, m2 = (r3 - r1) * 0.5f, f2 = f * f, f3 = f2 * f;
        float r = r1 * (2 * f3 - 3 * f2 + 1) + m1 * (f3 - 2 * f2 + f) + r2 * (3 * f2 - 2 * f3) + m2 * (f3 - f2);
        out.push_back({p[i], std::max(r, 0.f)});
    }
    return out;
}

// Closed outline around a spine, with round ends where the half-width is not 0.
inline Path Ribbon(const Brush& s) {
    int n = (int)s.size();
    Path p;
    auto across = [&](int i) { return Perp(Unit(s[std::min(i + 1, n - 1)].p - s[std::max(i - 1, 0)].p)); };
    auto cap = [&](int i, V2 from) {
        if (s[i].r < 0.5f) return;
        for (int k = 1; k < 6; k++) {
            float a = Pi * k / 6;
            p.push_back(s[i].p + from * (s[i].r * std::cos(a)) - Perp(from) * (s[i].r * std::sin(a)));
        }
    };
    for (int i = 0; i < n; i++) p.push_back(s[i].p + across(i) * s[i].r);
    cap(n - 1, across(n - 1));
    for (int i = n - 1; i >= 0; i--) p.push_back(s[i].p - across(i) * s[i].r);
    cap(0, across(0) * -1);
    return p;
}
inline Path Tube(const Brush& d, int steps = 8) {
    return Ribbon(Spine(d, steps));
}

}  // namespace Veltrane::Figures
