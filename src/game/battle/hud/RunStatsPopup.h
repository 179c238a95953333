#pragma once

#include <string>
#include <vector>

#include "battle/BattleSim.h"
#include "ui/Popup.h"
#include "ui/UIKit.h"

namespace Veltrane::Battle {

// The hero's strength as it is at this moment of the battle, which goes on behind.
class RunStatsPopup : public Popup {
public:
    explicit RunStatsPopup(const BattleSim* sim) : _sim(sim) {}

    Vec2 Size() const override { return {1000, 640}; }
    std::string Title() const override;
    void Build(RectNode* window) override;
    void Tick(float dt) override;

    static std::string StatText(const BattleSim* sim, Data::Stat stat);

private:
    void Refresh();

    const BattleSim* _sim;
    std::vector<Ref<Label>> _vals;
    float _t = 0;
};

}  // namespace Veltrane::Battle
