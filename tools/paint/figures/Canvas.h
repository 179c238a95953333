// The sheet of paper: one layer of premultiplied colour and one of light that the game adds on top; a clip stack.
#pragma once
#include <cstdlib>
#include <cstring>
#include <memory>
#include <new>
#include <string>
#include "../common/Bitmap.h"
#include "Colour.h"
#include "Raster.h"

namespace Veltrane::Figures {

struct Px {
    float r = 0, g = 0, b = 0, a = 0;
};
inline Px operator+(Px a, Px b) {
    return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a};
}

// Memory that starts as zero and costs nothing until it is touched.
template <class T>
class Sheet {
public:
    explicit Sheet(size_t n) : _n(n), _p((T*)std::calloc(n, sizeof(T)), std::free) {
        if (n && !_p) throw std::bad_alloc();
    }
    T* Data() const { return _p.get(); }
    size_t Size() const { return _n; }

private:
    size_t _n;
    std::unique_ptr<T, void (*)(void*)> _p;
};

struct Canvas {
    int w, h;
    Sheet<Px> px;
    Sheet<Rgb> light;
    const Mask* clip = nullptr;
    Box used, lit;  // everything painted so far lies in here

    Canvas(int w, int h) : w(w), h(h), px((size_t)w * h), light((size_t)w * h) {}
    Px* Row(int y) { return px.Data() + (size_t)y * w; }
    const Px* Row(int y) const { return px.Data() + (size_t)y * w; }
    Rgb* LightRow(int y) { return light.Data() + (size_t)y * w; }
    const Rgb* LightRow(int y) const { return light.Data() + (size_t)y * w; }
    void Clear() {
        for (int y = used.y0; y < used.y1; y++) std::memset((void*)(Row(y) + used.x0), 0, sizeof(Px) * used.W());
        for (int y = lit.y0; y < lit.y1; y++) std::memset((void*)(LightRow(y) + lit.x0), 0, sizeof(Rgb) * lit.W());
        used = lit = {};
    }
    Box Area() const { return clip ? clip->box.Cut({0, 0, w, h}) : Box{0, 0, w, h}; }

    // Calls f(coverage, x, y) where the mask (and the clip) cover the box.
    template <class F>
    void Where(const Mask& m, Box b, F f) const {
        for (int y = b.y0; y < b.y1; y++) {
            const float *cover = m.Row(y), *inside = clip ? clip->Row(y) : nullptr;
            for (int x = b.x0; x < b.x1; x++) {
                float c = inside ? cover[x] * inside[x] : cover[x];
                if (c > 0.002f) f(std::min(c, 1.f), x, y);
            }
        }
    }
    template <class F>
    void Each(const Mask& m, F f) {
        Box b = m.box.Cut(Area());
        used = used.With(b);
        Where(m, b, [&](float k, int x, int y) { f(Row(y)[x], k, x, y); });
    }
    // What is painted covers the light behind it.
    void HideLight(const Mask& m, float alpha) {
        Where(m, m.box.Cut(Area()).Cut(lit),
              [&](float k, int x, int y) { LightRow(y)[x] = LightRow(y)[x] * (1 - k * alpha); });
    }
    void Flat(const Mask& m, Rgb c, float alpha = 1) {
        HideLight(m, alpha);
        Each(m, [&](Px& p, float k, int, int) { Over(p, c, k * alpha); });
    }
    void Multiply(const Mask& m, Rgb c, float alpha) {
        Each(m, [&](Px& p, float k, int, int) {
            k *= alpha;
            p.r *= 1 - k * (1 - c.r);
            p.g *= 1 - k * (1 - c.g);
            p.b *= 1 - k * (1 - c.b);
        });
    }
    // Goes to the light layer; `solid` says how much it replaces the light below.
    void Glow(const Mask& m, Rgb c, float alpha, float solid = 0.5f) {
        Box b = m.box.Cut(Area());
        lit = lit.With(b);
        Where(m, b, [&](float k, int x, int y) {
            Rgb& p = LightRow(y)[x];
            k *= alpha;
            p = p * (1 - k * solid) + c * k;
            p = {std::min(1.f, p.r), std::min(1.f, p.g), std::min(1.f, p.b)};
        });
    }
    static void Over(Px& p, Rgb c, float k) {
        float n = 1 - k;
        p.r = p.r * n + c.r * k;
        p.g = p.g * n + c.g * k;
        p.b = p.b * n + c.b * k;
        p.a = p.a * n + k;
    }
};

// Paints only inside `m` for as long as it lives.
class Inside {
    Canvas& _c;
    const Mask* _before;

public:
    Inside(Canvas& c, const Mask& m) : _c(c), _before(c.clip) { c.clip = &m; }
    ~Inside() { _c.clip = _before; }
};

using Image = Paint::Bitmap;

// One frame: the body, and the light to be added over it.
struct Shot {
    Image body, light;
};
Shot Reduced(const Canvas& c, int factor);                   // averages factor x factor pixels into one
Image Merged(const Shot& s);                                 // both layers as one ordinary picture
Box BoundsOf(const Image& i, int least = 3);                 // of the pixels with at least this alpha
void Place(Image& to, const Image& from, int x, int y);      // lays `from` over `to`
void AddLight(Image& to, const Image& light, int x, int y);  // adds it, as the game does
Image Crop(const Image& i, Box b);
Image Mirrored(Image i);
Image Halved(const Image& i);

}  // namespace Veltrane::Figures
