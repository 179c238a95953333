#include "Room.h"

namespace Veltrane::Scenery {

namespace {

// What a ray meets: a colour from a ramp, lit or glowing by itself.
struct Touch {
    Rgba colour{};
    float glow = 0;  // 1 = shines by itself
};

constexpr Ramp Spines[] = {
    {{0x2c0c10, 0x6c1c20, 0xa83430, 0xe07850, 0xffd8a8}}, {{0x0c1830, 0x1c3c6c, 0x3c70a8, 0x84b8dc, 0xe8f8ff}},
    {{0x0c2420, 0x1c5444, 0x3c8c68, 0x90c894, 0xf0ffd8}}, {{0x3c2814, 0x84602c, 0xc89c54, 0xf0d898, 0xfffce8}},
    {{0x180c24, 0x402858, 0x70508c, 0xb094c4, 0xf4e8ff}},
};
constexpr Ramp Gilt{{0x4a2410, 0x9a5a18, 0xe0a030, 0xffdc70, 0xfffbe0}};
constexpr Ramp PaperRamp{{0x6c4c30, 0xb89060, 0xe8cc94, 0xf8e8c0, 0xfffcec}};

float Fraction(float v) {
    return v - std::floor(v);
}
// 1 on a line of the given half width around 0, softened by one pixel's size.
float LineAt(float off, float half, float pixel) {
    return Smooth(half + pixel, half, std::fabs(off));
}

struct Painter {
    const Room& r;

    Rgba Grain(const Ramp& ramp, float tone, float along, float across, uint32_t seed) const {
        return ramp.At(tone + 0.1f * Fbm(along * 1.1f, across * 14, 3, seed));
    }

    Touch Planks(float x, float z, float pixel) const {
        float board = x / 0.3f;
        int i = FloorInt(board);
        float end = Fraction(z / 2.6f + Hash01(i, 1, r.seed)) * 2.6f, tone = 0.42f + 0.16f * Hash01(i, 2, r.seed);
        float gap = std::max(LineAt(Fraction(board + 0.5f) - 0.5f, 0.025f, pixel * 3), LineAt(end, 0.012f, pixel));
        return {Lerp(Grain(r.boards, tone, z, x, r.seed + i), r.boards.At(0.05f), 0.75f * gap)};
    }

    Touch Slabs(float x, float z, float pixel) const {
        float u = x / 1.2f + 0.5f, v = z / 1.2f;
        float eu = std::fabs(Fraction(u) - 0.5f), ev = std::fabs(Fraction(v) - 0.5f), edge = 0.5f - std::max(eu, ev);
        float tone = 0.5f + 0.12f * Hash01(FloorInt(u), FloorInt(v), r.seed) + 0.12f * Fbm(x * 2, z * 2, 4, r.seed);
        tone += 0.12f * Smooth(0.07f, 0.03f, edge) - 0.5f * Smooth(0.016f + pixel, 0.008f, edge);
        return {r.boards.At(tone)};
    }

    Touch Mats(float x, float z, float pixel) const {
        float u = x / 1.3f + 0.5f, weave = 0.03f * std::sin(x * 160) * Smooth(0.01f, 0.002f, pixel);
        float hem = std::max(Smooth(0.47f, 0.475f, std::fabs(Fraction(u) - 0.5f)),
                             0.5f * LineAt(Fraction(z / 2.2f + 0.5f * (FloorInt(u) & 1)) - 0.5f, 0.004f, pixel));
        return {Lerp(r.boards.At(0.6f + weave + 0.08f * Fbm(x * 3, z * 3, 3, r.seed)), r.wood.At(0.3f), hem)};
    }

    Touch FloorAt(float x, float z, float pixel) const {
        if (std::fabs(x) < r.carpetHalf) {
            float u = std::fabs(x) / r.carpetHalf,
                  wave = std::cos(24 * Hypotenuse(Fraction(x * 3) - 0.5f, Fraction(z * 3) - 0.5f));
            float band = std::max(Smooth(0.86f, 0.875f, u) * Smooth(0.93f, 0.915f, u),
                                  Smooth(0.8f, 0.81f, u) * Smooth(0.83f, 0.82f, u));
            return {Lerp(r.carpet.At(0.45f + 0.05f * wave + 0.05f * Noise(x * 30, z * 30, 3)),
                         Gilt.At(0.5f + 0.1f * Noise(x * 60, z * 60, 4)), band)};
        }
        return r.floor == Floor::Planks  ? Planks(x, z, pixel)
               : r.floor == Floor::Slabs ? Slabs(x, z, pixel)
                                         : Mats(x, z, pixel);
    }

    // Posts and rails around a field; u runs along the wall, v up from the floor.
    Touch Framed(float u, float v, float pixel, bool paper) const {
        float bay = 1.9f, x = Fraction(u / bay) * bay, top = r.up + r.down - 0.45f;
        float post = std::min(x, bay - x), rail = std::min({std::fabs(v - 0.95f), std::fabs(v - top), v});
        if (post < 0.09f || rail < 0.06f) {
            float round = post < 0.09f ? x < 0.1f ? 0.5f - x * 3 : 0.5f - (x - bay + 0.1f) * 3 : 0.45f;
            return {Grain(r.wood, round, v, u, r.seed)};
        }
        if (v < 0.95f) {
            float inset = std::min({post - 0.09f, v - 0.06f, 0.89f - v});
            float bevel = Smooth(0.13f, 0.09f, inset) * Smooth(0.05f, 0.08f, inset);
            return {Grain(r.wood, 0.34f + 0.18f * bevel, u, v, r.seed + 3)};
        }
        if (!paper || v > top) return {r.plaster.At(0.55f + 0.1f * Fbm(u * 2, v * 2, 4, r.seed + 5))};
        float lattice = std::max(LineAt(Fraction((x - 0.09f) / 0.245f + 0.5f) - 0.5f, 0.05f, pixel * 4),
                                 LineAt(Fraction((v - 0.95f) / 0.4f + 0.5f) - 0.5f, 0.034f, pixel * 3));
        Rgba sheet = Lerp(Rgb(r.light), Rgb(0xffffff), 0.35f + 0.12f * Fbm(u * 3, v * 3, 3, r.seed + 6));
        return {Lerp(sheet, r.wood.At(0.22f), lattice), 1 - lattice};
    }

    Touch Books(float u, float v, float) const {
        constexpr float row = 0.46f, bay = 1.3f;
        int level = FloorInt(v / row), rack = FloorInt(u / bay);
        float fv = v - level * row, fu = u - rack * bay;
        if (fv < 0.045f || fu < 0.05f || fu > bay - 0.05f) return {Grain(r.wood, 0.5f + 2 * fv, u, v, r.seed)};
        Rgba dark = r.wood.At(0.03f);
        if (Hash01(rack, level, r.seed) < 0.4f) {  // the round ends of scrolls
            float cx = Fraction(fu / 0.13f) - 0.5f, cy = Fraction((fv - 0.045f) / 0.13f) - 0.5f, d = Hypotenuse(cx, cy);
            if (fv > 0.4f || d > 0.46f) return {dark};
            return {
                Lerp(PaperRamp.At(0.62f - 0.5f * cy - 0.3f * cx - 0.35f * Smooth(0.07f, 0.03f, std::fabs(d - 0.24f))),
                     r.wood.At(0.2f), 0.3f)};
        }
        float wide = 0.075f;
        int book = FloorInt(fu / wide);
        uint32_t id = HashInt(rack * 31 + book, level, r.seed + 1);
        float tall = 0.27f + 0.1f * ((id >> 8 & 255) / 255.0f), x = Fraction(fu / wide);
        if (fv - 0.045f > tall || id % 11 == 0) return {dark};
        float round = 0.5f - 0.5f * (x - 0.4f) * (x - 0.4f) * 4 - 0.3f * Smooth(0.9f, 1, x);
        bool label = fv > 0.2f && fv < 0.3f && x > 0.25f && x < 0.75f && id % 3;
        return {Lerp(label ? PaperRamp.At(0.6f) : Spines[(id >> 16) % 5].At(round), r.wood.At(0.25f), 0.35f)};
    }

    Touch Jars(float u, float v, float) const {
        constexpr float row = 0.62f, cell = 0.46f;
        int level = FloorInt(v / row), i = FloorInt(u / cell);
        float fv = v - level * row, x = (u / cell - i - 0.5f) * 2;
        if (fv < 0.05f) return {Grain(r.wood, 0.5f + 2 * fv, u, v, r.seed)};
        uint32_t id = HashInt(i, level, r.seed + 2);
        float y = (fv - 0.05f) / (0.36f + 0.14f * (id & 255) / 255.0f);
        float half = y > 1 ? 0 : y > 0.82f ? 0.4f : 0.42f + 0.36f * std::sin(Pi * std::pow(y / 0.82f, 0.8f));
        if (std::fabs(x) >= half || id % 9 == 0) return {r.wood.At(0.04f + 0.05f * y)};
        float nx = x / half, tone = 0.52f - 0.28f * nx - 0.3f * nx * nx + 0.5f * Gaussian(nx + 0.45f, 0.12f);
        if (y > 0.82f) return {Spines[0].At(tone)};
        bool sign = std::fabs(x) + std::fabs(y - 0.45f) * 1.3f < 0.24f;
        return {sign ? PaperRamp.At(0.4f + tone * 0.5f) : Spines[(id >> 12) % 5].At(tone)};
    }
    static float Gaussian(float v, float width) { return std::exp(-v * v / (width * width)); }

    // Private boxes in tiers: a carved rail, silk curtains, a lantern.
    Touch Boxes(float u, float v, float pixel) const {
        constexpr float tall = 2.5f, bay = 2.3f;
        float fv = Fraction((v - 0.2f) / tall) * tall, x = Fraction(u / bay) * bay - bay / 2, ax = std::fabs(x);
        if (ax > bay / 2 - 0.12f) return {Grain(r.lacquer, 0.62f - 3 * (ax - bay / 2 + 0.12f), v, u, r.seed)};
        if (fv < 0.62f) {
            float bar = LineAt(fv - 0.6f, 0.035f, pixel) + LineAt(fv - 0.08f, 0.03f, pixel);
            float fret =
                std::max(LineAt(Fraction(u / 0.19f) - 0.5f, 0.09f, pixel * 4), LineAt(fv - 0.34f, 0.025f, pixel));
            return {bar > 0.5f ? Gilt.At(0.7f) : Lerp(r.wood.At(0.1f), Gilt.At(0.42f), fret * 0.8f)};
        }
        if (fv > 2.25f)
            return {Lerp(r.carpet.At(0.5f + 0.2f * std::sin(u * 30)), Gilt.At(0.7f), LineAt(fv - 2.28f, 0.03f, pixel))};
        float drape = 0.42f + 0.5f * Smooth(1.1f, 2.2f, fv) + 0.3f * Smooth(1.1f, 0.62f, fv);
        if (ax > 1.05f - drape * 0.55f) return {r.carpet.At(0.42f + 0.22f * std::sin(x * 46 + 2 * fv))};
        float lamp = Hypotenuse(x / 0.15f, (fv - 1.9f) / 0.2f);
        if (lamp < 1) return {Lerp(Rgb(0xfff4c8), Rgb(0xff8438), lamp), 1};
        float warm = std::exp(-lamp * 0.33f);
        return {Lerp(r.wood.At(0.03f), Rgb(0xc86428), 0.75f * warm), warm};
    }

    Touch Slips(float u, float v, float pixel) const {
        float x = Fraction(u / 0.17f) - 0.5f, fv = Fraction(v / 0.6f) * 0.6f;
        uint32_t id = HashInt(FloorInt(u / 0.17f), FloorInt(v / 0.6f), r.seed);
        if (std::fabs(x) > 0.4f || fv < 0.07f || fv > 0.52f || v < 0.6f || id % 7 == 0)
            return {fv > 0.54f ? Grain(r.wood, 0.55f, u, v, r.seed) : r.wood.At(0.08f)};
        float ink = LineAt(x, 0.11f, pixel * 4) * (Noise(x * 9, fv * 60, id) > -0.1f) * Smooth(0.12f, 0.14f, fv) *
                    Smooth(0.42f, 0.4f, fv);
        return {Lerp(PaperRamp.At(0.55f + 0.2f * (id >> 9 & 7) / 7.0f - 0.2f * x), Rgb(0x281c20), 0.8f * ink)};
    }

    Touch Masonry(float u, float v, float pixel) const {
        float row = v / 0.62f, x = u / 1.25f + (FloorInt(row) & 1 ? 0.5f : 0);
        float edge = std::min(0.5f - std::fabs(Fraction(x) - 0.5f), (0.5f - std::fabs(Fraction(row) - 0.5f)) * 0.6f);
        float tone = 0.36f + 0.16f * Hash01(FloorInt(x), FloorInt(row), r.seed) + 0.2f * Fbm(u * 2, v * 2, 5, r.seed);
        return {r.plaster.At(tone + 0.1f * Smooth(0.07f, 0.03f, edge) - 0.5f * Smooth(0.018f + pixel, 0.008f, edge))};
    }

    Touch Curtain(float u, float v, float) const {
        float fold = std::sin(u * 17 + 0.6f * std::sin(v * 1.7f + u)), hem = LineAt(v - 0.3f, 0.04f, 0.01f);
        return {Lerp(r.carpet.At(0.42f + 0.24f * fold + 0.05f * v), Gilt.At(0.55f + 0.2f * fold), hem)};
    }

    Touch WallAt(Wall kind, float u, float v, float pixel) const {
        switch (kind) {
            case Wall::Books:
                return Books(u, v, pixel);
            case Wall::Jars:
                return Jars(u, v, pixel);
            case Wall::Boxes:
                return Boxes(u, v, pixel);
            case Wall::Slips:
                return Slips(u, v, pixel);
            case Wall::Stone:
                return Masonry(u, v, pixel);
            case Wall::Curtains:
                return Curtain(u, v, pixel);
            default:
                return Framed(u, v, pixel, kind == Wall::Screens);
        }
    }

    // Beams across the room, with painted coffers between them.
    Touch Ceiling(float x, float z, float pixel) const {
        float beam = Fraction(z / 1.6f) * 1.6f, u = std::fabs(Fraction(x / 1.2f) - 0.5f) * 1.2f;
        if (beam < 0.24f) return {Grain(r.wood, 0.3f + beam, x, z, r.seed + 7)};
        float ring = Hypotenuse(Fraction(x / 1.2f) - 0.5f, (beam - 0.92f) / 1.2f);
        float gold = std::max(LineAt(ring - 0.3f, 0.018f, pixel * 2), LineAt(u - 0.57f, 0.02f, pixel));
        return {Lerp(r.wood.At(0.12f), Gilt.At(0.35f), 0.6f * gold)};
    }

    // The nearest column on the ray (dx, dy, 1), if any: distance along it, or 0.
    float ColumnOn(float dx, float limit, float& turn) const {
        constexpr float radius = 0.27f;
        for (float z = r.columnFrom; r.columnSide > 0 && z < std::min(limit, r.deep); z += r.columnStep)
            for (float cx : {-r.columnSide, r.columnSide}) {
                float off = (dx * z - cx) / std::sqrt(dx * dx + 1);  // the ray's distance from its axis
                if (std::fabs(off) >= radius) continue;
                turn = off / radius;
                return z - std::sqrt(radius * radius - off * off);
            }
        return 0;
    }

    Touch Column(float turn, float v, float pixel) const {
        float top = r.up + r.down,
              tone = 0.52f - 0.34f * turn - 0.35f * turn * turn + 0.4f * Gaussian(turn + 0.5f, 0.16f);
        if (v < 0.22f) return {r.plaster.At(tone - 0.1f)};
        float band = std::max({LineAt(v - 0.34f, 0.05f, pixel), LineAt(v - top + 0.5f, 0.05f, pixel),
                               LineAt(v - top + 0.8f, 0.03f, pixel)});
        return {Lerp(r.lacquer.At(tone), Gilt.At(tone + 0.1f), band)};
    }

    struct Hit {
        int part = 0;  // what was met, for the ink lines
        float depth = 0;
        Rgba colour{};
    };

    // What is seen through a point of the picture, where the light is a little brighter or darker.
    Hit Trace(float px, float py, float dapple) const {
        float dx = (px - r.eye.x) / r.focal, dy = (py - r.eye.y) / r.focal, far = r.deep, turn = 0;
        int part = 1;
        auto nearer = [&](float t, int id) {
            if (t > 0 && t < far) far = t, part = id;
        };
        nearer(dy > 0 ? r.down / dy : 0, 2);
        nearer(dy < 0 ? -r.up / dy : 0, 3);
        nearer(dx != 0 ? r.side / std::fabs(dx) : 0, dx < 0 ? 4 : 5);
        float post = ColumnOn(dx, far, turn);
        if (post > 0) far = post, part = 6 + int(post / r.columnStep) * 2 + (dx > 0);
        float x = dx * far, v = r.down - dy * far, pixel = far / r.focal;
        Touch t = post > 0    ? Column(turn, v, pixel)
                  : part == 1 ? r.back == Wall::Open ? Touch{} : WallAt(r.back, x + 100.95f, v, pixel)
                  : part == 2 ? FloorAt(x, far, pixel)
                  : part == 3 ? Ceiling(x, far, pixel)
                              : WallAt(r.walls, far + 50, v, pixel);
        if (t.colour[3] == 0) return {part, far, Rgba{}};
        float deep = far / r.deep, shade = 0.66f + 0.46f * deep - 0.2f * (part == 3) - 0.12f * (part == 5);
        float corner = std::min({part == 2 ? 9 : v, part == 3 ? 9 : r.up + r.down - v, part == 1 ? 9 : r.deep - far,
                                 part == 4 || part == 5 ? 9 : r.side - std::fabs(x)});
        if (part < 6) shade *= 0.7f + 0.3f * Smooth(0, 0.9f, corner);  // light does not reach into corners
        shade *= 1 + 0.09f * dapple;
        float pool = part == 2 ? Gaussian(x, r.side * 0.6f) * Smooth(0.1f, 0.8f, deep) : 0;
        Rgba c = Lerp(ScaleRgb(t.colour, std::min(1.1f, shade)), t.colour, t.glow);
        return {part == 2 && std::fabs(x) < r.carpetHalf ? 0 : part, far,
                Screen(c, Rgb(r.light) * (0.14f * deep * deep + 0.15f * pool))};
    }
};

}  // namespace

void PaintRoom(Image& canvas, const Room& room) {
    const Painter painter{room};
    Grid<int> part(canvas.w, canvas.h);
    EachPixel(canvas.w, canvas.h, [&](int x, int y) {
        Rgba sum{};
        float dapple = Fbm((x + 0.5f) * 0.006f, (y + 0.5f) * 0.006f, 4, room.seed + 9);
        for (auto [dx, dy] : {Vec{0.12f, 0.37f}, {0.62f, 0.12f}, {0.87f, 0.62f}, {0.37f, 0.87f}}) {
            Painter::Hit hit = painter.Trace(x + dx, y + dy, dapple);
            sum += hit.colour * 0.25f;
            part.At(x, y) = hit.part;
        }
        canvas.At(x, y) = Over(sum, canvas.At(x, y));
    });
    const Image lit = canvas;
    float foot = room.eye.y + room.down * room.focal / room.deep;  // the polished floor mirrors what stands behind it
    EachPixel(canvas.w, canvas.h, [&](int x, int y) {
        Rgba& c = canvas.At(x, y);
        int here = part.At(x, y);
        if (here == 2 && room.floor != Floor::Mats && y > foot)
            c = Screen(c, lit.Clamped(x, int(2 * foot - y + 5 * Noise(x * 0.05f, y * 0.05f, 3))) *
                              (0.3f * Smooth(foot + 0.35f * canvas.h, foot, float(y))));
        auto differs = [&](int px, int py) {  // a carpet (0) lies flat on the floor (2)
            int there = part.Clamped(px, py);
            return here != there && here + there != 2;
        };
        if (differs(x + 1, y) || differs(x, y + 1) || differs(x - 1, y) || differs(x, y - 1))
            c = Lerp(c, Rgb(0x180c10), 0.6f);
    });
}

}  // namespace Veltrane::Scenery
