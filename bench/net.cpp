// What it costs to send a command, beside what its rule does.
#include <benchmark/benchmark.h>

#include "core/G.h"
#include "core/Loc.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "engine/io/Resources.h"
#include "meta/Wallet.h"
#include "net/Backend.h"
#include "save/SaveManager.h"

namespace Veltrane {
namespace {

void Prepare() {
    static std::unique_ptr<GameData> data;
    static std::unique_ptr<SaveManager> saves;
    if (data) return;
    Resources::Open(VELTRANE_CONTENT);
    Loc::UseForTests("vi");
    TimeUtil::FrozenUnix = 1750000000;
    data = GameData::Load();
    saves = SaveManager::InMemory();
    G::InitSystems(data.get(), saves.get());
}

// Nothing is left to use, so the rule returns at once and the road remains: a number goes in, a record comes out.
void CommandIsSent(benchmark::State& state) {
    Prepare();
    G::Wallet->Spend("pill", G::Wallet->Get("pill"));
    for (auto _ : state)
        Backend::Send("cult_pills", TxArgs::A("count", 5),
                      [](const TxReply& reply) { benchmark::DoNotOptimize(reply.Result<CountOut>()->n); });
}
BENCHMARK(CommandIsSent)->Unit(benchmark::kMicrosecond);

void CommandIsRefused(benchmark::State& state) {
    Prepare();
    for (auto _ : state)
        Backend::Send("gear_equip", TxArgs::A("uid", 99),
                      [](const TxReply& reply) { benchmark::DoNotOptimize(reply.Err); });
}
BENCHMARK(CommandIsRefused)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Veltrane
