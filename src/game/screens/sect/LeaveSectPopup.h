#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// The way out of a sect: what it costs, then a tick, then a button that must be held.
class LeaveSectPopup : public Popup {
public:
    explicit LeaveSectPopup(std::function<void()> left) : _left(std::move(left)) {}

    Vec2 Size() const override { return {980, 1640}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
    void Tick(float dt) override;

private:
    static constexpr float HoldTime = 2;

    static void Warning(RectNode* window);
    static void Escalation(RectNode* window);
    static void Balance(RectNode* window);
    static std::vector<std::string> Losses();
    static float Bullet(RectNode* list, std::string_view text, float y,
                        const Color& dot);  // where the next would stand
    void Agreement(RectNode* window);
    void Buttons(RectNode* window);
    void Dress();
    void SetFill(float k);
    void Leave();

    std::function<void()> _left;
    bool _agreed = false, _holding = false, _done = false;
    float _hold = 0;
    Ref<Engine::Image> _tick, _fill;
    Ref<Engine::Button> _leaveBtn;
    Ref<Label> _leaveCap;
};

}  // namespace Veltrane::UI
