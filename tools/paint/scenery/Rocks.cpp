#include "Rocks.h"

#include "Noise.h"

namespace Veltrane::Scenery {

namespace {

// Half width of a peak at a distance below its tip.
float HalfWidth(const Peak& p, float below) {
    return p.width * std::pow(Clamp01(below / (p.width * p.tall)), p.steep) * 1.1f;
}

float Chisel(float x, float y, const RockStyle& s) {
    float wx = x / s.grain, wy = y / (s.grain * s.stretch);
    float bend = Fbm(wx * 0.7f, wy * 0.7f, 2, s.seed + 50) * 0.6f;
    float large = Facets(wx + bend, wy - bend, s.seed);
    float mid = Facets(wx * 2.3f - bend, wy * 2.1f + bend, s.seed + 1);
    float fine = Facets(wx * 5.1f, wy * 4.3f + bend, s.seed + 2);
    return s.grain * (large * 0.5f + mid * 0.2f + fine * 0.07f);
}

Field ReliefOf(int w, int h, const std::vector<Peak>& peaks, const RockStyle& s) {
    Field height(w, h);
    ParallelFor(h, threadsPerPicture, [&](int y) {
        constexpr float unknown = 1e9f;
        std::vector<float> chisel(w, unknown);  // costly, so only where a peak is near
        for (const Peak& p : peaks) {
            float below = p.hangs ? p.top - y : y - p.top;
            if (below < -s.grain) continue;
            float half = HalfWidth(p, std::max(below, 0.0f)), wide = std::max(half, 1.0f),
                  middle = p.x + p.lean * below;
            float depth = std::min(1.0f, 0.25f + half / s.grain * 0.5f);  // of the carving
            const int left = std::max(0, int(std::ceil(middle - 1.6f * wide))),
                      right = std::min(w - 1, int(middle + 1.6f * wide));
            for (int x = left; x <= right; x++) {
                float u = (x - middle) / wide, body = half * 0.8f * (1 - u * u) + std::min(below, 0.0f);
                if (body < -0.8f * s.grain * depth) continue;
                if (chisel[x] == unknown) chisel[x] = Chisel(x, y, s);
                float z = body + chisel[x] * depth;
                if (z > 0) height.At(x, y) = std::max(height.At(x, y), z + p.depth + 1);
            }
        }
    });
    return height;
}

}  // namespace

void PaintWashRange(Image& canvas, float base, float height, Rgba ink, uint32_t seed) {
    std::vector<float> crest(canvas.w);
    for (int x = 0; x < canvas.w; x++) {
        float u = x / height;
        crest[x] = 0.5f + 0.5f * Fbm(u * 0.7f, seed * 3.7f, 3, seed) + 0.16f * Facets(u * 3, seed * 1.3f, seed) +
                   0.05f * Fbm(u * 9, 1, 3, seed);
    }
    EachPixel(canvas.w, canvas.h, [&](int x, int y) {
        float u = x / height, below = (y - base) / height + crest[x];  // 0 at the crest, grows downwards
        if (below <= 0 || below > 3) return;
        float pool = 0.75f + 0.4f * Fbm(u * 2.5f, y / height * 1.2f, 4, seed + 5);
        float cover = Smooth(0, 0.01f, below) *
                      std::min(1.0f, 2.2f * std::exp(-below * 1.9f) * pool + 0.4f * Smooth(0.04f, 0, below));
        Rgba tone = ScaleRgb(ink, 0.94f + 0.1f * pool + 0.12f * std::min(below, 1.0f));
        canvas.At(x, y) = Over(tone * Clamp01(cover), canvas.At(x, y));
    });
}

namespace {

struct Slope {
    float light, up;  // towards the sun; towards the sky
};

Slope SlopeAt(const Field& z, int x, int y, int step) {
    float dx = std::clamp((z.Clamped(x + step, y) - z.Clamped(x - step, y)) / (2 * step), -3.0f, 3.0f);
    float dy = std::clamp((z.Clamped(x, y + step) - z.Clamped(x, y - step)) / (2 * step), -3.0f, 3.0f);
    float norm = 1 / std::sqrt(dx * dx + dy * dy + 1);
    return {(dx * 0.75f + dy * 0.4f + 0.5f) * norm, dy * norm};
}

// Brush strokes that run down the rock, thick and thin, here and there.
float Strokes(float x, float y, const RockStyle& s) {
    float wx = x / s.grain, wy = y / s.grain;
    float press = Smooth(-0.1f, 0.6f, Noise(wx * 1.3f, wy * 1.1f, s.seed + 22));
    if (press <= 0) return 0;
    float sway = Fbm(wx * 0.8f, wy * 0.5f, 2, s.seed + 20);
    float line = std::fabs(Noise(wx * 3.4f + sway * 1.6f, wy * 0.75f, s.seed + 21));
    return press * Smooth(0.13f, 0.02f, line);
}

}  // namespace

Rocks PaintRocks(int w, int h, const std::vector<Peak>& peaks, const RockStyle& s, const Mist& mist) {
    float depth = mist.to - mist.from;
    const int rows = std::clamp(int(mist.to + 0.7f * depth) + 4, 1, h);  // mist hides all that lies below
    Rocks out{Image(w, h), ReliefOf(w, rows, peaks, s)};
    const Field& z = out.height;
    Field solid(w, rows);
    for (size_t i = 0; i < solid.px.size(); i++) solid.px[i] = z.px[i] > 0;
    const Field form = Blur(z, s.grain * 0.3f), near = Blur(z, 2.5f), soft = BoxBlur(solid, 1);
    EachPixel(w, rows, [&](int x, int y) {
        float here = z.At(x, y);
        if (here <= 0) return;
        float row = y + Fbm(x * 0.006f, y * 0.012f, 3, s.seed + 4) * depth * 0.6f;
        float cover = Smooth(0.3f, 0.95f, soft.At(x, y)) * Smooth(mist.to, mist.from + 0.25f * depth, row);
        if (cover <= 0) return;
        Slope fine = SlopeAt(z, x, y, 1), body = SlopeAt(form, x, y, 3);
        float hollow = std::clamp((here - form.At(x, y)) / s.grain, -0.6f, 0.5f);
        float wash = Fbm(x * 0.012f, y * 0.012f, 3, s.seed + 9) * 0.12f;
        float tone = 0.2f + 0.34f * fine.light + 0.36f * body.light + hollow * 0.3f + wash;
        Rgba c = s.stone.At(tone);
        float ledge =
            fine.up * 0.6f + body.up * 0.5f + Fbm(x / s.grain * 2.2f, y / s.grain * 2.2f, 4, s.seed + 7) * 0.9f;
        float green = s.plantCover > 0 ? Smooth(0.75f - s.plantCover, 0.9f - s.plantCover, ledge) : 0;
        if (green > 0) c = Lerp(c, s.plants.At(tone - 0.06f + 0.16f * Fbm(x * 0.16f, y * 0.2f, 2, s.seed + 8)), green);
        float crease = std::clamp((near.At(x, y) - here) * 0.25f - 0.1f, 0.0f, 1.0f);
        bool rim = std::min({z.Clamped(x - 2, y), z.Clamped(x + 2, y), z.Clamped(x, y - 2), z.Clamped(x, y + 2)}) <= 0;
        float ink = std::max({crease * 0.85f, Strokes(x, y, s) * (1 - green) * 0.5f, rim ? 0.8f : 0.0f});
        c = Lerp(c, Rgb(s.stone.tone[0]), ink * s.ink);
        c = Lerp(c, mist.colour, std::max(Smooth(mist.from, mist.to, row), mist.haze));
        out.paint.At(x, y) = c * cover;
    });
    out.height.px.resize(size_t(w) * h);
    out.height.h = h;
    return out;
}

}  // namespace Veltrane::Scenery
