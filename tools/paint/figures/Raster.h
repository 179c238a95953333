// Coverage masks: filled paths, strokes of varying width, and a fast blur.
#pragma once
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
    Box box;
    std::vector<float> v;
    Mask() = default;
    explicit Mask(Box b) : box(b), v((size_t)b.W() * b.H()) {}
    float* Row(int y) { return v.data() + (size_t)(y - box.y0) * box.W() - box.x0; }
    const float* Row(int y) const { return v.data() + (size_t)(y - box.y0) * box.W() - box.x0; }
    float At(int x, int y) const { return x < box.x0 || y < box.y0 || x >= box.x1 || y >= box.y1 ? 0 : Row(y)[x]; }
};

inline Box BoundsOf(const Path& p) {
    float x0 = 1e9f, y0 = 1e9f, x1 = -1e9f, y1 = -1e9f;
    for (V2 q : p) {
        x0 = std::min(x0, q.x);
        y0 = std::min(y0, q.y);
        x1 = std::max(x1, q.x);
        y1 = std::max(y1, q.y);
    }
    if (p.empty()) return {};
    return {(int)std::floor(x0), (int)std::floor(y0), (int)std::ceil(x1) + 1, (int)std::ceil(y1) + 1};
}

namespace detail {
struct Hit {
    float x;
    int dir;
};
inline void AddSpan(float* row, float a, float b, int x0, int x1, float weight) {
    a = std::clamp(a, (float)x0, (float)x1);
    b = std::clamp(b, (float)x0, (float)x1);
    if (b <= a) return;
    int i = (int)a, j = (int)b;
    if (i == j) {
        row[i] += (b - a) * weight;
        return;
    }
    row[i] += (i + 1 - a) * weight;
    for (int x = i + 1; x < j; x++) row[x] += weight;
    if (j < x1) row[j] += (b - j) * weight;
}
}  // namespace detail

// Fills a closed path (non-zero winding), four exact scan lines per pixel row.
inline Mask FillMask(const Path& p, Box limit) {
    constexpr int Sub = 4;
    Mask m(BoundsOf(p).Cut(limit));
    if (m.v.empty()) return m;
    int rows = m.box.H() * Sub, n = (int)p.size();
    std::vector<std::vector<detail::Hit>> hits(rows);
    for (int i = 0; i < n; i++) {
        V2 a = p[i], b = p[(i + 1) % n];
        int dir = 1;
        if (a.y > b.y) std::swap(a, b), dir = -1;
        float ya = (a.y - m.box.y0) * Sub - 0.5f, yb = (b.y - m.box.y0) * Sub - 0.5f;
        float slope = (b.x - a.x) / std::max(yb - ya, 1e-6f);
        for (int s = std::max(0, (int)std::ceil(ya)); s < rows && s < yb; s++)
            hits[s].push_back({a.x + (s - ya) * slope, dir});
    }
    for (int s = 0; s < rows; s++) {
        auto& h = hits[s];
        std::sort(h.begin(), h.end(), [](auto& a, auto& b) { return a.x < b.x; });
        float* row = m.Row(m.box.y0 + s / Sub);
        for (int i = 0, wind = 0; i + 1 < (int)h.size(); i++)
            if ((wind += h[i].dir) != 0) detail::AddSpan(row, h[i].x, h[i + 1].x, m.box.x0, m.box.x1, 1.f / Sub);
    }
    return m;
}

// A brush line: capsules between dots of differing radius.
inline Mask StrokeMask(const Brush& s, Box limit) {
    float x0 = 1e9f, y0 = 1e9f, x1 = -1e9f, y1 = -1e9f;
    for (auto& d : s) {
        float m = d.r + 1;
        x0 = std::min(x0, d.p.x - m);
        y0 = std::min(y0, d.p.y - m);
        x1 = std::max(x1, d.p.x + m);
        y1 = std::max(y1, d.p.y + m);
    }
    if (s.size() < 2) return {};
    Mask m(Box{(int)std::floor(x0), (int)std::floor(y0), (int)std::ceil(x1) + 1, (int)std::ceil(y1) + 1}.Cut(limit));
    if (m.v.empty()) return m;
    for (size_t i = 0; i + 1 < s.size(); i++) {
        Dot a = s[i], b = s[i + 1];
        V2 d = b.p - a.p;
        float inv = 1 / std::max(DotProduct(d, d), 1e-6f), r = std::max(a.r, b.r) + 1;
        Box k = Box{(int)(std::min(a.p.x, b.p.x) - r), (int)(std::min(a.p.y, b.p.y) - r),
                    (int)(std::max(a.p.x, b.p.x) + r) + 2, (int)(std::max(a.p.y, b.p.y) + r) + 2}
                    .Cut(m.box);
        for (int y = k.y0; y < k.y1; y++) {
            float* row = m.Row(y);
            // Only the stretch of the row that the capsule can touch.
            float up = 0, down = 1, rise = 1 / (std::fabs(d.y) > 1e-3f ? d.y : 1e-3f);
            if (std::fabs(d.y) > 1e-3f) {
                up = Clamp01((y - r - a.p.y) * rise);
                down = Clamp01((y + 1 + r - a.p.y) * rise);
            }
            float x0 = a.p.x + d.x * up, x1 = a.p.x + d.x * down;
            int from = std::max(k.x0, (int)(std::min(x0, x1) - r) - 1),
                to = std::min(k.x1, (int)(std::max(x0, x1) + r) + 2);
            for (int x = from; x < to; x++) {
                V2 q = {x + 0.5f - a.p.x, y + 0.5f - a.p.y};
                float t = Clamp01(DotProduct(q, d) * inv);
                V2 e = q - d * t;
                row[x] = std::max(row[x], std::min(1.f, Mix(a.r, b.r, t) + 0.5f - std::sqrt(DotProduct(e, e))));
            }
        }
    }
    return m;
}

namespace detail {
// Running mean of width 2r+1 along every row; eight rows at a time, so that the sums do not wait for each other.
inline void BoxRows(const float* in, float* out, int w, int h, int r) {
    constexpr int RowsAtOnce = 8;
    const float inv = 1.f / (2 * r + 1);
    for (int y = 0; y < h; y += RowsAtOnce) {
        int n = std::min(RowsAtOnce, h - y);
        const float* from[RowsAtOnce];
        float *to[RowsAtOnce], sum[RowsAtOnce] = {};
        for (int k = 0; k < RowsAtOnce; k++) {
            size_t row = (size_t)(y + std::min(k, n - 1)) * w;
            from[k] = in + row;
            to[k] = out + row;
            for (int x = 0; x < std::min(r, w); x++) sum[k] += from[k][x];
        }
        for (int x = 0; x < w; x++)
            for (int k = 0; k < RowsAtOnce; k++) {
                if (x + r < w) sum[k] += from[k][x + r];
                if (x - r - 1 >= 0) sum[k] -= from[k][x - r - 1];
                to[k][x] = sum[k] * inv;
            }
    }
}
}  // namespace detail

// Blurred copy with room around it; two box passes come close to a tent of half-width `radius`.
inline Mask Blurred(const Mask& m, float radius) {
    int r = std::max(1, (int)(radius * 0.5f + 0.5f)), w, h;
    Mask a(m.box.Grown(2 * r + 1));
    w = a.box.W();
    h = a.box.H();
    for (int y = m.box.y0; y < m.box.y1; y++)
        std::copy(m.Row(y) + m.box.x0, m.Row(y) + m.box.x1, a.Row(y) + a.box.x0 + 2 * r + 1);
    static thread_local std::vector<float> t;
    if (t.size() < a.v.size()) t.resize(a.v.size());
    for (int pass = 0; pass < 2; pass++) {
        detail::BoxRows(a.v.data(), t.data(), w, h, r);
        // Columns, done row-wise for the cache: a running sum per column.
        std::vector<float> sum(w, 0.f);
        float inv = 1.f / (2 * r + 1);
        for (int y = 0; y < std::min(r, h); y++)
            for (int x = 0; x < w; x++) sum[x] += t[(size_t)y * w + x];
        for (int y = 0; y < h; y++) {
            if (y + r < h)
                for (int x = 0; x < w; x++) sum[x] += t[(size_t)(y + r) * w + x];
            if (y - r - 1 >= 0)
                for (int x = 0; x < w; x++) sum[x] -= t[(size_t)(y - r - 1) * w + x];
            for (int x = 0; x < w; x++) a.v[(size_t)y * w + x] = sum[x] * inv;
        }
    }
    return a;
}

// Both masks as one shape.
inline Mask Joined(const Mask& a, const Mask& b) {
    if (a.v.empty()) return b;
    if (b.v.empty()) return a;
    Mask m(a.box.With(b.box));
    for (const Mask* s : {&a, &b})
        for (int y = s->box.y0; y < s->box.y1; y++)
            for (int x = s->box.x0; x < s->box.x1; x++) m.Row(y)[x] = std::max(m.Row(y)[x], s->Row(y)[x]);
    return m;
}

}  // namespace Veltrane::Figures
