#include "Sights.h"
#include "battle/hud/BattleManager.h"
#include "core/G.h"
#include "data/GameData.h"

namespace Veltrane::UI {

// Late in a run: the names that need most room, and every sword path.
static void LearnMuch() {
    BattleSim& sim = *G::Battle->Sim;
    for (const SkillSetDef& set : G::Data->Combat.skillSets) {
        const auto longest = std::ranges::max_element(set.perks, {}, [](auto& perk) { return perk.name.str().size(); });
        sim.Perks.Add(*longest);
    }
    sim.DaoTatSat = sim.DaoVanKiem = sim.DaoKiemTran = 1;
    sim.AutoSkill = false;
}

const std::vector<Sight>& HudSights() {
    static const std::vector<Sight> sights{
        {"waves", [] { G::Battle->StartStage(G::Data->Stage(45)), LearnMuch(); }},
        {"against time", [] { G::Battle->StartStage(G::Data->Stage(44)); }},
        {"defense", [] { G::Battle->StartStage(G::Data->Stage(47)); }},
        {"dungeon boss", [] { G::Battle->StartDungeon(*G::Data->Dungeons.Find("forgecave"), 1); }},
    };
    return sights;
}

}  // namespace Veltrane::UI
