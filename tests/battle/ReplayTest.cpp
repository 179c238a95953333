#include <gtest/gtest.h>

#include <cstdlib>

#include "Arena.h"

// A battle played with random inputs is played again from its log and must pass through the same states.
namespace Veltrane {
namespace {

// Plays as the driver does: casts wait for their cinematic, and answers come between two steps.
class Player {
public:
    Player(BattleSim& sim, int seed, std::string dao) : _sim(sim), _rng(seed), _dao(std::move(dao)) {}

    void Play() {
        _sim.CinematicCasts = true;
        _sim.Start();
        while (!_sim.Ended() && _sim.Steps < BattleReplay::MaxSteps) {
            if (_sim.State > SimState::Traveling) Answer();
            else if (_sim.PendingCast >= 0) Release();
            else Step();
        }
    }

    std::vector<int> Trace;

private:
    void Step() {
        _sim.Tick(BattleReplay::Step);
        _sim.Events.clear();
        if (_sim.Steps % BattleReplay::TraceEvery == 0) Trace.push_back(_sim.StateHash());
        if (_rng.Chance(0.01f)) _sim.CastArtifact(_rng.Range(0, 3));
        if (_rng.Chance(0.002f)) _sim.SetAutoSkill(!_sim.AutoSkill);
        if (_rng.Chance(0.00002f)) _sim.Retreat();
    }

    // The next artifact can be tapped before the next step.
    void Release() {
        _sim.ReleaseCast();
        if (_rng.Chance(0.5f)) _sim.CastArtifact(_rng.Range(0, 3));
    }

    void Answer() {
        if (_sim.State == SimState::PausedLevelUp) {
            if (_rng.Chance(0.1f)) _sim.Reroll(_rng.Chance(0.3f));
            _sim.PickOffer(Choose());
        } else if (_sim.State == SimState::PausedEvent) {
            if (_rng.Chance(0.1f)) _sim.SkipEvent();
            else _sim.ResolveEvent(_rng.Range(0, int(_sim.CurrentEvent->Options.size())));
        } else if (_rng.Chance(0.8f)) {
            _sim.Revive(_rng.Range(1, 3));
        } else {
            _sim.DeclineRevive();
        }
    }

    int Choose() {
        for (size_t i = 0; i < _sim.CurrentOffers.size(); ++i) {
            if (_sim.Perks.DaoOf(*_sim.CurrentOffers[i].Perk) == _dao) return int(i);
        }
        return _rng.Range(0, int(_sim.CurrentOffers.size()));
    }

    BattleSim& _sim;
    Rng _rng;
    std::string _dao;
};

struct Fight {
    std::string Name;
    BattleConfig Cfg;
};

std::vector<Fight> EveryKindAndMode() {
    std::vector<Fight> fights;
    std::string seen;
    for (const StageDef& st : G::Data->World.stages) {  // the first late stage of each mode, and one nightmare
        std::string name = st.nightmare ? "nightmare" : st.mode;
        if (st.id < 40 || seen.find(name) != seen.npos) continue;
        seen += name + " ";
        fights.push_back({name, Arena::Stage(st.id, 1.3f)});
    }
    for (const DungeonDef& d : G::Data->World.dungeons) {
        fights.push_back({"dungeon " + d.id, Arena::With(BattleSetup::Dungeon(d, 10, 4), 1.3f)});
    }
    fights.push_back({"tower", Arena::With(BattleSetup::Tower(43), 1.3f)});
    fights.push_back({"tower boss", Arena::With(BattleSetup::Tower(45), 1.3f)});

    BattleTicket t{.stage = 60, .elem = "hoa", .duel = "war"};
    HeroLoadout foe = SampleHero(60000, 100);
    foe.Pet = "bachho";
    t.opp = BattleSetup::Pack(foe);
    fights.push_back({"clan boss", Arena::With(BattleSetup::ClanBoss(t))});
    for (auto duel : {BattleSetup::Arena, BattleSetup::Vein, BattleSetup::SectDuel}) {
        BattleConfig cfg = duel(t);
        cfg.Hero = std::make_shared<const HeroLoadout>(SampleHero(63000, 100));
        fights.push_back({cfg.Title, cfg});
    }
    return fights;
}

TEST(Replay, PassesThroughTheSameStates) {
    Arena::The();
    const int seeds = std::getenv("VELTRANE_LONG") ? 200 : 1;
    const char* daos[] = {"tatsat", "vankiem", "kiemtran"};
    for (const Fight& fight : EveryKindAndMode()) {
        for (int seed = 1; seed <= seeds * 3; ++seed) {
            BattleConfig cfg = fight.Cfg;
            cfg.Seed = seed * 7919;
            if (seed % 2 == 0) cfg.Helper = cfg.Hero;
            if (seed % 3 == 0) cfg.EnemyAtkMult *= 60;  // the hero falls
            for (const DanPillDef& pill : G::Data->Meta.alchemy.pills) cfg.Pills.push_back(&pill);

            BattleSim sim(cfg, *G::Data);
            Player player(sim, seed, daos[seed % 3]);
            player.Play();
            auto again = BattleReplay::Run(cfg, *G::Data, true, sim.Inputs, &player.Trace, {});

            std::string what = fight.Name + ", seed " + std::to_string(seed);
            if (std::getenv("VELTRANE_TELL")) std::printf("%-28s %5d steps %3d kills wave %d/%d %s stars %d perks %zu gold %lld rev %d %08x\n", what.c_str(), sim.Steps, sim.Kills, sim.WaveIndex, sim.WaveCount, sim.Result->Won ? "won" : "lost", sim.Result->Stars, sim.Perks.Order.size(), (long long)sim.RunGold, int(sim.ReviveUsed), [&]{unsigned h=0; for(int t: player.Trace) h=h*31+unsigned(t); return h;}());
            ASSERT_EQ(again.PartedAt, 0) << what;
            ASSERT_EQ(again.Steps, sim.Steps) << what;
            ASSERT_EQ(again.Result.Won, sim.Result->Won) << what;
            ASSERT_EQ(again.Result.Gold, sim.Result->Gold) << what;
            ASSERT_TRUE(again.Complete) << what;
        }
    }
}

}  // namespace
}  // namespace Veltrane
