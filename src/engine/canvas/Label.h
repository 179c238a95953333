#pragma once

#include "engine/canvas/Graphic.h"
#include "engine/text/Typesetter.h"

namespace Veltrane::Engine {

// A text. All fields may change at any time; setting an equal text is free.
class Label : public Graphic {
public:
    Label() = default;
    explicit Label(std::string_view text, float fontSize = 30, const Color& tint = {}) : size(fontSize), _text(text) {
        color = tint;
    }

    const std::string& Text() const { return _text; }
    void SetText(std::string_view text);

    static inline const Font* DefaultFont = nullptr;
    const Font* font = nullptr;        // none: the default
    const TextStyle* style = nullptr;  // shared by many labels and never freed; none: plain letters
    float size = 30;
    bool autoSize = false;  // the largest size from `least` to `most` at which the text fits its box
    float least = 18, most = 72;
    Along along = Along::Centre;
    Up up = Up::Middle;
    bool wrap = true, ellipsis = false, markup = true, bold = false, italic = false;
    float letterSpacing = 0, lineSpacing = 0, paragraphSpacing = 0;  // in hundredths of the size
    Insets margins;
    std::optional<std::array<Color, 4>> gradient;  // lower left, lower right, upper right, upper left of each letter
    uint32_t shown = UINT32_MAX;                   // only the first so many characters; the lines stay as they are

    // What the text needs without a limit, or within one, at its largest size. Known at once.
    Vec2 Preferred(float width = 0, float height = 0) const { return PreferredOf(_text, width, height); }
    Vec2 PreferredOf(std::string_view text, float width = 0, float height = 0) const;

    // As it stands in its box.
    std::shared_ptr<const TextLayout> Layout() const;
    Rect Bounds() const;  // of the letters, in the node's own space
    uint32_t Characters() const { return Layout()->characters; }
    std::string PlainText() const;  // without the tags

    void Draw(const DrawContext& at) override;

private:
    TextFormat Format() const;
    std::shared_ptr<const TextLayout> Set(Vec2 box) const;

    std::string _text;
};

}  // namespace Veltrane::Engine
