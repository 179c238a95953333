#pragma once

#include <string>

#include "ui/Popup.h"

namespace Veltrane::UI {

// The shop's panel of privileges, within reach of the home screen.
class PrivilegePopup : public Popup {
public:
    Vec2 Size() const override { return {1000, 1560}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
    void Tick(float) override;

private:
    void Fill();

    Ref<RectNode> _panel;
    bool _ready = false;  // the day's gems wait
};

}  // namespace Veltrane::UI
