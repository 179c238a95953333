#include <algorithm>
#include <limits>

#include "core/G.h"
#include "meta/Market.h"
#include "net/CommandFamilies.h"

namespace Veltrane::Net::TxCommands {

namespace {

constexpr int AnyUid = std::numeric_limits<int>::max();

void Buy(const TxArgs& args) {
    std::string ware = args.OptionalStr("ware", 32);
    int64_t price = args.Has("price") ? args.Long("price", 0, INT64_MAX) : -1;
    Allow(Market::BuyStock(args.Int("index", 0, MarketRules::Slots - 1), ware, price));
}

AmountOut Sell(const TxArgs& args) {
    RecordList<GearItem> items;
    for (int uid : args.Ints("uids", 1000, 1, AnyUid))
        if (GearPtr item = G::Inv->Find(uid)) items.push_back(item);
    int64_t gold = Market::Sell(items);
    Allow(gold > 0);
    return {gold};
}

void Consign(const TxArgs& args) {
    GearPtr item = Item(args);
    Allow(Market::Consign(item, args.Int("tier", 0, int(MarketRules::ConsignTiers.size()) - 1)));
}

void Withdraw(const TxArgs& args) {
    int uid = args.Int("uid", 1, AnyUid);
    const auto& consigned = Market::S().consigned;
    auto found = std::ranges::find_if(consigned, [&](const auto& c) { return c->item && c->item->uid == uid; });
    Allow(found != consigned.end() && Market::Withdraw(*found));
}

}  // namespace

CommandTable MarketCommands() {
    return {
        {"market_buy", "ware price index", MarketOn, Buy},
        {"market_refresh", "", MarketOn, [] { Allow(Market::RefreshStock()); }},
        {"market_sell", "uids", MarketOn, Sell},
        {"market_consign", "uid tier", MarketOn, Consign},
        {"market_withdraw", "uid", MarketOn, Withdraw},
    };
}

}  // namespace Veltrane::Net::TxCommands
