#include "core/ReviewAsk.h"

#include "core/Calendar.h"
#include "core/Front.h"
#include "core/G.h"
#include "core/NetClock.h"
#include "core/Telemetry.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/io/Preferences.h"
#include "save/PlayerSave.h"

namespace Veltrane::Core {

static constexpr std::string_view KFirst = "rv.first", KStarts = "rv.starts", KLast = "rv.last", KCount = "rv.n",
                                  KLoss = "rv.loss";

ReviewAsk::History ReviewAsk::Past() {
    return {Preferences::Int(KFirst), Preferences::Int(KStarts), Preferences::Int(KLast), Preferences::Int(KCount),
            Preferences::Int(KLoss)};
}

void ReviewAsk::Launched() {
    History past = Past();
    if (past.firstStart < 1) Preferences::Set(KFirst, NetClock::DeviceNow());
    Preferences::Set(KStarts, past.starts + 1);
    Preferences::Flush();
}

void ReviewAsk::Lost() {
    _waiting = false;
    Preferences::Set(KLoss, NetClock::DeviceNow());
}

bool ReviewAsk::BossMoment(int stage, bool won, int stars, bool firstClear) {
    return stage > 0 && stage % 10 == 0 && won && stars >= 3 && firstClear;
}

bool ReviewAsk::Eligible(int64_t now, const History& past, int stage) {
    if (past.firstStart < 1 || now - past.firstStart < MinDays * SecondsPerDay || past.starts < MinStarts) return false;
    if (stage < MinStage || past.asks >= MaxAsks) return false;
    if (past.lastAsk > 0 && now - past.lastAsk < GapDays * SecondsPerDay) return false;
    return past.lastLoss <= 0 || now - past.lastLoss >= LossCalmSeconds;
}

void ReviewAsk::Moment(const std::string& kind) {
    if (_waiting || !G::HasSave() || !Eligible(NetClock::DeviceNow(), Past(), G::S().stageCleared)) return;
    _waiting = true;
    _host.Start(AskWhenCalm(kind));
}

void ReviewAsk::StartFlow() {
    _flow = Launch ? Flow::Running : Flow::Failed;
    if (!Launch) return;
    try {
        Launch(_flow);
    } catch (const std::exception& failure) {
        Log::Warning(std::string("[Review] ") + failure.what());
        _flow = Flow::Failed;
    }
}

Sequence ReviewAsk::AskWhenCalm(std::string kind) {
    constexpr double calmEnough = 1.5, longestFlow = 30;
    double waited = 0, calm = 0;
    while (waited < CalmWait) {
        if (!_waiting) co_return;
        calm = Front::Calm() ? calm + Clock::unscaledDelta : 0;
        if (calm >= calmEnough) break;
        waited += Clock::unscaledDelta;
        co_await NextFrame{};
    }
    _waiting = false;
    if (calm < calmEnough) co_return;

    int64_t asks = Past().asks + 1;
    Preferences::Set(KLast, NetClock::DeviceNow());
    Preferences::Set(KCount, asks);
    Preferences::Flush();
    Telemetry::Log("review_ask", {{"moment", kind}, {"n", asks}, {"stage", G::HasSave() ? G::S().stageCleared : 0}});

    StartFlow();
    double end = Clock::unscaledTime + longestFlow;
    while (_flow == Flow::Running && Clock::unscaledTime < end) co_await NextFrame{};
    Telemetry::Log("review_flow", {{"ok", _flow == Flow::Completed}, {"moment", kind}});
}

}  // namespace Veltrane::Core
