#pragma once

#include <cstdint>

namespace Veltrane::Core {

inline constexpr int64_t SecondsPerDay = 86400;
inline constexpr int64_t ZoneSeconds = 7 * 3600;  // how far the game's days are ahead of UTC

}  // namespace Veltrane::Core
