#include "core/G.h"
#include "ui/Places.h"
#include "ui/UIManager.h"
#include "ui/screens/FillPlaces.h"
#include "ui/screens/sect/ClanScreen.h"

namespace Veltrane::UI {

void FillSectPlaces() {
    Places::Sect = [] { G::UI->Show<ClanScreen>(); };
}

}  // namespace Veltrane::UI
