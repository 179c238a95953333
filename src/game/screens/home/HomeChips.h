#pragma once

#include "ui/UIKit.h"

namespace Veltrane::UI {

// Below the top bar, only when there is something to tell: a download, and the servers' maintenance.
class HomeChips {
public:
    void Build(RectNode* root);
    void Tick(float dt);
    static void ShowMaintenance();

    // The hub tells and asks one thing at a time, and never into something else.
    static bool Undisturbed();

private:
    static void Show(Engine::Button& chip, const std::string& label);  // none: hidden
    static std::string Download();
    static std::string Maintenance();
    void TickLive();
    void TickPacks();

    Ref<Engine::Button> _packChip, _liveChip;
    float _packT = 0;
};

}  // namespace Veltrane::UI
