#include "net/PlayGamesLink.h"

#include <memory>
#include <utility>

#include "core/Telemetry.h"

namespace Veltrane::Net {

static Sequence GiveUp(PlayGamesLink::Answer answer, double seconds) {
    co_await Seconds{seconds};
    answer(false);
}

void PlayGamesLink::SetSignedIn(bool ok) {
    SignedIn = ok;
    Telemetry::Log("pgs_signin", {{"ok", ok}});
    for (const Answer& answer : std::exchange(_waiting, {})) answer(ok);
}

void PlayGamesLink::WhenSignedIn(Answer done, double maxWait) {
    if (!RequestSession) return done(false);
    if (SignedIn) return done(*SignedIn);
    auto once = [done = std::make_shared<Answer>(std::move(done))](bool ok) {
        if (Answer call = std::exchange(*done, nullptr)) call(ok);
    };
    _waiting.push_back(once);
    _host.Start(GiveUp(once, maxWait));
}

}  // namespace Veltrane::Net
