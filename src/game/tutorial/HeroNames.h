#pragma once

#include <string>

#include "core/Names.h"

namespace Veltrane::UI::HeroNames {

std::string Random(bool female);  // one that the rules for names accept

}  // namespace Veltrane::UI::HeroNames
