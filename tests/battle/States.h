#pragma once

#include <string>

#include "battle/Player.h"

namespace Veltrane {

// One line a fight: everything that its states add up to.
inline std::string StatesOfEveryFight() {
    std::string lines;
    for (const Fight& fight : EveryKindAndMode()) {
        for (int seed = 1; seed <= 3; ++seed) {
            BattleSim sim(fight.Seeded(seed), *G::Data);
            Player player(sim, seed, Fight::Dao(seed));
            player.Play();
            uint32_t sum = uint32_t(sim.StateHash());
            for (int state : player.Trace) sum = sum * 31 + uint32_t(state);
            lines += fight.Name + " " + std::to_string(seed) + ": " + std::to_string(sim.Steps) + " " +
                     std::to_string(sum) + "\n";
        }
    }
    return lines;
}

}  // namespace Veltrane
