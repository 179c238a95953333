#pragma once
#include <algorithm>
#include <string_view>
#include <vector>

#include "core/Names.h"

namespace Veltrane::Data {
struct HeroBaseDef {
    float atk = 0;
    float hp = 0;
    float shield = 0;
    float aspd = 0;
    float crit = 0;
    float critDmg = 0;
    float range = 0;
};

struct ModeHpDef {
    float journey = 0;
    float blitz = 0;
    float defense = 0;
    float boss = 0;
    float survival = 0;
    float elite = 0;
};

// The three sword paths: momentum (the), qi (khi) and formation (tran).
struct DaoDef {
    float theHit = 5;
    float theCritMul = 2;
    float theBossPerSec = 4;
    float theMult = 8;
    float theBossHp = 0.03f;
    float theFlatCap = 15;
    float theTierDmg = 0.15f;
    float theTierGain = 0.1f;
    float khiEvery = 3;
    float khiTierRate = 0.06f;
    float khiKill = 0.2f;
    float khiVolley = 1.2f;
    float khiMult = 0.2f;
    float khiTierDmg = 0.1f;
    int khiCap = 8;
    int khiTierCap = 2;
    int khiPer = 4;
    int tranEyes = 4;
    float tranPts = 100;
    float tranKill = 12;
    float tranHit = 6;
    float tranDodge = 20;
    float tranWave = 25;
    float tranCrit = 3;
    float tranOrbit = 4;
    float tranDur = 7;
    float tranTierDur = 0.5f;
    float tranTick = 0.5f;
    float tranMult = 0.45f;
    float tranTierDmg = 0.12f;
    float tranRadius = 3.2f;
    float tranSlow = 0.25f;
    float tranDr = 0.2f;
    float tranTierDr = 0.02f;
    float tranRegen = 0.015f;
};

// The hero's close-combat stance.
struct StanceDef {
    float advance = 2.5f;
    float reach = 1;
    float dr = 0.1f;
    float cleave = 0.7f;
    float dmg = 0.2f;
    float knock = 4;
    float run = 1;
    float shotDr = 0.15f;
    float full = 1;
};

struct BalanceDef {
    HeroBaseDef hero;
    float enemyHpBase = 0;
    float enemyHpGrowth = 0;
    float enemyAtkBase = 0;
    float enemyAtkGrowth = 0;
    float eliteHp = 0;
    float eliteAtk = 0;
    float bossHp = 0;
    float bossAtk = 0;
    ModeHpDef modeHp;
    float stageGoldBase = 0;
    float stageGoldGrowth = 0;
    int expPerLevelBase = 0;
    int expPerLevelStep = 0;
    int energyMax = 0;
    int energyRegenMinutes = 0;
    int energyCost = 0;
    int idleBaseHours = 0;
    float frontierWeakPerLoss = 0;
    float frontierWeakMax = 0;
    float frontierWeakGraceDays = 0;
    float frontierWeakPerDay = 0;
    float frontierWeakHardMax = 0;
    float idleGoldPerMin = 0;
    float idleGoldGrowth = 0;
    float idlePillPerHour = 0;
    float gearLevelGrowth = 0;
    float sGradeMult = 0;
    float starMult = 0;
    float gearLevelCompound = 0;
    int gearLevelCompoundFrom = 0;
    float upgradeGoldBase = 0;
    float upgradeGoldGrowth = 0;
    float upgradeStoneBase = 0;
    float upgradeStoneStep = 0;
    float upgradeStoneQuad = 0;
    int forgeSCost = 0;
    float bossUltShield = 0;
    float bossUltCast = 0;
    float bossUltHit = 0;
    float bossUltStun = 0;
    float bossUltVuln = 0;
    float powerAtk = 0;
    float powerHp = 0;
    float powerShield = 0;
    float pillValueBase = 0;
    float pillValueGrowth = 0;
    float idlePillEqPerHour = 0;
    float stageTuViPills = 0;
    float replayGold = 0;
    float replayStone = 0;
    float recNormalBase = 0;
    float recNormalGrowth = 0;
    float recBossBase = 0;
    float recBossGrowth = 0;
    float realmAtkBase = 0;
    float realmAtkStep = 0;
    float realmHpBase = 0;
    float realmHpStep = 0;
    float realmShieldBase = 0;
    float realmShieldStep = 0;
    float realmTuViBase = 0;
    float realmTuViGrowth = 0;
    float realmBreakBonus = 0;
    float meridianCostBase = 0;
    float meridianCostGrowth = 0;
    float realmPowerMul = 0;
    std::vector<int> towerLevels;
    std::vector<float> econLevel;
    std::vector<float> realmCostMul;
    float artifactDmgPerLv = 0;
    float artifactStatAtk = 0;
    float artifactStatHp = 0;
    std::vector<int> breakPills;
    int gearTierEvery = 0;
    float gearTierBonus = 0;
    float gearTierGold = 0;
    float gearTierStone = 0;
    int arenaStartPoints = 0;
    int arenaWin = 0;
    int arenaLose = 0;
    float pvpHp = 0;
    float pvpRefEff = 0;
    float rivalAtk = 0;
    float pvpLuck = 0;
    float pvpBias = 1;
    DaoDef dao;
    StanceDef stance;
    int awakenAt = 0;
    int daiThanhAt = 0;
    float survivalHorde = 0;
    float eliteChest = 0;
    float goldenChance = 0;
    float goldenHp = 0;
    float goldenGold = 0;
    float goldenFlee = 0;
    float blitzFastLeft = 0;
    float blitzFastBonus = 0;
    float rareChance = 0;
    int rareFrom = 0;
    float maDaoMul = 0;

    int AwakenAt() const { return awakenAt < 1 ? 3 : awakenAt; }
    int DaiThanhAt() const { return daiThanhAt < 1 ? 4 : daiThanhAt; }
    float SurvivalHorde() const { return std::max(survivalHorde, 1.0f); }
    float ModeHp(std::string_view mode) const;
};
}  // namespace Veltrane::Data
