// Strangers that other places ask for: bidders, holders and raiders of spirit veins, visitors. A key decides who.
#include <algorithm>

#include "core/G.h"
#include "data/GameData.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineHash.h"
#include "online/WorldTime.h"

namespace Veltrane::Online {

using OnlineHash::Fnv;
using OnlineHash::Hash;
using OnlineHash::U01;

// Whoever is online takes a seat first.
std::vector<PlayerPtr> LocalOnlineService::AuctionCrowd(int64_t session, int count) {
    Refresh(false);
    std::vector<std::pair<float, BotPtr>> seats;
    for (const BotPtr& b : _bots) {
        float luck = U01(Hash(_seed ^ 0xA7C1, uint32_t(b->Index), uint32_t(session & 0x7FFFFFFF)));
        seats.emplace_back(luck + (BotOnline(*b) ? 0.7f : 0.f), b);
    }
    std::ranges::stable_sort(seats, std::greater(), [](const auto& seat) { return seat.first; });
    seats.resize(std::min(seats.size(), size_t(std::max(0, count))));
    std::vector<PlayerPtr> crowd;
    for (const auto& [luck, b] : seats) crowd.push_back(Snap(b));
    return crowd;
}

PlayerPtr LocalOnlineService::VeinBot(uint32_t h, int grade) {
    const BotPtr& b = _bots[OnlineHash::Mix(h) % _bots.size()];
    const auto& grades = G::Data->Meta.veins.grades;
    if (grades.empty()) return Snap(b);
    const VeinGradeDef& g = grades[size_t(std::clamp(grade, 0, int(grades.size()) - 1))];
    double strength = double(g.powLo) + double(g.powHi - g.powLo) * double(U01(h ^ 0x77));
    return BuildSnap(*b, std::max(60.0, _typical * strength));
}

PlayerPtr LocalOnlineService::VeinOwner(std::string_view nodeId, int grade) {
    Refresh(false);
    int64_t day = WorldTime::DayIndex(WorldTime::Now());
    if (day != _veinOwnerDay || _snapVer != _veinOwnerVer) {
        _veinOwners.clear();
        _veinOwnerDay = day;
        _veinOwnerVer = _snapVer;
    }
    auto [entry, isNew] = _veinOwners.try_emplace(std::string(nodeId));
    if (!isNew) return entry->second;
    uint32_t h = Hash(_seed ^ 0x5EA1, Fnv(nodeId), uint32_t(day));
    const VeinDef& veins = G::Data->Meta.veins;
    bool free = grade <= 1 && U01(h) < veins.freeChance;
    if (!free) entry->second = VeinBot(h, grade);
    return entry->second;
}

PlayerPtr LocalOnlineService::VeinRaider(std::string_view nodeId, int grade, int64_t hour) {
    Refresh(false);
    return VeinBot(Hash(_seed ^ 0xBAD5, Fnv(nodeId), uint32_t(hour)), grade);
}

PlayerPtr LocalOnlineService::HourVisitor(uint32_t key) {
    Refresh(false);
    return _bots.empty() ? nullptr : Snap(_bots[OnlineHash::Mix(key) % _bots.size()]);
}

}  // namespace Veltrane::Online
