/*
 * Sets Places::DongPhu to show DongPhuScreen, so callers need not know the screen class.
 */
#include "core/G.h"
#include "ui/Places.h"
#include "ui/UIManager.h"
#include "ui/screens/FillPlaces.h"
#include "ui/screens/caves/DongPhuScreen.h"

namespace Veltrane::UI {

void FillCavePlaces() {
    Places::DongPhu = [] { G::UI->Show<DongPhuScreen>(); };
}

}  // namespace Veltrane::UI
