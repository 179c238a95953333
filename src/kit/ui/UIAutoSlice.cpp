#include "ui/UIAutoSlice.h"

#include "engine/canvas/Image.h"

namespace Veltrane::UI {

void UIAutoSlice::Apply() {
    auto* image = rect.Get<Image>();
    if (!image || !image->sprite) return;
    const Borders& b = image->sprite.borders;
    const float side = std::min(rect.Width(), rect.Height());
    if ((b.bottom <= 0 && b.top <= 0) || side <= 1) return;
    image->density = std::max(Min, std::max(b.left + b.right, b.bottom + b.top) / (side * 0.6f));
}

}  // namespace Veltrane::UI
