#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "meta/InventorySystem.h"
#include "meta/MarketRules.h"

namespace Veltrane::Meta {

struct StockSlot {
    int Index = 0;
    MarketRules::Ware Ware{};
    int64_t Price = 0;
    int64_t Full = 0;  // before the discount
    int Discount = 0;  // percent
    bool Bought = false;
};

using ConsignmentPtr = std::shared_ptr<Consignment>;

// The market hall: the day's stock, the sell counter, and gear put up in the auction room.
struct Market {
    static MarketState& S();
    static void Roll();

    static std::vector<StockSlot> Stock();  // the same on every device for a player, day and refresh
    // The ware and the price that the player saw; empty and negative to take what is there.
    static bool BuyStock(int index, std::string_view wareId = {}, int64_t price = -1);
    static int RefreshPrice();
    static int RefreshesLeft();
    static bool RefreshStock();

    static int64_t SellValue(const GearPtr& it);
    static bool CanSell(const GearPtr& it);
    static int64_t Sell(const RecordList<GearItem>& items);

    static int64_t SessionNow();
    static int64_t ConsignStart(const GearPtr& it, int tier);
    static bool Consign(const GearPtr& it, int tier);
    static bool Withdraw(const ConsignmentPtr& c);
    static int64_t ConsignOutcome(const ConsignmentPtr& c);  // 0: unsold
    static double Gauss(double u, double g);
    static void ResolveConsigned();
    static void Settle(ConsignmentPtr c, int64_t price);
};

}  // namespace Veltrane::Meta
