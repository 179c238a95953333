#include "Bits.h"

namespace Veltrane::Figures {

namespace {
const Rgb White = Hex(0xffffff);
}

void PaintCoin(Painter& g, V2 at, float r, float turn) {
    At here(g, Moved(at) * Turned(turn) * Scaled(r / 10, r / 10));
    g.Part(Ellipse({0, 0}, 10, 9.4f), LookOf(Hex(0xf2c04a), 3, 1.3), [&] {
        g.Stroke(Ellipse({0, 0}, 7.4f, 7), Hex(0xb87a26), 1, 1, 1);
        g.Flat({{-2.6f, -2.6f}, {2.6f, -2.6f}, {2.6f, 2.6f}, {-2.6f, 2.6f}}, Hex(0x7a4a1a));
    });
}

void PaintBell(Painter& g, V2 hang, float size, Rgb bronze) {
    At here(g, Moved(hang) * Scaled(size, size));
    Look k = LookOf(bronze, 7, 1.7, 0.3);
    g.Part(Tube({{{-3, 0}, 2}, {{0, -5}, 2}, {{3, 0}, 2}}), k);
    g.Part(
        Shape({{-7, 0}, {0, -3}, {7, 0}, {12, 12}, {14, 28}, {19, 38, C}, {0, 42}, {-19, 38, C}, {-14, 28}, {-12, 12}}),
        k, [&] {
            for (float y : {10.f, 29.f}) g.Stroke(Line({{-20, y}, {0, y + 3}, {20, y}}), k.ramp.deep, 1.4f, 1.6f, 1.4f);
            for (float x : {-7.f, 0.f, 7.f}) g.Flat(Ellipse({x, 20}, 1.9f, 1.9f), k.ramp.light);
        });
}

void PaintFlame(Painter& g, V2 foot, float h, float time, Rgb light) {
    float sway = 0.1f * h * std::sin(4 * Pi * time), w = h * 0.34f;
    auto tongue = [&](float k) {
        return Shape({foot + V2{0, 0.02f * h},
                      foot + V2{-w * k, -h * 0.2f * k},
                      foot + V2{-w * 0.75f * k, -h * 0.5f * k},
                      {foot + V2{sway * k, -h * k}, C},
                      foot + V2{w * 0.6f * k, -h * 0.55f * k},
                      foot + V2{w * k, -h * 0.22f * k}});
    };
    g.Glow(tongue(1), light, h * 0.25f, 0.6f, 0.1f);
    g.Part(tongue(1), LookOf(light, 4, 1.3));
    g.Flat(tongue(0.66f), Mix(light, Hex(0xfff4b8), 0.55f));
    g.Flat(tongue(0.34f), White);
}

void PaintLantern(Painter& g, V2 hang, float size, Rgb paper, Rgb light) {
    At here(g, Moved(hang) * Scaled(size, size));
    Look k = LookOf(paper, 7, 1.6), wood = LookOf(Hex(0x5a3a34), 2, 1.2);
    g.Glow(Ellipse({0, 18}, 20, 18), light, 16, 0.7f, 0.1f);
    g.Stroke({{0, -2}, {0, 5}}, wood.ramp.ink, 1.4f, 1.4f, 1.4f);
    g.Part(Ellipse({0, 18}, 15, 13), k, [&] {
        g.Soft(Ellipse({0, 20}, 9, 9), Mix(light, White, 0.5f), 5, 1);
        for (float x : {-9.f, -3.f, 3.f, 9.f})
            g.Stroke(Line({{x * 0.5f, 5}, {x * 1.1f, 18}, {x * 0.5f, 31}}), k.ramp.dark, 0.6f, 1, 0.6f, 0.8f);
    });
    g.Part(Shape({{-6, 4, C}, {6, 4, C}, {6, 8, C}, {-6, 8, C}}, 2), wood);
    g.Part(Shape({{-6, 29, C}, {6, 29, C}, {6, 32, C}, {-6, 32, C}}, 2), wood);
    g.Stroke(Line({{0, 32}, {-1, 38}, {0, 44}}), Hex(0xd0483a), 1.6f, 2, 1);
}

void PaintShard(Painter& g, V2 at, float angle, float length, Rgb steel) {
    At here(g, Moved(at) * Turned(angle) * Scaled(length / 30, length / 30));
    Look k = LookOf(steel, 2.5, 1.3);
    g.Part({{-14, -3}, {-9, -6}, {8, -5}, {16, 0}, {8, 4}, {-6, 5}, {-11, 2}}, k, [&] {
        g.Flat({{-14, 0}, {16, 0}, {8, 6}, {-10, 6}}, k.ramp.dark, 0.8f);
        g.Stroke({{-10, -0.5f}, {14, -0.5f}}, White, 0.8f, 1.1f, 0.3f);
    });
}

void PaintBlossom(Painter& g, V2 at, float size, Rgb petal, Rgb heart) {
    At here(g, Moved(at) * Scaled(size, size));
    std::vector<Path> petals;
    for (int i = 0; i < 5; i++)
        petals.push_back(Ellipse(Polar(2 * Pi * i / 5 - 0.5f, 6), 5, 4.2, 2 * Pi * i / 5 - 0.5f));
    Look k = LookOf(petal, 3, 1.2);
    g.Part(petals, k, [&] {
        for (int i = 0; i < 5; i++) g.Stroke({{0, 0}, Polar(2 * Pi * i / 5 - 0.5f, 7)}, k.ramp.deep, 1.2, 0.6, 0.1);
    });
    g.Part(Ellipse({0, 0}, 2.6f, 2.6f), LookOf(heart, 2, 1));
}

void PaintScroll(Painter& g, V2 at, float length, float r, float angle, Rgb paper, Rgb band) {
    At here(g, Moved(at) * Turned(angle));
    Look k = LookOf(paper, r * 0.7f, 1.5, 0.2);
    g.Part(Tube({{{-length * 0.5f, 0}, r}, {{length * 0.5f, 0}, r}}), k, [&] {
        for (float x : {-0.25f, 0.25f})
            g.Stroke({{x * length, -r * 1.2f}, {x * length, r * 1.2f}}, band, r * 0.7f, r * 0.7f, r * 0.7f);
    });
    g.Part(Ellipse({length * 0.5f + r * 0.2f, 0}, r * 0.62f, r), k, [&] {
        g.Stroke(Ellipse({length * 0.5f + r * 0.2f, 0}, r * 0.3f, r * 0.5f), k.ramp.deep, 1, 1, 1);
    });
}

}  // namespace Veltrane::Figures
