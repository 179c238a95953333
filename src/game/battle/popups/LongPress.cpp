#include "battle/popups/LongPress.h"

#include <utility>

#include "engine/base/Clock.h"

namespace Veltrane::Battle {

bool LongPress::Consume() {
    return std::exchange(_fired, false);
}

void LongPress::OnDown(Touch&) {
    _fired = false;
    _down = Clock::unscaledTime;
}

void LongPress::Update(float) {
    if (_down < 0 || Clock::unscaledTime - _down < Hold) return;
    _down = -1;
    _fired = true;
    if (OnLong) OnLong();
}

}  // namespace Veltrane::Battle
