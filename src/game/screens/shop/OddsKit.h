#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "ui/UIKit.h"

// What the popups about odds are made of.
namespace Veltrane::UI::OddsKit {

// A share between 0 and 1, and whose it is.
struct Rate {
    std::string name;
    float share;
    Color color;
};

RectNode* Scroll(RectNode* window);  // the content of a list that fills the window
void Head(RectOf content, std::string_view text, const Color& color);
void Rules(RectOf content, const std::vector<std::string>& rules);

// In thousandths, as they are shown: they add up to 1000 when the shares do, the last taking the difference.
std::vector<int> Tenths(const std::vector<Rate>& rates);

// Of each rarity with a weight, the best first, among what `sChance` leaves.
std::vector<Rate> ByRarity(const std::vector<int>& weights, float sChance);

}  // namespace Veltrane::UI::OddsKit
