#include <algorithm>

#include "core/Events.h"
#include "core/Fmt.h"
#include "core/G.h"
#include "core/TimeUtil.h"
#include "engine/base/Numbers.h"
#include "meta/Lists.h"
#include "meta/Sect.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineHash.h"
#include "save/SaveManager.h"

namespace Veltrane::Meta {

namespace {

bool DuelsOn() {
    return Sect::In() && Sect::Def() && Sect::Def()->tyvo.daily > 0;
}

int Start() {
    return Sect::Def() && Sect::Def()->tyvo.start ? Sect::Def()->tyvo.start : 1000;
}

void Unbook(ClanState& c) {
    if (c.tyvoBooking) c.tyvoPoints += c.tyvoBooked;
    c.tyvoBooked = 0;
    c.tyvoBooking = false;
}

}  // namespace

double Sect::AvgPower(const std::vector<ClanMember>& members) {
    double sum = 0;
    int count = 0;
    for (const ClanMember& member : members) {
        if (!member.P) continue;
        sum += double(member.P->Power);
        ++count;
    }
    return count ? std::max(1.0, sum / count) : 1;
}

// What a member has won by this share of the week follows from who it is, not from fights.
int Sect::BotTyVo(const PlayerSnapshot& p, std::string_view week, float frac, double avg) {
    float u = OnlineHash::U01(OnlineHash::Hash(OnlineHash::Fnv(p.Id), OnlineHash::Fnv(week), 21593));
    float ratio = std::clamp(float(double(p.Power) / avg), 0.3f, 1.8f);
    float won = (Keen(p.Id) * 170 + 30) * (u * 0.8f + 0.6f) * (ratio * 0.45f + 0.55f) * 7 * frac * 0.5f;
    return Start() + ToInt(RoundEven(double(won)));
}

std::vector<Sect::TyVoEntry> Sect::TyVoBoard(std::string_view week, float frac, int myPoints) {
    std::vector<TyVoEntry> board;
    if (!In() || !G::Online) return board;
    std::string thisWeek = week.empty() ? TimeUtil::WeekKey() : std::string(week);
    if (frac < 0) frac = WeekFrac();
    if (myPoints < 0) myPoints = C()->tyvoPoints;

    auto members = G::Online->ClanMembers();
    double avg = AvgPower(members);
    for (const ClanMember& member : members) {
        if (!member.P) continue;
        bool me = member.P->Id == G::S().playerId;
        board.push_back({member.P, me ? myPoints : BotTyVo(*member.P, thisWeek, frac, avg), 0, me});
    }
    std::ranges::stable_sort(
        board, [](const auto& a, const auto& b) { return a.Points != b.Points ? a.Points > b.Points : a.Me && !b.Me; });
    for (size_t i = 0; i < board.size(); ++i) board[i].Rank = int(i) + 1;
    return board;
}

int Sect::TyVoLeft() {
    return DuelsOn() ? std::max(0, Def()->tyvo.daily - C()->tyvoToday) : 0;
}

// Up to three of those who stand nearest on the board.
std::vector<Sect::TyVoEntry> Sect::TyVoRivals() {
    std::vector<TyVoEntry> near, rivals;
    auto board = TyVoBoard();
    int count = int(board.size()), mine = int(std::ranges::find(board, true, &TyVoEntry::Me) - board.begin());
    if (mine == count) return rivals;
    for (int step = 1; step < count && near.size() < 8; ++step)
        for (int place : {mine - step, mine + step})
            if (place >= 0 && place < count) near.push_back(board[size_t(place)]);

    uint32_t h = OnlineHash::Hash(OnlineHash::Fnv(C()->day + G::S().playerId), uint32_t(C()->tyvoToday), 21078);
    for (uint32_t draw = 0; draw < 3 && !near.empty(); ++draw) {
        size_t index = OnlineHash::Index(h ^ (977 * draw), near.size(), 5 - draw);
        rivals.push_back(near[index]);
        near.erase(near.begin() + std::ptrdiff_t(index));
    }
    std::ranges::stable_sort(rivals, std::greater(), &TyVoEntry::Points);
    return rivals;
}

int Sect::TyVoGain(const TyVoEntry& rival, bool won) {
    if (!DuelsOn()) return 0;
    if (!won) return Def()->tyvo.lose;
    return Def()->tyvo.win + std::clamp((rival.Points - C()->tyvoPoints) / 20, -8, 20);
}

// The loss is taken in advance, so that walking out of a fight saves nothing.
bool Sect::BeginTyVo() {
    if (!DuelsOn()) return false;
    EnsureDay();
    if (TyVoLeft() <= 0) {
        Events::ShowToast(Loc::T("Hôm nay đã hết lượt Tỷ Võ"));
        return false;
    }
    ClanState& c = *C();
    ++c.tyvoToday;
    int before = c.tyvoPoints;
    c.tyvoPoints = std::max(0, before + std::min(0, Def()->tyvo.lose));
    c.tyvoBooked = before - c.tyvoPoints;
    c.tyvoBooking = true;
    G::SaveMgr->Urgent();
    return true;
}

int Sect::TyVoReport(const TyVoEntry& rival, bool won) {
    if (!DuelsOn()) return 0;
    EnsureDay();
    ClanState& c = *C();
    Unbook(c);
    int gain = TyVoGain(rival, won);
    c.tyvoPoints = std::max(0, c.tyvoPoints + gain);
    c.tyvoWins += won;
    Credit(won ? 20 : 5);
    Events::Track("tyvo", 1);
    G::Save();
    Events::RaiseSocial();
    return gain;
}

Reward Sect::TyVoPrize(int rank) {
    struct Row {
        int last, gem, contrib, shard;
    };
    static constexpr Row rows[] = {
        {1, 200, 500, 3}, {2, 120, 300, 1}, {3, 80, 300, 1}, {10, 30, 200, 0}, {INT32_MAX, 0, 80, 0}};
    const Row& row = rank < 1 ? rows[2] : *std::ranges::find_if(rows, [&](const Row& r) { return rank <= r.last; });
    float f = 1 + 0.1f * float(std::max(1, Level(DienVo)) - 1);
    Reward prize;
    prize.Add("gem", ToLong(float(row.gem) * f));
    prize.Add("contrib", ToLong(float(row.contrib) * f));
    prize.Add("shardS", row.shard);
    return prize;
}

void Sect::SettleTyVo(ClanState& c, const std::string& newWeek) {
    if (!c.tyvoWeek.empty() && (c.tyvoWins > 0 || c.tyvoPoints != Start())) {
        auto board = TyVoBoard(c.tyvoWeek, 1, c.tyvoPoints);
        auto me = std::ranges::find(board, true, &TyVoEntry::Me);
        int rank = me == board.end() ? int(board.size()) : me->Rank;
        bool first = rank == 1;
        PostPrize(
            "sect_tyvo_" + c.id + "_" + c.tyvoWeek,
            Loc::F("Tỷ Võ Nội Môn · {0}", first ? Loc::T("Khôi Thủ!") : Loc::F("Hạng {0}", rank)),
            Loc::F("Tỷ Võ tuần qua khép lại. Đạo hữu đứng hạng {0}/{1} với {2} điểm ({3} trận thắng).{4}", rank,
                   board.size(), Fmt::Num(c.tyvoPoints), c.tyvoWins,
                   first ? Loc::T(" Toàn tông kính phục vị Khôi Thủ!") : Loc::T(" Tuần này hãy tranh ngôi Khôi Thủ!")),
            TyVoPrize(rank));
        if (first) Log(&c, Loc::F("{0} đoạt ngôi Khôi Thủ Tỷ Võ.", G::S().playerName), 3);
    }
    c.tyvoWeek = newWeek;
    c.tyvoPoints = Start();
    c.tyvoWins = c.tyvoBooked = 0;
    c.tyvoBooking = false;
}

// One letter for each id, however often a week is settled.
void Sect::PostPrize(const std::string& id, const std::string& title, const std::string& body, const Reward& prize) {
    if (FindId(G::S().mail, id)) return;
    const std::string from = C()->name.empty() ? Loc::T("Diễn Võ Trường") : C()->name;
    G::S().mail.push_back(NewLetter({.id = id, .title = title, .body = body, .from = from}, prize));
}

}  // namespace Veltrane::Meta
