#pragma once

namespace Veltrane::UI {

// Tells the shell, the battle and every button that leads elsewhere where each screen is.
void FillPlaces();

}  // namespace Veltrane::UI
