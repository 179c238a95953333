#pragma once

#include "core/Names.h"

namespace Veltrane::Core {

struct AppRestart {
    static void Now();  // saves everything first
};

}  // namespace Veltrane::Core
