#include "ui/UISwipe.h"

namespace Veltrane::UI {

// Touches come in canvas units, as the threshold does.
void UISwipe::OnDragEnd(const Touch& touch) {
    const float moved = touch.at.x - touch.start.x;
    if (std::abs(moved) >= Threshold && OnSwipe) OnSwipe(moved < 0 ? 1 : -1);
}

}  // namespace Veltrane::UI
