// Squat hoppers: toads with warts and a long tongue.
#pragma once
#include "Creature.h"

namespace Veltrane::Figures {

struct ToadStyle {
    Rgb skin, belly, wart;
    Rgb eye = Hex(0xffc93a);
    Rgb glow{};  // light of the warts; black for none
    float size = 1;
    float swell = 0;  // how far it blows itself up before it strikes
    bool tongue = true, gentle = false;
    Extras wear;  // everything stands in the toad's own frame, ground at 0, about 120 wide and 85 high
};
std::unique_ptr<Creature> MakeToad(const ToadStyle& s);

}  // namespace Veltrane::Figures
