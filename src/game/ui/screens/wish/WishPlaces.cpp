#include "core/G.h"
#include "ui/Places.h"
#include "ui/UIManager.h"
#include "ui/screens/FillPlaces.h"
#include "ui/screens/wish/WishPopup.h"

namespace Veltrane::UI {

void FillWishPlaces() {
    Places::Wish = [](const WishShow& show) { G::UI->Open<WishPopup>(show); };
}

}  // namespace Veltrane::UI
