#pragma once

#include <functional>
#include <string>

#include "ui/Popup.h"

namespace Veltrane::UI {

// What may have to be chosen before the game begins.
class TitleSettingsPopup : public Popup {
public:
    explicit TitleSettingsPopup(std::function<void()> transfer) : _transfer(std::move(transfer)) {}

    Vec2 Size() const override;
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    const std::function<void()> _transfer;  // an account from another device
};

}  // namespace Veltrane::UI
