/*
 * Advances the hero by one step and provides the target searches used across the battle. TickHero
 * runs timers, regeneration and stun first, then takes the front enemy and either fights it or
 * walks home. In a fight the hero closes in and, when the attack timer expires, swings the blade
 * or sends qi from further off. A blade hit flows on into cleaving and perk triggers, whose
 * effects pass through Exec so that their damage carries a source label. The flag _bladeSwing is
 * set just for the strike inside HeroAttack, and the stance bonuses of a strike depend on it.
 */
#include <algorithm>
#include <cmath>

#include "battle/BattleSim.h"

// The hero's own step: healing, walking, attacking, and the choice of targets that everything shares.
namespace Veltrane::Battle {
namespace {

// Stops exactly at the goal instead of overshooting: from 1 towards 1.05 by 0.2 gives 1.05. The
// step must not be negative, since std::clamp needs ordered bounds.
float MoveToward(float from, float to, float by) {
    return from + std::clamp(to - from, -by, by);
}

}  // namespace

void BattleSim::TickHero(float dt) {
    if (!Hero->Alive) return;
    if (_invulnT > 0) _invulnT -= dt;
    if (_reflectT > 0) _reflectT -= dt;
    _notHitT += dt;
    _regenTick += dt;
    if (_regenTick >= 0.5f) TickRegen();
    if (Perks.Has(PerkSpecial::bachChien)) TickBachChien(dt);
    // Everything above still runs while the hero is stunned; choosing a target, moving and
    // attacking do not.
    if (TickStun(dt)) return;
    TickCrowd(dt);
    HeroTarget = FrontEnemy();
    HeroMoving = false;
    if (HeroTarget)
        EngageTarget(dt);
    else
        WalkHome(dt);
}

void BattleSim::TickRegen() {
    // Multiplying by the time actually gathered, not a fixed 0.5, keeps the rate independent of
    // step length. With regen 0.02, MaxHp 1000 and a tick of 0.5 s, this asks for 10 health. The
    // counter must be cleared last, as the shield part uses it too.
    HealHero(St(Stat::regen) * Hero->MaxHp * _regenTick, false);
    float cap = Hero->MaxShield + 0.2f * Hero->MaxHp;
    // After 2 s without a hit the shield grows by 3% of MaxHp a second, up to 20% of MaxHp above
    // MaxShield.
    if (_keys.batdong && _notHitT > 2 && Hero->Shield < cap) {
        Hero->Shield = std::min(cap, Hero->Shield + 0.03f * Hero->MaxHp * _regenTick);
    }
    _regenTick = 0;
}

// Builds one stack a second while an important enemy is present, up to 20, and loses 4 a second
// otherwise, so a full set is gone in 5 s. HeroAtkNow turns the stacks into attack.
void BattleSim::TickBachChien(float dt) {
    if (std::ranges::none_of(Enemies, [](const SimUnit* u) { return Important(*u); })) {
        _bachChienStacks = std::max(0.f, _bachChienStacks - 4 * dt);
        return;
    }
    _bachTimer += dt;
    if (_bachTimer < 1) return;
    _bachTimer = 0;
    _bachChienStacks = std::min(20.f, _bachChienStacks + 1);
}

// Immunity wipes a stun outright instead of delaying it. The step in which a stun runs out still
// counts as stunned.
bool BattleSim::TickStun(float dt) {
    if (_ccImmuneT > 0) {
        _heroStunT = 0;
        _ccImmuneT -= dt;
        return false;
    }
    if (_heroStunT <= 0) return false;
    _heroStunT -= dt;
    return true;
}

void BattleSim::WalkHome(float dt) {
    float home = _defense ? DefenseHeroX : HeroHomeX;
    // Within 0.05 of home the hero counts as standing, which keeps tiny corrections from setting
    // HeroMoving. The return to the lane's centre in Y does not set it either.
    if (std::abs(Hero->X - home) > 0.05f) {
        Hero->X = MoveToward(Hero->X, home, 2.6f * dt);
        HeroMoving = true;
    }
    Hero->Y = MoveToward(Hero->Y, 0, dt);
}

void BattleSim::EngageTarget(float dt) {
    SimUnit& target = *HeroTarget;
    bool stance = InStance();
    float advance = _defense ? DefenseAdvanceX : HeroAdvanceX;
    if (stance) advance += Sd().advance;
    // Measured to the target's near edge, so wide enemies are reached sooner.
    float gap = std::abs(target.X - Hero->X) - target.Radius;
    float reach = stance ? Sd().reach : Hero->Range;
    // Enemies that keep their distance might never come within reach of the usual limit. In stance
    // the limit moves out to where the reach just touches them, but not past EnemyHoldX. A target
    // at 5 with radius 0.5 and a reach of 1 asks for 3.5.
    if (stance && Holds(target)) advance = std::max(advance, std::min(target.X - target.Radius - reach, EnemyHoldX));

    if (gap > reach && Hero->X < advance) {
        // The stat counts for 30% of its value: moveSpd 0.5 gives 2.4 * 1.15 = 2.76 units a
        // second. The test above also means that a hero already past the limit is not pulled back.
        float stride = dt * 2.4f * (1 + 0.3f * St(Stat::moveSpd)) * (stance ? Sd().run : 1);
        Hero->X = std::min(advance, Hero->X + stride);
        Hero->Y = MoveToward(Hero->Y, 0.6f * target.Y, 0.8f * dt);
        HeroMoving = true;
    }
    // Counts down while walking too. When neither attack below is possible it stays expired, so
    // the next chance is taken at once.
    _heroAtkTimer -= dt;
    if (_heroAtkTimer > 0) return;
    // The slack of 0.15 lets a blow land on a target that has edged slightly out of reach.
    if (gap <= reach + 0.15f) {
        _heroAtkTimer = 1 / HeroAspdNow();
        HeroAttack(target);
    } else if (!stance && Hero->X >= advance - 0.05f && gap <= QiRange && target.Kind != UnitKind::Rival) {
        _heroAtkTimer = 1 / HeroAspdNow();
        // Qi is for a hero who has walked as far as allowed and still cannot reach. Healers and
        // summoners in range go before the front enemy.
        SimUnit* first = PriorityQiTarget();
        HeroQi(first ? *first : target);
    }
}

// Bonuses are added together before multiplying: attack 100 with 0.3 from stats and 0.2 from
// stacks gives 150, not 156.
float BattleSim::HeroAtkNow() const {
    float bonus = St(Stat::atkPct) + BonusAtkPct;
    if (Perks.Has(PerkSpecial::cuongHuyet)) {
        // In percentage points, so at 60% health the perk counts 40 of them, up to its own cap.
        float missing = (1 - Hero->HpFrac()) * 100;
        bonus += std::min(Perks.SpecialV2(PerkSpecial::cuongHuyet), missing * Perks.SpecialV(PerkSpecial::cuongHuyet));
    }
    bonus += _bachChienStacks * Perks.SpecialV(PerkSpecial::bachChien);
    return Loadout.Stats[Stat::atk] * (1 + bonus);
}

float BattleSim::HeroAspdNow() const {
    float bonus = St(Stat::aspd);
    if (Perks.Has(PerkSpecial::nghichHuyet) && Hero->HpFrac() < 0.5f) bonus += Perks.SpecialV(PerkSpecial::nghichHuyet);
    if (Perks.Has(PerkSpecial::burnHaste) && AnyBurning()) bonus += Perks.SpecialV2(PerkSpecial::burnHaste);
    // The floor of 0.25 keeps heavy slowing from reaching zero or below, which matters because
    // EngageTarget divides by this result. The cap of 5.5 keeps the interval at about 0.18 s or
    // more.
    return std::min(std::max(1 + bonus, 0.25f) * B().hero.aspd, 5.5f);
}

bool BattleSim::AnyBurning() const {
    return std::ranges::any_of(Enemies, [](const SimUnit* u) { return !u->Burn.empty(); });
}

bool BattleSim::Holds(const SimUnit& u) {
    return u.IsBoss || u.Kind == UnitKind::Rival || u.Role == UnitRole::ranged || u.Role == UnitRole::healer ||
           u.Role == UnitRole::summoner;
}

SimUnit* BattleSim::FrontEnemy() const {
    SimUnit* front = nullptr;
    float best = 0;
    for (SimUnit* u : Enemies) {
        if (!u->Alive) continue;
        float score = std::abs(u->X - Hero->X) + 0.4f * std::abs(u->Y - Hero->Y);
        // An enemy well behind the hero counts as 2 further away: one 1.5 behind scores 3.5 and
        // loses to one 3 ahead on the same row. On equal scores the earlier entry stays.
        if (u->X < Hero->X - 1.2f) score += 2;
        if (front && score >= best) continue;
        front = u;
        best = score;
    }
    return front;
}

SimUnit* BattleSim::PriorityQiTarget() const {
    SimUnit* nearest = nullptr;
    float best = QiRange;
    for (SimUnit* u : Enemies) {
        if (!u->Alive || (u->Role != UnitRole::healer && u->Role != UnitRole::summoner)) continue;
        float distance = std::abs(u->X - Hero->X);
        // The first candidate may stand exactly at QiRange; later ones must be strictly nearer.
        if (nearest ? distance >= best : distance > best) continue;
        nearest = u;
        best = distance;
    }
    return nearest;
}

SimUnit* BattleSim::RandomEnemy() {
    auto onScreen = [](const SimUnit* u) { return u->Alive && u->X < 5.8f; };
    int count = int(std::ranges::count_if(Enemies, onScreen));
    if (count == 0) return nullptr;
    // The draw picks a position among the matching units, and the second pass must use the same
    // test as the count. The decrement runs just for units that pass, so a draw of 2 returns the
    // third. An empty field returns before Rng is touched.
    int left = Rng.Range(0, count);
    for (SimUnit* u : Enemies) {
        if (onScreen(u) && left-- == 0) return u;
    }
    return nullptr;
}

UnitList BattleSim::EnemiesInRadius(float x, float y, float r) {
    UnitList found(_spareLists);
    for (SimUnit* u : Enemies) {
        if (!u->Alive) continue;
        // Y is stretched by 1.6, which flattens the circle: a reach of 1.6 covers 1 unit up or
        // down. The unit's own radius is added, so touching the edge is enough.
        float dx = u->X - x, dy = 1.6f * (u->Y - y), reach = u->Radius + r;
        if (dx * dx + dy * dy <= reach * reach) found.Add(u);
    }
    return found;
}

// A snapshot that includes dead units and does not grow when something spawns during the walk.
// Callers that need living units must test Alive themselves.
UnitList BattleSim::CopyOfEnemies() {
    UnitList copy(_spareLists);
    for (SimUnit* u : Enemies) copy.Add(u);
    return copy;
}

// Looks at the hero, the gate and Enemies, dead ones included; an id found in none of them gives
// nullptr.
SimUnit* BattleSim::FindUnit(int id) {
    if (Hero->Id == id) return Hero;
    if (Gate && Gate->Id == id) return Gate;
    auto found = std::ranges::find(Enemies, id, &SimUnit::Id);
    return found == Enemies.end() ? nullptr : *found;
}

void BattleSim::HeroAttack(SimUnit& target) {
    AddEvent({.Type = EvType::Attack, .A = Hero->Id, .B = target.Id, .X = target.X, .Y = target.Y});
    // When TryTatSat takes over, the normal strike is dropped but the blade triggers below still
    // run. In HeroQi it replaces the shot entirely.
    if (!TryTatSat()) {
        _bladeSwing = true;
        HeroStrike(target);
        _bladeSwing = false;
    }
    OnBladeSwing(target);
}

void BattleSim::HeroQi(SimUnit& target) {
    AddEvent({.Type = EvType::Attack, .A = Hero->Id, .B = target.Id, .X = target.X, .Y = target.Y});
    if (TryTatSat()) return;
    SimProjectile& p = SpawnHeroProjectile("qi", Hero->X + 0.7f, Hero->Y + 0.75f, &target, 1, Elem::none, 0,
                                           DamageKind::melee, 17, true);
    p.IsQi = true;
    p.Width = 0.7f;
    p.Life = 1.2f;
}

// The count goes up first because StrikeTriggers tests it. The target may already be dead after
// the damage, so the later steps rely on its position or check Alive.
void BattleSim::HeroStrike(SimUnit& target) {
    ++_hitCount;
    bool stance = _bladeSwing && InStance(), crit = false;
    DealDamage(&target, stance ? 1 + Sd().dmg : 1, Elem::none, DamageKind::melee, {}, &crit);
    if (stance) KnockBack(target, Sd().knock);
    DaoOnBlow(crit);
    Cleave(target, stance);
    StrikeTriggers(target);
}

void BattleSim::Cleave(SimUnit& target, bool stance) {
    // The base share is a quarter of a blow, so a cleave stat of 0.15 gives 40%. A strongly
    // negative stat turns the splash off, but the slash is still drawn.
    float share = St(Stat::cleave) + 0.25f;
    if (stance) share += Sd().cleave * StanceDepth();
    if (share > 0) {
        UnitList near = EnemiesInRadius(target.X, target.Y, 1.3f);
        int cleaved = 0;
        for (int i = near.Count() - 1; i >= 0; --i) {
            if (near[i] == &target) continue;
            // TriggerOnHit is off so that splash damage does not set off on-hit effects for every
            // neighbour.
            DealDamage(near[i], share, Elem::none, DamageKind::cleave, {.TriggerOnHit = false});
            if (stance) KnockBack(*near[i], Sd().knock);
            ++cleaved;
        }
        // The complement passes the count as a negative number: 3 enemies become -4.
        if (cleaved > 0) AreaHit(target.X, target.Y, 1.3f, ~cleaved);
    }
    Vfx("slash", target.X - 0.3f, target.Y + 0.4f, 1 + 0.3f * share, Elem::none, target.Id);
}

void BattleSim::StrikeTriggers(SimUnit& target) {
    ExecEveryN(PerkTrigger::everyN, &target, target.X, target.Y);
    for (ActiveEffect& ae : Perks.Get(PerkTrigger::onHit)) {
        // A status has no use on a dead target, but other effects may still go off at its
        // position.
        if (!target.Alive && ae.Act == EffectAct::status) continue;
        if (Rng.Chance(ae.Eff->Chance(ae.Lv))) Exec(ae, &target, target.X, target.Y);
    }
    if (_keys.loi && _hitCount % 20 == 0) {
        // The bolt of every 20th hit moves to the front enemy when the target has died, and is
        // skipped when there is none.
        if (SimUnit* struck = target.Alive ? &target : FrontEnemy()) {
            DealDamage(struck, 8, Elem::moc, DamageKind::lightning);
            Vfx("thunder", struck->X, struck->Y, 1.6f, Elem::moc);
        }
    }
    // The increment sits last in the condition, so marks grow just with the perk and a living
    // target. The fifth mark falls through and is spent.
    if (!Perks.Has(PerkSpecial::thunderMark) || !target.Alive || ++target.ThunderMarks < 5) return;
    target.ThunderMarks = 0;
    DealDamage(&target, Perks.SpecialV(PerkSpecial::thunderMark), Elem::moc, DamageKind::lightning);
    Vfx("thunder", target.X, target.Y, 1.2f, Elem::moc);
}

void BattleSim::OnBladeSwing(SimUnit& target) {
    ExecEveryN(PerkTrigger::everyBlade, &target, target.X, target.Y);
    ExecByChance(PerkTrigger::onBlade, &target, target.X, target.Y);
}

void BattleSim::TickCrowd(float dt) {
    for (ActiveEffect& ae : Perks.Get(PerkTrigger::crowd)) {
        if (ae.Cd > 0) {
            ae.Cd -= dt;
            continue;
        }
        int near = EnemiesInRadius(Hero->X, Hero->Y, std::max(1.f, ae.Eff->radius)).Count();
        // The floors here and below mean at least one enemy is needed and at least 0.5 s passes
        // between firings, even when the data gives zero.
        if (near < std::max(1, ae.Eff->Count(ae.Lv))) continue;
        ae.Cd = std::max(0.5f, ae.Eff->Interval(ae.Lv));
        Exec(ae, HeroTarget, Hero->X, Hero->Y);
    }
}

void BattleSim::KnockBack(SimUnit& u, float v) {
    if (v <= 0 || !u.Alive || u.IsBoss || u.Kind == UnitKind::Rival || u.Armor > 0) return;
    // Takes the stronger push instead of adding them, so rapid hits do not throw an enemy ever
    // further.
    u.KnockVel = std::max(u.KnockVel, v);
}

// Sends an attack event without dealing damage. The offset of 100 sets moves apart from ordinary
// blows, whose events leave that value unset; without any target it points one unit ahead.
void BattleSim::HeroMove(int move, const SimUnit* target) {
    if (!target) target = HeroTarget;
    AddEvent({.Type = EvType::Attack,
              .A = Hero->Id,
              .B = target ? target->Id : 0,
              .X = target ? target->X : Hero->X + 1,
              .Y = target ? target->Y : Hero->Y,
              .I = 100 + move});
}

void BattleSim::Exec(ActiveEffect& ae, SimUnit* ctx, float x, float y) {
    // The label is looked up once and kept in the effect; a negative value means not yet known. An
    // effect with neither artifact nor perk keeps the source in force, so its damage is credited
    // to whatever set it off.
    if (ae.Src < 0 && ae.SourceArtifact)
        ae.Src = SourceLabel("art:" + ae.SourceArtifact->id);
    else if (ae.Src < 0 && ae.Perk)
        ae.Src = SourceLabel("perk:" + ae.Perk->id);
    SourceScope source(_dmgSrc, ae.Src < 0 ? _dmgSrc : ae.Src);
    ExecEffect(ae, ctx, x, y);
}

void BattleSim::ExecAll(PerkTrigger trigger, SimUnit* ctx, float x, float y) {
    for (ActiveEffect& ae : Perks.Get(trigger)) Exec(ae, ctx, x, y);
}

void BattleSim::ExecByChance(PerkTrigger trigger, SimUnit* ctx, float x, float y) {
    for (ActiveEffect& ae : Perks.Get(trigger)) {
        if (Rng.Chance(ae.Eff->Chance(ae.Lv))) Exec(ae, ctx, x, y);
    }
}

void BattleSim::ExecEveryN(PerkTrigger trigger, SimUnit* ctx, float x, float y) {
    for (ActiveEffect& ae : Perks.Get(trigger)) {
        if (++ae.Counter < std::max(1, ae.Eff->N(ae.Lv))) continue;
        // Cleared before Exec, so that hits caused by the effect count towards the next round.
        // With N of 3 it fires on calls 3, 6 and 9; zero or less means every call.
        ae.Counter = 0;
        Exec(ae, ctx, x, y);
    }
}

}  // namespace Veltrane::Battle
