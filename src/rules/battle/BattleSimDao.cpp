#include <algorithm>

#include "battle/BattleSim.h"
#include "core/DetMath.h"
#include "data/StatUtil.h"

// The three sword paths: the killing strike (tatsat), the ten thousand swords (vankiem) and the formation (kiemtran).
namespace Veltrane::Battle {
namespace {

// Each level above the first strengthens a path.
float Tier(int level, float perLevel) {
    return float(level - 1) * perLevel;
}

}  // namespace

void BattleSim::RecountDao() {
    DaoTatSat = Perks.DaoCount("tatsat");
    DaoVanKiem = Perks.DaoCount("vankiem");
    DaoKiemTran = Perks.DaoCount("kiemtran");
    _tatSatElem = Perks.DaoElem("tatsat");
    KiemKhiElem = Perks.DaoElem("vankiem");
    _tranElem = Perks.DaoElem("kiemtran");
    KiemKhi = std::min(KiemKhi, KiemKhiCap());
}

void BattleSim::TickDao(float dt) {
    bool foes = !Enemies.empty();
    if (DaoTatSat > 0 && KiemThe < TheFull && BigFoeAlive()) GainThe(Dd().theBossPerSec * TheGainMul() * dt);
    if (foes && DaoVanKiem > 0) TickKhi(dt);
    if (TranT > 0) TickTran(dt);
}

// --- The killing strike.

float BattleSim::TheGainMul() const {
    return (1 + St(Stat::theGain)) * (1 + Dd().theTierGain * float(std::max(DaoTatSat - 1, 0)));
}

bool BattleSim::BigFoeAlive() const {
    if (std::ranges::any_of(Enemies, [](const SimUnit* u) { return u->Alive && Important(*u); })) return true;
    return Rival && Rival->Alive;
}

bool BattleSim::TryTatSat() {
    if (DaoTatSat < 1 || KiemThe < TheFull) return false;
    SimUnit* target = TatSatTarget();
    if (!target) return false;
    KiemThe = 0;
    float mult = (1 + St(Stat::theDmg)) * Dd().theMult * (1 + Tier(DaoTatSat, Dd().theTierDmg)) *
                 (1 + Perks.SpecialV(PerkSpecial::khaiThien));
    float flat = 0;
    if (Important(*target)) {
        flat = std::min(target->MaxHp * (Dd().theBossHp + Perks.SpecialV2(PerkSpecial::theHp)),
                        HeroAtkNow() * Dd().theFlatCap);
    }
    Vfx("tatsat", target->X, target->Y, 1, _tatSatElem, target->Id);
    {
        SourceScope source(_dmgSrc, _src.tatsat);
        float dealt = DealDamage(target, mult, _tatSatElem, DamageKind::tatsat,
                                 {.ForceCrit = Perks.Has(PerkSpecial::critThe), .FlatBonus = flat});
        Text(target->X, target->Y + 2.6f, "TẤT SÁT!", 3);
        OpenHeaven(*target, dealt, _tatSatElem);
    }
    ExecAll(PerkTrigger::onTatSat, target->Alive ? target : nullptr, target->X, target->Y);
    return true;
}

SimUnit* BattleSim::TatSatTarget() const {
    SimUnit* best = nullptr;
    for (SimUnit* u : Enemies) {
        if (!u->Alive || u->X >= 5.6f) continue;
        if (!best || u->MaxHp > best->MaxHp || (u->MaxHp == best->MaxHp && u->Hp > best->Hp)) best = u;
    }
    return best ? best : Rival && Rival->Alive ? Rival : nullptr;
}

void BattleSim::OpenHeaven(SimUnit& target, float damage, Elem elem) {
    if (Perks.Has(PerkSpecial::khaiThien) && target.Alive) {
        Interrupt(target);
        if (target.BossShield > 0) {
            target.BossShield = 0;
            Text(target.X, target.Y + 1.8f, "Phá khiên!", 2);
        }
        target.MarkT = 5;
        target.MarkBonus = std::max(target.MarkBonus, Perks.SpecialV2(PerkSpecial::khaiThien));
    }
    if (!Perks.Has(PerkSpecial::khaiThienSplit) || damage <= 0) return;
    float share = damage * Perks.SpecialV(PerkSpecial::khaiThienSplit);
    for (SimUnit* u : CopyOfEnemies()) {
        if (u != &target && u->Alive && u->X < 6) ApplyRawDamage(*u, share, false, elem, DamageKind::tatsat);
    }
    Vfx("quake", target.X, target.Y, 1.6f, elem);
}

// --- What feeds the paths.

void BattleSim::DaoOnBlow(bool crit) {
    if (DaoTatSat > 0) GainThe(Dd().theHit * (crit ? Dd().theCritMul : 1) * TheGainMul());
    if (DaoKiemTran > 0 && crit) TranGain(Dd().tranCrit);
}

void BattleSim::DaoOnCrit() {
    if (DaoTatSat > 0 && Perks.Has(PerkSpecial::critThe)) GainThe(Perks.SpecialV(PerkSpecial::critThe));
}

void BattleSim::DaoOnLightning() {
    if (DaoTatSat > 0 && Perks.Has(PerkSpecial::lightningThe)) GainThe(Perks.SpecialV(PerkSpecial::lightningThe));
}

void BattleSim::DaoOnKill(const SimUnit& u) {
    if (DaoVanKiem > 0 && KiemKhi < KiemKhiCap()) {
        float chance = Dd().khiKill + Perks.SpecialV2(PerkSpecial::khiOnKill);
        if (Perks.Has(PerkSpecial::khiBurn) && !u.Burn.empty()) chance = 1;
        if (Rng.Chance(chance)) ++KiemKhi;
    }
    if (DaoKiemTran > 0) TranGain(Dd().tranKill);
}

void BattleSim::DaoOnHeroDamaged() {
    float factor = Perks.Has(PerkSpecial::tranHitGain) ? Perks.SpecialV(PerkSpecial::tranHitGain) : 1;
    if (DaoKiemTran > 0) TranGain(Dd().tranHit * factor);
}

void BattleSim::DaoOnDodge() {
    if (DaoKiemTran > 0) TranGain(Dd().tranDodge + Perks.SpecialV(PerkSpecial::dodgeTran));
}

void BattleSim::DaoOnHeal(float healed) {
    if (DaoKiemTran < 1 || healed <= 0 || Hero->MaxHp <= 0 || !Perks.Has(PerkSpecial::healTran)) return;
    TranGain(healed / Hero->MaxHp * 100 * Perks.SpecialV2(PerkSpecial::healTran));
}

void BattleSim::DaoOnWaveStart() {
    if (DaoKiemTran > 0) TranGain(Dd().tranWave);
}

void BattleSim::DaoOnOrbitHit() {
    if (DaoKiemTran > 0) TranGain(Dd().tranOrbit);
}

// --- The ten thousand swords.

int BattleSim::KiemKhiCap() const {
    if (DaoVanKiem < 1) return 0;
    return Dd().khiCap + Dd().khiTierCap * (DaoVanKiem - 1) + StWhole(Stat::khiCap);
}

void BattleSim::TickKhi(float dt) {
    float rate = std::max((1 + St(Stat::khiRate)) * (1 + Tier(DaoVanKiem, Dd().khiTierRate)), 0.2f);
    float period = Dd().khiEvery / rate;
    _khiT += dt;
    if (_khiT >= period) {
        _khiT -= period;
        if (KiemKhi < KiemKhiCap()) ++KiemKhi;
    }
    _volleyT -= dt;
    if (_volleyT > 0 || KiemKhi < 1) return;
    _volleyT = Dd().khiVolley;
    QiVolley();
}

void BattleSim::QiVolley() {
    int swords = std::min(KiemKhi, KiemKhi / std::max(Dd().khiPer, 1) + StWhole(Stat::swordCount) + 1);
    int pierce = StWhole(Stat::swordPierce);
    float mult = (1 + St(Stat::khiDmg)) * Dd().khiMult * (1 + Tier(DaoVanKiem, Dd().khiTierDmg));
    SourceScope source(_dmgSrc, _src.khi);
    for (int i = 0; i < swords; ++i) {
        SimUnit* target = RandomEnemy();
        if (!target) return;
        int fan = std::max(std::min(KiemKhi, QiShown), 1);
        QiPoint from = QiSlot(_qiShot++ % fan, fan);
        SpawnHeroProjectile("qisword", Hero->X + from.X, Hero->Y + from.Y, target, mult, KiemKhiElem, pierce,
                            DamageKind::sword, 12, true);
    }
}

int BattleSim::QiRow(int i) {
    int row = 0;
    for (int end = QiRowCap[0]; i >= end && row + 1 < int(QiRowCap.size()); end += QiRowCap[size_t(row)]) ++row;
    return row;
}

BattleSim::QiPoint BattleSim::QiSlot(int i, int n) {
    int row = QiRow(i), first = 0;
    for (int r = 0; r < row; ++r) first += QiRowCap[size_t(r)];
    int d = i - first;
    float side = d % 2 == 0 ? 1.f : -1.f, offset;
    if (row % 2 == 0) {
        offset = side * (float(d / 2) + 0.5f);
    } else {
        int used = std::min(n - first, QiRowCap[size_t(row)]);
        bool centred = n - first < 1 || used % 2 == 1;
        offset = centred ? -side * float((d + 1) / 2) : side * float(d / 2 + 1);
    }
    float angle = 90 + QiStep * offset, radius = 1.3f + 0.5f * float(row);
    float radians = angle * 0.017453292f;
    return {radius * DetMath::Cos(radians) - 0.05f, radius * DetMath::Sin(radians) + 1.95f, angle};
}

void BattleSim::QiRain(const EffectDef& e, float v) {
    for (int i = 0; i < std::max(KiemKhi, 3); ++i) {
        Schedule(float(i) * 0.05f, [this, &e, v, i] {
            SimUnit* target = RandomEnemy();
            if (!target) return;
            Elem elem = StatUtil::ParseElem(e.elem);
            if (i < 16) VfxOn(e.vfx.empty() ? "icesword" : std::string_view(e.vfx), *target, 1, elem);
            DealDamage(target, v, elem, DamageKind::sword, {.TriggerOnHit = false});
            if (!target->Alive || e.freezeBonus <= 0) return;
            if (Rng.Chance(std::min(e.freezeBonus + St(Stat::freezeChance), 1.f))) Freeze(*target, 1.5f);
        });
    }
}

void BattleSim::LotusRain(const ActiveEffect& ae, float v) {
    const EffectDef& e = *ae.Eff;
    int strikes = 0;
    for (int most = std::max(KiemKhi, 3); strikes < most; ++strikes) {
        SimUnit* target = RandomEnemy();
        if (!target) break;
        if (strikes < 16) VfxOn(e.vfx.empty() ? "lotus" : std::string_view(e.vfx), *target, 0.9f, ae.Elem);
        DealDamage(target, v, ae.Elem, DamageKind::sword, {.TriggerOnHit = false});
        ApplyStatus(*target, ae.Status, e.statusPow > 0 ? e.statusPow : 0.2f, std::max(e.Dur(ae.Lv), 1.f));
    }
    if (e.healPerHit > 0) HealHero(std::min(e.healPerHit * float(strikes), 0.1f) * Hero->MaxHp, true);
}

void BattleSim::ChuTuoc(const ActiveEffect& ae, float v, float v2) {
    const EffectDef& e = *ae.Eff;
    Vfx(e.vfx.empty() ? "phoenix" : std::string_view(e.vfx), 2, 0, 2, ae.Elem);
    for (SimUnit* u : CopyOfEnemies()) {
        if (!u->Alive || u->X > 6) continue;
        DealDamage(u, float(KiemKhi) * v2 + v, ae.Elem, DamageKind::sword, {.TriggerOnHit = false});
        ApplyStatus(*u, ae.Status, e.statusPow, e.Dur(ae.Lv), e.statusStacks);
    }
}

// --- The formation.

void BattleSim::TranGain(float pts) {
    if (pts <= 0 || TranT > 0 || State != SimState::Running) return;
    TranPts += (1 + St(Stat::tranGain)) * pts;
    float perEye = std::max(Dd().tranPts, 1.f);
    while (TranPts >= perEye && TranEyes < TranNeed()) {
        ++TranEyes;
        TranPts -= perEye;
    }
    if (TranEyes >= TranNeed()) OpenTran();
}

void BattleSim::OpenTran() {
    TranPts = 0;
    TranEyes = 0;
    TranT = TranDurNow = Dd().tranDur + Tier(DaoKiemTran, Dd().tranTierDur) + St(Stat::tranDur);
    _tranTick = 0.1f;
    _tranStomp = 0.5f;
    AddBuff("dr", Dd().tranDr + Tier(DaoKiemTran, Dd().tranTierDr), TranT, 1);
    AddBuff("regen", Dd().tranRegen, TranT, 1);
    if (Perks.Has(PerkSpecial::tranLifesteal)) {
        AddBuff("lifesteal", Perks.SpecialV(PerkSpecial::tranLifesteal), TranT, 1);
    }
    _heroStunT = 0;
    _ccImmuneT = std::max(_ccImmuneT, TranT);
    AddEvent({.Type = EvType::Vfx,
              .X = Hero->X,
              .Y = Hero->Y,
              .Value = TranT,
              .Elem = _tranElem,
              .S = "tranopen",
              .I = DaoKiemTran});
    Text(Hero->X, Hero->Y + 2.4f, "KIẾM TRẬN!", 3);
    ExecAll(PerkTrigger::onTranOpen, HeroTarget, Hero->X, Hero->Y);
}

void BattleSim::TickTran(float dt) {
    TranT -= dt;
    _tranTick -= dt;
    if (_tranTick <= 0) {
        _tranTick = Dd().tranTick;
        TranPulse();
    }
    if (Perks.Has(PerkSpecial::tranHitGain)) {
        _tranStomp -= dt;
        if (_tranStomp <= 0) {
            _tranStomp = 1.5f;
            TranStomp();
        }
    }
    if (TranT > 0) return;
    TranT = 0;
    Vfx("tranclose", Hero->X, Hero->Y);
}

void BattleSim::TranPulse() {
    float mult = (1 + St(Stat::tranDmg)) * Dd().tranMult * (1 + Tier(DaoKiemTran, Dd().tranTierDmg));
    Elem elem = _tranElem == Elem::all ? Elem::none : _tranElem;
    for (SimUnit* u : EnemiesInRadius(Hero->X + 0.6f, Hero->Y, Dd().tranRadius)) {
        if (!u->Alive) continue;
        DealDamage(u, mult, elem, DamageKind::tran, {.TriggerOnHit = false});
        if (u->Alive) Slow(*u, Dd().tranSlow, Dd().tranTick + 0.15f);
    }
}

void BattleSim::TranStomp() {
    float r = 0.8f * Dd().tranRadius;
    Vfx("quake", Hero->X + 1, Hero->Y, 0.5f * r, Elem::tho);
    UnitList near = EnemiesInRadius(Hero->X + 0.5f, Hero->Y, r);
    AreaHit(Hero->X + 0.5f, Hero->Y, r, near.Count(), Elem::tho);
    for (SimUnit* u : near) {
        DealDamage(u, Perks.SpecialV2(PerkSpecial::tranHitGain), Elem::tho, DamageKind::tran, {.TriggerOnHit = false});
        Stun(*u, 1);
    }
}

}  // namespace Veltrane::Battle
