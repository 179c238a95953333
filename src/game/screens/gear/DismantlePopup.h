#pragma once

#include <array>
#include <string>

#include "meta/InventorySystem.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// Takes apart all plain gear of the chosen rarities at once. What is worn, stored, locked or of the top grade stays.
class DismantlePopup : public Popup {
public:
    Vec2 Size() const override { return {960, 1160}; }
    std::string Title() const override;
    void Build(RectNode* window) override;

    static bool Eligible(const GearPtr& item);

private:
    static constexpr int Rows = 4;  // what is rarer is never offered

    void Row(RectNode* window, int rarity);
    void Flip(int rarity);
    void Refresh();
    RecordList<GearItem> Picked() const;
    void Dismantle();

    std::array<bool, 6> _pick{true, true};  // by rarity
    std::array<Ref<RectNode>, Rows> _ticks;
    Ref<RectNode> _preview;
    Ref<Button> _go;
    Subscription _gear;
};

}  // namespace Veltrane::UI
