#include <algorithm>
#include <cmath>

#include "battle/view/BattleView.h"
#include "battle/view/FxCurves.h"
#include "core/G.h"
#include "data/GameData.h"
#include "engine/base/Maths.h"
#include "engine/base/Motion.h"
#include "engine/base/Numbers.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"

namespace Veltrane::Battle {

static constexpr float Flat = 0.36f;  // a circle on the ground

// Where a sword of the formation is in one frame.
struct BattleView::TranPose {
    Vec2 at;
    float angle = -90, size = 1, alpha = 1;
    int order = 0;
    bool shown = false;
};

void BattleView::MakeTran() {
    Sprite ring = Art::Get("VFX/rune_circle"), seal = Art::Get("VFX/rune_flat");
    if (!ring) ring = ProcSprites::Circle(256, {1, 1, 1, 0.08f}, {}, 10);
    if (!seal) seal = ProcSprites::Glow(64, 1.4f);
    _tranRoot = _fxRoot->AddChild("KiemTran");
    _tranGlow = NewSprite("Glow", *_tranRoot, ProcSprites::Glow(128, 1.2f), 1790, true);
    _tranRing = NewSprite("Ring", *_tranRoot, ring, 1800, true);
    _tranRoot->SetActive(false);
    for (int i = 0; i < TranSwords; i++) {
        std::string number = std::to_string(i);
        _tranHalo.push_back(NewSprite("SwordLight" + number, *_fxRoot, FlySword(), SortBase, true));
        _tranSwords.push_back(NewSprite("Sword" + number, *_fxRoot, FlySword(), SortBase));
        _tranEyePivot.push_back(_fxRoot->AddChild("Eye" + number));
        _tranEye.push_back(NewSprite("Seal", *_tranEyePivot.back(), seal, 1810, true));
        for (SpriteRenderer* r : {_tranHalo.back(), _tranSwords.back(), _tranEye.back()}) r->node.SetActive(false);
    }
}

void BattleView::HideTran() {
    if (_tranRoot) _tranRoot->SetActive(false);
    for (size_t i = 0; i < _tranSwords.size(); i++) {
        _tranSwords[i]->node.SetActive(false);
        _tranHalo[i]->node.SetActive(false);
        _tranEye[i]->node.SetActive(false);
    }
}

int BattleView::TranMark(int j, int need) {
    return (int(RoundEven(8.0 * j / std::max(need, 1))) + 5) % TranSwords;
}

void BattleView::ClearTranPlaces() {
    _tranStand.fill(false);
    _tranFly.fill(-1);
    _tranLit = 0;
}

bool BattleView::TranBusy() const {
    for (size_t i = 0; i < TranSwords; i++) {
        if (_tranStand[i] || _tranFly[i] >= 0) return true;
    }
    return false;
}

void BattleView::StepTran(const SimUnit& hero, float dt, float live, int heroOrder) {
    bool open = Sim->TranT > 0 && hero.Alive;
    TurnTran(open, dt);
    if (!open && _tranClose < 0) ChargeTran(hero);
    if (_tranFade <= 0.001f && _tranClose < 0 && !TranBusy()) return HideTran();
    if (!_tranRoot) MakeTran();

    Vec2 target{hero.X + 0.6f, hero.Y + 0.02f};
    _tranC = _tranFresh ? target : _tranC + (target - _tranC) * Clamp01(6 * live);
    _tranFresh = false;
    bool moves = !open && (Sim->HeroMoving || Sim->Traveling());
    _tranLift = Approach(_tranLift, moves ? 1 : 0, 3 * live);
    if (open) _tranSpin += 25 * live;
    DrawTranRing();
    float base = open ? 0.5f * _tranSpin : _tranClose >= 0 ? 0.5f * _tranCloseSpin : 0;
    for (int i = 0; i < TranSwords; i++) StepTranSword(i, base, {hero.X + 0.15f, hero.Y + 1.55f}, heroOrder);
}

// Opens and closes with the simulation's formation.
void BattleView::TurnTran(bool open, float dt) {
    if (open && !_tranWas) {
        _tranSpin = 0;
        _tranClose = -1;
        float m = 0;
        for (size_t i = 0; i < TranSwords; i++) {
            if (_tranStand[i] || _tranFly[i] >= 0) continue;
            _tranFly[i] = float(_daoT) + 0.035f * m++;
            _tranDrop[i] = true;
        }
        _tranLit = 0;
    }
    if (!open && _tranWas) {
        _tranClose = float(_daoT);
        _tranCloseSpin = _tranSpin;
        Sfx("sfx_flysword", 0.3f, 1.25f);
    }
    _tranWas = open;
    _tranFade = Approach(_tranFade, open ? 1 : 0, (open ? 5 : 2.5f) * dt);
    if (_tranClose < 0 || float(_daoT) - _tranClose <= 0.69f) return;
    _tranClose = -1;
    ClearTranPlaces();
}

// Each charged eye calls a sword.
void BattleView::ChargeTran(const SimUnit& hero) {
    int need = std::clamp(Sim->TranNeed(), 1, TranSwords);
    int charged = Sim->DaoKiemTran >= 1 && hero.Alive ? std::min(Sim->TranEyes, need) : 0;
    if (charged < _tranLit) ClearTranPlaces();
    for (float m = 0; _tranLit < charged; _tranLit++, m++) {
        size_t place = size_t(TranMark(_tranLit, need));
        _tranFly[place] = float(_daoT) + 0.14f * m;
        _tranDrop[place] = _tranStand[place] = false;
    }
}

static float TranRadius() {
    return G::Data->B().dao.tranRadius;
}

void BattleView::DrawTranRing() {
    _tranRoot->SetActive(_tranFade > 0.001f);
    if (_tranFade <= 0.001f) return;
    Color c = TranColor();
    float radius = TranRadius(), open = Clamp01(_tranFade);
    _tranRoot->SetPosition(_tranC);
    _tranRoot->scale = {1, Flat};
    _tranRing->node.SetScale(2 * radius / std::max(_tranRing->Size().x, 0.01f) *
                             (0.85f + 0.15f * Tw::Apply(Ease::OutBack, open)));
    _tranRing->node.angle = _tranSpin;
    _tranRing->color = WithAlpha(c, _tranFade * (0.8f + 0.2f * float(std::sin(6 * _daoT))));
    _tranGlow->node.SetScale(2.3f * radius / std::max(_tranGlow->Size().x, 0.01f));
    _tranGlow->color = WithAlpha(c, 0.35f * _tranFade);
}

void BattleView::StepTranSword(int i, float base, Vec2 head, int heroOrder) {
    size_t n = size_t(i);
    float phase = float(i), reach = 0.92f * TranRadius();
    Vec2 way = Affine::Turn(base + 45 * phase).xAxis, ground = _tranC + Vec2{way.x * reach, way.y * reach * Flat};
    Vec2 rest = ground + Vec2{0, 0.44f + Clamp01(_tranFade) * (0.06f + 0.08f * float(std::sin(5 * _daoT + i))) +
                                     _tranLift * (0.55f + 0.06f * float(std::sin(4 * _daoT + i)))};
    TranPose pose{rest};
    pose.order = SortFor(ground.y);
    if (_tranClose >= 0) {
        if (_tranStand[n] || _tranFly[n] >= 0) TranReturn(pose, i, head, heroOrder);
    } else if (_tranFly[n] >= 0) {
        TranFlight(pose, i, ground, head, heroOrder);
    }
    if (_tranStand[n] && _tranClose < 0) {
        float s = float(_daoT) - _tranLand[n];
        pose.angle = -90 + 7 * std::sin(45 * s) * std::exp(-9 * s);
        pose.shown = true;
    }
    DrawTranSword(i, pose);
    DrawTranSeal(i, ground);
}

void BattleView::TranReturn(TranPose& p, int i, Vec2 head, int heroOrder) const {
    float k = Clamp01((float(_daoT) - _tranClose - 0.03f * float(i)) / TranBackDur);
    Vec2 way = head - p.at;
    p.at = p.at + way * (k * k) + Vec2{0, 0.5f * std::sin(Pi * k)};
    p.angle = Turned(-90, AngleOf(way), 3 * k);
    p.size = 1 - 0.3f * k;
    p.alpha = 1 - Clamp01((k - 0.6f) / 0.4f);
    if (k > 0.35f) p.order = heroOrder + 5;
    p.shown = p.alpha > 0.01f;
}

// Dropped from the sky when the formation opens, else thrown in an arc from above the hero's head.
void BattleView::TranFlight(TranPose& p, int i, Vec2 ground, Vec2 head, int heroOrder) {
    size_t n = size_t(i);
    bool drop = _tranDrop[n];
    float u = (float(_daoT) - _tranFly[n]) / (drop ? TranDropDur : TranPlantDur);
    if (u < 0) return;
    if (u >= 1) {
        _tranFly[n] = -1;
        _tranStand[n] = true;
        _tranLand[n] = float(_daoT);
        if (!drop) PlantFx(ground.x, ground.y, p.at.y - 0.5f, TranColor(), _tranLift < 0.3f);
        return;
    }
    p.shown = true;
    if (drop) {
        p.at.y += 3.2f * (1 - u * u);
        p.alpha = Clamp01(3 * u);
        return;
    }
    float w = std::pow(u, 1.15f);
    Vec2 way = p.at - head;
    p.at = head + way * Clamp01(w) + Vec2{0, 5.2f * w * (1 - w)};
    p.angle = Turned(AngleOf({way.x, way.y + 5.2f * (1 - 2 * w)}), -90, (w - 0.7f) / 0.3f);
    p.size = 0.75f + 0.25f * Clamp01(2 * w);
    if (w < 0.5f) p.order = heroOrder + 5;
}

void BattleView::DrawTranSword(int i, const TranPose& p) {
    SpriteRenderer &sword = *_tranSwords[size_t(i)], &light = *_tranHalo[size_t(i)];
    sword.node.SetActive(p.shown);
    light.node.SetActive(p.shown);
    if (!p.shown) return;
    Color c = TranColor();
    Vec2 own = sword.Size();
    float scale = 1.15f * p.size / std::max({own.x, own.y, 0.01f});
    for (SpriteRenderer* r : {&sword, &light}) {
        r->node.SetPosition(p.at);
        r->node.angle = p.angle;
    }
    sword.node.SetScale(scale);
    light.node.SetScale(1.14f * scale);
    sword.order = p.order;
    light.order = p.order - 1;
    sword.color = {0.82f + 0.18f * c.r, 0.82f + 0.18f * c.g, 0.82f + 0.18f * c.b, p.alpha};
    light.color = WithAlpha(c, p.alpha * (0.42f + 0.12f * float(std::sin(1.7 * i + 4 * _daoT)) + 0.2f * _tranFade));
}

void BattleView::DrawTranSeal(int i, Vec2 ground) {
    size_t n = size_t(i);
    SpriteRenderer& seal = *_tranEye[n];
    float seen = _tranStand[n] && _tranClose < 0
                     ? Clamp01(4 * (float(_daoT) - _tranLand[n])) * (1 - _tranFade) * (1 - _tranLift)
                     : 0;
    seal.node.SetActive(seen > 0.01f);
    if (seen <= 0.01f) return;
    Color c = TranColor();
    float q = 0.95f / std::max(seal.Size().x, 0.01f) * (1 + 0.05f * float(std::sin(3 * _daoT + i)));
    _tranEyePivot[n]->SetPosition(ground + Vec2{0, 0.02f});
    _tranEyePivot[n]->scale = {q, Flat * q};
    seal.node.angle = float(std::fmod(45 * i + 30 * _daoT, 360));
    seal.color = WithAlpha(c, seen * (0.62f + 0.15f * float(std::sin(4 * _daoT + i))));
}

// --- Moments

void BattleView::PlantFx(float x, float gy, float tipY, const Color& tc, bool grounded) {
    if (grounded) {
        Dust(x, gy, 0.42f);
        Shockwave(x, gy, tc, 1.5f, 0.35f);
    }
    NewFx(ProcSprites::Sparkle(), x, tipY + 0.1f, 0.7f, tc.Toward({}, 0.5f), 0.3f, true, SortFor(gy) + 2 - SortBase)
        .Step = [](Fx& f, float k) { FadeScale(f, k, 1.3f, 0.4f); };
    Sfx("sfx_thrust", 0.3f, 1.25f);
    Sfx("sfx_seal_good", 0.25f, 1.1f);
}

void BattleView::TranOpenFx(float x, float y, Elem el) {
    Color c = PathColor(el);
    Shockwave(x + 0.6f, y, c, 7, 0.7f);
    Burst(x, y + 1, 2.6f, c);
    Shake(0.25f, 0.3f);
    Sfx("sfx_gong", 0.6f, 1.2f);
    Sfx("sfx_shield", 0.5f);
}

}  // namespace Veltrane::Battle
