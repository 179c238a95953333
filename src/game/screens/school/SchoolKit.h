#pragma once

#include <ctime>
#include <string_view>

#include "meta/Reward.h"
#include "ui/UIKit.h"

// What the cards of masters and disciples are built of.
namespace Veltrane::UI::SchoolKit {

// At a point of the parent, with the same point of its own.
struct Spot {
    float ax, ay, x, y, w, h;
};

Label* Lbl(RectOf parent, std::string_view text, float size, const Color& color, Align align, Tx style,
           const Spot& spot);  // one line
Label* Para(RectOf parent, std::string_view text, float size, const Color& color, Align align, const Spot& spot);
Button* Press(RectOf parent, std::string_view label, Btn style, float size, const Spot& spot, UIKit::Action action);
Image* Icon(RectOf parent, const Sprite& sprite, std::string_view fallback, const Spot& spot);
RectNode* Chips(RectOf parent, const Reward& reward, const Spot& spot);  // the currencies, side by side

std::string Quote(std::string_view words);
Color Faint(const Color& c);     // the ground of a pill whose words are white
int DaysSince(int64_t unix);     // the first day is 1
std::tm Calendar(int64_t unix);  // in the game's zone
std::string Date(int64_t unix, const char* format);

}  // namespace Veltrane::UI::SchoolKit
