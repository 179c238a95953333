#pragma once

#include <functional>

#include "core/Names.h"
#include "engine/canvas/Widget.h"

namespace Veltrane::UI {

// Turns a drag to the side into a step: +1 (next) to the left, -1 to the right.
class UISwipe : public Widget {
public:
    std::function<void(int)> OnSwipe;
    float Threshold = 60;

    void OnDragStart(const Touch&) override {}
    void OnDragEnd(const Touch& touch) override;
};

}  // namespace Veltrane::UI
