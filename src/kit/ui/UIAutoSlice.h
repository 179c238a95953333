#pragma once

#include "core/Names.h"
#include "engine/canvas/Widget.h"

namespace Veltrane::UI {

// Thins the borders of a nine-sliced picture where its rectangle is too small for them.
class UIAutoSlice : public SizeWatcher {
public:
    float Min = 1;

    void Apply();
    void OnResize() override { Apply(); }
};

}  // namespace Veltrane::UI
