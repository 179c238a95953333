#include "battle/view/BattleView.h"
#include "battle/view/FxCurves.h"
#include "battle/view/UnitView.h"
#include "core/Front.h"
#include "engine/base/Maths.h"
#include "ui/Tw.h"

namespace Veltrane::Battle {

void UnitView::StepDeath(float dt) {
    _deathT += dt;
    for (SpriteRenderer* light : {_glow, _ring, _halo[0], _halo[1]}) {
        if (light) light->node.SetActive(false);
    }
    for (SpriteRenderer* mote : _motes) mote->node.SetActive(false);
    bool stands = U->Kind == UnitKind::Hero || U->Kind == UnitKind::Gate || U->Kind == UnitKind::Turret;
    bool over = _flee ? RunAway() : stands ? Collapse() : Dissolve();
    if (over && U->Kind != UnitKind::Hero) _view.RemoveUnit(*this);
}

bool UnitView::RunAway() {
    float e = Clamp01(_deathT / 0.6f);
    _body->node.SetPosition({-3 * _dirX * e * e, 0.35f * std::sin(Pi * e)});
    _body->node.angle = 0;
    SetFlash(0.25f * e, {0.2f, 0.15f, 0.3f, 1});
    _body->color.a = 1 - e * e;
    _shadow->color = {1, 1, 1, 0.85f * (1 - e)};
    return e >= 1;
}

// Recoils, then rises thin and fades.
bool UnitView::Collapse() {
    float e = Clamp01(_deathT / 0.55f), f = Clamp01(e / 0.2f), d = Clamp01((e - 0.2f) / 0.8f), back = f * (1 - d);
    _body->node.SetPosition({-0.28f * _dirX * Out(f), 0.45f * d * d});
    _body->node.angle = 8 * back * _dirX;
    _body->node.scale = {(1 + 0.16f * back - 0.45f * d) * _deathScale.x,
                         (1 - 0.14f * back + 0.25f * d) * _deathScale.y};
    SetFlash(0.6f - 0.15f * d, {});
    _body->color.a = 1 - d * d;
    _shadow->color = {1, 1, 1, 0.85f * (1 - e)};
    return e >= 1;
}

// Topples over, lies for a moment, and gives up its soul.
bool UnitView::Dissolve() {
    bool boss = U->IsBoss;
    float e = Clamp01(_deathT / (boss ? 1.35f : 0.85f));
    float struck = Clamp01(e / 0.1f), topple = Clamp01((e - 0.04f) / 0.36f), landing = Clamp01((e - 0.4f) / 0.16f),
          gone = Clamp01((e - 0.56f) / 0.44f);
    float bounce = std::sin(Pi * landing), squash = struck * (1 - topple);
    float up = (boss ? 0.08f : 0.2f) * std::sin(Pi * topple) + 0.05f * bounce;
    if (_fly) up += _flyH * (1 - Tw::Apply(Ease::InQuad, Clamp01(_deathT / 0.32f)));
    float x = -_dirX * (boss ? 0.25f : 0.4f) * Out(e / 0.4f);
    float tilt = (boss ? 62 : 78) * Tw::Apply(Ease::InQuad, topple) - 10 * bounce;
    float lean = std::sin(tilt * Pi / 180);
    up += std::max(0.f, _width / 2 - 0.3f * _height) * lean;  // a long body lies down on the ground, not through it

    _body->node.SetPosition({x, 0.12f * gone + up});
    _body->node.angle = tilt * _dirX;
    _body->node.scale = {(1 + 0.14f * squash) * _deathScale.x,
                         (1 - 0.15f * gone) * (1 - 0.12f * squash) * _deathScale.y};
    _shadow->node.SetPosition({x - 0.4f * lean * _dirX * _height, 0.02f});
    _shadow->node.scale = {(1 + 0.7f * lean) * _shadowScale.x, _shadowScale.y};
    _shadow->color = {1, 1, 1, 0.85f * (1 - gone)};

    if (gone > 0 && !_souled) FreeSoul(x - lean * _dirX * _height * 0.4f);
    float hit = 1 - Clamp01(_deathT / 0.14f);
    if (gone > 0)
        SetFlash(0.4f * gone, _soulCol);
    else
        SetFlash(hit * hit * (boss ? 0.35f : 0.5f), {});
    _body->color.a = 1 - gone * gone;
    if (landing > 0 && !_landed) Land(x);
    return e >= 1;
}

// From the chest of the fallen body.
void UnitView::FreeSoul(float x) {
    bool big = U->IsBoss || U->Elite;
    _souled = true;
    _soulCol = _view.SoulColor(big);
    Vec2 at = Go.Position();
    _view.SoulWisps(at.x + x, at.y + (U->IsBoss ? 0.3f * _height : 0.35f), big);
}

void UnitView::Land(float x) {
    _landed = true;
    Vec2 at = Go.Position();
    _view.Dust(at.x + x, at.y, U->IsBoss ? 1.4f : 0.8f);
    Front::Sfx("sfx_body_fall", U->IsBoss ? 0.9f : 0.45f, U->IsBoss ? 0.8f : 1);
    if (U->IsBoss) _view.Shake(0.3f, 0.25f);
}

}  // namespace Veltrane::Battle
