#include <benchmark/benchmark.h>

#include <cstdlib>
#include <memory>

#include "Allocations.h"
#include "battle/BattleConsole.h"
#include "battle/BattleSim.h"
#include "core/G.h"
#include "engine/io/Resources.h"
#include "meta/ProgressSystem.h"
#include "net/BattleReplay.h"
#include "net/BattleSetup.h"

namespace Veltrane {
namespace {

void LoadGame() {
    if (G::Data) return;
    Resources::Open(VELTRANE_CONTENT);
    Loc::UseForTests("vi");
    G::Data = GameData::Load().release();
    G::Progress = new ProgressSystem;
}

// A hero who owns everything, and monsters that neither fall nor hurt.
BattleConfig Crowded() {
    BattleConfig cfg = BattleSetup::Stage(G::Data->Stage(101), 0);
    cfg.Mode = "journey";
    cfg.BossId.clear();
    cfg.Waves = {{.spawns = {{"truclang", 40, false}, {"diepxa", 30, false}}, .delay = 1, .interval = 0.08f}};
    cfg.EventsAfterWaves.clear();
    cfg.EnemyHpMult = 1e7f;
    cfg.EnemyAtkMult = 1e-6f;
    cfg.AllowLevelUp = false;
    HeroLoadout hero = SampleHero(60000, 100);
    hero.Stats[Stat::startPerks] = 45;
    hero.Pet = "bachho";
    cfg.Hero = std::make_shared<const HeroLoadout>(hero);
    return cfg;
}

void StepWithSeventyEnemies(benchmark::State& state) {
    LoadGame();
    BattleSim sim(Crowded(), *G::Data);
    sim.Start();
    auto step = [&] {
        sim.Tick(1.f / 60);
        sim.Events.clear();
    };
    while (sim.Time < 40) step();
    size_t before = Allocations;
    int64_t enemies = 0;
    for (auto _ : state) {
        step();
        enemies += int64_t(sim.Enemies.size());
    }
    double steps = double(state.iterations());
    state.counters["enemies"] = double(enemies) / steps;
    state.counters["perks"] = double(sim.Perks.Order.size());
    state.counters["allocations"] = double(Allocations - before) / steps;
}
BENCHMARK(StepWithSeventyEnemies)->Unit(benchmark::kMicrosecond);

void ReplayOfAStage(benchmark::State& state) {
    LoadGame();
    BattleConfig cfg = BattleSetup::Stage(G::Data->Stage(int(state.range(0))), 0);
    cfg.Hero = std::make_shared<const HeroLoadout>(SampleHero(cfg.Stage->recPower, cfg.EnemyLevel));
    BattleSim sim(cfg, *G::Data);
    sim.CinematicCasts = true;
    sim.Start();
    sim.RunInstant(900, BattleReplay::Step);
    int64_t steps = 0;
    for (auto _ : state) steps += BattleReplay::Run(cfg, *G::Data, true, sim.Inputs, nullptr, {}).Steps;
    state.counters["per step"] =
        benchmark::Counter(double(steps), benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
}
BENCHMARK(ReplayOfAStage)->Arg(10)->Arg(41)->Arg(120)->Arg(215)->Arg(398)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Veltrane
