// Secondary motion: hair, sashes, sleeves and tails are chains that trail behind the point they hang from.
// Each link turns towards where weight, wind and the anchor's own speed pull it; links further out answer later,
// so a swing runs down the chain as a wave. Links never bunch up, and a looped clip loops.
#pragma once
#include "Geom.h"

namespace Veltrane::Figures {

struct Feel {
    float hold = 1.5f;     // stiffness at the root, against a weight of 1; none at the tip
    float air = 0.3f;      // how far the anchor's speed blows the chain back
    float sail = 1;        // how far the wind does
    float answer = 0.02f;  // spring rate at the root; the tip has a quarter of it
    float damp = 0.12f;    // speed of turning lost per step
    float flutter = 0;     // size of the ripple that always runs along silk, in radians
};

class Chain {
public:
    Path p;  // current points, anchor first

    Chain() = default;
    Chain(int links, float length, Feel feel)
        : p(links + 1), _dir(links + 1), _turn(links + 1), _seg(length / links), _feel(feel) {}

    // Moves one step. `rest` is the direction at the root; `beat` counts ripples and must be whole over a looped clip.
    void Step(V2 anchor, V2 rest, V2 wind, float beat);
    // Spine for painting: half-widths at root, middle and tip.
    Brush SpineOf(float root, float middle, float tip) const;

private:
    Path _dir, _turn;
    V2 _speed;
    float _seg = 1;
    Feel _feel;
    bool _placed = false;
};

}  // namespace Veltrane::Figures
