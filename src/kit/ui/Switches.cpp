#include "ui/Switches.h"

#include "core/Loc.h"
#include "ui/ProcSprites.h"

namespace Veltrane::UI::UIKit {

Engine::Slider* ValueBar(RectOf parent, float width, float value, std::function<void(float)> onChange) {
    RectNode* area = &Image(parent, {}, {1, 1, 1, 0}, true, "Slider")->rect;
    area->SetSize({width, 84});
    Bar* bar = At(MakeBar(area, Theme::Jade, width - 40, 30, false), 0.5f, 0.5f, 0, 0, width - 40, 30);
    bar->Set(value);

    RectNode* track = Stretch(New("HandleArea", area), 24, 13, 24, 13);
    auto* knob = Image(track, ProcSprites::Circle(64, Theme::Jade, Color::Rgb(0xFFE3A0), 6), {}, true, "Knob");
    knob->aspect = Aspect::Kept;
    knob->rect.Place({{0, 0}, {0, 1}, {0.5f, 0.5f}, {}, {58, 0}});
    At(Image(knob, ProcSprites::Glow(64, 2), {1, 1, 1, 0.55f}, false, "Gleam"), 0.5f, 0.5f, -7, 8, 24, 24);

    auto* slider = area->Add<Engine::Slider>();
    slider->handle = &knob->rect;
    slider->Set(value);
    slider->onChange = [bar = Ref(bar), onChange = std::move(onChange)](float v) {
        bar->Set(v);
        onChange(v);
    };
    return slider;
}

Engine::Button* OnOff(RectOf parent, bool on, std::function<void(bool)> onFlip) {
    auto* button = Button(parent, "", Btn::Gray, nullptr, 180, 84, 32);
    auto show = [button = Ref(button)](bool value) {
        SetLabel(button.Get(), value ? Loc::T("BẬT") : Loc::T("TẮT"));
        SetStyle(button.Get(), value ? Btn::Green : Btn::Gray);
    };
    show(on);
    button->AddTap([show, on, onFlip = std::move(onFlip)]() mutable {
        on = !on;
        onFlip(on);
        show(on);
    });
    return button;
}

}  // namespace Veltrane::UI::UIKit
