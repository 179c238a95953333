#pragma once

#include "net/TxCommands.h"

namespace Veltrane::Net {

CommandTable GearCommands();

inline constexpr CommandTable (*CommandFamilies[])() = {GearCommands};

}  // namespace Veltrane::Net
