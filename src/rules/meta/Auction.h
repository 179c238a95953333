#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "meta/AuctionRules.h"
#include "meta/Market.h"
#include "meta/SubtractiveRng.h"

namespace Veltrane::Meta {

struct AuctionLot {
    int Index = 0;
    std::string Kind;  // "cons", "res", "gear", "art", "tuvi"
    std::string Id;
    int64_t Amount = 1;
    int Rarity = 1;
    bool S = false;
    std::string Name, Desc, Icon;
    std::string Currency = "gem";
    int64_t Start = 0, Step = 0, Worth = 0;
    ConsignmentPtr Cons;  // of the player's own gear, until it is settled

    bool Own() const { return Kind == "cons"; }
};

// What is sold in a session, which lots are over, and what the player wins. The lots are drawn from the player and the
// session. They are kept once the player has entered, so that neither a sale nor progress changes them under way.
struct Auction {
    static constexpr size_t WinsKept = 20;

    static MarketState& S() { return Market::S(); }
    static int64_t Now();

    static std::vector<AuctionLot> Catalog(int64_t session);
    static int64_t Enter(int64_t session);
    static bool Settled(int lot) { return S().settled >> lot & 1; }
    static void MarkSettled(int lot);

    static bool CanWin(const AuctionLot* lot, int64_t price);
    static bool Win(const AuctionLot* lot, int64_t price);  // pays and grants

    static bool NoTuvi(int64_t session);  // one treasure of cultivation a day
    static bool TuviWonToday();

private:
    static std::vector<AuctionLot> Draw(int64_t session);
    static AuctionLot ConsignLot(const ConsignmentPtr& c);
    static AuctionLot MakeLot(std::string_view kind, SubtractiveRng& rng);
    static void Describe(AuctionLot& lot);
    static void Grant(const AuctionLot& lot);
};

}  // namespace Veltrane::Meta
