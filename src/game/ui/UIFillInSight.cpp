#include "ui/UIFillInSight.h"

#include <algorithm>
#include <ranges>

namespace Veltrane::UI {

void UIFillInSight::FillNow() {
    const RectNode& view = *rect.ParentRect();
    const Rect seen = view.Box();
    auto above = [&](int i) { return rect.Child(i)->BoxIn(view).y > seen.Top(); };
    const int count = rect.ChildCount();
    int i = *std::ranges::partition_point(std::views::iota(0, count), above);
    for (; i < count && rect.Child(i)->BoxIn(view).Top() > seen.y; i++) {
        if (rect.Child(i)->ChildCount() == 0) _fill(*rect.Child(i), i);
    }
}

}  // namespace Veltrane::UI
