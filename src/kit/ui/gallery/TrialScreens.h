#pragma once

#include "ui/UIScreen.h"

namespace Veltrane::UI {

// Two screens for development, with everything that the shell can do. A script that begins with
//     set start trial
// finds the game there.
class TrialScreen : public UIScreen {
public:
    int NavIndex() const override { return 2; }
    void Build(RectNode* root) override;
};

class TrialRoom : public UIScreen {
public:
    bool ShowNav() const override { return false; }
    Sprite Background() const override;
    void Build(RectNode* root) override;
};

}  // namespace Veltrane::UI
