#include "platform/PlayGames.h"

#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "net/PlayGamesLink.h"

namespace Veltrane::Platform {

void PlayGames::Install() {
    const std::string appId = Resources::Text("Net/pgs_app_id");
    if (appId.find_first_not_of(" \t\r\n") == std::string::npos)
        return Log::Message("[PGS] no Play Games app id in this build: Play Games stays off");
    if (!Store) return Log::Warning("[PGS] could not start: this device has no Play Games");
    try {
        Store->Activate(appId);
        PlayGamesLink::RequestSession = [](auto done) { Store->RequestSession(std::move(done)); };
        PlayGamesLink::SignInManually = [](PlayGamesLink::Answer done) {
            Store->SignIn(true, [done](bool ok) {
                PlayGamesLink::SetSignedIn(ok);
                if (done) done(ok);
            });
        };
        Store->SignIn(false, PlayGamesLink::SetSignedIn);
    } catch (const std::exception& failure) {
        PlayGamesLink::RequestSession = nullptr;
        PlayGamesLink::SignInManually = nullptr;
        Log::Warning(std::string("[PGS] could not start: ") + failure.what());
    }
}

}  // namespace Veltrane::Platform
