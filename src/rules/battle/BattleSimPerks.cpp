#include <algorithm>

#include "battle/BattleSim.h"

// Level-ups, taking perks, and the timers of what they give.
namespace Veltrane::Battle {

void BattleSim::OpenLevelUp() {
    if (Cfg.AllowLevelUp) CurrentOffers = Perks.MakeOffers(3 + StWhole(Stat::choiceCount));
    if (CurrentOffers.empty()) {
        PendingLevelUps = 0;
        return;
    }
    State = SimState::PausedLevelUp;
    AddEvent({.Type = EvType::LevelUp, .I = Level});
}

void BattleSim::PickOffer(int index) {
    if (State != SimState::PausedLevelUp || CurrentOffers.empty()) return;
    index = std::clamp(index, 0, int(CurrentOffers.size()) - 1);
    Note(OpPick, index);
    PerkRuntime::Offer offer = CurrentOffers[size_t(index)];
    State = SimState::Running;
    CurrentOffers.clear();
    PendingLevelUps = std::max(0, PendingLevelUps - 1);
    ApplyPerk(*offer.Perk, true);
    if (offer.IsDaiThanh)
        Vfx("daithanh", Hero->X, Hero->Y, 2.8f);
    else if (offer.IsAwaken)
        Vfx("awaken", Hero->X, Hero->Y, 2.2f);
    HealHero(0.08f * Hero->MaxHp, false);
    if (PendingLevelUps > 0) OpenLevelUp();
}

bool BattleSim::Reroll(bool ad) {
    if (State != SimState::PausedLevelUp) return false;
    if (ad ? AdRerollUsed || RerollsLeft > 0 : RerollsLeft < 1) return false;
    Note(OpReroll, ad ? 1 : 0);
    if (ad)
        AdRerollUsed = true;
    else
        --RerollsLeft;

    int count = int(CurrentOffers.size());
    PerkRuntime::Ids shown;
    for (const PerkRuntime::Offer& offer : CurrentOffers) shown.push_back(offer.Perk->id);
    CurrentOffers = Perks.MakeOffers(count, shown);
    if (CurrentOffers.empty()) CurrentOffers = Perks.MakeOffers(count);
    return true;
}

void BattleSim::ApplyPerk(const PerkDef& p, bool announce) {
    if (announce) Say(Hero->X, Hero->Y + 2.1f, p.name, p.rarity < 4 ? 1 : 3);
    std::vector<ActiveEffect> instant = Perks.Add(p);
    RecalcHero(false);
    for (ActiveEffect& ae : instant) Exec(ae, nullptr, Hero->X + 1, Hero->Y);
}

void BattleSim::RecalcHero(bool fill) {
    RunStats = Loadout.Stats;
    RunStats.AddAll(Perks.PassiveStats);
    if (_keys.noLifesteal) RunStats[Stat::lifesteal] = 0;
    float health = Hero->MaxHp <= 0 ? 1 : Hero->HpFrac();
    float maxHp = HeroBaseMaxHp * (1 + RunStats[Stat::hpPct]) * (1 - HpPenalty);
    float maxShield = HeroBaseMaxShield * (1 + RunStats[Stat::shieldPct]);
    if (_pvp) {
        maxHp *= _pvpHpScale;
        maxShield *= _pvpHpScale;
    }
    Hero->MaxHp = std::max(1.f, maxHp);
    Hero->MaxShield = std::max(0.f, maxShield);
    Hero->Hp = fill ? Hero->MaxHp : std::clamp(health * Hero->MaxHp, 1.f, Hero->MaxHp);
    if (fill) Hero->Shield = Hero->MaxShield;
    Hero->Dr = std::clamp(St(Stat::dr) + BonusDr, -0.5f, 0.75f);
    _stance = !_defense && !_pvp && Perks.Has(PerkSpecial::bladeStance);
    _stanceDepth = std::clamp(float(Perks.SetCount("toaison")) / std::max(1.f, Sd().full), 0.f, 1.f);
    RecountDao();
}

void BattleSim::TickPerkTimers(float dt) {
    if (Enemies.empty() && !Boss) return;
    for (ActiveEffect& ae : Perks.Get(PerkTrigger::periodic)) {
        ae.Timer -= dt;
        if (ae.Timer > 0) continue;
        ae.Timer = std::max(ae.Eff->Interval(ae.Lv), 0.3f);
        Exec(ae, HeroTarget, Hero->X, Hero->Y);
    }
    bool hasty = TranT > 0 && Perks.Has(PerkSpecial::tranOrbitHaste);
    for (size_t i = 0; i < Perks.Orbits.size(); ++i) {
        OrbitSword& sword = Perks.Orbits[i];
        sword.Angle += 140 * dt;
        sword.Timer -= hasty ? 2 * dt : dt;
        if (sword.Timer > 0) continue;
        sword.Timer = sword.Interval;
        OrbitStrike(int(i));
    }
}

void BattleSim::OrbitStrike(int index) {
    SimUnit* target = FrontEnemy();
    if (!target) return;
    const OrbitSword sword = Perks.Orbits[size_t(index)];  // a kill may grant more swords
    AddEvent({.Type = EvType::Vfx,
              .X = Hero->X,
              .Y = Hero->Y + 1,
              .X2 = target->X,
              .Y2 = target->Y + 0.5f,
              .Elem = sword.Elem,
              .S = "orbitstrike"});
    {
        SourceScope source(_dmgSrc, _src.orbit);
        DealDamage(target, sword.Mult, sword.Elem, DamageKind::sword);
    }
    DaoOnOrbitHit();
    if (target->Alive) OrbitStatus(*target, sword.Elem);
}

void BattleSim::OrbitStatus(SimUnit& target, Elem elem) {
    if (elem == Elem::kim) {
        AddArmorBreak(target, 0.05f, 4);
    } else if (elem == Elem::moc) {
        ApplyStatus(target, StatusKind::poison, 0.2f, 3);
        HealHero(0.01f * Hero->MaxHp, false);
    } else if (elem == Elem::thuy) {
        Slow(target, 0.35f, 2);
        if (Rng.Chance(St(Stat::freezeChance) + 0.12f)) Freeze(target, 1.2f);
    } else if (elem == Elem::hoa) {
        ApplyStatus(target, StatusKind::burn, 0.25f, 3);
    } else if (elem == Elem::tho) {
        if (Rng.Chance(0.15f)) Stun(target, 1);
    }
}

}  // namespace Veltrane::Battle
