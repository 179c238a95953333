#include "ui/UIWobble.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"
#include "ui/UIFx.h"

namespace Veltrane::UI {

UIWobble::UIWobble(Mode mode, float amount, float speed)
    : _mode(mode), _amount(amount), _speed(speed), _t(Random::Range(0.f, 6.f)) {}

void UIWobble::Update(float dt) {
    if (!_started) {
        _started = true;
        _scale = rect.scale;
        _pos = rect.Position();
    }
    bool still = UIFx::ReduceMotion();
    if (still && _mode == Mode::Spin) return;
    if (!still) _t += dt;
    float wave = still ? 0 : std::sin(_t * _speed);
    switch (_mode) {
        case Mode::Breathe:
            rect.scale = _scale * (1 + _amount * wave);
            break;
        case Mode::Float:
            rect.SetPosition({_pos.x, _pos.y + _amount * wave});
            break;
        case Mode::Spin:
            rect.angle = std::remainder(-_amount * _t, 360.f);
            break;
        case Mode::Pulse:
            rect.scale = _scale * (1 + _amount * std::pow(std::max(0.f, wave), 8.f));
            break;
    }
}

}  // namespace Veltrane::UI
