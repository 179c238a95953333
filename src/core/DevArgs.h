#pragma once

#include <string>
#include <string_view>

#include "core/Names.h"

namespace Veltrane::Core {

// Launch arguments for developers. This build takes none.
struct DevArgs {
    static std::string Get(std::string_view) { return {}; }
};

}  // namespace Veltrane::Core
