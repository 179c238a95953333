/*
 * Works out the choices of a level-up and picks single perks at random. MakeOffers calls
 * MakeOffersInner, which puts a due awakening or dai thanh in front and fills the remaining slots
 * by weighted draws from the pool that MakePool builds. A rare perk may then replace the last
 * offer. Levels, set counts and open sets come from the owned perks, and nothing here changes
 * those: an offer takes effect only when its perk is passed to Add.
 */
#include <algorithm>

#include "battle/PerkRuntime.h"

// Which perks a level-up offers.
namespace Veltrane::Battle {
namespace {
bool In(const PerkRuntime::Ids& ids, std::string_view id) {
    return std::ranges::find(ids, id) != ids.end();
}
}  // namespace

// A set is due once SetCount reaches AwakenAt and neither its awaken nor its divine perk is owned.
// The first due set in data order wins; an excluded or nameless perk lets the search go on to the
// next set.
const PerkDef* PerkRuntime::NextAwakening(const Ids& exclude) const {
    for (const SkillSetDef& set : _d.Combat.skillSets) {
        if (HasAwaken(set.id) || SetCount(set.id) < _d.B().AwakenAt()) continue;
        bool divine = std::ranges::find(DivineSets, set.id) != DivineSets.end();
        const PerkDef& p = divine ? set.divine : set.awaken;
        if (!p.id.empty() && !In(exclude, p.id)) return &p;
    }
    return nullptr;
}

const PerkDef* PerkRuntime::NextDaiThanh(const Ids& exclude) const {
    for (const SkillSetDef& set : _d.Combat.skillSets) {
        if (set.daithanh.id.empty() || !HasAwaken(set.id) || HasDaiThanh(set.id)) continue;
        if (SetCount(set.id) < _d.B().DaiThanhAt()) continue;
        bool divine = !set.daithanhDiv.id.empty() && Level(set.divine.id) > 0;
        const PerkDef& p = divine ? set.daithanhDiv : set.daithanh;
        if (!In(exclude, p.id)) return &p;
    }
    return nullptr;
}

PerkRuntime::Pool PerkRuntime::MakePool(const Ids& exclude, int minRarity) const {
    Pool pool;
    auto add = [&](const PerkDef& p, float weight) {
        // The two lists must grow together, because one drawn index serves both.
        if (Level(p.id) >= MaxLevel(p) || In(exclude, p.id)) return;
        pool.Perks.push_back(&p);
        pool.Weights.push_back(weight);
    };
    for (const SkillSetDef& set : _d.Combat.skillSets) {
        if (!SetOpen(set)) continue;
        // A set with no owned perk weighs 1, a started one 3.2. An owned perk of a started set
        // weighs 3.2 * 1.3 = 4.16, so it is favoured over a new one at 3.2.
        float weight = SetCount(set.id) < 1 ? 1.f : 3.2f;
        for (const PerkDef& p : set.perks) {
            if (p.rarity >= minRarity) add(p, Level(p.id) > 0 ? weight * 1.3f : weight);
        }
    }
    if (minRarity <= 1) {
        for (const PerkDef& p : _d.Combat.genericPerks) {
            if (GenericOpen(p)) add(p, 0.9f);
        }
    }
    for (const PerkDef& p : _d.Combat.daoPerks) {
        if (p.rarity < minRarity) continue;
        std::string_view dao = DaoOf(p);
        if (!dao.empty() && DaoCount(dao) > 0) add(p, 2);
    }
    if (DefenseMode) {
        for (const PerkDef& p : _d.Combat.formationPerks) add(p, 2.2f);
    }
    return pool;
}

std::vector<PerkRuntime::Offer> PerkRuntime::MakeOffersInner(int count, const Ids& exclude, int minRarity) {
    std::vector<Offer> offers;
    if (const PerkDef* awakening = NextAwakening(exclude)) {
        offers.push_back({.Perk = awakening, .IsAwaken = true});
    } else if (const PerkDef* daiThanh = NextDaiThanh(exclude)) {
        offers.push_back({.Perk = daiThanh, .IsAwaken = true, .IsDaiThanh = true});
    }
    Pool pool = MakePool(exclude, minRarity);
    // Each try takes one perk out of the pool, so the loop ends at a full list, an empty pool or
    // 100 tries.
    for (int tries = 0; tries < 100 && int(offers.size()) < count && !pool.Perks.empty(); ++tries) {
        int drawn = _rng.Weighted(pool.Weights);
        const PerkDef* p = pool.Perks[size_t(drawn)];
        pool.Perks.erase(pool.Perks.begin() + drawn);
        pool.Weights.erase(pool.Weights.begin() + drawn);
        if (std::ranges::any_of(offers, [&](const Offer& o) { return o.Perk->id == p->id; })) continue;
        offers.push_back({.Perk = p, .NextLv = Level(p->id) + 1});
    }
    return offers;
}

std::vector<PerkRuntime::Offer> PerkRuntime::MakeOffers(int count, const Ids& exclude, int minRarity) {
    std::vector<Offer> offers = MakeOffersInner(count, exclude, minRarity);
    // An awakening sits in front, so with two or more offers the last one is an ordinary perk that
    // may be replaced.
    if (!AllowRare || minRarity != 0 || offers.size() <= 1 || _d.Combat.rarePerks.empty()) return offers;
    // The rare roll uses _bonus, so it takes no draw from _rng.
    if (!_bonus.Chance(RareChance)) return offers;
    std::vector<const PerkDef*> candidates;
    for (const PerkDef& p : _d.Combat.rarePerks) {
        if (Level(p.id) < 1 && !In(exclude, p.id)) candidates.push_back(&p);
    }
    if (candidates.empty() || offers.back().IsAwaken) return offers;
    offers.back() = {.Perk = _bonus.Pick(candidates), .IsRare = true};
    return offers;
}

// Ignores set stage, rarity and pool weights; null for an unknown set or one with every perk at
// its highest level.
const PerkDef* PerkRuntime::RandomFromSet(std::string_view setId) {
    const SkillSetDef* set = _d.SkillSets.Find(setId);
    if (!set) return nullptr;
    std::vector<const PerkDef*> open;
    for (const PerkDef& p : set->perks) {
        if (Level(p.id) < MaxLevel(p)) open.push_back(&p);
    }
    return open.empty() ? nullptr : _rng.Pick(open);
}

// One offer is too few for the rare swap, but a due awakening still comes before the pool.
const PerkDef* PerkRuntime::RandomAny() {
    std::vector<Offer> offers = MakeOffers(1);
    return offers.empty() ? nullptr : offers.front().Perk;
}

}  // namespace Veltrane::Battle
