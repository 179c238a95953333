// The sheet of paper: one layer of premultiplied colour and one of light that the game adds on top; a clip stack.
#pragma once
#include <cstdlib>
#include <memory>
#include <new>

#include "../common/Bitmap.h"
#include "Colour.h"
#include "Raster.h"

namespace Veltrane::Figures {

// Memory that starts as zero and costs nothing until it is touched.
class Sheet {
public:
    explicit Sheet(size_t n = 0) : _n(n), _p((float*)std::calloc(n, sizeof(float)), std::free) {
        if (n && !_p) throw std::bad_alloc();
    }
    float* Data() const { return _p.get(); }
    size_t Size() const { return _n; }

private:
    size_t _n;
    std::unique_ptr<float, void (*)(void*)> _p;
};

struct Canvas {
    int w = 0, h = 0, stride = 0;  // a row has so many floats
    Sheet colour, light;
    const Mask* clip = nullptr;
    Box used, lit;  // everything painted so far lies in here

    // A new picture, in the same memory if it is large enough.
    void Start(int width, int height);
    // Each channel has rows of its own: red, green, blue and, in the layer of colour, alpha.
    Floats& At(int x, int y, int channel) const {
        return *(Floats*)(colour.Data() + ((size_t)y * 4 + channel) * stride + x);
    }
    Floats& LightAt(int x, int y, int channel) const {
        return *(Floats*)(light.Data() + ((size_t)y * 3 + channel) * stride + x);
    }
    Box Area() const { return clip ? clip->box.Cut({0, 0, stride, h}) : Box{0, 0, stride, h}; }

    // Calls f(coverage, x, y) for every run of pixels in the box that the mask (and the clip) touch.
    template <class F>
    void Where(const Mask& m, Box b, F f) const {
        for (int y = b.y0; y < b.y1; y++)
            for (int x = b.x0; x < b.x1; x += Run) {
                Floats k = m.At(x, y);
                if (IsZero(k)) continue;
                if (clip) k *= clip->At(x, y);
                f(k > 0.002f ? Least(k, All(1)) : Floats{}, x, y);
            }
    }
    template <class F>
    void Each(const Mask& m, F f) {
        Box b = m.box.Cut(Area());
        used = used.With(b);
        Where(m, b, f);
    }
    // Lays colour(channel) over a run of pixels.
    template <class Colour>
    void Over(Floats k, int x, int y, Colour colour) {
        for (int i = 0; i < 3; i++) At(x, y, i) = At(x, y, i) * (1 - k) + colour(i) * k;
        At(x, y, 3) = At(x, y, 3) * (1 - k) + k;
    }
    // What is painted covers the light behind it.
    void HideLight(Floats k, int x, int y) {
        if (x < lit.x0 || x >= lit.x1 || y < lit.y0 || y >= lit.y1) return;
        for (int i = 0; i < 3; i++) LightAt(x, y, i) *= 1 - k;
    }
    void Flat(const Mask& m, Rgb colour, float alpha = 1);
    void Multiply(const Mask& m, Rgb colour, float alpha);
    // Goes to the light layer; `solid` says how much it replaces the light below.
    void Glow(const Mask& m, Rgb colour, float alpha, float solid = 0.5f);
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
constexpr int Sharp = 2;                                 // the canvas is larger than the picture by this factor
Shot Reduced(const Canvas& c);                           // to the size of the picture
Image Merged(const Shot& s);                             // both layers as one ordinary picture
Box BoundsOf(const Image& i, int least);                 // of the pixels with at least this alpha
void Place(Image& to, const Image& from, int x, int y);  // instead of what is there
Image Crop(const Image& i, Box b);
Image Mirrored(Image i);
Image Halved(const Image& i);

}  // namespace Veltrane::Figures
