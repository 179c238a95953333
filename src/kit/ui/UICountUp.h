#pragma once

#include <functional>
#include <string>

#include "core/Names.h"
#include "engine/canvas/Label.h"

namespace Veltrane::UI {

// Counts a number label from one value to another, unless somebody writes another text meanwhile.
class UICountUp : public Widget {
public:
    using Form = std::function<std::string(double)>;

    void Play(Label& label, double from, double to, float dur, Form fmt);  // without a form as Fmt::Num writes it
    void Update(float dt) override;

private:
    Ref<Label> _label;
    double _from = 0, _to = 0;
    float _dur = 1, _t = 0;
    Form _fmt;
    std::string _written;
    bool _running = false;
};

}  // namespace Veltrane::UI
