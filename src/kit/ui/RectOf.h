#pragma once

#include "core/Names.h"
#include "engine/canvas/Widget.h"

namespace Veltrane::UI {

// A rectangle, which any widget on it may stand for: builders take their parents this way.
struct RectOf {
    RectOf(RectNode* rect) : node(rect) {}
    RectOf(Widget* widget) : node(widget ? &widget->rect : nullptr) {}
    template <class T>
    RectOf(const Ref<T>& kept) : RectOf(kept.Get()) {}
    RectOf(std::nullptr_t) {}

    operator RectNode*() const { return node; }
    RectNode* operator->() const { return node; }

    RectNode* node = nullptr;
};

}  // namespace Veltrane::UI
