/*
 * Writes the save, if there is a manager, flushes the preferences and only then quits.
 */
#include "core/AppRestart.h"

#include "core/Front.h"
#include "core/G.h"
#include "engine/base/Log.h"
#include "engine/io/Preferences.h"
#include "save/SaveManager.h"

namespace Veltrane::Core {

void AppRestart::Now() {
    // A failed save is logged and must not stop the restart.
    try {
        if (G::SaveMgr) G::SaveMgr->WriteNow();
    } catch (const std::exception& failure) {
        Log::Warning(std::string("[Restart] save: ") + failure.what());
    }
    Preferences::Flush();
    Front::Quit(true);
}

}  // namespace Veltrane::Core
