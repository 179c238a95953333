#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "core/Names.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"
#include "ui/RectOf.h"
#include "ui/Tw.h"
#include "ui/UIKit.h"

// One-shot effects for the mini-games: each lives on the layer that it is given, and is gone when it has ended.
//     MiniFx::Burst(Fx, at, Theme::Gold, {.count = 22, .speed = 900});
//     MiniFx::FloatText(Fx, "Liên Ngộ ×3!", at, Theme::Gold, 52, 90, 0.9f);
namespace Veltrane::MiniGames::MiniFx {

bool Low();  // the player wants fewer effects

RectNode* Layer(std::string name, RectOf parent);  // empty, and as large as its parent

// All stand at a point from the middle of their parent, and taps pass through them.
Image* Img(RectOf parent, const Sprite& sprite, const Color& color, Vec2 at, Vec2 size, std::string name = "Img");
// Light that adds to what lies below it; more power draws it together.
Image* Glow(RectOf parent, float power, const Color& color, Vec2 at, Vec2 size, std::string name = "Glow");
Engine::Label* Label(RectOf parent, std::string_view text, float size, const Color& color, Vec2 at, float width,
                     Tx style = Tx::Outline);

// Changes a picture as its life goes from 0 to 1; then it is gone.
void Live(Graphic* shown, float life, std::function<void(Graphic&, float k)> look, Ease ease = Ease::Linear);

struct Sparks {
    int count = 12;
    float speed = 560, size = 26, life = 0.6f;
    float gravity = -1400;
    float direction = 90, spread = 360;  // degrees
    bool spin = true;
    Sprite sprite = {};  // none: a sparkle
};
void Burst(RectOf layer, Vec2 at, const Color& color, const Sparks& sparks = {});
void Mote(RectOf layer, Vec2 at, const Color& color, Sparks drift);              // a single soft light
void Shreds(RectOf layer, Vec2 at, const Color& color, int count, float speed);  // fluttering confetti

void Ring(RectOf layer, int thickness, Vec2 at, const Color& color, float from, float to, float seconds);
void Pulse(RectOf layer, Vec2 at, const Color& color, float from, float to, float seconds, const Sprite& sprite = {});
Engine::Label* FloatText(RectOf layer, std::string_view text, Vec2 at, const Color& color, float size, float rise,
                         float seconds);

// A stroke between two points, made longer by a part of its width.
void PlaceSegment(RectOf rt, Vec2 a, Vec2 b, float width, float overlap = 0.5f);
Image* FadingSegment(RectOf layer, Vec2 a, Vec2 b, float width, const Color& color, float seconds,
                     bool flicker = false);

void Kill(RectOf rt);  // if it is there
void Buzz();

}  // namespace Veltrane::MiniGames::MiniFx
