#include "Tuning.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "Life.h"
#include "core/G.h"
#include "data/GameData.h"
#include "engine/io/Files.h"
#include "net/BattleSetup.h"

namespace Veltrane::Balance {
namespace {

constexpr double Wanted = 0.6, Luck = 0.15;  // of battles won; what is that near stays as it is
constexpr int Battles = 40, Days = 210, Lives = 3, Smooth = 8, Drift = 2;

// The first stages are won by everyone. Within a chapter the road rises a little, the wardens ask for more, and the
// next chapter begins gently. Who has learned to come back after a defeat passes with half of what is asked.
double Shape(int stage) {
    if (stage < 10) return 0.45 + 0.045 * stage;
    int idx = (stage - 1) % 20 + 1;
    double rise = 0.87 + 0.18 * idx / 20, learned = std::clamp((stage - 50) / 70.0, 0.0, 1.0);
    return rise * (1 + 0.45 * learned) * (idx == 20 ? 1.08 : idx == 10 ? 1.04 : 1);
}

struct Stage {
    std::shared_ptr<const HeroLoadout> Hero;
    double Power = 0, Diff = 1;  // the power is a logarithm until all lives are lived
    int Level = 1;
};

HeroLoadout Scaled(const HeroLoadout& hero, double factor) {
    HeroLoadout lo = hero;
    for (Stat s : {Stat::atk, Stat::hp, Stat::shield}) lo.Stats[s] *= float(factor);
    lo.Atk *= float(factor);
    lo.Hp *= float(factor);
    lo.Shield *= float(factor);
    lo.Power = int64_t(double(lo.Power) * factor);
    return lo;
}

// The heroes who clear each stage at the wanted pace. Luck differs from life to life.
std::vector<Stage> Travel() {
    std::vector<Stage> stages(G::Data->World.stages.size());
    for (unsigned seed = 1; seed <= Lives; ++seed) {
        Life life(Life::Habits()[1], seed, Life::WantedPace);
        life.Live(Days);
        auto clears = life.Clears();
        for (size_t i = 0; i < stages.size(); ++i) {
            stages[i].Hero = clears.at(int(i) + 1);
            stages[i].Power += std::log(double(stages[i].Hero->Power)) / Lives;
        }
    }
    return stages;
}

// Breakthroughs come in leaps; the road asks for the even curve through them.
std::vector<double> Even(const std::vector<Stage>& stages) {
    std::vector<double> even;
    int count = int(stages.size());
    for (int i = 0; i < count; ++i) {
        int reach = std::min({Smooth, i, count - 1 - i});
        double sum = 0;
        for (int j = i - reach; j <= i + reach; ++j) sum += stages[size_t(j)].Power;
        even.push_back(std::exp(sum / (2 * reach + 1)));
    }
    return even;
}

double FitDifficulty(int id, const Stage& stage) {
    StageDef def = G::Data->Stage(id);
    def.level = stage.Level;
    BattleConfig cfg = BattleSetup::Stage(def, 0);
    cfg.Stage = &def;
    cfg.Hero = std::make_shared<const HeroLoadout>(Scaled(*stage.Hero, stage.Power / double(stage.Hero->Power)));
    if (std::abs(WinRate(cfg, Battles) - Wanted) <= Luck) return double(def.diff);
    double low = 0.05, high = 20;
    for (int i = 0; i < 10; ++i) {
        double middle = std::sqrt(low * high);
        def.diff = float(middle);
        (WinRate(cfg, Battles) > Wanted ? low : high) = middle;
    }
    return low;
}

}  // namespace

void TuneStages(const std::string& table) {
    std::vector<Stage> stages = Travel();
    std::vector<double> even = Even(stages);
    double growth = std::log(double(G::Data->B().recNormalGrowth));
    for (size_t i = 0; i < stages.size(); ++i) {
        Stage& stage = stages[i];
        stage.Power = even[i] * Shape(int(i) + 1);
        stage.Level = std::max(1, int(std::lround(std::log(stage.Power / G::Data->B().recNormalBase) / growth)));
        // Lives differ by a level or two without any change of the data: only what is beyond that moves the road.
        const StageDef& before = G::Data->Stage(int(i) + 1);
        int by = stage.Level - before.level;
        by -= std::clamp(by, -Drift, Drift);
        stage.Level = before.level + by;
        stage.Power = double(before.recPower) * std::exp(growth * by);
    }
    Spread(int(stages.size()), [&](int i) { stages[size_t(i)].Diff = FitDifficulty(i + 1, stages[size_t(i)]); });

    std::string text = "stage\tlevel\trecPower\tdiff\n";
    for (size_t i = 0; i < stages.size(); ++i) {
        char line[100];
        std::snprintf(line, sizeof line, "%zu\t%d\t%lld\t%.3f\n", i + 1, stages[i].Level,
                      (long long)GameData::Tens(stages[i].Power), stages[i].Diff);
        text += line;
    }
    Files::Write(table, text);
}

}  // namespace Veltrane::Balance
