#pragma once

#include "core/Names.h"
#include "engine/canvas/Image.h"

namespace Veltrane::UI {

// A soft band of light that sweeps over a graphic now and then.
class UIShine : public Widget {
public:
    void Setup(Graphic& host, float period, float alpha);
    void Update(float dt) override;

private:
    Ref<RectNode> _host;
    Ref<Image> _band;
    float _period = 4, _t = 0;
};

}  // namespace Veltrane::UI
