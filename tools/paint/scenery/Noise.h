// Repeatable randomness: noise fields for texture, and a small generator for placing things.
#pragma once
#include "Canvas.h"

namespace Veltrane::Scenery {

// Unsigned arithmetic wraps, so negative coordinates hash as well as positive ones. Fbm repeats
// these constants and shifts for four lanes at once; change both together.
inline uint32_t HashInt(uint32_t x, uint32_t y, uint32_t seed) {
    uint32_t h = x * 0x8da6b343u ^ y * 0xd8163841u ^ seed * 0xcb1ab31fu;
    h = (h ^ h >> 15) * 0x2c1b3c6du;
    h = (h ^ h >> 12) * 0x297a2d39u;
    return h ^ h >> 15;
}
// Dropping 8 bits leaves 24, which a float holds exactly, so the result reaches 0 but stays below
// 1.
inline float Hash01(int x, int y, uint32_t seed) {
    return (HashInt(x, y, seed) >> 8) / 16777216.0f;
}

// Draw number n is simply a hash of n and the seed, so equal seeds replay equal sequences. A copy
// would repeat the draws of its original; pass it by reference to carry on.
struct Random {
    uint32_t seed, count = 0;
    explicit Random(uint32_t s) : seed(s) {}
    float Unit() { return Hash01(int(++count), 77, seed); }
    float Range(float a, float b) { return Lerp(a, b, Unit()); }
    // Pick(6) gives 0 to 5. n must be at least 1.
    int Pick(int n) { return std::min(n - 1, int(Unit() * n)); }
};

// Smooth value noise, -1..1.
inline float Noise(float x, float y, uint32_t seed) {
    int ix = FloorInt(x), iy = FloorInt(y);
    float fx = x - ix, fy = y - iy;
    // This easing is flat at 0 and 1, so neighbouring squares join without a crease; a quarter of
    // the way gives about 0.10.
    fx = fx * fx * fx * (fx * (fx * 6 - 15) + 10);
    fy = fy * fy * fy * (fy * (fy * 6 - 15) + 10);
    float top = Lerp(Hash01(ix, iy, seed), Hash01(ix + 1, iy, seed), fx);
    float low = Lerp(Hash01(ix, iy + 1, seed), Hash01(ix + 1, iy + 1, seed), fx);
    return 2 * Lerp(top, low, fy) - 1;
}

// Sum of up to five octaves, about -1..1. Each turns and shrinks the plane of the one before; four are read at once.
inline float Fbm(float x, float y, int octaves, uint32_t seed) {
    // Each lane is one octave: lane 0 reads the plane as it is, and each next one is turned and
    // about 2.03 times finer.
    typedef int Wholes __attribute__((vector_size(16)));
    typedef uint32_t Hashes __attribute__((vector_size(16)));
    constexpr Rgba turnX{1, 1.624f, 1.153852f, -2.944630f}, turnY{0, 1.218f, 3.956064f, 7.830040f};
    constexpr Rgba sizes{0.55f, 0.275f, 0.1375f, 0.06875f};
    auto floats = [](auto v) { return __builtin_convertvector(Wholes(v), Rgba); };
    auto floored = [&](Rgba v) {
        Wholes whole = __builtin_convertvector(v, Wholes);
        // Conversion cuts towards zero, so -1.3 gives -1 and the comparison takes it down to -2.
        return whole + (v < floats(whole));  // true is -1
    };
    auto eased = [](Rgba f) { return f * f * f * (f * (f * 6 - 15) + 10); };
    auto heights = [&](Hashes h) {
        h = (h ^ h >> 15) * 0x2c1b3c6du;
        h = (h ^ h >> 12) * 0x297a2d39u;
        return floats((h ^ h >> 15) >> 8);
    };
    const Rgba u = x * turnX - y * turnY, v = x * turnY + y * turnX;
    const Wholes iu = floored(u), iv = floored(v);
    const Rgba fu = eased(u - floats(iu)), fv = eased(v - floats(iv));
    // Adding the factor once equals multiplying the next whole number by it, also when the product
    // wraps.
    const Hashes left = Hashes(iu) * 0x8da6b343u, right = left + 0x8da6b343u;
    const Hashes top = Hashes(iv) * 0xd8163841u, low = top + 0xd8163841u,
                 seeds = (seed + Hashes{0, 1, 2, 3}) * 0xcb1ab31fu;
    const Rgba a = heights(left ^ top ^ seeds), b = heights(right ^ top ^ seeds);
    const Rgba c = heights(left ^ low ^ seeds), d = heights(right ^ low ^ seeds);
    const Rgba upper = a + (b - a) * fu, lower = c + (d - c) * fu;
    Rgba sum = ((upper + (lower - upper) * fv) * (2 / 16777216.0f) - 1) * sizes;
    // Four lanes are computed in any case; fewer octaves just drop the finest ones.
    for (int i = octaves; i < 4; i++) sum[i] = 0;
    float fifth =
        octaves > 4 ? 0.034375f * Noise(x * -14.31907f - y * 9.129424f, x * 9.129424f - y * 14.31907f, seed + 4) : 0;
    return sum[0] + sum[1] + sum[2] + sum[3] + fifth;
}

// Flat triangles between random heights: the planes of chiselled rock, -1..1.
inline float Facets(float x, float y, uint32_t seed) {
    // The skew turns squares into pairs of triangles, and fx > fy picks one. Along the shared
    // diagonal both formulas give a + (d - a) * fx, so the planes meet without a step.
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
// Each unit square holds one jittered centre, and the square of the point and its eight neighbours
// are searched. The start value of 9 exceeds any distance found there, which stays below 3.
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
                // The former nearest becomes the second, which the edge value needs.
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
