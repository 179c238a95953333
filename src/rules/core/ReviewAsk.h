#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <string>

#include "core/Names.h"
#include "engine/base/Sequence.h"

namespace Veltrane::Core {

// Asks for a review in the store: seldom, after something good, and only when the screen is calm.
struct ReviewAsk {
    static constexpr int64_t MinDays = 2, MinStarts = 4, MinStage = 15, GapDays = 30, MaxAsks = 4;
    static constexpr int64_t LossCalmSeconds = 1800;
    static constexpr double CalmWait = 180;

    // All times are Unix seconds of the device's own clock.
    struct History {
        int64_t firstStart = 0, starts = 0, lastAsk = 0, asks = 0, lastLoss = 0;
    };

    enum class Flow { Running, Completed, Failed };
    // What the store brings: starts its dialog, and sets the outcome from any thread. Without it every ask fails.
    static inline std::function<void(std::atomic<Flow>& outcome)> Launch;

    static void Launched();  // once a start
    static void Lost();      // a battle
    static bool BossMoment(int stage, bool won, int stars, bool firstClear);
    static void Moment(const std::string& kind);
    static bool Eligible(int64_t now, const History& past, int stage);

private:
    static History Past();
    static Sequence AskWhenCalm(std::string kind);
    static void StartFlow();

    static inline bool _waiting = false;
    static inline std::atomic<Flow> _flow = Flow::Running;
    static inline SequenceHost _host;
};

}  // namespace Veltrane::Core
