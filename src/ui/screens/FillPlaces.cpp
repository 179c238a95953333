#include "ui/screens/FillPlaces.h"

#include "core/G.h"
#include "ui/Places.h"
#include "ui/UIManager.h"
#include "ui/screens/HomeScreen.h"

namespace Veltrane::UI {

void FillPlaces() {
    Places::Home = [] { G::UI->ShowTab<HomeScreen>(); };
}

}  // namespace Veltrane::UI
