#pragma once

#include <functional>

#include "core/Names.h"
#include "engine/canvas/Widget.h"

namespace Veltrane::UI {

// For long lists: the children of its node, from top to bottom, stay empty until they scroll into sight.
class UIFillInSight : public Widget {
public:
    explicit UIFillInSight(std::function<void(RectNode& child, int index)> fill) : _fill(std::move(fill)) {}

    void FillNow();
    void LateUpdate(float) override { FillNow(); }

private:
    std::function<void(RectNode& child, int index)> _fill;
};

}  // namespace Veltrane::UI
