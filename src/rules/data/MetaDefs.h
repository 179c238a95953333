#pragma once
#include <string>
#include <vector>

#include "data/BalanceDef.h"
#include "data/ClanDefs.h"
#include "data/DisplayText.h"

namespace Veltrane::Data {
struct CurrencyDef {
    std::string id;
    DisplayText name;
    DisplayText desc;
    std::string icon;
};

struct RealmDef {
    int id = 0;
    DisplayText name;
    std::string color;
};

struct ItemAmount {
    std::string item;
    int amount = 0;
};

struct MeridianCycleDef {
    std::string stat;
    float base = 0;
    float growth = 0;
};

struct MeridianSpecialDef {
    int node = 0;
    std::string stat;
    DisplayText text;
    float v = 0;
};

struct MeridianDef {
    std::vector<MeridianCycleDef> cycle;
    int nodes = 0;
    std::vector<MeridianSpecialDef> specials;
};

struct ChestDef {
    std::string id;
    DisplayText name;
    std::string currency;
    DisplayText desc;
    std::string look;
    int cost = 0;
    int cost10 = 0;
    int first10 = 0;
    int freeHours = 0;
    int adDaily = 0;
    int pityRarity = 0;
    int pityCount = 0;
    int sPity = 0;
    std::vector<int> weights;
    float sChance = 0;
};

struct PullMilestoneDef {
    int pulls = 0;
    std::string item;
    int amount = 0;
};

struct StringList {
    std::vector<std::string> sets;
};

struct GemPackDef {
    int gems = 0;
    int daily = 0;
};

struct GoldPackDef {
    std::string id;
    int gold = 0;
    int gems = 0;
};

struct PrivilegeDef {
    std::string id;
    DisplayText name;
    int dailyGems = 0;
    int instantGems = 0;
    std::vector<DisplayText> perks;
};

struct ShopDef {
    std::vector<ChestDef> chests;
    std::vector<PullMilestoneDef> pullMilestones;
    std::vector<StringList> featuredRotation;
    std::vector<GemPackDef> gemPacks;
    std::vector<GoldPackDef> goldPacks;
    std::vector<PrivilegeDef> privileges;
};

struct ArtifactSummonDef {
    int costScroll = 0;
    int costGem = 0;
    int costScroll10 = 0;
    int costGem10 = 0;
    int pity5 = 0;
    std::vector<int> rarities;
    std::vector<int> weights;
};

struct QuestDef {
    std::string id;
    DisplayText text;
    std::string ev;
    int goal = 0;
    int pts = 0;
};

struct MilestoneDef {
    int pts = 0;
    std::string item;
    int amount = 0;
};

struct AchievementDef {
    std::string id;
    DisplayText text;
    std::string ev;
    std::string item;
    int goal = 0;
    int amount = 0;
};

struct QuestsDef {
    std::vector<QuestDef> daily;
    std::vector<QuestDef> weekly;
    std::vector<MilestoneDef> dailyMilestones;
    std::vector<MilestoneDef> weeklyMilestones;
    std::vector<AchievementDef> achievements;
};

struct MiniGameDef {
    std::string id;
    DisplayText name;
    std::string reward;
    DisplayText desc;
    std::string icon;
    int plays = 0;
    int unlock = 0;
};

struct ArenaTierDef {
    int points = 0;
    DisplayText name;
};

struct LimitedBannerDef {
    std::string id;
    std::string set;
    DisplayText name;
    DisplayText tagline;
    std::string art;
    std::string color;
};

struct LimitedDef {
    std::string start;
    std::string ticket;
    int days = 0;
    int cost = 0;  // gems; a ticket always pays for one pull
    int cost10 = 0;
    int softPity = 0;
    int hardPity = 0;
    int pityRarity = 0;
    int pityCount = 0;
    float sChance = 0;
    float softStep = 0;
    float featured = 0;
    std::vector<int> weights;
    std::vector<LimitedBannerDef> banners;
};

struct PassDef {
    DisplayText name;
    std::string start;
    int days = 0;
    int levels = 0;
    int xpPerLevel = 0;
    int levelGems = 0;
    std::vector<ItemAmount> free;
    std::vector<ItemAmount> premium;
};

struct XungQuanDef {
    std::vector<int> gates;
    std::vector<int> demons;
    float speed = 0;
    float speedRealm = 0;
    float speedGate = 0;
    float perfect = 0;
    float good = 0;
    float narrow = 0;
    int beads = 0;
    float duration = 0;
    std::vector<float> canCo;
    std::vector<DisplayText> grades;
    std::vector<std::string> gradeColors;
    std::vector<float> gradeAt;
    float failLoss = 0;
    float retrainCost = 0;
    int retrainPerDay = 0;
    float pillWiden = 0;
    int migrateGrade = 0;
};

struct DanRankDef {
    DisplayText name;
    int exp = 0;
    std::string exam;
};

struct DanRecipeDef {
    std::string id;
    std::string pill;
    DisplayText name;
    std::string kind;
    int rank = 0;
    int herb = 0;
    int herbRare = 0;
    int exp = 0;
    float goldHours = 0;
    std::vector<int> yield;
};

struct DanPillDef {
    std::string id;
    DisplayText name;
    std::string kind;
    DisplayText desc;
    std::string stat;
    std::string color;
    float v = 0;
    float v2 = 0;
    float minutes = 0;
};

struct AlchemyDef {
    std::vector<DanRankDef> ranks;
    std::vector<DanRecipeDef> recipes;
    std::vector<DanPillDef> pills;
    float healBelow = 0;
    std::vector<int> slots;
    float doubleChance = 0;
    int unlockStage = 0;
    int freeDaily = 0;
};

struct VeinGradeDef {
    DisplayText name;
    std::string color;
    float bonus = 0;
    int thang = 0;
    float tuvi = 0;
    float herb = 0;
    float herbRare = 0;
    float stone = 0;
    float attack = 0;
    float powLo = 0;
    float powHi = 0;
};

struct VeinNodeDef {
    std::string id;
    DisplayText name;
    int grade = 0;
    float x = 0;
    float y = 0;
};

struct VeinDef {
    std::vector<VeinGradeDef> grades;
    std::vector<VeinNodeDef> nodes;
    int levels = 0;
    float levelBonus = 0;
    float costHours = 0;
    float costGrowth = 0;
    int holdMaxRealm = 0;
    int holdRealm = 0;
    int holdMax = 0;
    int attempts = 0;
    float shieldHours = 0;
    float capHours = 0;
    float revengeHours = 0;
    float raidSigma = 0;
    float freeChance = 0;
    int unlockStage = 0;
};

struct PetPassiveDef {
    std::string stat;
    float v = 0;
};

struct PetSkillDef {
    DisplayText name;
    std::string kind;
    DisplayText desc;
    std::string status;
    float cd = 0;
    float mult = 0;
    float pct = 0;
    float dur = 0;
    float crit = 0;
    float reflect = 0;
    float shield = 0;
    float revive = 0;
    int n = 0;
};

struct PetDef {
    std::string id;
    DisplayText name;
    std::string elem;
    DisplayText role;
    std::string shot;
    std::string tint;
    DisplayText desc;
    int rarity = 0;
    bool fly = false;
    PetPassiveDef passive;
    PetSkillDef skill;
};

struct PetRulesDef {
    std::vector<int> rarities;
    std::vector<DisplayText> rarityName;
    std::vector<std::string> rarityColor;
    std::vector<float> atkMult;
    std::vector<float> skillScale;
    float atkCd = 0;
    float lvGrowth = 0;
    float starGrowth = 0;
    float awakenSkill = 0;
    float supportShare = 0;
    float collectAtk = 0;
    float collectHp = 0;
    float tuTuong = 0;
    float allPets = 0;
    int maxLevel = 0;
    int breakEvery = 0;
    int foodBase = 0;
    int foodPer = 0;
    int dupShards = 0;
    int unlock = 0;
    std::vector<int> dupShardsGrade;
    std::vector<int> breakSoul;
    std::vector<int> starShards;
    std::vector<int> supportRealms;
    std::vector<float> powerShare;
};

struct PetHatchDef {
    int costGem = 0;
    int costGem10 = 0;
    int pityHigh = 0;
    int pityDivine = 0;
    std::vector<float> weights;
    std::string first;
};

struct JourneyGoalDef {
    std::string id;
    DisplayText text;
    std::string kind;
    std::string item;
    int day = 0;
    int goal = 0;
    int pts = 0;
    int amount = 0;
};

struct JourneyMilestoneDef {
    int pts = 0;
    int amount = 0;
    std::string item;
    std::string pet;
};

struct JourneyDef {
    int days = 7;
    int grace = 3;
    int unlockStage = 2;
    std::string pet;
    std::vector<JourneyGoalDef> goals;
    std::vector<JourneyMilestoneDef> milestones;
};

struct MetaDB {
    std::vector<CurrencyDef> currencies;
    std::vector<RealmDef> realms;
    int realmLevels = 0;
    MeridianDef meridian;
    ShopDef shop;
    ArtifactSummonDef artifactSummon;
    QuestsDef quests;
    std::vector<ItemAmount> dailyLogin;
    std::vector<MiniGameDef> minigames;
    BalanceDef balance;
    std::vector<ArenaTierDef> arenaTiers;
    ClanDef clan;
    LimitedDef limited;
    PassDef battlePass;
    XungQuanDef xungQuan;
    AlchemyDef alchemy;
    VeinDef veins;
    std::vector<PetDef> pets;
    PetRulesDef petRules;
    PetHatchDef petHatch;
    JourneyDef journey;
};
}  // namespace Veltrane::Data
