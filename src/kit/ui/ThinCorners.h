#pragma once

#include "engine/canvas/Image.h"
#include "ui/UIAutoSlice.h"

namespace Veltrane::UI {

// Halves the ornaments of a panel whose texts reach into its corners.
inline void ThinCorners(Image* panel) {
    auto* slice = panel->rect.Get<UIAutoSlice>();
    if (!slice) return;
    slice->Min = 2;
    slice->Apply();
}

}  // namespace Veltrane::UI
