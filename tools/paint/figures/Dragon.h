// Long dragons, and the dragon's head that the qilin shares.
#pragma once
#include "Creature.h"

namespace Veltrane::Figures {

enum class Horns { Antlers, Velvet, Single, None };

struct DragonFace {
    Rgb scale, belly, mane;
    Eye eye;
    Rgb horn = Hex(0xf6e4b0);
    Horns horns = Horns::Antlers;
    bool skull = false;  // bare bone with fire in the sockets
    float muzzle = 1;    // length of the snout
    Rgb fire{};          // colour behind the teeth; black for none
};
// Skull centre at the origin, facing right, about 90 units long. `jaw` 0 to 1; `time` moves mane and whiskers.
void PaintDragonHead(Painter& g, const DragonFace& d, float jaw, float time, float shut);

struct DragonStyle {
    DragonFace face;
    Brush body;  // from the tail to the neck
    V2 head;     // place of the head
    float headSize = 1, size = 1;
    int arms = 2;  // pairs of legs
    bool bones = false, torn = false;
    float sway = 6;  // how far the body swings
    Rgb glow{};
    Extras wear;  // Body: after the body, origin in the thickest part; Head: on the head
    std::function<void(Painter&, const Cue&)> heart;  // painted inside the thickest part of the body
};
std::unique_ptr<Creature> MakeDragon(const DragonStyle& s);

}  // namespace Veltrane::Figures
