#pragma once

#include <string>

#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

// The energy that stages cost: how much there is, when it is full, and where to get more.
class EnergyPopup : public Popup {
public:
    Vec2 Size() const override { return {960, 990}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
    void Tick(float dt) override;

private:
    void BuildRules(RectNode* window);
    void BuildBuy(RectNode* window);
    void BuildAd(RectNode* window);
    void RefreshOffers();
    void Refresh();

    Ref<Label> _count, _timer;
    Ref<RectNode> _offers;
    std::string _day;     // of the offers
    bool _asked = false;  // a purchase has no answer yet
    float _t = 0;
};

}  // namespace Veltrane::UI
