#include "minigames/MiniSprites.h"

#include <array>
#include <cmath>
#include <map>

#include "engine/base/Numbers.h"
#include "engine/render/Pictures.h"
#include "meta/Outfits.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"

namespace Veltrane::MiniGames::MiniSprites {

static constexpr int Samples = 4;  // along each side of a pixel

static uint8_t Cover(int x, int y, int size, const std::function<bool(float, float)>& inside) {
    auto place = [size](int pixel, int sample) {
        return ((float(sample) + 0.5f) / Samples + float(pixel)) / float(size) * 2 - 1;
    };
    int hits = 0;
    for (int i = 0; i < Samples * Samples; i++) hits += inside(place(x, i % Samples), place(y, i / Samples));
    return uint8_t(RoundEven(255.0 * hits / (Samples * Samples)));
}

static Pixels Silhouette(int size, const std::function<bool(float, float)>& inside) {
    Pixels pixels(size, size);
    for (int y = 0; y < size; y++) {
        for (int x = 0; x < size; x++) {
            uint8_t* pixel = pixels.At(x, size - 1 - y);
            pixel[0] = pixel[1] = pixel[2] = 255;
            pixel[3] = Cover(x, y, size, inside);
        }
    }
    return pixels;
}

Sprite Shape(const std::string& key, int size, const std::function<bool(float u, float v)>& inside) {
    static std::map<std::string, Sprite, std::less<>> made;
    if (auto known = made.find(key); known != made.end()) return known->second;
    const Sprite sprite = Pictures::Compute("mg_" + key, size, size, [=] { return Silhouette(size, inside); });
    Pictures::Load(sprite);
    return made.emplace(key, sprite).first->second;
}

Sprite Heart() {
    return Shape("heart", 96, [](float u, float v) {
        const float x = 1.22f * u, y = 1.22f * v + 0.12f, round = x * x + y * y - 1;
        return round * round * round - x * x * y * y * y <= 0;
    });
}

static constexpr Vec2 StarMiddle{0, -0.09f};

static bool InStar(float u, float v) {
    static const auto corners = [] {
        std::array<Vec2, 10> points;
        for (size_t i = 0; i < points.size(); i++)
            points[i] = StarMiddle + Affine::Turn(36 * float(i)) * Vec2{0, i % 2 ? 0.485f : 0.97f};
        return points;
    }();
    return ProcSprites::PolyDist({u, v}, corners) <= 0;
}

Sprite Star() {
    return Shape("star", 96, InStar);
}

Sprite StarFacets() {
    return Shape("star_facets", 96, [](float u, float v) {
        return InStar(u, v) && std::sin(5 * std::atan2(u - StarMiddle.x, v - StarMiddle.y)) > 0;
    });
}

Sprite Capsule() {
    return ProcSprites::Rounded(16, {1, 1, 1, 1}, {1, 1, 1, 1}, 0);
}

Sprite Disc() {
    return ProcSprites::Circle(96, {1, 1, 1, 1}, {1, 1, 1, 1}, 0);
}

Sprite Ring(int thickness) {
    return ProcSprites::Circle(128, {1, 1, 1, 0}, {1, 1, 1, 1}, thickness);
}

Sprite Cultivator() {
    return Art::Get(Outfits::Seated());
}

}  // namespace Veltrane::MiniGames::MiniSprites
