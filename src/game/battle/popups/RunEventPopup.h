#pragma once

#include <functional>
#include <string>

#include "battle/BattleSim.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::Battle {

// An encounter between two waves. Only one of its options ends it.
class RunEventPopup : public Popup {
public:
    RunEventPopup(BattleSim& sim, std::function<void()> done);

    bool CloseOnDim() const override { return false; }
    Vec2 Size() const override;
    std::string Title() const override;
    void Build(RectNode* window) override;
    void Close() override {}

private:
    int Count() const;  // rows that there is room for
    float Pitch() const;
    float TipH() const { return _tip.empty() ? 0 : 100.f; }
    void BuildTip(RectNode* window) const;
    void BuildRow(RectNode* window, int i, float y);
    void Picture(RectNode* row, const RunEventOption& option, float size) const;
    std::string LabelOf(const RunEventOption& option, const Label& text, float room) const;
    static Sprite OptionIcon(const RunEventOption& option);
    static float PriceChip(RectNode* row, int cost, bool canPay);
    static float SaleTag(RectNode* row, int fullCost, float chipW);
    void Take(int i);

    BattleSim& _sim;
    std::function<void()> _done;
    std::string _tip;  // for who meets this for the first time
    bool _taken = false;
};

}  // namespace Veltrane::Battle
