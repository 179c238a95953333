#include <algorithm>
#include <cmath>

#include "battle/BattleSim.h"

// Elite affixes, breakable defences, and the attacks that monsters announce before they strike.
namespace Veltrane::Battle {

std::string BattleSim::AffixName(EliteAffix affix) {
    switch (affix) {
        case EliteAffix::cuongbao:
            return Loc::T("Cuồng Bạo");
        case EliteAffix::kienco:
            return Loc::T("Kiên Cố");
        case EliteAffix::hoisinh:
            return Loc::T("Hồi Sinh");
        case EliteAffix::phanchan:
            return Loc::T("Phản Chấn");
        case EliteAffix::phanthan:
            return Loc::T("Phân Thân");
        case EliteAffix::none:
            break;
    }
    return {};
}

void BattleSim::SetupMonster(SimUnit& u, bool elite) {
    if (u.Role == UnitRole::tank) u.Armor = u.MaxArmor = 0.5f * u.MaxHp;
    if (u.Role == UnitRole::shield) u.Guard = u.MaxGuard = 0.35f * u.MaxHp;
    u.SpecialTimer2 = Rng.Range(5.f, 8.f);
    if (!elite) return;
    u.Affix = EliteAffix(Rng.Range(0, int(EliteAffix::none)));
    if (u.Affix == EliteAffix::kienco && u.MaxArmor <= 0) u.Armor = u.MaxArmor = 0.4f * u.MaxHp;
}

void BattleSim::StartWind(SimUnit& e, int kind, float t) {
    e.WindKind = kind;
    e.WindT = e.WindTotal = t;
    AddEvent({.Type = EvType::Vfx, .A = e.Id, .X = e.X, .Y = e.Y, .Value = t, .S = "warn", .I = kind});
}

void BattleSim::CancelWind(SimUnit& e, bool show) {
    if (e.WindKind == 0) return;
    e.WindKind = 0;
    e.WindT = 0;
    if (show && e.Alive) Text(e.X, e.Y + 1.7f, "Cắt đòn!", 1);
}

void BattleSim::ResolveWind(SimUnit& e, int kind, SimUnit& target, bool atGate, float dist) {
    if (kind == WindHeavy) {
        if (dist <= e.Range + 0.4f) StrikeTarget(e, target, atGate, 2, "heavyhit");
    } else if (kind == WindDash) {
        e.WindKind = WindDashing;
        e.WindT = 0.45f;
        AddEvent({.Type = EvType::Vfx, .A = e.Id, .X = e.X, .Y = e.Y, .Value = 1, .S = "mdash"});
    } else if (kind == WindFuse) {
        Blast(e, true);
        if (!e.Alive) return;  // a neighbour's blast was faster
        e.Alive = false;
        e.Hp = 0;
        AddEvent({.Type = EvType::Death, .A = e.Id, .X = e.X, .Y = e.Y});
    } else if (kind == WindChannel) {
        const std::vector<std::string>& pool = D.Region(std::clamp(Cfg.RegionId, 1, 10)).enemies;
        for (float side : {0.4f, -0.4f}) {
            if (!pool.empty()) SpawnEnemy(pool.front(), false, e.X - 0.3f, InLane(e.Y + side), 0.5f);
        }
        VfxOn("summon", e);
    } else if (kind == WindAim) {
        AddEvent({.Type = EvType::Attack, .A = e.Id, .B = target.Id, .X = target.X});
        EnemyShoot(e, target, e.Atk, e.Proj, 0);
        if (e.AtkCount % 4 != 0) return;
        for (float spread : {14.f, -14.f}) EnemyShoot(e, target, e.Atk * 0.6f, e.Proj, spread);
    }
}

void BattleSim::StrikeTarget(SimUnit& e, const SimUnit& target, bool atGate, float mult, std::string_view fx) {
    bool heavy = mult > 1;
    AddEvent({.Type = EvType::Attack, .A = e.Id, .B = target.Id, .X = target.X, .I = heavy});
    if (!fx.empty()) {
        Vfx(fx, atGate ? target.X : target.X + 0.2f, target.Y, mult > 1.8f ? 1.2f : 1, e.Elem, target.Id);
    }
    if (atGate)
        HitGate(e.Atk * mult);
    else
        HitHero(&e, e.Atk * mult, true, heavy ? HitKind::heavy : HitKind::melee);
}

void BattleSim::Blast(SimUnit& e, bool hurtHero) {
    if (e.Exploded) return;
    e.Exploded = true;
    VfxOn("explode", e, 1.3f, e.Elem);
    constexpr float BlastRadius = 1.6f;
    if (hurtHero) {
        if (Hero->Alive && std::abs(Hero->X - e.X) < Hero->Radius + BlastRadius &&
            std::abs(Hero->Y - e.Y) < BlastRadius) {
            HitHero(&e, e.Atk, true, HitKind::other);
        } else if (Gate && Gate->Hp > 0 && std::abs(Gate->X + Gate->Radius - e.X) < BlastRadius + 0.3f) {
            HitGate(e.Atk);
        }
    }
    UnitList near = EnemiesInRadius(e.X, e.Y, BlastRadius);
    for (int i = near.Count() - 1; i >= 0; --i) {
        if (near[i] == &e || near[i]->IsBoss) continue;
        ApplyRawDamage(*near[i], 0.3f * near[i]->MaxHp, false, e.Elem, DamageKind::blast);
    }
}

}  // namespace Veltrane::Battle
