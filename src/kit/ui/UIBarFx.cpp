#include "ui/UIBarFx.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Clock.h"

namespace Veltrane::UI {

bool UIBarFx::FollowLoss(float dt) {
    float lost = Bar->TrailValue - Bar->Value;
    if (lost <= 0.0005f || Clock::unscaledTime - Bar->LastDrop <= 0.35) return false;
    float step = dt * std::max(lost * 3.2f, 0.18f);
    Bar->TrailValue = std::max(Bar->TrailValue - step, Bar->Value);
    return true;
}

void UIBarFx::Update(float dt) {
    if (!Bar) return;
    _t += dt;
    bool changed = FollowLoss(dt);
    if (Bar->Window && std::abs(Bar->Window->Width() - _w) > 0.01f) {
        _w = Bar->Window->Width();
        changed = true;
    }
    if (Bar->Stripes) {
        Sprite& stripes = Bar->Stripes->sprite;
        stripes.corner.x = -std::fmod(0.3f * _t, 1.f) * stripes.pictureSize.x;
    }
    if (Bar->Tip && Bar->Tip->rect.Active()) Bar->Tip->color.a = 0.72f + 0.22f * std::sin(4.6f * _t);
    if (changed) Bar->Apply();
}

}  // namespace Veltrane::UI
