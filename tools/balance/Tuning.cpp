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

constexpr double Luck = 0.15;  // of battles won: what is that near stays as it is
constexpr int Battles = 7, Days = 210, Lives = 8, Smooth = 8, Drift = 4;

// Four times in a chapter somebody holds the road: two elites and two wardens. The stages between them are a walk for
// who has passed the last one.
bool IsGate(int stage) {
    int idx = (stage - 1) % 20 + 1;
    return idx == 5 || idx == 10 || idx == 14 || idx == 20;
}

// From the third chapter on players have learned to come back after a defeat.
double Learned(int stage) {
    return std::clamp((stage - 50) / 70.0, 0.0, 1.0);
}

// The power that is asked, of what players have there. The first stages are won by everyone; within a chapter the road
// rises a little, and the next one begins gently.
double Shape(int stage) {
    if (stage < 10) return 0.45 + 0.045 * stage;
    double rise = 0.88 + 0.18 * ((stage - 1) % 20 + 1) / 20;
    return rise * (1 + (IsGate(stage) ? 0.5 : 0.06) * Learned(stage));
}

// The share of battles that is won with it.
double Wanted(int stage) {
    return IsGate(stage) ? 0.6 - 0.2 * Learned(stage) : stage < 10 ? 0.6 : 0.9;
}

struct Stage {
    std::vector<std::shared_ptr<const HeroLoadout>> Heroes;  // one from each life
    double Power = 0, Diff = 1;                              // the power is a logarithm until all lives are lived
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
            stages[i].Heroes.push_back(clears.at(int(i) + 1));
            stages[i].Power += std::log(double(stages[i].Heroes.back()->Power)) / Lives;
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

double FitDifficulty(int id, const Stage& stage, bool anew) {
    StageDef def = G::Data->Stage(id);
    def.level = stage.Level;
    std::vector<BattleConfig> battles;
    for (const auto& hero : stage.Heroes) {
        BattleConfig cfg = BattleSetup::Stage(def, 0);
        cfg.Stage = &def;
        cfg.Hero = std::make_shared<const HeroLoadout>(Scaled(*hero, stage.Power / double(hero->Power)));
        battles.push_back(cfg);
    }
    auto won = [&] {
        double sum = 0;
        for (const BattleConfig& cfg : battles) sum += WinRate(cfg, Battles);
        return sum / Lives;
    };
    if (!anew && std::abs(won() - Wanted(id)) <= Luck) return double(def.diff);
    double low = 0.05, high = 20;
    for (int i = 0; i < 10; ++i) {
        double middle = std::sqrt(low * high);
        def.diff = float(middle);
        (won() > Wanted(id) ? low : high) = middle;
    }
    return low;
}

// Lives differ by a few levels without any change of the data: only what is beyond that moves the road.
// Answers whether it did.
bool SetLevels(std::vector<Stage>& stages) {
    std::vector<double> even = Even(stages);
    double growth = std::log(double(G::Data->B().recNormalGrowth));
    int farthest = 0;
    for (size_t i = 0; i < stages.size(); ++i) {
        Stage& stage = stages[i];
        stage.Power = even[i] * Shape(int(i) + 1);
        stage.Level = std::max(1, int(std::lround(std::log(stage.Power / G::Data->B().recNormalBase) / growth)));
        farthest = std::max(farthest, std::abs(stage.Level - G::Data->Stage(int(i) + 1).level));
    }
    std::printf("the road lies up to %d levels beside the players\n", farthest);
    if (farthest > Drift) return true;
    for (size_t i = 0; i < stages.size(); ++i) {
        const StageDef& before = G::Data->Stage(int(i) + 1);
        stages[i].Level = before.level;
        stages[i].Power = double(before.recPower);
    }
    return false;
}

}  // namespace

void TuneStages(const std::string& table) {
    std::vector<Stage> stages = Travel();
    bool moved = SetLevels(stages);
    Spread(int(stages.size()), [&](int i) { stages[size_t(i)].Diff = FitDifficulty(i + 1, stages[size_t(i)], moved); });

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
