#pragma once

#include <array>
#include <string>

#include "engine/canvas/Label.h"
#include "ui/Popup.h"

namespace Veltrane::UI {

// Shows testers how they played, and writes their report.
class PlaytestPopup : public Popup {
public:
    Vec2 Size() const override { return {960, 1240}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

private:
    static constexpr int Rows = 9;

    static const std::array<std::string, Rows>& Labels();
    void BuildRow(RectNode* window, int k);
    void Refresh(const std::string& exported);
    void DoExport();

    std::array<Label*, Rows> _vals{};
    Label* _note = nullptr;
};

}  // namespace Veltrane::UI
