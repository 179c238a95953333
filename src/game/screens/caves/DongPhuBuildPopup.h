#pragma once

#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

class DongPhuScreen;

// Where the five buildings of a village are raised and repaired.
class DongPhuBuildPopup : public Popup {
public:
    explicit DongPhuBuildPopup(DongPhuScreen& screen) : _screen(screen) {}
    Vec2 Size() const override { return {1000, 1560}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    void Fill();
    void Row(int b);
    Button* RowButton(RectOf row, int b);
    void Rewards();
    static void Cost(Button* button, int64_t cost);
    static void Done(DongPhuBuildPopup* popup, DongPhuScreen& screen, const std::string& toast);  // none: closed

    DongPhuScreen& _screen;
    Ref<RectNode> _list;
};

}  // namespace Veltrane::UI
