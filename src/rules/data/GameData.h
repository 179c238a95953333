#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "data/CombatDefs.h"
#include "data/DefMap.h"
#include "data/GearDefs.h"
#include "data/MetaDefs.h"
#include "data/OnlineDB.h"
#include "data/StatBlock.h"
#include "data/WorldDefs.h"
#include "engine/base/Color.h"

namespace Veltrane::Data {
// All definitions of the game. Loaded once at start-up, then only read.
class GameData {
public:
    CombatDB Combat;
    GearDB Gear;
    WorldDB World;
    MetaDB Meta;
    OnlineDB Online;

    DefMap<SkillSetDef> SkillSets;
    DefMap<PerkDef> Perks;
    DefMap<DaoInfoDef> Daos;
    DefMap<ArtifactDef> Artifacts;
    DefMap<PetDef> Pets;
    DefMap<GearSetDef> GearSets;
    DefMap<GearItemDef> GearItems;
    DefMap<EnemyDef> Enemies;
    DefMap<BossDef> Bosses;
    DefMap<DungeonDef> Dungeons;
    DefMap<CurrencyDef> Currencies;
    DefMap<StatInfoDef> StatInfo;
    DefMap<ElementDef> Elements;
    DefMap<ModeDef> Modes;
    DefMap<MiniGameDef> MiniGames;

    // Throws a Failure with a message for the player when a file is missing or broken.
    static std::unique_ptr<GameData> Load();

    GameData() = default;
    GameData(const GameData&) = delete;
    GameData& operator=(const GameData&) = delete;
    // Fills the maps; again after a test has changed the records.
    void Index();

    const BalanceDef& B() const { return Meta.balance; }

    // Numbers from 1; what lies outside gives the nearest end.
    const StageDef& Stage(int id) const;
    const RegionDef& Region(int id) const;
    int ChapterCount() const;
    int StagesPerChapter() const;
    int ChapterFirstStage(int chapter) const;
    std::string ChapterName(int chapter) const;

    const RarityDef& Rarity(int r) const;
    const SlotDef& Slot(std::string_view id) const;
    int SlotIndex(std::string_view id) const;

    std::string StatName(Stat s) const;
    bool StatIsPct(Stat s) const;
    std::string CurrencyName(std::string_view id) const;
    std::string ModeName(std::string_view id) const;
    std::string ElemName(std::string_view id) const;
    Color ElemColor(std::string_view id) const;
    static Color Hex(std::string_view text);

    float EnemyHp(int level) const;
    float EnemyAtk(int level) const;
    int64_t RecPower(int level) const;
    int64_t RecPowerBoss(int level) const;
    static int64_t Tens(double v);
    float EconLevel(int enemyLevel) const;
};
}  // namespace Veltrane::Data
