#pragma once

#include "core/Names.h"
#include "ui/Bar.h"

namespace Veltrane::UI {

// Life for a bar: what was lost stays to be seen and then follows, stripes move, the tip glimmers.
class UIBarFx : public Widget {
public:
    Ref<UIKit::Bar> Bar;

    void Update(float dt) override;

private:
    bool FollowLoss(float dt);

    float _t = 0, _w = -1;
};

}  // namespace Veltrane::UI
