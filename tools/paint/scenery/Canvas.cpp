#include "Canvas.h"

namespace Veltrane::Scenery {

void Blit(Image& canvas, const Image& layer, int x0, int y0, float opacity) {
    for (int y = std::max(0, -y0); y < std::min(layer.h, canvas.h - y0); y++)
        for (int x = std::max(0, -x0); x < std::min(layer.w, canvas.w - x0); x++) {
            Rgba& below = canvas.At(x + x0, y + y0);
            below = Over(layer.At(x, y) * opacity, below);
        }
}

Image Shrink(const Image& in, int factor) {
    Image out(in.w / factor, in.h / factor);
    float scale = 1.0f / (factor * factor);
    for (int y = 0; y < out.h; y++)
        for (int x = 0; x < out.w; x++) {
            Rgba sum{};
            for (int j = 0; j < factor; j++)
                for (int i = 0; i < factor; i++) sum += in.At(x * factor + i, y * factor + j);
            out.At(x, y) = sum * scale;
        }
    return out;
}

namespace {

// Shares every source pixel among the target pixels that it covers, along one axis.
template <class At>
void ResampleLine(int from, int to, float start, float length, At at) {
    float step = length / to, reach = std::max(step, 1.0f);
    for (int i = 0; i < to; i++) {
        float middle = start + (i + 0.5f) * step, lo = middle - reach / 2, hi = middle + reach / 2, total = 0;
        Rgba sum{};
        for (int k = FloorInt(lo); k < hi; k++) {
            float share = std::min(hi, k + 1.0f) - std::max(lo, float(k));
            if (share <= 0) continue;
            total += share;
            if (k >= 0 && k < from) sum += at(k) * share;
        }
        at(i, sum / total);
    }
}

struct Line {  // reads one row or column, writes another
    const Rgba* in;
    Rgba* out;
    size_t inStep, outStep;
    Rgba operator()(int i) const { return in[i * inStep]; }
    void operator()(int i, Rgba c) const { out[i * outStep] = c; }
};

}  // namespace

Image Resized(const Image& in, int w, int h) {
    return CutOut(in, 0, 0, float(in.w), float(in.h), w, h);
}

Image CutOut(const Image& in, float x, float y, float cutW, float cutH, int w, int h) {
    Image rows(w, in.h), out(w, h);
    for (int i = 0; i < in.h; i++) ResampleLine(in.w, w, x, cutW, Line{&in.At(0, i), &rows.At(0, i), 1, 1});
    for (int i = 0; i < w; i++)
        ResampleLine(in.h, h, y, cutH, Line{&rows.At(i, 0), &out.At(i, 0), size_t(w), size_t(w)});
    return out;
}

Paint::Bitmap Finished(const Image& img) {
    Paint::Bitmap out(img.w, img.h);
    for (size_t i = 0; i < img.px.size(); i++) {
        Rgba c = img.px[i];
        float alpha = Clamp01(c[3]), unmultiply = alpha > 0 ? 255 / alpha : 0;
        for (int k = 0; k < 3; k++) out.rgba[i * 4 + k] = uint8_t(std::clamp(c[k] * unmultiply + 0.5f, 0.0f, 255.0f));
        out.rgba[i * 4 + 3] = uint8_t(alpha * 255 + 0.5f);
    }
    return out;
}

Image Unfinished(const Paint::Bitmap& bitmap) {
    Image out(bitmap.w, bitmap.h);
    for (size_t i = 0; i < out.px.size(); i++) {
        const uint8_t* c = &bitmap.rgba[i * 4];
        out.px[i] = Rgba{float(c[0]), float(c[1]), float(c[2]), 255} * (c[3] / (255.0f * 255));
    }
    return out;
}

}  // namespace Veltrane::Scenery
