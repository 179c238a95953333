// Canvas, colour and threading: all painters work on these few types.
#pragma once
#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdint>
#include <string>
#include <thread>
#include <vector>

#include "../common/Bitmap.h"

namespace Veltrane::Scenery {

// Four floats: red, green, blue, alpha; premultiplied, in sRGB coding (paint mixes as on a tablet).
typedef float Rgba __attribute__((vector_size(16)));

constexpr float kPi = 3.14159265f;

// Plain arithmetic in place of std::floor and std::hypot, which are calls on processors without newer instructions.
inline int floorInt(float v) { return int(v) - (v < int(v)); }
inline float hypotenuse(float x, float y) { return std::sqrt(x * x + y * y); }

inline float clamp01(float v) { return v > 0 ? v < 1 ? v : 1 : 0; }  // 0 also for "not a number"
inline float lerp(float a, float b, float t) { return a + (b - a) * t; }
inline Rgba lerp(Rgba a, Rgba b, float t) { return a + (b - a) * t; }
inline float smooth(float from, float to, float v) {
    float t = clamp01((v - from) / (to - from));
    return t * t * (3 - 2 * t);
}
inline Rgba rgb(uint32_t hex, float alpha = 1) {
    return Rgba{float(hex >> 16 & 255), float(hex >> 8 & 255), float(hex & 255), 255} * (alpha / 255);
}
inline Rgba over(Rgba top, Rgba below) { return top + below * (1 - top[3]); }
inline Rgba scaleRgb(Rgba c, float f) { return c * Rgba{f, f, f, 1}; }
// Adds light without leaving the range: 1 - (1-a)(1-b) on colour only.
inline Rgba screen(Rgba base, Rgba light) {
    Rgba r = base + light - base * light;
    r[3] = base[3];
    return r;
}

// A colour ramp of five tones from deep shadow to glint.
struct Ramp {
    uint32_t tone[5];
    Rgba at(float t) const {
        float f = clamp01(t) * 4;
        int i = std::min(3, int(f));
        return lerp(rgb(tone[i]), rgb(tone[i + 1]), f - i);
    }
};

template <class T>
struct Grid {
    int w = 0, h = 0;
    std::vector<T> px;
    Grid() = default;
    Grid(int w_, int h_, T fill = T{}) : w(w_), h(h_), px(size_t(w_) * h_, fill) {}
    T& at(int x, int y) { return px[size_t(y) * w + x]; }
    const T& at(int x, int y) const { return px[size_t(y) * w + x]; }
    const T& clamped(int x, int y) const { return at(std::clamp(x, 0, w - 1), std::clamp(y, 0, h - 1)); }
    bool has(int x, int y) const { return x >= 0 && y >= 0 && x < w && y < h; }
};
using Image = Grid<Rgba>;
using Field = Grid<float>;  // masks, heights, distances

// How many threads a painter may use; pictures painted side by side set it to 1.
inline thread_local int threadsPerPicture = int(std::thread::hardware_concurrency());

template <class Work>
void parallelFor(int count, int threads, Work work) {
    if (threads <= 1 || count < 2) {
        for (int i = 0; i < count; i++) work(i);
        return;
    }
    std::atomic<int> next{0};
    auto run = [&] {
        threadsPerPicture = 1;
        for (int i; (i = next++) < count;) work(i);
    };
    std::vector<std::jthread> pool;
    for (int t = 0; t < std::min(threads, count); t++) pool.emplace_back(run);
}

// Calls work(x, y) for every pixel, rows shared among threads.
template <class Work>
void eachPixel(int w, int h, Work work) {
    constexpr int band = 16;
    parallelFor((h + band - 1) / band, threadsPerPicture, [&](int b) {
        for (int y = b * band; y < std::min(h, (b + 1) * band); y++)
            for (int x = 0; x < w; x++) work(x, y);
    });
}

template <class T>
T sample(const Grid<T>& g, float x, float y) {
    int ix = floorInt(x), iy = floorInt(y);
    float fx = x - ix, fy = y - iy;
    T top = g.clamped(ix, iy) * (1 - fx) + g.clamped(ix + 1, iy) * fx;
    T low = g.clamped(ix, iy + 1) * (1 - fx) + g.clamped(ix + 1, iy + 1) * fx;
    return top * (1 - fy) + low * fy;
}

template <class T>
Grid<T> boxBlur(const Grid<T>& in, int radius) {
    Grid<T> mid(in.w, in.h), out(in.w, in.h);
    float scale = 1.0f / (2 * radius + 1);
    parallelFor(in.h, threadsPerPicture, [&](int y) {
        T sum{};
        for (int x = -radius; x <= radius; x++) sum += in.clamped(x, y);
        for (int x = 0; x < in.w; x++) {
            mid.at(x, y) = sum * scale;
            sum += in.clamped(x + radius + 1, y) - in.clamped(x - radius, y);
        }
    });
    constexpr int strip = 32;
    parallelFor((in.w + strip - 1) / strip, threadsPerPicture, [&](int s) {
        int x0 = s * strip, x1 = std::min(in.w, x0 + strip);
        std::vector<T> sum(x1 - x0, T{});
        for (int y = -radius; y <= radius; y++)
            for (int x = x0; x < x1; x++) sum[x - x0] += mid.clamped(x, y);
        for (int y = 0; y < in.h; y++)
            for (int x = x0; x < x1; x++) {
                out.at(x, y) = sum[x - x0] * scale;
                sum[x - x0] += mid.clamped(x, y + radius + 1) - mid.clamped(x, y - radius);
            }
    });
    return out;
}

// Three box passes: close to a Gaussian of the given radius at a cost free of the radius.
template <class T>
Grid<T> blur(const Grid<T>& in, float radius) {
    int r = std::max(1, int(std::lround(radius * 0.6f)));
    return boxBlur(boxBlur(boxBlur(in, r), r), r);
}

void blit(Image& canvas, const Image& layer, int x = 0, int y = 0, float opacity = 1);
Image shrink(const Image& in, int factor);
Image resized(const Image& in, int w, int h);
Image cutOut(const Image& in, float x, float y, float cutW, float cutH, int w, int h);  // may reach beyond the picture
Paint::Bitmap finished(const Image& img);  // as files hold it

}  // namespace Veltrane::Scenery
