#pragma once

#include "ui/Popup.h"

namespace Veltrane::UI {

// Where the multiplier of the hero's realm comes from, and how it grows.
class RealmPowerPopup : public Popup {
public:
    Vec2 Size() const override { return {900, 1000}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
};

}  // namespace Veltrane::UI
