#include "platform/PlayGames.h"

#include "engine/base/Log.h"
#include "engine/io/Resources.h"

namespace Veltrane::Platform {

void PlayGames::Install() {
    const std::string appId = Resources::Text("Net/pgs_app_id");
    if (!Start || appId.find_first_not_of(" \t\r\n") == std::string::npos)
        return Log::Message("[PGS] no Play Games app id in this build: Play Games stays off");
    try {
        Start(appId);
    } catch (const std::exception& failure) {
        Log::Warning(std::string("[PGS] could not start: ") + failure.what());
    }
}

}  // namespace Veltrane::Platform
