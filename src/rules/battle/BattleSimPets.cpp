#include <algorithm>
#include <cmath>

#include "battle/BattleSim.h"
#include "data/StatUtil.h"
#include "meta/PetSystem.h"

// The pets that follow the hero and the rival.
namespace Veltrane::Battle {
namespace {

constexpr float Behind = 0.95f;

float LaneOf(const SimUnit& owner) {
    return std::clamp(owner.Y - 0.5f, -1.4f, 1.4f);
}

float Side(const SimUnit& owner) {
    return owner.Team == Team::Hero ? -Behind : Behind;
}

}  // namespace

void BattleSim::SpawnPets() {
    if (Cfg.PvpCalibration) return;
    SpawnPet(Loadout, Hero);
    if (_pvp && Rival) SpawnPet(*Cfg.Opponent, Rival);
}

void BattleSim::SpawnPet(const HeroLoadout& lo, SimUnit* owner) {
    const PetDef* def = lo.Pet.empty() ? nullptr : D.Pets.Find(lo.Pet);
    if (!def) return;
    int level = std::max(lo.PetLevel, 1), star = std::clamp(lo.PetStar, 1, 5);
    SimUnit& u = NewUnit(UnitKind::Pet, owner->Team, owner->X + Side(*owner), LaneOf(*owner));
    u.DefId = "pet";
    u.Sprite = _texts.Keep("pet_" + def->id);
    u.Name = def->name.str();
    u.Role = def->fly ? UnitRole::fly : UnitRole::melee;
    u.Radius = 0.35f;
    u.Speed = 4;
    u.Hp = u.MaxHp = 1;
    u.Elem = StatUtil::ParseElem(def->elem);
    u.Fly = def->fly;
    u.Star = star;
    _pets.push_back({&u, owner, def, level, star, 1.1f, 0.55f * PetSystem::SkillCd(def, star), owner->Atk, false});
    AddEvent({.Type = EvType::Spawn, .A = u.Id, .X = u.X, .Y = u.Y, .S = "pet", .I = star});
    VfxOn("summon", u, 0.9f, u.Elem);
}

const SimUnit* BattleSim::HeroPet() const {
    return !_pets.empty() && _pets.front().Team() == Team::Hero ? _pets.front().U : nullptr;
}

void BattleSim::TickPets(float dt) {
    for (PetRt& p : _pets) {
        float k = std::clamp(dt * 4.5f, 0.f, 1.f);
        float behind = Side(*p.Owner) * (p.U->Fly ? 1.15f : 1);
        p.U->X += k * (p.Owner->X + behind - p.U->X);
        p.U->Y += k * (LaneOf(*p.Owner) - p.U->Y);
        if (State != SimState::Running || !p.Owner->Alive) continue;
        p.AtkT -= dt;
        if (p.AtkT <= 0) PetAttack(p);
        p.SkillT -= dt;
        if (p.SkillT <= 0 && PetSkill(p)) p.SkillT = PetSystem::SkillCd(p.Def, p.Star);
    }
}

SimUnit* BattleSim::PetTarget(const PetRt& p) const {
    if (p.Team() == Team::Hero) return FrontEnemy();
    return Hero->Alive ? Hero : nullptr;
}

bool BattleSim::InHeroReach(const SimUnit& e) const {
    return std::abs(e.X - Hero->X) - e.Radius <= 4.15f;
}

void BattleSim::PetHit(SimUnit& e, float mult, Elem elem, bool forceCrit) {
    DealDamage(&e, mult, elem, DamageKind::pet, {.ForceCrit = forceCrit});
}

void BattleSim::PetAttack(PetRt& p) {
    SimUnit* target = PetTarget(p);
    bool mine = p.Team() == Team::Hero;
    if (!target || std::abs(target->X - p.U->X) > 8.5f || (mine && !InHeroReach(*target))) return;
    p.AtkT = PetSystem::R().atkCd;
    float mult = PetSystem::AtkMult(p.Def, p.Level, p.Star);
    AddEvent({.Type = EvType::Attack, .A = p.U->Id, .B = target->Id, .X = target->X});
    if (!mine) {
        Schedule(0.2f, [this, pet = p.U, raw = p.BaseAtk * mult * 0.6f] {
            if (Hero->Alive && State == SimState::Running) HitHero(pet, raw, true, HitKind::other);
        });
    } else if (!p.Def->shot.empty()) {
        SpawnHeroProjectile(p.Def->shot, p.U->X + 0.35f, p.U->Y + (p.U->Fly ? 1.1f : 0.55f), target, mult, p.U->Elem, 0,
                            DamageKind::pet, 11, true);
    } else {
        Schedule(0.2f, [this, target, mult, elem = p.U->Elem] {
            if (!target->Alive || State != SimState::Running) return;
            VfxOn("slash", *target, 0.9f, elem);
            PetHit(*target, mult, elem);
        });
    }
}

void BattleSim::PetAnnounce(const PetRt& p) {
    const SimUnit* target = PetTarget(p);
    AddEvent(
        {.Type = EvType::Attack, .A = p.U->Id, .B = target ? target->Id : 0, .X = target ? target->X : p.U->X + 2});
    AddEvent({.Type = EvType::PetSkill,
              .A = p.U->Id,
              .X = p.U->X,
              .Y = p.U->Y,
              .Value = float(p.Star),
              .S = p.Def->skill.name.str(),
              .I = PetSystem::Grade(p.Def)});
}

UnitList BattleSim::FrontEnemies(int n) {
    auto score = [this](const SimUnit* u) { return std::abs(u->X - Hero->X) + 0.4f * std::abs(u->Y - Hero->Y); };
    UnitList front(_spareLists);
    for (SimUnit* u : Enemies) {
        if (u->Alive) front.Add(u);
    }
    std::sort(front.begin(), front.end(), [&](const SimUnit* a, const SimUnit* b) {
        float sa = score(a), sb = score(b);
        return sa != sb ? sa < sb : a->Id < b->Id;
    });
    front.Cut(n);
    return front;
}

void BattleSim::PetShield(float pct, Elem elem) {
    GrantShield(Hero->MaxHp * pct);
    VfxOn("shield", *Hero, 1.3f, elem);
}

// False when there is nothing to use the skill on; it is then tried again in the next step.
bool BattleSim::PetSkill(PetRt& p) {
    if (p.Team() != Team::Hero) return RivalPetSkill(p);
    const std::string& kind = p.Def->skill.kind;
    SimUnit* front = FrontEnemy();
    bool inReach = front && InHeroReach(*front);
    bool reaches = kind == "bite" || kind == "roar" || kind == "rain" || kind == "wave" || kind == "chain" ||
                   kind == "freeze" || kind == "volley";
    bool supports = kind == "bless" || kind == "haste" || kind == "shield" || kind == "fortress" || kind == "treasure";
    if ((reaches && !inReach) || (supports && !front)) return false;
    if (kind == "heal" && !front && Hero->HpFrac() > 0.97f) return false;
    if (reaches || supports || kind == "heal") CastPetSkill(p, front);
    return true;
}

void BattleSim::CastPetSkill(const PetRt& p, SimUnit* front) {
    const PetSkillDef& skill = p.Def->skill;
    const std::string& kind = skill.kind;
    PetAnnounce(p);
    float m = PetSystem::SkillMult(p.Def, p.Level, p.Star);
    Elem elem = p.U->Elem;
    auto pct = [&](float base, float most) { return std::min(most, PetSystem::SkillPct(p.Def, base, p.Star)); };
    auto blow = [&](float x, float radius, Elem with) {
        UnitList near = EnemiesInRadius(x, Hero->Y, radius);
        for (SimUnit* u : near) PetHit(*u, m, with);
    };
    if (kind == "bite") {
        PetBite(p, m);
    } else if (kind == "heal") {
        HealHero(Hero->MaxHp * pct(skill.pct, 0.5f), true);
        VfxOn("heal", *Hero, 1.3f, Elem::moc);
    } else if (kind == "roar") {
        PetRoar(p, m);
    } else if (kind == "rain") {
        PetRain(p, m);
    } else if (kind == "wave") {
        PetWave(p, m);
    } else if (kind == "bless") {
        AddBuff("dmg", pct(skill.pct, INFINITY), skill.dur, 1);
        PetShield(pct(skill.shield, 0.5f), Elem::tho);
        Vfx("quake", Hero->X + 1.6f, Hero->Y, 2.2f, Elem::tho);
        blow(Hero->X + 1.6f, 3.2f, Elem::tho);
    } else if (kind == "chain") {
        ChainLightning(front, std::max(1, skill.n), m, elem, StatusKind::none, 0);
    } else if (kind == "haste") {
        Vfx("tornado", Hero->X + 1.2f, Hero->Y, 1.6f, elem);
        blow(Hero->X + 1.2f, 2.6f, elem);
        AddBuff("aspd", pct(skill.pct, 0.8f), skill.dur, 1);
    } else if (kind == "freeze") {
        for (SimUnit* u : FrontEnemies(std::max(1, skill.n))) {
            VfxOn("freeze", *u, 1.1f, Elem::thuy);
            PetHit(*u, m, Elem::thuy);
            Freeze(*u, skill.dur);
        }
    } else if (kind == "shield") {
        PetShield(pct(skill.pct, 0.6f), Elem::tho);
    } else if (kind == "volley") {
        PetVolley(p, m);
    } else if (kind == "fortress") {
        PetShield(pct(skill.pct, 0.7f), Elem::thuy);
        _reflectPct = std::max(_reflectPct, pct(skill.reflect, INFINITY));
        _reflectT = std::max(_reflectT, skill.dur);
    } else if (kind == "treasure") {
        AddBuff("goldGain", pct(skill.pct, INFINITY), skill.dur, 1);
        AddBuff("crit", pct(skill.crit, 0.4f), skill.dur, 1);
        Vfx("coins", p.U->X, p.U->Y + 0.6f, 1.2f, Elem::kim);
    }
}

void BattleSim::PetBite(const PetRt& p, float m) {
    float leech = std::min(1.f, PetSystem::SkillPct(p.Def, p.Def->skill.pct, p.Star));
    Schedule(0.22f, [this, target = StrongestEnemy(), m, leech, elem = p.U->Elem] {
        if (!target->Alive) return;
        VfxOn("bloodslash", *target, 1.3f, Elem::hoa);
        HealHero(DealDamage(target, m, elem, DamageKind::pet) * leech, true);
    });
}

void BattleSim::PetRoar(const PetRt& p, float m) {
    Vfx("quake", p.U->X + 0.8f, p.U->Y, 2.2f, p.U->Elem);
    SimUnit* strongest = StrongestEnemy();
    for (SimUnit* u : Enemies) Stun(*u, p.Def->skill.dur);
    Schedule(0.35f, [this, strongest, m, elem = p.U->Elem] {
        if (!strongest->Alive) return;
        VfxOn("heavyhit", *strongest, 1.5f, elem);
        PetHit(*strongest, m, elem, true);
    });
}

void BattleSim::PetRain(const PetRt& p, float m) {
    bool burns = p.Def->skill.status == "burn";
    int k = 0;
    for (SimUnit* target : Enemies) {
        if (!target->Alive) continue;
        Schedule(0.05f + 0.07f * float(k++ % 8), [this, target, m, burns] {
            if (!target->Alive) return;
            VfxOn("fire", *target, 1.1f, Elem::hoa);
            PetHit(*target, m, Elem::hoa);
            if (burns && target->Alive) AddBurn(*target, HeroAtkNow() * m * 0.1f, 3);
        });
    }
}

void BattleSim::PetWave(const PetRt& p, float m) {
    int n = std::max(1, p.Def->skill.n);
    for (int i = 0; i < n; ++i) {
        float c = n == 1 ? 0 : float(i) / float(n - 1) * 0.9f - 0.45f;
        SpawnHeroProjectile("wave", Hero->X + 0.4f, Hero->Y + 0.55f + 0.5f * c, nullptr, m, p.U->Elem, 3,
                            DamageKind::pet, 10, false, 0.6f * c)
            .Width = 0.8f;
    }
    for (SimUnit* u : Enemies) KnockBack(*u, 4);
}

void BattleSim::PetVolley(const PetRt& p, float m) {
    const PetSkillDef& skill = p.Def->skill;
    SimUnit* front = FrontEnemy();
    StatusKind status = ParseStatus(skill.status);
    for (int i = 0; i < std::max(1, skill.n); ++i) {
        SimUnit* target = i == 0 ? front : RandomEnemy();
        if (!target) target = front;
        if (!target) return;
        Schedule(0.12f * float(i), [this, target, m, i, status, pet = p.U, def = p.Def] {
            if (!target->Alive) return;
            SimProjectile& shot = SpawnHeroProjectile(def->shot, pet->X + 0.3f, pet->Y + 0.8f + 0.12f * float(i),
                                                      target, m, pet->Elem, 0, DamageKind::pet, 12, true);
            shot.Status = status;
            shot.StatusPow = 0.3f;
            shot.StatusDur = 3;
        });
    }
}

bool BattleSim::RivalPetSkill(PetRt& p) {
    if (!p.Owner->Alive || !Hero->Alive) return false;
    PetAnnounce(p);
    const PetSkillDef& skill = p.Def->skill;
    SimUnit& owner = *p.Owner;
    auto pct = [&](float base, float most) { return std::min(most, PetSystem::SkillPct(p.Def, base, p.Star)); };
    if (skill.kind == "heal") {
        owner.Hp = std::min(owner.MaxHp, owner.Hp + owner.MaxHp * pct(skill.pct, 0.3f));
        VfxOn("heal", owner, 1.3f, Elem::moc);
        return true;
    }
    bool blesses = skill.kind == "bless";
    if (blesses || skill.kind == "shield" || skill.kind == "fortress") {
        float amount = owner.MaxHp * pct(blesses ? skill.shield : skill.pct, 0.4f);
        owner.Shield = std::min(owner.MaxHp + owner.MaxShield, owner.Shield + amount);
        VfxOn("shield", owner, 1.3f, Elem::tho);
        if (!blesses) return true;
    }
    if (skill.kind == "freeze" || skill.kind == "roar")
        _heroStunT = std::max(_heroStunT, std::min(0.8f, skill.dur * 0.5f));
    Vfx(skill.kind == "chain"  ? "thunder"
        : skill.kind == "rain" ? "fire"
                               : "explode",
        Hero->X, Hero->Y, 1.2f, p.U->Elem);
    HitHero(p.U, PetSystem::SkillMult(p.Def, p.Level, p.Star) * p.BaseAtk * 0.5f, false, HitKind::other);
    return true;
}

}  // namespace Veltrane::Battle
