#include "meta/KiemPho.h"

#include <algorithm>
#include <limits>

#include "core/G.h"
#include "data/GameData.h"
#include "save/PlayerSave.h"

namespace Veltrane::Meta {

int KiemPho::Stage() {
    if (!G::HasSave()) return 0;
    return G::S().settings.unlockAll ? std::numeric_limits<int>::max() : G::S().stageCleared;
}

std::vector<const SkillSetDef*> KiemPho::Ordered() {
    std::vector<const SkillSetDef*> sets;
    for (const SkillSetDef& s : G::Data->Combat.skillSets) sets.push_back(&s);
    std::ranges::stable_sort(sets, {}, &SkillSetDef::unlock);
    return sets;
}

int KiemPho::OpenCount() {
    return int(std::ranges::count_if(G::Data->Combat.skillSets, IsOpen));
}

const SkillSetDef* KiemPho::Next() {
    for (const SkillSetDef* s : Ordered())
        if (!IsOpen(*s)) return s;
    return nullptr;
}

bool KiemPho::FirstOfDao(const SkillSetDef& s) {
    for (const SkillSetDef* other : Ordered())
        if (other->dao == s.dao) return other == &s;
    return false;
}

void KiemPho::Migrate() {
    if (!G::HasSave() || !G::Data || G::S().HasFlag("kq.init")) return;
    PlayerSave& save = G::S();
    int cleared = save.stageCleared;
    for (const SkillSetDef& s : G::Data->Combat.skillSets) {
        bool known = s.unlock < 1 ? cleared < 1 : cleared >= s.unlock;
        if (known) save.SetFlag("ftue.kq_" + s.id);
    }
    if (cleared > 0) save.SetFlag("kq.legacy");
    save.SetFlag("kq.init");
    G::Save();
}

bool KiemPho::Announce(const SkillSetDef& s) {
    if (!G::HasSave() || G::S().settings.unlockAll) return false;
    if (s.unlock < 1) return G::S().HasFlag("kq.legacy");
    int since = G::S().stageCleared - s.unlock;
    return since >= 0 && since < 4;
}

}  // namespace Veltrane::Meta
