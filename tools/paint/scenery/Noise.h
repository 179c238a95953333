// Repeatable randomness: noise fields for texture, and a small generator for placing things.
#pragma once
#include "Canvas.h"

namespace Veltrane::Scenery {

inline uint32_t HashInt(uint32_t x, uint32_t y, uint32_t seed) {
    uint32_t h = x * 0x8da6b343u ^ y * 0xd8163841u ^ seed * 0xcb1ab31fu;
    h = (h ^ h >> 15) * 0x2c1b3c6du;
    h = (h ^ h >> 12) * 0x297a2d39u;
    return h ^ h >> 15;
}
inline float Hash01(int x, int y, uint32_t seed) {
    return (HashInt(x, y, seed) >> 8) / 16777216.0f;
}

struct Random {
    uint32_t seed, count = 0;
    explicit Random(uint32_t s) : seed(s) {}
    float Unit() { return Hash01(int(++count), 77, seed); }
    float Range(float a, float b) { return Lerp(a, b, Unit()); }
    int Pick(int n) { return std::min(n - 1, int(Unit() * n)); }
};

// Smooth value noise, -1..1.
inline float Noise(float x, float y, uint32_t seed) {
    int ix = FloorInt(x), iy = FloorInt(y);
    float fx = x - ix, fy = y - iy;
    fx = fx * fx * fx * (fx * (fx * 6 - 15) + 10);
    fy = fy * fy * fy * (fy * (fy * 6 - 15) + 10);
    float top = Lerp(Hash01(ix, iy, seed), Hash01(ix + 1, iy, seed), fx);
    float low = Lerp(Hash01(ix, iy + 1, seed), Hash01(ix + 1, iy + 1, seed), fx);
    return 2 * Lerp(top, low, fy) - 1;
}

// Sum of octaves, about -1..1.
inline float Fbm(float x, float y, int octaves, uint32_t seed) {
    float sum = 0, size = 0.55f;
    for (int i = 0; i < octaves; i++) {
        sum += Noise(x, y, seed + i) * size;
        float turned = x * 0.8f - y * 0.6f;
        y = (x * 0.6f + y * 0.8f) * 2.03f;
        x = turned * 2.03f;
        size *= 0.5f;
    }
    return sum;
}

// Flat triangles between random heights: the planes of chiselled rock, -1..1.
inline float Facets(float x, float y, uint32_t seed) {
    float skew = (x + y) * 0.3660254f;
    int ix = FloorInt(x + skew), iy = FloorInt(y + skew);
    float fx = x + skew - ix, fy = y + skew - iy;
    float a = Hash01(ix, iy, seed), d = Hash01(ix + 1, iy + 1, seed);
    float v = fx > fy ? a + (Hash01(ix + 1, iy, seed) - a) * fx + (d - Hash01(ix + 1, iy, seed)) * fy
                      : a + (Hash01(ix, iy + 1, seed) - a) * fy + (d - Hash01(ix, iy + 1, seed)) * fx;
    return 2 * v - 1;
}

struct Cells {
    float nearest, edge;  // distance to the cell's centre; distance to the border (0 at it)
    uint32_t id;
};
inline Cells CellsAt(float x, float y, uint32_t seed) {
    int ix = FloorInt(x), iy = FloorInt(y);
    Cells c{9, 9, 0};
    float second = 9;
    for (int j = -1; j <= 1; j++)
        for (int i = -1; i <= 1; i++) {
            float dx = ix + i + Hash01(ix + i, iy + j, seed) - x;
            float dy = iy + j + Hash01(ix + i, iy + j, seed + 1) - y;
            float d = std::sqrt(dx * dx + dy * dy);
            if (d < c.nearest) {
                second = c.nearest;
                c.nearest = d;
                c.id = HashInt(ix + i, iy + j, seed + 2);
            } else
                second = std::min(second, d);
        }
    c.edge = second - c.nearest;
    return c;
}

}  // namespace Veltrane::Scenery
