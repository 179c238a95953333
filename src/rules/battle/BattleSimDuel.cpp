#include <algorithm>
#include <cmath>

#include "battle/BattleSim.h"
#include "core/DetMath.h"
#include "engine/base/Numbers.h"

// Duels: two short battles against a dummy measure how the hero fights, and the rival is scaled to that. The helper of
// a boss stage also lives here.
namespace Veltrane::Battle {
namespace {
constexpr float AllyBack = 2, AllyUp = 0.75f;
}

void BattleSim::SetUpDuel() {
    if (Cfg.PvpCalibration) {
        _pvpHpScale = Cfg.PvpHpScale > 0 ? Cfg.PvpHpScale : PvpHpBase();
    } else {
        CalibratePvp();
        _heroFortune = Fortune();
        _rivalFortune = Fortune();
    }
    SpawnRival();
}

std::unique_ptr<BattleSim> BattleSim::CalibrationRun(float dummyDps, float hpScale) const {
    auto dummy = std::make_shared<HeroLoadout>();
    dummy->Name = "dummy";
    dummy->Hp = 1e12f;

    BattleConfig cfg;
    cfg.Mode = "duel";
    cfg.Kind = Cfg.Kind;
    cfg.RegionId = Cfg.RegionId;
    cfg.Hero = Cfg.Hero;
    cfg.Opponent = dummy;
    cfg.AllowLevelUp = cfg.AllowRevive = false;
    cfg.Seed = Cfg.Seed;
    cfg.Star2 = cfg.Star3 = "";
    cfg.PvpDummyDps = dummyDps;
    cfg.PvpCalibration = true;
    cfg.PvpHpScale = hpScale;
    auto run = std::make_unique<BattleSim>(cfg, D);
    run->AutoSkill = false;  // ten seconds are too short to tell what an artifact is worth
    run->Start();
    return run;
}

void BattleSim::CalibratePvp() {
    constexpr float Step = 1.f / 30;
    float a = std::max(1.f, Loadout.Atk), ref = B().pvpRefEff > 0 ? B().pvpRefEff : 3, base = PvpHpBase();
    auto efficiency = [&](double dealt, float seconds) { return float(dealt / double(std::max(1.f, seconds))) / a; };

    std::unique_ptr<BattleSim> run = CalibrationRun(0, base);
    run->AdvanceTo(2, Step);
    double before = run->_rivalDmgTaken;
    run->AdvanceTo(10, Step);
    float e1 = std::max(0.2f, efficiency(run->_rivalDmgTaken - before, run->Time - 2));

    run = CalibrationRun(a * e1, base * std::clamp(e1 / ref, 0.4f, 8.f));
    run->AdvanceTo(2, Step);
    before = run->_rivalDmgTaken;
    double rawBefore = run->_rivalRawDealt;
    auto lost = [&] { return run->_heroEhpStart - std::max(0.f, run->Hero->Hp + run->Hero->Shield); };
    float lostBefore = lost();
    run->AdvanceTo(10, Step);
    float e2 = efficiency(run->_rivalDmgTaken - before, run->Time - 2);
    _pvpEff = std::max(0.2f, std::max(e1, e2));

    // Battle adds the hero's bonuses to the health that he brings, the rival fights with what he brings.
    float brought = (Loadout.Hp + Loadout.Shield) * run->_pvpHpScale / run->_heroEhpStart;
    double raw = run->_rivalRawDealt - rawBefore;
    _pvpDef = raw <= 1 ? 1 : std::clamp(float((lost() - lostBefore) / raw) * brought, 0.15f, 1.2f);
    _pvpHpScale = base * std::clamp(_pvpEff * _pvpDef / ref, 0.4f, 8.f);
}

// The luck of a day: around 1, bell-shaped.
float BattleSim::Fortune() {
    float luck = B().pvpLuck > 0 ? B().pvpLuck : 0.3f;
    float u1 = Rng.Value();
    float u2 = Rng.Value();
    float z = DetMath::Cos(u2 * 6.2831855f) * std::sqrt(-2 * DetMath::Log(std::max(1e-6f, u1)));
    return DetMath::Exp(luck * std::clamp(z, -2.f, 2.f));
}

std::string BattleSim::FortuneText(float f) {
    int percent = ToInt(RoundEven((f - 1) * 100));
    return (percent >= 0 ? "+" : "") + std::to_string(percent) + "%";
}

void BattleSim::SpawnRival() {
    const HeroLoadout& o = *Cfg.Opponent;
    Rival = &NewUnit(UnitKind::Rival, Team::Enemy, 4.9f, 0);
    Rival->DefId = "rival";
    Rival->Sprite = _texts.Keep(o.Look.empty() ? "rival_" + std::to_string(o.Avatar % 4) : o.Look);
    Rival->Name = o.Name;
    Rival->Hp = Rival->MaxHp = Cfg.PvpCalibration ? 1e12f : o.Hp * _pvpHpScale;
    Rival->Shield = Rival->MaxShield = Cfg.PvpCalibration ? 0 : o.Shield * _pvpHpScale;
    Rival->Atk = o.Atk;
    Rival->Speed = 1.8f;
    Rival->Range = 1.5f;
    Rival->AtkTimer = 0.8f;
    Rival->SpecialTimer = 5;
    Rival->Radius = 0.5f;
    Rival->AtkCd = 1 / std::max(0.4f, B().hero.aspd * (1 + o.Stats[Stat::aspd]));
    Enemies.push_back(Rival);
    AddEvent({.Type = EvType::Spawn, .A = Rival->Id, .X = Rival->X, .Y = Rival->Y, .S = "rival"});
}

float BattleSim::RivalHitMult(const SimUnit& e) const {
    const StatBlock& stats = Cfg.Opponent->Stats;
    float crit = std::clamp(stats[Stat::crit], 0.f, 1.f), critDmg = std::max(stats[Stat::critDmg], 1.5f);
    float atk = B().rivalAtk > 0 ? B().rivalAtk : 1;
    float bias = Cfg.Kind != BattleKind::Vein && B().pvpBias > 0 ? B().pvpBias : 1;
    return _rivalFortune * bias * atk * std::max(_pvpEff, 0.2f) /
           ((crit * (critDmg - 1) + 1) * (1 / std::max(e.AtkCd, 0.2f) + 0.5f));
}

void BattleSim::RivalHit(SimUnit& e, float raw) {
    _rivalRawDealt += raw;
    HitHero(&e, raw);
}

void BattleSim::TickRival(SimUnit& e, float dt) {
    if (!e.CanAct()) return;
    float d = e.X - (Hero->X + Hero->Radius);
    if (d > e.Range) e.X -= e.MoveSpeedNow() * dt;
    e.SpecialTimer -= dt;
    e.AtkTimer -= dt;
    bool strikes = d <= e.Range + 0.2f && e.AtkTimer <= 0;
    if (Cfg.PvpCalibration) {
        if (!strikes || Cfg.PvpDummyDps <= 0) return;
        e.AtkTimer = e.AtkCd;
        return RivalHit(e, Cfg.PvpDummyDps * e.AtkCd);
    }
    if (strikes) {
        e.AtkTimer = e.AtkCd;
        float raw = e.Atk * RivalHitMult(e);
        if (Rng.Chance(Cfg.Opponent->Stats[Stat::crit])) {
            Text(Hero->X, Hero->Y + 1.9f, "Chí mạng!", 2);
            raw *= std::max(Cfg.Opponent->Stats[Stat::critDmg], 1.5f);
        }
        AddEvent({.Type = EvType::Attack, .A = e.Id, .B = Hero->Id, .X = Hero->X});
        RivalHit(e, raw);
    }
    if (d >= 4 || e.SpecialTimer > 0) return;
    e.SpecialTimer = 6;
    Vfx("bigslash", Hero->X, Hero->Y, 1.3f);
    RivalHit(e, e.Atk * 3 * RivalHitMult(e));
}

void BattleSim::SpawnAlly() {
    const HeroLoadout& h = *Cfg.Helper;
    Ally = &NewUnit(UnitKind::Ally, Team::Hero, Hero->X - AllyBack, Hero->Y + AllyUp);
    Ally->DefId = "ally";
    Ally->Sprite = h.Look.empty() ? "hero" : std::string_view(h.Look);
    Ally->Name = h.Name;
    Ally->Speed = 3;
    Ally->Radius = 0.4f;
    Ally->AtkCd = 1.3f;
    Ally->AtkTimer = 1.6f;
    Ally->Hp = Ally->MaxHp = 1;
    AddEvent({.Type = EvType::Spawn, .A = Ally->Id, .X = Ally->X, .Y = Ally->Y, .S = "ally"});
    VfxOn("revive", *Ally, 0.8f);
    Say(Ally->X, Ally->Y + 2.9f, Loc::F("Trợ chiến: {0}", h.Name), 3);
}

void BattleSim::TickAlly(float dt) {
    if (!Ally) return;
    float f = std::clamp(4 * dt, 0.f, 1.f);
    Ally->X += f * (Hero->X - AllyBack - Ally->X);
    Ally->Y += f * (std::clamp(Hero->Y + AllyUp, -1.4f, 1.4f) - Ally->Y);
    Ally->AtkTimer -= dt;
    if (Ally->AtkTimer > 0 || State != SimState::Running) return;
    SimUnit* target = FrontEnemy();
    if (!target || target->X - Ally->X > 8.3f) return;
    Ally->AtkTimer = Ally->AtkCd;
    AddEvent({.Type = EvType::Attack, .A = Ally->Id, .B = target->Id, .X = target->X});
    SpawnHeroProjectile("flysword", Ally->X + 0.4f, Ally->Y + 0.9f, target, Cfg.HelperMult, Elem::none, 0,
                        DamageKind::sword, 12, true);
}

}  // namespace Veltrane::Battle
