#include "core/Haptics.h"

#include <string>

#include "core/G.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "save/PlayerSave.h"

namespace Veltrane::Core {

void Haptics::Play(Kind kind) {
    if (!G::HasSave() || !G::S().settings.vibrate) return;
    if (Clock::unscaledTime - _last < MinInterval) return;
    _last = Clock::unscaledTime;
    try {
        if (Motor) Motor(kind);
    } catch (const std::exception& exception) {
        Log::Warning(std::string("[Haptics] ") + exception.what());
    }
}

}  // namespace Veltrane::Core
