#pragma once

#include <functional>
#include <vector>

#include "battle/BattleSim.h"

namespace Veltrane::Net {

// What the player pays while a battle is replayed. Empty: everything is allowed and free. An advert that is not
// confirmed yet refuses the running command.
struct ReplayCosts {
    std::function<bool()> AdReroll;  // false when none is left today
    std::function<void()> AdRevive;
    std::function<bool()> GemRevive;  // false when the gems are lacking
    std::function<void(const DanPillDef&)> Pill;

    static ReplayCosts OfPlayer();
};

// Runs a finished battle again from its log of inputs and gives the verdict.
struct BattleReplay {
    static constexpr float Step = 1.f / 60;
    static constexpr int MaxSteps = 54000, TraceEvery = 60;

    struct Outcome {
        BattleResult Result;
        bool Complete = false;  // ended by itself
        int Steps = 0;
        int GemRevives = 0, AdRevives = 0, AdRerolls = 0;
        int PartedAt = 0;  // the first checked step whose hash differs from the trace
    };

    static Outcome Run(const BattleConfig& cfg, const GameData& d, bool autoSkill, const std::vector<int>& inputs,
                       const std::vector<int>* trace, const ReplayCosts& costs);
    static void Apply(BattleSim& sim, int op, int arg, Outcome& o, const ReplayCosts& costs);
};

}  // namespace Veltrane::Net
