#pragma once

#include <array>
#include <climits>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "battle/BattleWords.h"
#include "core/Rng.h"
#include "data/GameData.h"

namespace Veltrane::Battle {

// One effect of a perk or an artifact, bound to its trigger.
struct ActiveEffect {
    const PerkDef* Perk = nullptr;
    const EffectDef* Eff = nullptr;
    int Lv = 1;
    float Timer = 0;
    int Counter = 0;
    float Cd = 0;
    const ArtifactDef* SourceArtifact = nullptr;

    // The definition's words.
    EffectAct Act = EffectAct::none;
    StatusKind Status = StatusKind::none;
    Data::Elem Elem = Data::Elem::none;
    int Src = -1;  // damage source label, worked out at the first use

    ActiveEffect(const EffectDef& eff, int lv, const PerkDef* perk, const ArtifactDef* artifact = nullptr);
};

struct OrbitSword {
    Data::Elem Elem = Data::Elem::none;
    float Interval = 0;
    float Timer = 0;
    float Mult = 0;
    float Angle = 0;  // degrees
};

// The perks of a run and what they add up to: stat bonuses, special flags, triggered effects and orbiting swords.
class PerkRuntime {
public:
    struct Offer {
        const PerkDef* Perk = nullptr;
        int NextLv = 1;
        bool IsAwaken = false;
        bool IsDaiThanh = false;
        bool IsRare = false;
    };
    using Ids = std::vector<std::string_view>;

    PerkRuntime(const GameData& d, Core::Rng& rng, Core::Rng& bonus) : _d(d), _rng(rng), _bonus(bonus) {}

    std::vector<std::string> Order;  // ids in the order first taken
    StatBlock PassiveStats;
    std::vector<OrbitSword> Orbits;
    std::vector<std::string> DivineSets;
    bool DefenseMode = false;
    int PoolStage = INT_MAX;  // opens skill sets and generic perks
    bool AllowRare = false;
    float RareChance = 0;

    // Takes or levels up a perk; returns its effects that act at once.
    std::vector<ActiveEffect> Add(const PerkDef& p);
    void Remove(std::string_view id);
    // One sword of the element while the granting perk is owned.
    void AddExtraOrbit(Data::Elem el, float interval, float mult, const PerkDef* perk);

    // The list lasts until the perks change.
    std::vector<ActiveEffect>& Get(PerkTrigger trigger) { return _byTrigger[size_t(trigger)]; }
    bool Has(PerkSpecial s) const { return _specials[size_t(s)].Set; }
    float SpecialV(PerkSpecial s) const { return _specials[size_t(s)].V; }
    float SpecialV2(PerkSpecial s) const { return _specials[size_t(s)].V2; }

    int Level(std::string_view id) const;
    static int MaxLevel(const PerkDef& p) { return std::max(p.maxLv, 1); }
    int SetCount(std::string_view setId) const;
    bool HasAwaken(std::string_view setId) const;
    bool HasDaiThanh(std::string_view setId) const;
    bool SetOpen(const SkillSetDef& set) const;
    bool GenericOpen(const PerkDef& p) const;
    std::string_view DaoOf(const PerkDef& p) const;
    int DaoCount(std::string_view dao) const;
    Data::Elem DaoElem(std::string_view dao) const;

    std::vector<Offer> MakeOffers(int count, const Ids& exclude = {}, int minRarity = 0);
    const PerkDef* RandomFromSet(std::string_view setId);
    const PerkDef* RandomAny();

private:
    struct Taken {
        const PerkDef* Perk = nullptr;  // null for a free place
        int Level = 0;
    };
    struct Special {
        bool Set = false;
        float V = 0, V2 = 0;
    };
    struct GrantedOrbit {
        const PerkDef* Perk;
        Data::Elem Elem;
        float Interval, Mult;
    };
    // What runs on while the perks are built anew.
    struct Running {
        std::unordered_map<std::string, ActiveEffect> Effects;
        std::array<float, 7> OrbitTimers;
    };
    struct Pool {
        std::vector<const PerkDef*> Perks;
        std::vector<float> Weights;
    };

    void Drop(std::string_view id);
    void Rebuild();
    Running KeepRunning();
    void Bind(const PerkDef& p, const EffectDef& eff, int lv, const Running& before);
    void BindPassive(const EffectDef& eff, int lv, const Running& before);
    void AddOrbit(Data::Elem el, float interval, float mult, float timer);
    bool HasOrbit(Data::Elem el) const;

    std::vector<Offer> MakeOffersInner(int count, const Ids& exclude, int minRarity);
    const PerkDef* NextAwakening(const Ids& exclude) const;
    const PerkDef* NextDaiThanh(const Ids& exclude) const;
    Pool MakePool(const Ids& exclude, int minRarity) const;

    const GameData& _d;
    Core::Rng& _rng;            // the battle's main generator
    Core::Rng& _bonus;          // rare offers
    std::vector<Taken> _owned;  // a perk taken after a removal fills the removed one's place
    std::vector<int> _free;
    std::unordered_map<std::string_view, int> _places;
    std::array<std::vector<ActiveEffect>, size_t(PerkTrigger::none)> _byTrigger;
    std::array<Special, size_t(PerkSpecial::none)> _specials{};
    std::vector<GrantedOrbit> _granted;
};

}  // namespace Veltrane::Battle
