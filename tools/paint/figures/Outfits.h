// All outfits of the hero; each row is one outfit for both the man and the woman.
#pragma once
#include "Hero.h"

namespace Veltrane::Figures {

Outfit TravellingClothes();  // without any set
const std::vector<Outfit>& Outfits();

}  // namespace Veltrane::Figures
