#pragma once

namespace Veltrane::Balance {

// For stages, tower floors and dungeon levels: the power at which three of five automatic battles are won.
void MeasureStages(int first, int last);
void MeasureSides();

}  // namespace Veltrane::Balance
