#pragma once

#include <string>

#include "ui/UIKit.h"

namespace Veltrane::UI {

// The newest word from the world, the sect or the game, on one line above the tabs.
class HomeTicker {
public:
    void Build(RectNode* root);
    void TickChat();

private:
    Ref<Label> _chatLine;
    std::string _tickKey;  // of the message that is shown
};

}  // namespace Veltrane::UI
