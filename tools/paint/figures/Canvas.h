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
inline Px operator+(Px a, Px b) { return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a}; }

// Memory that starts as zero and costs nothing until it is touched.
template <class T>
class Sheet {
 public:
  explicit Sheet(size_t n) : n(n), p((T*)std::calloc(n, sizeof(T)), std::free) {
    if (n && !p) throw std::bad_alloc();
  }
  T* data() const { return p.get(); }
  size_t size() const { return n; }

 private:
  size_t n;
  std::unique_ptr<T, void (*)(void*)> p;
};

struct Canvas {
  int w, h;
  Sheet<Px> px;
  Sheet<Rgb> light;
  const Mask* clip = nullptr;
  Box used, lit;  // everything painted so far lies in here

  Canvas(int w, int h) : w(w), h(h), px((size_t)w * h), light((size_t)w * h) {}
  Px* row(int y) { return px.data() + (size_t)y * w; }
  const Px* row(int y) const { return px.data() + (size_t)y * w; }
  Rgb* lightRow(int y) { return light.data() + (size_t)y * w; }
  const Rgb* lightRow(int y) const { return light.data() + (size_t)y * w; }
  void clear() {
    for (int y = used.y0; y < used.y1; y++) std::memset((void*)(row(y) + used.x0), 0, sizeof(Px) * used.w());
    for (int y = lit.y0; y < lit.y1; y++) std::memset((void*)(lightRow(y) + lit.x0), 0, sizeof(Rgb) * lit.w());
    used = lit = {};
  }
  Box box() const { return clip ? clip->box.cut({0, 0, w, h}) : Box{0, 0, w, h}; }

  // Calls f(coverage, x, y) where the mask (and the clip) cover the box.
  template <class F>
  void where(const Mask& m, Box b, F f) const {
    for (int y = b.y0; y < b.y1; y++) {
      const float *cover = m.row(y), *inside = clip ? clip->row(y) : nullptr;
      for (int x = b.x0; x < b.x1; x++) {
        float c = inside ? cover[x] * inside[x] : cover[x];
        if (c > 0.002f) f(std::min(c, 1.f), x, y);
      }
    }
  }
  template <class F>
  void each(const Mask& m, F f) {
    Box b = m.box.cut(box());
    used = used.with(b);
    where(m, b, [&](float k, int x, int y) { f(row(y)[x], k, x, y); });
  }
  // What is painted covers the light behind it.
  void hideLight(const Mask& m, float alpha) {
    where(m, m.box.cut(box()).cut(lit), [&](float k, int x, int y) { lightRow(y)[x] = lightRow(y)[x] * (1 - k * alpha); });
  }
  void flat(const Mask& m, Rgb c, float alpha = 1) {
    hideLight(m, alpha);
    each(m, [&](Px& p, float k, int, int) { over(p, c, k * alpha); });
  }
  void multiply(const Mask& m, Rgb c, float alpha) {
    each(m, [&](Px& p, float k, int, int) {
      k *= alpha;
      p.r *= 1 - k * (1 - c.r);
      p.g *= 1 - k * (1 - c.g);
      p.b *= 1 - k * (1 - c.b);
    });
  }
  // Goes to the light layer; `solid` says how much it replaces the light below.
  void glow(const Mask& m, Rgb c, float alpha, float solid = 0.5f) {
    Box b = m.box.cut(box());
    lit = lit.with(b);
    where(m, b, [&](float k, int x, int y) {
      Rgb& p = lightRow(y)[x];
      k *= alpha;
      p = p * (1 - k * solid) + c * k;
      p = {std::min(1.f, p.r), std::min(1.f, p.g), std::min(1.f, p.b)};
    });
  }
  static void over(Px& p, Rgb c, float k) {
    float n = 1 - k;
    p.r = p.r * n + c.r * k;
    p.g = p.g * n + c.g * k;
    p.b = p.b * n + c.b * k;
    p.a = p.a * n + k;
  }
};

// Paints only inside `m` for as long as it lives.
class Inside {
  Canvas& c;
  const Mask* before;
 public:
  Inside(Canvas& c, const Mask& m) : c(c), before(c.clip) { c.clip = &m; }
  ~Inside() { c.clip = before; }
};

using Image = Paint::Bitmap;

// One frame: the body, and the light to be added over it.
struct Shot {
  Image body, light;
};
Shot reduced(const Canvas& c, int factor);                   // averages factor x factor pixels into one
Image merged(const Shot& s);                                 // both layers as one ordinary picture
Box boundsOf(const Image& i, int least = 3);                 // of the pixels with at least this alpha
void place(Image& to, const Image& from, int x, int y);      // lays `from` over `to`
void addLight(Image& to, const Image& light, int x, int y);  // adds it, as the game does
Image crop(const Image& i, Box b);
Image mirrored(Image i);
Image halved(const Image& i);

}  // namespace Veltrane::Figures
