#pragma once

#include <string>

#include "core/Names.h"
#include "engine/canvas/Widget.h"

namespace Veltrane::UI {

// A button's answer to the finger: it sinks, springs back and clicks.
class ButtonFX : public Widget {
public:
    std::string Sound = "sfx_click";

    void OnDown(Touch&) override;
    void OnUp(const Touch&) override;
    void OnTap(const Touch&) override;

private:
    void Init();
    bool Off() const;

    Vec2 _base{1, 1};  // the scale at rest
    bool _init = false;
};

}  // namespace Veltrane::UI
