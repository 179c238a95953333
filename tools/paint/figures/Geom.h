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

// Smooth curve through the knots.
Path Curve(const Knots& k, bool closed, int steps = 10);
inline Path Shape(const Knots& k, int steps = 10) {
    return Curve(k, true, steps);
}
inline Path Line(const Knots& k, int steps = 10) {
    return Curve(k, false, steps);
}
Path Ellipse(V2 c, float rx, float ry, float angle = 0, int n = 40);

// A point on a brush line or spine, with its half-width.
struct Dot {
    V2 p;
    float r;
};
using Brush = std::vector<Dot>;

// Smooth spine through a few dots.
Brush Spine(const Brush& d, int steps = 8);
// Closed outline around a spine, with round ends where the half-width is not 0.
Path Ribbon(const Brush& s);
inline Path Tube(const Brush& d, int steps = 8) {
    return Ribbon(Spine(d, steps));
}

}  // namespace Veltrane::Figures
