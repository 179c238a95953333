#pragma once
#include <string>
#include <vector>

#include "data/DisplayText.h"

namespace Veltrane::Data {
// The words from which other players and sects are made.
struct OnlineDB {
    std::vector<DisplayText> surnames;
    std::vector<DisplayText> given;
    std::vector<DisplayText> givenF;
    std::vector<DisplayText> clans;
    std::vector<DisplayText> chat;
};
}  // namespace Veltrane::Data
