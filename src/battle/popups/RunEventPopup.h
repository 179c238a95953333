#pragma once

#include <functional>
#include <string>
#include <string_view>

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

private:
    BattleSim& _sim;
    std::function<void()> _done;
    std::string _tip;  // for who meets this for the first time
};

}  // namespace Veltrane::Battle
