#include "meta/AuctionRoom.h"

#include <algorithm>
#include <cmath>

#include "core/DetMath.h"
#include "core/Fmt.h"
#include "core/G.h"
#include "core/Loc.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "meta/AuctionLines.h"
#include "meta/Wallet.h"
#include "online/OnlineHash.h"

namespace Veltrane::Meta {

namespace {

int Seed(uint32_t a, uint32_t b, uint32_t c) {
    return int(OnlineHash::Hash(a, b, c) & 0x7FFFFFFF);
}

uint32_t PlayerHash() {
    return OnlineHash::Fnv(G::S().playerId);
}

uint32_t Low(int64_t session) {
    return uint32_t(session & 0x7FFFFFFF);
}

void Fill(std::string& line, std::string_view placeholder, std::string_view text) {
    for (size_t at = 0; (at = line.find(placeholder, at)) != line.npos; at += text.size())
        line.replace(at, placeholder.size(), text);
}

}  // namespace

std::vector<Bidder> AuctionRoom::Seat(std::vector<PlayerPtr> snapshots, int64_t session) {
    std::erase(snapshots, nullptr);
    std::ranges::sort(snapshots, [](const PlayerPtr& a, const PlayerPtr& b) {
        return a->Power != b->Power ? a->Power > b->Power : Utf::Compare(a->Id, b->Id) < 0;
    });
    SubtractiveRng rng(Seed(PlayerHash(), Low(session), 24231));
    const auto& guests = AuctionLines::Guests();
    size_t guest = size_t(rng.Next(int(guests.size())));
    std::vector<Bidder> crowd;
    for (int i = 0; i < BoothSeats + FloorSeats; ++i) {
        Bidder bidder{.Seat = i + 1, .Booth = i < BoothSeats};
        bidder.Eager = float(rng.NextDouble()) * 0.6f + 0.35f;
        bidder.Sniper = rng.NextDouble() < 0.18;
        bidder.Rich = float(rng.NextDouble()) * 0.3f + (bidder.Booth ? 1.08f : 0.78f);
        if (i < int(snapshots.size()))
            bidder.P = snapshots[size_t(i)];
        else
            bidder.Guest = guests[guest++ % guests.size()];
        crowd.push_back(std::move(bidder));
    }
    return crowd;
}

std::string AuctionRoom::Host() {
    return Loc::T("Hồng Lăng");
}

std::string AuctionRoom::BoothName(int i) {
    return AuctionLines::Booths()[size_t(std::clamp(i, 0, 3))];
}

AuctionRoom::AuctionRoom(int64_t session, std::vector<AuctionLot> lots, std::vector<Bidder> crowd, int seed)
    : Session(session), Lots(std::move(lots)), Crowd(std::move(crowd)), _seed(seed), _rng(seed) {}

const AuctionLot* AuctionRoom::Lot() const {
    return LotIndex >= 0 && LotIndex < int(Lots.size()) ? &Lots[size_t(LotIndex)] : nullptr;
}

int64_t AuctionRoom::NextBid() const {
    if (!Lot()) return 0;
    return Leader == Nobody ? Price : Price + Lot()->Step;
}

bool AuctionRoom::Biddable() const {
    return State == Phase::Bidding && Lot() && !Lot()->Own() && Leader != Player;
}

bool AuctionRoom::CanAfford(int64_t amount) const {
    return Lot() && G::Wallet->Has(Lot()->Currency, amount);
}

std::string AuctionRoom::Who(const Bidder& bidder) {
    return bidder.Booth ? Loc::F("Nhã gian {0}", BoothName(bidder.Seat)) : bidder.Name();
}

std::string AuctionRoom::WhoIs(int i) const {
    if (i == Player) return Loc::F("Nhã gian {0}", BoothName(0));
    return i >= 0 && i < int(Crowd.size()) ? Who(Crowd[size_t(i)]) : "";
}

// Draws whether or not anyone listens, so that a silent room draws like the one on the screen.
const std::string& AuctionRoom::Pick(const Lines& lines) {
    return lines[size_t(_rng.Next(int(lines.size())))];
}

void AuctionRoom::Say(std::string_view line, int64_t price, std::string_view who, std::string_view name) {
    std::string said(line);
    Fill(said, "{p}", Fmt::Full(price));
    Fill(said, "{w}", who);
    Fill(said, "{n}", name);
    Says.Raise(said);
}

void AuctionRoom::Tick(float dt) {
    if (State == Phase::Done) return;
    LotStep += Running();
    _t += dt;
    switch (State) {
        case Phase::Present:
            if (!Over(dt)) return;
            State = Phase::Bidding;
            Timer = AuctionRules::LotTimer;
            Say(Pick(AuctionLines::Opens()), Price);
            Opened.Raise();
            return;
        case Phase::Bidding:
            return Bidding(dt);
        case Phase::Hammer:
            if (!Over(dt)) return;
            State = Phase::Break;
            _phaseT = 1.8f;
            return;
        case Phase::Break:
            if (Over(dt)) NextLot();
            return;
        case Phase::Done:
            return;
    }
}

void AuctionRoom::NextLot() {
    do ++LotIndex;
    while (Lot() && (Auction::Settled(LotIndex) || _closed >> LotIndex & 1));
    if (Lot()) return BeginLot();
    State = Phase::Done;
    Says.Raise(Loc::T("Phiên đấu giá khép lại. Đa tạ chư vị, hẹn gặp ở phiên sau!"));
    Finished.Raise();
}

void AuctionRoom::BeginLot() {
    _rng = SubtractiveRng(Seed(uint32_t(_seed), uint32_t(LotIndex), 41159));
    _t = 0;
    LotStep = 0;
    Inputs.clear();
    Leader = Nobody;
    Price = Lot()->Start;
    Calls = Bids = 0;
    _nudged = false;
    _lastBid = -99;
    ValueLot();
    State = Phase::Present;
    _phaseT = 3.4f;
    LotShown.Raise(*Lot());
    PresentLot();
}

// What the crowd would pay hangs on the player, the session and the lot alone.
void AuctionRoom::ValueLot() {
    SubtractiveRng rng(Seed(PlayerHash(), Low(Session), uint32_t(LotIndex + 16)));
    for (Bidder& bidder : Crowd) {
        double interest = rng.NextDouble(), u = rng.NextDouble(), angle = rng.NextDouble();
        double worth = DetMath::ExpD(0.22 * Market::Gauss(u, angle)) * double(Lot()->Worth) * double(bidder.Rich);
        bidder.Next = 0;
        bidder.Value = interest < (bidder.Booth ? 0.85 : 0.6) ? std::max<int64_t>(0, ToLong(worth)) : 0;
    }
}

void AuctionRoom::PresentLot() {
    const AuctionLot& lot = *Lot();
    std::string number = Loc::F("Lô thứ {0}", LotIndex + 1);
    if (lot.Own())
        Says.Raise(Loc::F("{0}: {1} — món ký gửi của Nhã gian Thiên Tự!", number, lot.Name));
    else if (lot.Rarity > 4 || lot.S)
        Says.Raise(Loc::F("{0} — chư vị, xin chiêm ngưỡng… {1}! {2}.", number, lot.Name, lot.Desc));
    else if (lot.Rarity == 4)
        Says.Raise(Loc::F("{0}, trân phẩm của phiên: {1}! {2}.", number, lot.Name, lot.Desc));
    else
        Says.Raise(Loc::F("{0}: {1}. {2}.", number, lot.Name, lot.Desc));
}

void AuctionRoom::CallBids() {
    if (Leader == Nobody) {
        if (_nudged || Timer > 7) return;
        _nudged = true;
        Says.Raise(Pick(AuctionLines::Nudges()));
    } else if (Calls == 0 && Timer <= 5) {
        Calls = 1;
        Say(Loc::T("{p}… lần thứ nhất!"), Price);
        Called.Raise(1);
    } else if (Calls == 1 && Timer <= 2.6f) {
        Calls = 2;
        Say(Loc::T("{p}… lần thứ hai! Còn vị nào không?"), Price);
        Called.Raise(2);
    }
}

void AuctionRoom::Bidding(float dt) {
    Timer -= dt;
    CallBids();
    if (Timer <= 0) return Close();
    if (_t - _lastBid < AuctionRules::MinGap) return;
    int64_t price = NextBid();
    if (int who = ChooseBidder(price, dt); who >= 0) CrowdBids(who, price);
}

int AuctionRoom::ChooseBidder(int64_t price, float dt) {
    int chosen = -1;
    float best = 0;
    for (int i = 0; i < int(Crowd.size()); ++i) {
        const Bidder& bidder = Crowd[size_t(i)];
        if (i == Leader || bidder.Value < price || _t < bidder.Next) continue;
        float rate = bidder.Sniper ? (Timer < 2.4f ? 3.2f : 0.05f) : bidder.Eager * (Timer < 4 ? 1.6f : 1.f);
        int64_t start = Lot()->Start;
        double spent = double(price - start) / double(std::max<int64_t>(1, bidder.Value - start + 1));
        float doubt = std::clamp(float(spent), 0.f, 1.f) * -0.35f + 1;
        if (_rng.NextDouble() >= double(rate * dt * doubt)) continue;
        float score = float(_rng.NextDouble()) + (bidder.Booth ? 0.2f : 0.f);
        if (score <= best) continue;
        best = score;
        chosen = i;
    }
    return chosen;
}

void AuctionRoom::CrowdBids(int who, int64_t price) {
    Bidder& bidder = Crowd[size_t(who)];
    bool jump = false;
    if (Leader != Nobody && _rng.NextDouble() < 0.14) {
        int64_t higher = price + Lot()->Step * (2 + _rng.Next(3));
        jump = higher <= bidder.Value;
        if (jump) price = higher;
    }
    int before = Leader;
    Place(who, price, jump);
    bidder.Next = _t + 1.2f + float(_rng.NextDouble()) * 1.5f;
    Say(Pick(jump ? AuctionLines::JumpLines() : AuctionLines::BidLines()), price, Who(bidder));
    double mood = _rng.NextDouble();
    if (before == Player && mood < 0.35)
        Chat.Raise(who, Pick(AuctionLines::TeasePlayer()));
    else if (before >= 0 && mood < 0.2)
        Chat.Raise(before, Pick(AuctionLines::Outbid()));
    else if (mood < 0.24)
        Chat.Raise(who, Pick(jump ? AuctionLines::JumpAsides() : AuctionLines::Asides()));
}

void AuctionRoom::Place(int who, int64_t price, bool jump) {
    Price = price;
    Leader = who;
    Calls = 0;
    ++Bids;
    _lastBid = _t;
    Timer = std::max(Timer, AuctionRules::AfterBid);
    Bid.Raise(who, price, jump);
}

bool AuctionRoom::PlayerBid(int steps) {
    steps = std::max(0, steps);
    if (!Biddable()) return false;
    int64_t price = NextBid() + Lot()->Step * steps;
    if (!CanAfford(price)) return false;
    Inputs.insert(Inputs.end(), {LotStep, OpBid, steps});
    Place(Player, price, steps > 0);
    Say(Pick(AuctionLines::MineLines()), price);
    return true;
}

// Without the player the crowd decides the lot at once: the highest value wins at a step above the second.
void AuctionRoom::Skip() {
    if (!Running()) return;
    Inputs.insert(Inputs.end(), {LotStep, OpSkip, 0});
    int64_t top = 0, second = Leader == Player ? Price : 0;
    int best = Nobody;
    for (int i = 0; i < int(Crowd.size()); ++i) {
        int64_t value = Crowd[size_t(i)].Value;
        second = std::max(second, std::min(value, top));
        if (value <= top) continue;
        top = value;
        best = i;
    }
    int64_t need = Leader == Nobody ? Lot()->Start : Price + Lot()->Step;
    if (best != Nobody && top >= need) {
        Leader = best;
        Price = std::max(need, std::min(top, second + Lot()->Step));
    }
    Close();
}

void AuctionRoom::Close() {
    const AuctionLot& lot = *Lot();
    State = Phase::Hammer;
    _phaseT = 3.8f;
    _closed |= 1 << LotIndex;
    if (Apply) Auction::MarkSettled(LotIndex);

    bool paid = Leader != Player || (Apply ? Auction::Win(&lot, Price) : Auction::CanWin(&lot, Price));
    int winner = paid ? Leader : Nobody;
    if (!paid)
        Says.Raise(Loc::T("Nhã gian Thiên Tự không đủ ngân lượng… lô này xin lưu lại."));
    else if (winner == Nobody)
        Says.Raise(Loc::T("Không vị nào ra giá… lô này xin lưu lại."));
    else
        Say(Loc::T("Lần thứ ba — CHỐT! {n} thuộc về {w} với giá {p}!"), Price, WhoIs(winner), lot.Name);
    if (lot.Cons && Apply) Market::Settle(lot.Cons, winner == Nobody ? 0 : Price);
    if (winner != Nobody) Remarks(winner);
    Winner = winner;
    Hammer.Raise(winner, Price);
}

void AuctionRoom::Remarks(int winner) {
    if (winner >= 0 && _rng.NextDouble() < 0.5) Chat.Raise(winner, Pick(AuctionLines::WinLines()));
    int loser = -1;
    for (int i = 0; i < int(Crowd.size()); ++i) {
        if (i == winner || double(Crowd[size_t(i)].Value) < double(Price) * 0.9) continue;
        if (loser < 0 || _rng.NextDouble() < 0.5) loser = i;
    }
    if (loser >= 0 && _rng.NextDouble() < 0.4) Chat.Raise(loser, Pick(AuctionLines::LoseLines()));
}

void AuctionRoom::Replay(int lot, const std::vector<int>& inputs, int maxSteps) {
    LotIndex = lot;
    BeginLot();
    for (size_t k = 0; Running();) {
        for (; k + 2 < inputs.size() && inputs[k] <= LotStep && Running(); k += 3) {
            if (inputs[k] < LotStep) continue;  // its time is over
            if (inputs[k + 1] == OpBid) PlayerBid(std::clamp(inputs[k + 2], 0, 1000));
            if (inputs[k + 1] == OpSkip) Skip();
        }
        if (!Running()) return;
        if (LotStep >= maxSteps) return Skip();
        Tick(StepDt);
    }
}

}  // namespace Veltrane::Meta
