#include "ui/UIShine.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"
#include "ui/UIFx.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

void UIShine::Setup(Graphic& host, float period, float alpha) {
    _host = &host.rect;
    _period = std::max(period, 0.8f);
    if (!rect.Get<Mask>()) rect.Add<Mask>(Mask::Shape::Picture)->showsGraphic = true;
    if (!_band) {
        _band = UIKit::Image(_host, UIFx::Band(), {}, false, "Shine");
        _band->rect.angle = -22;
    }
    _band->color = {1, 1, 0.92f, alpha};
    _t = Random::Range(0.f, _period);
}

void UIShine::Update(float dt) {
    constexpr float sweep = 0.55f;
    if (!_band || !_host) return;
    _band->SetEnabled(!UIFx::ReduceMotion());
    if (!_band->Enabled()) return;
    _t += dt;
    float across = std::fmod(_t, _period) / sweep;
    _band->rect.SetActive(across < 1);
    if (across >= 1) return;
    Vec2 size = _host->Size();
    _band->rect.SetSize({std::max(0.9f * size.y, 40.f), 2.2f * size.y});
    _band->rect.SetPosition({size.x * (1.4f * across - 0.7f), 0});
}

}  // namespace Veltrane::UI
