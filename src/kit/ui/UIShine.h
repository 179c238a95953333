#pragma once

#include "core/Names.h"
#include "engine/canvas/Image.h"

namespace Veltrane::UI {

// A soft band of light that sweeps over a picture now and then, within its shape.
class UIShine : public Widget {
public:
    void Setup(Graphic& host, float period, float alpha);
    void Update(float dt) override;

private:
    Ref<Image> _host;
    float _period = 4, _alpha = 0, _t = 0;
};

}  // namespace Veltrane::UI
