#pragma once

#include <string>

#include "battle/BattleSim.h"

namespace Veltrane::Battle {

// Plays for the player while it is switched on: chooses perks, answers run events, takes free revives and goes on with
// the next battle. Open to everyone; the switch lies in the save and never leaves the phone.
struct AutoPlay {
    static constexpr float NextDelay = 3.5f;  // seconds until the next battle

    static bool On();
    static void Toggle();

    static int PickPerk(const BattleSim& sim);  // the offer that it would take
    static std::string Level(BattleSim& sim);   // takes it; the perk's name
    static void Event(BattleSim& sim);
    static bool FreeRevive(const BattleSim* sim);  // whether a revive costs nothing
    static int FreeWay(const BattleSim& sim);

    // Whether it may go on. If not, `why` may hold a reason for the player.
    static bool CanChain(const StageDef* next, std::string& why);
    static bool CanChainDungeon(const DungeonDef* d, int nextLevel, std::string& why);
    static bool CanChainTower(int nextFloor, std::string& why);
};

}  // namespace Veltrane::Battle
