#pragma once
#include <string>
#include <vector>

#include "data/DisplayText.h"
#include "data/StatBlock.h"

namespace Veltrane::Data {
struct SlotDef {
    std::string id;
    DisplayText name;
    std::string main;
    float base = 0;
};

struct RarityDef {
    int id = 0;
    DisplayText name;
    DisplayText short_;
    std::string color;
    float mult = 0;
    int maxLv = 0;
};

struct AffixDef {
    std::string k;
    float v = 0;
    int minRarity = 0;
};

struct SetBonusDef {
    int pieces = 0;
    DisplayText text;
    std::vector<StatKV> stats;
    std::string key;
    float v = 0;
};

struct GearItemDef {
    std::string id;
    std::string setId;
    std::string slot;
    DisplayText name;
    std::string icon;
    std::vector<AffixDef> affixes;
};

struct GearSetDef {
    std::string id;
    DisplayText name;
    std::string grade;
    std::string pair;
    std::string elem;
    DisplayText divine;
    std::vector<DisplayText> theme;
    std::vector<SetBonusDef> bonuses;
    SetBonusDef weakness;
    bool hasWeakness = false;
    bool limited = false;
    std::vector<GearItemDef> items;

    bool IsS() const { return grade == "S"; }
};

struct GearDB {
    std::vector<SlotDef> slots;
    std::vector<RarityDef> rarities;
    std::vector<GearSetDef> sets;
};
}  // namespace Veltrane::Data
