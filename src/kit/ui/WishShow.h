#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "core/Names.h"
#include "engine/render/Sprite.h"

namespace Veltrane::UI {

// One thing that a wish brought.
struct WishPrize {
    Sprite Icon;
    int Rarity = 0;
    std::string Name, Sub;
    bool S = false;  // top-grade gear
    int Stars = 0;
    std::string Corner;     // on a small chip, such as a level
    std::string OutfitSet;  // the look that the set unlocks
    std::string Banner;     // announces top-grade gear; empty: the usual words
    bool Limited = false;
    std::function<void()> OnClick;
};

// What a wish brought, and what the player may do next.
struct WishShow {
    std::vector<WishPrize> Prizes;
    std::function<bool()> Again;  // whether the show is over
    std::string AgainLabel, AgainCurrency;
    int64_t AgainCost = 0;
    std::function<void()> Second;
    std::string SecondLabel;
    std::string Note;  // how far a guarantee is
};

}  // namespace Veltrane::UI
