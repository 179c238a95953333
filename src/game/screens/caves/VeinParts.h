#pragma once

#include <functional>

#include "ui/UIKit.h"

// What the vein map and the popup of one vein share.
namespace Veltrane::UI::VeinParts {

Color GradeColor(int grade);
RectNode* GradeIcon(RectOf parent, int grade, float size);

// Gathers from all veins that the player holds and shows it; `then` hears whether there was anything.
void Collect(std::function<void(bool got)> then);

}  // namespace Veltrane::UI::VeinParts
