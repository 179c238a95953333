#include "ui/ButtonFX.h"

#include "core/Front.h"
#include "engine/canvas/Button.h"
#include "ui/Tw.h"
#include "ui/UIFx.h"

namespace Veltrane::UI {

// The scale at rest is that of the first press, not that of the day the button was made.
void ButtonFX::Init() {
    if (_init) return;
    _init = true;
    _base = rect.scale == Vec2() ? Vec2{1, 1} : rect.scale;
}

bool ButtonFX::Off() const {
    auto* button = rect.Get<Button>();
    return button && !button->Usable();
}

void ButtonFX::OnDown(Touch&) {
    Init();
    if (Off()) return;
    UIFx::NoteTap(&rect);
    rect.scale = _base * 0.93f;
}

void ButtonFX::OnUp(const Touch&) {
    Init();
    auto spring = [node = &rect, from = rect.scale, to = _base](float k) { node->scale = from + (to - from) * k; };
    Tw::Run(&rect, 0.18f, spring, Ease::OutBack);
}

void ButtonFX::OnTap(const Touch&) {
    if (!Off()) Front::Sfx(Sound);
}

}  // namespace Veltrane::UI
