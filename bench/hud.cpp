#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>

#include "Allocations.h"
#include "battle/BattleConsole.h"
#include "battle/hud/BattleHUD.h"
#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "engine/app/App.h"
#include "engine/base/Clock.h"
#include "engine/canvas/Canvas.h"
#include "engine/io/Resources.h"
#include "engine/render/Pictures.h"
#include "engine/scene/Scene.h"
#include "save/SaveManager.h"

namespace Veltrane {
namespace {

// Three steps of the battle a frame, then what the display makes of them: its own work, and with `drawn` all that
// follows from it until the frame goes to the driver.
void DisplayAtSpeedThree(benchmark::State& state, const char* stage, bool drawn) {
    using Watch = std::chrono::steady_clock;
    Resources::Open(VELTRANE_CONTENT);
    App app({.width = 540, .height = 960, .headless = true});
    Loc::UseForTests("vi");
    const auto data = GameData::Load();
    const auto save = SaveManager::InMemory();
    G::InitSystems(data.get(), save.get());
    BattleHUD hud;
    Canvas* canvas = Canvas::Make();
    hud.Build(&canvas->rect);

    BattleConfig cfg = *SampleBattle({stage});
    cfg.EnemyAtkMult = 1e-6f;
    cfg.BossHpMult *= 100;
    std::unique_ptr<BattleSim> sim;
    size_t allocations = 0;
    for (auto _ : state) {
        if (!sim || sim->Ended()) {
            sim = std::make_unique<BattleSim>(cfg, *data);
            sim->AutoSkill = false;
            sim->Start();
            hud.Show(*sim, cfg.Title);
        }
        for (int i = 0; i < 3; i++) {
            if (sim->State > SimState::Traveling) AnswerAlone(*sim);
            sim->Tick(1 / 60.f);
            sim->Events.clear();
        }
        Clock::Advance(1 / 60.);
        const size_t before = Allocations;
        const auto start = Watch::now();
        hud.Tick(1 / 60.f);
        if (drawn) {
            Scene::Update(1 / 60.f);
            Scene::Settle();
            canvas->Prepare(app.screen);
        }
        state.SetIterationTime(std::chrono::duration<double>(Watch::now() - start).count());
        allocations += Allocations - before;
        Scene::Free();
        Pictures::FinishAll();
        app.screen.glyphs.FinishAll();
    }
    state.counters["allocations"] = double(allocations) / double(state.iterations());
    state.counters["quads"] = double(app.screen.batch.QuadCount());
    Scene::Clear();
}
BENCHMARK_CAPTURE(DisplayAtSpeedThree, waves, "stage=101", false)->UseManualTime()->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(DisplayAtSpeedThree, boss, "stage=100", false)->UseManualTime()->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(DisplayAtSpeedThree, boss_drawn, "stage=100", true)->UseManualTime()->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Veltrane
