#pragma once

#include "core/Loc.h"
#include "ui/Popup.h"

namespace Veltrane::UI {

// The master's lesson of the day.
class LessonPopup : public Popup {
public:
    Vec2 Size() const override { return {980, 1180}; }
    std::string Title() const override { return Loc::T("Thụ Giáo"); }
    void Build(RectNode* window) override;

private:
    void Learn();
};

}  // namespace Veltrane::UI
