#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "data/DisplayText.h"

namespace Veltrane::Data {
struct ModeDef {
    std::string id;
    DisplayText name;
    std::string icon;
    DisplayText desc;
};

struct RegionDef {
    int id = 0;
    DisplayText name;
    std::string elem;
    std::string sky;
    std::string ground;
    std::string light;
    DisplayText desc;
    std::string boss;
    std::string bg;
    std::string diorama;
    std::vector<std::string> enemies;
    float laneV = 0;
};

struct EnemyDef {
    std::string id;
    DisplayText name;
    std::string role;
    std::string elem;
    std::string sprite;
    std::string proj;
    int region = 0;
    int exp = 0;
    float hp = 0;
    float atk = 0;
    float speed = 0;
    float range = 0;
    float atkCd = 0;
    float scale = 0;
    bool fly = false;
    std::string variantOf;
    float share = 0;
};

struct BossSkillDef {
    std::string type;
    std::string arg;
    DisplayText name;
    DisplayText desc;
    float cd = 0;
    float cast = 0;
    float v = 0;
    int count = 0;
    bool interrupt = false;
};

struct BossDef {
    std::string id;
    DisplayText name;
    std::string elem;
    std::string sprite;
    DisplayText ult;
    int region = 0;
    float hp = 0;
    float atk = 0;
    float scale = 0;
    std::vector<BossSkillDef> skills;
};

struct SpawnDef {
    std::string enemy;
    int count = 0;
    bool elite = false;
};

struct WaveDef {
    std::vector<SpawnDef> spawns;
    float delay = 0;
    float interval = 0;
};

struct StageDef {
    int id = 0;
    int chapter = 0;
    int idx = 0;
    int region = 0;
    int level = 0;
    DisplayText name;
    std::string mode;
    std::string elem;
    std::string boss;
    std::string star2;
    std::string star3;
    bool nightmare = false;
    std::vector<WaveDef> waves;
    float timeLimit = 0;
    float survive = 0;
    float gateHp = 0;
    float diff = 0;
    std::vector<int> events;
    int gold = 0;
    int gems = 0;
    int forgeStone = 0;
    int pill = 0;
    int gearDrops = 0;
    int gearRarity = 0;
    int64_t recPower = 0;
    float sShardChance = 0;
    float bossHp = 1;
    float flee = 0;
    float mobHp = 0;
    float mobAtk = 0;
    float mobGold = 0;
};

struct DungeonLevelDef {
    int lv = 0;
    int enemyLevel = 0;
    int amount = 0;
    int64_t recPower = 0;
};

struct DungeonDef {
    std::string id;
    DisplayText name;
    std::string mode;
    std::string reward;
    DisplayText desc;
    std::string enemy;
    std::string banner;
    int tickets = 0;
    int unlock = 0;
    float time = 0;
    std::vector<DungeonLevelDef> levels;
};

struct TowerDef {
    std::string id;
    DisplayText name;
    DisplayText desc;
    std::string banner;
    int floors = 0;
    int unlock = 0;
};

struct RunEventDef {
    int kind = 0;
    int unlock = 0;
    std::string id;
    std::string npc;
    DisplayText tip;
};

struct WorldDB {
    std::vector<ModeDef> modes;
    std::vector<RegionDef> regions;
    std::vector<EnemyDef> enemies;
    std::vector<BossDef> bosses;
    std::vector<StageDef> stages;
    std::vector<DungeonDef> dungeons;
    TowerDef tower;
    std::vector<RunEventDef> runEvents;
};
}  // namespace Veltrane::Data
