#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "core/Names.h"

namespace Veltrane::Meta {

// What things are worth, and the tables of the market hall.
struct MarketRules {
    struct Ware {
        std::string_view Id, Currency;
        int Amount, Weight;
    };
    static const std::array<Ware, 15> Pool;

    static constexpr int Slots = 8, RefreshesPerDay = 5, ConsignMax = 5;
    static constexpr std::array<int, 5> RefreshCost{0, 20, 40, 60, 80};
    static constexpr double SellShare = 1.3, ConsignFee = 0.1;
    static constexpr std::array<float, 3> ConsignTiers{1.3f, 1.8f, 2.5f};
    static const std::array<std::string, 3>& ConsignTierNames();

    static float GemValue(std::string_view id);  // of one unit
    static float GoldPerGem();
    static int64_t Nice(double v);  // two significant digits from 100 on
};

}  // namespace Veltrane::Meta
