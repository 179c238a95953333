#pragma once

#include "core/Names.h"

namespace Veltrane::Battle {

// A page of the gallery that plays each effect of a battle on demand. Scripts write "effect NAME".
void AddEffectPage();

}  // namespace Veltrane::Battle
