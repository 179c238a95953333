#include "core/Juice.h"

#include "core/G.h"
#include "engine/base/Clock.h"
#include "save/PlayerSave.h"

namespace Veltrane::Core {

void Juice::Init() {
    _lastStop = -10;
    ResetTime();
}

bool Juice::Off() {
    return G::HasSave() && G::S().settings.lowFx;
}

void Juice::HitStop(float seconds, float minGap) {
    if (seconds <= 0 || Off() || Clock::unscaledTime - _lastStop < minGap) return;
    _lastStop = Clock::unscaledTime;
    Clock::Freeze(seconds);
}

void Juice::SlowMo(float scale, float seconds) {
    if (!Off()) Clock::SlowMotion(scale, seconds);
}

void Juice::ResetTime() {
    Clock::EndEffects();
}

}  // namespace Veltrane::Core
