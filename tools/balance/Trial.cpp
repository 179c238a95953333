/*
 * Plays battles to their end with nobody at the controls. Fight steps a simulation of its own and
 * lets Answer settle each pause; WinRate repeats that over seeds, and Spread shares independent
 * jobs among threads.
 */
#include "Trial.h"

#include <atomic>
#include <thread>

#include "core/G.h"

namespace Veltrane::Battle {

// The battle's own door for those who set up a scene.
class BattleProbe {
public:
    static void Give(BattleSim& sim, const PerkDef& perk) {
        // Rounds the half up: 5 levels give 3, and a perk with one level is still given.
        for (int level = 0; level < (perk.maxLv + 1) / 2; ++level) sim.ApplyPerk(perk, false);
    }
};

}  // namespace Veltrane::Battle

namespace Veltrane::Balance {
namespace {

constexpr float Step = 1.f / 60, Patience = 600;

void Answer(BattleSim& sim, const Chooser& choose, int& adRevives) {
    if (sim.State == SimState::PausedLevelUp) return sim.PickOffer(choose(sim));
    if (sim.State == SimState::PausedEvent) return AutoPlay::Event(sim);
    // Whatever is neither a level-up nor an event is taken as the offer of a revive.
    if (!AutoPlay::FreeRevive(&sim)) return sim.DeclineRevive();
    int way = AutoPlay::FreeWay(sim);
    adRevives += way == BattleSim::ReviveAd;
    sim.Revive(way);
}

}  // namespace

Trial Fight(BattleConfig cfg, int seed, const Chooser& choose, const PerkDef* gift) {
    Trial trial;
    cfg.Seed = seed;
    BattleSim sim(cfg, *G::Data);
    // Holds a reference to trial, which is declared before sim and so outlives it.
    sim.OnPill = [&](int, const DanPillDef& pill) { trial.Pills.push_back(pill.id); };
    sim.Start();
    if (gift) BattleProbe::Give(sim, *gift);
    while (!sim.Ended() && sim.Time < Patience) {
        // Relies on the order of SimState: values after Traveling wait for an answer.
        if (sim.State > SimState::Traveling)
            Answer(sim, choose, trial.AdRevives);
        else
            sim.Tick(Step);
        sim.Events.clear();
    }
    // Must come before Result is read, also for a battle cut off by Patience.
    sim.Finish(false);
    static_cast<BattleResult&>(trial) = *sim.Result;
    return trial;
}

void Spread(int count, const std::function<void(int)>& work) {
    std::atomic<int> next = 0;
    std::vector<std::jthread> workers;
    // hardware_concurrency may answer 0, and one worker is needed even then.
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) {
        workers.emplace_back([&] {
            // The atomic counter hands out each index once. The jthreads join when the vector is
            // destroyed, before next is, so Spread returns only after all the work is done.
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
