#include "ui/UIAscendFx.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/Maths.h"
#include "engine/base/Random.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"
#include "ui/Tw.h"
#include "ui/UIFx.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

RectNode* UIAscendFx::Build(RectOf parent, const Color& color, float size, float life, bool flash) {
    RectNode* root = UIKit::New("Ascend", parent);
    root->SetSize({size, size});
    root->Add<UIAscendFx>(color, size, life, flash);
    root->MoveFirst();
    return root;
}

UIAscendFx::UIAscendFx(const Color& color, float size, float life, bool flash)
    : _col{color.r, color.g, color.b, 1},
      _light(_col.Toward({1, 1, 1, 1}, 0.6f)),
      _size(size),
      _life(life),
      _strength(color.a <= 0 ? 1 : std::min(color.a, 1.f)),
      _flashOn(flash) {
    const Color white, clear{1, 1, 1, 0};
    _group = rect.Add<CanvasGroup>();
    _group->takesTaps = false;
    _core = Layer("Core", ProcSprites::Glow(128, 1.6f), _light, 0.5f);
    _raysA = Layer("RaysA", UIFx::Rays(), _col, 1);
    _raysB = Layer("RaysB", UIFx::Rays(), _light, 0.74f);
    if (Sprite seal = Art::Get("VFX/fx_seal_front")) {
        _seal = Layer("Seal", seal, _light, 0.62f);
        _seal2 = Layer("Seal2", seal, _col, 0.36f);
    }
    _ring1 = Layer("Ring1", ProcSprites::Circle(256, clear, white, 6), white, 0.2f);
    _ring2 = Layer("Ring2", ProcSprites::Circle(256, clear, white, 4), white, 0.2f);
    _motesRoot = UIKit::Stretch(UIKit::New("Motes", &rect));
    _flash = Layer("Flash", ProcSprites::Glow(128, 1.2f), white, 0.4f);
}

Image* UIAscendFx::Layer(const char* name, const Sprite& sprite, const Color& color, float scale) {
    Image* layer = UIKit::Image(&rect, sprite, color.Faded(0), false, name);
    return UIKit::At(layer, 0.5f, 0.5f, 0, 0, _size * scale, _size * scale);
}

void UIAscendFx::Update(float dt) {
    bool still = UIFx::ReduceMotion();
    _t += dt;
    if (_flashOn) ShowFlash();
    ShowRing(*_ring1, _light, _t, 0.75f);
    ShowRing(*_ring2, _col, _t - 0.14f, 0.85f);
    TurnRays(still);
    if (_seal) TurnSeals(still);
    const float spawning = std::min(dt, 0.25f);  // after a stall they would come all at once
    for (_spawn += still ? 0 : 14 * spawning; _spawn >= 1; _spawn--) Spawn();
    MoveMotes(dt);
    if (_life > 0) FadeAway();
}

void UIAscendFx::ShowFlash() {
    float left = 1 - Clamp01(_t / 0.45f);
    _flash->rect.SetScale(0.5f + 2.7f * (1 - left * left));
    _flash->color.a = 0.95f * left;
}

void UIAscendFx::ShowRing(Image& ring, const Color& color, float t, float seconds) {
    float left = 1 - t / seconds;
    ring.color = color.Faded(t >= 0 && left >= 0 ? 0.9f * left * _strength : 0);
    float edge = _size * (0.12f + 1.03f * Clamp01(1 - left * left * left));
    ring.rect.SetSize({edge, edge});
}

void UIAscendFx::TurnRays(bool still) {
    float grown = _t < 0.55f ? Tw::Apply(Ease::OutBack, _t / 0.55f) : 1 + 0.03f * std::sin(2.2f * _t);
    float there = Clamp01(4 * _t);
    _raysA->rect.SetScale(std::max(grown, 0.01f));
    _raysB->rect.SetScale(std::max(grown * (1 + 0.04f * std::sin(1.7f * _t + 1)), 0.01f));
    _raysA->rect.angle = (still ? 2 : 7) * _t;
    _raysB->rect.angle = 7 - (still ? 3 : 11) * _t;
    _raysA->color.a = _strength * 0.85f * there;
    _raysB->color.a = _strength * 0.5f * there * (0.85f + 0.15f * std::sin(3.1f * _t));
    _core->color.a = _strength * 0.7f * there * (0.9f + 0.1f * std::sin(4 * _t));
}

void UIAscendFx::TurnSeals(bool still) {
    float there = Clamp01(2 * (_t - 0.05f));
    float grown = std::max(there < 1 ? Tw::Apply(Ease::OutBack, there) : 1, 0.01f);
    _seal->rect.SetScale(grown);
    _seal2->rect.SetScale(grown);
    _seal->rect.angle = (still ? 3 : 10) * _t;
    _seal2->rect.angle = -(still ? 4 : 16) * _t;
    _seal->color.a = _strength * 0.75f * there;
    _seal2->color.a = _strength * 0.5f * there;
}

void UIAscendFx::Spawn() {
    float angle = Random::Range(0.f, 2 * std::numbers::pi_v<float>), reach = Random::Range(0.05f, 0.34f) * _size;
    float edge = Random::Range(8.f, 20.f) * std::clamp(_size / 1000, 0.6f, 1.4f);
    float shade = Random::Value();
    float drift = Random::Range(-10.f, 10.f), rise = Random::Range(60.f, 150.f);
    float life = Random::Range(1.3f, 2.4f), phase = Random::Range(0.f, 6.f);

    Image* img = UIKit::Image(_motesRoot, ProcSprites::Glow(32, 1.8f), {0, 0, 0, 0}, false, "Mote");
    UIKit::At(img, 0.5f, 0.5f, std::cos(angle) * reach, std::sin(angle) * reach * 0.8f - 0.08f * _size, edge, edge);
    _motes.push_back({img, {drift, rise}, life, 0, phase, shade < 0.45f ? _light : shade < 0.75f ? Color() : _col});
}

void UIAscendFx::MoveMotes(float dt) {
    for (Mote& mote : _motes) {
        mote.age += dt;
        if (!mote.img) continue;
        if (mote.age >= mote.life) {
            mote.img->rect.Destroy();
            continue;
        }
        float sway = 18 * std::sin(3 * mote.age + mote.phase), age = mote.age / mote.life;
        mote.img->rect.SetPosition(mote.img->rect.Position() + (mote.v + Vec2{sway, 0}) * dt);
        mote.img->color = mote.color.Faded(_strength * (age < 0.2f ? age / 0.2f : 1 - (age - 0.2f) / 0.8f));
    }
    std::erase_if(_motes, [](const Mote& mote) { return !mote.img || mote.age >= mote.life; });
}

void UIAscendFx::FadeAway() {
    float left = _life - _t;
    if (left < 0.45f) _group->alpha = Clamp01(left / 0.45f);
    if (left <= 0) rect.Destroy();
}

}  // namespace Veltrane::UI
