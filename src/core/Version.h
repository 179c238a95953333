#pragma once

#include <string_view>

namespace Veltrane::Core {

inline constexpr std::string_view Version = "1.0.0";

}  // namespace Veltrane::Core
