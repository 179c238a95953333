#include "core/G.h"
#include "ui/Places.h"
#include "ui/UIManager.h"
#include "ui/screens/FillPlaces.h"
#include "ui/screens/caves/DongPhuScreen.h"
#include "ui/screens/caves/VeinScreen.h"

namespace Veltrane::UI {

void FillCavePlaces() {
    Places::Veins = [] { G::UI->Show<VeinScreen>(); };
    Places::DongPhu = [] { G::UI->Show<DongPhuScreen>(); };
}

}  // namespace Veltrane::UI
