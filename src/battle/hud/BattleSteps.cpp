#include "battle/hud/BattleSteps.h"

#include "battle/hud/BattleManager.h"
#include "core/G.h"
#include "data/GameData.h"
#include "engine/app/ScriptPlayer.h"
#include "online/LocalOnlineService.h"

namespace Veltrane::Battle {

static void Fight(const ScriptPlayer::Words& words) {
    const std::string& kind = words.at(0);
    if (kind == "stage") return G::Battle->StartStage(G::Data->Stage(std::stoi(words.at(1))));
    if (kind == "tower") return G::Battle->StartTower(std::stoi(words.at(1)));
    if (kind == "sect") return G::Battle->StartClanBoss(nullptr);
    if (kind == "dungeon") {
        const DungeonDef* dungeon = G::Data->Dungeons.Find(words.at(1));
        if (!dungeon) throw Failure("there is no such dungeon");
        return G::Battle->StartDungeon(*dungeon, std::stoi(words.at(2)));
    }
    const PlayerPtr opponent = G::Online->GetPlayer(G::Online->Bots().at(3)->Id);
    if (kind == "arena") return G::Battle->StartArena(opponent, nullptr);
    if (kind == "spar") return G::Battle->StartFriendSpar(opponent);
    throw Failure("there is no such battle");
}

static bool Reached(const ScriptPlayer::Words& words) {
    constexpr std::pair<std::string_view, SimState> states[] = {
        {"levelup", SimState::PausedLevelUp}, {"event", SimState::PausedEvent}, {"revive", SimState::PausedRevive}};
    if (words.at(0) == "left") return !G::Battle->Active;
    const BattleSim* sim = G::Battle->Sim.get();
    if (!sim) return false;
    for (const auto& [word, state] : states) {
        if (word == words[0]) return sim->State == state;
    }
    if (words[0] != "ended") throw Failure("'" + words[0] + "' is nothing to wait for");
    return sim->Ended();
}

void AddBattleSteps() {
    ScriptPlayer::added["fight"] = Fight;
    ScriptPlayer::awaited["until"] = Reached;
}

}  // namespace Veltrane::Battle
