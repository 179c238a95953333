#pragma once

#include "battle/Arena.h"

namespace Veltrane::Battle {

// A battle that stands still, for setting up a scene and doing one thing in it.
class BattleProbe {
public:
    BattleSim Sim;

    explicit BattleProbe(const BattleConfig& cfg = Quiet()) : Sim(cfg, *G::Data) {
        Sim.Start();
        Sim.Events.clear();
    }

    // A stage whose monsters never come, and a hero of 100 attack and 1000 health without luck.
    static BattleConfig Quiet() {
        Arena::The();
        BattleConfig cfg;
        cfg.EnemyLevel = 45;
        cfg.Waves = {{.spawns = {}, .delay = 1}, {.spawns = {}, .delay = 1}};
        cfg.EventsAfterWaves.clear();
        HeroLoadout hero;
        hero.Stats[Stat::atk] = hero.Atk = 100;
        hero.Hp = 1000;
        hero.Stats[Stat::critDmg] = 2;
        cfg.Hero = std::make_shared<const HeroLoadout>(hero);
        return cfg;
    }

    SimUnit& Monster(float x = 1, float hp = 1000, UnitRole role = UnitRole::melee) {
        SimUnit& u = *Sim.SpawnEnemy("truclang", false, x, 0, 1);
        u.Role = role;
        u.Hp = u.MaxHp = hp;
        u.Elem = Elem::none;
        u.Armor = u.Guard = 0;
        u.Golden = false;
        u.Affix = EliteAffix::none;
        return u;
    }
    SimUnit& Boss(float hp = 1000) {
        Sim.SpawnBoss(G::Data->World.bosses.front().id);
        Sim.Boss->Hp = Sim.Boss->MaxHp = hp;
        Sim.Boss->Elem = Elem::none;
        Sim.Boss->Dr = 0;
        return *Sim.Boss;
    }
    float Hit(SimUnit& u, Elem elem = Elem::none, DamageKind kind = DamageKind::skill, const HitOptions& how = {}) {
        float before = u.Hp;
        Sim.DealDamage(&u, 1, elem, kind, how);
        return before - u.Hp;
    }
    void Run(float seconds) {
        for (float end = Sim.Time + seconds; Sim.Time < end - 0.001f && Sim.State <= SimState::Traveling;) {
            Sim.Tick(BattleReplay::Step);
        }
    }
    int Count(EvType type) const { return int(std::ranges::count(Sim.Events, type, &BattleEvent::Type)); }
    bool Says(std::string_view text) const {
        return std::ranges::find(Sim.Events, text, &BattleEvent::S) != Sim.Events.end();
    }

    void HitHero(SimUnit* src, float raw, HitKind kind = HitKind::other) { Sim.HitHero(src, raw, true, kind); }
    void Take(const PerkDef& p) { Sim.ApplyPerk(p, false); }
    void Stun(SimUnit& u, float dur) { Sim.Stun(u, dur); }
    void Freeze(SimUnit& u, float dur) { Sim.Freeze(u, dur); }
    void Interrupt(SimUnit& u) { Sim.Interrupt(u); }
    void Status(SimUnit& u, StatusKind kind, float pow, float dur) { Sim.ApplyStatus(u, kind, pow, dur); }
    void OpenEvent(int kind) { Sim.OpenRunEvent(kind); }
    void Buff(std::string_view stat, float v, float dur, int stacks) { Sim.AddBuff(stat, v, dur, stacks); }
    void PassTime(float dt) { Sim.TickBuffs(dt); }
    void Boost(Stat s, float v) { Sim.BuffStats.Add(s, v); }
    void NextWave() { Sim.BeginNextWave(); }
    bool Queued() const { return !Sim._queue.empty(); }
    void Strike(SimUnit& u) { Sim.HeroStrike(u); }
};

}  // namespace Veltrane::Battle
