#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/Names.h"

namespace Veltrane::Net {

// Watched adverts that were confirmed and not yet rewarded. On the player's own device none are needed.
struct AdCredits {
    static constexpr int64_t Life = 3600;  // seconds
    static constexpr size_t Max = 20;

    static void Add(const std::string& placement, const std::string& eventId);
    static bool Take(std::string_view placement);
    static void Spend(std::string_view placement);  // or refuses the running command
};

}  // namespace Veltrane::Net
