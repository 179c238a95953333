#pragma once

#include <functional>

#include "core/Names.h"
#include "engine/canvas/Widget.h"

namespace Veltrane::Battle {

// Calls once when a finger stays on its node. The tap that follows asks Consume whether it was that press's end.
class LongPress : public Widget {
public:
    static constexpr double Hold = 0.45;  // seconds

    std::function<void()> OnLong;

    bool Consume();

    void OnDown(Touch&) override;
    void OnUp(const Touch&) override { _down = -1; }
    void OnExit(const Touch&) override { _down = -1; }
    void Update(float) override;

private:
    double _down = -1;  // since when; below 0 there is no press
    bool _fired = false;
};

}  // namespace Veltrane::Battle
