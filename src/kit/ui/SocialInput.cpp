#include "core/G.h"
#include "core/Loc.h"
#include "ui/Pin.h"
#include "ui/Popup.h"
#include "ui/ProcSprites.h"
#include "ui/SocialKit.h"
#include "ui/UIManager.h"
#include "ui/UISkin.h"
#include "ui/UITextScale.h"

namespace Veltrane::UI::SocialKit {

// --- A line for the player to write on

namespace {

// The field answers a finger, and shows that it listens.
class FieldTint : public Widget {
public:
    void OnDown(Touch&) override { _pressed = true; }
    void OnUp(const Touch&) override { _pressed = false; }
    void Update(float) override {
        const bool focused = rect.Get<TextField>()->Focused();
        rect.Get<Engine::Image>()->color = _pressed  ? Color{0.9f, 0.9f, 0.95f, 1}
                                           : focused ? Color{1, 0.97f, 0.88f, 1}
                                                     : Color();
    }

private:
    bool _pressed = false;
};

}  // namespace

static Engine::Label* Line(RectNode* area, std::string_view s, float fontSize, const Color& color, std::string name) {
    auto* text = UIKit::Text(area, s, fontSize, color, Along::Left, Tx::Plain, std::move(name));
    return UIKit::Stretch(UIKit::OneLine(text));
}

TextField* Input(RectOf parent, std::string_view placeholder, float w, float h, float fontSize, int limit) {
    const Sprite skin = UISkin::InputField();
    const Sprite plain = ProcSprites::Rounded(22, Color::Rgb(0x0D1126), Color::Rgb(0x5A66A0), 3);
    auto* ground = UIKit::Image(parent, skin ? skin : plain, {}, true, "Input");
    ground->aspect = Aspect::Free;
    if (skin) ground->density = skin.size.y / std::max(h, 40.f);
    ground->rect.SetSize({w, h});
    RectNode* area = UIKit::Stretch(UIKit::New("Text Area", ground), 26, 6, 26, 6);
    area->Add<Mask>();

    auto* field = ground->rect.Add<TextField>();
    field->area = area;
    field->placeholder = Line(area, placeholder, fontSize, {0.68f, 0.71f, 0.83f, 0.6f}, "Placeholder");
    field->placeholder->ellipsis = field->placeholder->italic = true;
    field->label = Line(area, "", fontSize, {}, "Text");
    field->label->markup = false;
    UITextScale::NoFit(field->label.Get());  // a long line moves on instead
    field->limit = limit;
    field->caretColor = Theme::Gold;
    ground->rect.Add<FieldTint>();
    return field;
}

// --- A question with an answer of its own

class ConfirmPopup : public Popup {
public:
    ConfirmPopup(std::string title, std::string message, std::string ok, Action onOk, Btn style)
        : _title(std::move(title)),
          _msg(std::move(message)),
          _ok(std::move(ok)),
          _onOk(std::move(onOk)),
          _style(style) {}

    Vec2 Size() const override { return {960, 640}; }
    std::string Title() const override { return _title; }

    void Build(RectNode* window) override {
        UIKit::Shrink(UIKit::Stretch(UIKit::Text(window, _msg, 38), 60, 120, 60, 200), 26);
        auto* cancel = UIKit::Button(
            window, Loc::T("Hủy"), Btn::Gray, [this] { Close(); }, 320, 124, 42);
        UIKit::Pin(cancel, 0.5f, 0, -180, 50, 320, 124);
        auto* ok = UIKit::Button(
            window, _ok, _style, [this] { Answer(); }, 320, 124, 42);
        UIKit::Pin(ok, 0.5f, 0, 180, 50, 320, 124);
        UIKit::SameSize({cancel->rect.GetBelow<Engine::Label>(), ok->rect.GetBelow<Engine::Label>()});
    }

private:
    // What follows may open another popup.
    void Answer() {
        const Action next = _onOk;
        Close();
        if (next) next();
    }

    std::string _title, _msg, _ok;
    Action _onOk;
    Btn _style;
};

void Confirm(std::string title, std::string message, std::string ok, Action onOk, Btn okStyle) {
    G::UI->Open<ConfirmPopup>(std::move(title), std::move(message), std::move(ok), std::move(onOk), okStyle);
}

}  // namespace Veltrane::UI::SocialKit
