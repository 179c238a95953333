/*
 * Defines FillShopPlaces with an empty body, so calling it changes nothing.
 */
#include "ui/Places.h"
#include "ui/screens/FillPlaces.h"

namespace Veltrane::UI {

void FillShopPlaces() {}

}  // namespace Veltrane::UI
