#pragma once

#include <vector>

#include "core/Names.h"
#include "engine/canvas/Image.h"

namespace Veltrane::MiniGames {

// Which lanes the lightning strikes and when, and what a landing bolt does to whoever stands there or has just left.
class TribulationRules {
public:
    struct Strike {
        int Lane = 0;
        float T = 0, Warn = 0;  // seconds until it lands: now, and when it was announced
        // Its look, which the game gives it once it is announced.
        Ref<RectNode> Col;
        Ref<Image> ColImg, Arrow;
        Ref<Graphic> Ring;
        Ref<RectNode> Mark;
        bool Painted = false;
        float ArrowT = 0;

        float Progress() const;  // 0 when announced, 1 when it lands
    };
    enum class Pattern { Wall, Sweep, Double, Aim, Single };
    enum class Landing { Nothing, Warded, Hit, Dodged, NearMiss };

    static constexpr float Duration = 30;

    TribulationRules(bool breakthrough, int realm);

    // Announces what comes next, once it is time. `left` are the seconds that remain of the round.
    bool Due(float dt, float left);
    Pattern Spawn(float elapsed);
    Landing Land(int lane, float elapsed);
    void MoveTo(int lane, float elapsed);

    int Lanes = 4, Lane = 2;
    float Block = 0;   // the chance that a bolt is warded off
    float Invuln = 0;  // seconds
    int Hits = 0, Near = 0, Dodged = 0, Blocks = 0;
    std::vector<Strike> Strikes;

private:
    Pattern Choose(float elapsed) const;
    float Wall(float delay);
    float Sweep(float delay);
    int SafeLaneNear(int from) const;
    bool WouldTrap(int lane, float t) const;
    void Add(int lane, float delay) { Strikes.push_back({.Lane = lane, .T = delay, .Warn = delay}); }
    void AddIfFair(int lane, float delay) {
        if (!WouldTrap(lane, delay)) Add(lane, delay);
    }

    float _warnA = 1.05f, _warnB = 0.68f, _gapA = 0.75f, _gapB = 0.28f;
    float _pDouble = 0.25f, _pAim = 0.25f, _pSweep = 0.14f, _pWall = 0.12f;
    float _doubleFrom = 5, _sweepFrom = 11, _wallFrom = 17;
    float _next = 0.8f;
    std::vector<float> _leftAt;
};

}  // namespace Veltrane::MiniGames
