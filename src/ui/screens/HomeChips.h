#pragma once

#include "ui/UIKit.h"

namespace Veltrane::UI {

// Below the top bar, only when there is something to tell: a download, and the servers' maintenance.
class HomeChips {
public:
    void Build(RectNode* root);
    void Tick(float dt);
    static void ShowMaintenance();

private:
    static void Show(Engine::Button& chip, const std::string& label);  // none: hidden
    static std::string Download();
    static std::string Maintenance();
    static void TellNews();

    Ref<Engine::Button> _packChip, _liveChip;
    float _t = 0;
};

}  // namespace Veltrane::UI
