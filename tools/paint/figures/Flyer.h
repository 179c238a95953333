// Winged creatures. They hang low over the pivot: the game lifts them into the air.
#pragma once
#include "Creature.h"

namespace Veltrane::Figures {

struct BirdStyle {
    Rgb body, belly, wing, tip;  // tip: ends of the wing feathers
    Rgb beak = Hex(0xffb640);
    Eye eye;
    float size = 1, head = 1;
    float neck = 0;             // extra length
    float bill = 18, hook = 0;  // length of the beak; how far it bends down
    int tail = 3;
    float tailLength = 34;  // above 60 the tail feathers are long and soft
    bool blades = false;    // feathers of steel
    bool ragged = false;
    bool soars = false;  // wings stay spread, and the tail floats
    Rgb glow{};
    Extras wear;
};
std::unique_ptr<Creature> MakeBird(const BirdStyle& s);

struct BatStyle {
    Rgb fur, belly, wing, veins;
    Eye eye;
    bool annoyed = false;  // half-closed lids and a pout instead of fangs
    Rgb glow{};
    float size = 1;
};
std::unique_ptr<Creature> MakeBat(const BatStyle& s);

std::unique_ptr<Creature> MakeSoulMoth();
std::unique_ptr<Creature> MakePaperCrane();

}  // namespace Veltrane::Figures
