/*
 * Spawns common monsters from their definitions, moves them one step at a time and carries out
 * what follows their death. TickEnemies drives the step: it applies knockback, sends bosses and
 * rivals to their own ticks, and passes other monsters that can act to TickMonster. There the hero
 * or the gate is chosen as target, and the monster winds up, hops back, advances or attacks.
 * Warned attacks pass through WindKind and WindT on the unit, so they start in one step and
 * resolve in a later one. Monsters advance towards smaller X, so a larger X means further from the
 * hero's side.
 */
#include <algorithm>
#include <cmath>

#include "battle/BattleSim.h"
#include "core/DetMath.h"
#include "data/StatUtil.h"

// Common monsters: how they are made, what they do in a step, and what their death sets off.
namespace Veltrane::Battle {

// Seconds from the warning to the attack: the time that the player has to break it.
static constexpr float HeavyWind = 0.6f, DashWind = 0.35f, FuseTime = 0.8f, ChannelTime = 1, AimTime = 0.35f;

// NaN for x or y asks for a random position on that axis. An unknown id gives nullptr, so callers
// must check the result. Because a flyer may take the place of the requested definition, DefId can
// differ from the id passed in.
SimUnit* BattleSim::SpawnEnemy(std::string_view id, bool elite, float x, float y, float hpMul) {
    const EnemyDef* def = D.Enemies.Find(id);
    if (!def) return nullptr;
    const EnemyDef* flyer = FlyerFor(id);
    if (flyer && Rng.Chance(flyer->share)) def = flyer;
    if (std::isnan(x)) x = SpawnAt() + Rng.Range(0.f, 0.8f);
    if (std::isnan(y)) y = Rng.Range(-LaneHalf, LaneHalf);

    SimUnit& u = NewUnit(UnitKind::Enemy, Team::Enemy, x, y);
    u.DefId = def->id;
    u.Sprite = def->sprite;
    u.Name = def->name.str();
    u.Role = ParseRole(def->role);
    u.Elem = StatUtil::ParseElem(def->elem);
    if (u.Elem == Elem::none) u.Elem = StatUtil::ParseElem(Cfg.Elem);
    u.Elite = elite;
    // The order matters from here: golden multiplies the health and speed set by SetEnemyStats,
    // and Radius is derived from the final Scale. With def.scale 1, an elite has Scale 1.3 and
    // Radius 0.546.
    SetEnemyStats(u, *def, hpMul);
    TryGolden(u);
    u.Radius = u.Scale * 0.42f;
    u.SpecialTimer = Rng.Range(2.f, 4.f);
    SetupMonster(u, elite);
    Enemies.push_back(&u);
    AddEvent({.Type = EvType::Spawn, .A = u.Id, .X = u.X, .Y = u.Y, .S = "enemy", .I = elite ? 1 : u.Golden ? 2 : 0});
    return &u;
}

void BattleSim::SetEnemyStats(SimUnit& u, const EnemyDef& def, float hpMul) {
    // A missing stage or a factor of zero or less counts as 1, so an unset stage value does not
    // produce monsters without health or attack.
    auto orOne = [](float factor) { return factor > 0 ? factor : 1.f; };
    float mobHp = orOne(Cfg.Stage ? Cfg.Stage->mobHp : 0), mobAtk = orOne(Cfg.Stage ? Cfg.Stage->mobAtk : 0);
    // The wave factor grows by 3.5% a wave and stops at wave 14: wave 10 gives 1.35, and 14 or
    // later gives 1.49. Elites take eliteHp in place of the stage's mobHp, not on top of it.
    u.MaxHp = D.EnemyHp(Cfg.EnemyLevel) * def.hp * B().ModeHp(Cfg.Mode) *
              (1 + 0.035f * float(std::clamp(WaveIndex, 0, 14))) * EnemyHpMul() * hpMul *
              (u.Elite ? B().eliteHp : mobHp);
    u.Hp = u.MaxHp;
    u.Atk = D.EnemyAtk(Cfg.EnemyLevel) * def.atk * EnemyAtkMul() * (u.Elite ? B().eliteAtk : mobAtk);
    u.Speed = def.speed * Rng.Range(0.9f, 1.1f);
    u.Range = def.range;
    u.AtkCd = def.atkCd;
    // The first attack comes after a random part of the cooldown, which spreads out the blows of
    // monsters that spawn together.
    u.AtkTimer = Rng.Range(0.2f, def.atkCd);
    u.Exp = u.Elite ? def.exp * 4 : def.exp;
    u.Scale = u.Elite ? def.scale * 1.3f : def.scale;
    // The elite share is added to the role's share, so an elite tank ends with 0.18.
    u.Dr = u.Role == UnitRole::tank ? 0.1f : u.Role == UnitRole::shield ? 0.05f : 0;
    if (u.Elite) u.Dr += 0.08f;
    if (!def.proj.empty()) u.Proj = def.proj;
    u.Fly = def.fly;
}

// Applies to non-elite monsters in stage battles outside dungeons. The floors of 1 keep a low
// configured multiplier from making a golden monster weaker or poorer than a plain one, and it
// stays for at least 3 seconds.
void BattleSim::TryGolden(SimUnit& u) {
    if (u.Elite || Cfg.Kind != BattleKind::Stage || Cfg.Dungeon || B().goldenChance <= 0) return;
    if (!Bonus.Chance(B().goldenChance)) return;
    u.Golden = true;
    u.MaxHp *= std::max(1.f, B().goldenHp);
    u.Hp = u.MaxHp;
    u.Speed *= 1.25f;
    u.GoldMul *= std::max(1.f, B().goldenGold);
    u.FleeT = std::max(3.f, B().goldenFlee);
}

// What is summoned during the walk takes its first step in it.
void BattleSim::TickEnemies(float dt) {
    _reflectGuard -= dt;
    // The size is read again on every pass because summons can append to Enemies; iterators held
    // by a range-for could be invalidated by that. The reference below is to the unit itself, not
    // to its slot in the vector.
    for (size_t i = 0; i < Enemies.size(); ++i) {
        SimUnit& e = *Enemies[i];
        if (!e.Alive) continue;
        // Knockback runs before the boss, rival and CanAct branches, so even a stunned unit
        // slides. It pushes to the right and fades by 18 a second: a velocity of 5 lasts about
        // 0.28 s and covers about 0.7.
        if (e.KnockVel > 0) {
            e.X += e.KnockVel * dt;
            e.KnockVel = std::max(0.f, e.KnockVel - 18 * dt);
        }
        if (e.IsBoss) {
            TickBoss(e, dt);
            continue;
        }
        if (e.Kind == UnitKind::Rival) {
            TickRival(e, dt);
            continue;
        }
        if (e.Golden && e.FleeT > 0) {
            e.FleeT -= dt;
            if (e.FleeT <= 0) {
                // A monster that flees is taken out with Alive and a "flee" event; MonsterOnDeath
                // and MonsterAfterDeath are not called on this path.
                e.Alive = false;
                AddEvent({.Type = EvType::Death, .A = e.Id, .X = e.X, .Y = e.Y, .S = "flee"});
                Text(e.X, e.Y + 2.2f, "Kim Linh chạy mất!", 2);
                continue;
            }
        }
        // A monster that cannot act loses its wind-up, so stopping it in time breaks the warned
        // attack. The timers counted in TickMonster stand still meanwhile.
        if (e.CanAct())
            TickMonster(e, dt);
        else
            CancelWind(e, true);
    }
}

void BattleSim::TickMonster(SimUnit& e, float dt) {
    // Gate may be null, and gateStands guards the dereference below. Ranged, fast, exploder and
    // summoner roles prefer a standing gate; the others turn to it once the hero is dead. With no
    // standing gate the target is the hero, dead or alive.
    bool gateStands = Gate && Gate->Hp > 0;
    bool forGate = e.Role == UnitRole::ranged || e.Role == UnitRole::fast || e.Role == UnitRole::exploder ||
                   e.Role == UnitRole::summoner;
    SimUnit& target = gateStands && (forGate || !Hero->Alive) ? *Gate : *Hero;
    bool atGate = &target == Gate || !Hero->Alive;
    // Measured to the target's near edge, so it turns negative once the monster has passed that
    // edge. A monster at 3 facing a target at 1 with radius 0.4 has dist 1.6.
    float dist = e.X - (target.X + target.Radius);
    e.DashCd -= dt;
    e.KiteCd -= dt;
    if (e.Affix == EliteAffix::cuongbao && !e.Enraged && e.HpFrac() < 0.5f) Enrage(e);
    // A wind-up takes the whole step. It has to come before movement and attacks, or the monster
    // would walk and strike during its own warning.
    if (e.WindKind != 0) return TickWindUp(e, target, atGate, dist, dt);
    if (HopBack(e, dist, atGate, dt)) return;

    bool reaches = dist <= e.Range;
    // Even a monster already in range keeps walking until it is inside EnemyHoldX, so long reach
    // does not let it stop beyond that line.
    if ((!reaches || e.X > EnemyHoldX) && e.CanMove()) Advance(e, dt);
    // The Id shifts the phase of the sine, so flyers do not bob in unison.
    if (e.Fly && !reaches && e.CanMove()) {
        e.Y = InLane(e.Y + DetMath::Sin(Time * 1.6f + float(e.Id) * 1.37f) * 0.32f * dt);
    }
    // Disarm leaves movement alone but ends the step here, which also holds back dashes, healing,
    // summoning and the attack timer.
    if (e.DisarmT > 0) {
        e.DisarmT -= dt;
        return;
    }
    // The lower bound matches the reach of the dash hit in TickWindUp. With Range 0.8, a dash
    // starts between 1.1 and 3.2.
    if (e.Role == UnitRole::fast && e.DashCd <= 0 && dist < 3.2f && dist > e.Range + 0.3f && e.X <= EnemyHoldX) {
        e.DashCd = 6;
        return StartWind(e, WindDash, DashWind);
    }
    if (e.Role == UnitRole::healer) TickHealer(e, dt);
    if (e.Role == UnitRole::summoner) {
        e.SpecialTimer -= dt;
        // With more than 25 entries in the list the timer stays expired, and the channel begins as
        // soon as there is room.
        if (e.SpecialTimer <= 0 && Enemies.size() <= 25) {
            e.SpecialTimer = 7;
            return StartWind(e, WindChannel, ChannelTime);
        }
    }
    // Runs out of reach too, so a monster that arrives with the timer expired strikes at once.
    e.AtkTimer -= dt;
    if (reaches && e.AtkTimer <= 0) MonsterAttack(e, target, atGate);
}

// Happens once, guarded by Enraged, and nothing here undoes it. A cooldown of 2 s becomes 1.2 s
// from the next attack on; the AtkTimer already running is not shortened.
void BattleSim::Enrage(SimUnit& e) {
    e.Enraged = true;
    e.AtkCd *= 0.6f;
    Text(e.X, e.Y + 1.8f, "Cuồng Bạo!", 2);
    VfxOn("enrage", e, 0.8f, e.Elem);
}

void BattleSim::TickWindUp(SimUnit& e, SimUnit& target, bool atGate, float dist, float dt) {
    e.WindT -= dt;
    if (e.WindKind != WindDashing) {
        if (e.WindT > 0) return;
        // The kind is cleared before resolving, so that a new kind set while resolving is not
        // wiped afterwards.
        int kind = std::exchange(e.WindKind, 0);
        return ResolveWind(e, kind, target, atGate, dist);
    }
    // WindDashing is the run itself, and WindT limits how long it lasts. The distance is measured
    // again because dist dates from before this move. A dash that runs out of time more than 0.3
    // beyond Range ends without a hit.
    e.X -= 13 * dt;
    float left = e.X - (target.X + target.Radius);
    if (left > e.Range && e.WindT > 0) return;
    e.WindKind = 0;
    if (left <= e.Range + 0.3f) StrikeTarget(e, target, atGate, 1.6f, "dashhit");
}

// Lets a ranged monster retreat from a close hero: 0.3 s at 4.5 a second is about 1.35 units, at
// most once in 4 s. While it returns true, TickMonster skips the rest of the step. The margin
// before EnemyHoldX leaves room to hop.
bool BattleSim::HopBack(SimUnit& e, float dist, bool atGate, float dt) {
    if (e.Role == UnitRole::ranged && dist < 2.2f && e.HopT <= 0 && e.KiteCd <= 0 && !atGate &&
        e.X < EnemyHoldX - 0.6f) {
        e.KiteCd = 4;
        e.HopT = 0.3f;
        Vfx("dust", e.X, e.Y, 0.8f);
    }
    if (e.HopT <= 0) return false;
    e.HopT -= dt;
    e.X = std::min(e.X + 4.5f * dt, EnemyHoldX);
    return true;
}

// Flyers and the back-line roles pass through the crowd. Others that are blocked drift away from
// the lane's centre until LaneHalf, then wait for the way to clear.
void BattleSim::Advance(SimUnit& e, float dt) {
    bool straight = e.Fly || e.Role == UnitRole::ranged || e.Role == UnitRole::healer || e.Role == UnitRole::summoner;
    if (straight || !Blocked(e))
        e.X -= e.MoveSpeedNow() * dt;
    else if (std::abs(e.Y) < LaneHalf)
        e.Y += e.Y >= 0 ? 0.25f * dt : -0.25f * dt;
}

bool BattleSim::Blocked(const SimUnit& e) const {
    return std::ranges::any_of(Enemies, [&](const SimUnit* u) {
        // The strict comparison keeps a unit from blocking itself, and two units at the same X
        // from blocking each other.
        return u->X < e.X && e.X - u->X < 0.38f && std::abs(u->Y - e.Y) < 0.28f && u->Alive && !u->IsBoss && !u->Fly;
    });
}

void BattleSim::TickHealer(SimUnit& e, float dt) {
    e.SpecialTimer -= dt;
    if (e.SpecialTimer <= 0) {
        e.SpecialTimer = 3.2f;
        SimUnit* patient = nullptr;
        // Starting at 0.9 leaves nearly healthy allies out, and each better match lowers the bar.
        // Allies at 0.95, 0.7 and 0.5 give the one at 0.5. The healer never picks itself, and the
        // timer restarts even when nobody qualifies.
        float lowest = 0.9f;
        for (SimUnit* u : Enemies) {
            if (!u->Alive || u == &e || u->HpFrac() >= lowest) continue;
            patient = u;
            lowest = u->HpFrac();
        }
        if (patient) {
            float heal = 0.1f * patient->MaxHp;
            patient->Hp = std::min(patient->MaxHp, patient->Hp + heal);
            AddEvent({.Type = EvType::Vfx,
                      .A = e.Id,
                      .B = patient->Id,
                      .X = e.X,
                      .Y = e.Y,
                      .X2 = patient->X,
                      .Y2 = patient->Y,
                      .S = "healbeam"});
            AddEvent({.Type = EvType::Heal, .A = patient->Id, .X = patient->X, .Y = patient->Y, .Value = heal});
        }
    }
    e.SpecialTimer2 -= dt;
    if (e.SpecialTimer2 > 0) return;
    e.SpecialTimer2 = 8;
    for (SimUnit* u : EnemiesInRadius(e.X, e.Y, 2.2f)) {
        // Taking the larger value means that several healers do not stack shields. The healer lies
        // within its own radius and is shielded too.
        u->Shield = std::max(u->Shield, 0.15f * u->MaxHp);
        VfxOn("shield", *u, 0.7f, Elem::thuy);
    }
}

void BattleSim::MonsterAttack(SimUnit& e, SimUnit& target, bool atGate) {
    // TickMonster does not count this timer down during a wind-up, so the warning time is added to
    // the interval between attacks.
    e.AtkTimer = e.SlowT > 0 ? e.AtkCd * 1.3f : e.AtkCd;
    if (e.Role == UnitRole::exploder) return StartWind(e, WindFuse, FuseTime);
    ++e.AtkCount;
    if (e.Role == UnitRole::ranged) return StartWind(e, WindAim, AimTime);
    if (e.Role == UnitRole::healer || e.Role == UnitRole::summoner) {
        AddEvent({.Type = EvType::Attack, .A = e.Id, .B = target.Id, .X = target.X});
        return EnemyShoot(e, target, e.Atk, e.Proj, 0);
    }
    // Counts 3, 6, 9 and so on become a warned heavy blow; the others land at once.
    if (e.AtkCount % 3 == 0)
        StartWind(e, WindHeavy, HeavyWind);
    else
        StrikeTarget(e, target, atGate, 1, {});
}

void BattleSim::EnemyShoot(SimUnit& e, const SimUnit& target, float dmg, std::string_view kind, float spreadDeg) {
    constexpr float Speed = 7.5f;
    bool atGate = &target == Gate;
    float x = e.X - 0.3f, y = e.Y + 0.5f;
    float aimX = target.X, aimY = target.Y + 0.6f;
    // Leads a moving hero by the flight time at a walking speed of 2.4: from 3 units away the aim
    // shifts 0.96 to the right.
    if (!atGate && HeroMoving) aimX += std::abs(x - target.X) * 2.4f / Speed;
    float angle = DetMath::Atan2(aimY - y, aimX - x) + spreadDeg * 0.017453292f;

    SimProjectile& p = NewProjectile(Team::Enemy, kind, x, y, e.Elem);
    p.Speed = Speed;
    p.Vx = Speed * DetMath::Cos(angle);
    p.Vy = Speed * DetMath::Sin(angle);
    p.Life = 3;
    p.Damage = dmg;
    p.SourceUnit = e.Id;
    p.HomingTarget = target.Id;
    // Shots at the gate home in, while shots at the hero keep the line they were aimed along.
    p.Homing = atGate;
    p.Straight = !atGate;
}

// True when the monster comes back instead of dying.
bool BattleSim::MonsterOnDeath(SimUnit& u) {
    if (u.Team != Team::Enemy || u.IsBoss) return false;
    // Checked before the exploder's blast, so an exploder that revives does not blow up on its
    // first death. Revived limits this to one return.
    if (u.Affix == EliteAffix::hoisinh && !u.Revived) {
        u.Revived = true;
        u.Hp = 0.4f * u.MaxHp;
        u.StunT = std::max(u.StunT, 0.6f);
        Text(u.X, u.Y + 1.9f, "Hồi Sinh!", 2);
        VfxOn("revive", u, 0.9f);
        return true;
    }
    if (u.Role == UnitRole::exploder) Blast(u, false);
    return false;
}

void BattleSim::MonsterAfterDeath(SimUnit& u) {
    if (u.Affix != EliteAffix::phanthan) return;
    Text(u.X, u.Y + 1.9f, "Phân Thân!", 2);
    // Runs after the death, so the id and position are captured by value instead of through u. The
    // two copies appear 0.7 apart with 35% health and are not elite.
    Schedule(0.15f, [this, id = u.DefId, x = u.X, y = u.Y] {
        for (float side : {-1.f, 1.f}) {
            SimUnit* copy = SpawnEnemy(id, false, x + side * 0.35f, InLane(y - side * 0.3f), 0.35f);
            if (!copy) continue;
            copy->Scale *= 0.8f;
            // SpawnEnemy has already derived Radius from Scale, so both must shrink together.
            copy->Radius *= 0.8f;
        }
    });
}

}  // namespace Veltrane::Battle
