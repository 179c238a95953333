#include "ui/UIAmbient.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/base/Random.h"
#include "ui/UIFx.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

using Random::Range;

void UIAmbient::Setup(std::vector<Sprite> sprites, int count) {
    _sprites = std::move(sprites);
    _motes.resize(std::max(count, 0));
    for (size_t i = 0; i < _motes.size(); i++) {
        _motes[i].img = UIKit::Image(&rect, {}, {}, false, "Mote" + std::to_string(i));
        _motes[i].img->aspect = Aspect::Kept;
        Respawn(_motes[i], true);
    }
}

void UIAmbient::SetSprites(std::vector<Sprite> sprites) {
    if (!sprites.empty()) _sprites = std::move(sprites);
}

void UIAmbient::Respawn(Mote& mote, bool anywhere) {
    const Sprite& sprite = Random::Pick(_sprites);
    bool lantern = sprite.name.find("lantern") != std::string::npos;
    bool rises = lantern || sprite.name.find("mote") != std::string::npos;
    float edge = lantern ? Range(44.f, 70.f) : rises ? Range(22.f, 34.f) : Range(34.f, 56.f);

    Vec2 reach = rect.Size() * 0.5f;
    float x = Range(-reach.x, reach.x);
    float y = anywhere ? Range(-reach.y, reach.y) : rises ? -reach.y - edge : reach.y + edge;
    mote.img->sprite = sprite;
    mote.img->color = Tint.Faded(0);
    mote.img->rect.At({0.5f, 0.5f}, {x, y}, {edge, edge});
    mote.img->rect.angle = Range(0.f, 360.f);

    mote.vel.x = lantern ? Range(-5.f, 5.f) : rises ? Range(-8.f, 8.f) : Range(-26.f, -8.f);
    mote.vel.y = lantern ? Range(12.f, 20.f) : rises ? Range(10.f, 22.f) : -Range(28.f, 52.f);
    mote.spin = rises ? 0 : Range(-40.f, 40.f);
    mote.phase = Range(0.f, 6.28f);
    mote.sway = rises ? 6 : Range(14.f, 30.f);
    mote.alpha = rises ? Range(0.45f, 0.7f) : Range(0.55f, 0.8f);
}

void UIAmbient::Update(float dt) {
    bool still = UIFx::ReduceMotion();
    Vec2 size = rect.Size();
    Rect area{-size.x / 2, -size.y / 2, size.x, size.y};  // seen from its middle
    for (Mote& mote : _motes) {
        if (!mote.img) continue;
        mote.img->SetEnabled(!still);
        if (!still) Drift(mote, area, dt);
    }
}

void UIAmbient::Drift(Mote& mote, const Rect& area, float dt) {
    constexpr float outside = 80;
    mote.phase += dt;
    RectNode& place = mote.img->rect;
    Vec2 at = place.Position() + mote.vel * dt + Vec2{dt * mote.sway * std::cos(1.3f * mote.phase), 0};
    place.SetPosition(at);
    place.angle += dt * mote.spin;

    float top = std::clamp((area.Top() + 60 - at.y) / 180, 0.f, 1.f);
    float bottom = std::clamp((at.y - (area.y - 60)) / 220, 0.f, 1.f);
    float wanted = mote.alpha * std::min(top, bottom), step = 1.5f * dt;
    float& alpha = mote.img->color.a;
    alpha += std::clamp(wanted - alpha, -step, step);
    if (!area.Inset(-outside).Contains(at)) Respawn(mote, false);
}

}  // namespace Veltrane::UI
