#pragma once

#include <optional>

#include "battle/BattleConfig.h"
#include "online/PlayerSnapshot.h"
#include "save/HeroRecords.h"

// Builds a battle from its ticket: when it starts, and again when it is replayed.
namespace Veltrane::Net::BattleSetup {

// None for a ticket that names no battle.
std::optional<BattleConfig> For(const BattleTicket& t);

BattleConfig Stage(const StageDef& st, float weak);
BattleConfig Dungeon(const DungeonDef& d, int lv, int region);
BattleConfig Tower(int floor);
BattleConfig Arena(const BattleTicket& t);
BattleConfig Vein(const BattleTicket& t);
BattleConfig ClanBoss(const BattleTicket& t);
BattleConfig SectDuel(const BattleTicket& t);

// Adds the hero, the pills, the seed and the helper.
void Complete(BattleConfig& cfg, const BattleTicket& t);

PlayerPtr Opponent(const BattleTicket& t);  // as the ticket remembers him

// Who helps in a boss stage today, the master before a friend; the help is used up by asking.
struct HelperChoice {
    std::string Id;  // empty for nobody
    float Mult = 0;
    bool Master = false;
};
HelperChoice PickHelper();

LoadoutData Pack(const HeroLoadout& lo);
HeroLoadout Unpack(const LoadoutData& d);
int Hash(const LoadoutData& d);

}  // namespace Veltrane::Net::BattleSetup
