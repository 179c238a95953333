#include "Room.h"

namespace Veltrane::Scenery {

namespace {

// What a ray meets: a colour from a ramp, lit or glowing by itself.
struct Touch {
    Rgba colour{};
    float glow = 0;  // 1 = shines by itself
};

constexpr Ramp kSpines[] = {
    {{0x2c0c10, 0x6c1c20, 0xa83430, 0xe07850, 0xffd8a8}}, {{0x0c1830, 0x1c3c6c, 0x3c70a8, 0x84b8dc, 0xe8f8ff}},
    {{0x0c2420, 0x1c5444, 0x3c8c68, 0x90c894, 0xf0ffd8}}, {{0x3c2814, 0x84602c, 0xc89c54, 0xf0d898, 0xfffce8}},
    {{0x180c24, 0x402858, 0x70508c, 0xb094c4, 0xf4e8ff}},
};
constexpr Ramp kGilt{{0x4a2410, 0x9a5a18, 0xe0a030, 0xffdc70, 0xfffbe0}};
constexpr Ramp kSheet{{0x6c4c30, 0xb89060, 0xe8cc94, 0xf8e8c0, 0xfffcec}};

float fraction(float v) { return v - std::floor(v); }
// 1 on a line of the given half width around 0, softened by one pixel's size.
float lineAt(float off, float half, float pixel) { return smooth(half + pixel, half, std::fabs(off)); }

struct Painter {
    const Room& r;

    Rgba grain(const Ramp& ramp, float tone, float along, float across, uint32_t seed) const {
        return ramp.at(tone + 0.1f * fbm(along * 1.1f, across * 14, 3, seed));
    }

    Touch planks(float x, float z, float pixel) const {
        float board = x / 0.3f;
        int i = floorInt(board);
        float end = fraction(z / 2.6f + hash01(i, 1, r.seed)) * 2.6f, tone = 0.42f + 0.16f * hash01(i, 2, r.seed);
        float gap = std::max(lineAt(fraction(board + 0.5f) - 0.5f, 0.025f, pixel * 3), lineAt(end, 0.012f, pixel));
        return {lerp(grain(r.boards, tone, z, x, r.seed + i), r.boards.at(0.05f), 0.75f * gap)};
    }

    Touch slabs(float x, float z, float pixel) const {
        float u = x / 1.2f + 0.5f, v = z / 1.2f;
        float eu = std::fabs(fraction(u) - 0.5f), ev = std::fabs(fraction(v) - 0.5f), edge = 0.5f - std::max(eu, ev);
        float tone = 0.5f + 0.12f * hash01(floorInt(u), floorInt(v), r.seed) + 0.12f * fbm(x * 2, z * 2, 4, r.seed);
        tone += 0.12f * smooth(0.07f, 0.03f, edge) - 0.5f * smooth(0.016f + pixel, 0.008f, edge);
        return {r.boards.at(tone)};
    }

    Touch mats(float x, float z, float pixel) const {
        float u = x / 1.3f + 0.5f, weave = 0.03f * std::sin(x * 160) * smooth(0.01f, 0.002f, pixel);
        float hem = std::max(smooth(0.47f, 0.475f, std::fabs(fraction(u) - 0.5f)),
                             0.5f * lineAt(fraction(z / 2.2f + 0.5f * (floorInt(u) & 1)) - 0.5f, 0.004f, pixel));
        return {lerp(r.boards.at(0.6f + weave + 0.08f * fbm(x * 3, z * 3, 3, r.seed)), r.wood.at(0.3f), hem)};
    }

    Touch floorAt(float x, float z, float pixel) const {
        if (std::fabs(x) < r.carpetHalf) {
            float u = std::fabs(x) / r.carpetHalf,
                  wave = std::cos(24 * hypotenuse(fraction(x * 3) - 0.5f, fraction(z * 3) - 0.5f));
            float band = std::max(smooth(0.86f, 0.875f, u) * smooth(0.93f, 0.915f, u),
                                  smooth(0.8f, 0.81f, u) * smooth(0.83f, 0.82f, u));
            return {lerp(r.carpet.at(0.45f + 0.05f * wave + 0.05f * noise(x * 30, z * 30, 3)),
                         kGilt.at(0.5f + 0.1f * noise(x * 60, z * 60, 4)), band)};
        }
        return r.floor == Floor::Planks  ? planks(x, z, pixel)
               : r.floor == Floor::Slabs ? slabs(x, z, pixel)
                                         : mats(x, z, pixel);
    }

    // Posts and rails around a field; u runs along the wall, v up from the floor.
    Touch framed(float u, float v, float pixel, bool paper) const {
        float bay = 1.9f, x = fraction(u / bay) * bay, top = r.up + r.down - 0.45f;
        float post = std::min(x, bay - x), rail = std::min({std::fabs(v - 0.95f), std::fabs(v - top), v});
        if (post < 0.09f || rail < 0.06f) {
            float round = post < 0.09f ? x < 0.1f ? 0.5f - x * 3 : 0.5f - (x - bay + 0.1f) * 3 : 0.45f;
            return {grain(r.wood, round, v, u, r.seed)};
        }
        if (v < 0.95f) {
            float inset = std::min({post - 0.09f, v - 0.06f, 0.89f - v});
            float bevel = smooth(0.13f, 0.09f, inset) * smooth(0.05f, 0.08f, inset);
            return {grain(r.wood, 0.34f + 0.18f * bevel, u, v, r.seed + 3)};
        }
        if (!paper || v > top) return {r.plaster.at(0.55f + 0.1f * fbm(u * 2, v * 2, 4, r.seed + 5))};
        float lattice = std::max(lineAt(fraction((x - 0.09f) / 0.245f + 0.5f) - 0.5f, 0.05f, pixel * 4),
                                 lineAt(fraction((v - 0.95f) / 0.4f + 0.5f) - 0.5f, 0.034f, pixel * 3));
        Rgba sheet = lerp(rgb(r.light), rgb(0xffffff), 0.35f + 0.12f * fbm(u * 3, v * 3, 3, r.seed + 6));
        return {lerp(sheet, r.wood.at(0.22f), lattice), 1 - lattice};
    }

    Touch books(float u, float v, float) const {
        constexpr float row = 0.46f, bay = 1.3f;
        int level = floorInt(v / row), rack = floorInt(u / bay);
        float fv = v - level * row, fu = u - rack * bay;
        if (fv < 0.045f || fu < 0.05f || fu > bay - 0.05f) return {grain(r.wood, 0.5f + 2 * fv, u, v, r.seed)};
        Rgba dark = r.wood.at(0.03f);
        if (hash01(rack, level, r.seed) < 0.4f) {  // the round ends of scrolls
            float cx = fraction(fu / 0.13f) - 0.5f, cy = fraction((fv - 0.045f) / 0.13f) - 0.5f, d = hypotenuse(cx, cy);
            if (fv > 0.4f || d > 0.46f) return {dark};
            return {lerp(kSheet.at(0.62f - 0.5f * cy - 0.3f * cx - 0.35f * smooth(0.07f, 0.03f, std::fabs(d - 0.24f))),
                         r.wood.at(0.2f), 0.3f)};
        }
        float wide = 0.075f;
        int book = floorInt(fu / wide);
        uint32_t id = hashInt(rack * 31 + book, level, r.seed + 1);
        float tall = 0.27f + 0.1f * ((id >> 8 & 255) / 255.0f), x = fraction(fu / wide);
        if (fv - 0.045f > tall || id % 11 == 0) return {dark};
        float round = 0.5f - 0.5f * (x - 0.4f) * (x - 0.4f) * 4 - 0.3f * smooth(0.9f, 1, x);
        bool label = fv > 0.2f && fv < 0.3f && x > 0.25f && x < 0.75f && id % 3;
        return {lerp(label ? kSheet.at(0.6f) : kSpines[(id >> 16) % 5].at(round), r.wood.at(0.25f), 0.35f)};
    }

    Touch jars(float u, float v, float) const {
        constexpr float row = 0.62f, cell = 0.46f;
        int level = floorInt(v / row), i = floorInt(u / cell);
        float fv = v - level * row, x = (u / cell - i - 0.5f) * 2;
        if (fv < 0.05f) return {grain(r.wood, 0.5f + 2 * fv, u, v, r.seed)};
        uint32_t id = hashInt(i, level, r.seed + 2);
        float y = (fv - 0.05f) / (0.36f + 0.14f * (id & 255) / 255.0f);
        float half = y > 1 ? 0 : y > 0.82f ? 0.4f : 0.42f + 0.36f * std::sin(kPi * std::pow(y / 0.82f, 0.8f));
        if (std::fabs(x) >= half || id % 9 == 0) return {r.wood.at(0.04f + 0.05f * y)};
        float nx = x / half, tone = 0.52f - 0.28f * nx - 0.3f * nx * nx + 0.5f * gaussian(nx + 0.45f, 0.12f);
        if (y > 0.82f) return {kSpines[0].at(tone)};
        bool sign = std::fabs(x) + std::fabs(y - 0.45f) * 1.3f < 0.24f;
        return {sign ? kSheet.at(0.4f + tone * 0.5f) : kSpines[(id >> 12) % 5].at(tone)};
    }
    static float gaussian(float v, float width) { return std::exp(-v * v / (width * width)); }

    // Private boxes in tiers: a carved rail, silk curtains, a lantern.
    Touch boxes(float u, float v, float pixel) const {
        constexpr float tall = 2.5f, bay = 2.3f;
        float fv = fraction((v - 0.2f) / tall) * tall, x = fraction(u / bay) * bay - bay / 2, ax = std::fabs(x);
        if (ax > bay / 2 - 0.12f) return {grain(r.lacquer, 0.62f - 3 * (ax - bay / 2 + 0.12f), v, u, r.seed)};
        if (fv < 0.62f) {
            float bar = lineAt(fv - 0.6f, 0.035f, pixel) + lineAt(fv - 0.08f, 0.03f, pixel);
            float fret =
                std::max(lineAt(fraction(u / 0.19f) - 0.5f, 0.09f, pixel * 4), lineAt(fv - 0.34f, 0.025f, pixel));
            return {bar > 0.5f ? kGilt.at(0.7f) : lerp(r.wood.at(0.1f), kGilt.at(0.42f), fret * 0.8f)};
        }
        if (fv > 2.25f)
            return {
                lerp(r.carpet.at(0.5f + 0.2f * std::sin(u * 30)), kGilt.at(0.7f), lineAt(fv - 2.28f, 0.03f, pixel))};
        float drape = 0.42f + 0.5f * smooth(1.1f, 2.2f, fv) + 0.3f * smooth(1.1f, 0.62f, fv);
        if (ax > 1.05f - drape * 0.55f) return {r.carpet.at(0.42f + 0.22f * std::sin(x * 46 + 2 * fv))};
        float lamp = hypotenuse(x / 0.15f, (fv - 1.9f) / 0.2f);
        if (lamp < 1) return {lerp(rgb(0xfff4c8), rgb(0xff8438), lamp), 1};
        float warm = std::exp(-lamp * 0.33f);
        return {lerp(r.wood.at(0.03f), rgb(0xc86428), 0.75f * warm), warm};
    }

    Touch slips(float u, float v, float pixel) const {
        float x = fraction(u / 0.17f) - 0.5f, fv = fraction(v / 0.6f) * 0.6f;
        uint32_t id = hashInt(floorInt(u / 0.17f), floorInt(v / 0.6f), r.seed);
        if (std::fabs(x) > 0.4f || fv < 0.07f || fv > 0.52f || v < 0.6f || id % 7 == 0)
            return {fv > 0.54f ? grain(r.wood, 0.55f, u, v, r.seed) : r.wood.at(0.08f)};
        float ink = lineAt(x, 0.11f, pixel * 4) * (noise(x * 9, fv * 60, id) > -0.1f) * smooth(0.12f, 0.14f, fv) *
                    smooth(0.42f, 0.4f, fv);
        return {lerp(kSheet.at(0.55f + 0.2f * (id >> 9 & 7) / 7.0f - 0.2f * x), rgb(0x281c20), 0.8f * ink)};
    }

    Touch masonry(float u, float v, float pixel) const {
        float row = v / 0.62f, x = u / 1.25f + (floorInt(row) & 1 ? 0.5f : 0);
        float edge = std::min(0.5f - std::fabs(fraction(x) - 0.5f), (0.5f - std::fabs(fraction(row) - 0.5f)) * 0.6f);
        float tone = 0.36f + 0.16f * hash01(floorInt(x), floorInt(row), r.seed) + 0.2f * fbm(u * 2, v * 2, 5, r.seed);
        return {r.plaster.at(tone + 0.1f * smooth(0.07f, 0.03f, edge) - 0.5f * smooth(0.018f + pixel, 0.008f, edge))};
    }

    Touch curtain(float u, float v, float) const {
        float fold = std::sin(u * 17 + 0.6f * std::sin(v * 1.7f + u)), hem = lineAt(v - 0.3f, 0.04f, 0.01f);
        return {lerp(r.carpet.at(0.42f + 0.24f * fold + 0.05f * v), kGilt.at(0.55f + 0.2f * fold), hem)};
    }

    Touch wallAt(Wall kind, float u, float v, float pixel) const {
        switch (kind) {
            case Wall::Books:
                return books(u, v, pixel);
            case Wall::Jars:
                return jars(u, v, pixel);
            case Wall::Boxes:
                return boxes(u, v, pixel);
            case Wall::Slips:
                return slips(u, v, pixel);
            case Wall::Stone:
                return masonry(u, v, pixel);
            case Wall::Curtains:
                return curtain(u, v, pixel);
            default:
                return framed(u, v, pixel, kind == Wall::Screens);
        }
    }

    // Beams across the room, with painted coffers between them.
    Touch ceiling(float x, float z, float pixel) const {
        float beam = fraction(z / 1.6f) * 1.6f, u = std::fabs(fraction(x / 1.2f) - 0.5f) * 1.2f;
        if (beam < 0.24f) return {grain(r.wood, 0.3f + beam, x, z, r.seed + 7)};
        float ring = hypotenuse(fraction(x / 1.2f) - 0.5f, (beam - 0.92f) / 1.2f);
        float gold = std::max(lineAt(ring - 0.3f, 0.018f, pixel * 2), lineAt(u - 0.57f, 0.02f, pixel));
        return {lerp(r.wood.at(0.12f), kGilt.at(0.35f), 0.6f * gold)};
    }

    // The nearest column on the ray (dx, dy, 1), if any: distance along it, or 0.
    float columnOn(float dx, float limit, float& turn) const {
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

    Touch column(float turn, float v, float pixel) const {
        float top = r.up + r.down,
              tone = 0.52f - 0.34f * turn - 0.35f * turn * turn + 0.4f * gaussian(turn + 0.5f, 0.16f);
        if (v < 0.22f) return {r.plaster.at(tone - 0.1f)};
        float band = std::max({lineAt(v - 0.34f, 0.05f, pixel), lineAt(v - top + 0.5f, 0.05f, pixel),
                               lineAt(v - top + 0.8f, 0.03f, pixel)});
        return {lerp(r.lacquer.at(tone), kGilt.at(tone + 0.1f), band)};
    }

    struct Hit {
        int part = 0;  // what was met, for the ink lines
        float depth = 0;
        Rgba colour{};
    };

    Hit trace(float px, float py) const {
        float dx = (px - r.eye.x) / r.focal, dy = (py - r.eye.y) / r.focal, far = r.deep, turn = 0;
        int part = 1;
        auto nearer = [&](float t, int id) {
            if (t > 0 && t < far) far = t, part = id;
        };
        nearer(dy > 0 ? r.down / dy : 0, 2);
        nearer(dy < 0 ? -r.up / dy : 0, 3);
        nearer(dx != 0 ? r.side / std::fabs(dx) : 0, dx < 0 ? 4 : 5);
        float post = columnOn(dx, far, turn);
        if (post > 0) far = post, part = 6 + int(post / r.columnStep) * 2 + (dx > 0);
        float x = dx * far, v = r.down - dy * far, pixel = far / r.focal;
        Touch t = post > 0    ? column(turn, v, pixel)
                  : part == 1 ? r.back == Wall::Open ? Touch{} : wallAt(r.back, x + 100.95f, v, pixel)
                  : part == 2 ? floorAt(x, far, pixel)
                  : part == 3 ? ceiling(x, far, pixel)
                              : wallAt(r.walls, far + 50, v, pixel);
        if (t.colour[3] == 0) return {part, far, Rgba{}};
        float deep = far / r.deep, shade = 0.66f + 0.46f * deep - 0.2f * (part == 3) - 0.12f * (part == 5);
        float corner = std::min({part == 2 ? 9 : v, part == 3 ? 9 : r.up + r.down - v, part == 1 ? 9 : r.deep - far,
                                 part == 4 || part == 5 ? 9 : r.side - std::fabs(x)});
        if (part < 6) shade *= 0.7f + 0.3f * smooth(0, 0.9f, corner);  // light does not reach into corners
        shade *= 1 + 0.09f * fbm(px * 0.006f, py * 0.006f, 4, r.seed + 9);
        float pool = part == 2 ? gaussian(x, r.side * 0.6f) * smooth(0.1f, 0.8f, deep) : 0;
        Rgba c = lerp(scaleRgb(t.colour, std::min(1.1f, shade)), t.colour, t.glow);
        return {part == 2 && std::fabs(x) < r.carpetHalf ? 0 : part, far,
                screen(c, rgb(r.light) * (0.14f * deep * deep + 0.15f * pool))};
    }
};

}  // namespace

void paintRoom(Image& canvas, const Room& room) {
    const Painter painter{room};
    Grid<int> part(canvas.w, canvas.h);
    eachPixel(canvas.w, canvas.h, [&](int x, int y) {
        Rgba sum{};
        for (auto [dx, dy] : {Vec{0.12f, 0.37f}, {0.62f, 0.12f}, {0.87f, 0.62f}, {0.37f, 0.87f}}) {
            Painter::Hit hit = painter.trace(x + dx, y + dy);
            sum += hit.colour * 0.25f;
            part.at(x, y) = hit.part;
        }
        canvas.at(x, y) = over(sum, canvas.at(x, y));
    });
    const Image lit = canvas;
    float foot = room.eye.y + room.down * room.focal / room.deep;  // the polished floor mirrors what stands behind it
    eachPixel(canvas.w, canvas.h, [&](int x, int y) {
        Rgba& c = canvas.at(x, y);
        int here = part.at(x, y);
        if (here == 2 && room.floor != Floor::Mats && y > foot)
            c = screen(c, lit.clamped(x, int(2 * foot - y + 5 * noise(x * 0.05f, y * 0.05f, 3))) *
                              (0.3f * smooth(foot + 0.35f * canvas.h, foot, float(y))));
        auto differs = [&](int px, int py) {  // a carpet (0) lies flat on the floor (2)
            int there = part.clamped(px, py);
            return here != there && here + there != 2;
        };
        if (differs(x + 1, y) || differs(x, y + 1) || differs(x - 1, y) || differs(x, y - 1))
            c = lerp(c, rgb(0x180c10), 0.6f);
    });
}

}  // namespace Veltrane::Scenery
