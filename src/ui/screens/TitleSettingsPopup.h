#pragma once

#include <string>

#include "ui/Popup.h"

namespace Veltrane::UI {

// What may have to be chosen before the game begins.
class TitleSettingsPopup : public Popup {
public:
    Vec2 Size() const override { return {900, 380}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
};

}  // namespace Veltrane::UI
