#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "meta/HeroLoadout.h"

namespace Veltrane::Online {

// The public view of a player or a bot.
struct PlayerSnapshot {
    std::string Id;
    std::string Name;
    std::string ClanName;  // empty outside a sect
    std::string MainSet;   // the skill set that the character is drawn with
    std::string Look;      // may name a clip that does not exist: see LookId
    int Avatar = 0;
    int RealmStep = 0;
    int StageMax = 0;
    int ArenaPoints = 0;
    int TowerFloor = 0;
    int64_t Power = 0;
    int64_t LastOnline = 0;
    float Atk = 0;
    float Hp = 0;
    float Shield = 0;
    float Crit = 0;
    float CritDmg = 1.5f;
    float Aspd = 0;
    float Lifesteal = 0;
    float Dr = 0;
    bool IsBot = true;
    bool Online = false;
    bool Female = false;
    std::string Pet;
    int PetLevel = 1;
    int PetStar = 1;

    HeroLoadout ToLoadout() const;
    static PlayerSnapshot FromLoadout(const std::string& id, const HeroLoadout& lo);
    std::string LookId() const;  // the clip to draw
};

using PlayerPtr = std::shared_ptr<PlayerSnapshot>;

}  // namespace Veltrane::Online
