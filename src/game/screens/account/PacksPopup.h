#pragma once

#include <functional>

#include "engine/base/Signal.h"
#include "packs/Packs.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// What is still to be downloaded, and the player's say in it. With a stage that waits for it: closes and goes on as
// soon as the stage is ready.
class PacksPopup : public Popup {
public:
    explicit PacksPopup(std::function<bool()> ready = nullptr, std::function<void()> then = nullptr)
        : _ready(std::move(ready)), _then(std::move(then)) {}

    Vec2 Size() const override { return {920, 780}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
    void OnClosed() override { _changed.End(); }

    static std::string Mb(int64_t bytes);

private:
    struct Action {
        std::string label;  // none: no button
        Btn style = Btn::Dark;
        std::function<void()> tap = {};
    };

    void Parade(RectNode* window);
    void Refresh();
    void ShowState();
    void Buttons(const Action& a, const Action& b);
    static void Set(Engine::Button& button, const Action& action);

    std::function<bool()> _ready;
    std::function<void()> _then;
    Ref<Label> _body, _status;
    Ref<UIKit::Bar> _bar;
    Ref<Engine::Button> _a, _b;
    bool _went = false, _shownNet = false;
    std::optional<Packs::State> _shown;  // what the buttons are for
    Subscription _changed;
};

}  // namespace Veltrane::UI
