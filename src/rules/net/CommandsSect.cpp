#include <algorithm>

#include "core/G.h"
#include "meta/ProgressSystem.h"
#include "meta/Sect.h"
#include "net/CommandFamilies.h"
#include "online/ClanRules.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineText.h"

namespace Veltrane::Net::TxCommands {

namespace {

std::string Id(const TxArgs& args) {
    return args.Str("id", 32);
}

int Place(const TxArgs& args) {
    return args.Int("i", 0, 63);
}

void Found(const TxArgs& args) {
    Allow(G::Progress->IsUnlocked(Feature::Clan) && !Sect::In());
    std::string name = OnlineText::Clean(args.Str("name", 64), ClanRules::NameMax);
    if (!OnlineText::ValidateName(name, ClanRules::NameMin, ClanRules::NameMax).empty()) throw TxFail("bad_name");
    std::string notice = args.OptionalStr("notice", 240);
    Allow(World().CreateClan(name, args.Int("emblem", 0, 63), notice));
    Sect::Tick();
}

void Join(const TxArgs& args) {
    std::string id = Who(args);
    Allow(G::Progress->IsUnlocked(Feature::Clan) && !Sect::In() && Sect::MayJoin(true) && World().JoinClan(id));
    Sect::Tick();
    // A newcomer's old standing is no promotion.
    if (ClanState* clan = Sect::C()) clan->rankShown = std::max(clan->rankShown, Sect::Rank());
}

void LeaveSect() {
    Allow(Sect::In());
    World().LeaveClan();
}

void UpgradeBuilding(const TxArgs& args) {
    std::string id = Id(args);
    Known("id", Sect::Building(id));
    Allow(Sect::Upgrade(id));
}

Reward ClaimStipend() {
    Reward reward = Sect::StipendReward();
    Allow(Sect::ClaimStipend());
    return reward;
}

Reward ClaimMission(const TxArgs& args) {
    int i = Place(args);
    const auto& missions = Sect::C()->missions;
    Reward reward = i < int(missions.size()) ? Sect::MissionReward(*missions[size_t(i)]) : Reward();
    Allow(Sect::ClaimMission(i));
    return reward;
}

Reward ClaimWeekChest() {
    Reward reward = Sect::WeekChestReward();
    Allow(Sect::ClaimWeekChest());
    return reward;
}

void Plant(const TxArgs& args) {
    int plot = Place(args);
    Allow(Sect::Plant(plot, args.Str("seed", 32)));
}

}  // namespace

CommandTable SectCommands() {
    return {
        {"clan_create", "name notice emblem", nullptr, Found},
        {"clan_join", "id", nullptr, Join},
        {"clan_leave", "", nullptr, LeaveSect},
        {"clan_notice", "text", InSect,
         [](const TxArgs& args) { Allow(World().SetClanNotice(args.Str("text", 240))); }},
        {"clan_signin", "", InSect, [] { Allow(Sect::BaiTo()); }},
        {"clan_donate", "id", InSect,
         [](const TxArgs& args) { Allow(Sect::Incense(Known("id", ClanRules::Donate(Id(args))))); }},
        {"clan_tech", "id", InSect, [](const TxArgs& args) { Allow(World().ClanUpgradeTech(Id(args))); }},
        {"clan_buy", "id", InSect,
         [](const TxArgs& args) { Allow(Sect::Buy(Known("id", ClanRules::Shop(Id(args))))); }},

        {"sect_upgrade", "id", InSect, UpgradeBuilding},
        {"sect_stipend", "", InSect, ClaimStipend},
        {"sect_mission", "i", InSect, ClaimMission},
        {"sect_missions_refresh", "", InSect, [] { Allow(Sect::RefreshMissions()); }},
        {"sect_week_chest", "", InSect, ClaimWeekChest},
        {"sect_plant", "i seed", InSect, Plant},
        {"sect_water", "i", InSect, [](const TxArgs& args) { Allow(Sect::Water(Place(args))); }},
        {"sect_harvest", "i", InSect, [](const TxArgs& args) { return Granted(Sect::Harvest(Place(args))); }},
        {"sect_help", "i", InSect, [](const TxArgs& args) { Allow(Sect::Help(args.Int("i", 0, 15))); }},
        {"sect_guard", "", InSect, [] { Allow(Sect::Guard()); }},
        {"sect_rank_seen", "", InSect, [] { return CountOut{Sect::TakeRankUp()}; }},
    };
}

}  // namespace Veltrane::Net::TxCommands
