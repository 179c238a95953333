#include "core/G.h"
#include "ui/Places.h"
#include "ui/UIManager.h"
#include "ui/screens/FillPlaces.h"
#include "ui/screens/pets/HatchPopup.h"
#include "ui/screens/pets/PetScreen.h"

namespace Veltrane::UI {

void FillPetPlaces() {
    Places::Pets = PetScreen::Open;
    Places::Hatched = [](const std::vector<HatchResult>& pets) { G::UI->Open<HatchPopup>(pets, nullptr); };
}

}  // namespace Veltrane::UI
