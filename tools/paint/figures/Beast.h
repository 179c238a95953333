// Four-legged creatures: wolf, fox, tiger, deer, qilin …
#pragma once
#include "Creature.h"

namespace Veltrane::Figures {

enum class Ears { Pointed, Leaf, Round, Long, Side };
enum class TailKind { Bush, Whip, Flame, Puff, None };

struct BeastStyle {
    Rgb fur, belly, accent;  // accent: mane, socks, hoofs
    Eye eye;
    float size = 1, length = 58, legs = 38, bulk = 1, head = 1,
          neck = 0;    // trunk length, leg length, thickness, neck length
    float muzzle = 1;  // length of the snout; gentle beasts have half of it
    Ears ears = Ears::Pointed;
    float earSize = 1;
    TailKind tail = TailKind::Bush;
    int tails = 1;
    float tailLength = 74;
    bool mane = false, ruff = true, socks = false, hoofs = false;
    Rgb spirit{};               // colour of glowing marks and wisps; black for none
    Rgb inner = Hex(0xd87888);  // inside of the ears
    Rgb claw = Hex(0xfffaf0);
    std::function<void(Painter&, const Xf& trunk)> coat;        // pattern, painted inside the trunk (84 x 48 units)
    std::function<void(Painter&, const Cue&, float jaw)> face;  // a head of its own instead of the canine one
    Extras wear;
};
std::unique_ptr<Creature> MakeBeast(const BeastStyle& s);

}  // namespace Veltrane::Figures
