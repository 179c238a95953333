#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "core/Names.h"

namespace Veltrane::Core {

// What is told to players from afar while the game runs.
struct Live {
    // One text in every language that has it.
    struct Text {
        std::string vi, en, zhHans, zhHant, th, ms, ko, ja;
    };

    static std::string Pick(const Text& text);  // the player's, else Vietnamese, else English
    static std::string Local(int64_t unix);     // on this device's clock; with the date when it is not today

    static inline std::function<void()> OpenStore = [] {};  // at this game's page; filled where there is a store
};

}  // namespace Veltrane::Core
