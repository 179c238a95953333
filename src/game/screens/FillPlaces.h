#pragma once

namespace Veltrane::UI {

// Tells the shell, the battle and every button that leads elsewhere where each screen is.
void FillPlaces();

// The same for each folder of screens.
void FillAccountPlaces();
void FillShopPlaces();
void FillWishPlaces();
void FillPetPlaces();
void FillArtifactPlaces();
void FillSectPlaces();
void FillSocialPlaces();
void FillArenaPlaces();
void FillSchoolPlaces();
void FillCavePlaces();
void FillGamePlaces();
void FillTutorialPlaces();

}  // namespace Veltrane::UI
