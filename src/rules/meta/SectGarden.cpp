#include <algorithm>
#include <bit>

#include "core/Events.h"
#include "core/G.h"
#include "engine/base/Clock.h"
#include "engine/base/Numbers.h"
#include "meta/Lists.h"
#include "meta/Sect.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineHash.h"
#include "online/WorldTime.h"

namespace Veltrane::Meta {

namespace {

constexpr int64_t mateSaves = 900;
constexpr int helpTargetsMost = 6;

double helpCountedAt = -999;
int helpCount = 0;

uint32_t Planted(const SectPlot& p) {
    return uint32_t(p.planted) & 0x7FFFFFFF;
}

}  // namespace

int Sect::PlotsAt(int fieldLevel) {
    const auto& garden = Def()->garden;
    int count = garden.plotsBase + ToInt(garden.plotsPer * float(fieldLevel - 1));
    return std::max(1, std::min(count, garden.plotsMax));
}

int Sect::PlotCount() {
    return In() && Def() ? PlotsAt(Level(LinhDien)) : 0;
}

float Sect::GrowSpeed() {
    return In() && Def() ? 1 + Def()->garden.speedPer * float(Level(LinhDien) - 1) : 1;
}

const ClanSeedDef* Sect::Seed(std::string_view id) {
    return Def() && !id.empty() ? FindDef(Def()->seeds, id) : nullptr;
}

bool Sect::SeedOpen(const ClanSeedDef* s, std::string& why) {
    why.clear();
    if (!s) return false;
    if (Level(LinhDien) < s->field) {
        why = Loc::F("Linh Điền cấp {0}", s->field);
        return false;
    }
    if (Standing() >= s->rank) return true;
    why = RankName(s->rank);
    return false;
}

int64_t Sect::GrowSeconds(const ClanSeedDef* s) {
    return s ? ToLong(s->hours * 3600 / GrowSpeed()) : 0;
}

RecordList<SectPlot>& Sect::Plots() {
    auto& plots = C()->plots;
    while (int(plots.size()) < PlotCount()) plots.push_back(std::make_shared<SectPlot>());
    return plots;
}

std::shared_ptr<SectPlot> Sect::Plot(int i) {
    return i >= 0 && i < PlotCount() ? Plots()[size_t(i)] : nullptr;
}

// Two of the sect may water each planting, somewhere between a quarter and three quarters of its time.
int Sect::MateWaters(const SectPlot& p, int64_t now) {
    int64_t grow = GrowSeconds(Seed(p.seed));
    if (!In() || grow <= 0) return 0;
    uint32_t h = OnlineHash::Hash(OnlineHash::Fnv(C()->id), Planted(p), 31354);
    int count = 0;
    for (uint32_t mate = 0; mate < 2; ++mate) {
        if (OnlineHash::U01(h ^ (256 + mate)) > 0.6f) continue;
        float part = OnlineHash::U01(h ^ (512 + mate)) * 0.5f + 0.25f;
        if (p.planted + ToLong(part * float(grow)) <= now) ++count;
    }
    return count;
}

int64_t Sect::RipeAt(const SectPlot& p) {
    if (p.seed.empty()) return 0;
    return p.planted + GrowSeconds(Seed(p.seed)) - p.water - mateSaves * MateWaters(p, Now());
}

bool Sect::Ripe(const SectPlot& p) {
    return !p.seed.empty() && Now() >= RipeAt(p);
}

bool Sect::Plant(int i, std::string_view seedId) {
    auto plot = Plot(i);
    auto seed = Seed(seedId);
    if (!plot || !seed || !plot->seed.empty()) return false;
    if (std::string why; !SeedOpen(seed, why)) {
        Events::ShowToast(Loc::F("Cần {0}", why));
        return false;
    }
    *plot = SectPlot{seed->id, Now(), 0, 0};
    G::Save();
    return true;
}

int Sect::WatersLeft() {
    return In() && Def() ? std::max(0, Def()->garden.water - C()->watersToday) : 0;
}

bool Sect::Water(int i) {
    auto plot = Plot(i);
    if (!plot || plot->seed.empty() || Ripe(*plot)) return false;
    EnsureDay();
    if (WatersLeft() <= 0) {
        Events::ShowToast(Loc::T("Hôm nay đã hết Linh Tuyền"));
        return false;
    }
    ++C()->watersToday;
    plot->water += Def()->garden.waterMinutes * 60;
    G::Save();
    return true;
}

int Sect::Yield(const ClanSeedDef& s) {
    return std::max(1, ToInt(RoundEven(s.per * float(Level(LinhDien) - 1) + float(s.base))));
}

Reward Sect::HarvestReward(const SectPlot& p) {
    Reward reward;
    auto seed = Seed(p.seed);
    if (!seed) return reward;
    int lv = Level(LinhDien);
    reward.Add(seed->item, Yield(*seed));
    float luck = OnlineHash::U01(OnlineHash::Hash(Planted(p), 19537, 0));
    if (luck < 0.02f * float(lv) + 0.15f) reward.Add("pill", lv / 3 + 1);
    return reward;
}

std::optional<Reward> Sect::Harvest(int i) {
    auto plot = Plot(i);
    if (!plot || !Ripe(*plot)) return {};
    Reward reward = HarvestReward(*plot);
    reward.Grant();
    if (auto seed = Seed(plot->seed); seed && seed->hours >= 12)
        Log(C(), Loc::F("{0} thu hoạch {1}.", G::S().playerName, seed->name), 3);
    plot->seed.clear();
    plot->planted = plot->water = 0;
    Events::Track("garden", 1);
    G::Save();
    Events::RaiseSocial();
    return reward;
}

bool Sect::GardenPending() {
    if (!In() || !Def()) return false;
    for (int i = 0; i < PlotCount(); ++i)
        if (auto plot = Plot(i); plot->seed.empty() || Ripe(*plot)) return true;
    return C()->helpsToday == 0 && Def()->garden.help > 0 && HelpCount() > 0;
}

// Counting walks through all members, and marks ask often.
int Sect::HelpCount() {
    double passed = Clock::unscaledTime - helpCountedAt;
    if (passed >= 0 && passed < 30) return helpCount;
    helpCountedAt = Clock::unscaledTime;
    return helpCount = int(HelpTargets().size());
}

std::vector<Sect::HelpTarget> Sect::HelpTargets() {
    std::vector<HelpTarget> targets;
    if (!In() || !Def() || Def()->seeds.empty() || !G::Online) return targets;
    const auto& seeds = Def()->seeds;
    uint32_t day = uint32_t(WorldTime::DayIndex(Now()));
    for (const ClanMember& member : G::Online->ClanMembers()) {
        if (!member.P || member.P->Id == G::S().playerId) continue;
        uint32_t h = OnlineHash::Hash(OnlineHash::Fnv(member.P->Id), day, 18501);
        if (OnlineHash::U01(h) > Keen(member.P->Id) * 0.4f + 0.35f) continue;
        size_t seed = OnlineHash::Index(h ^ 0x55, seeds.size(), 3);
        int index = int(targets.size());
        targets.push_back({member.P, seeds[seed].name, index, (C()->helpsToday >> index & 1) != 0});
        if (index + 1 == helpTargetsMost) break;
    }
    return targets;
}

int Sect::HelpsLeft() {
    return In() && Def() ? std::max(0, Def()->garden.help - std::popcount(uint32_t(C()->helpsToday) & 0xFFFF)) : 0;
}

bool Sect::Help(int index) {
    if (!In() || !Def()) return false;
    EnsureDay();
    if (HelpsLeft() < 1) {
        Events::ShowToast(Loc::F("Hôm nay đã giúp đủ {0} lần", Def()->garden.help));
        return false;
    }
    if (index < 0 || index > 15 || index >= int(HelpTargets().size()) || C()->helpsToday >> index & 1) return false;
    C()->helpsToday |= 1 << index;
    Credit(Def()->garden.helpContrib);
    G::Save();
    return true;
}

}  // namespace Veltrane::Meta
