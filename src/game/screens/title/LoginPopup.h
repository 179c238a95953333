#pragma once

#include <string>

#include "ui/Popup.h"

namespace Veltrane::UI {

// Seven days of gifts, one for each day that the player comes.
class LoginPopup : public Popup {
public:
    Vec2 Size() const override { return {1000, 1010}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
    void Tick(float) override;

private:
    void Fill();
    void Claim();

    Ref<RectNode> _days;
    bool _ready = false;  // a gift waits
};

}  // namespace Veltrane::UI
