#include "battle/view/DangerDecal.h"

#include "engine/base/Clock.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"

namespace Veltrane::Battle {

DangerDecal::DangerDecal(Node& parent, std::string_view name) : _root(parent.AddChild(std::string(name))) {
    Sprite circle = Art::Get("VFX/warn_circle"), rune = Art::Get("VFX/rune_flat");
    _painted = bool(circle);
    _rune = bool(rune);
    _pivot = _root->AddChild("fill_pivot");
    _fill = _pivot->AddChild("fill")->Add<SpriteRenderer>(_rune ? rune : ProcSprites::Circle(128, {}, {}, 1));
    _fill->additive = _rune ? 1 : 0;
    _ring =
        _root->AddChild("ring")->Add<SpriteRenderer>(_painted ? circle : ProcSprites::Circle(128, {1, 1, 1, 0}, {}, 7));
    _root->SetActive(false);
}

void DangerDecal::Show(Vec2 at, float width, float p, float alpha, int order, float dt) {
    p = std::clamp(p, 0.f, 1.f);
    _root->SetActive(true);
    _root->SetPosition(at);
    _spin += (30 + 60 * p) * dt;
    ShowRing(width, p, 0.5f + 0.5f * float(std::sin(Clock::time * double(8 + 10 * p))), alpha);
    ShowFill(width, p, alpha);
    _fill->order = order;
    _ring->order = order + 1;
}

// The painted ring is drawn as it lies on the ground, with room for its light around it.
void DangerDecal::ShowRing(float width, float p, float pulse, float alpha) {
    Vec2 own = _ring->Size();
    float s = width / std::max(own.x, 0.01f);
    if (_painted) {
        s /= 0.91f;
        _ring->node.SetScale(s);
        _ring->node.SetPosition({0, 0.105f * own.y * s});
        _ring->color = {1, 1, 1, (0.62f + 0.25f * p + 0.13f * pulse) * alpha};
    } else {
        _ring->node.scale = {s, Ground * s};
        _ring->color = {1, 0.25f, 0.2f, (0.55f + 0.3f * p + 0.15f * pulse) * alpha};
    }
}

void DangerDecal::ShowFill(float width, float p, float alpha) {
    float s = 0.9f * width * (0.16f + 0.84f * p) / std::max(_fill->Size().x, 0.01f);
    _pivot->scale = {s, Ground * s};
    _fill->node.angle = _spin;
    _fill->color =
        _rune ? Color{1, 0.22f, 0.16f, (0.3f + 0.5f * p) * alpha} : Color{1, 0.18f, 0.12f, (0.18f + 0.22f * p) * alpha};
}

void DangerDecal::Hide() {
    if (Active()) _root->SetActive(false);
}

}  // namespace Veltrane::Battle
