#pragma once

#include "core/Names.h"

namespace Veltrane::Platform {

struct LiveData {
    // The number that a store counts a published build by; 0 where there is no store.
    static int VersionCode();
};

}  // namespace Veltrane::Platform
