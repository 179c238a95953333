// Creatures, people and things, one event each: for places, effects and the drum kit.
#pragma once
#include "Struck.h"
#include "Texture.h"

namespace Veltrane::Compose {

using Event = Mono (*)(Random& random);

namespace Foley {
Mono Songbird(Random&), Cuckoo(Random&), Eagle(Random&), Cricket(Random&), Frog(Random&), Wings(Random&),
    Snore(Random&);
Mono Drip(Random&), HeavyDrop(Random&), Lap(Random&), Lava(Random&);
Mono Talk(Random&), Cough(Random&), Wail(Random&), Breath(Random&), Heart(Random&);
Mono Broom(Random&), Fan(Random&), Silk(Random&), Flag(Random&), Creak(Random&), Footstep(Random&), FallenBowl(Random&);
Mono Clap(Random&), Sticks(Random&), Shaker(Random&), FrameDrum(Random&), FrameRim(Random&), Anvil(Random&),
    Rumble(Random&), Steel(Random&);
}  // namespace Foley

}  // namespace Veltrane::Compose
