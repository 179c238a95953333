#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::Battle {

// The battle's pause menu: the run so far, the volumes, and a way out.
class PausePopup : public Popup {
public:
    PausePopup(std::function<void()> resume, std::function<void()> quit)
        : _resume(std::move(resume)), _quit(std::move(quit)) {}

    bool CloseOnDim() const override { return false; }
    bool Dismissable() const override { return true; }
    Vec2 Size() const override { return {960, 1420}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
    void Close() override;

    // A named volume from 0 to 1, also for the pause menus of mini-games.
    static RectNode* Slider(RectOf window, std::string_view label, float value, std::function<void(float)> onChange,
                            float y);

private:
    std::function<void()> _resume, _quit;
    bool _done = false;  // answered
};

}  // namespace Veltrane::Battle
