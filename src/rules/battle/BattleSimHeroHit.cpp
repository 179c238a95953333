/*
 * Resolves what happens to the hero and the gate when they are hit or healed. HitHero is the main
 * path: invulnerability, dodge and parry can stop a hit, otherwise damage is taken, the attacker
 * is struck back, and perk effects run before death is judged. HeroDied then tries the ways back
 * in a fixed order before pausing for a revive or ending the battle. Pills are used once each,
 * tracked by PillFired, which shares its indexes with BattlePills. Revives and some heal pills set
 * _invulnT, which TickHero counts down.
 */
#include <algorithm>

#include "battle/BattleSim.h"
#include "meta/PetSystem.h"

// What happens to the hero and the gate: hits, death, healing and the battle pills.
namespace Veltrane::Battle {

// Invulnerability is tested before any dodge or parry roll. Parrying is limited to melee and heavy
// hits. The source may be null, in which case nothing is struck back.
void BattleSim::HitHero(SimUnit* src, float raw, bool canDodge, HitKind kind) {
    if (!Hero->Alive || State != SimState::Running) return;
    if (_invulnT > 0) return Text(Hero->X, Hero->Y + 1.6f, "Vô địch", 1);
    if (canDodge && TryDodge(src)) return;
    if ((kind == HitKind::melee || kind == HitKind::heavy) && TryParry(src, kind == HitKind::heavy)) return;

    // Dodged and parried hits do not reach this point, so they do not interrupt the shield growth
    // in TickRegen. A hit fully soaked by the shield does.
    _notHitT = 0;
    TakeHit(raw, kind);
    if (src) {
        StrikeBack(*src, raw);
        ExecByChance(PerkTrigger::onDamaged, src, src->X, src->Y);
    }
    DaoOnHeroDamaged();
    for (ActiveEffect& ae : Perks.Get(PerkTrigger::lowHp)) {
        if (ae.Cd > 0 || Hero->Hp <= 0 || Hero->HpFrac() >= ae.Eff->threshold) continue;
        // Set before Exec, so a further hit during the effect cannot fire it again.
        ae.Cd = ae.Eff->cd;
        Exec(ae, src, Hero->X, Hero->Y);
    }
    // Death is judged last, while Alive is still true, so healing from the effects above can lift
    // the hero back over zero.
    if (Hero->Hp <= 0)
        HeroDied();
    else
        TryHealPill();
}

bool BattleSim::TryDodge(SimUnit* src) {
    // Dodge is capped at 60%, whatever the stat says.
    if (!Rng.Chance(std::min(St(Stat::dodge), 0.6f))) return false;
    AddEvent({.Type = EvType::Miss, .A = Hero->Id, .X = Hero->X, .Y = Hero->Y});
    if (Perks.Has(PerkSpecial::dodgeCrit)) _dodgeCrit = true;
    ExecAll(PerkTrigger::onDodge, src, Hero->X, Hero->Y);
    DaoOnDodge();
    return true;
}

bool BattleSim::TryParry(SimUnit* src, bool heavy) {
    // Needs a living attacker. The first effect whose roll succeeds ends the search, so one hit is
    // parried at most once.
    if (!src || !src->Alive) return false;
    for (ActiveEffect& ae : Perks.Get(PerkTrigger::onParry)) {
        if (!Rng.Chance(ae.Eff->Chance(ae.Lv))) continue;
        AddEvent({.Type = EvType::Vfx,
                  .A = Hero->Id,
                  .B = src->Id,
                  .X = Hero->X + 0.45f,
                  .Y = Hero->Y,
                  .S = "parry",
                  .I = heavy});
        if (heavy)
            Text(Hero->X, Hero->Y + 1.8f, "Đỡ Trọng Kích!", 3);
        else
            Text(Hero->X, Hero->Y + 1.8f, "Đỡ!", 1);
        HeroMove(1, src);
        if (heavy) Stun(*src, 1);
        Exec(ae, src, src->X, src->Y);
        DaoOnDodge();
        return true;
    }
    return false;
}

float BattleSim::HeroDr() const {
    float dr = St(Stat::dr) + BonusDr;
    if (InStance()) dr += Sd().dr * StanceDepth();
    // Limits both ways: a raw hit of 100 comes to between 25 and 150 before the shield.
    return std::clamp(dr, -0.5f, 0.75f);
}

// Reduction comes before the shield, so the shield soaks the smaller amount. A raw hit of 100 at
// 0.2 reduction is 80, and with a shield of 30 the hero loses 50. Health may go below zero here;
// HitHero deals with that.
void BattleSim::TakeHit(float raw, HitKind kind) {
    float f = (1 - HeroDr()) * raw;
    if (kind == HitKind::proj && InStance()) f *= 1 - Sd().shotDr * StanceDepth();
    if (Hero->Shield > 0) {
        float soaked = std::min(Hero->Shield, f);
        Hero->Shield -= soaked;
        f -= soaked;
        if (soaked > 0) AddEvent({.Type = EvType::Shield, .A = Hero->Id, .X = Hero->X, .Y = Hero->Y, .Value = soaked});
    }
    if (f <= 0) return;
    Hero->Hp -= f;
    AddEvent({.Type = EvType::Damage, .A = Hero->Id, .X = Hero->X, .Y = Hero->Y, .Value = f});
}

void BattleSim::StrikeBack(SimUnit& src, float raw) {
    float thorns = St(Stat::thorns) + (_reflectT > 0 ? _reflectPct : 0);
    // Thorns use the raw hit, not what the hero lost: 100 raw at 0.2 returns 20. They may kill the
    // attacker, so Alive is tested again before the counter.
    if (thorns > 0 && src.Alive) ApplyRawDamage(src, thorns * raw, false, Elem::none, DamageKind::thorns);
    if (src.Alive && St(Stat::counter) > 0 && Rng.Chance(St(Stat::counter))) {
        DealDamage(&src, 1, Elem::none, DamageKind::counter);
    }
}

void BattleSim::HeroDied() {
    // The order decides what is spent first: pill, pet, then the perk. The short-circuit keeps the
    // pet's revive when a pill has worked.
    if (TryRevivePill() || TryPetRevive()) return;
    if (Perks.Has(PerkSpecial::reviveOnce) && !_huyetReviveUsed) {
        _huyetReviveUsed = true;
        Hero->Hp = Hero->MaxHp * Perks.SpecialV(PerkSpecial::reviveOnce);
        _invulnT = 2;
        Text(Hero->X, Hero->Y + 1.8f, "Huyết Ma Bất Tử!", 3);
        Vfx("blood", Hero->X, Hero->Y, 2, Elem::hoa);
        return;
    }
    Hero->Hp = 0;
    if (Cfg.AllowRevive && (FreeRevives >= 1 || !ReviveUsed)) {
        // Alive stays true during the pause, and HitHero ignores hits because State is no longer
        // Running.
        State = SimState::PausedRevive;
        AddEvent({.Type = EvType::Revive});
        return;
    }
    Hero->Alive = false;
    AddEvent({.Type = EvType::Death, .A = Hero->Id, .X = Hero->X, .Y = Hero->Y});
    Finish(false);
}

void BattleSim::HealHero(float amount, bool show) {
    if (amount <= 0 || !Hero->Alive) return;
    float heal = amount * (1 + St(Stat::healBonus));
    float before = Hero->Hp;
    Hero->Hp = std::min(Hero->MaxHp, Hero->Hp + heal);
    float gained = Hero->Hp - before;
    DaoOnHeal(gained);
    float rest = heal - gained;
    // Healing beyond full health becomes shield. At 950 of 1000, a heal of 100 restores 50 and
    // offers 50 to the shield. The outer max keeps a shield already above the cap from being cut
    // down.
    if (rest > 0 && (_keys.huyet || Perks.Has(PerkSpecial::overhealShield))) {
        float cap = Hero->MaxHp * std::max(Perks.SpecialV(PerkSpecial::overhealShield), 0.25f) + Hero->MaxShield;
        Hero->Shield = std::max(Hero->Shield, std::min(cap, Hero->Shield + rest));
    }
    if (show && heal > 1) AddEvent({.Type = EvType::Heal, .A = Hero->Id, .X = Hero->X, .Y = Hero->Y, .Value = heal});
}

void BattleSim::SetupPills() {
    if (Cfg.PvpCalibration) return;
    for (const DanPillDef* pill : Cfg.Pills) {
        // Null entries are dropped, so pill indexes refer to BattlePills and can differ from those
        // in Cfg.Pills.
        if (pill) BattlePills.push_back(pill);
    }
    PillFired.assign(BattlePills.size(), false);
    if (D.Meta.alchemy.healBelow > 0) _healBelow = D.Meta.alchemy.healBelow;
}

// Gives the first unused pill of the kind, or -1. Callers must test for that before indexing, and
// mark the pill as fired themselves.
int BattleSim::NextPill(std::string_view kind) const {
    for (size_t i = 0; i < BattlePills.size(); ++i) {
        if (!PillFired[i] && BattlePills[i]->kind == kind) return int(i);
    }
    return -1;
}

void BattleSim::FirePill(int index) {
    const DanPillDef& pill = *BattlePills[size_t(index)];
    Say(Hero->X, Hero->Y + 1.9f, pill.name + "!", 3);
    if (OnPill) OnPill(index, pill);
}

void BattleSim::TryHealPill() {
    if (!Hero->Alive || Hero->Hp <= 0 || Hero->HpFrac() >= _healBelow) return;
    int index = NextPill("heal");
    if (index < 0) return;
    const DanPillDef& pill = *BattlePills[size_t(index)];
    PillFired[size_t(index)] = true;
    float amount = Hero->MaxHp * pill.v;
    // Adds health directly instead of through HealHero, so the heal bonus and the overheal shield
    // do not apply.
    Hero->Hp = std::min(Hero->MaxHp, Hero->Hp + amount);
    if (pill.v2 > 0) _invulnT = std::max(_invulnT, pill.v2);
    AddEvent({.Type = EvType::Heal, .A = Hero->Id, .X = Hero->X, .Y = Hero->Y, .Value = amount});
    Vfx("heal", Hero->X, Hero->Y, 1.6f);
    FirePill(index);
}

bool BattleSim::TryRevivePill() {
    int index = NextPill("revive");
    if (index < 0) return false;
    const DanPillDef& pill = *BattlePills[size_t(index)];
    PillFired[size_t(index)] = true;
    Hero->Shield = Hero->MaxShield;
    // Revives with 10% to 100% of MaxHp, so a pill with a zero value still brings the hero back
    // alive.
    Hero->Hp = Hero->MaxHp * std::clamp(pill.v, 0.1f, 1.f);
    _invulnT = std::max(_invulnT, pill.v2 > 0 ? pill.v2 : 2.5f);
    PushBack(5, 0.8f);
    Vfx("revive", Hero->X, Hero->Y, 2);
    FirePill(index);
    return true;
}

bool BattleSim::TryPetRevive() {
    for (PetRt& p : _pets) {
        // Each pet on the hero's side can do this once, and the restored health is capped at 80%.
        if (p.Team() != Team::Hero || p.Revived || p.Def->skill.revive <= 0) continue;
        p.Revived = true;
        Hero->Hp = Hero->MaxHp * std::min(PetSystem::SkillPct(p.Def, p.Def->skill.revive, p.Star), 0.8f);
        _invulnT = 2;
        Text(Hero->X, Hero->Y + 1.8f, "Chu Tước · Niết Bàn!", 3);
        Vfx("revive", Hero->X, Hero->Y, 2, Elem::hoa);
        Vfx("phoenix", Hero->X, Hero->Y + 0.4f, 1.6f, Elem::hoa);
        AddEvent({.Type = EvType::PetSkill,
                  .A = p.U->Id,
                  .X = p.U->X,
                  .Y = p.U->Y,
                  .Value = float(p.Star),
                  .S = _texts.Translated("Niết Bàn"),
                  .I = PetSystem::Grade(p.Def)});
        return true;
    }
    return false;
}

void BattleSim::PushBack(float knock, float stun) {
    for (SimUnit* u : Enemies) {
        // Armor stops the push but not the stun. The stun keeps whichever time is longer.
        if (u->Armor <= 0) u->KnockVel = knock;
        u->StunT = std::max(u->StunT, stun);
    }
}

void BattleSim::HitGate(float raw) {
    // A fallen gate ignores further hits, so the explosion plays once. At zero health TickMonster
    // stops choosing it as a target.
    if (!Gate || Gate->Hp <= 0) return;
    Gate->Hp -= raw;
    AddEvent({.Type = EvType::Damage, .A = Gate->Id, .X = Gate->X, .Y = Gate->Y, .Value = raw});
    if (Gate->Hp > 0) return;
    Gate->Hp = 0;
    Vfx("explode", Gate->X, Gate->Y, 2);
}

}  // namespace Veltrane::Battle
