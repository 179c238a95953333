#include "Rocks.h"

#include "Noise.h"

namespace Veltrane::Scenery {

namespace {

// Half width of a peak at a distance below its tip.
float halfWidth(const Peak& p, float below) {
    return p.width * std::pow(clamp01(below / (p.width * p.tall)), p.steep) * 1.1f;
}

float chisel(float x, float y, const RockStyle& s) {
    float wx = x / s.grain, wy = y / (s.grain * s.stretch);
    float bend = fbm(wx * 0.7f, wy * 0.7f, 2, s.seed + 50) * 0.6f;
    float large = facets(wx + bend, wy - bend, s.seed);
    float mid = facets(wx * 2.3f - bend, wy * 2.1f + bend, s.seed + 1);
    float fine = facets(wx * 5.1f, wy * 4.3f + bend, s.seed + 2);
    return s.grain * (large * 0.5f + mid * 0.2f + fine * 0.07f);
}

// Heights down to the last row that shows above the mist.
Field relief(int w, int h, int rows, const std::vector<Peak>& peaks, const RockStyle& s) {
    Field height(w, h);
    eachPixel(w, rows, [&](int x, int y) {
        constexpr float unknown = 1e9f;
        float best = 0, carve = unknown;  // costly, so only where a peak is near
        for (const Peak& p : peaks) {
            float below = p.hangs ? p.top - y : y - p.top;
            if (below < -s.grain) continue;
            float half = halfWidth(p, std::max(below, 0.0f));
            float u = (x - p.x - p.lean * below) / std::max(half, 1.0f);
            if (std::fabs(u) > 1.6f) continue;
            float body = half * 0.8f * (1 - u * u) + std::min(below, 0.0f);
            if (body < -0.8f * s.grain) continue;
            if (carve == unknown) carve = chisel(x, y, s);
            float z = body + carve * std::min(1.0f, 0.25f + half / s.grain * 0.5f);
            if (z > 0) best = std::max(best, z + p.depth + 1);
        }
        height.at(x, y) = best;
    });
    return height;
}

}  // namespace

void paintWashRange(Image& canvas, float base, float height, Rgba ink, uint32_t seed) {
    std::vector<float> crest(canvas.w);
    for (int x = 0; x < canvas.w; x++) {
        float u = x / height;
        crest[x] = 0.5f + 0.5f * fbm(u * 0.7f, seed * 3.7f, 3, seed) + 0.16f * facets(u * 3, seed * 1.3f, seed) +
                   0.05f * fbm(u * 9, 1, 3, seed);
    }
    eachPixel(canvas.w, canvas.h, [&](int x, int y) {
        float u = x / height, below = (y - base) / height + crest[x];  // 0 at the crest, grows downwards
        if (below <= 0 || below > 3) return;
        float pool = 0.75f + 0.4f * fbm(u * 2.5f, y / height * 1.2f, 4, seed + 5);
        float cover = smooth(0, 0.01f, below) *
                      std::min(1.0f, 2.2f * std::exp(-below * 1.9f) * pool + 0.4f * smooth(0.04f, 0, below));
        Rgba tone = scaleRgb(ink, 0.94f + 0.1f * pool + 0.12f * std::min(below, 1.0f));
        canvas.at(x, y) = over(tone * clamp01(cover), canvas.at(x, y));
    });
}

namespace {

struct Slope {
    float light, up;  // towards the sun; towards the sky
};

Slope slopeAt(const Field& z, int x, int y, int step) {
    float dx = std::clamp((z.clamped(x + step, y) - z.clamped(x - step, y)) / (2 * step), -3.0f, 3.0f);
    float dy = std::clamp((z.clamped(x, y + step) - z.clamped(x, y - step)) / (2 * step), -3.0f, 3.0f);
    float norm = 1 / std::sqrt(dx * dx + dy * dy + 1);
    return {(dx * 0.75f + dy * 0.4f + 0.5f) * norm, dy * norm};
}

// Brush strokes that run down the rock, thick and thin, here and there.
float strokes(float x, float y, const RockStyle& s) {
    float wx = x / s.grain, wy = y / s.grain;
    float sway = fbm(wx * 0.8f, wy * 0.5f, 2, s.seed + 20);
    float line = std::fabs(noise(wx * 3.4f + sway * 1.6f, wy * 0.75f, s.seed + 21));
    float press = smooth(-0.1f, 0.6f, noise(wx * 1.3f, wy * 1.1f, s.seed + 22));
    return press * smooth(0.13f, 0.02f, line);
}

}  // namespace

Rocks paintRocks(int w, int h, const std::vector<Peak>& peaks, const RockStyle& s, const Mist& mist) {
    float depth = mist.to - mist.from;
    int rows = std::min(h, int(mist.to + 0.7f * depth) + 4);
    Rocks out{Image(w, h), relief(w, h, rows, peaks, s)};
    const Field& z = out.height;
    Field solid(w, h);
    for (size_t i = 0; i < solid.px.size(); i++) solid.px[i] = z.px[i] > 0;
    const Field form = blur(z, s.grain * 0.3f), near = blur(z, 2.5f), soft = boxBlur(solid, 1);
    eachPixel(w, rows, [&](int x, int y) {
        float here = z.at(x, y);
        if (here <= 0) return;
        Slope fine = slopeAt(z, x, y, 1), body = slopeAt(form, x, y, 3);
        float hollow = std::clamp((here - form.at(x, y)) / s.grain, -0.6f, 0.5f);
        float wash = fbm(x * 0.012f, y * 0.012f, 3, s.seed + 9) * 0.12f;
        float tone = 0.2f + 0.34f * fine.light + 0.36f * body.light + hollow * 0.3f + wash;
        Rgba c = s.stone.at(tone);
        float ledge =
            fine.up * 0.6f + body.up * 0.5f + fbm(x / s.grain * 2.2f, y / s.grain * 2.2f, 4, s.seed + 7) * 0.9f;
        float green = s.plantCover > 0 ? smooth(0.75f - s.plantCover, 0.9f - s.plantCover, ledge) : 0;
        c = lerp(c, s.plants.at(tone - 0.06f + 0.16f * fbm(x * 0.16f, y * 0.2f, 2, s.seed + 8)), green);
        float crease = std::clamp((near.at(x, y) - here) * 0.25f - 0.1f, 0.0f, 1.0f);
        bool rim = std::min({z.clamped(x - 2, y), z.clamped(x + 2, y), z.clamped(x, y - 2), z.clamped(x, y + 2)}) <= 0;
        float ink = std::max({crease * 0.85f, strokes(x, y, s) * (1 - green) * 0.5f, rim ? 0.8f : 0.0f});
        c = lerp(c, rgb(s.stone.tone[0]), ink * s.ink);
        float row = y + fbm(x * 0.006f, y * 0.012f, 3, s.seed + 4) * depth * 0.6f;
        c = lerp(c, mist.colour, std::max(smooth(mist.from, mist.to, row), mist.haze));
        out.paint.at(x, y) = c * (smooth(0.3f, 0.95f, soft.at(x, y)) * smooth(mist.to, mist.from + 0.25f * depth, row));
    });
    return out;
}

}  // namespace Veltrane::Scenery
