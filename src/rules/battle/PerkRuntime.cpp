/*
 * Keeps the owned perks and derives from them the passive stats, specials, triggered effects and
 * orbiting swords. Add and Remove change the owned places and then call Rebuild, which clears the
 * derived state and binds every effect afresh. KeepRunning saves timers and counters beforehand,
 * so taking one perk does not restart the others. Perks and effects are held by pointer and ids by
 * view, so the definitions must outlive this object. The counting methods at the end read the
 * owned levels and steer which perks are offered.
 */
#include "battle/PerkRuntime.h"

#include <algorithm>

#include "data/StatUtil.h"

namespace Veltrane::Battle {
namespace {

// For these triggers a rebuild carries over Counter and Cd as well; the others keep only their
// Timer.
bool KeepsCount(PerkTrigger t) {
    return t == PerkTrigger::everyN || t == PerkTrigger::everyBlade || t == PerkTrigger::crowd ||
           t == PerkTrigger::lowHp;
}

// The level is left out on purpose of matching: an effect finds its old state again after its perk
// levels up. Effects of one perk that agree in all these words share one entry.
std::string RunningKey(const PerkDef& p, const EffectDef& eff) {
    return p.id + eff.trig + eff.act + eff.key;
}

}  // namespace

ActiveEffect::ActiveEffect(const EffectDef& eff, int lv, const PerkDef* perk, const ArtifactDef* artifact)
    : Perk(perk),
      Eff(&eff),
      Lv(lv),
      SourceArtifact(artifact),
      Act(ParseAct(eff.act)),
      Status(ParseStatus(eff.status)),
      Elem(StatUtil::ParseElem(eff.elem)) {}

int PerkRuntime::Level(std::string_view id) const {
    auto place = _places.find(id);
    return place == _places.end() ? 0 : _owned[size_t(place->second)].Level;
}

std::vector<ActiveEffect> PerkRuntime::Add(const PerkDef& p) {
    // A perk at its highest level stays there: level 5 of 5 gives min(6, 5) = 5. The rebuild still
    // runs and the instant effects are still returned.
    int level = std::min(Level(p.id) + 1, MaxLevel(p));
    auto [place, isNew] = _places.try_emplace(p.id, 0);
    if (isNew) {
        Order.push_back(p.id);
        // With no free place, a new one is appended and listed as free, so both cases go on the
        // same way.
        if (_free.empty()) {
            _free.push_back(int(_owned.size()));
            _owned.emplace_back();
        }
        place->second = _free.back();
        _free.pop_back();
    }
    _owned[size_t(place->second)] = {&p, level};

    const SkillSetDef* set = _d.SkillSets.Find(p.setId);
    // The divine perk replaces the plain awakening. Drop is used rather than Remove so that the
    // single Rebuild below covers both changes.
    if (set && set->divine.id == p.id) Drop(set->awaken.id);
    Rebuild();

    std::vector<ActiveEffect> instant;
    for (const EffectDef& eff : p.effects) {
        if (ParseTrigger(eff.trig) == PerkTrigger::instant) instant.emplace_back(eff, level, &p);
    }
    return instant;
}

void PerkRuntime::Remove(std::string_view id) {
    if (!_places.contains(id)) return;
    Drop(id);
    Rebuild();
}

void PerkRuntime::Drop(std::string_view id) {
    auto place = _places.find(id);
    if (place == _places.end()) return;
    // The copy keeps the comparison valid even if id is a view of an entry in Order, which erase
    // may move.
    std::erase(Order, std::string(id));
    // The place is emptied, not erased, so the indices in _places stay right for the other perks.
    _owned[size_t(place->second)] = {};
    _free.push_back(place->second);
    _places.erase(place);
}

PerkRuntime::Running PerkRuntime::KeepRunning() {
    Running before;
    // -1 marks an element without a sword. Running timers are raised to at least 0 below, so that
    // one slightly under zero is not taken for a new sword.
    before.OrbitTimers.fill(-1);
    for (const auto& effects : _byTrigger) {
        for (const ActiveEffect& ae : effects) before.Effects.insert_or_assign(RunningKey(*ae.Perk, *ae.Eff), ae);
    }
    for (const OrbitSword& sword : Orbits) before.OrbitTimers[size_t(sword.Elem)] = std::max(sword.Timer, 0.f);
    return before;
}

void PerkRuntime::Rebuild() {
    // This must come before the clearing, since it reads the lists that are about to be emptied.
    Running before = KeepRunning();
    PassiveStats.Clear();
    for (auto& effects : _byTrigger) effects.clear();
    _specials.fill({});
    Orbits.clear();

    // Effects bind in the order of places, which can differ from Order once a freed place has been
    // used again.
    for (const Taken& taken : _owned) {
        if (!taken.Perk) continue;
        for (const EffectDef& eff : taken.Perk->effects) Bind(*taken.Perk, eff, taken.Level, before);
    }
    // Grants end with the perk that gave them; those without a perk stay. They are added after the
    // perks' own swords, so a grant only fills an element that has none.
    std::erase_if(_granted, [&](const GrantedOrbit& g) { return g.Perk && !_places.contains(g.Perk->id); });
    for (const GrantedOrbit& g : _granted) {
        if (!HasOrbit(g.Elem)) AddOrbit(g.Elem, g.Interval, g.Mult, before.OrbitTimers[size_t(g.Elem)]);
    }
}

void PerkRuntime::Bind(const PerkDef& p, const EffectDef& eff, int lv, const Running& before) {
    PerkTrigger trigger = ParseTrigger(eff.trig);
    if (trigger == PerkTrigger::passive) return BindPassive(eff, lv, before);
    // Add returns instant effects itself, and none has no list in _byTrigger.
    if (trigger == PerkTrigger::instant || trigger == PerkTrigger::none) return;

    ActiveEffect& ae = Get(trigger).emplace_back(eff, lv, &p);
    // A new effect first waits 60% of its interval, but at least 0.5: an interval of 4 gives 2.4,
    // one of 0.5 gives 0.5 instead of 0.3.
    ae.Timer = std::max(eff.Interval(lv) * 0.6f, 0.5f);
    auto old = before.Effects.find(RunningKey(p, eff));
    if (old == before.Effects.end()) return;
    ae.Timer = old->second.Timer;
    if (!KeepsCount(trigger)) return;
    ae.Counter = old->second.Counter;
    ae.Cd = old->second.Cd;
}

void PerkRuntime::BindPassive(const EffectDef& eff, int lv, const Running& before) {
    Stat stat;
    EffectAct act = ParseAct(eff.act);
    // A stat effect whose stat name is not recognised falls through to the next branch and is
    // looked up as a special by its key.
    if (act == EffectAct::stat && StatUtil::TryParse(eff.stat, stat)) {
        PassiveStats.Add(stat, eff.V(lv));
    } else if (act == EffectAct::stat || act == EffectAct::special) {
        PerkSpecial special = ParseSpecial(eff.key);
        // Stat bonuses add up, but a special is overwritten: the last one bound decides its
        // values.
        if (special != PerkSpecial::none) _specials[size_t(special)] = {true, eff.V(lv), eff.V2(lv)};
    } else if (act == EffectAct::orbit) {
        Data::Elem el = StatUtil::ParseElem(eff.elem);
        AddOrbit(el, eff.Interval(lv), eff.V(lv), before.OrbitTimers[size_t(el)]);
    }
}

// A negative timer: a new sword, which strikes after half its interval.
void PerkRuntime::AddOrbit(Data::Elem el, float interval, float mult, float timer) {
    // Swords start 72 degrees apart, so five of them fill the circle.
    float angle = 72 * float(Orbits.size());
    Orbits.push_back({el, interval, timer < 0 ? interval * 0.5f : timer, mult, angle});
}

bool PerkRuntime::HasOrbit(Data::Elem el) const {
    return std::ranges::any_of(Orbits, [&](const OrbitSword& sword) { return sword.Elem == el; });
}

void PerkRuntime::AddExtraOrbit(Data::Elem el, float interval, float mult, const PerkDef* perk) {
    bool known = std::ranges::any_of(_granted, [&](const GrantedOrbit& g) { return g.Elem == el && g.Perk == perk; });
    // The grant is stored even if the element already has a sword, so it can take over at a later
    // Rebuild when the other source is gone.
    if (!known) _granted.push_back({perk, el, interval, mult});
    if (!HasOrbit(el)) AddOrbit(el, interval, mult, -1);
}

// Counts perks, not levels: one perk at level 5 counts as 1.
int PerkRuntime::SetCount(std::string_view setId) const {
    const SkillSetDef* set = _d.SkillSets.Find(setId);
    if (!set) return 0;
    return int(std::ranges::count_if(set->perks, [&](const PerkDef& p) { return Level(p.id) > 0; }));
}

bool PerkRuntime::HasAwaken(std::string_view setId) const {
    const SkillSetDef* set = _d.SkillSets.Find(setId);
    return set && (Level(set->awaken.id) > 0 || Level(set->divine.id) > 0);
}

bool PerkRuntime::HasDaiThanh(std::string_view setId) const {
    const SkillSetDef* set = _d.SkillSets.Find(setId);
    return set && (Level(set->daithanh.id) > 0 || Level(set->daithanhDiv.id) > 0);
}

// A set the player has started stays open whatever the stage.
bool PerkRuntime::SetOpen(const SkillSetDef& set) const {
    return PoolStage >= set.unlock || SetCount(set.id) >= 1 || HasAwaken(set.id);
}

bool PerkRuntime::GenericOpen(const PerkDef& p) const {
    return PoolStage >= p.unlock || Level(p.id) > 0;
}

// The dao of the perk's set comes first, then its first "dao:" tag; empty if there is neither.
// Taking the substring of a view, not of the string, avoids returning a view of a temporary.
std::string_view PerkRuntime::DaoOf(const PerkDef& p) const {
    if (const SkillSetDef* set = _d.SkillSets.Find(p.setId)) return set->dao;
    constexpr std::string_view Prefix = "dao:";
    for (const std::string& tag : p.tags) {
        if (tag.starts_with(Prefix)) return std::string_view(tag).substr(Prefix.size());
    }
    return {};
}

int PerkRuntime::DaoCount(std::string_view dao) const {
    return int(
        std::ranges::count_if(_owned, [&](const Taken& taken) { return taken.Perk && DaoOf(*taken.Perk) == dao; }));
}

Data::Elem PerkRuntime::DaoElem(std::string_view dao) const {
    int best = 0;
    const SkillSetDef* leader = nullptr;
    for (const SkillSetDef& set : _d.Combat.skillSets) {
        if (set.dao != dao) continue;
        int count = SetCount(set.id) + (HasAwaken(set.id) ? 1 : 0);
        // On a tie the earlier set in data order stays the leader, and a set with nothing owned
        // never leads. Three perks and an awakening count 4.
        if (count <= best) continue;
        best = count;
        leader = &set;
    }
    return leader ? StatUtil::ParseElem(leader->elem) : Data::Elem::none;
}

}  // namespace Veltrane::Battle
