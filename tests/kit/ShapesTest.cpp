#include <gtest/gtest.h>

#include "ui/ProcSprites.h"

namespace Veltrane::UI {
namespace {

// As drawn: not premultiplied, counted from the lower left.
std::array<int, 4> PixelOf(const Sprite& sprite, int x, int y) {
    const Pixels pixels = sprite.picture->load();
    const uint8_t* p = pixels.At(x, pixels.height - 1 - y);
    return {p[0], p[1], p[2], p[3]};
}

TEST(Shapes, HaveTheirPixels) {
    const Color red{1, 0, 0}, blue{0, 0, 1}, green{0, 1, 0}, white;
    const Sprite button = ProcSprites::Rounded(30, red, blue, 4, green, 8, white);
    struct Row {
        const char* what;
        Sprite sprite;
        int x, y;
        std::array<int, 4> color;
    };
    for (const Row& row : {Row{"corner", button, 0, 0, {0, 0, 0, 0}},
                           {"rim", button, 34, 3, {0, 0, 255, 255}},
                           {"lip", button, 34, 11, {0, 255, 0, 255}},
                           {"face's foot", button, 34, 12, {255, 0, 0, 255}},
                           {"face's top", button, 34, 71, {255, 247, 247, 255}},
                           {"all rim", ProcSprites::Rounded(10, red, blue, 12), 14, 14, {0, 0, 255, 255}},
                           {"gradient's foot", ProcSprites::Gradient(white, red), 0, 0, {255, 0, 0, 255}},
                           {"gradient's top", ProcSprites::Gradient(white, red), 1, 63, {255, 255, 255, 255}},
                           {"disc too small", ProcSprites::Circle(2, red, red), 0, 0, {255, 0, 0, 0}},
                           {"disc", ProcSprites::Circle(40, red, blue), 20, 20, {255, 0, 0, 255}},
                           {"glow", ProcSprites::Glow(128, 2), 64, 96, {255, 255, 255, 62}},
                           {"star's outline", ProcSprites::Star(true), 48, 88, {31, 20, 13, 255}},
                           {"shadow", ProcSprites::Shadow(), 64, 24, {0, 0, 0, 137}},
                           {"badge's arrow", ProcSprites::UpBadge(), 32, 40, {255, 255, 255, 255}},
                           {"badge's rim", ProcSprites::UpBadge(), 4, 32, {255, 255, 255, 255}}}) {
        EXPECT_EQ(PixelOf(row.sprite, row.x, row.y), row.color) << row.what;
    }
    EXPECT_EQ(button.size, (Vec2{68, 76}));
    EXPECT_EQ(button.borders, (Borders{33, 41, 33, 33}));
}

TEST(Shapes, AreDrawnOnceUnderTheirNames) {
    EXPECT_EQ(ProcSprites::FlameAura(-1), ProcSprites::FlameAura(5));
    EXPECT_EQ(ProcSprites::FlameAura(5).name, "flameaura2");
    EXPECT_EQ(ProcSprites::Glow().name, "glow128_2");
    EXPECT_EQ(ProcSprites::BandH().name, "bandh0.22");
    EXPECT_EQ(ProcSprites::Circle(9, {1, 0.5f, 0}, {0, 0, 0, 0}).name, "ci9_FF8000FF_00000000_3");
    EXPECT_NE(ProcSprites::White(true), ProcSprites::White(false));
    EXPECT_EQ(ProcSprites::White(true).pivot, (Vec2{0, 0.5f}));
}

}  // namespace
}  // namespace Veltrane::UI
