#include "engine/render/Blocks.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <string_view>

namespace Veltrane::Engine::Blocks {
namespace {

constexpr int Side = 4, Count = Side * Side;

struct Rgb {
    float r = 0, g = 0, b = 0;

    Rgb operator+(const Rgb& o) const { return {r + o.r, g + o.g, b + o.b}; }
    Rgb operator-(const Rgb& o) const { return {r - o.r, g - o.g, b - o.b}; }
    Rgb operator*(float f) const { return {r * f, g * f, b * f}; }
    float Dot(const Rgb& o) const { return r * o.r + g * o.g + b * o.b; }
};

// What is seen of a block.
struct Mean {
    Rgb colour;
    float seen = 0;
};

// Row after row. A pixel weighs as much as is seen of it.
struct Block {
    std::array<Rgb, Count> colour;
    std::array<float, Count> weight;
    std::array<int, Count> alpha;
    Rgb mean;
};

const uint8_t* PixelOf(const Pixels& from, int left, int top, int i) {
    return from.At(std::min(left + i % Side, from.width - 1), std::min(top + i / Side, from.height - 1));
}

Mean MeanOf(const Pixels& from, int left, int top) {
    int sum[4] = {};
    for (int i = 0; i < Count; i++) {
        const uint8_t* p = PixelOf(from, left, top, i);
        for (int c = 0; c < 4; c++) sum[c] += p[c];
    }
    if (sum[3] == 0) return {};
    return {Rgb{float(sum[0]), float(sum[1]), float(sum[2])} * (255 / float(sum[3])), float(sum[3])};
}

// Around a figure its colours go on unseen: filtering reaches beyond the edge.
Rgb Beyond(const std::vector<Mean>& means, int across, int x, int y) {
    int down = int(means.size()) / across;
    Rgb sum;
    float seen = 0;
    for (int row = std::max(y - 1, 0); row <= std::min(y + 1, down - 1); row++) {
        for (int column = std::max(x - 1, 0); column <= std::min(x + 1, across - 1); column++) {
            const Mean& near = means[size_t(row * across + column)];
            sum = sum + near.colour * near.seen;
            seen += near.seen;
        }
    }
    return seen > 0 ? sum * (1 / seen) : Rgb();
}

void Read(Block& block, const Pixels& from, int left, int top) {
    for (int i = 0; i < Count; i++) {
        size_t n = size_t(i);
        const uint8_t* p = PixelOf(from, left, top, i);
        block.alpha[n] = p[3];
        block.weight[n] = float(p[3]) / 255;
        block.colour[n] = p[3] ? Rgb{float(p[0]), float(p[1]), float(p[2])} * (255 / float(p[3])) : block.mean;
    }
}

void Put(uint8_t* to, uint64_t bits, int bytes) {
    for (int i = 0; i < bytes; i++) to[i] = uint8_t(bits >> (8 * i));
}

void PutFromTop(uint8_t* to, uint64_t bits, int bytes) {
    for (int i = 0; i < bytes; i++) to[i] = uint8_t(bits >> (8 * (bytes - 1 - i)));
}

int Rounded(float v, int most) {
    return std::clamp(int(v + 0.5f), 0, most);
}

// --- Desktops (BC3): colours on a line between two, alphas between two

Rgb MainWay(const Block& block) {
    std::array<Rgb, 3> spread{};  // rows of the covariance
    for (size_t i = 0; i < Count; i++) {
        Rgb d = block.colour[i] - block.mean, weighed = d * block.weight[i];
        spread[0] = spread[0] + weighed * d.r;
        spread[1] = spread[1] + weighed * d.g;
        spread[2] = spread[2] + weighed * d.b;
    }
    Rgb way{1, 1, 1};
    for (int pass = 0; pass < 4; pass++) {
        way = {spread[0].Dot(way), spread[1].Dot(way), spread[2].Dot(way)};
        float length = std::sqrt(way.Dot(way));
        if (length < 1e-3f) return {0.577f, 0.577f, 0.577f};
        way = way * (1 / length);
    }
    return way;
}

unsigned To565(const Rgb& c) {
    return unsigned(Rounded(c.r * 31 / 255, 31) << 11 | Rounded(c.g * 63 / 255, 63) << 5 | Rounded(c.b * 31 / 255, 31));
}

Rgb From565(unsigned c) {
    return {float(c >> 11) * 255 / 31, float(c >> 5 & 63) * 255 / 63, float(c & 31) * 255 / 31};
}

void ColoursBetween(const Block& block, uint8_t* to) {
    Rgb way = MainWay(block);
    float low = 0, high = 0;
    for (size_t i = 0; i < Count; i++) {
        float at = (block.colour[i] - block.mean).Dot(way);
        low = std::min(low, at);
        high = std::max(high, at);
    }
    float inset = (high - low) / 24;  // few pixels lie at the very ends
    unsigned a = To565(block.mean + way * (high - inset)), b = To565(block.mean + way * (low + inset));
    if (a < b) std::swap(a, b);
    Rgb from = From565(b), line = From565(a) - from;
    float perStep = 3 / std::max(line.Dot(line), 1e-3f);
    static constexpr unsigned codes[] = {1, 3, 2, 0};  // from b to a
    unsigned indices = 0;
    for (size_t i = 0; i < Count && a != b; i++) {
        indices |= codes[Rounded((block.colour[i] - from).Dot(line) * perStep, 3)] << (2 * i);
    }
    Put(to, a, 2);
    Put(to + 2, b, 2);
    Put(to + 4, indices, 4);
}

struct Alphas {
    uint64_t bits = 0;
    int error = std::numeric_limits<int>::max();
};

Alphas AlphasAmong(const Block& block, const std::array<int, 8>& levels) {
    Alphas made{uint64_t(levels[0]) | uint64_t(levels[1]) << 8, 0};
    for (size_t i = 0; i < Count; i++) {
        int best = 0, error = std::numeric_limits<int>::max();
        for (int code = 0; code < 8; code++) {
            int off = block.alpha[i] - levels[size_t(code)];
            if (off * off >= error) continue;
            error = off * off;
            best = code;
        }
        made.error += error;
        made.bits |= uint64_t(best) << (16 + 3 * i);
    }
    return made;
}

void AlphasBetween(const Block& block, uint8_t* to) {
    auto [least, most] = std::ranges::minmax(block.alpha);
    std::array<int, 8> levels{most, least};
    if (least == most) return Put(to, uint64_t(most) | uint64_t(least) << 8, 8);
    for (int i = 1; i < 7; i++) levels[size_t(i) + 1] = ((7 - i) * most + i * least) / 7;
    Alphas best = AlphasAmong(block, levels);

    int low = 255, high = 0;  // beside what is solid or clear
    for (int a : block.alpha) {
        if (a > 0 && a < 255) low = std::min(low, a), high = std::max(high, a);
    }
    levels = {std::min(low, high), std::max(low, high), 0, 0, 0, 0, 0, 255};
    for (int i = 1; i < 5; i++) levels[size_t(i) + 1] = ((5 - i) * levels[0] + i * levels[1]) / 5;
    if (Alphas other = AlphasAmong(block, levels); other.error < best.error) best = other;
    Put(to, best.bits, 8);
}

// --- Phones (ETC2): halves of one colour each, whose pixels are lighter or darker than it

struct Half {
    std::array<int, 3> colour;  // as stored
    uint64_t table = 0, large = 0, dark = 0;
    float error = 0;
};

constexpr int Steps[8][2] = {{2, 8}, {5, 17}, {9, 29}, {13, 42}, {18, 60}, {24, 80}, {33, 106}, {47, 183}};

// Bits of pixels stand column by column.
uint64_t BitOf(int i) {
    return uint64_t(1) << (i % Side * Side + i / Side);
}

void Shade(const Block& block, const std::array<int, 8>& members, const Rgb& base, Half& half) {
    std::array<float, 8> off, weight;
    float apart = 0;
    for (size_t i = 0; i < 8; i++) {
        size_t n = size_t(members[i]);
        Rgb d = block.colour[n] - base;
        off[i] = d.r + d.g + d.b;
        weight[i] = block.weight[n];
        apart += weight[i] * d.Dot(d);
    }
    float least = std::numeric_limits<float>::max();
    for (size_t table = 0; table < 8; table++) {
        float small = float(Steps[table][0]), large = float(Steps[table][1]), error = 0;
        for (size_t i = 0; i < 8; i++) {
            float far = std::abs(off[i]);
            error += weight[i] * std::min(small * (3 * small - 2 * far), large * (3 * large - 2 * far));
        }
        if (error >= least) continue;
        least = error;
        half.table = table;
    }
    half.error = apart + least;
    float small = float(Steps[half.table][0]), large = float(Steps[half.table][1]);
    half.large = half.dark = 0;
    for (size_t i = 0; i < 8; i++) {
        if (off[i] < 0) half.dark |= BitOf(members[i]);
        if (std::abs(off[i]) * 2 > 3 * (small + large)) half.large |= BitOf(members[i]);
    }
}

uint64_t HalvesOf(const Block& block, bool above, float& error) {
    std::array<std::array<int, 8>, 2> members{};
    std::array<Rgb, 2> mean;
    std::array<size_t, 2> found{};
    std::array<float, 2> seen{};
    for (int i = 0; i < Count; i++) {
        size_t half = size_t(above ? i / Side / 2 : i % Side / 2);
        members[half][found[half]++] = i;
        mean[half] = mean[half] + block.colour[size_t(i)] * block.weight[size_t(i)];
        seen[half] += block.weight[size_t(i)];
    }
    std::array<std::array<int, 3>, 2> fine;
    bool close = true;
    for (size_t h = 0; h < 2; h++) {
        mean[h] = seen[h] > 0 ? mean[h] * (1 / seen[h]) : block.mean;
        fine[h] = {Rounded(mean[h].r * 31 / 255, 31), Rounded(mean[h].g * 31 / 255, 31),
                   Rounded(mean[h].b * 31 / 255, 31)};
    }
    for (size_t c = 0; c < 3; c++) close &= fine[1][c] - fine[0][c] >= -4 && fine[1][c] - fine[0][c] <= 3;

    std::array<Half, 2> halves;
    for (size_t h = 0; h < 2; h++) {
        Half& half = halves[h];
        half.colour = fine[h];
        if (!close)
            half.colour = {Rounded(mean[h].r / 17, 15), Rounded(mean[h].g / 17, 15), Rounded(mean[h].b / 17, 15)};
        auto full = [&](size_t c) {
            int v = half.colour[c];
            return float(close ? v << 3 | v >> 2 : v * 17);
        };
        Shade(block, members[h], {full(0), full(1), full(2)}, half);
    }
    error = halves[0].error + halves[1].error;

    uint64_t bits = halves[0].table << 37 | halves[1].table << 34 | uint64_t(close) << 33 | uint64_t(above) << 32;
    for (size_t c = 0; c < 3; c++) {
        auto first = uint64_t(halves[0].colour[c]), second = uint64_t(halves[1].colour[c]);
        uint64_t both = close ? first << 3 | ((second - first) & 7) : first << 4 | second;
        bits |= both << (56 - 8 * c);
    }
    return bits | (halves[0].dark | halves[1].dark) << 16 | (halves[0].large | halves[1].large);
}

void ColoursByHalves(const Block& block, uint8_t* to) {
    float beside, above;
    uint64_t bits = HalvesOf(block, false, beside), other = HalvesOf(block, true, above);
    PutFromTop(to, above < beside ? other : bits, 8);
}

constexpr int AlphaSteps[16][8] = {
    {-3, -6, -9, -15, 2, 5, 8, 14}, {-3, -7, -10, -13, 2, 6, 9, 12}, {-2, -5, -8, -13, 1, 4, 7, 12},
    {-2, -4, -6, -13, 1, 3, 5, 12}, {-3, -6, -8, -12, 2, 5, 7, 11},  {-3, -7, -9, -11, 2, 6, 8, 10},
    {-4, -7, -8, -11, 3, 6, 7, 10}, {-3, -5, -8, -11, 2, 4, 7, 10},  {-2, -6, -8, -10, 1, 5, 7, 9},
    {-2, -5, -8, -10, 1, 4, 7, 9},  {-2, -4, -8, -10, 1, 3, 7, 9},   {-2, -5, -7, -10, 1, 4, 6, 9},
    {-3, -4, -7, -10, 2, 3, 6, 9},  {-1, -2, -3, -10, 0, 1, 2, 9},   {-4, -6, -8, -9, 3, 5, 7, 8},
    {-3, -5, -7, -9, 2, 4, 6, 8}};

void AlphasAround(const Block& block, uint8_t* to) {
    auto [least, most] = std::ranges::minmax(block.alpha);
    Alphas best;
    for (int table = least == most ? 13 : 0; table < 16 && best.error > 0; table++) {
        const auto& steps = AlphaSteps[table];
        int wide = std::clamp((most - least + (steps[7] - steps[3]) / 2) / (steps[7] - steps[3]), 1, 15);
        int base = std::clamp((most + least - wide * (steps[7] + steps[3])) / 2, 0, 255);
        if (least == most) base = most;
        std::array<int, 8> levels;
        for (size_t code = 0; code < 8; code++) levels[code] = std::clamp(base + wide * steps[code], 0, 255);
        Alphas made{uint64_t(base) << 56 | uint64_t(wide) << 52 | uint64_t(table) << 48, 0};
        for (int i = 0; i < Count && made.error < best.error; i++) {
            int code = 0, error = std::numeric_limits<int>::max();
            for (int c = 0; c < 8; c++) {
                int off = block.alpha[size_t(i)] - levels[size_t(c)];
                if (off * off >= error) continue;
                error = off * off;
                code = c;
            }
            made.error += error;
            made.bits |= uint64_t(code) << (45 - 3 * (i % Side * Side + i / Side));
        }
        if (made.error < best.error) best = made;
    }
    PutFromTop(to, best.bits, 8);
}

}  // namespace

Texture::Kind DeviceReads() {
    int known = 0;
    glGetIntegerv(GL_NUM_EXTENSIONS, &known);
    if (known == 0) return Texture::Kind::Colour;
    for (int i = 0; i < known; i++) {
        auto name = reinterpret_cast<const char*>(glGetStringi(GL_EXTENSIONS, unsigned(i)));
        if (name == std::string_view("GL_EXT_texture_compression_s3tc")) return Texture::Kind::DesktopBlocks;
    }
    return Texture::Kind::PhoneBlocks;
}

void Pack(Pixels& pixels, Texture::Kind kind) {
    int across = (pixels.width + Side - 1) / Side, down = (pixels.height + Side - 1) / Side;
    std::vector<Mean> means(size_t(across) * size_t(down));
    for (int i = 0; i < across * down; i++) means[size_t(i)] = MeanOf(pixels, i % across * Side, i / across * Side);

    std::vector<uint8_t> packed(means.size() * Count);
    const uint8_t* empty = nullptr;  // far from all that is seen: most of a sheet of figures
    Block block;
    for (int i = 0; i < across * down; i++) {
        const Mean& mean = means[size_t(i)];
        uint8_t* to = &packed[size_t(i) * Count];
        block.mean = mean.seen > 0 ? mean.colour : Beyond(means, across, i % across, i / across);
        if (mean.seen == 0 && block.mean.Dot(block.mean) == 0) {
            if (empty) {
                std::copy_n(empty, Count, to);
                continue;
            }
            empty = to;
        }
        Read(block, pixels, i % across * Side, i / across * Side);
        if (kind == Texture::Kind::DesktopBlocks) {
            AlphasBetween(block, to);
            ColoursBetween(block, to + 8);
        } else {
            AlphasAround(block, to);
            ColoursByHalves(block, to + 8);
        }
    }
    pixels.rgba = std::move(packed);
}

}  // namespace Veltrane::Engine::Blocks
