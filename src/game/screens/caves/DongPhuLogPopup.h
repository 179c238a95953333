#pragma once

#include <memory>
#include <string>

#include "save/WorldRecords.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

class DongPhuScreen;

// Who attacked and raided the player's village, with the way to pay them back.
class DongPhuLogPopup : public Popup {
public:
    explicit DongPhuLogPopup(DongPhuScreen& screen) : _screen(screen) {}
    Vec2 Size() const override;
    std::string Title() const override;
    void Build(RectNode* window) override;

    static const std::string& Building(const DongPhuLog& e);
    static std::string Author(const DongPhuLog& e);

private:
    void Row(RectNode* content, const std::shared_ptr<DongPhuLog>& e);
    void RowEnd(RectNode* row, const std::shared_ptr<DongPhuLog>& e);

    DongPhuScreen& _screen;
};

}  // namespace Veltrane::UI
