// The ten wardens and their nightmares.
#pragma once
#include "Hero.h"

namespace Veltrane::Figures {

std::unique_ptr<Creature> makeMoonDragon(bool nightmare), makeMoltenQilin(bool nightmare), makeScorpionQueen(bool nightmare),
    makeLampGrandmother(bool nightmare), makeMossTiger(bool nightmare), makeBoneDragon(bool nightmare);
Outfit graveGeneral(bool nightmare), frozenNun(bool nightmare), mirrorLady(bool nightmare);

}  // namespace Veltrane::Figures
