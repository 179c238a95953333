#pragma once

#include <cmath>

#include "engine/base/Maths.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// Lays a part from `a` to `b`, which count from the anchor. It reaches a little beyond both, so that joints are closed.
template <class T>
T* LayBetween(T* part, Vec2 anchor, Vec2 a, Vec2 b, float width) {
    const Vec2 way = b - a, middle = (a + b) * 0.5f;
    RectOf(part)->angle = AngleOf(way);
    return UIKit::At(part, anchor.x, anchor.y, middle.x, middle.y, std::hypot(way.x, way.y) + width / 2, width);
}

// A line whose edges are smooth at every angle.
inline RectNode* Stroke(RectOf parent, std::string name, Vec2 anchor, Vec2 a, Vec2 b, float width, const Color& color) {
    RectNode* line = UIKit::New(std::move(name), parent);
    line->Add<RoundBox>(BoxLook{color, color, width / 2, 0, {}});
    return LayBetween(line, anchor, a, b, width);
}

}  // namespace Veltrane::UI
