#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "core/Notify.h"
#include "ui/Popup.h"
#include "ui/Theme.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// What the player wants to be reminded of while the game is closed, and whether the device lets the game remind.
class NotifyPopup : public Popup {
public:
    static std::string Label(Notify::Kind kind);

    Vec2 Size() const override;
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    struct Choice {
        std::string label;
        Btn style = Btn::Dark;
        std::function<void()> action;
    };
    static void Row(RectNode* window, Notify::Kind kind, float y);
    static void Set(Engine::Button& button, const Choice& choice);
    void Refresh();
    void Tell(std::string_view status, const Color& color, const Choice& a, const Choice& b);
    void Ask();

    Ref<Engine::Label> _status;
    Ref<Engine::Button> _a, _b;
    bool _asking = false;
};

}  // namespace Veltrane::UI
