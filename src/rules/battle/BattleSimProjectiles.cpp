#include <algorithm>
#include <cmath>

#include "battle/BattleSim.h"

// Everything that flies or lingers: projectiles of both sides, turrets and zones.
namespace Veltrane::Battle {

SimProjectile& BattleSim::NewProjectile(Team team, std::string_view kind, float x, float y, Elem elem) {
    if (_spareProjs.empty()) _spareProjs.emplace_back(new SimProjectile)->Hit.reserve(64);
    Projs.push_back(std::move(_spareProjs.back()));
    _spareProjs.pop_back();
    SimProjectile& p = *Projs.back();
    std::vector<int> hit = std::move(p.Hit);
    hit.clear();
    p = SimProjectile{};
    p.Hit = std::move(hit);
    p.Id = _nextId++;
    p.Team = team;
    p.Kind = kind;
    p.X = x;
    p.Y = y;
    p.Elem = elem;
    AddEvent({.Type = EvType::ProjSpawn, .A = p.Id, .X = x, .Y = y, .Elem = elem, .S = kind});
    return p;
}

SimProjectile& BattleSim::SpawnHeroProjectile(std::string_view kind, float x, float y, const SimUnit* target,
                                              float mult, Elem elem, int pierce, DamageKind category, float speed,
                                              bool homing, float dirY) {
    SimProjectile& p = NewProjectile(Team::Hero, kind, x, y, elem);
    p.Category = category;
    p.Speed = speed;
    p.Mult = mult;
    p.Pierce = pierce;
    p.Homing = homing;
    p.Life = 3.2f;
    p.HomingTarget = target ? target->Id : 0;
    p.Src = _dmgSrc;
    if (!homing) {
        p.Vx = speed;
        p.Vy = dirY;
    }
    return p;
}

void BattleSim::TickProjectiles(float dt) {
    for (size_t i = 0; i < Projs.size(); ++i) {
        SimProjectile& p = *Projs[i];
        if (p.Dead) continue;
        p.Life -= dt;
        if (p.Life <= 0)
            p.Dead = true;
        else if (p.Team == Team::Hero)
            FlyHeroShot(p, dt);
        else if (p.Straight)
            FlyAtHero(p, dt);
        else
            FlyAtTarget(p, dt);
    }
}

void BattleSim::FlyAtHero(SimProjectile& p, float dt) {
    p.X += p.Vx * dt;
    p.Y += p.Vy * dt;
    if (Hero->Alive && std::abs(p.X - Hero->X) < 0.4f && std::abs(p.Y - (Hero->Y + 0.6f)) < 0.6f) {
        p.Dead = true;
        HitHero(FindUnit(p.SourceUnit), p.Damage, true, HitKind::proj);
    } else if (p.X < -7 || p.X < Hero->X - 2.5f || std::abs(p.Y) > 4) {
        p.Dead = true;
    }
}

void BattleSim::FlyAtTarget(SimProjectile& p, float dt) {
    SimUnit* target = FindUnit(p.HomingTarget);
    if (!target || (!target->Alive && target != Gate)) {
        p.Dead = true;
        return;
    }
    Steer(p, target->X, target->Y + 0.6f, dt);
    if (std::abs(p.X - target->X) >= 0.35f || std::abs(p.Y - (target->Y + 0.6f)) >= 0.6f) return;
    p.Dead = true;
    if (target == Gate)
        HitGate(p.Damage);
    else
        HitHero(FindUnit(p.SourceUnit), p.Damage, true, HitKind::proj);
}

void BattleSim::FlyHeroShot(SimProjectile& p, float dt) {
    SimUnit* target = nullptr;
    if (p.Homing) {
        target = FindUnit(p.HomingTarget);
        if (!target || !target->Alive || target->Team != Team::Enemy) {
            target = FrontEnemy();
            p.HomingTarget = target ? target->Id : 0;
        }
    }
    if (target) {
        Steer(p, target->X, target->Y + 0.5f, dt);
    } else {
        p.X += p.Vx * dt;
        p.Y += p.Vy * dt;
    }
    if (p.X > 7.5f || p.X < -7)
        p.Dead = true;
    else
        TouchEnemies(p);
}

void BattleSim::TouchEnemies(SimProjectile& p) {
    for (size_t i = 0; i < Enemies.size() && !p.Dead; ++i) {
        SimUnit& e = *Enemies[i];
        if (!e.Alive || std::abs(e.X - p.X) >= (p.Width + e.Radius) * 0.6f) continue;
        if (std::abs(e.Y + 0.5f - p.Y) >= e.Scale * 0.3f + 0.55f + (p.Homing ? 0.3f : 0.45f)) continue;
        if (std::ranges::find(p.Hit, e.Id) != p.Hit.end()) continue;
        p.Hit.push_back(e.Id);
        if (p.IsQi) {
            p.Dead = true;
            HeroStrike(e);
            return;
        }
        ProjectileHit(p, e);
        if (p.Pierce < 1) {
            p.Dead = true;
            return;
        }
        --p.Pierce;
        if (!p.Homing) continue;
        SimUnit* next = NearestOther(e, p);
        p.HomingTarget = next ? next->Id : 0;
    }
}

void BattleSim::ProjectileHit(SimProjectile& p, SimUnit& e) {
    bool blocked = e.Role == UnitRole::shield && (p.Category == DamageKind::wave || p.Category == DamageKind::sword);
    {
        SourceScope source(_dmgSrc, p.Src);
        DealDamage(&e, blocked ? p.Mult * 0.5f : p.Mult, p.Elem, p.Category,
                   {.CanCrit = p.CanCrit, .TriggerOnHit = false});
    }
    if (e.Alive) ApplyStatus(e, p.Status, p.StatusPow, p.StatusDur);
    if (e.Alive && p.FreezeBonus > 0 && Rng.Chance(p.FreezeBonus)) Freeze(e, 1.2f);
}

void BattleSim::Steer(SimProjectile& p, float tx, float ty, float dt) {
    float dx = tx - p.X, dy = ty - p.Y;
    float distance = std::sqrt(dx * dx + dy * dy);
    if (distance < 0.0001f) return;
    float wantX = dx / distance * p.Speed, wantY = dy / distance * p.Speed;
    float k = std::clamp(9 * dt, 0.f, 1.f);
    if (p.Vx == 0 && p.Vy == 0) p.Vx = wantX;
    p.Vx += (wantX - p.Vx) * k;
    p.Vy += (wantY - p.Vy) * k;
    p.X += p.Vx * dt;
    p.Y += p.Vy * dt;
}

SimUnit* BattleSim::NearestOther(const SimUnit& from, const SimProjectile& p) const {
    SimUnit* nearest = nullptr;
    float best = 9;
    for (SimUnit* u : Enemies) {
        if (!u->Alive || u == &from) continue;
        float distance = std::abs(u->X - from.X) + std::abs(u->Y - from.Y);
        if (distance >= best || std::ranges::find(p.Hit, u->Id) != p.Hit.end()) continue;
        nearest = u;
        best = distance;
    }
    return nearest;
}

void BattleSim::TickTurrets(float dt) {
    if (Turrets.empty()) return;
    float power = 1 + Perks.SpecialV(PerkSpecial::turretPower);
    for (SimUnit* turret : Turrets) {
        turret->AtkTimer -= power * dt;
        if (turret->AtkTimer > 0) continue;
        SimUnit* target = FrontEnemy();
        if (!target || target->X > 6) continue;
        turret->AtkTimer = turret->AtkCd;
        SpawnHeroProjectile("flysword", turret->X, turret->Y + 0.9f, target, 0.6f * power, Elem::none, 0,
                            DamageKind::sword, 11, true);
    }
}

void BattleSim::TickZones(float dt) {
    for (int i = int(Zones.size()) - 1; i >= 0; --i) {
        SimZone& zone = Zones[size_t(i)];
        zone.Time -= dt;
        zone.Tick -= dt;
        if (zone.Tick <= 0 && zone.TickEvery > 0) {
            zone.Tick = zone.TickEvery;
            PulseZone(i);
        }
        if (Zones[size_t(i)].Time <= 0) Zones.erase(Zones.begin() + i);
    }
}

void BattleSim::PulseZone(int index) {
    const SimZone zone = Zones[size_t(index)];  // a kill may open another zone
    if (zone.Kind == ZoneKind::ghost) {
        SimUnit* target = RandomEnemy();
        if (!target) return;
        Vfx("ghost", target->X, target->Y);
        DealDamage(target, zone.Mult, Elem::tho, DamageKind::skill, {.TriggerOnHit = false});
        return;
    }
    bool tornado = zone.Kind == ZoneKind::tornado;
    UnitList near = EnemiesInRadius(zone.X, zone.Y, zone.Radius);
    for (int i = near.Count() - 1; i >= 0; --i) {
        DealDamage(near[i], zone.Mult, zone.Elem, tornado ? DamageKind::skill : DamageKind::blade,
                   {.CanCrit = false, .TriggerOnHit = false});
    }
    if (tornado) Zones[size_t(index)].X += 0.4f;
}

}  // namespace Veltrane::Battle
