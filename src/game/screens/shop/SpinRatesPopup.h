#pragma once

#include <string>

#include "meta/DongPhuRules.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// The odds of the cave dwelling's wheel.
class SpinRatesPopup : public Popup {
public:
    Vec2 Size() const override { return {960, 1500}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

    static std::string Name(SpinKind kind);
    static Color Col(SpinKind kind);
};

}  // namespace Veltrane::UI
