#include "engine/canvas/Label.h"

#include "engine/base/Text.h"

namespace Veltrane::Engine {

static const TextStyle Bare;

void Label::SetText(std::string_view text) {
    if (text == _text) return;
    _text = text;
    rect.Changed();
}

TextFormat Label::Format() const {
    TextFormat format;
    format.font = font ? font : DefaultFont;
    format.size = autoSize ? most : size;
    format.letterSpacing = letterSpacing;
    format.lineSpacing = lineSpacing;
    format.paragraphSpacing = paragraphSpacing;
    format.along = along;
    format.up = up;
    format.wrap = wrap;
    format.markup = markup;
    format.ellipsis = ellipsis;
    return format;
}

Vec2 Label::PreferredOf(std::string_view text, float width, float height) const {
    TextFormat format = Format();
    if (!format.font) return {};
    format.ellipsis = false;
    format.width = width > 0 ? std::max(width - margins.left - margins.right, 1.f) : 0;
    format.height = height > 0 ? std::max(height - margins.top - margins.bottom, 1.f) : 0;
    Vec2 needed = Typesetter::Shared().Measure(format, text);
    return {needed.x + margins.left + margins.right, needed.y + margins.top + margins.bottom};
}

std::shared_ptr<const TextLayout> Label::Set(Vec2 box) const {
    static const auto nothing = std::make_shared<const TextLayout>();
    TextFormat format = Format();
    if (!format.font) return nothing;
    if (autoSize) format.leastSize = std::min(least, most);
    format.width = std::max(box.x - margins.left - margins.right, 0.f);
    format.height = std::max(box.y - margins.top - margins.bottom, 0.f);
    return Typesetter::Shared().Set(format, _text);
}

std::shared_ptr<const TextLayout> Label::Layout() const {
    return Set(rect.Size());
}

Rect Label::Bounds() const {
    Rect box = rect.Box(), bounds = Set({box.width, box.height})->bounds;
    bounds.x += box.x + margins.left;
    bounds.y += box.y + margins.bottom;
    return bounds;
}

std::string Label::PlainText() const {
    auto layout = Layout();
    return layout->shaped ? Utf::ToUtf8(layout->shaped->marked.text) : _text;
}

void Label::Draw(const DrawContext& at) {
    if (_text.empty() || color.a * at.alpha <= 0) return;
    auto layout = Set({at.box.width, at.box.height});
    if (!layout->shaped) return;
    TextLook look{style ? *style : Bare, color, gradient, bold, italic, shown, at.alpha};
    at.screen.texts.Draw(at.painter, *layout,
                         at.frame * Affine::Move(at.box.x + margins.left, at.box.y + margins.bottom), look);
}

}  // namespace Veltrane::Engine
