// How long the rules take where screens ask often.
#include <benchmark/benchmark.h>

#include "core/G.h"
#include "core/Loc.h"
#include "core/Rng.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "engine/io/Resources.h"
#include "meta/ArtifactSystem.h"
#include "meta/HeroStats.h"
#include "meta/InventorySystem.h"
#include "meta/PetSystem.h"
#include "online/LocalOnlineService.h"
#include "save/SaveManager.h"

namespace Veltrane {
namespace {

// A player far into the game, with 300 pieces of gear and every artifact and pet.
void Prepare() {
    static std::unique_ptr<GameData> data;
    static std::unique_ptr<SaveManager> saves;
    if (data) return;
    Resources::Open(VELTRANE_CONTENT);
    Loc::UseForTests("vi");
    Rng::Reseed(1);
    TimeUtil::FrozenUnix = 1750000000;
    data = GameData::Load();
    saves = SaveManager::InMemory();
    G::InitSystems(data.get(), saves.get());
    G::S().realmStep = 80;
    G::S().meridian = 200;
    G::S().canCo.fill(4);
    for (int i = 0; i < 300; i++) G::Inv->RollS({}, 4, false);
    for (const ArtifactDef& def : data->Combat.artifacts) G::Arts->Add(def.id, 10);
    for (const PetDef& def : data->Meta.pets) G::Pets->Add(&def);
    G::Inv->AutoEquip();
    G::Arts->QuickEquip();
}

void HeroIsRecomputed(benchmark::State& state) {
    Prepare();
    for (auto _ : state) benchmark::DoNotOptimize(G::Hero->BuildPlayer().Power);
}
BENCHMARK(HeroIsRecomputed)->Unit(benchmark::kMicrosecond);

void HeroIsAskedFor(benchmark::State& state) {
    Prepare();
    for (auto _ : state) benchmark::DoNotOptimize(G::Hero->Power());
}
BENCHMARK(HeroIsAskedFor);

void WorldIsMade(benchmark::State& state) {
    Prepare();
    LocalOnlineService world;
    for (auto _ : state) {
        world.Init();
        for (const auto& b : world.Bots()) benchmark::DoNotOptimize(world.Snap(b));
    }
}
BENCHMARK(WorldIsMade)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace Veltrane
