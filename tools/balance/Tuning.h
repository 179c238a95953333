#pragma once

#include <string>

namespace Veltrane::Balance {

// Fits the campaign to the player: grows one at the wanted pace, asks of each stage about the power that he then has,
// and sets each stage's difficulty so that three of five battles at that power are won. Writes the table.
void TuneStages(const std::string& table);

}  // namespace Veltrane::Balance
