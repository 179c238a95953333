#include "battle/BattleConsole.h"

#include <charconv>
#include <cstdio>
#include <optional>

#include "battle/BattleSim.h"
#include "core/G.h"
#include "engine/base/Numbers.h"
#include "meta/HeroStats.h"
#include "meta/ProgressSystem.h"
#include "net/BattleSetup.h"

namespace Veltrane::Battle {
namespace {

struct Wish {
    BattleTicket Ticket{.seed = 7};
    float Power = 1;
};

template <class T>
bool Read(std::string_view text, T& value) {
    return std::from_chars(text.data(), text.data() + text.size(), value).ec == std::errc();
}

bool ReadWish(const std::vector<std::string>& args, Wish& wish) {
    bool named = false;
    for (size_t i = 0; i < args.size(); ++i) {
        std::string_view arg = args[i];
        std::string_view value = arg.substr(std::min(arg.size(), arg.find('=') + 1));
        if (arg == "--seed" && i + 1 < args.size()) {
            if (!Read(args[++i], wish.Ticket.seed)) return false;
        } else if (arg.starts_with("power=")) {
            if (!Read(value, wish.Power)) return false;
        } else if (arg.starts_with("stage=") || arg.starts_with("tower=")) {
            named = Read(value, wish.Ticket.stage);
            wish.Ticket.kind = int(arg.starts_with("tower=") ? BattleKind::Tower : BattleKind::Stage);
        } else if (arg.starts_with("dungeon=") && value.find(':') != value.npos) {
            named = Read(value.substr(value.find(':') + 1), wish.Ticket.stage);
            wish.Ticket.kind = int(BattleKind::Dungeon);
            wish.Ticket.dungeon = value.substr(0, value.find(':'));
            wish.Ticket.region = 1;
        }
    }
    return named;
}

std::string Clock(float seconds) {
    char text[16];
    std::snprintf(text, sizeof text, "%5.1f s  ", double(seconds));
    return text;
}

// Prints what a player would remember of the battle.
class Reporter {
public:
    explicit Reporter(const BattleSim& sim) : _sim(sim) {}

    void Tell() {
        for (const BattleEvent& e : _sim.Events) {
            if (e.Type == EvType::WaveStart)
                Line("wave " + std::to_string(e.I + 1) + " of " + std::to_string(int(e.Value)));
            if (e.Type == EvType::Spawn && e.S == "boss") Line("boss: " + std::string(_sim.Boss->Name));
            if (e.Type == EvType::BossCast && e.I == 2) Line("ultimate: " + std::string(e.S));
            if (e.Type == EvType::Event) Line("event: " + _sim.CurrentEvent->Title);
            if (e.Type == EvType::Revive) Line("the hero has fallen");
        }
    }
    void Line(const std::string& text) const { std::puts((Clock(_sim.Time) + text).c_str()); }

private:
    const BattleSim& _sim;
};

}  // namespace

std::string AnswerAlone(BattleSim& sim) {
    if (sim.State == SimState::PausedRevive) {
        sim.DeclineRevive();
        return "no revival";
    }
    if (sim.State == SimState::PausedLevelUp) {
        const PerkRuntime::Offer& offer = sim.CurrentOffers.front();
        std::string taken = "perk: " + offer.Perk->name + " " + std::to_string(offer.NextLv);
        sim.PickOffer(0);
        return taken;
    }
    for (int i = 0; sim.CurrentEvent && i < int(sim.CurrentEvent->Options.size()); ++i) {
        std::string label = sim.CurrentEvent->Options[size_t(i)].Label;
        if (sim.ResolveEvent(i)) return "chosen: " + label;
    }
    sim.SkipEvent();
    return "nothing chosen";
}

HeroLoadout SampleHero(int64_t power, int stage) {
    const HeroBaseDef& base = G::Data->B().hero;
    float grown = std::min(1.f, float(stage) / 200);
    HeroLoadout lo;
    lo.Stats[Stat::crit] = base.crit + 0.3f * grown;
    lo.Stats[Stat::critDmg] = base.critDmg + 0.8f * grown;
    lo.Stats[Stat::aspd] = 0.4f * grown;
    lo.Stats[Stat::dr] = 0.15f * grown;
    lo.Stats[Stat::dmg] = 0.3f * grown;
    lo.Atk = base.atk;
    lo.Hp = base.hp;
    lo.Shield = base.shield;
    float scale = float(power) / (HeroStats::OffensePower(lo) + HeroStats::DefensePower(lo));
    lo.Stats[Stat::atk] = lo.Atk *= scale;
    lo.Stats[Stat::hp] = lo.Hp *= scale;
    lo.Stats[Stat::shield] = lo.Shield *= scale;
    lo.Power = power;
    lo.Keys = {"kqStage=" + std::to_string(stage - 1)};
    const std::vector<ArtifactDef>& arts = G::Data->Combat.artifacts;
    for (size_t i = 0; i < std::min<size_t>(size_t(stage / 15), 3) && i < arts.size(); ++i) {
        lo.Artifacts.push_back(arts[i].id);
        lo.ArtifactLevels.push_back(1 + stage / 20);
    }
    if (stage >= 15 && !G::Data->Meta.pets.empty()) lo.Pet = G::Data->Meta.pets.front().id;
    return lo;
}

std::optional<BattleConfig> SampleBattle(const std::vector<std::string>& args) {
    Wish wish;
    if (!ReadWish(args, wish)) return {};
    std::optional<BattleConfig> cfg = BattleSetup::For(wish.Ticket);
    if (!cfg) return {};
    int64_t power = cfg->Stage ? cfg->Stage->recPower : G::Data->RecPower(cfg->EnemyLevel);
    cfg->Hero = std::make_shared<const HeroLoadout>(SampleHero(ToLong(float(power) * wish.Power), cfg->EnemyLevel));
    cfg->Seed = wish.Ticket.seed;
    return cfg;
}

int RunBattleConsole(const std::vector<std::string>& args) {
    std::unique_ptr<GameData> data;
    if (!G::Data) G::Data = (data = GameData::Load()).get();
    ProgressSystem progress;
    if (!G::Progress) G::Progress = &progress;

    std::optional<BattleConfig> cfg = SampleBattle(args);
    if (!cfg) {
        std::puts("usage: --battle stage=12 | tower=5 | dungeon=mine:3  [power=1.2] [--seed 7]");
        return 2;
    }

    BattleSim sim(*cfg, *G::Data);
    Reporter reporter(sim);
    std::printf("%s, %s, power %lld\n", cfg->Title.c_str(), cfg->Mode.c_str(), (long long)cfg->Hero->Power);
    sim.Start();
    while (!sim.Ended() && sim.Time < 900) {
        if (sim.State > SimState::Traveling)
            reporter.Line(AnswerAlone(sim));
        else
            sim.Tick(1.f / 60);
        reporter.Tell();
        sim.Events.clear();
    }
    sim.Finish(false);
    const BattleResult& r = *sim.Result;
    std::printf("%s%s, %d stars, %d kills, level %d, %lld gold, health %d%%, state %08x\n", Clock(r.Time).c_str(),
                r.Won ? "won" : "lost", r.Stars, r.Kills, r.Level, (long long)r.Gold, ToInt(r.HeroHpFrac * 100),
                unsigned(sim.StateHash()));
    return r.Won ? 0 : 1;
}

}  // namespace Veltrane::Battle
