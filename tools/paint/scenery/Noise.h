// Repeatable randomness: noise fields for texture, and a small generator for placing things.
#pragma once
#include "Canvas.h"

namespace Veltrane::Scenery {

inline uint32_t hashInt(uint32_t x, uint32_t y, uint32_t seed) {
    uint32_t h = x * 0x8da6b343u ^ y * 0xd8163841u ^ seed * 0xcb1ab31fu;
    h = (h ^ h >> 15) * 0x2c1b3c6du;
    h = (h ^ h >> 12) * 0x297a2d39u;
    return h ^ h >> 15;
}
inline float hash01(int x, int y, uint32_t seed) { return (hashInt(x, y, seed) >> 8) / 16777216.0f; }

struct Random {
    uint32_t seed, count = 0;
    explicit Random(uint32_t s) : seed(s) {}
    float unit() { return hash01(int(++count), 77, seed); }
    float range(float a, float b) { return lerp(a, b, unit()); }
    int pick(int n) { return std::min(n - 1, int(unit() * n)); }
};

// Smooth value noise, -1..1.
inline float noise(float x, float y, uint32_t seed) {
    int ix = floorInt(x), iy = floorInt(y);
    float fx = x - ix, fy = y - iy;
    fx = fx * fx * fx * (fx * (fx * 6 - 15) + 10);
    fy = fy * fy * fy * (fy * (fy * 6 - 15) + 10);
    float top = lerp(hash01(ix, iy, seed), hash01(ix + 1, iy, seed), fx);
    float low = lerp(hash01(ix, iy + 1, seed), hash01(ix + 1, iy + 1, seed), fx);
    return 2 * lerp(top, low, fy) - 1;
}

// Sum of octaves, about -1..1.
inline float fbm(float x, float y, int octaves, uint32_t seed) {
    float sum = 0, size = 0.55f;
    for (int i = 0; i < octaves; i++) {
        sum += noise(x, y, seed + i) * size;
        float turned = x * 0.8f - y * 0.6f;
        y = (x * 0.6f + y * 0.8f) * 2.03f;
        x = turned * 2.03f;
        size *= 0.5f;
    }
    return sum;
}

// Flat triangles between random heights: the planes of chiselled rock, -1..1.
inline float facets(float x, float y, uint32_t seed) {
    float skew = (x + y) * 0.3660254f;
    int ix = floorInt(x + skew), iy = floorInt(y + skew);
    float fx = x + skew - ix, fy = y + skew - iy;
    float a = hash01(ix, iy, seed), d = hash01(ix + 1, iy + 1, seed);
    float v = fx > fy ? a + (hash01(ix + 1, iy, seed) - a) * fx + (d - hash01(ix + 1, iy, seed)) * fy
                      : a + (hash01(ix, iy + 1, seed) - a) * fy + (d - hash01(ix, iy + 1, seed)) * fx;
    return 2 * v - 1;
}

struct Cells {
    float nearest, edge;  // distance to the cell's centre; distance to the border (0 at it)
    uint32_t id;
};
inline Cells cells(float x, float y, uint32_t seed) {
    int ix = floorInt(x), iy = floorInt(y);
    Cells c{9, 9, 0};
    float second = 9;
    for (int j = -1; j <= 1; j++)
        for (int i = -1; i <= 1; i++) {
            float dx = ix + i + hash01(ix + i, iy + j, seed) - x;
            float dy = iy + j + hash01(ix + i, iy + j, seed + 1) - y;
            float d = std::sqrt(dx * dx + dy * dy);
            if (d < c.nearest) {
                second = c.nearest;
                c.nearest = d;
                c.id = hashInt(ix + i, iy + j, seed + 2);
            } else
                second = std::min(second, d);
        }
    c.edge = second - c.nearest;
    return c;
}

}  // namespace Veltrane::Scenery
