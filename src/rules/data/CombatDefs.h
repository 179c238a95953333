#pragma once
#include <algorithm>
#include <span>
#include <string>
#include <vector>

#include "data/DisplayText.h"

namespace Veltrane::Data {
struct ElementDef {
    std::string id;
    DisplayText name;
    std::string color;
    std::string beats;
    std::string feeds;
    DisplayText desc;
};

struct StatInfoDef {
    std::string key;
    DisplayText name;
    bool pct = false;
};

struct EffectDef {
    std::string trig;
    std::string act;
    std::string stat;
    std::string key;
    std::string elem;
    std::string status;
    std::string target;
    std::string at;
    std::string vfx;
    std::vector<int> n;
    std::vector<float> chance;
    std::vector<float> interval;
    std::vector<float> v;
    std::vector<float> v2;
    std::vector<int> count;
    std::vector<float> dur;
    float radius = 0;
    float threshold = 0;
    float cd = 0;
    float statusPow = 0;
    int statusStacks = 0;
    float freezeBonus = 0;
    float healPerHit = 0;
    float lifestealFlat = 0;
    float lifestealMul = 0;
    bool interrupt = false;
    bool forceCrit = false;
    bool hidden = false;
    float knockback = 0;
    float reflect = 0;
    bool cleanse = false;
    float mark = 0;
    float shockwave = 0;
    int stacks = 0;
    float ccImmune = 0;
    float execBelow = 0;

    // The entry of a level (from 1), clamped to the list.
    template <class T>
    static T Pick(const std::vector<T>& list, int lv, T absent) {
        return list.empty() ? absent : list[std::clamp(lv - 1, 0, int(list.size()) - 1)];
    }
    float V(int lv) const { return Pick(v, lv, 0.0f); }
    float V2(int lv) const { return Pick(v2, lv, 0.0f); }
    int N(int lv) const { return Pick(n, lv, 0); }
    float Chance(int lv) const { return Pick(chance, lv, 1.0f); }
    float Interval(int lv) const { return Pick(interval, lv, 0.0f); }
    int Count(int lv) const { return Pick(count, lv, 1); }
    float Dur(int lv) const { return Pick(dur, lv, 0.0f); }
};

struct PerkDef {
    std::string id;
    std::string setId;
    DisplayText name;
    DisplayText desc;
    std::string icon;
    DisplayText guard;
    std::vector<DisplayText> descLv;
    int maxLv = 0;
    int rarity = 0;
    std::vector<EffectDef> effects;
    std::vector<std::string> tags;
    int unlock = 0;

    const std::string& DescAt(int lv) const {
        return descLv.empty() ? desc : descLv[std::clamp(lv - 1, 0, int(descLv.size()) - 1)];
    }
};

struct SkillSetDef {
    std::string id;
    DisplayText name;
    DisplayText role;
    std::string elem;
    std::string color;
    std::string gear;
    DisplayText lore;
    std::string dao;
    int unlock = 0;
    std::vector<PerkDef> perks;
    PerkDef awaken;
    PerkDef divine;
    PerkDef daithanh;     // no such perk: empty id
    PerkDef daithanhDiv;  // no such perk: empty id
};

struct ArtifactDef {
    std::string id;
    DisplayText name;
    std::string elem;
    DisplayText desc;
    std::string icon;
    int rarity = 0;
    float cd = 0;
    std::vector<DisplayText> descLv;
    EffectDef eff;
    std::vector<EffectDef> effs;
    std::string cat;
    std::string motion;

    std::span<const EffectDef> Effs() const { return effs.empty() ? std::span(&eff, 1) : std::span(effs); }
    const std::string& DescAt(int lv) const {
        return descLv.empty() ? desc : descLv[std::clamp(lv - 1, 0, int(descLv.size()) - 1)];
    }
};

struct DaoInfoDef {
    std::string id;
    DisplayText name;
    DisplayText short_;
    std::string color;
    std::string icon;
    DisplayText desc;
};

struct CombatDB {
    std::vector<ElementDef> elements;
    std::vector<StatInfoDef> stats;
    std::vector<SkillSetDef> skillSets;
    std::vector<PerkDef> genericPerks;
    std::vector<PerkDef> rarePerks;
    std::vector<PerkDef> formationPerks;
    std::vector<ArtifactDef> artifacts;
    std::vector<PerkDef> daoPerks;
    std::vector<DaoInfoDef> daos;
};
}  // namespace Veltrane::Data
