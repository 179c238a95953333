#pragma once

#include "ui/UIKit.h"

namespace Veltrane::UI::UIKit {

// At a point of its parent with the same point of its own: (0, 1) is corner on corner.
template <class T>
T* Pin(T* rt, float ax, float ay, float x, float y, float w, float h) {
    return At(rt, ax, ay, x, y, w, h, ax, ay);
}

}  // namespace Veltrane::UI::UIKit
