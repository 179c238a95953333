#include "meta/AuctionRoom.h"

#include "RulesFixture.h"
#include "meta/Wallet.h"
#include "net/Backend.h"

namespace Veltrane {

struct AuctionHall : Rules {
    AuctionHall() {
        S().stageCleared = 60;
        for (const char* id : {"gold", "gem"}) G::Wallet->Add(id, 1000000000);
    }

    int64_t Enter() {
        int64_t session = Market::SessionNow();
        Backend::Send("auction_enter", TxArgs::A("session", session));
        return session;
    }
    static std::unique_ptr<AuctionRoom> Shown(int64_t session) {
        auto room = std::make_unique<AuctionRoom>(session, Auction::Catalog(session), AuctionRoom::Seat({}, session),
                                                  Market::S().roomSeed);
        room->Apply = false;
        return room;
    }
    // The room's next lot, up to where bids are taken.
    static void Open(AuctionRoom& room) {
        while (room.State != AuctionRoom::Phase::Bidding) room.Tick(AuctionRoom::StepDt);
    }
};

TEST_F(AuctionHall, SessionsFollowTheWallClock) {
    int64_t midnight = start - 9 * 3600;
    for (auto [minute, grand] :
         {std::pair(700, false), {720, true}, {740, true}, {760, false}, {1200, true}, {1240, false}})
        EXPECT_EQ(AuctionRules::IsGrand(AuctionRules::SessionOf(midnight + minute * 60)), grand) << minute;
    int64_t session = AuctionRules::SessionOf(midnight);
    EXPECT_EQ(AuctionRules::SessionStart(session), midnight);
    EXPECT_EQ(AuctionRules::SessionOf(midnight - 1), session - 1);
    EXPECT_EQ(AuctionRules::NextGrand(midnight + 735 * 60), midnight + 720 * 60);
    EXPECT_EQ(AuctionRules::NextGrand(midnight + 765 * 60), midnight + 1200 * 60);
}

// What the player saw is what the replay settles, over many sessions of a player who bids at random.
TEST_F(AuctionHall, ReplaysAgreeWithWhatWasShown) {
    Rng rng(3);
    int won = 0, lots = 0;
    for (int i = 0; i < 40; ++i, Pass(AuctionRules::SessionSeconds)) {
        int64_t session = Enter();
        auto room = Shown(session);
        auto listening =
            room->Says.Listen([](const std::string& line) { EXPECT_EQ(line.find('{'), line.npos) << line; });
        auto hammer = room->Hammer.Listen([&](int winner, int64_t price) {
            int claim = winner == AuctionRoom::Player ? 1 : winner == AuctionRoom::Nobody ? 0 : 2;
            TxArgs args = TxArgs::A("session", session, "lot", room->LotIndex, "inputs", room->Inputs);
            Backend::Send("auction_lot", args, [&](const TxReply& reply) {
                ASSERT_TRUE(reply.Ok) << reply.Err;
                auto out = reply.Result<AuctionLotOut>();
                EXPECT_EQ(out->won, claim);
                EXPECT_EQ(out->price, price);
            });
            won += claim == 1;
            ++lots;
        });
        for (int steps = 0; room->State != AuctionRoom::Phase::Done; ++steps) {
            ASSERT_LT(steps, 20000);
            if (rng.Chance(0.02f)) room->PlayerBid(rng.Range(-1, 4));
            if (rng.Chance(0.001f)) room->Skip();
            room->Tick(AuctionRoom::StepDt);
        }
    }
    EXPECT_EQ(lots, 240);
    EXPECT_EQ(S().market.winsTotal, won);
    EXPECT_TRUE(won > 20 && won < 220) << won;
    EXPECT_EQ(S().market.wins.size(), Auction::WinsKept);
}

// The session's lots keep their places and prices when one is sold and the player comes further.
TEST_F(AuctionHall, LotsStandStill) {
    S().equipped = {};
    for (int uid : {1, 2, 3}) ASSERT_TRUE(Market::Consign(G::Inv->Find(uid), 0));
    Pass(AuctionRules::SessionSeconds);
    int64_t session = Enter();
    auto before = Auction::Catalog(session);
    ASSERT_EQ(before.size(), 6u);
    EXPECT_TRUE(before[0].Own() && before[1].Cons && !before[2].Own());

    Backend::Send("auction_lot", TxArgs::A("session", session, "lot", 0, "inputs", JsonList()));
    EXPECT_EQ(S().market.consigned.size(), 2u);
    S().stageCleared = 200;
    auto after = Auction::Catalog(session);
    ASSERT_EQ(after.size(), 6u);
    EXPECT_FALSE(after[0].Cons);
    for (size_t i = 0; i < 6; ++i) {
        EXPECT_EQ(after[i].Name, before[i].Name);
        EXPECT_EQ(after[i].Start, before[i].Start);
        EXPECT_EQ(after[i].Step, before[i].Step);
    }
}

TEST_F(AuctionHall, TreasuresComeOnceADay) {
    auto hasTreasure = [](int64_t session) {
        return std::ranges::count(Auction::Catalog(session), "tuvi", &AuctionLot::Kind) > 0;
    };
    int64_t grand = AuctionRules::SessionOf(AuctionRules::NextGrand(start));
    EXPECT_TRUE(hasTreasure(grand));
    EXPECT_EQ(Auction::Catalog(grand)[2].Name, "3 Phá Cảnh Đan");
    S().market.tuviSession = grand;
    S().market.tuviDay = TimeUtil::DayKey();
    EXPECT_TRUE(hasTreasure(grand));
    EXPECT_FALSE(hasTreasure(grand + 1));
    EXPECT_TRUE(hasTreasure(grand + 72));
}

TEST_F(AuctionHall, BidsMoveTheClock) {
    auto room = Shown(Enter());
    for (Bidder& bidder : room->Crowd) bidder.Rich = 0;
    Open(*room);
    EXPECT_EQ(room->Timer, 14);
    int calls = 0;
    auto called = room->Called.Listen([&](int n) { calls = calls * 10 + n; });
    EXPECT_EQ(room->NextBid(), room->Lot()->Start);
    while (room->Timer > 3) room->Tick(AuctionRoom::StepDt);
    EXPECT_TRUE(room->PlayerBid(3));
    EXPECT_FALSE(room->PlayerBid(0));
    EXPECT_EQ(room->Timer, 8);
    EXPECT_EQ(room->Price, room->Lot()->Start + 3 * room->Lot()->Step);
    EXPECT_EQ(room->Inputs, (std::vector{room->LotStep, AuctionRoom::OpBid, 3}));
    while (room->State == AuctionRoom::Phase::Bidding) room->Tick(AuctionRoom::StepDt);
    EXPECT_EQ(calls, 12);
    EXPECT_EQ(room->Winner, AuctionRoom::Player);

    Open(*room);
    G::Wallet->Spend("gem", G::Wallet->Get("gem"));
    G::Wallet->Spend("gold", G::Wallet->Get("gold"));
    EXPECT_FALSE(room->PlayerBid(0));
    room->Crowd[4].Value = room->Crowd[7].Value = room->Lot()->Start + 1000000;
    room->Skip();
    EXPECT_EQ(room->Winner, 4);
    EXPECT_EQ(room->Price, room->Lot()->Start + 1000000);
}

}  // namespace Veltrane
