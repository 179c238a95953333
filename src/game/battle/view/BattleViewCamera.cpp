#include "battle/view/BattleView.h"
#include "core/G.h"
#include "core/Haptics.h"
#include "core/Juice.h"
#include "engine/base/Motion.h"
#include "engine/base/Random.h"
#include "save/PlayerSave.h"
#include "ui/Tw.h"
#include "ui/UIFx.h"

namespace Veltrane::Battle {

float BattleView::CameraAspect() const {
    Rect shown = Cam->Shown();
    return shown.width / shown.height;
}

// The camera is fitted anew when the screen changes its shape: what was learned before no longer holds.
void BattleView::ForgetOldFit() {
    if (std::abs(CameraAspect() - _aspect) < 1e-4f) return;
    _aspect = CameraAspect();
    _camInit = false;
    if (_baseSize <= 0) return;
    Tw::Kill(Cam);
    _baseSize = -1;
    _zoomHold = false;
    _zoomOff = {};
}

// Keeps the hero a quarter of the view behind the middle, with some play.
float BattleView::FollowTarget() const {
    if (Sim->Gate || UIFx::ReduceMotion()) return 0;
    float width = 2 * (_baseSize > 0 ? _baseSize : Cam->halfHeight) * CameraAspect();
    float wanted = Sim->Hero->X + 0.25f * width, play = 0.09f * width, target = wanted;
    if (_camInit && !Sim->Traveling()) target = std::clamp(_camTarget, wanted - play, wanted + play);
    return std::clamp(target, -1.5f, 6.f);
}

void BattleView::StepCamera(float dt) {
    if (!Cam || !Sim || !Sim->Hero) return;
    ForgetOldFit();
    _camTarget = FollowTarget();
    if (!_camInit) {
        _camX = _camTarget;
        _camVel = 0;
        _camInit = true;
    } else if (!_zoomHold) {
        _camX = SmoothDamp(_camX, _camTarget, _camVel, 0.6f, 6, std::max(dt, 0.0001f));
    }
    Cam->node.SetPosition({_camX + _zoomOff.x, _zoomOff.y});
}

void BattleView::PlaceRoots(float dt) {
    Vec2 off;
    if (_shakeT > 0) {
        _shakeT -= dt;
        off = Random::InDisc() * (_shake * std::clamp(4 * _shakeT, 0.f, 1.f));
    }
    _world->SetPosition({off.x, _laneY + off.y});
    _bgRoot->SetPosition({0.5f * off.x + 0.5f * _camX, 0.5f * off.y});
}

void BattleView::ClearCamera() {
    _camX = _camVel = 0;
    _zoomHold = false;
    _zoomOff = {};
    if (!Cam) return;
    ForgetOldFit();
    if (_baseSize > 0) Cam->halfHeight = _baseSize;
    Tw::Kill(Cam);
    Cam->node.SetPosition({});
}

// A weaker or shorter shake never cuts a running one.
void BattleView::Shake(float amount, float dur) {
    if (G::HasSave() && G::S().settings.lowFx) amount *= 0.4f;
    if (amount >= 0.3f) Haptics::Play(amount >= 0.6f ? Haptics::Kind::Heavy : Haptics::Kind::Medium);
    if (amount >= 0.45f) Juice::HitStop(0.05f, 0.14f);
    _shake = std::max(amount, _shakeT > 0 ? _shake : 0);
    _shakeT = std::max(dur, _shakeT);
}

// --- Zoom. It runs in real time, so that a freeze does not stretch it.

void BattleView::MoveZoom(float toSize, Vec2 toOff, float dur, Ease ease, std::function<void()> done) {
    float fromSize = Cam->halfHeight;
    auto step = [view = Ref(this), fromSize, toSize, from = _zoomOff, toOff](float t) {
        if (!view || !view->Cam) return;
        t = std::clamp(t, 0.f, 1.f);
        view->Cam->halfHeight = fromSize + (toSize - fromSize) * t;
        view->_zoomOff = from + (toOff - from) * t;
    };
    Tw::Run(Cam, dur, step, ease, 0, std::move(done));
}

void BattleView::ZoomTo(float factor, float focusX, float dur, float lean) {
    if (!Cam) return;
    ForgetOldFit();
    if (_baseSize < 0) _baseSize = Cam->halfHeight;
    _zoomHold = true;
    MoveZoom(_baseSize * factor, {(focusX - _camX) * lean, (1 - factor) * _laneY}, dur, Ease::OutCubic);
}

void BattleView::ZoomReset(float dur) {
    if (!Cam || _baseSize < 0) return;
    MoveZoom(_baseSize, {}, dur, Ease::InOutQuad, [view = Ref(this)] {
        if (view) view->_zoomHold = false;
    });
}

void BattleView::CamPunch(float factor, float focusX, float inDur, float hold, float outDur, float lean) {
    if (!Cam || _punching || UIFx::ReduceMotion()) return;
    _punching = true;
    ZoomTo(factor, focusX - _footing.Passed, inDur, lean);
    Tw::After(this, inDur + hold, [this, outDur] {
        ZoomReset(outDur);
        Tw::After(this, outDur, [this] { _punching = false; });
    });
}

}  // namespace Veltrane::Battle
