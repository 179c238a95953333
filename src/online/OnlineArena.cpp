// The arena: whom the player meets there, who attacks meanwhile, and the end of a season.
#include <algorithm>
#include <array>
#include <cmath>

#include "core/G.h"
#include "core/Loc.h"
#include "engine/base/Numbers.h"
#include "meta/HeroStats.h"
#include "online/ArenaRules.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineHash.h"
#include "online/WorldTime.h"

namespace Veltrane::Online {

using OnlineHash::Hash;
using OnlineHash::U01;

// Three opponents: one behind the player in points, one beside, one ahead, and as strong accordingly.
struct Band {
    // Lead over the player in points. The lower end belongs to the band and the upper one does
    // not, so a lead of -40 falls into the middle band.
    int PointsFrom, PointsTo;
    // Factors on the player's own strength, not absolute values.
    double PowerFrom, PowerTo;
};
// Kept in rising order and without gaps. ArenaFighter finds the band by comparing with the upper
// ends of the first two, so another band or another order needs a change there as well.
static constexpr std::array<Band, 3> Bands{{{-260, -40, 0.8, 0.9}, {-40, 70, 0.95, 1.05}, {70, 320, 1.1, 1.28}}};

// Starts the first season, does nothing while one is running, and closes it once its end has been
// reached. The methods that deal out opponents or attacks call it first, so that they work with
// the points of the current season.
void LocalOnlineService::SettleSeason() {
    constexpr int64_t week = ArenaRules::SeasonDays * WorldTime::Day;
    if (!Authority) return;
    ArenaState& arena = G::S().arena;
    int64_t now = WorldTime::Now();
    if (arena.seasonEnd < 1) {
        // The first season lasts for the rest of today and SeasonDays - 1 further days, which puts
        // its end on a midnight. Later ends are whole seasons after this one and keep that hour.
        arena.seasonEnd = WorldTime::NextVnMidnight(now) + week - WorldTime::Day;
        arena.season = std::max(1, arena.season);
        // Points are set only where no fight is on record, so a save that already has results
        // keeps its score.
        if (arena.wins == 0 && arena.losses == 0) arena.points = arena.bestPoints = ArenaRules::StartPoints();
        G::Save();
        return;
    }
    if (now < arena.seasonEnd) return;
    // Recap, mail and messages have to come before the loop below, which overwrites the season
    // number, the points and the counts they quote. A season without a fight passes silently.
    if (arena.wins + arena.losses > 0) {
        arena.recap = {arena.season, arena.points, arena.wins, arena.losses, arena.bestPoints};
        G::S().mail.push_back(ArenaRules::SeasonMail(arena.season, arena.points));
        Announce("system", Loc::F("Luận Kiếm Đài mùa {0} đã khép lại! Phần thưởng mùa đã gửi qua Thư.", arena.season));
        Toast(Loc::F("Luận Kiếm Đài mùa {0} kết thúc — nhận thưởng trong Thư!", arena.season));
    }
    // One round for each season that went by: after three missed ends the points are reset three
    // times and the number rises by three. The limit keeps the loop short when the clock is far
    // ahead.
    for (int i = 0; i < 1000 && now >= arena.seasonEnd; i++) {
        arena.points = ArenaRules::SoftReset(arena.points);
        arena.wins = arena.losses = 0;
        arena.season++;
        arena.seasonEnd += week;
    }
    // Opponents, boards and fighters were all worked out from the old points, so each cache is
    // dropped before listeners are told.
    _picks.OpponentsStale = true;
    _picks.Boards.clear();
    _snapVer++;
    G::Save();
    Changed();
}

// Settling comes before picking because it can move the player's points and mark the opponents
// stale. The size test also covers the first call, when nothing has been picked.
std::vector<PlayerPtr> LocalOnlineService::ArenaOpponents(bool refresh) {
    Refresh(false);
    SettleSeason();
    if (refresh || _picks.OpponentsStale || _picks.Opponents.size() != Bands.size()) PickOpponents();
    std::vector<PlayerPtr> players;
    // The position in the pick order is the band, so the snapshots are made before sorting.
    // Sorting the picks themselves would give people the strength of another band.
    for (int band = 0; const BotPtr& b : _picks.Opponents) players.push_back(ArenaSnap(b, band++));
    std::ranges::stable_sort(players, {}, [](const PlayerPtr& p) { return p->ArenaPoints; });
    return players;
}

void LocalOnlineService::PickOpponents() {
    // The previous opponents are remembered so that newcomers can be preferred to them.
    std::vector<BotPtr> before = std::move(_picks.Opponents), chosen;
    auto in = [](const std::vector<BotPtr>& list, const BotPtr& b) { return std::ranges::find(list, b) != list.end(); };
    for (const Band& band : Bands) {
        std::vector<BotPtr> candidates, fresh;
        BotPtr nearest;
        int nearestBy = 0;
        for (const BotPtr& b : _bots) {
            if (in(chosen, b)) continue;
            int lead = Snap(b)->ArenaPoints - G::S().arena.points;
            // Those seen last time go to candidates and the others to fresh.
            if (lead >= band.PointsFrom && lead < band.PointsTo) (in(before, b) ? candidates : fresh).push_back(b);
            // Distance to the middle of the band, which is -150, 15 and 195 for the three. A
            // previous opponent counts as 40 further away, so one exactly in the middle still
            // loses to a newcomer 39 points off.
            int distance = std::abs(lead - (band.PointsFrom + band.PointsTo) / 2) + (in(before, b) ? 40 : 0);
            if (nearest && distance >= nearestBy) continue;
            nearest = b;
            nearestBy = distance;
        }
        // A single newcomer is enough to shut out the repeats.
        if (!fresh.empty()) candidates = fresh;
        // With nobody inside the band the nearest person steps in. That one is null only when the
        // roster has nobody left to choose.
        if (BotPtr b = candidates.empty() ? nearest : _rng.Pick(candidates)) chosen.push_back(b);
    }
    _picks.Opponents = std::move(chosen);
    _picks.OpponentsStale = false;
}

// Keeps one fighter per person, valid for one _snapVer and one band. If either differs, it is
// built again.
PlayerPtr LocalOnlineService::ArenaSnap(const BotPtr& b, int band) {
    Picks::ArenaFighter& known = _picks.Fighters[b->Index];
    if (known.P && known.Ver == _snapVer && known.Band == band) return known.P;
    const Band& own = Bands[size_t(band)];
    // The day is part of the hash, so a rebuild on the same day gives the same share of the band.
    float u = U01(Hash(_seed ^ 0xB3, uint32_t(b->Index), uint32_t(WorldTime::DayIndex(WorldTime::Now()))));
    // With _power 1000, the first band and u = 0.5 the factor is 0.85 and the target 850.
    double target = std::max(60.0, _power * (own.PowerFrom + (own.PowerTo - own.PowerFrom) * double(u)));
    known = {BuildSnap(*b, target), _snapVer, band};
    return known.P;
}

PlayerPtr LocalOnlineService::ArenaFighter(std::string_view id, bool revenge) {
    Refresh(false);
    BotPtr b = BotById(id);
    if (!b) return nullptr;
    PlayerPtr p = Snap(b);
    // Revenge ignores the distance in points and meets the attacker at ordinary strength, not
    // scaled to a band.
    if (revenge) return p;
    int lead = p->ArenaPoints - G::S().arena.points;
    // Wider than the bands, so that a listed opponent still passes after the points have moved a
    // little.
    if (lead < -400 || lead > 500) return nullptr;
    // A lead of -50 gives band 0, 0 gives band 1 and 100 gives band 2. Leads beyond the outer
    // bands take the nearest one.
    return ArenaSnap(b, lead < Bands[0].PointsTo ? 0 : lead < Bands[1].PointsTo ? 1 : 2);
}

// Works out afterwards which attacks took place since the last check; nothing has to run in the
// meantime.
void LocalOnlineService::UpdateArenaDefense() {
    if (!Authority) return;
    Refresh(false);
    SettleSeason();
    ArenaState& arena = G::S().arena;
    int64_t now = WorldTime::Now();
    // Nobody attacks a player who has not fought this season. The stamp still moves on every half
    // hour, so no long backlog of attacks waits for the first fight.
    if (arena.defChecked < 1 || arena.wins + arena.losses == 0) {
        if (now - arena.defChecked >= 1800) arena.defChecked = now;
        return;
    }
    double hours = double(now - arena.defChecked) / 3600;
    if (hours < 0.5) return;
    arena.defChecked = now;
    // At tier index 3 the rate is 0.5 an hour, so 10 hours bring 5 attacks. However long the
    // absence, 6 is the most.
    int attacks = std::min(6, ToInt(hours * (0.05 * ArenaRules::TierIndex(arena.points) + 0.35)));
    if (attacks < 1) return;

    // Seeded by hour and points, so the same situation plays out the same way. The | 1 keeps the
    // seed from being 0.
    Rng rng(int(Hash(_seed ^ 0xD3, uint32_t(WorldTime::HourIdx(now)), uint32_t(arena.points)) | 1));
    int64_t myPower = std::max<int64_t>(1, G::Hero->Power());
    for (int i = 0; i < attacks; i++) {
        BotPtr attacker;
        // Twelve draws to find somebody within 260 points; if they fail, this attack is dropped.
        for (int draw = 0; draw < 12 && !attacker; draw++) {
            const BotPtr& b = rng.Pick(_bots);
            if (std::abs(ArenaPointsOf(*b, now) - arena.points) <= 260) attacker = b;
        }
        if (!attacker) continue;
        PlayerPtr p = Snap(attacker);
        bool held = rng.Chance(std::clamp(ArenaRules::WinChance(myPower, p->Power) + 0.12f, 0.f, 1.f));
        int change = ArenaRules::Delta(arena.points, ArenaPointsOf(*attacker, now), held);
        // Defence moves fewer points than a fight of one's own: +20 becomes 6 and -15 becomes -7.
        // At least one point always changes hands in the calculation.
        change = held ? std::max(1, change / 3) : std::min(-1, change / 2);
        arena.points = std::max(0, arena.points + change);
        // Places the attack at random within the time that has passed, which is why the log has to
        // be sorted afterwards.
        int64_t ago = ToLong(hours * double(rng.Value()) * 3600);
        arena.log.push_back(
            std::make_shared<ArenaDefense>(ArenaDefense{attacker->Id, p->Name, change, held, false, now - ago}));
    }
    std::ranges::stable_sort(arena.log, {}, [](const auto& entry) { return entry->time; });
    // The oldest entries stand in front, so 25 entries lose their first 5.
    if (arena.log.size() > 20) arena.log.erase(arena.log.begin(), arena.log.end() - 20);
    ArenaChanged();
}

// Returns the change that really took place: with 5 points and a loss of 12 the score stops at 0
// and the result is -5. Without an opponent the fight counts as one between equals.
int LocalOnlineService::ReportArenaResult(const PlayerPtr& opponent, bool won) {
    ArenaState& arena = G::S().arena;
    int before = arena.points;
    arena.points = std::max(0, before + ArenaRules::Delta(before, opponent ? opponent->ArenaPoints : before, won));
    (won ? arena.wins : arena.losses)++;
    arena.bestPoints = std::max(arena.bestPoints, arena.points);
    int change = arena.points - before;
    if (ArenaRules::TierIndex(arena.points) > ArenaRules::TierIndex(before))
        Announce("system", Loc::F("{0} thăng hạng {1} tại Luận Kiếm Đài!", G::S().playerName,
                                  ArenaRules::TierName(arena.points)));
    ArenaChanged();
    return change;
}

// The caches are dropped before Changed, so a listener that reads at once gets new data. Callers
// finish their edits first, because the save is written here.
void LocalOnlineService::ArenaChanged() {
    _picks.Boards.erase(int(Board::Arena));
    _picks.OpponentsStale = true;
    G::Save();
    Changed();
}

}  // namespace Veltrane::Online
