#pragma once

namespace Veltrane::Balance {

// How often battles are won with each perk, skill set, artifact and pet, beside the median of its kind and rarity.
void MeasureWorth();

}  // namespace Veltrane::Balance
