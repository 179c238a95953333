#pragma once

#include <string>

#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// More spins for the machine.
class DongPhuShopPopup : public Popup {
public:
    Vec2 Size() const override { return {960, 1120}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    void Pack(RectNode* window, int i);
    void Buy(Button* button, int i);
    void BuildAd(RectNode* window);
};

}  // namespace Veltrane::UI
