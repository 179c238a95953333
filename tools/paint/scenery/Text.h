// Lettering with Pango: full Vietnamese, with an ink outline.
#pragma once
#include "Canvas.h"

namespace Veltrane::Scenery {

enum class Font { Text, Title };
constexpr const char* TextFont = "Noto Serif Bold";
constexpr const char* TitleFont = "Noto Serif Display SemiCondensed ExtraBold Italic";

struct Lettering {
    Font font = Font::Text;
    float size = 36;  // pixels
    Rgba colour = Rgb(0xfff6de);
    Rgba lower = Rgb(0xfff6de, 0);  // second colour of a vertical gradient, if visible
    Rgba outline = Rgb(0x2a1614);
    float outlineWidth = 0;
    int width = 0;  // wraps at this width if set
};

// anchor 0 = x is the left end, 0.5 = the middle, 1 = the right end; y is the middle of the text.
void WriteText(Image& canvas, const std::string& text, float x, float y, const Lettering& style, float anchor = 0.5f);

}  // namespace Veltrane::Scenery
