#pragma once

#include "core/Names.h"
#include "engine/canvas/Label.h"

namespace Veltrane::UI {

// Keeps ornaments and a glow close to the ends of a title, however long it is.
class UITitleFlank : public Widget {
public:
    Ref<Label> text;
    Ref<RectNode> halo, left, right;

    void LateUpdate(float dt) override;

private:
    float _w = -1;
};

}  // namespace Veltrane::UI
