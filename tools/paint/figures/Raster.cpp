/*
 * Turns outlines and brush lines into masks of coverage per pixel, and blurs or joins such masks.
 * Each maker works out a box first and cuts fills, strokes and blurs by the caller's limit; fills,
 * strokes and joins then start from a zeroed mask, since a fresh one holds unset values. Fills add
 * up weighted spans, while strokes and joins keep the larger value. The blur uses one vertical
 * averaging routine for both directions by turning rows into columns and back.
 */
#include "Raster.h"

namespace Veltrane::Figures {

namespace {

// The extremes start inverted so that the first point replaces them; an empty path returns before
// they are cast. The ends are exclusive and get a spare pixel: a largest x of 7.2 gives 9.
Box BoundsOf(const Path& p) {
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

struct Hit {
    float x;
    int dir;
};

// Adds the part of each pixel that a to b covers. With weight 0.25, a span from 2.25 to 4.5 adds
// 0.1875 to pixel 2, 0.25 to pixel 3 and 0.125 to pixel 4.
void AddSpan(float* row, float a, float b, int x0, int x1, float weight) {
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
    // After the clamp b can equal x1, which is already outside the row.
    if (j < x1) row[j] += (b - j) * weight;
}

constexpr int Strip = 32;  // columns that are blurred at once

// Running means of 2r+1 rows, for columns that stand side by side: to(y) gets that of from(y - r) to from(y + r).
template <class From, class To>
void MeanRows(int columns, int r, int y0, int y1, From from, To to) {
    // columns has to be a multiple of Run and at most Strip, as there is one sum for each run.
    Floats sum[Strip / Run] = {};
    const int runs = columns / Run;
    // The sum enters each step below with 2r rows; the step adds the newest, writes the mean and
    // drops the oldest.
    for (int y = y0 - r; y < y0 + r; y++) {
        const Floats* next = (const Floats*)from(y);
        for (int i = 0; i < runs; i++) sum[i] += next[i];
    }
    const float inv = 1.f / (2 * r + 1);
    for (int y = y0; y < y1; y++) {
        const Floats *next = (const Floats*)from(y + r), *last = (const Floats*)from(y - r);
        Floats* mean = (Floats*)to(y);
        for (int i = 0; i < runs; i++) {
            Floats all = sum[i] + next[i];
            mean[i] = all * inv;
            sum[i] = all - last[i];
        }
    }
}

// Two of them, which come close to a tent.
template <class From, class To>
void TentRows(int columns, int r, int y0, int y1, From from, To to) {
    static thread_local std::vector<float> means;
    // The second pass reads r rows beyond each end, so the first one makes those too and asks
    // from() for 2r beyond.
    means.resize(std::max(means.size(), (size_t)columns * (y1 - y0 + 2 * r)));
    auto mean = [&](int y) { return means.data() + (size_t)columns * (y - y0 + r); };
    MeanRows(columns, r, y0 - r, y1 + r, from, mean);
    MeanRows(columns, r, y0, y1, mean, to);
}

// Columns become rows, four by four.
void Turn(const float* in, int inStride, int w, int h, float* out, int outStride) {
    typedef float Four __attribute__((vector_size(16), aligned(4), may_alias));
    typedef int Places __attribute__((vector_size(16)));
    const Places low = {0, 4, 1, 5}, high = {2, 6, 3, 7};
    // Steps of four round h up, so up to three rows past it are read; Mask allocates three spare
    // rows.
    for (int y = 0; y < h; y += 4)
        for (int x = 0; x < w; x += 4) {
            const float* p = in + y * inStride + x;
            Four a = *(const Four*)p, b = *(const Four*)(p + inStride), c = *(const Four*)(p + 2 * inStride),
                 d = *(const Four*)(p + 3 * inStride);
            // Interleaving twice transposes: a0 c0 a1 c1 with b0 d0 b1 d1 gives a0 b0 c0 d0.
            Four ac = __builtin_shuffle(a, c, low), bd = __builtin_shuffle(b, d, low);
            float* q = out + x * outStride + y;
            *(Four*)q = __builtin_shuffle(ac, bd, low);
            *(Four*)(q + outStride) = __builtin_shuffle(ac, bd, high);
            ac = __builtin_shuffle(a, c, high), bd = __builtin_shuffle(b, d, high);
            *(Four*)(q + 2 * outStride) = __builtin_shuffle(ac, bd, low);
            *(Four*)(q + 3 * outStride) = __builtin_shuffle(ac, bd, high);
        }
}

}  // namespace

Mask Blank(Box b) {
    Mask m(b);
    m.Each([](Floats& v, int, int) { v = Floats{}; });
    return m;
}

Mask FillMask(const Path& p, Box limit) {
    constexpr int Sub = 4;
    Mask m = Blank(BoundsOf(p).Cut(limit));
    if (m.IsEmpty()) return m;
    int rows = m.box.H() * Sub, n = (int)p.size();
    static thread_local std::vector<std::vector<Hit>> hits;  // kept, for their memory
    hits.resize(std::max(hits.size(), (size_t)rows));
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
        // Hits left of the box still count for the winding; only AddSpan clips.
        for (int i = 0, wind = 0; i + 1 < (int)h.size(); i++)
            if ((wind += h[i].dir) != 0) AddSpan(row, h[i].x, h[i + 1].x, m.box.x0, m.box.x1, 1.f / Sub);
        // The next call relies on finding these lists empty.
        h.clear();
    }
    return m;
}

Mask StrokeMask(const Brush& s, Box limit) {
    float x0 = 1e9f, y0 = 1e9f, x1 = -1e9f, y1 = -1e9f;
    for (auto& d : s) {
        float m = d.r + 1;
        x0 = std::min(x0, d.p.x - m);
        y0 = std::min(y0, d.p.y - m);
        x1 = std::max(x1, d.p.x + m);
        y1 = std::max(y1, d.p.y + m);
    }
    if (s.size() < 2) return {};
    Mask m =
        Blank(Box{(int)std::floor(x0), (int)std::floor(y0), (int)std::ceil(x1) + 1, (int)std::ceil(y1) + 1}.Cut(limit));
    if (m.IsEmpty()) return m;
    for (size_t i = 0; i + 1 < s.size(); i++) {
        Dot a = s[i], b = s[i + 1];
        V2 d = b.p - a.p;
        // The lower bound keeps two dots at one place from dividing by zero: t becomes 0 and a
        // disc of radius a.r is left.
        float inv = 1 / std::max(DotProduct(d, d), 1e-6f), r = std::max(a.r, b.r) + 1;
        Box k = Box{(int)(std::min(a.p.x, b.p.x) - r), (int)(std::min(a.p.y, b.p.y) - r),
                    (int)(std::max(a.p.x, b.p.x) + r) + 2, (int)(std::max(a.p.y, b.p.y) + r) + 2}
                    .Cut(m.box);
        for (int y = k.y0; y < k.y1; y++) {
            const float qy = y + 0.5f - a.p.y;
            // Only the stretch of the row that the capsule can touch.
            float up = 0, down = 1, rise = 1 / (std::fabs(d.y) > 1e-3f ? d.y : 1e-3f);
            if (std::fabs(d.y) > 1e-3f) {
                // On a line that goes up, rise is negative and up exceeds down, hence the min and
                // max below.
                up = Clamp01((y - r - a.p.y) * rise);
                down = Clamp01((y + 1 + r - a.p.y) * rise);
            }
            float x0 = a.p.x + d.x * up, x1 = a.p.x + d.x * down;
            int from = std::max(k.x0, (int)(std::min(x0, x1) - r) - 1),
                to = std::min(k.x1, (int)(std::max(x0, x1) + r) + 2);
            for (int x = from & -Run; x < to; x += Run) {
                // The nearest point on the segment sets radius and distance. At radius 3, a
                // distance of 2.5 gives 1, 3 gives 0.5 and 3.5 gives 0. Taking the maximum keeps
                // capsules from adding up where they meet.
                Floats qx = Counted(x + 0.5f) - a.p.x, t = Clamp01((qx * d.x + qy * d.y) * inv), ex = qx - d.x * t,
                       ey = qy - d.y * t, inside = a.r + (b.r - a.r) * t + 0.5f - Root(ex * ex + ey * ey);
                m.At(x, y) = Most(m.At(x, y), Least(inside, All(1)));
            }
        }
    }
    return m;
}

Mask Blurred(const Mask& m, float radius, Box limit, int dx, int dy) {
    // Two means of 2r+1 reach 2r pixels together, about the radius: 8 gives r = 4.
    const int r = std::max(1, (int)(radius * 0.5f + 0.5f));
    const Box from{m.box.x0 + dx, m.box.y0 + dy, m.box.x1 + dx, m.box.y1 + dy};
    Mask out(from.Grown(2 * r).Cut(limit));
    if (m.IsEmpty() || out.IsEmpty()) return out;
    const Box& b = out.box;
    Mask wide({b.x0, std::max(from.y0, b.y0 - 2 * r), b.x1, std::min(from.y1, b.y1 + 2 * r)});
    static thread_local std::vector<float> turned, soft;
    turned.resize(std::max(turned.size(), (size_t)m.box.W() * Strip));
    soft.resize(std::max(soft.size(), (size_t)b.W() * Strip));
    const float none[Strip] = {};
    // Along the rows first, which are turned into columns for it.
    for (int y = wide.box.y0; y < wide.box.y1; y += Strip) {
        // In a shorter last strip the leftover columns are blurred too, but only these rows,
        // rounded up to four, are turned back.
        const int rows = std::min(Strip, wide.box.y1 - y);
        Turn(m.Row(y - dy) + m.box.x0, m.box.W(), m.box.W(), rows, turned.data(), Strip);
        TentRows(
            Strip, r, b.x0, b.x1,
            [&](int x) { return x < from.x0 || x >= from.x1 ? none : &turned[(x - from.x0) * Strip]; },
            [&](int x) { return &soft[(x - b.x0) * Strip]; });
        Turn(soft.data(), Strip, rows, b.W(), wide.Row(y) + b.x0, b.W());
    }
    for (int x = b.x0; x < b.x1; x += Strip)
        TentRows(
            std::min(Strip, b.x1 - x), r, b.y0, b.y1,
            [&](int y) { return y < wide.box.y0 || y >= wide.box.y1 ? none : wide.Row(y) + x; },
            [&](int y) { return out.Row(y) + x; });
    return out;
}

Mask Joined(Mask a, Mask b) {
    if (a.IsEmpty()) return b;
    if (b.IsEmpty()) return a;
    Mask all = Blank(a.box.With(b.box));
    for (const Mask* m : {&a, &b}) m->Each([&](Floats v, int x, int y) { all.At(x, y) = Most(all.At(x, y), v); });
    return all;
}

}  // namespace Veltrane::Figures
