#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Signal.h"
#include "meta/Auction.h"
#include "online/PlayerSnapshot.h"

namespace Veltrane::Meta {

// One of the crowd who bids against the player.
struct Bidder {
    PlayerPtr P;
    std::string Guest;  // the name in a seat without a known player
    int Seat = 0;
    bool Booth = false;
    float Eager = 0;
    bool Sniper = false;  // waits for the last seconds
    float Rich = 0;
    int64_t Value = 0;  // the most it pays for the lot at hand
    float Next = 0;     // when it may bid again

    const std::string& Name() const { return P ? P->Name : Guest; }
};

// The auction of one session, in steps of a tenth of a second. Seeds and the player's logged inputs repeat it exactly:
// a screen only shows its room, and each lot is settled by a second room that replays it.
class AuctionRoom {
public:
    enum class Phase { Present, Bidding, Hammer, Break, Done };
    static constexpr int Player = -1, Nobody = -2;
    static constexpr float StepDt = 0.1f;
    static constexpr int OpBid = 1, OpSkip = 2;
    static constexpr int FloorSeats = 8, BoothSeats = 3;

    static std::vector<Bidder> Seat(std::vector<PlayerPtr> snapshots, int64_t session);
    static std::string Host();
    static std::string BoothName(int i);

    AuctionRoom(int64_t session, std::vector<AuctionLot> lots, std::vector<Bidder> crowd, int seed);

    void Tick(float dt);
    bool PlayerBid(int steps);  // how many raises more than needed
    void Skip();
    void Leave() { Skip(); }
    void Replay(int lot, const std::vector<int>& inputs, int maxSteps);

    const AuctionLot* Lot() const;
    int64_t NextBid() const;
    bool Biddable() const;
    bool CanAfford(int64_t amount) const;
    std::string WhoIs(int i) const;
    static std::string Who(const Bidder& bidder);

    int64_t Session;
    std::vector<AuctionLot> Lots;
    std::vector<Bidder> Crowd;
    int LotIndex = -1;
    Phase State = Phase::Break;
    int64_t Price = 0;
    int Leader = Nobody;  // an index into the crowd, Player or Nobody
    float Timer = 0;
    int Calls = 0, Bids = 0;
    int Winner = Nobody;

    Signal<const AuctionLot&> LotShown;
    Signal<> Opened;
    Signal<int, int64_t, bool> Bid;  // who, the price, whether it jumped
    Signal<const std::string&> Says;
    Signal<int> Called;
    Signal<int, const std::string&> Chat;  // an index into the crowd and what it says
    Signal<int, int64_t> Hammer;
    Signal<> Finished;

    bool Apply = true;  // settle in the save
    int LotStep = 0;
    std::vector<int> Inputs;  // of this lot, in threes: step, operation, argument

private:
    using Lines = std::vector<std::string>;

    bool Running() const { return State == Phase::Present || State == Phase::Bidding; }
    bool Over(float dt) { return (_phaseT -= dt) <= 0; }
    void NextLot();
    void BeginLot();
    void ValueLot();
    void PresentLot();
    void Bidding(float dt);
    void CallBids();
    int ChooseBidder(int64_t price, float dt);
    void CrowdBids(int who, int64_t price);
    void Place(int who, int64_t price, bool jump);
    void Close();
    void Remarks(int winner);

    const std::string& Pick(const Lines& lines);
    void Say(std::string_view line, int64_t price, std::string_view who = {}, std::string_view name = {});

    int _seed;
    SubtractiveRng _rng;
    int _closed = 0;
    float _t = 0, _phaseT = 1.4f, _lastBid = -99;
    bool _nudged = false;
};

}  // namespace Veltrane::Meta
