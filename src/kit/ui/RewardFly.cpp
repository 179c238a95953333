#include "ui/RewardFly.h"

#include "core/G.h"
#include "ui/Art.h"
#include "ui/TopBar.h"
#include "ui/UIFx.h"
#include "ui/UIManager.h"

namespace Veltrane::UI {

void RewardFly::FromGrid(RectOf grid, const Reward& r) {
    if (!grid.node || !G::UI || !G::UI->TopBar) return;
    const int cells = std::min(int(r.Currencies.size()), grid->ChildCount());
    for (int i = 0; i < cells; i++) {
        const auto& [id, amount] = r.Currencies[i];
        RectNode* chip = G::UI->TopBar->CurrencyTarget(id);
        if (chip) UIFx::FlyTo(Art::Currency(id), grid->Child(i), chip, amount < 100 ? 3 : amount < 1000 ? 4 : 5);
    }
}

}  // namespace Veltrane::UI
