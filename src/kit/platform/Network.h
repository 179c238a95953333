#pragma once

#include <optional>

#include "core/Names.h"

namespace Veltrane::Platform {

struct Network {
    enum class Way { None, MobileData, Local };

    static Way Now();                          // cheap enough for every frame
    static inline std::optional<Way> Pretend;  // in tests

    static bool Up() { return Now() != Way::None; }
    static bool OnMobileData() { return Now() == Way::MobileData; }
};

}  // namespace Veltrane::Platform
