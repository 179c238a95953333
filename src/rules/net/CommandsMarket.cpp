#include <algorithm>
#include <limits>

#include "core/G.h"
#include "core/Telemetry.h"
#include "meta/AuctionRoom.h"
#include "meta/Market.h"
#include "net/CommandFamilies.h"
#include "online/LocalOnlineService.h"

namespace Veltrane::Net::TxCommands {

namespace {

constexpr int AnyUid = std::numeric_limits<int>::max();

void Buy(const TxArgs& args) {
    std::string ware = args.OptionalStr("ware", 32);
    int64_t price = args.Has("price") ? args.Long("price", 0, INT64_MAX) : -1;
    Allow(Market::BuyStock(args.Int("index", 0, MarketRules::Slots - 1), ware, price));
}

AmountOut Sell(const TxArgs& args) {
    int64_t gold = Market::Sell(G::Inv->Find(args.Ints("uids", 1000, 1, AnyUid)));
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

// The auction

AuctionOut EnterAuction(const TxArgs& args) {
    int64_t session = args.Long("session", 0, INT64_MAX);
    Allow(session == Market::SessionNow());
    Auction::Enter(session);
    int& seed = Market::S().roomSeed;
    if (seed == 0) seed = (Rng::NewSeed(2572) & 0x7FFFFFFE) | 1;
    return {seed};
}

// What the player saw at the hammer, if it was sent along.
struct Claim {
    int won = 0;
    int64_t price = 0;
};

void Compare(const Claim& claim, const AuctionLotOut& out, int lot) {
    if (claim.won == out.won && claim.price == out.price) return;
    Telemetry::Log(
        "auction_disagree",
        {{"lot", lot}, {"won", out.won}, {"phoneWon", claim.won}, {"price", out.price}, {"phonePrice", claim.price}});
}

// Plays the lot again from what the player did, and settles it.
AuctionLotOut SettleLot(const TxArgs& args) {
    int64_t session = args.Long("session", 0, INT64_MAX);
    const MarketState& market = Market::S();
    Allow(session == market.session && session == Market::SessionNow() && market.roomSeed != 0);
    std::vector<AuctionLot> lots = Auction::Catalog(session);
    int lot = args.Int("lot", 0, int(lots.size()) - 1);
    Allow(!Auction::Settled(lot));
    for (int before = 0; before < lot; ++before) Allow(Auction::Settled(before));
    std::vector<int> inputs = args.IntList("inputs", 6000, 0, 1000000);
    std::optional<Claim> claim;
    if (args.Has("won")) {
        int won = args.Int("won", 0, 2);
        claim = {won, args.Long("price", 0, INT64_MAX)};
    }

    auto crowd = AuctionRoom::Seat(World().AuctionCrowd(session, 11), session);
    AuctionRoom room(session, std::move(lots), std::move(crowd), market.roomSeed);
    room.Replay(lot, inputs, 6000);
    int won = room.Winner == AuctionRoom::Player ? 1 : room.Winner == AuctionRoom::Nobody ? 0 : 2;
    AuctionLotOut out{won, room.Price};
    if (claim) Compare(*claim, out, lot);
    return out;
}

}  // namespace

CommandTable MarketCommands() {
    return {
        {"market_buy", "ware price index", MarketOn, Buy},
        {"market_refresh", "", MarketOn, [] { Allow(Market::RefreshStock()); }},
        {"market_sell", "uids", MarketOn, Sell},
        {"market_consign", "uid tier", MarketOn, Consign},
        {"market_withdraw", "uid", MarketOn, Withdraw},

        {"auction_enter", "session", MarketOn, EnterAuction},
        {"auction_lot", "session lot inputs won price", MarketOn, SettleLot},
    };
}

}  // namespace Veltrane::Net::TxCommands
