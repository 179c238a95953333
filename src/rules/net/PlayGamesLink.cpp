#include "net/PlayGamesLink.h"

#include <memory>
#include <utility>

#include "core/Telemetry.h"
#include "engine/base/Log.h"

namespace Veltrane::Net {

static Sequence GiveUp(PlayGamesLink::Answer answer, double seconds) {
    co_await Seconds{seconds};
    answer(false);
}

void PlayGamesLink::Reset() {
    RequestSession = nullptr;
    SignInManually = nullptr;
    SignedIn.reset();
    Linked = false;
    OtherStage = 0;
    _waiting.clear();
    _linkedFor.clear();
    _hello = Backend::Hello.Listen(OnHello);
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

void PlayGamesLink::Session(SessionDone done) {
    if (!RequestSession) return done("");
    try {
        RequestSession(done);
    } catch (const std::exception& failure) {
        Log::Warning(std::string("[PGS] recall session: ") + failure.what());
        done("");
    }
}

void PlayGamesLink::FindOnNewInstall(ReplyDone done) {
    constexpr double patience = 6;
    if (!RequestSession || !Backend::Online() || !Backend::NewDevice()) return done(nullptr);
    auto found = [done](const AccountReply& reply) {
        const bool here = reply.ok && reply.found;
        Telemetry::Log("pgs_recall", {{"found", here}, {"err", reply.ok ? "" : reply.err}, {"stage", reply.stage}});
        done(&reply);
    };
    WhenSignedIn(
        [done, found](bool ok) {
            if (!ok) return done(nullptr);
            Session([done, found](const std::string& session) {
                session.empty() ? done(nullptr) : Backend::FindByPlayGames(session, found);
            });
        },
        patience);
}

void PlayGamesLink::OnHello() {
    constexpr double patience = 20;
    const std::string player = Backend::PlayerId;
    if (!RequestSession || player.empty() || player == _linkedFor) return;
    WhenSignedIn(
        [player](bool ok) {
            if (ok) Link(player, false, nullptr);
        },
        patience);
}

void PlayGamesLink::LinkNow(ReplyDone done) {
    if (!RequestSession) return done(nullptr);
    auto go = [done](bool ok) { ok ? Link(Backend::PlayerId, true, done) : done(nullptr); };
    const bool signedIn = SignedIn.value_or(false);
    if (signedIn || !SignInManually) return go(signedIn);
    SignInManually(go);
}

void PlayGamesLink::Link(const std::string& player, bool manual, ReplyDone done) {
    auto linked = [player, done](const AccountReply& reply) {
        if (reply.ok) {
            _linkedFor = player;
            Linked = reply.linked;
            OtherStage = reply.other;
        }
        Telemetry::Log(
            "pgs_link",
            {{"linked", reply.ok && reply.linked}, {"err", reply.ok ? "" : reply.err}, {"other", reply.other}});
        if (done) done(&reply);
    };
    Session([manual, linked, done](const std::string& session) {
        if (!session.empty()) return Backend::LinkPlayGames(session, manual, linked);
        if (done) done(nullptr);
    });
}

}  // namespace Veltrane::Net
