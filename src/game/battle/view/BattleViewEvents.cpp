#include "battle/view/BattleView.h"
#include "battle/view/UnitView.h"
#include "core/Juice.h"
#include "core/Loc.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"

namespace Veltrane::Battle {

void BattleView::Handle(const BattleEvent& e) {
    switch (e.Type) {
        case EvType::Spawn:
            return SpawnUnit(e);
        case EvType::Death:
            return OnDeath(e);
        case EvType::Damage:
            return OnDamage(e);
        case EvType::Heal:
            return HealNumber(e);
        case EvType::Miss:
            SpawnText(Loc::T("Né!"), e.X, e.Y + 2.3f, Color::Rgb(0xBFE8FF), 0.9f, false, 0.75f, NumKind::Miss);
            return;
        case EvType::Attack:
            return OnAttack(e);
        case EvType::ProjSpawn:
            return SpawnProj(e);
        case EvType::ProjEnd:
            return EndProj(e);
        case EvType::Vfx:
            return PlayVfx(e);
        case EvType::Chain:
            Lightning({e.X, e.Y}, {e.X2, e.Y2}, Color::Rgb(0x9CC6FF));
            return Sfx("sfx_thunder", 0.4f, 1.3f);
        case EvType::WaveStart:
            if (OnWave) OnWave(e.I, ToInt(e.Value));
            return;
        case EvType::BossCast:
            return OnBossCast(e);
        case EvType::BossCastEnd:
            if (UnitView* v = ViewOf(e.A)) v->CastEnd(e.I == 1);
            if (e.A == _teleOwner) EndTelegraph();
            return;
        case EvType::Telegraph:
            StartTelegraph(e);
            Sfx("sfx_warning", 0.35f);
            if (UnitView* v = ViewOf(e.A)) v->Windup(e.X, e.Value);
            return;
        case EvType::LevelUp:
            _levelFxPending = true;
            return;
        case EvType::Text:
            return OnText(e);
        case EvType::Shield:
            return ShieldNumber(e);
        case EvType::PetSkill:
            return PetCallout(e);
        default:
            return;
    }
}

void BattleView::OnDeath(const BattleEvent& e) {
    if (e.A == _teleOwner) EndTelegraph();
    UnitView* v = ViewOf(e.A);
    if (v && e.S == "flee") {
        v->Flee();
        SpawnSmoke(e.X, e.Y, 2.4f);
        return Sfx("sfx_dash", 0.8f, 0.8f);
    }
    if (v) {
        v->Die();
        if (v->U->IsBoss) {
            Juice::SlowMo(0.28f, 1.1f);
            Shake(0.55f, 0.5f);
        } else if (v->U->Elite || v->U->Kind == UnitKind::Rival) {
            Juice::HitStop(0.07f, 0.14f);
        }
    }
    if (Sim->Hero && e.A == Sim->Hero->Id) return;
    Sfx("sfx_enemy_die", 0.6f);
    Sfx("sfx_body_fall", 0.28f, 1.2f);
    if (!v) return SoulRelease(e.X, e.Y, 1.4f, false);
    bool big = v->U->IsBoss || v->U->Elite;
    if (v->DissolvesToSoul())
        KillBurst(e.X, e.Y, v->HeadY(), big);
    else
        SoulRelease(e.X, e.Y, v->HeadY(), big);
}

void BattleView::OnDamage(const BattleEvent& e) {
    UnitView* v = ViewOf(e.A);
    bool hurt = v && v->U->Team == Team::Hero, dot = e.I == 1;
    if (v) {
        float other = hurt ? 0.3f : 1;
        v->Flash({1, other, other, 1}, e.Crit ? 0.14f : 0.09f);
        if (!dot) v->HitReact(e.Crit);
    }
    if (e.Value < 0.5f) return;
    DamageNumber(e, v, hurt);
    if (e.Crit)
        OnCrit(e, v, hurt);
    else if (!hurt && !dot)
        SfxVaried("sfx_hit", 0.35f);
}

void BattleView::OnCrit(const BattleEvent& e, UnitView* v, bool hurt) {
    bool big = v && (v->U->IsBoss || v->U->Kind == UnitKind::Rival);
    if (!hurt) {
        float head = v ? v->HeadY() : 1.6f;
        CritVfx(e.X, head * 0.55f + e.Y, e.Y, big ? 1.25f : 1);
        if (UnitView* hero = Sim->Hero ? ViewOf(Sim->Hero->Id) : nullptr) hero->Flash(Color::Rgb(0xFFE27A), 0.12f);
    }
    Shake(hurt ? 0.1f : 0.09f, 0.14f);
    Sfx("sfx_crit", 0.55f);
    if (hurt) return;
    Sfx("sfx_slash_2", 0.3f, 1.18f, 0.06f);
    Juice::HitStop(big ? 0.06f : 0.035f, 0.14f);
}

void BattleView::OnBossCast(const BattleEvent& e) {
    Sfx("sfx_boss_roar", 0.5f);
    UnitView* v = ViewOf(e.A);
    if (e.I != 2 || !v) return;
    Shake(0.2f, 0.5f);
    Sfx("sfx_ult_chant", 0.9f);
    if (PlayUltCutIn) PlayUltCutIn(*v->U, e.S);
}

// --- Attacks

// The next of four blows, or the first again after a pause.
void BattleView::NextBlow(int& step, double& at) const {
    step = _clock - at > RowPause ? 0 : (step + 1) % 4;
    at = _clock;
}

void BattleView::OnAttack(const BattleEvent& e) {
    UnitView* a = ViewOf(e.A);
    if (!a) return;
    const UnitView* b = ViewOf(e.B);
    float targetX = b ? b->U->X : e.X;
    switch (a->U->Kind) {
        case UnitKind::Hero:
            return OnHeroAttack(e, *a, targetX);
        case UnitKind::Pet:
            a->Attack(targetX, 0);
            return SfxVaried(a->U->Fly ? "sfx_wave" : "sfx_hit", 0.3f);
        case UnitKind::Rival:
        case UnitKind::Ally:
            if (a->HasMoves()) return OnFighterAttack(*a, targetX);
            [[fallthrough]];
        default:
            return a->MonsterStrike(targetX, e.I == 1);
    }
}

void BattleView::OnFighterAttack(UnitView& a, float targetX) {
    NextBlow(_rivalCombo, _rivalComboT);
    a.Attack(targetX, _rivalCombo);
    BlowSound(_rivalCombo, 0.4f, 0.95f, 1.1f);
}

void BattleView::BlowSound(int step, float vol, float slashPitch, float risePitch) {
    if (step == 3) return SfxVaried("sfx_spin", vol);
    if (step == 2) return SfxVaried("sfx_thrust", vol);
    Sfx("sfx_slash", vol, step == 1 ? risePitch : slashPitch);
}

void BattleView::OnHeroAttack(const BattleEvent& e, UnitView& a, float targetX) {
    _lockId = e.B;
    _lockT = 1.6f;
    if (e.I >= 100) {  // a move of its own: the row of blows stands still
        int move = std::min(e.I, 103) - 100;
        a.Attack(targetX, move);
        float pitch = Random::Range(0.78f, 0.84f);
        return BlowSound(move, move == 2 ? 0.65f : 0.7f, pitch, pitch + 0.08f);
    }
    NextBlow(_combo, _comboT);
    _chain = _clock - _chainT > RowPause ? 1 : _chain + 1;
    _chainT = _clock;
    if (OnChain) OnChain(_chain);
    a.Attack(targetX, _combo);
    float pitch = _combo == 1 ? Random::Range(1.08f, 1.16f) : Random::Range(0.92f, 1.04f);
    BlowSound(_combo, 0.5f, pitch, pitch);
}

// --- The mark under whom the hero strikes

void BattleView::StepLock(float dt) {
    if (!_lock) {
        Sprite mark = Art::UIIcon("status_mark");
        if (!mark) mark = ProcSprites::Circle(128, {1, 1, 1, 0}, {}, 8);
        _lock = NewSprite("target_lock", *_world, mark, SortBase);
    }
    _lockT -= dt;
    const UnitView* v = _lockT > 0 ? ViewOf(_lockId) : nullptr;
    bool shown = v && v->U->Alive && v->U->Team == Team::Enemy;
    _lock->node.SetActive(shown);
    if (!shown) return;
    const SimUnit& u = *v->U;
    float width = std::clamp(u.Radius * 3.4f, 1.1f, u.IsBoss ? 3.2f : 2.f);
    float s = width / std::max(_lock->Size().x, 0.01f) * (1 + 0.06f * float(std::sin(7 * _clock)));
    _lock->node.SetPosition({u.X, u.Y + 0.03f});
    _lock->node.scale = {s, s * 0.42f};
    _lock->color.a = float(0.55 + 0.2 * std::sin(5 * _clock)) * std::clamp(_lockT / 0.3f, 0.f, 1.f);
    _lock->order = SortFor(u.Y) - (u.IsBoss ? 25 : 5);  // behind the body
}

}  // namespace Veltrane::Battle
