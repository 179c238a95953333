// Heavy two-legged figures: golems, statues, tree spirits. The rig is shared; each of them brings its own pieces.
#pragma once
#include "Creature.h"

namespace Veltrane::Figures {

// Paints a piece in its own frame; `stuff` is the limbs' look, darker on the far side.
using Piece = std::function<void(Painter&, const Look& stuff, const Cue&)>;

struct GiantStyle {
    Rgb body;    // limbs
    Rgb glow{};  // light behind the figure and in its joints; black for none
    float size = 1;
    float arm = 13, leg = 14;  // thickness of the limbs; no arms if 0
    V2 head{16, -40}, shoulder{29, -20};
    float hip = 14;  // half the distance of the legs
    Piece torso;     // origin in the heart, 84 above the ground
    Piece face;      // origin in the middle of the head
    Piece hand;      // origin in the wrist, +x along the arm; a round fist if empty
    Piece foot;      // origin on the ground; a round foot if empty
    Extras wear;
    bool farHand = true;  // false: the far hand is a plain fist
    bool rocks = false;   // limbs of loose boulders with light between them
    bool furry = false;
    V2 nearRest{-14, 56}, farRest{18, 52};  // where the fists hang, from the shoulders
};
std::unique_ptr<Creature> MakeGiant(const GiantStyle& s);

// A boulder with flat planes: one lit from above, one in shade, and a few cracks.
void PaintRock(Painter& g, V2 centre, float r, float turn, const Look& k);
// Eyes for faces of stone and wood.
void PaintLampEyes(Painter& g, V2 near, V2 far, float size, Rgb light, float shut);
void PaintSleepyEyes(Painter& g, V2 near, V2 far, float size, Rgb lid, float shut);

}  // namespace Veltrane::Figures
