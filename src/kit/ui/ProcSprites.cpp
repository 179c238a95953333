#include "ui/ProcSprites.h"

#include <array>
#include <charconv>
#include <map>
#include <random>

#include "engine/base/Maths.h"
#include "engine/base/Numbers.h"
#include "engine/render/Pictures.h"

namespace Veltrane::UI::ProcSprites {

static constexpr Color Nothing{0, 0, 0, 0};

static std::map<std::string, Sprite, std::less<>> Cache;

static Color Light(float alpha) {
    return {1, 1, 1, Clamp01(alpha)};
}

static uint8_t Byte(float channel) {
    return uint8_t(RoundEven(Clamp01(channel) * 255));
}

static std::string Name(const Color& c) {
    char text[9];
    std::snprintf(text, sizeof text, "%02X%02X%02X%02X", Byte(c.r), Byte(c.g), Byte(c.b), Byte(c.a));
    return text;
}

static std::string Name(const std::optional<Color>& color) {
    return color ? Name(*color) : "-";
}

static std::string Name(float number) {
    char text[32];
    return {text, std::to_chars(text, std::end(text), number).ptr};
}

static std::string Name(int number) {
    return std::to_string(number);
}

static std::string Name(bool flag) {
    return flag ? "True" : "False";
}

// Row 0 is the lowest.
template <class Shade>
static Pixels Shaded(int w, int h, const Shade& shade) {
    Pixels pixels(w, h);
    for (int y = 0; y < h; y++) {
        for (int x = 0; x < w; x++) {
            const Color c = shade(x, y);
            uint8_t* pixel = pixels.At(x, h - 1 - y);
            pixel[0] = Byte(c.r);
            pixel[1] = Byte(c.g);
            pixel[2] = Byte(c.b);
            pixel[3] = Byte(c.a);
        }
    }
    return pixels;
}

// `shade` may run later and on a worker: it captures values.
template <class Shade>
static Sprite& Draw(const std::string& key, int w, int h, const Shade& shade) {
    if (auto known = Cache.find(key); known != Cache.end()) return known->second;
    return Cache.emplace(key, Pictures::Compute(key, w, h, [=] { return Shaded(w, h, shade); })).first->second;
}

static Vec2 Middle(int x, int y) {
    return {float(x) + 0.5f, float(y) + 0.5f};
}

static float Apart(Vec2 a, Vec2 b) {
    return (a - b).Length();
}

float RoundedDist(float px, float py, float w, float h, float r) {
    float cx = px < r ? r : px > w - r ? w - r : px;
    float cy = py < r ? r : py > h - r ? h - r : py;
    return Apart({px, py}, {cx, cy}) - r;
}

float PolyDist(Vec2 p, std::span<const Vec2> polygon) {
    float nearest = 1e30f;
    bool inside = false;
    for (size_t i = 0; i < polygon.size(); i++) {
        Vec2 a = polygon[i], b = polygon[i ? i - 1 : polygon.size() - 1], along = b - a, to = p - a;
        float t = Clamp01((to.x * along.x + to.y * along.y) / (along.x * along.x + along.y * along.y));
        nearest = std::min(nearest, Apart(p, a + along * t));
        if ((p.y < b.y) != (p.y < a.y) && p.x < a.x + along.x * (p.y - a.y) / along.y) inside = !inside;
    }
    return inside ? -nearest : nearest;
}

float HeartF(float x, float y, float scale) {
    x /= scale;
    y /= scale;
    float round = x * x + y * y - 1;
    return round * round * round - x * x * y * y * y;
}

float Smooth01(float t) {
    t = Clamp01(t);
    return t * t * (3 - 2 * t);
}

float Hash1(float i, float seed) {
    float t = std::sin(127.1f * i + 311.7f * seed) * 43758.547f;
    return t - std::floor(t);
}

float Noise1(float x, float seed) {
    float i = std::floor(x), from = Hash1(i, seed);
    return from + (Hash1(i + 1, seed) - from) * Smooth01(x - i);
}

Sprite White(bool leftPivot) {
    Sprite& sprite = Draw("white" + Name(leftPivot), 4, 4, [](int, int) { return Light(1); });
    sprite.pixelsPerUnit = 4;
    if (leftPivot) sprite.pivot = {0, 0.5f};
    return sprite;
}

Sprite Gradient(const Color& top, const Color& bottom) {
    return Draw("grad" + Name(top) + Name(bottom), 2, 64,
                [=](int, int y) { return bottom.Toward(top, float(y) / 63); });
}

Sprite Rounded(int radius, const Color& fill, const Color& border, int borderPx, const std::optional<Color>& lip,
               int lipPx, const std::optional<Color>& top) {
    std::string key = "rr" + Name(radius);
    for (const std::string& part : {Name(fill), Name(border), Name(borderPx), Name(lip), Name(lipPx), Name(top)})
        key += '_' + part;
    const float r = float(radius), rim = float(borderPx), foot = float(borderPx + lipPx);
    const int w = 2 * radius + 8, h = w + lipPx;
    auto face = [=](int y) {
        if (lip && lipPx > 0 && float(y) < foot) return *lip;
        if (!top) return fill;
        const float span = float(h) - rim - foot, v = span == 0 ? 0 : Clamp01((float(y) - foot) / span);
        return fill.Toward(*top, v * v);
    };
    Sprite& sprite = Draw(key, w, h, [=](int x, int y) {
        const float d = RoundedDist(float(x) + 0.5f, float(y) + 0.5f, float(w), float(h), r),
                    a = std::min(0.5f - d, 1.f);
        if (a <= 0) return Nothing;
        return (d > -rim ? border : face(y)).Faded(a);
    });
    sprite.borders = {r + 3, r + 3 + float(lipPx), r + 3, r + 3};
    return sprite;
}

Sprite Circle(int size, const Color& fill, const Color& border, int borderPx) {
    const float c = float(size) / 2;
    return Draw("ci" + Name(size) + '_' + Name(fill) + '_' + Name(border) + '_' + Name(borderPx), size, size,
                [=](int x, int y) {
                    const float d = Apart(Middle(x, y), {c, c}) - (c - 1);
                    return (d > -float(borderPx) ? border : fill).Faded(Clamp01(0.5f - d));
                });
}

Sprite Glow(int size, float power) {
    const float c = float(size) / 2;
    return Draw("glow" + Name(size) + '_' + Name(power), size, size, [=](int x, int y) {
        return Light(std::pow(Clamp01(1 - Apart(Middle(x, y), {c, c}) / c), power));
    });
}

Sprite SoftPill() {
    Sprite& sprite = Draw("softpill", 128, 64, [](int x, int y) {
        const Vec2 p = Middle(x, y), d{(p.x - std::clamp(p.x, 32.f, 96.f)) / 32, (p.y - 32) / 32};
        return Light(Smooth01((1 - d.Length()) / 0.55f));
    });
    sprite.borders = {32, 0, 32, 0};
    return sprite;
}

Sprite Shadow() {
    return Draw("shadow", 128, 48, [](int x, int y) {
        const Vec2 p = Middle(x, y), d{(p.x - 64) / 64, (p.y - 24) / 24};
        return Color{0, 0, 0, 0.55f * Clamp01(1 - d.Length())};
    });
}

Sprite GroundShadow() {
    return Draw("ground_shadow", 168, 152, [](int x, int y) {
        const Vec2 p = Middle(x, y), d{(p.x - 84) / 84, (p.y - 76) / 76};
        const float in = 1 - d.Length();
        return Color{0.03f, 0.02f, 0.08f, 0.42f * Smooth01(3.5f * in) + 0.3f * Smooth01(1.4f * in)};
    });
}

Sprite BandH(float edge) {
    char key[32];
    std::snprintf(key, sizeof key, "bandh%.2f", double(edge));
    return Draw(key, 256, 2, [=](int x, int) {
        return Light(Smooth01(float(std::min(x, 255 - x)) / (std::max(edge, 0.01f) * 256)));
    });
}

Sprite Crescent() {
    return Draw("crescent", 256, 256, [](int x, int y) {
        const float a = (float(y) - 128) / 128, fade = Clamp01(1 - 0.9f * std::abs(a));
        const float outer = Clamp01((1 - Vec2{a, (float(x) - 89.6f) / 128}.Length()) * 6);
        const float inner = Clamp01((Vec2{a, (float(x) - 56.32f) / 128}.Length() - 0.93f) * 5);
        return Light(outer * inner * fade);
    });
}

Sprite Star(bool on) {
    std::array<Vec2, 10> shape;
    for (int k = 0; k < 10; k++) {
        const float angle = float(k) * Pi / 5 + Pi / 2, r = k % 2 ? 20.16f : 46.08f;
        shape[size_t(k)] = {48 + r * std::cos(angle), 48 + r * std::sin(angle) - 2.88f};
    }
    const Color low = on ? Color{0.98f, 0.62f, 0.12f} : Color{0.30f, 0.32f, 0.40f};
    const Color high = on ? Color{1, 0.93f, 0.45f} : Color{0.45f, 0.47f, 0.56f};
    return Draw("star" + Name(on), 96, 96, [=](int x, int y) {
        const float d = PolyDist(Middle(x, y), shape), a = std::min(0.5f - d, 1.f);
        if (a <= 0) return Nothing;
        if (d > -4.5f) return Color{0.12f, 0.08f, 0.05f, a};
        const Color body = low.Toward(high, Clamp01(float(y) / 96));
        return (on && y > 52 && d > -9 ? body.Toward({}, 0.25f) : body).Faded(a);
    });
}

Sprite Heart() {
    return Draw("heart", 64, 64, [](int x, int y) {
        int within = 0, covered = 0;
        for (int k = 0; k < 4; k++) {
            for (int l = 0; l < 4; l++) {
                const float u = (float(x) + (float(l) + 0.5f) / 4) / 64, v = (float(y) + (float(k) + 0.5f) / 4) / 64;
                const Vec2 p{(u - 0.5f) * 2.7f, (v - 0.47f) * 2.7f};
                within += HeartF(p.x, p.y, 1) <= 0;
                covered += HeartF(p.x, p.y, 1.13f) <= 0;
            }
        }
        if (covered == 0) return Nothing;
        const Color body = Color{0.90f, 0.20f, 0.36f}.Toward({1, 0.64f, 0.74f}, Clamp01(float(y) / 64));
        Color color = Color{0.33f, 0.05f, 0.12f}.Toward(body, float(within) / 16);
        const float left = float(x) / 64 - 0.33f, up = float(y) / 64 - 0.66f;
        if (within > 14 && left * left + up * up < 0.006f) color = color.Toward({}, 0.6f);
        return color.Faded(float(covered) / 16);
    });
}

Sprite UpBadge() {
    static constexpr std::array<Vec2, 7> arrow{{{32, 50}, {49, 31}, {39, 31}, {39, 14}, {25, 14}, {25, 31}, {15, 31}}};
    return Draw("upbadge", 64, 64, [](int x, int y) {
        const float d = Apart(Middle(x, y), {32, 32}), a = std::min(31 - d, 1.f);
        if (a <= 0) return Nothing;
        const float t = Clamp01(float(y) / 64 + 0.25f);
        Color color = d > 27 ? Color() : Color{0.05f + 0.11f * t, 0.35f + 0.37f * t, 0.16f + 0.20f * t};
        if (const float q = PolyDist(Middle(x, y), arrow); q < 0.5f) color = color.Toward({}, Clamp01(0.5f - q));
        return color.Faded(a);
    });
}

Sprite Burst() {
    std::array<Vec2, 28> shape;
    std::minstd_rand chance(7);
    for (int k = 0; k < 28; k++) {
        const float u = float(chance() - chance.min()) / float(chance.max());
        const float r = 160 * (k % 2 ? 0.28f + 0.04f * u : 0.48f - 0.08f * u), angle = float(k) * Pi / 14 + 0.12f;
        shape[size_t(k)] = {80 + r * std::cos(angle), 80 + r * std::sin(angle)};
    }
    return Draw("burst", 160, 160, [=](int x, int y) {
        const float d = PolyDist(Middle(x, y), shape), a = std::min(0.5f - d, 1.f);
        if (a <= 0) return Nothing;
        if (d > -3.5f) return Color{0.34f, 0.04f, 0, a};
        const float s = Smooth01(Apart(Middle(x, y), {80, 80}) / 73.6f), m = Clamp01(0.15f + 0.8f * s);
        return Color{1, 0.95f - 0.55f * m, 0.50f - 0.44f * m, a};
    });
}

Sprite Streak() {
    return Draw("streak", 256, 32, [](int x, int y) {
        const Vec2 p = Middle(x, y);
        const float along = std::abs(2 * p.x / 256 - 1), across = std::abs(2 * p.y / 32 - 1);
        return Light((std::pow(1 - along, 0.6f) - across) * 6);
    });
}

Sprite Column(const std::string& key, int w, int h, const std::function<float(float)>& profile, float hold,
              float fadePow) {
    Sprite& sprite = Draw(key, w, h, [=](int x, int y) {
        const float v = (float(y) + 0.5f) / float(h), u = std::abs(2 * (float(x) + 0.5f) / float(w) - 1);
        const float fade = v < hold ? 1 : std::pow(Clamp01(1 - (v - hold) / (1 - hold)), fadePow);
        return Light(Clamp01(v / 0.03f) * fade * Clamp01(profile(u)));
    });
    sprite.pivot = {0.5f, 0};
    return sprite;
}

static float Bell(float u) {
    return std::exp(-u * u);
}

Sprite PillarCore() {
    return Column(
        "pcore", 32, 256, [](float u) { return Bell(u / 0.16f) + 0.35f * Bell(u / 0.45f); }, 0.58f, 1.3f);
}

Sprite PillarGlow() {
    return Column(
        "pglow", 64, 256, [](float u) { return 0.72f * Bell(2 * u) + 0.28f * std::pow(Clamp01(1 - u), 2.2f); }, 0.5f,
        1.6f);
}

Sprite PillarStreak() {
    return Draw("pstreak", 16, 96, [](int x, int y) {
        const Vec2 p = Middle(x, y);
        const float v = p.y / 96, b = std::pow(std::sin(v * Pi), 1.4f), c = std::abs(2 * p.x / 16 - 1) / 0.38f;
        return Light((0.45f * v + 0.55f) * b * Bell(c));
    });
}

Sprite Sparkle() {
    return Draw("sparkle", 64, 64, [](int x, int y) {
        const Vec2 p = Middle(x, y);
        return Light(2.2f * (1 - std::sqrt(std::abs(p.x - 32) / 32) - std::sqrt(std::abs(p.y - 32) / 32)));
    });
}

struct Peak {
    float centre, halfWidth, height;
};

static constexpr Peak FlamePeaks[3][4] = {
    {{-0.62f, 0.26f, 0.45f}, {-0.24f, 0.30f, 0.90f}, {0.14f, 0.28f, 1.00f}, {0.50f, 0.28f, 0.60f}},
    {{-0.50f, 0.28f, 0.70f}, {-0.08f, 0.30f, 1.00f}, {0.32f, 0.30f, 0.75f}, {0.68f, 0.22f, 0.40f}},
    {{-0.66f, 0.22f, 0.35f}, {-0.34f, 0.28f, 0.80f}, {0.02f, 0.26f, 0.65f}, {0.36f, 0.30f, 0.95f}}};

static float FlameTop(int n, float x, float seed) {
    float highest = 0;
    for (const Peak& peak : FlamePeaks[n]) {
        const float f = std::abs(x - peak.centre) / peak.halfWidth, flank = 1 - f * f;
        if (f < 1) highest = std::max(highest, peak.height * flank * flank);
    }
    return 0.6f + 0.36f * highest + 0.06f * (Noise1(6 * x + 7 * float(n), seed) - 0.5f);
}

Sprite FlameAura(int variant) {
    const int n = (variant % 3 + 3) % 3;
    const float shift = float(n), seed = 3.1f * shift + 1.7f;
    std::array<float, 128> tops;
    for (int x = 0; x < 128; x++) tops[size_t(x)] = FlameTop(n, 2 * (float(x) + 0.5f) / 128 - 1, seed);
    Sprite& sprite = Draw("flameaura" + Name(n), 128, 192, [=](int x, int y) {
        const Vec2 p = Middle(x, y);
        const float across = 2 * p.x / 128 - 1, side = std::abs(across), r = p.y / 192;
        const float width = 0.9f * std::pow(std::max(std::sin(std::min(r * 0.8f + 0.12f, 1.f) * Pi), 0.f), 0.6f);
        const float waver = 0.07f * (Noise1(8 * r + 3 * shift - 2 * side, seed + 5) - 0.5f);
        const float s = std::min(1.5f * (width + waver - side), tops[size_t(x)] - r);
        const float body = Smooth01(s / 0.06f), heart = Smooth01((s - 0.05f) * 4), foot = Smooth01(r / 0.14f);
        const float k = Noise1(2.5f * r + 10 * across + 11 * shift, seed + 9);
        return Light((0.7f + 0.3f * k) * (0.14f * body + 0.95f * body * (1 - heart)) * foot);
    });
    sprite.pivot = {0.5f, 0};
    return sprite;
}

}  // namespace Veltrane::UI::ProcSprites
