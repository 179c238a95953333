#pragma once

#include <string>

#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// By what the player's account is found again on another device. Only a game server keeps accounts: without one this
// says so, and the game on this device can be deleted.
class AccountPopup : public Popup {
public:
    Vec2 Size() const override { return {980, 1520}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    static void PlayGames(RectNode* window);
    static void Transfer(RectNode* window);
};

}  // namespace Veltrane::UI
