#include <algorithm>

#include "battle/BattleSim.h"

// Timed conditions on enemies, and the breaking of a boss's cast.
namespace Veltrane::Battle {
namespace {
bool Resists(const SimUnit& t) {
    return t.IsBoss || t.Kind == UnitKind::Rival;
}
}  // namespace

void BattleSim::Stun(SimUnit& t, float dur) {
    if (t.Alive) t.StunT = std::max(t.StunT, Resists(t) ? 0.4f * dur : dur);
}

void BattleSim::Slow(SimUnit& t, float pct, float dur) {
    t.SlowPct = std::max(pct, t.SlowNow());
    t.SlowT = std::max(t.SlowT, dur);
}

void BattleSim::Freeze(SimUnit& t, float dur) {
    if (!t.Alive) return;
    if (Resists(t)) return Slow(t, 0.5f, 1.5f * dur);
    if (!t.Frozen()) VfxOn("freeze", t, t.Scale, Elem::thuy);
    t.FreezeT = std::max(t.FreezeT, dur);
}

void BattleSim::Root(SimUnit& t, float dur) {
    t.RootT = std::max(t.RootT, t.IsBoss ? dur * 0.5f : dur);
}

void BattleSim::AddArmorBreak(SimUnit& t, float pct, float dur) {
    t.ArmorBreakStacks = std::min(t.ArmorBreakStacks + 1, 5);
    t.ArmorBreakPct = std::max(t.ArmorBreakPct, pct);
    t.ArmorBreakT = dur;
}

void BattleSim::AddBurn(SimUnit& t, float dps, float dur) {
    AddDot(t.Burn, dps, dur, 5 + StWhole(Stat::burnStacks));
}

// At the limit the weakest stack is renewed.
void BattleSim::AddDot(std::vector<DotStack>& list, float dps, float dur, int max) {
    if (int(list.size()) < max) {
        list.reserve(8);
        list.push_back({dps, dur});
        return;
    }
    auto weakest = std::ranges::min_element(list, {}, &DotStack::Dps);
    if (weakest != list.end()) *weakest = {std::max(weakest->Dps, dps), dur};
}

void BattleSim::ApplyStatus(SimUnit& t, StatusKind status, float pow, float dur, int stacks) {
    if (!t.Alive || status == StatusKind::none) return;
    float atk = HeroAtkNow();
    for (int i = 0; i < std::max(stacks, 1); ++i) {
        switch (status) {
            case StatusKind::slow:
                Slow(t, pow > 0 ? pow : 0.3f, dur);
                break;
            case StatusKind::root:
                Root(t, dur);
                break;
            case StatusKind::stun:
                Stun(t, dur);
                break;
            case StatusKind::burn:
                AddBurn(t, atk * pow, dur);
                break;
            case StatusKind::bleed:
            case StatusKind::poison:
                AddDot(t.Poison, atk * pow, dur, 5);
                break;
            case StatusKind::freeze:
                Freeze(t, dur);
                break;
            case StatusKind::armorBreak:
                AddArmorBreak(t, pow, dur);
                break;
            case StatusKind::none:
                break;
        }
    }
}

void BattleSim::Interrupt(SimUnit& t) {
    if (!t.Alive || !t.IsBoss || t.CastSkill < 0) return;
    if (t.CastSkill == SimUnit::UltCast) {
        if (Time - t.UltChipAt < 1) return;
        t.UltChipAt = Time;
        t.UltShield -= 0.25f * t.UltShieldMax;
        Text(t.X, t.Y + 2, "Chấn khiên!", 2);
        if (t.UltShield <= 0) BreakUlt(t);
        return;
    }
    Text(t.X, t.Y + 2, "Phá chiêu!", 2);
    if (const BossSkillDef* skill = BossSkill(t, t.CastSkill)) t.SkillCd[size_t(t.CastSkill)] = 0.5f * skill->cd;
    t.CastSkill = -1;
    AddEvent({.Type = EvType::BossCastEnd, .A = t.Id});
}

void BattleSim::TickStatuses(float dt) {
    for (size_t i = 0; i < Enemies.size(); ++i) {
        SimUnit& e = *Enemies[i];
        if (!e.Alive) continue;
        for (float* timer : {&e.StunT, &e.FreezeT, &e.RootT, &e.SlowT, &e.MarkT}) {
            if (*timer > 0) *timer -= dt;
        }
        if (e.ArmorBreakT > 0) {
            e.ArmorBreakT -= dt;
            if (e.ArmorBreakT <= 0) e.ArmorBreakStacks = 0;
        }
        e.DotTick += dt;
        if (e.DotTick >= 0.5f) TickDots(e);
    }
    for (ActiveEffect& ae : Perks.Get(PerkTrigger::lowHp)) {
        if (ae.Cd > 0) ae.Cd -= dt;
    }
}

void BattleSim::TickDots(SimUnit& e) {
    float sum = TakeDots(e.Burn, e.DotTick) + TakeDots(e.Poison, e.DotTick);
    e.DotTick = 0;
    if (sum <= 0) return;
    float taken = sum * (1 + St(Stat::dotDmg)) * (1 - std::clamp(0.5f * e.Dr, 0.f, 1.f));
    ApplyRawDamage(e, taken, false, e.Burn.empty() ? Elem::moc : Elem::hoa, DamageKind::dot);
}

float BattleSim::TakeDots(std::vector<DotStack>& list, float time) {
    float sum = 0;
    for (int i = int(list.size()) - 1; i >= 0; --i) {
        DotStack& stack = list[size_t(i)];
        sum += stack.Dps * time;
        stack.Time -= time;
        if (stack.Time <= 0) list.erase(list.begin() + i);
    }
    return sum;
}

}  // namespace Veltrane::Battle
