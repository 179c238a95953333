// Canvas, colour and threading: all painters work on these few types.
#pragma once
#include <algorithm>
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
    T top = g.Clamped(ix, iy) * (1 - fx) + g.Clamped(ix + 1, iy) * fx;
    T low = g.Clamped(ix, iy + 1) * (1 - fx) + g.Clamped(ix + 1, iy + 1) * fx;
    return top * (1 - fy) + low * fy;
}

template <class T>
Grid<T> BoxBlur(const Grid<T>& in, int radius) {
    Grid<T> mid(in.w, in.h), out(in.w, in.h);
    float scale = 1.0f / (2 * radius + 1);
    ParallelFor(in.h, threadsPerPicture, [&](int y) {
        T sum{};
        for (int x = -radius; x <= radius; x++) sum += in.Clamped(x, y);
        for (int x = 0; x < in.w; x++) {
            mid.At(x, y) = sum * scale;
            sum += in.Clamped(x + radius + 1, y) - in.Clamped(x - radius, y);
        }
    });
    constexpr int strip = 32;
    ParallelFor((in.w + strip - 1) / strip, threadsPerPicture, [&](int s) {
        int x0 = s * strip, x1 = std::min(in.w, x0 + strip);
        std::vector<T> sum(x1 - x0, T{});
        for (int y = -radius; y <= radius; y++)
            for (int x = x0; x < x1; x++) sum[x - x0] += mid.Clamped(x, y);
        for (int y = 0; y < in.h; y++)
            for (int x = x0; x < x1; x++) {
                out.At(x, y) = sum[x - x0] * scale;
                sum[x - x0] += mid.Clamped(x, y + radius + 1) - mid.Clamped(x, y - radius);
            }
    });
    return out;
}

// Three box passes: close to a Gaussian of the given radius at a cost free of the radius.
template <class T>
Grid<T> Blur(const Grid<T>& in, float radius) {
    int r = std::max(1, int(std::lround(radius * 0.6f)));
    return BoxBlur(BoxBlur(BoxBlur(in, r), r), r);
}

void Blit(Image& canvas, const Image& layer, int x = 0, int y = 0, float opacity = 1);
Image Shrink(const Image& in, int factor);
Image Resized(const Image& in, int w, int h);
Image CutOut(const Image& in, float x, float y, float cutW, float cutH, int w, int h);  // may reach beyond the picture
Paint::Bitmap Finished(const Image& img);                                               // as files hold it
Image Unfinished(const Paint::Bitmap& bitmap);

}  // namespace Veltrane::Scenery
