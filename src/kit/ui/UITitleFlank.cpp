#include "ui/UITitleFlank.h"

#include <cmath>

namespace Veltrane::UI {

void UITitleFlank::LateUpdate(float) {
    if (!text || text->Text().empty()) return;
    Rect letters = text->Bounds();
    if (letters.width <= 1 || std::abs(letters.width - _w) < 0.5f) return;
    _w = letters.width;
    Vec2 middle = text->rect.Position() + Vec2{letters.Centre().x, 0};
    Vec2 reach{_w / 2 + 8, 0};
    if (left) left->SetPosition(middle - reach);
    if (right) right->SetPosition(middle + reach);
    if (!halo) return;
    halo->SetPosition(middle - Vec2{0, 2});
    halo->SetWidth(_w + 96);
}

}  // namespace Veltrane::UI
