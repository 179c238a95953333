#pragma once
#include <string>
#include <vector>

#include "data/DisplayText.h"

namespace Veltrane::Data {
struct ClanLevelDef {
    int lv = 0;
    int exp = 0;
    int members = 0;
    DisplayText name;
};

struct ClanLeaveDef {
    std::vector<int> hours;
    int windowDays = 30;
};

struct ClanDonateDef {
    std::string id;
    DisplayText name;
    std::string currency;
    int cost = 0;
    int contrib = 0;
    int exp = 0;
    int funds = 0;
};

struct ClanTechDef {
    std::string id;
    DisplayText name;
    std::string stat;
    float per = 0;
    int max = 0;
    int cost = 0;
    int floor = 1;
};

struct ClanBossDef {
    DisplayText name;
    std::string look;
    int attempts = 0;
    float hpBase = 0;
};

struct ClanShopDef {
    std::string id;
    std::string item;
    std::string period;
    int amount = 0;
    int cost = 0;
    int rank = 0;
    int building = 1;
    int limit = 0;
};

struct ClanFloorDef {
    int floor = 0;
    int building = 0;
    int rank = 0;
    DisplayText name;
};

struct ClanRankDef {
    DisplayText name;
    std::string color;
    int contrib = 0;
    int realm = 0;  // realm index
    int stipendContrib = 0;
    int pill = 0;
    int gem = 0;
    int shard = 0;
    float stipendHours = 0;
};

struct ClanBuildingDef {
    std::string id;
    DisplayText name;
    DisplayText desc;
};

struct ClanMissionDef {
    std::string ev;
    DisplayText name;
    DisplayText text;
    std::vector<int> n;  // one target for each grade
};

struct ClanGradeDef {
    DisplayText name;
    std::string color;
    float mult = 0;
    int weight = 0;
};

struct ClanMissionRewardDef {
    int contrib = 0;
    int exp = 0;
    int funds = 0;
    float goldHours = 0;
};

struct ClanSeedDef {
    std::string id;
    DisplayText name;
    std::string item;
    float hours = 0;
    float per = 0;
    int base = 0;
    int field = 0;
    int rank = 0;
};

struct ClanGardenDef {
    int plotsBase = 0;
    float plotsPer = 0;
    int plotsMax = 0;
    int water = 0;
    int waterMinutes = 0;
    int help = 0;
    int helpContrib = 0;
    float speedPer = 0;
};

struct ClanTyVoDef {
    int daily = 0;
    int win = 0;
    int lose = 0;
    int start = 0;
};

struct ClanWarDef {
    int daily = 0;
    int sects = 0;
    int winPts = 0;
    int losePts = 0;
};

struct ClanArrayDef {
    float idlePer = 0;
    float tuviPer = 0;
    int guardContrib = 0;
    int guardExp = 0;
    int guardFunds = 0;
};

struct ClanBlessDef {
    float atkBase = 0;
    float atkPer = 0;
    float goldBase = 0;
    float goldPer = 0;
};

struct ClanDef {
    std::vector<ClanLevelDef> levels;
    ClanLeaveDef leave;
    std::vector<ClanDonateDef> donate;
    std::vector<ClanTechDef> tech;
    ClanBossDef boss;
    std::vector<ClanShopDef> shop;
    std::vector<ClanFloorDef> floors;
    std::vector<ClanRankDef> ranks;
    std::vector<ClanBuildingDef> buildings;
    int costBase = 1500;
    float costGrowth = 1.5f;
    std::vector<ClanMissionDef> missions;
    std::vector<ClanGradeDef> grades;
    ClanMissionRewardDef missionReward;
    int weekMissions = 20;
    int refreshGem = 20;
    std::vector<ClanSeedDef> seeds;
    ClanGardenDef garden;
    ClanTyVoDef tyvo;
    ClanWarDef war;
    ClanArrayDef array;
    ClanBlessDef bless;
};
}  // namespace Veltrane::Data
