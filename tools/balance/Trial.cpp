#include "Trial.h"

#include <atomic>
#include <thread>

#include "core/G.h"

namespace Veltrane::Battle {

// The battle's own door for those who set up a scene.
class BattleProbe {
public:
    static void Give(BattleSim& sim, const PerkDef& perk) {
        for (int level = 0; level < (perk.maxLv + 1) / 2; ++level) sim.ApplyPerk(perk, false);
    }
};

}  // namespace Veltrane::Battle

namespace Veltrane::Balance {
namespace {

constexpr float Step = 1.f / 60, Patience = 600;

void ChooseEvent(BattleSim& sim) {
    int options = int(sim.CurrentEvent->Options.size());
    for (int i = 0; i < options; ++i) {
        if (sim.ResolveEvent(i)) return;
    }
    sim.SkipEvent();
}

void Answer(BattleSim& sim, const Chooser& choose) {
    if (sim.State == SimState::PausedLevelUp)
        sim.PickOffer(choose(sim));
    else if (sim.State == SimState::PausedEvent)
        ChooseEvent(sim);
    else if (sim.FreeRevives > 0)
        sim.Revive();
    else
        sim.DeclineRevive();
}

}  // namespace

int AutoPick(const BattleSim& sim) {
    int best = 0, bestScore = -1;
    for (size_t i = 0; i < sim.CurrentOffers.size(); ++i) {
        const PerkRuntime::Offer& offer = sim.CurrentOffers[i];
        if (offer.IsAwaken) return int(i);
        int score = 10 * sim.Perks.SetCount(offer.Perk->setId) + offer.Perk->rarity;
        score += (offer.NextLv >= 2 ? 4 : 0) + (offer.IsRare ? 25 : 0);
        if (score <= bestScore) continue;
        best = int(i);
        bestScore = score;
    }
    return best;
}

BattleResult Fight(BattleConfig cfg, int seed, const Chooser& choose, const PerkDef* gift) {
    cfg.Seed = seed;
    BattleSim sim(cfg, *G::Data);
    sim.Start();
    if (gift) BattleProbe::Give(sim, *gift);
    while (!sim.Ended() && sim.Time < Patience) {
        if (sim.State > SimState::Traveling)
            Answer(sim, choose);
        else
            sim.Tick(Step);
        sim.Events.clear();
    }
    sim.Finish(false);
    return *sim.Result;
}

void Spread(int count, const std::function<void(int)>& work) {
    std::atomic<int> next = 0;
    std::vector<std::jthread> workers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) {
        workers.emplace_back([&] {
            for (int job; (job = next++) < count;) work(job);
        });
    }
}

double WinRate(const BattleConfig& cfg, int count, const Chooser& choose) {
    int won = 0;
    for (int seed = 1; seed <= count; ++seed) won += Fight(cfg, seed, choose).Won;
    return double(won) / count;
}

}  // namespace Veltrane::Balance
