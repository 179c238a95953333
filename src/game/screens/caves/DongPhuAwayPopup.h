#pragma once

#include <memory>
#include <string>

#include "save/WorldRecords.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

class DongPhuScreen;

// What befell the village since the player last looked.
class DongPhuAwayPopup : public Popup {
public:
    explicit DongPhuAwayPopup(DongPhuScreen& screen) : _screen(screen) {}
    Vec2 Size() const override { return {980, 1200}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    static void Row(RectNode* window, const DongPhuLog& e, int place);
    void BuildRevenge(RectNode* window, const std::shared_ptr<DongPhuLog>& e);

    DongPhuScreen& _screen;
};

}  // namespace Veltrane::UI
