#include <algorithm>

#include "battle/BattleSim.h"
#include "engine/base/Maths.h"

// Bosses: skills with a visible cast, and the ultimate behind its shield.
namespace Veltrane::Battle {
namespace {

// The shares of health below which the ultimates start.
constexpr float NormalUlt[] = {0.5f}, NightmareUlt[] = {0.7f, 0.3f};

}  // namespace

bool BattleSim::BossHas(const SimUnit& b, std::string_view type) {
    if (!b.BossData) return type == "enrage";
    return std::ranges::any_of(b.BossData->skills, [&](const BossSkillDef& skill) { return skill.type == type; });
}

const BossSkillDef* BattleSim::BossSkill(const SimUnit& b, int i) {
    return b.BossData && i >= 0 && i < int(b.BossData->skills.size()) ? &b.BossData->skills[size_t(i)] : nullptr;
}

std::string_view BattleSim::UltName(const SimUnit& b) {
    return b.BossData ? std::string_view(b.BossData->ult) : std::string_view();
}

void BattleSim::TickBoss(SimUnit& b, float dt) {
    if (b.VulnT > 0) b.VulnT -= dt;
    EnrageBoss(b);
    if (UltDue(b)) return StartUlt(b);
    if (b.CastSkill >= 0) return TickBossCast(b, dt);
    if (!b.CanAct()) return;

    float post = std::max(Hero->X + 2.2f, -1.f);
    if (b.X > post + 0.05f && b.CanMove()) b.X = std::max(post, b.X - b.MoveSpeedNow() * dt);
    if (TryBossSkill(b, dt)) return;
    b.AtkTimer -= dt;
    if (b.X - Hero->X > b.Range + 0.3f || b.AtkTimer > 0) return;
    b.AtkTimer = b.AtkCd;
    AddEvent({.Type = EvType::Attack, .A = b.Id, .B = Hero->Id, .X = Hero->X});
    HitHero(&b, 0.6f * b.Atk);
}

void BattleSim::EnrageBoss(SimUnit& b) {
    if (b.Enraged) return;
    bool wounded = b.HpFrac() < 0.3f && BossHas(b, "enrage");
    bool late = Cfg.TimeLimit > 0 && !Cfg.InfiniteBoss && LimitClock() > 0.66f * Cfg.TimeLimit;
    if (!wounded && !late) return;
    b.Enraged = true;
    b.Atk *= wounded ? 1.5f : 1.4f;
    Text(b.X, b.Y + 2.2f, "Cuồng Nộ!", 3);
    if (!wounded) return;
    b.AtkCd *= 0.7f;
    VfxOn("enrage", b, 2);
}

bool BattleSim::UltDue(const SimUnit& b) const {
    std::span<const float> thresholds = NormalUlt;
    if (Cfg.Stage && Cfg.Stage->nightmare) thresholds = NightmareUlt;
    return b.UltCount < int(thresholds.size()) && b.HpFrac() < thresholds[size_t(b.UltCount)] && b.CastSkill < 0 &&
           b.CanAct() && !Cfg.InfiniteBoss && Cfg.BossFlee <= 0 && !UltName(b).empty();
}

// True when a cast begins.
bool BattleSim::TryBossSkill(SimUnit& b, float dt) {
    for (int i = 0; i < int(b.SkillCd.size()); ++i) {
        const BossSkillDef& skill = b.BossData->skills[size_t(i)];
        float& cd = b.SkillCd[size_t(i)];
        if (skill.type == "enrage") continue;
        cd -= b.Enraged ? 1.3f * dt : dt;
        if (cd > 0 || b.X >= 5) continue;
        cd = skill.cd;
        if (skill.type == "shield" && b.BossShield > 0) continue;
        if (skill.type == "heal" && b.HpFrac() > 0.85f) continue;
        StartBossCast(b, i);
        return true;
    }
    return false;
}

void BattleSim::StartBossCast(SimUnit& b, int index) {
    const BossSkillDef& skill = *BossSkill(b, index);
    b.CastSkill = index;
    b.CastT = b.CastTotal = std::max(skill.cast, 0.1f);
    AddEvent({.Type = EvType::BossCast, .A = b.Id, .Value = b.CastT, .S = skill.name.str(), .I = skill.interrupt});
    bool narrow = skill.type == "slam" || skill.type == "charge";
    if (!narrow && skill.type != "breath" && skill.type != "barrage") return;
    AddEvent({.Type = EvType::Telegraph,
              .A = b.Id,
              .X = Hero->X,
              .Y = Hero->Y,
              .X2 = narrow                   ? 1.6f
                    : skill.type == "breath" ? 1.9f
                                             : 2.2f,
              .Value = b.CastT});
}

// A stun breaks what can be interrupted; any other cast waits until it is over.
void BattleSim::TickBossCast(SimUnit& b, float dt) {
    int cast = b.CastSkill;
    if (b.Stunned()) {
        const BossSkillDef* skill = BossSkill(b, cast);
        if (!skill || !skill->interrupt) return;
        Text(b.X, b.Y + 2, "Phá chiêu!", 2);
        b.SkillCd[size_t(cast)] = 0.5f * skill->cd;
        b.CastSkill = -1;
        AddEvent({.Type = EvType::BossCastEnd, .A = b.Id});
        return;
    }
    b.CastT -= dt;
    if (b.CastT > 0) return;
    b.CastSkill = -1;
    AddEvent({.Type = EvType::BossCastEnd, .A = b.Id, .I = 1});
    if (cast == SimUnit::UltCast)
        UnleashUlt(b);
    else
        ExecBossSkill(b, cast);
}

void BattleSim::StartUlt(SimUnit& b) {
    ++b.UltCount;
    b.CastSkill = SimUnit::UltCast;
    b.UltShieldMax = b.UltShield = b.MaxHp * PositiveOr(B().bossUltShield, 0.1f);
    b.CastT = b.CastTotal = PositiveOr(B().bossUltCast, 6);
    AddEvent({.Type = EvType::BossCast, .A = b.Id, .Value = b.CastT, .S = UltName(b), .I = 2});
    Text(b.X, b.Y + 2.4f, "Tuyệt Kỹ!", 3);
    VfxOn("bossshield", b, 2.4f, b.Elem);
}

void BattleSim::UnleashUlt(SimUnit& b) {
    float left = b.UltShieldMax > 0 ? std::clamp(b.UltShield / b.UltShieldMax, 0.f, 1.f) : 1;
    b.UltShield = 0;
    Vfx("ultblast", Hero->X, Hero->Y, 3, b.Elem);
    Say(Hero->X, Hero->Y + 2.2f, UltName(b).empty() ? _texts.Translated("Tuyệt Kỹ") : UltName(b), 3);
    HitHero(&b, (0.4f + 0.6f * left) * Hero->MaxHp * PositiveOr(B().bossUltHit, 0.5f), false, HitKind::other);
}

void BattleSim::ExecBossSkill(SimUnit& b, int index) {
    const BossSkillDef* def = BossSkill(b, index);
    if (!def) return;
    const BossSkillDef& skill = *def;
    int count = std::max(skill.count, 1);
    auto hit = [&] { HitHero(&b, skill.v * b.Atk, false, HitKind::other); };

    if (skill.type == "heal") {
        float heal = skill.v * b.MaxHp;
        b.Hp = std::min(b.MaxHp, b.Hp + heal);
        AddEvent({.Type = EvType::Heal, .A = b.Id, .X = b.X, .Y = b.Y, .Value = heal});
        VfxOn("heal", b, 2);
    } else if (skill.type == "slam") {
        Vfx("slam", Hero->X, Hero->Y, 2, b.Elem);
        hit();
    } else if (skill.type == "drain") {
        Vfx("drain", Hero->X, Hero->Y, 1.5f);
        float before = Hero->Hp;
        hit();
        if (b.Alive) b.Hp = std::min(b.MaxHp, b.Hp + 2 * std::max(0.f, before - Hero->Hp) + 0.02f * b.MaxHp);
    } else if (skill.type == "charge") {
        VfxOn("dash", b, 1.5f);
        b.X = Hero->X + 1.4f;
        hit();
        if (_ccImmuneT <= 0) _heroStunT = 0.5f;
    } else if (skill.type == "breath") {
        BossBreath(b, skill, count);
    } else if (skill.type == "shield") {
        b.BossShield = skill.v * b.MaxHp;
        Text(b.X, b.Y + 2.2f, "Hộ Thể Kết Giới!", 3);
        VfxOn("bossshield", b, 2);
    } else if (skill.type == "summon") {
        BossSummon(b, skill, count);
    } else if (skill.type == "barrage") {
        BossBarrage(b, skill, count);
    }
}

void BattleSim::BossBreath(SimUnit& b, const BossSkillDef& skill, int count) {
    for (int i = 0; i < count; ++i) {
        Schedule(float(i) * 0.3f, [this, &b, &skill] {
            if (!b.Alive) return;
            Vfx("breath", (b.X + Hero->X) / 2, Hero->Y + 0.3f, 1.5f, b.Elem);
            HitHero(&b, skill.v * b.Atk, false, HitKind::other);
        });
    }
}

void BattleSim::BossBarrage(SimUnit& b, const BossSkillDef& skill, int count) {
    for (int i = 0; i < count; ++i) {
        Schedule(float(i) * 0.14f, [this, &b, &skill] {
            if (b.Alive) EnemyShoot(b, *Hero, skill.v * b.Atk, "fireball", 0);
        });
    }
}

void BattleSim::BossSummon(SimUnit& b, const BossSkillDef& skill, int count) {
    const std::vector<std::string>& pool = D.Region(Cfg.RegionId).enemies;
    if (skill.arg.empty() && pool.empty()) return;
    const std::string& id = skill.arg.empty() ? pool.front() : skill.arg;
    for (int i = 0; i < count; ++i) SpawnEnemy(id, false, b.X + 0.4f, InLane(float(i) * 0.5f - 0.5f), 0.7f);
    VfxOn("summon", b, 1.6f);
}

}  // namespace Veltrane::Battle
