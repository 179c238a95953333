/*
 * Lays pictures over one another, scales them and converts them from and to 8-bit bitmaps. The
 * work in between is done on premultiplied floats, so clear pixels do not tint an average. Resized
 * is a CutOut of the whole picture, and CutOut blends first rows, then columns, by the shares from
 * BlendsAlong.
 */
#include "Canvas.h"

namespace Veltrane::Scenery {

void Blit(Image& canvas, const Image& layer, int x0, int y0, float opacity) {
    // The bounds cover just the overlap: with x0 = -10 the columns start at 10 of the layer.
    for (int y = std::max(0, -y0); y < std::min(layer.h, canvas.h - y0); y++)
        for (int x = std::max(0, -x0); x < std::min(layer.w, canvas.w - x0); x++) {
            Rgba& below = canvas.At(x + x0, y + y0);
            below = Over(layer.At(x, y) * opacity, below);
        }
}

Image Shrink(const Image& in, int factor) {
    // Pixels left over at the right and bottom are dropped: a width of 101 halved gives 50.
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

// The source places that one target place is made of, and their shares.
struct Blend {
    int first = 0;
    std::vector<float> shares;
};

std::vector<Blend> BlendsAlong(int from, int to, float start, float length) {
    // When shrinking, the reach grows to the whole step, so no source pixel is skipped; when
    // enlarging it stays at one pixel and blends two neighbours.
    float step = length / to, reach = std::max(step, 1.0f);
    std::vector<Blend> blends(to);
    for (int i = 0; i < to; i++) {
        float middle = start + (i + 0.5f) * step, lo = middle - reach / 2, hi = middle + reach / 2;
        blends[i].first = std::clamp(FloorInt(lo), 0, from);
        // What lies beyond the picture adds no share, so the sum falls below 1 and the result
        // turns clear there.
        for (int k = blends[i].first; k < std::min(hi, float(from)); k++)
            blends[i].shares.push_back((std::min(hi, k + 1.0f) - std::max(lo, float(k))) / reach);
    }
    return blends;
}

}  // namespace

Image Resized(const Image& in, int w, int h) {
    return CutOut(in, 0, 0, float(in.w), float(in.h), w, h);
}

Image CutOut(const Image& in, float x, float y, float cutW, float cutH, int w, int h) {
    const std::vector<Blend> columns = BlendsAlong(in.w, w, x, cutW), rows = BlendsAlong(in.h, h, y, cutH);
    Image out(w, h);
    for (int i = 0; i < h; i++) {
        std::vector<Rgba> row(in.w);
        for (size_t k = 0; k < rows[i].shares.size(); k++) {
            const Rgba* source = &in.At(0, rows[i].first + int(k));
            for (int j = 0; j < in.w; j++) row[j] += source[j] * rows[i].shares[k];
        }
        for (int j = 0; j < w; j++)
            for (size_t k = 0; k < columns[j].shares.size(); k++)
                out.At(j, i) += row[columns[j].first + k] * columns[j].shares[k];
    }
    return out;
}

Paint::Bitmap Finished(const Image& img) {
    Paint::Bitmap out(img.w, img.h);
    for (size_t i = 0; i < img.px.size(); i++) {
        Rgba c = img.px[i];
        // A clear pixel becomes black instead of dividing by zero. Red 0.25 at alpha 0.5 is stored
        // as 128.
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
