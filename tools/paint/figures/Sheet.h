// Packs a reel into one sheet and describes it for the game.
#pragma once
#include "../common/Output.h"
#include "Studio.h"

namespace Veltrane::Figures {

// As tall as this, or less until its sheets stay within 2048 pixels a side, which every phone can load.
Reel FilmFitting(const Actor& a, const std::string& pose, float tall);
// Writes path.png and path.json, and the same for the light as path_light; a reel without light has no light sheet.
void SaveSheets(const Reel& r, Paint::Output& out);

}  // namespace Veltrane::Figures
