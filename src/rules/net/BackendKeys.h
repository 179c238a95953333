#pragma once

#include <string_view>

namespace Veltrane::Net {

// The preferences that both the login and the choice of a server read.
inline constexpr std::string_view deviceKey = "net.device", serverKey = "net.server";

}  // namespace Veltrane::Net
