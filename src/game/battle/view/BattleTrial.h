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

    // In place of the battle: so many monsters, five pets, and effects that are renewed as they end. Without any they
    // stand still.
    void ShowCrowd(int monsters, int effects);

    // For scripts: true in the frame in which it happens ("wave", "boss", "cast", "levelup", "death", "crit", "end").
    bool Seen(std::string_view what) const;

    BattleView& View;
    std::unique_ptr<BattleSim> Sim;
    int Errors = 0;  // of the view, all in the log

private:
    void Begin();
    void Step();
    void StepCrowd();
    void AddUnit(UnitKind kind, Team team, std::string_view sprite, Vec2 at);

    const BattleConfig _cfg;
    float _acc = 0;
    float _introT = 0;               // a boss enters: the others wait
    float _endT = 0;                 // since the battle was over
    std::vector<BattleEvent> _seen;  // in this frame
    bool _still = false;
    int _effects = 0;                // of a crowd
    std::deque<std::string> _names;  // that its units point to
};

}  // namespace Veltrane::Battle
