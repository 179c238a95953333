#include "core/G.h"
#include "ui/Places.h"
#include "ui/UIManager.h"
#include "ui/screens/FillPlaces.h"
#include "ui/screens/arena/ArenaScreen.h"
#include "ui/screens/arena/AuctionScreen.h"

namespace Veltrane::UI {

void FillArenaPlaces() {
    Places::Arena = [] { G::UI->Show<ArenaScreen>(); };
    Places::Auction = AuctionScreen::Open;
}

}  // namespace Veltrane::UI
