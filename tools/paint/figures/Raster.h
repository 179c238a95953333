// Coverage masks: filled paths, strokes of varying width, and a fast blur.
#pragma once
#include <memory>

#include "Floats.h"
#include "Geom.h"

namespace Veltrane::Figures {

struct Box {
    int x0 = 0, y0 = 0, x1 = 0, y1 = 0;  // x1, y1 are exclusive
    int W() const { return std::max(0, x1 - x0); }
    int H() const { return std::max(0, y1 - y0); }
    Box With(const Box& o) const {  // smallest box around both
        if (!W() || !H()) return o;
        if (!o.W() || !o.H()) return *this;
        return {std::min(x0, o.x0), std::min(y0, o.y0), std::max(x1, o.x1), std::max(y1, o.y1)};
    }
    Box Grown(int m) const { return {x0 - m, y0 - m, x1 + m, y1 + m}; }
    Box Cut(const Box& o) const {
        return {std::max(x0, o.x0), std::max(y0, o.y0), std::min(x1, o.x1), std::min(y1, o.y1)};
    }
};

struct Mask {
    Box box;  // whole runs
    Mask() = default;
    explicit Mask(Box b) : box(b) {  // its values are still to be set
        if (!b.W() || !b.H()) return;
        box.x0 = b.x0 & -Run;
        box.x1 = (b.x1 + Run - 1) & -Run;
        _v = std::make_unique_for_overwrite<float[]>((size_t)box.W() * (box.H() + 3));  // whole fours of rows
    }
    bool IsEmpty() const { return !_v; }
    float* Row(int y) const { return _v.get() + (size_t)(y - box.y0) * box.W() - box.x0; }
    Floats& At(int x, int y) const { return *(Floats*)(Row(y) + x); }  // and its neighbours to the right
    template <class F>
    void Each(F f) const {
        for (int y = box.y0; y < box.y1; y++)
            for (int x = box.x0; x < box.x1; x += Run) f(At(x, y), x, y);
    }

private:
    std::unique_ptr<float[]> _v;
};
Mask Blank(Box b);

// Fills a closed path (non-zero winding), four exact scan lines per pixel row.
Mask FillMask(const Path& p, Box limit);
// A brush line: capsules between dots of differing radius.
Mask StrokeMask(const Brush& s, Box limit);
// Blurred copy with room around it, as far as `limit`, moved by dx and dy: close to a tent of half-width `radius`.
Mask Blurred(const Mask& m, float radius, Box limit, int dx = 0, int dy = 0);
// Both masks as one shape.
Mask Joined(Mask a, Mask b);

}  // namespace Veltrane::Figures
