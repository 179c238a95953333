#pragma once

#include <memory>

#include "battle/BattleSim.h"
#include "battle/view/BattleView.h"

namespace Veltrane::Battle {

// A battle that plays by itself on the screen, for those who work on how it looks. No save, no display, no end: when it
// is over it begins anew.
class BattleTrial : public Component {
public:
    BattleTrial(BattleConfig cfg, Camera* cam);

    void Update(float dt) override;

    // For scripts: true in the frame in which it happens ("wave", "boss", "cast", "levelup", "death", "crit", "end").
    bool Seen(std::string_view what) const;

    BattleView& View;
    std::unique_ptr<BattleSim> Sim;

private:
    void Begin();
    void Step();

    const BattleConfig _cfg;
    float _acc = 0, _introT = 0;     // a boss enters: the others wait
    std::vector<BattleEvent> _seen;  // in this frame
};

}  // namespace Veltrane::Battle
