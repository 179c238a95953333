#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/base/Signal.h"
#include "meta/ArtifactSystem.h"
#include "ui/UIFillInSight.h"
#include "ui/UIKit.h"
#include "ui/UIScreen.h"

namespace Veltrane::Data {
struct ArtifactDef;
}

namespace Veltrane::UI {

// The artifacts tab: what the hero carries, all there are, and where they are summoned.
class ArtifactScreen : public UIScreen {
public:
    static constexpr int Slots = 3;

    int NavIndex() const override { return 3; }
    void Build(RectNode* root) override;
    void OnShow() override;
    void Tick(float) override;
    void Refresh();

    bool Summon(int n);  // false when it is known to be refused

private:
    // --- From top to bottom
    void BuildWorn(RectNode* column);
    void BuildSummon(RectNode* column);
    Button* SummonButton(RectOf panel, int n, std::string_view label, Btn style, float x);
    static RectNode* CostChip(Button* button, bool darkInk);

    void RefreshSlot(int slot);
    void RefreshBonus();
    void RefreshCollection();
    void FillCell(RectNode& cell, const ArtifactDef& def);
    static void SetCost(RectNode* chip, int scrolls, int gems);

    UIKit::Action Details(const std::string& id);
    void Summoned(int n, const std::vector<std::string>& ids);
    void QuickEquip();
    void LevelAll();

    std::array<Ref<RectNode>, Slots> _slots;
    Ref<RectNode> _grid, _cost1, _cost10;
    Ref<UIFillInSight> _cells;
    Ref<Label> _bonus, _pity, _scroll;
    std::vector<const ArtifactDef*> _collection;  // as shown
    bool _dirty = true;
    Subscription _wallet;
};

}  // namespace Veltrane::UI
