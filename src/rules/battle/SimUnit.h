/*
 * Holds the plain state of a battle: fighters, projectiles and zones. The data has no behaviour of
 * its own beyond a few questions about a unit, which are worked out from its fields at each call
 * and never stored. Status effects pair a strength with a remaining time, and the time alone
 * decides whether the effect counts. The questions build on one another: CanMove asks CanAct,
 * which asks Stunned, so a new condition in one reaches those above it.
 */
#pragma once

#include <string_view>
#include <vector>

#include "battle/BattleWords.h"
#include "data/Stat.h"
#include "data/WorldDefs.h"

namespace Veltrane::Battle {

enum class Team { Hero, Enemy, Neutral };
enum class UnitKind { Hero, Enemy, Boss, Gate, Turret, Rival, Ally, Pet };

struct DotStack {
    float Dps = 0;
    float Time = 0;
};

// Every fighter: hero, monster, boss, gate, turret, rival, ally, pet. Its address holds for the whole battle; the texts
// lie in the game data or in the battle.
struct SimUnit {
    static constexpr int UltCast = 100;

    int Id = 0;
    UnitKind Kind = UnitKind::Enemy;
    // The enum is written with its namespace because the member of the same name hides it inside
    // the struct.
    Battle::Team Team = Battle::Team::Enemy;
    std::string_view DefId, Sprite, Name;
    UnitRole Role = UnitRole::melee;
    bool Alive = true;
    bool Elite = false;
    bool IsBoss = false;
    Data::Elem Elem = Data::Elem::none;
    float X = 0, Y = 0;
    float HomeX = 0;
    float Hp = 0, MaxHp = 0;
    float Shield = 0, MaxShield = 0;
    float GoldMul = 1, ExpMul = 1;
    bool Golden = false;
    float FleeT = 0;
    float Atk = 0;
    float Dr = 0;
    float Speed = 1;
    float Range = 1.1f;
    float AtkCd = 1.2f;
    float AtkTimer = 0;
    float Scale = 1;
    int Exp = 1;
    float Radius = 0.45f;

    std::vector<DotStack> Burn, Poison;
    // SlowPct is a fraction, not a number of percent: 0.3 takes away 30% of the speed. Each effect
    // has its own time, so several can run at once.
    float SlowPct = 0, SlowT = 0, FreezeT = 0, StunT = 0, RootT = 0, DisarmT = 0;
    int ArmorBreakStacks = 0;
    float ArmorBreakPct = 0, ArmorBreakT = 0;
    int ThunderMarks = 0;
    float MarkBonus = 0, MarkT = 0;
    float KnockVel = 0;  // toward the enemy side
    bool HitOnce = false;
    Data::Elem LastElemHit = Data::Elem::none;
    float BossPhaseBonus = 0, DotTick = 0;

    const BossDef* BossData = nullptr;  // null for a guardian made of a common enemy
    float CastT = 0, CastTotal = 0;
    int CastSkill = -1;
    std::vector<float> SkillCd;
    bool Enraged = false;
    float BossShield = 0;
    int UltCount = 0;
    float UltShield = 0, UltShieldMax = 0, VulnT = 0, UltChipAt = -10;
    float SpecialTimer = 0, SpecialTimer2 = 0;

    float Armor = 0, MaxArmor = 0, Guard = 0, MaxGuard = 0;
    int WindKind = 0;
    float WindT = 0, WindTotal = 0;
    int AtkCount = 0;
    float DashCd = 0, KiteCd = 0, HopT = 0;
    EliteAffix Affix = EliteAffix::none;
    bool Revived = false, Exploded = false;
    // The views own no text. This default points to a literal, which lives as long as the program.
    std::string_view Proj = "bolt";
    bool Fly = false;
    int Star = 0;

    // A unit without maximum health gives 0 instead of a division by zero. The result is not
    // clamped: 120 of 100 gives 1.2.
    float HpFrac() const { return MaxHp <= 0 ? 0 : Hp / MaxHp; }
    bool Frozen() const { return FreezeT > 0; }
    // Freezing counts as a stun, so code that must tell them apart has to ask Frozen.
    bool Stunned() const { return StunT > 0 || FreezeT > 0; }
    bool CanAct() const { return Alive && !Stunned(); }
    // Rooting stops movement only; a rooted unit can still act.
    bool CanMove() const { return CanAct() && RootT <= 0; }
    int BurnCount() const { return int(Burn.size()); }
    // SlowPct may keep an old value after the time has run out, so read the slow through here.
    float SlowNow() const { return SlowT > 0 ? SlowPct : 0; }
    // Slow and rage multiply: speed 2 with a slow of 0.3 and rage gives 2 * 0.7 * 1.25 = 1.75.
    // Stun and root are not looked at, so ask CanMove first.
    float MoveSpeedNow() const {
        float speed = Speed;
        if (SlowT > 0) speed *= 1 - SlowPct;
        if (Enraged) speed *= 1.25f;
        return speed;
    }
};

// A new projectile belongs to the hero's side, while a new SimUnit is an enemy; enemy shots must
// set Team.
struct SimProjectile {
    int Id = 0;
    Battle::Team Team = Battle::Team::Hero;
    std::string_view Kind;
    bool IsQi = false;  // deals the hero's blow where it lands
    float X = 0, Y = 0, Vx = 0, Vy = 0, Speed = 0, Life = 0, Mult = 0;
    Data::Elem Elem = Data::Elem::none;
    int Pierce = 0;
    int HomingTarget = 0;
    bool Homing = false;
    bool CanCrit = true;
    int Src = -1;  // damage source label
    DamageKind Category = DamageKind::sword;
    float Width = 0.6f;
    StatusKind Status = StatusKind::none;
    float StatusPow = 0, StatusDur = 0;
    int SourceUnit = 0;
    bool Straight = false;
    float FreezeBonus = 0;
    std::vector<int> Hit;
    bool Dead = false;
    float Damage = 0;
};

enum class ZoneKind { tornado, rift, ghost };

// Radius, Time and TickEvery start at 0, so whoever creates a zone has to fill them in.
struct SimZone {
    int Id = 0;
    ZoneKind Kind = ZoneKind::tornado;
    float X = 0, Y = 0, Radius = 0, Time = 0, Tick = 0, TickEvery = 0, Mult = 0;
    Data::Elem Elem = Data::Elem::none;
};

}  // namespace Veltrane::Battle
