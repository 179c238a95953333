#pragma once

#include <string>

#include "ui/Popup.h"

namespace Veltrane::UI {

// The rules of the cave dwelling, for the first visit.
class DongPhuIntroPopup : public Popup {
public:
    Vec2 Size() const override { return {980, 1300}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
};

}  // namespace Veltrane::UI
