#include "ui/UICountUp.h"

#include <algorithm>

#include "core/Fmt.h"

namespace Veltrane::UI {

void UICountUp::Play(Label& label, double from, double to, float dur, Form fmt) {
    _label = &label;
    _from = from;
    _to = to;
    _dur = std::max(dur, 0.05f);
    _fmt = fmt ? std::move(fmt) : [](double value) { return Fmt::Num(value); };
    _t = 0;
    _written = label.Text();
    _running = true;
}

void UICountUp::Update(float dt) {
    _running = _running && _label && _label->Text() == _written;
    if (!_running) return;
    _t += dt;
    double left = 1 - std::clamp(_t / _dur, 0.f, 1.f);
    _written = _fmt(_from + (_to - _from) * (1 - left * left * left));
    _label->SetText(_written);
    _running = left > 0;
}

}  // namespace Veltrane::UI
