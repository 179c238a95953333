// The ten wardens and their nightmares.
#pragma once
#include "Hero.h"

namespace Veltrane::Figures {

// Each call makes a new creature, which the caller owns.
std::unique_ptr<Creature> MakeMoonDragon(bool nightmare), MakeMoltenQilin(bool nightmare),
    MakeScorpionQueen(bool nightmare), MakeLampGrandmother(bool nightmare), MakeMossTiger(bool nightmare),
    MakeBoneDragon(bool nightmare);
// Only outfits: AddWardens puts them on a person instead of building a creature.
Outfit GraveGeneral(bool nightmare), FrozenNun(bool nightmare), MirrorLady(bool nightmare);

}  // namespace Veltrane::Figures
