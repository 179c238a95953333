/*
 * Paints foliage, shadows and limbs straight onto a canvas. Each kind of dab is drawn once, from
 * leaf shapes or as a disc, into a small stamp of tone and cover; LayDab then turns, scales and
 * colours that stamp for every touch. PaintClump scatters such dabs in an ellipse, the later ones
 * lighter and higher. Limbs need no stamp: AlongLimb walks a polyline, which CurveThrough can
 * supply, and PaintLimb colours the pixels it reports. Later paint covers earlier paint, so the
 * order of calls runs from back to front.
 */
#include "Brush.h"

#include <array>

namespace Veltrane::Scenery {

namespace {

constexpr int StampSize = 96;  // pixels of a dab's master picture

// Master picture of a dab.
struct Stamp {
    Field tone{StampSize, StampSize}, cover{StampSize, StampSize};  // the tone is multiplied with the cover
    // Starts as an inverted, empty box, so that the first covered pixel sets both corners.
    Vec from{StampSize, StampSize}, to{0, 0};                       // where there is anything

    void Lay(int x, int y, float shade, float dense) {
        // Tone is blended with the same weight as cover, which makes it premultiplied: shade 0.6
        // at density 0.5 on an empty place stores 0.3 and 0.5, and 0.3 / 0.5 gives the 0.6 back.
        tone.At(x, y) = Lerp(tone.At(x, y), shade, dense);
        cover.At(x, y) = Lerp(cover.At(x, y), 1, dense);
        if (dense <= 0) return;
        from = {std::min(from.x, x - 1.0f), std::min(from.y, y - 1.0f)};
        to = {std::max(to.x, x + 1.0f), std::max(to.y, y + 1.0f)};
    }

    // A leaf from its root outwards; bend curves it, all in units of the stamp.
    void Leaf(float x, float y, float angle, float length, float width, float tone, float bend = 0) {
        float c = std::cos(angle), s = std::sin(angle);
        for (int py = 0; py < StampSize; py++)
            for (int px = 0; px < StampSize; px++) {
                float dx = (px + 0.5f) / StampSize - x, dy = (py + 0.5f) / StampSize - y;
                // u runs from 0 at the root to 1 at the tip; v is the distance from the midline,
                // which the bend shifts by bend * length at the tip.
                float u = (dx * c + dy * s) / length, v = -dx * s + dy * c - bend * u * u * length;
                // Must come before the powers: std::pow of a negative u with a fractional exponent
                // gives NaN.
                if (u < 0 || u > 1) continue;
                // Half the breadth, largest near u = 0.4. A width of 0.055 makes a leaf about 11
                // pixels across there.
                float half = width * std::pow(std::sin(Pi * std::pow(u, 0.75f)), 0.8f);
                Lay(px, py, tone + 0.25f * u + (v < 0 ? 0.12f : -0.08f), Smooth(-0.006f, 0.012f, half - std::fabs(v)));
            }
    }
};

// Leaves spring from the middle of the stamp, around the angle up. As y grows downwards, -Pi / 2
// points up and Pi / 2 lets them hang.
Stamp LeafFan(int count, float spread, float length, float width, uint32_t seed, float up) {
    Stamp s;
    Random rnd(seed);
    for (int i = 0; i < count; i++) {
        float a = up + spread * (rnd.Unit() - 0.5f);
        s.Leaf(0.5f, 0.5f, a, length * rnd.Range(0.7f, 1.05f), width * rnd.Range(0.8f, 1.2f), rnd.Range(0.1f, 0.6f),
               rnd.Range(-0.25f, 0.25f));
    }
    return s;
}

Stamp ScatteredLeaves(int count, float length, float width, uint32_t seed) {
    Stamp s;
    Random rnd(seed);
    for (int i = 0; i < count; i++) {
        // The square root spreads the roots evenly over the disc instead of crowding them in the
        // middle.
        float a = rnd.Range(0, 2 * Pi), r = 0.27f * std::sqrt(rnd.Unit());
        s.Leaf(0.5f + r * std::cos(a), 0.5f + r * std::sin(a), a + rnd.Range(-0.8f, 0.8f),
               length * rnd.Range(0.8f, 1.2f), width, rnd.Range(0, 0.6f));
    }
    return s;
}

Stamp Flower() {
    Stamp s;
    for (int i = 0; i < 5; i++) s.Leaf(0.5f, 0.5f, i * 2 * Pi / 5 + 0.3f, 0.4f, 0.15f, 0.25f + 0.1f * (i % 3));
    // Laid last, to lie on the petals. Its tones are mostly below zero, which LayDab clamps to the
    // dark colour.
    s.Leaf(0.44f, 0.5f, 0, 0.12f, 0.05f, -0.3f);
    return s;
}

Stamp PalmFrond() {
    Stamp s;
    for (int i = 0; i < 15; i++) {
        float u = i / 15.0f, x = 0.06f + 0.8f * u, y = 0.4f + 0.35f * u * u;
        // Longest around the middle of the stem: 0.17 at i = 0, 0.36 at i = 7, 0.18 at i = 14.
        float len = 0.3f * std::sin(Pi * (0.12f + 0.8f * u)) + 0.06f;
        s.Leaf(x, y, 0.95f + u * 0.4f, len, 0.022f, 0.05f);
        s.Leaf(x, y, -0.55f + u * 0.9f, len, 0.022f, 0.45f);
    }
    return s;
}

// A flat disc seen from the side, lit from the upper left; notch cuts it like a lotus leaf.
Stamp Disc(float ry, float bulge, float notch) {
    Stamp s;
    for (int y = 0; y < StampSize; y++)
        for (int x = 0; x < StampSize; x++) {
            float u = (x + 0.5f) / StampSize * 2 - 1, v = ((y + 0.5f) / StampSize * 2 - 1) / ry;
            float r = Hypotenuse(u, v) * 1.1f + bulge * 0.1f * Noise(u * 2.2f, v * 2.2f, 4),
                  a = std::atan2(v, u + 0.001f);
            // The cut lies to the lower right and widens outwards. With notch 0 the test never
            // holds and the disc stays whole.
            if (std::fabs(a - 0.9f) < notch * r) continue;
            float vein = notch > 0 ? 0.1f * std::cos(a * 13) : 0;
            float tone = 0.5f + vein - bulge * 0.45f * (u * 0.6f + v) +
                         (notch > 0 ? 0.35f * Smooth(0.86f, 0.96f, r) - 0.15f : 0);
            s.Lay(x, y, Clamp01(tone), Smooth(1, 0.95f, r));
        }
    return s;
}

Stamp WaterLily() {
    Stamp s;
    for (float side : {1.0f, -1.0f})
        for (int i = 0; i < 3; i++)
            s.Leaf(0.5f, 0.72f, -Pi / 2 + side * (1.25f - 0.42f * i), 0.42f, 0.08f, 0.05f + 0.12f * i);
    s.Leaf(0.5f, 0.74f, -Pi / 2, 0.5f, 0.09f, 0.45f);
    return s;
}

const Stamp& Master(Dab kind) {
    // The order must follow the enum Dab, whose value is the index; one entry too few would still
    // compile and leave a blank stamp at the end. The first call draws all kinds, and other
    // threads wait for it.
    static const std::array<Stamp, size_t(Dab::Count)> all = {
        ScatteredLeaves(16, 0.2f, 0.055f, 3),
        LeafFan(17, 2.6f, 0.48f, 0.014f, 5, -Pi / 2),
        Flower(),
        LeafFan(6, 1.9f, 0.48f, 0.04f, 12, Pi / 2),
        LeafFan(8, 1.3f, 0.49f, 0.02f, 8, -Pi / 2),
        PalmFrond(),
        LeafFan(9, 5.6f, 0.3f, 0.06f, 14, -Pi / 2),
        Disc(0.55f, 0.4f, 0),
        Disc(0.36f, 0, 0.16f),
        WaterLily(),
    };
    return all[size_t(kind)];
}

}  // namespace

void LayDab(Image& canvas, Dab kind, Vec at, float size, float turn, Rgba dark, Rgba light) {
    const Stamp& dab = Master(kind);
    float c = std::cos(turn), s = std::sin(turn), scale = size / StampSize;
    Vec least = at, most = at;
    for (float u : {dab.from.x - StampSize / 2, dab.to.x - StampSize / 2})
        for (float v : {dab.from.y - StampSize / 2, dab.to.y - StampSize / 2}) {
            Vec corner{at.x + (u * c - v * s) * scale, at.y + (u * s + v * c) * scale};
            least = {std::min(least.x, corner.x), std::min(least.y, corner.y)};
            most = {std::max(most.x, corner.x), std::max(most.y, corner.y)};
        }
    // From here c and s lead back from canvas to stamp, so the corners above had to be turned
    // first. At size 48 the scale is 0.5, and one canvas pixel steps two stamp pixels.
    c /= scale, s /= scale;
    int x0 = std::max(0, int(least.x)), x1 = std::min(canvas.w - 1, int(most.x) + 1);
    int y0 = std::max(0, int(least.y)), y1 = std::min(canvas.h - 1, int(most.y) + 1);
    for (int y = y0; y <= y1; y++)
        for (int x = x0; x <= x1; x++) {
            float dx = x - at.x, dy = y - at.y;
            float u = dx * c + dy * s + StampSize / 2, v = -dx * s + dy * c + StampSize / 2;
            // Sample repeats the edge pixels for places outside the stamp, so these are dropped
            // here.
            if (u < 1 || v < 1 || u > StampSize - 2 || v > StampSize - 2) continue;
            float cover = Sample(dab.cover, u, v);
            // Also keeps the division by cover below away from zero.
            if (cover < 0.01f) continue;
            Rgba& below = canvas.At(x, y);
            below = Over(Lerp(dark, light, Clamp01(Sample(dab.tone, u, v) / cover)) * cover, below);
        }
}

void CastShadow(Image& canvas, Vec at, float rx, float ry, float strength) {
    for (int y = std::max(0, int(at.y - ry)); y < std::min<int>(canvas.h, int(at.y + ry)); y++)
        for (int x = std::max(0, int(at.x - rx)); x < std::min<int>(canvas.w, int(at.x + rx)); x++) {
            float d = Hypotenuse((x - at.x) / rx, (y - at.y) / ry), dark = strength * Smooth(1, 0.25f, d);
            // Green and blue lose less than red, so the shadow turns bluish: dark 0.5 gives the
            // factors 0.5, 0.54 and 0.625. Alpha stays.
            canvas.At(x, y) *= Rgba{1 - dark, 1 - dark * 0.92f, 1 - dark * 0.75f, 1};
        }
}

void PaintClump(Image& canvas, Vec at, float rx, float ry, const Clump& k, Random& rnd) {
    // The count follows the ellipse's area over the dab's: density 1, radii 100 and 50 and dabs of
    // 20 give 250.
    int count = std::max(6, int(k.density * 20 * rx * ry / (k.dabSize * k.dabSize)));
    for (int i = 0; i < count; i++) {
        float order = float(i) / count;  // from the shaded underside to the sunlit top
        float a = rnd.Range(0, 2 * Pi), r = std::sqrt(rnd.Unit());
        // The ellipse flattens and slides up as order grows: ny spans -1 to 1 at first and about
        // -0.85 to 0.35 at the end.
        float nx = r * std::cos(a), ny = r * std::sin(a) * (1 - 0.4f * order) - 0.25f * order;
        float sun = -0.5f * nx - 0.75f * ny;
        float tone = 0.2f + 0.3f * order + 0.3f * sun + rnd.Range(-0.08f, 0.08f);
        Rgba dark = Lerp(k.ramp.At(tone - 0.12f), k.haze, k.fade);
        Rgba light = Lerp(k.ramp.At(tone + 0.2f), k.haze, k.fade);
        LayDab(canvas, k.kind, {at.x + nx * rx, at.y + ny * ry}, k.dabSize * rnd.Range(0.75f, 1.25f),
               rnd.Range(-k.turn, k.turn), dark, light);
    }
}

// A Catmull-Rom spline in which the end points stand in for their missing neighbours. p must hold
// at least one point; 4 points with 8 steps give 25.
std::vector<Vec> CurveThrough(const std::vector<Vec>& p, int steps) {
    std::vector<Vec> out;
    int n = int(p.size());
    for (int i = 0; i + 1 < n; i++) {
        Vec a = p[std::max(0, i - 1)], b = p[i], c = p[i + 1], d = p[std::min(n - 1, i + 2)];
        for (int k = 0; k < steps; k++) {
            float t = float(k) / steps, t2 = t * t, t3 = t2 * t;
            auto mixed = [&](float a, float b, float c, float d) {
                return 0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t2 + (3 * b - a - 3 * c + d) * t3);
            };
            out.push_back({mixed(a.x, b.x, c.x, d.x), mixed(a.y, b.y, c.y, d.y)});
        }
    }
    out.push_back(p.back());
    return out;
}

namespace {

// Calls paint(x, y, half, off, side, along) for pixels within reach of a tapering polyline.
template <class Paint>
void AlongLimb(Image& canvas, const std::vector<Vec>& pts, float from, float to, Paint paint) {
    // Starts above zero, so that coinciding points do not divide by zero.
    float total = 0.01f, done = 0;
    for (size_t i = 1; i < pts.size(); i++) total += Hypotenuse(pts[i].x - pts[i - 1].x, pts[i].y - pts[i - 1].y);
    for (size_t i = 1; i < pts.size(); i++) {
        Vec a = pts[i - 1], b = pts[i];
        float dx = b.x - a.x, dy = b.y - a.y, len = std::max(0.01f, Hypotenuse(dx, dy));
        float wa = Lerp(from, to, done / total), wb = Lerp(from, to, (done + len) / total);
        // The spare pixels leave room for the ink, at most 1.6 beyond half, and its soft rim.
        float reach = std::max(wa, wb) + 3;
        int x0 = std::max(0, int(std::min(a.x, b.x) - reach)),
            x1 = std::min(canvas.w - 1, int(std::max(a.x, b.x) + reach));
        int y0 = std::max(0, int(std::min(a.y, b.y) - reach)),
            y1 = std::min(canvas.h - 1, int(std::max(a.y, b.y) + reach));
        // Reports the whole box around a segment, and neighbouring boxes overlap: paint must judge
        // by off and may see a pixel more than once.
        for (int y = y0; y <= y1; y++)
            for (int x = x0; x <= x1; x++) {
                float px = x - a.x, py = y - a.y, t = Clamp01((px * dx + py * dy) / (len * len));
                float ox = px - t * dx, oy = py - t * dy, half = Lerp(wa, wb, t);
                // Both values change sign when the limb runs the other way, so side does not
                // depend on the order of the points.
                float across = (px * dy - py * dx) / len, sun = (0.75f * dy - 0.65f * dx) / len;
                float side = across * sun / std::max(half, 0.5f);  // + is away from the sun
                paint(x, y, half, Hypotenuse(ox, oy), side, done + t * len);
            }
        done += len;
    }
}

}  // namespace

void PaintLimb(Image& canvas, const std::vector<Vec>& pts, float from, float to, const Ramp& bark, float fade,
               Rgba haze) {
    Rgba ink = Lerp(Rgb(bark.tone[0]), haze, fade);
    // All the ink goes down before any bark; otherwise the ink of one segment would cross the bark
    // of the one before. Its edge is a quarter of half, so 1 pixel where half is 4.
    AlongLimb(canvas, pts, from, to, [&](int x, int y, float half, float off, float, float) {
        Rgba& below = canvas.At(x, y);
        below = Over(ink * Clamp01(half + std::min(1.6f, half * 0.25f) - off + 0.5f), below);
    });
    AlongLimb(canvas, pts, from, to, [&](int x, int y, float half, float off, float side, float along) {
        float cover = Clamp01(half - off + 0.5f);
        if (cover <= 0) return;
        float grain = Noise(along * 0.07f, side * 3, 7) * 0.14f;
        Rgba& below = canvas.At(x, y);
        below = Over(Lerp(bark.At(0.52f - 0.42f * side + grain), haze, fade) * cover, below);
    });
}

}  // namespace Veltrane::Scenery
