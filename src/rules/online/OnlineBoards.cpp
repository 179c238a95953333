// The leaderboards: everyone by one figure.
#include <algorithm>

#include "online/LocalOnlineService.h"
#include "online/WorldTime.h"

namespace Veltrane::Online {

static int64_t ScoreOf(const PlayerSnapshot& p, Board board) {
    switch (board) {
        case Board::Stage:
            return p.StageMax;
        case Board::Tower:
            return p.TowerFloor;
        case Board::Arena:
            return p.ArenaPoints;
        default:
            return p.Power;
    }
}

static bool Before(const LeaderEntry& a, const LeaderEntry& b) {
    if (a.Score != b.Score) return a.Score > b.Score;
    if (a.P->Power != b.P->Power) return a.P->Power > b.P->Power;
    if (a.IsMe != b.IsMe) return a.IsMe;
    return a.P->Id < b.P->Id;
}

std::vector<LeaderEntry> LocalOnlineService::Leaderboard(Board board) {
    constexpr size_t shown = 50;
    Refresh(false);
    if (board == Board::Arena) SettleSeason();
    double now = WorldTime::RealNow();
    CachedBoard& known = _boards[board];
    if (known.Ver == _snapVer && now - known.At < 3) return known.Rows;

    std::vector<LeaderEntry> rows;
    auto add = [&](const PlayerPtr& p, bool isMe) { rows.push_back({0, p, ScoreOf(*p, board), isMe}); };
    for (const BotPtr& b : _bots) add(Snap(b), false);
    add(Me(), true);
    std::ranges::sort(rows, Before);
    for (int rank = 1; LeaderEntry & row : rows) row.Rank = rank++;
    LeaderEntry mine = *std::ranges::find(rows, true, &LeaderEntry::IsMe);
    rows.resize(std::min(rows.size(), shown));
    if (size_t(mine.Rank) > shown) rows.push_back(mine);
    known = {rows, now, _snapVer};
    return rows;
}

}  // namespace Veltrane::Online
