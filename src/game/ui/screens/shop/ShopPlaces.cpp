#include "core/G.h"
#include "ui/Places.h"
#include "ui/UIManager.h"
#include "ui/screens/FillPlaces.h"
#include "ui/screens/shop/PrivilegePopup.h"
#include "ui/screens/shop/RatesPopup.h"
#include "ui/screens/shop/ShopScreen.h"
#include "ui/screens/shop/SpinRatesPopup.h"

namespace Veltrane::UI {

void FillShopPlaces() {
    Places::Shop = [] { G::UI->ShowTab<ShopScreen>(); };
    Places::ReadyOffer = [] { G::UI->Get<ShopScreen>()->ScrollToReady(); };
    Places::LimitedBanner = [] { G::UI->ShowTab<ShopScreen>()->ScrollTop(); };
    Places::Market = ShopScreen::OpenTab;
    Places::Privilege = [] { G::UI->Open<PrivilegePopup>(); };
    Places::ArtifactOdds = [] { G::UI->Open<ArtifactRatesPopup>(); };
    Places::SpinOdds = [] { G::UI->Open<SpinRatesPopup>(); };
}

}  // namespace Veltrane::UI
