#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/Names.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/Label.h"

namespace Veltrane::UI {

// Looks at what is on display and names the faults that screens built in code are prone to. For development: it lays
// every text out and compares each with all others. Findings are lines with their fields separated by tabs, the
// screen's label first. A text named "Preview" may end early.
struct UILint {
    static constexpr float MinSize = 22;

    static std::vector<std::string> Scan(std::string_view screen);
    // What a finger or an eye cannot reach: under a notch, beyond the screen, beneath something else.
    static std::vector<std::string> Reach(std::string_view screen);
    static std::vector<std::string> Texts(std::string_view screen);  // every plain or shadowed text, with its place

    static std::vector<RectNode*> Roots();
    static float Alpha(const RectNode& t);
    static Rect RectOf(const RectNode& rt);  // in pixels, as the next two
    static Rect TextRect(const Label& text);
    static bool Masked(const RectNode& t, const Rect& r);
    static std::string PathOf(const Node& t);
    static std::string Short(std::string_view text);
    static bool IsNumeric(std::string_view text);
    static Image* PlateOf(const Label& text);
    static std::string NumberOffset(const Label& text, const Rect& r, float s);  // empty: none
};

}  // namespace Veltrane::UI
