#include "core/G.h"
#include "ui/Places.h"
#include "ui/UIManager.h"
#include "ui/screens/FillPlaces.h"
#include "ui/screens/account/MailPopup.h"
#include "ui/screens/account/OutfitPopup.h"
#include "ui/screens/account/PacksPopup.h"
#include "ui/screens/account/ProfilePopup.h"

namespace Veltrane::UI {

void FillAccountPlaces() {
    Places::Profile = [] { G::UI->Open<ProfilePopup>(); };
    Places::Mail = [] { G::UI->Open<MailPopup>(); };
    Places::Outfits = [] { G::UI->Open<OutfitPopup>(); };
    Places::FetchPacks = [](auto ready, auto then) { G::UI->Open<PacksPopup>(ready, then); };
}

}  // namespace Veltrane::UI
