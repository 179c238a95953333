#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "data/ClanDefs.h"
#include "meta/Reward.h"
#include "online/OnlineRecords.h"

namespace Veltrane::Meta {

// The player's sect: its buildings and funds, and what a member does there. Outside a sect everything answers with
// nothing. A refusal leaves the save as it was.
struct Sect {
    static constexpr std::string_view ChinhDien = "chinhdien", TangKinh = "tangkinh", ToSu = "tosu", BaoKho = "baokho",
                                      DienVo = "dienvo", NhiemVu = "nhiemvu", LinhDien = "linhdien",
                                      ThanThu = "thanthu", TuLinh = "tulinh";
    static constexpr std::array<std::string_view, 8> BuildOrder{TangKinh, ToSu,    NhiemVu, BaoKho,
                                                                LinhDien, ThanThu, DienVo,  TuLinh};
    static constexpr std::array<int, 8> JoinLag{0, 0, 1, 1, 1, 1, 2, 2};  // levels below the sect's for a newcomer
    static constexpr int LogMax = 40;
    static constexpr int DonationLog = 5;

    // Buildings, funds and the turn of the day (Sect.cpp)
    static const ClanDef* Def();
    static ClanState* C();
    static bool In();
    static int64_t Now();
    static void Init();
    static void Tick();
    static void EnsureDay();
    static int Level(std::string_view id);
    static void SetLevel(ClanState& c, std::string_view id, int lv);
    static const ClanBuildingDef* Building(std::string_view id);
    static int MaxLevel();
    static std::string GradeName(int lv);
    static int64_t UpgradeCost(std::string_view id, int lv);
    static bool Governs();
    static std::string UpgradeBlock(std::string_view id);  // why not; empty when it can rise
    static bool Upgrade(std::string_view id);
    static void EnsureBuildings(ClanState& c);
    static double MembersFundsPerDay();
    static void Accrue(ClanState& c, int64_t now);
    static void AddFunds(int64_t amount);
    static float Keen(std::string_view memberId);
    static int64_t HourGold(float hours);
    static float WeekFrac();
    static void Log(ClanState* c, const std::string& text, int kind);

    // Contribution and standing (SectStanding.cpp)
    static void Credit(int contrib);
    static int64_t LifeContrib();
    static int RealmIndexOf(int realmStep);
    static int RankOf(int64_t contrib, int realmStep);
    static int Rank();
    static int SeatFloor(int role);
    static int Standing();
    static const ClanRankDef& RankDef(int r);
    static std::string RankName(int r) { return RankDef(r).name; }
    static std::string Title();
    static std::string TitleColor();
    static int TitleToken();
    static int RankOfMember(const ClanMember& m);
    static std::string NextRankNeed();
    static int PositionFor(const ClanState* c);
    static int TakeRankUp();  // the new rank, or -1
    static void BankContrib(ClanState* c);
    static Reward StipendReward();
    static bool ClaimStipend();
    static void Pay(const Reward& reward);

    // Rites, scripture floors, treasury and array (SectRites.cpp)
    static bool BaiTo();
    static bool Blessed();
    struct Blessing {
        float atk = 0, gold = 0;
    };
    static Blessing BlessingOffered();  // to whoever bows today
    static float BlessAtk();
    static float BlessGold();
    static int64_t IncenseCost(const ClanDonateDef& d);
    static bool Incense(const ClanDonateDef* d);
    static const std::vector<ClanFloorDef>& Floors();
    static bool FloorOpen(int floor, std::string& why);
    static int TechCap(const ClanTechDef& t);
    static bool TechAffordable();
    static bool ShelfOpen(const ClanShopDef* s, std::string& why);
    static void EnsureShopPeriod(ClanState& c);
    static int BoughtLeft(const ClanShopDef* s);
    static bool Buy(const ClanShopDef* s);
    static float ArrayIdleBonus();
    static float ArrayTuViBonus();
    static bool Guard();

    // Missions (SectMissions.cpp)
    static int MissionSlots();
    static bool KindOpen(const ClanMissionDef& d);
    static int RollGrade(uint32_t h);
    static SectMission RollOne(uint32_t h, std::unordered_set<int>& taken);
    static void RollMissions(ClanState& c, const std::string& day);
    static void OnGameEvent(const std::string& ev, int amount);
    static const ClanMissionDef& MissionDef(const SectMission& m);
    static const ClanGradeDef& GradeDef(int g);
    static std::string MissionText(const SectMission& m);
    static Reward MissionReward(const SectMission& m);
    static int MissionExp(const SectMission& m);
    static int MissionFunds(const SectMission& m);
    static int MissionsClaimable();
    static bool ClaimMission(int i);
    static int RefreshCost();
    static bool RefreshMissions();
    static Reward WeekChestReward();
    static bool ClaimWeekChest();

    // The spirit garden (SectGarden.cpp)
    struct HelpTarget {
        PlayerPtr P;
        std::string Seed;
        int Index = 0;
        bool Done = false;
    };
    static int PlotsAt(int fieldLevel);
    static int PlotCount();
    static float GrowSpeed();
    static const ClanSeedDef* Seed(std::string_view id);
    static bool SeedOpen(const ClanSeedDef* s, std::string& why);
    static int64_t GrowSeconds(const ClanSeedDef* s);
    static RecordList<SectPlot>& Plots();  // only inside a sect
    static std::shared_ptr<SectPlot> Plot(int i);
    static int MateWaters(const SectPlot& p, int64_t now);
    static int64_t RipeAt(const SectPlot& p);
    static bool Ripe(const SectPlot& p);
    static bool Plant(int i, std::string_view seedId);
    static int WatersLeft();
    static bool Water(int i);
    static int Yield(const ClanSeedDef& s);
    static Reward HarvestReward(const SectPlot& p);
    static std::optional<Reward> Harvest(int i);
    static bool GardenPending();
    static int HelpCount();
    static std::vector<HelpTarget> HelpTargets();
    static int HelpsLeft();
    static bool Help(int index);

    // Duels inside the sect (SectDuels.cpp). An empty week means this one, a negative number today's state.
    struct TyVoEntry {
        PlayerPtr P;
        int Points = 0;
        int Rank = 0;
        bool Me = false;
    };
    static double AvgPower(const std::vector<ClanMember>& members);
    static int BotTyVo(const PlayerSnapshot& p, std::string_view week, float frac, double avg);
    static std::vector<TyVoEntry> TyVoBoard(std::string_view week = {}, float frac = -1, int myPoints = -1);
    static int TyVoLeft();
    static std::vector<TyVoEntry> TyVoRivals();
    static int TyVoGain(const TyVoEntry& rival, bool won);
    static bool BeginTyVo();
    static int TyVoReport(const TyVoEntry& rival, bool won);
    static Reward TyVoPrize(int rank);
    static void SettleTyVo(ClanState& c, const std::string& newWeek);
    static void PostPrize(const std::string& id, const std::string& title, const std::string& body,
                          const Reward& prize);

    // The war between sects (SectWar.cpp)
    struct WarSect {
        std::string Id, Name;
        int Emblem = 0, Level = 0, Members = 0;
        int Rank = 0;
        int64_t Power = 0, Points = 0;
        bool Mine = false;
    };
    static std::vector<WarSect> WarBracket(std::string_view week = {}, float frac = -1, int64_t myPoints = -1);
    static int64_t SectWarPace(const ClanInfo& s, std::string_view week, float frac, bool mine);
    static int WarLeft();
    static std::vector<PlayerPtr> WarTargets(const WarSect& s);
    static int WarGain(const PlayerSnapshot* opp, bool won);
    static bool BeginWar();
    static int WarReport(const PlayerSnapshot* opp, bool won);
    static Reward WarPrize(int rank, int64_t myPoints);
    static void SettleWar(ClanState& c, const std::string& newWeek);

    // Leaving and joining again (SectLeave.cpp)
    static const ClanLeaveDef* Leave();
    static int64_t JoinLockLeft();
    static int RecentLeaves();
    static int NextLeaveHours();
    static void OnLeave();
    static bool MayJoin(bool toast);
    static std::string LongSpan(int64_t seconds);
    static std::string ShortSpan(int64_t seconds);
    static std::string HoursText(int hours);

    // What happened and what waits (SectChronicle.cpp)
    static std::vector<SectLog> Chronicle();
    static bool Pending(std::string_view building);
    static bool AnyPending();
};

}  // namespace Veltrane::Meta
