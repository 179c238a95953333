// Canvas, colour and threading: all painters work on these few types.
#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <string>
#include <vector>

#include "../common/Bitmap.h"
#include "../common/Maths.h"
#include "../common/Team.h"

namespace Veltrane::Scenery {

// Four floats: red, green, blue, alpha; premultiplied, in sRGB coding (paint mixes as on a tablet).
typedef float Rgba __attribute__((vector_size(16)));

// Plain arithmetic in place of std::floor and std::hypot, which are calls on processors without newer instructions.
inline int FloorInt(float v) {
    return int(v) - (v < int(v));
}
inline float Hypotenuse(float x, float y) {
    return std::sqrt(x * x + y * y);
}

inline float Lerp(float a, float b, float t) {
    return a + (b - a) * t;
}
inline Rgba Lerp(Rgba a, Rgba b, float t) {
    return a + (b - a) * t;
}
inline Rgba Rgb(uint32_t hex, float alpha = 1) {
    return Rgba{float(hex >> 16 & 255), float(hex >> 8 & 255), float(hex & 255), 255} * (alpha / 255);
}
inline Rgba Over(Rgba top, Rgba below) {
    return top + below * (1 - top[3]);
}
inline Rgba ScaleRgb(Rgba c, float f) {
    return c * Rgba{f, f, f, 1};
}
// Adds light without leaving the range: 1 - (1-a)(1-b) on colour only.
inline Rgba Screen(Rgba base, Rgba light) {
    Rgba r = base + light - base * light;
    r[3] = base[3];
    return r;
}

// A colour ramp of five tones from deep shadow to glint.
struct Ramp {
    uint32_t tone[5];
    Rgba At(float t) const {
        float f = Clamp01(t) * 4;
        int i = std::min(3, int(f));
        return Lerp(Rgb(tone[i]), Rgb(tone[i + 1]), f - i);
    }
};

template <class T>
struct Grid {
    int w = 0, h = 0;
    std::vector<T> px;
    Grid() = default;
    Grid(int w_, int h_, T fill = T{}) : w(w_), h(h_), px(size_t(w_) * h_, fill) {}
    T& At(int x, int y) { return px[size_t(y) * w + x]; }
    const T& At(int x, int y) const { return px[size_t(y) * w + x]; }
    const T& Clamped(int x, int y) const { return At(std::clamp(x, 0, w - 1), std::clamp(y, 0, h - 1)); }
    bool Has(int x, int y) const { return x >= 0 && y >= 0 && x < w && y < h; }
};
using Image = Grid<Rgba>;
using Field = Grid<float>;  // masks, heights, distances

// Calls work(x, y) for every pixel, rows shared among threads.
template <class Work>
void EachPixel(int w, int h, Work work) {
    constexpr int band = 16;
    ParallelFor((h + band - 1) / band, threadsPerPicture, [&](int b) {
        for (int y = b * band; y < std::min(h, (b + 1) * band); y++)
            for (int x = 0; x < w; x++) work(x, y);
    });
}

template <class T>
T Sample(const Grid<T>& g, float x, float y) {
    int ix = FloorInt(x), iy = FloorInt(y);
    float fx = x - ix, fy = y - iy;
    const int left = std::clamp(ix, 0, g.w - 1), right = std::clamp(ix + 1, 0, g.w - 1);
    const T *top = &g.At(0, std::clamp(iy, 0, g.h - 1)), *low = &g.At(0, std::clamp(iy + 1, 0, g.h - 1));
    return (top[left] * (1 - fx) + top[right] * fx) * (1 - fy) + (low[left] * (1 - fx) + low[right] * fx) * fy;
}

// Lets the mean of 2 * radius + 1 places run along every line, `passes` times; the ends go on beyond the picture.
// Neighbouring lines are worked on side by side; at(line, i) is a place's own value.
template <class T, class At>
void BlurLines(int lines, int length, int radius, int passes, At at) {
    constexpr int abreast = 64 / sizeof(T);
    using Places = std::array<T, abreast>;
    ParallelFor((lines + abreast - 1) / abreast, threadsPerPicture, [&](int bundle) {
        const int first = bundle * abreast, count = std::min(abreast, lines - first);
        std::vector<Places> before(length), after(length);
        for (int i = 0; i < length; i++)
            for (int k = 0; k < count; k++) after[i][k] = at(first + k, i);
        for (int pass = 0; pass < passes; pass++) {
            std::swap(before, after);
            Places sum{};
            for (int i = -radius; i <= radius; i++)
                for (int k = 0; k < abreast; k++) sum[k] += before[std::clamp(i, 0, length - 1)][k];
            for (int i = 0; i < length; i++) {
                const Places &next = before[std::min(i + radius + 1, length - 1)],
                             &last = before[std::max(i - radius, 0)];
                for (int k = 0; k < abreast; k++) {
                    after[i][k] = sum[k] * (1.0f / (2 * radius + 1));
                    sum[k] += next[k] - last[k];
                }
            }
        }
        for (int i = 0; i < length; i++)
            for (int k = 0; k < count; k++) at(first + k, i) = after[i][k];
    });
}

template <class T>
Grid<T> BoxBlur(Grid<T> g, int radius, int passes = 1) {
    BlurLines<T>(g.h, g.w, radius, passes, [&](int y, int x) -> T& { return g.At(x, y); });
    BlurLines<T>(g.w, g.h, radius, passes, [&](int x, int y) -> T& { return g.At(x, y); });
    return g;
}

// Three box passes: close to a Gaussian of the given radius at a cost free of the radius.
template <class T>
Grid<T> Blur(Grid<T> g, float radius) {
    return BoxBlur(std::move(g), std::max(1, int(std::lround(radius * 0.6f))), 3);
}

void Blit(Image& canvas, const Image& layer, int x = 0, int y = 0, float opacity = 1);
Image Shrink(const Image& in, int factor);
Image Resized(const Image& in, int w, int h);
Image CutOut(const Image& in, float x, float y, float cutW, float cutH, int w, int h);  // may reach beyond the picture
Paint::Bitmap Finished(const Image& img);                                               // as files hold it
Image Unfinished(const Paint::Bitmap& bitmap);

}  // namespace Veltrane::Scenery
