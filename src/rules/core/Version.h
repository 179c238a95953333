#pragma once

#include <string_view>

namespace Veltrane::Core {

inline constexpr std::string_view Version = "1.0.0";
inline constexpr std::string_view PackageId = "com.dunmere.veltrane";  // what stores know the game by

}  // namespace Veltrane::Core
