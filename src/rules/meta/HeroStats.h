#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "data/GearDefs.h"
#include "data/StatBlock.h"
#include "meta/HeroLoadout.h"
#include "meta/InventorySystem.h"
#include "save/PlayerSave.h"

namespace Veltrane::Meta {

// How many pieces of one set a list of gear holds.
struct SetCount {
    const GearSetDef* Set = nullptr;
    int Pieces = 0;
    bool AllMax = true;
    int MinRarity = 9;
};

// Everything the player has grown, as a fighter. The loadout is kept until something it is made from changes.
class HeroStats {
public:
    static constexpr int NormalDivineRarity = 4;  // from here a set below the top grade reaches its divine form

    std::shared_ptr<const HeroLoadout> Current();
    int64_t Power() { return Current()->Power; }
    void Invalidate();

    HeroLoadout BuildPlayer() const;
    HeroLoadout BuildPlayer(std::span<const int> gear, std::span<const std::string> equippedArts) const;

    // Of anyone. A negative realm multiplier is worked out from the step.
    static HeroLoadout Build(const RecordList<GearItem>& items, int realmStep, int meridian,
                             const RecordList<ArtifactState>& artifacts, std::span<const std::string> equippedArts,
                             const ClanState* clan, const StatBlock* extra, float realmMul = -1);

    static std::vector<SetCount> CountSets(const RecordList<GearItem>& items);
    static float OffensePower(const HeroLoadout& lo);
    static float DefensePower(const HeroLoadout& lo);

    static Stat ItemMainStat(const GearPtr& it);
    static float ItemMainValue(const GearPtr& it);
    static int MaxLevel(const GearPtr& it);
    static bool IsMax(const GearPtr& it) { return it->level >= MaxLevel(it); }

private:
    std::shared_ptr<const HeroLoadout> _current;
    int64_t _until = 0;  // a pill's effect ends then
};

}  // namespace Veltrane::Meta
