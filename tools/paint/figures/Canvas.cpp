#include "Canvas.h"

namespace Veltrane::Figures {

namespace {

uint8_t Byte(float v) {
    return (uint8_t)std::clamp(v + 0.5f, 0.f, 255.f);
}

void PutStraight(uint8_t* o, Rgb premultiplied, float a) {
    float k = a > 1e-4f ? 255 / a : 0;
    o[0] = Byte(premultiplied.r * k);
    o[1] = Byte(premultiplied.g * k);
    o[2] = Byte(premultiplied.b * k);
    o[3] = Byte(a * 255);
}

float Brightest(Rgb c) {
    return std::max({c.r, c.g, c.b});
}

// Calls f(x, y, sum over the block) for every block of factor x factor pixels that `b` touches.
template <class T, class Row, class Put>
void EachBlock(Box b, int factor, int w, int h, Row row, Put put) {
    for (int y = b.y0 / factor; y < std::min(h, b.y1 / factor + 1); y++)
        for (int x = b.x0 / factor; x < std::min(w, b.x1 / factor + 1); x++) {
            T s{};
            for (int j = 0; j < factor; j++)
                for (int i = 0; i < factor; i++) s = s + row(y * factor + j)[x * factor + i];
            put(x, y, s);
        }
}

}  // namespace

Shot Reduced(const Canvas& c, int factor) {
    int w = c.w / factor, h = c.h / factor;
    Shot out{Image(w, h), Image(w, h)};
    float inv = 1.f / (factor * factor);
    EachBlock<Px>(
        c.used, factor, w, h, [&](int y) { return c.Row(y); },
        [&](int x, int y, Px s) {
            PutStraight(out.body.At(x, y), Rgb{s.r, s.g, s.b} * inv, s.a * inv);
        });
    EachBlock<Rgb>(
        c.lit, factor, w, h, [&](int y) { return c.LightRow(y); },
        [&](int x, int y, Rgb s) { PutStraight(out.light.At(x, y), s * inv, Brightest(s * inv)); });
    return out;
}

Image Merged(const Shot& s) {
    Image out = s.body;
    for (size_t i = 0; i < out.rgba.size(); i += 4) {
        const uint8_t* l = &s.light.rgba[i];
        if (!l[3]) continue;
        uint8_t* o = &out.rgba[i];
        float a = o[3] / 255.f, k = l[3] / 255.f, all = a + (1 - a) * k;
        auto sum = [&](int c) { return std::min(all, o[c] / 255.f * a + l[c] / 255.f * k); };
        PutStraight(o, {sum(0), sum(1), sum(2)}, all);
    }
    return out;
}

Box BoundsOf(const Image& i, int least) {
    Box b{i.w, i.h, 0, 0};
    for (int y = 0; y < i.h; y++)
        for (int x = 0; x < i.w; x++)
            if (i.At(x, y)[3] >= least)
                b = {std::min(b.x0, x), std::min(b.y0, y), std::max(b.x1, x + 1), std::max(b.y1, y + 1)};
    return b.x1 ? b : Box{};
}

void Place(Image& to, const Image& from, int x, int y) {
    for (int j = std::max(0, -y); j < std::min(from.h, to.h - y); j++)
        for (int i = std::max(0, -x); i < std::min(from.w, to.w - x); i++) {
            const uint8_t* s = from.At(i, j);
            uint8_t* d = to.At(x + i, y + j);
            float sa = s[3] / 255.f, da = d[3] / 255.f * (1 - sa), a = sa + da;
            if (s[3] == 0) continue;
            for (int k = 0; k < 3; k++) d[k] = (uint8_t)((s[k] * sa + d[k] * da) / a + 0.5f);
            d[3] = (uint8_t)(a * 255 + 0.5f);
        }
}

void AddLight(Image& to, const Image& light, int x, int y) {
    for (int j = std::max(0, -y); j < std::min(light.h, to.h - y); j++)
        for (int i = std::max(0, -x); i < std::min(light.w, to.w - x); i++) {
            const uint8_t* s = light.At(i, j);
            for (int k = 0; k < 3; k++) to.At(x + i, y + j)[k] = Byte(to.At(x + i, y + j)[k] + s[k] * (s[3] / 255.f));
        }
}

Image Crop(const Image& i, Box b) {
    Image out(b.W(), b.H());
    for (int y = 0; y < out.h; y++) std::copy(i.At(b.x0, b.y0 + y), i.At(b.x0, b.y0 + y) + out.w * 4, out.At(0, y));
    return out;
}

Image Mirrored(Image i) {
    for (int y = 0; y < i.h; y++)
        for (int x = 0; x < i.w / 2; x++) std::swap_ranges(i.At(x, y), i.At(x, y) + 4, i.At(i.w - 1 - x, y));
    return i;
}

Image Halved(const Image& i) {
    Image out(i.w / 2, i.h / 2);
    for (int y = 0; y < out.h; y++)
        for (int x = 0; x < out.w; x++) {
            Px s;
            for (int k = 0; k < 4; k++) {
                const uint8_t* p = i.At(2 * x + (k & 1), 2 * y + (k >> 1));
                float a = p[3] / 1020.f;
                s = s + Px{p[0] / 255.f * a, p[1] / 255.f * a, p[2] / 255.f * a, a};
            }
            PutStraight(out.At(x, y), {s.r, s.g, s.b}, s.a);
        }
    return out;
}

}  // namespace Veltrane::Figures
