#pragma once

#include "ui/UIKit.h"

namespace Veltrane::UI::UIKit {

// At a point of its parent with the same point of its own: (0, 1) is corner on corner.
template <class T>
T* Pin(T* rt, float ax, float ay, float x, float y, float w, float h) {
    return At(rt, ax, ay, x, y, w, h, ax, ay);
}

// As high as its parent but for `t` and `b`, as wide as a phone's canvas: wider ones keep it in their middle.
template <class T>
T* Column(T* rt, float t = 0, float b = 0) {
    RectOf(rt)->Place({{0.5f, 0}, {0.5f, 1}, {0.5f, 0.5f}, {0, (b - t) / 2}, {1080, -t - b}});
    return rt;
}

// How far the widest window reaches beyond such a column, on each side.
constexpr float Beyond = 3000;

}  // namespace Veltrane::UI::UIKit
