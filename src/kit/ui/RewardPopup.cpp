#include "ui/RewardPopup.h"

#include "core/Front.h"
#include "core/Loc.h"
#include "ui/Pin.h"
#include "ui/RewardFly.h"
#include "ui/RewardView.h"
#include "ui/UIFx.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

int RewardPopup::Count() const {
    return _r ? int(_r->Currencies.size() + _r->Gear.size()) : 0;
}

int RewardPopup::Columns() const {
    return std::clamp(Count(), 1, Cols);
}

Vec2 RewardPopup::Size() const {
    const float c = float(Columns()), rows = float(std::clamp((Count() + Cols - 1) / Cols, 1, MaxRows));
    return {std::clamp(c * CellW + (c - 1) * GapX + 160, 760.f, 960.f),
            std::clamp(rows * CellH + (rows - 1) * GapY + Top + Bottom + 40, 560.f, 1600.f)};
}

void RewardPopup::Build(RectNode* window) {
    const Vec2 size = Size();
    const float glow = std::clamp(size.x - 60, 560.f, 900.f);
    UIKit::At(UIFx::Halo(window, {1, 0.86f, 0.5f, 0.42f}, glow, 7, true), 0.5f, 0.5f, 0, 30, glow, glow);

    RectNode* grid = UIKit::Stretch(UIKit::New("Grid", window), 40, Top, 40, Bottom);
    auto* layout = grid->Add<GridLayout>(
        GridSettings{.cell = {CellW, CellH}, .spacing = {GapX, GapY}, .columns = Columns(), .up = Up::Middle});
    if (_r) {
        RewardView::Fill(grid, *_r, CellW, true);
        RewardView::Fit(grid, layout, *_r, size.x - 80, size.y - Top - Bottom, Cols);
    }
    auto take = [this, grid] {
        if (_r) RewardFly::FromGrid(grid, *_r);
        Close();
    };
    UIKit::Pin(UIKit::Button(window, Loc::T("Nhận"), Btn::Primary, take, 420, 120, 46), 0.5f, 0, 0, 40, 420, 120);
    Front::Sfx("sfx_reward");
}

}  // namespace Veltrane::UI
