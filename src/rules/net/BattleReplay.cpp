#include "net/BattleReplay.h"

#include "core/G.h"
#include "meta/AlchemySystem.h"
#include "meta/ProgressSystem.h"
#include "meta/Wallet.h"
#include "net/AdCredits.h"
#include "save/PlayerSave.h"

namespace Veltrane::Net {
namespace {

// Applies what is due before the next step; true when there was anything.
bool ApplyDue(BattleSim& sim, const std::vector<int>& inputs, size_t& next, BattleReplay::Outcome& o,
              const ReplayCosts& costs) {
    size_t first = next;
    for (; next + 2 < inputs.size() && inputs[next] <= sim.Steps; next += 3) {
        int op = inputs[next + 1], arg = inputs[next + 2];
        if (op == BattleSim::OpCast && sim.PendingCast >= 0) {
            // An automatic cast is already made when its line comes; a second cast was given after the first one's end.
            if (arg == sim.PendingCast) continue;
            sim.ReleaseCast();
        }
        BattleReplay::Apply(sim, op, arg, o, costs);
    }
    return next > first;
}

void CheckTrace(const BattleSim& sim, const std::vector<int>& trace, int& partedAt) {
    if (partedAt != 0 || sim.Steps % BattleReplay::TraceEvery != 0) return;
    size_t check = size_t(sim.Steps / BattleReplay::TraceEvery);
    if (check >= 1 && check <= trace.size() && trace[check - 1] != sim.StateHash()) partedAt = sim.Steps;
}

bool Paid(const std::function<bool()>& pay) {
    return !pay || pay();
}

void Reroll(BattleSim& sim, bool byAd, BattleReplay::Outcome& o, const ReplayCosts& costs) {
    if (byAd) {
        bool offered = sim.State == SimState::PausedLevelUp && sim.RerollsLeft < 1 && !sim.AdRerollUsed;
        if (!offered || !Paid(costs.AdReroll)) return;
        ++o.AdRerolls;
    }
    sim.Reroll(byAd);
}

void Revive(BattleSim& sim, int way, BattleReplay::Outcome& o, const ReplayCosts& costs) {
    if (sim.State != SimState::PausedRevive) return;
    if (sim.FreeRevives > 0) return sim.Revive(BattleSim::ReviveFree);
    if (way == BattleSim::ReviveAd) {
        if (costs.AdRevive) costs.AdRevive();
        ++o.AdRevives;
    } else if (way == BattleSim::ReviveGem && Paid(costs.GemRevive)) {
        ++o.GemRevives;
    } else {
        return sim.DeclineRevive();
    }
    sim.Revive(way);
}

}  // namespace

ReplayCosts ReplayCosts::OfPlayer() {
    auto adReroll = [] {
        if (G::Progress->RerollAdsLeft() < 1) return false;
        AdCredits::Spend("reroll");
        ++G::S().rerollAds;
        return true;
    };
    auto adRevive = [] { AdCredits::Spend("revive"); };
    auto gemRevive = [] { return G::Wallet->TrySpend("gem", BattleSim::ReviveGems); };
    auto pill = [](const DanPillDef& taken) {
        if (G::Dan) G::Dan->Consume(taken.id);
    };
    return {.AdReroll = adReroll, .AdRevive = adRevive, .GemRevive = gemRevive, .Pill = pill};
}

BattleReplay::Outcome BattleReplay::Run(const BattleConfig& cfg, const GameData& d, bool autoSkill,
                                        const std::vector<int>& inputs, const std::vector<int>* trace,
                                        const ReplayCosts& costs) {
    Outcome o;
    BattleSim sim(cfg, d);
    sim.AutoSkill = autoSkill;
    sim.CinematicCasts = true;
    sim.Replaying = true;
    sim.OnPill = [&](int, const DanPillDef& pill) {
        if (costs.Pill) costs.Pill(pill);
    };
    sim.Start();
    size_t next = 0;
    while (!sim.Ended() && sim.Steps < MaxSteps) {
        bool applied = ApplyDue(sim, inputs, next, o, costs);
        if (sim.PendingCast >= 0) {
            sim.ReleaseCast();
        } else if (sim.State <= SimState::Traveling) {
            sim.Tick(Step);
            sim.Events.clear();
            if (trace) CheckTrace(sim, *trace, o.PartedAt);
        } else if (!applied) {
            break;  // paused, and nobody answered
        }
    }
    o.Complete = sim.Ended();
    sim.Finish(false);
    o.Result = *sim.Result;
    o.Steps = sim.Steps;
    return o;
}

void BattleReplay::Apply(BattleSim& sim, int op, int arg, Outcome& o, const ReplayCosts& costs) {
    switch (op) {
        case BattleSim::OpPick:
            return sim.PickOffer(arg);
        case BattleSim::OpReroll:
            return Reroll(sim, arg == 1, o, costs);
        case BattleSim::OpCast:
            sim.CastArtifact(arg);
            return;
        case BattleSim::OpRevive:
            return Revive(sim, arg, o, costs);
        case BattleSim::OpDecline:
            return sim.DeclineRevive();
        case BattleSim::OpEvent:
            sim.ResolveEvent(arg);
            return;
        case BattleSim::OpSkip:
            return sim.SkipEvent();
        case BattleSim::OpRetreat:
            return sim.Retreat();
        case BattleSim::OpAuto:
            return sim.SetAutoSkill(arg != 0);
        default:
            return;
    }
}

}  // namespace Veltrane::Net
