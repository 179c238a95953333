#include "ui/UIFillInSight.h"

namespace Veltrane::UI {

void UIFillInSight::FillNow() {
    const RectNode& view = *rect.ParentRect();
    const Rect seen = view.Box();
    auto above = [&](int i) { return rect.Child(i)->BoxIn(view).y > seen.Top(); };
    const int count = rect.ChildCount();
    int i = 0;
    for (int end = count; i < end;) {
        const int middle = (i + end) / 2;
        above(middle) ? i = middle + 1 : end = middle;
    }
    for (; i < count && rect.Child(i)->BoxIn(view).Top() > seen.y; i++) {
        if (rect.Child(i)->ChildCount() == 0) _fill(*rect.Child(i), i);
    }
}

}  // namespace Veltrane::UI
