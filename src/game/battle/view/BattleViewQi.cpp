#include <algorithm>
#include <cmath>

#include "battle/view/BattleView.h"
#include "battle/view/FxCurves.h"
#include "battle/view/UnitView.h"
#include "engine/base/Clock.h"
#include "engine/base/Maths.h"
#include "engine/base/Motion.h"
#include "ui/ProcSprites.h"

namespace Veltrane::Battle {

static float Longest(const SpriteRenderer& r) {
    Vec2 own = r.Size();
    return std::max({own.x, own.y, 0.01f});
}

static Vec2 Heading(float degrees) {
    return Affine::Turn(degrees).xAxis;
}

// --- The fan over the hero

void BattleView::StepQi(const SimUnit& hero, float live, int heroOrder) {
    int n = hero.Alive ? std::clamp(Sim->KiemKhi, 0, QiShown) : 0;
    if (n == 0 && _qi.empty()) return;
    while (int(_qi.size()) < n) {
        _qiGlow.push_back(NewSprite("QiGlow", *_fxRoot, ProcSprites::Glow(64, 1.6f), heroOrder, true));
        _qi.push_back(NewSprite("Qi", *_fxRoot, FlySword(), heroOrder));
        _qiGlow.back()->node.SetActive(false);
        _qi.back()->node.SetActive(false);
    }
    if (_qiFresh) {
        _qiAt = {hero.X, hero.Y};
        _qiAtVel = {};
        _qiFresh = false;
    } else {
        _qiAt = SmoothDamp(_qiAt, Vec2{hero.X, hero.Y}, _qiAtVel, 0.1f, 60, std::max(live, 0.0001f));
    }
    bool sparkles = n - _qiHad >= 1 && n - _qiHad <= 3;
    for (int i = 0; i < int(_qi.size()); i++) {
        if (!StepQiSword(i, n, live, heroOrder) || !sparkles || i >= n || i < _qiHad || LiveFx() > 99) continue;
        Vec2 at = _qiPos[size_t(i)].at;
        NewFx(ProcSprites::Sparkle(), at.x, at.y, 0.55f, _qiEc.Toward({}, 0.5f), 0.35f, true,
              _qi[size_t(i)]->order + 1 - SortBase)
            .Step = [](Fx& f, float k) { FadeScale(f, k, 1.2f, 0.3f); };
    }
    _qiHad = n;
}

// Whether it is seen.
bool BattleView::StepQiSword(int i, int n, float live, int heroOrder) {
    size_t at = size_t(i);
    float& v = _qiVis[at];
    if (i < n && _qiOut[at]) {
        v = 0;
    } else {
        float target = i < n && _daoT >= double(_qiBack[at]) ? 1 : 0;
        v = Approach(v, target, (target > v ? 4 : 6) * live);
    }
    SpriteRenderer &sword = *_qi[at], &halo = *_qiGlow[at];
    bool shown = v > 0.001f;
    sword.node.SetActive(shown);
    halo.node.SetActive(shown);
    if (!shown) return false;

    Color glow, blade;
    QiColors(glow, blade);
    BattleSim::QiPoint s = BattleSim::QiSlot(i, std::max(n, i + 1));
    int row = BattleSim::QiRow(i);
    float phase = float(i), push = 0.045f * float(std::sin(2.3 * _daoT + 0.9 * phase)) + 0.4f * (1 - v);
    Vec2 p = _qiAt + Vec2{s.X, s.Y} + Heading(s.Angle) * push;
    float turned = -90 + 0.45f * (s.Angle - 90) + 2.5f * float(std::sin(1.7 * _daoT + 1.3 * phase));
    sword.node.SetPosition(p);
    sword.node.angle = turned;
    sword.node.SetScale(QiSize(row) * (0.55f + 0.45f * Clamp01(v)) / Longest(sword));
    sword.order = heroOrder + 12 - 2 * row;
    sword.color = WithAlpha(blade, v * (row == 0 ? 1 : 0.9f));
    halo.node.SetPosition(p);
    halo.node.SetScale(0.6f / std::max(halo.Size().x, 0.01f));
    halo.order = sword.order - 1;
    halo.color = WithAlpha(glow, v * (row == 0 ? 0.32f : 0.22f));
    _qiPos[at] = {p, turned};
    return true;
}

// --- Dives

// The sword of the fan that hangs where the shot begins.
int BattleView::QiSlotAt(Vec2 start, int n) const {
    int slot = -1;
    float nearest = 0.16f;
    for (int i = 0; i < std::min(n, int(_qi.size())); i++) {
        if (_qiOut[size_t(i)]) continue;
        BattleSim::QiPoint s = BattleSim::QiSlot(i, n);
        Vec2 off = Vec2{Sim->Hero->X + s.X, Sim->Hero->Y + s.Y} - start;
        float far = off.x * off.x + off.y * off.y;
        if (far >= nearest) continue;
        nearest = far;
        slot = i;
    }
    return slot;
}

void BattleView::BeginQiDive(const BattleEvent& e, ProjView& pv) {
    int n = std::min(Sim->KiemKhi, QiShown), slot = QiSlotAt({e.X, e.Y}, n);
    if (_diveBatch != Sim->Time) {
        _diveBatch = Sim->Time;
        _diveOrder = 0;
    }
    pv.Slot = slot;
    pv.Dive = true;
    pv.Stab = false;
    pv.Order = _diveOrder++;
    pv.Born = Sim->Time;
    pv.Tau = -1;
    pv.W = 0;
    pv.Target = 0;
    pv.Size = QiSize(slot < 0 ? 0 : BattleSim::QiRow(slot));
    pv.From = {e.X, e.Y};
    pv.Rot0 = -90;
    float away = 90;
    if (slot >= 0) {
        if (_qiVis[size_t(slot)] > 0.05f) {
            pv.From = _qiPos[size_t(slot)].at;
            pv.Rot0 = _qiPos[size_t(slot)].angle;
        }
        _qiOut[size_t(slot)] = true;
        away = BattleSim::QiSlot(slot, n).Angle;
    }
    pv.Rot = pv.Rot0;
    pv.Apex = pv.From + Heading(away) * 0.3f + Vec2{-0.12f, 0.08f};
    pv.Aim = pv.From;

    Color glow;
    QiColors(glow, pv.Sr->color);
    pv.Tr().SetPosition(pv.From);
    pv.Tr().angle = pv.Rot0;
    pv.Tr().SetScale(pv.Size / Longest(*pv.Sr));
    if (!pv.Trail) pv.Trail = NewSprite("trail", pv.Tr(), ProcSprites::Streak(), 2899, true);
    pv.Trail->SetEnabled(false);
}

// Lifts off and turns, then stabs along the way of its shot.
void BattleView::StepQiDive(const SimProjectile& p, ProjView& pv, float py) {
    float dt = float(Clock::delta);
    const UnitView* target = p.HomingTarget ? ViewOf(p.HomingTarget) : nullptr;
    bool homing = target && target->U && target->U->Alive;
    Vec2 own{p.X, py}, speed{p.Vx, p.Vy};
    pv.Aim = homing ? Vec2{target->U->X, target->U->Y + 0.5f + target->FlyHeight()} : own + speed * 0.25f;
    if (pv.Tau < 0)
        pv.Tau = std::min(0.1f + 0.03f * float(pv.Order), 0.4f * (pv.Aim - pv.From).Length() / std::max(p.Speed, 1.f));

    Vec2 before = pv.Tr().Position(), at;
    float grown = 1.15f, t = Sim->Time - pv.Born;
    if (!pv.Stab && t < pv.Tau) {
        float e = Out(t / std::max(pv.Tau, 0.001f));
        at = pv.From + (pv.Apex - pv.From) * e;
        pv.Rot = Turned(pv.Rot0, AngleOf(pv.Aim - at), e);
        grown = 1 + 0.15f * e;
    } else {
        if (!pv.Stab) StabGlint(before);
        if (!pv.Stab || p.HomingTarget != pv.Target) {
            pv.Target = p.HomingTarget;
            pv.Stab = true;
            pv.Off = before - own;
            pv.W = 0;
            pv.D0 = std::max(0.3f, (pv.Aim - own).Length());
        }
        if (homing)
            pv.W = std::max(pv.W, std::min(1.f, 1 - ((pv.Aim - own).Length() - 1) / std::max(pv.D0 - 1, 0.3f)));
        else
            pv.W = std::min(1.f, pv.W + 4 * dt);
        float near = Clamp01(pv.W / 0.85f);
        at = own + pv.Off * (1 - near * near);
        Vec2 way = own + speed * 0.06f - at;
        if (way.x * way.x + way.y * way.y > 0.000001f) pv.Rot = Turned(pv.Rot, AngleOf(way), 1 - std::exp(-30 * dt));
    }
    float scale = grown * pv.Size / Longest(*pv.Sr);
    pv.Tr().SetPosition(at);
    pv.Tr().angle = pv.Rot;
    pv.Tr().SetScale(scale);
    pv.Sr->order = 2900;
    DrawTrail(pv, pv.Stab && dt > 0 ? std::min(1.3f, 0.045f * (at - before).Length() / dt) : 0, scale);
}

void BattleView::DrawTrail(ProjView& pv, float length, float scale) {
    if (!pv.Trail) return;
    pv.Trail->SetEnabled(length > 0.25f);
    if (length <= 0.25f) return;
    Vec2 own = pv.Trail->Size();
    pv.Trail->node.SetPosition({-(0.5f * length + 0.05f) / scale, 0});
    pv.Trail->node.scale = {length / (own.x * scale), 0.11f / (own.y * scale)};
    pv.Trail->order = pv.Sr->order - 1;
    Color glow, blade;
    QiColors(glow, blade);
    pv.Trail->color = WithAlpha(glow, 0.6f);
}

void BattleView::StabGlint(Vec2 at) {
    if (LiveFx() > 100) return;
    NewFx(ProcSprites::Sparkle(), at.x, at.y, 0.5f, {}, 0.18f, true, 910).Step = [](Fx& f, float k) {
        FadeScale(f, k, 1.3f, 0.2f);
    };
}

void BattleView::EndQiDive(ProjView& pv) {
    pv.Dive = false;
    if (pv.Trail) pv.Trail->SetEnabled(false);
    if (pv.Slot >= 0 && pv.Slot < QiShown) {
        _qiOut[size_t(pv.Slot)] = false;
        _qiBack[size_t(pv.Slot)] = float(_daoT + 0.15);
    }
    if (LiveFx() > 110) return;
    Vec2 at = pv.Tr().Position(), dir = Heading(pv.Rot), tip = at + dir * (0.45f * pv.Size);
    Vec2 off = tip - pv.Aim;
    bool hit = pv.Stab && off.x * off.x + off.y * off.y < 2.56f;
    Color glow, blade;
    QiColors(glow, blade);
    Fx& ghost = NewFx(pv.Sr->sprite, at.x, at.y, 1.15f * pv.Size, WithAlpha(blade, 1), hit ? 0.2f : 0.16f, false, 900);
    ghost.Tr().angle = pv.Tr().angle;
    ghost.Step = [at, push = dir * (hit ? 0.12f : 0.35f)](Fx& f, float k) {
        f.MoveTo(at + push * Out(k));
        f.Fade(1 - k * k);
    };
    if (!hit) return;
    HitSpark(tip.x, tip.y, 0.85f, glow);
    ImpactLine(tip.x, tip.y, dir, 0.05f, 0.55f, glow.Toward({}, 0.4f));
}

}  // namespace Veltrane::Battle
