#include "Canvas.h"

namespace Veltrane::Figures {

void Canvas::Start(int width, int height) {
    for (int y = used.y0; y < used.y1; y++)
        for (int i = 0; i < 4; i++) std::memset(&At(used.x0, y, i), 0, sizeof(float) * used.W());
    for (int y = lit.y0; y < lit.y1; y++)
        for (int i = 0; i < 3; i++) std::memset(&LightAt(lit.x0, y, i), 0, sizeof(float) * lit.W());
    used = lit = {};
    w = width;
    h = height;
    stride = (w + Run - 1) & -Run;
    const size_t n = (size_t)stride * h;
    if (colour.Size() < n * 4) colour = Sheet(n * 4), light = Sheet(n * 3);
}

void Canvas::Flat(const Mask& m, Rgb colour, float alpha) {
    Each(m, [&](Floats k, int x, int y) {
        HideLight(k * alpha, x, y);
        Over(k * alpha, x, y, [&](int channel) { return colour[channel]; });
    });
}

void Canvas::Multiply(const Mask& m, Rgb colour, float alpha) {
    Each(m, [&](Floats k, int x, int y) {
        for (int i = 0; i < 3; i++) At(x, y, i) *= 1 - k * alpha * (1 - colour[i]);
    });
}

void Canvas::Glow(const Mask& m, Rgb colour, float alpha, float solid) {
    Box b = m.box.Cut(Area());
    lit = lit.With(b);
    Where(m, b, [&](Floats k, int x, int y) {
        k *= alpha;
        for (int i = 0; i < 3; i++)
            LightAt(x, y, i) = Least(LightAt(x, y, i) * (1 - k * solid) + colour[i] * k, All(1));
    });
}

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

// The same for a run of pixels, each in one number.
Words Straight(Floats r, Floats g, Floats b, Floats a) {
    const Floats k = a > 1e-4f ? 255 / a : Floats{};
    auto byte = [](Floats v) { return __builtin_convertvector(Least(Most(v + 0.5f, Floats{}), All(255)), Words); };
    return byte(r * k) | byte(g * k) << 8 | byte(b * k) << 16 | byte(a * 255) << 24;
}

// Averages blocks of Sharp x Sharp pixels into one, wherever `used` touches them. Light is as opaque as its brightest
// channel.
template <int Channels, class Row>
Image Averaged(int w, int h, Box used, Row row) {
    static_assert(Sharp == 2);
    Image out(w, h);
    const int x0 = used.x0 / Sharp, x1 = std::min(w, used.x1 / Sharp + 1);
    std::vector<float> means[4];
    for (auto& m : means) m.resize(w + Run);
    std::vector<int32_t> line(w + Run);
    for (int y = used.y0 / Sharp; y < std::min(h, used.y1 / Sharp + 1); y++) {
        for (int c = 0; c < Channels; c++) {
            const float *p = row(y * Sharp, c), *q = row(y * Sharp + 1, c);
            float* mean = means[c].data();
            for (int x = x0; x < x1; x++) mean[x] = (p[2 * x] + p[2 * x + 1] + q[2 * x] + q[2 * x + 1]) * 0.25f;
        }
        auto mean = [&](int channel, int x) { return *(const Floats*)&means[channel][x]; };
        for (int x = x0; x < x1; x += Run) {
            Floats r = mean(0, x), g = mean(1, x), b = mean(2, x), a = Channels == 4 ? mean(3, x) : Most(Most(r, g), b);
            *(Words*)&line[x] = Straight(r, g, b, a);
        }
        std::memcpy(out.At(x0, y), &line[x0], (x1 - x0) * sizeof line[0]);
    }
    return out;
}

}  // namespace

Shot Reduced(const Canvas& c) {
    const int w = c.w / Sharp, h = c.h / Sharp;
    return {Averaged<4>(w, h, c.used, [&](int y, int channel) { return (const float*)&c.At(0, y, channel); }),
            Averaged<3>(w, h, c.lit, [&](int y, int channel) { return (const float*)&c.LightAt(0, y, channel); })};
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
    for (int y = 0; y < i.h; y++) {
        auto counts = [&](int x) { return i.At(x, y)[3] >= least; };
        int x0 = 0, x1 = i.w;
        while (x0 < i.w && !counts(x0)) x0++;
        if (x0 == i.w) continue;
        while (x1 > b.x1 && !counts(x1 - 1)) x1--;
        b = {std::min(b.x0, x0), std::min(b.y0, y), std::max(b.x1, x1), y + 1};
    }
    return b.x1 ? b : Box{};
}

void Place(Image& to, const Image& from, int x, int y) {
    for (int j = 0; j < from.h; j++) std::copy_n(from.At(0, j), from.w * 4, to.At(x, y + j));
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
            Rgb sum;
            float all = 0;
            for (int k = 0; k < 4; k++) {
                const uint8_t* p = i.At(2 * x + (k & 1), 2 * y + (k >> 1));
                float a = p[3] / 1020.f;
                sum = sum + Rgb{p[0] / 255.f * a, p[1] / 255.f * a, p[2] / 255.f * a};
                all += a;
            }
            PutStraight(out.At(x, y), sum, all);
        }
    return out;
}

}  // namespace Veltrane::Figures
