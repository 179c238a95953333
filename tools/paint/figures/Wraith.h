// Floating spirits in long sleeves: ghosts, brides, ice maids.
#pragma once
#include "Creature.h"

namespace Veltrane::Figures {

enum class Veil { Hair, Hood, None };

struct WraithStyle {
    Rgb robe, trim, hair, glow;
    Rgb skin = Hex(0xdfe6f2);
    Veil veil = Veil::Hair;  // what frames the face
    float size = 1, hunch = 0, sleeve = 1;
    bool claws = true, weeps = false;  // weeps: hides the face in the sleeves until it strikes
    std::function<void(Painter&, const Cue&)>
        face;     // eyes and mouth; hollow eyes if empty. Eyes at (-1, 0) and (18, 0), chin at (10, 25)
    Extras wear;  // Hand: origin in the near hand, +x along the arm
};
std::unique_ptr<Creature> MakeWraith(const WraithStyle& s);

// Two eyes asleep or smiling: arcs that bend down, or up.
void PaintArcEyes(Painter& g, V2 near, V2 far, float size, float bend, Rgb colour);

}  // namespace Veltrane::Figures
