// The looks of single foes; `foes.cpp` lists them all.
#pragma once
#include "Giant.h"
#include "Hero.h"
#include "Wraith.h"

namespace Veltrane::Figures {

GiantStyle BambooShoot(), LavaPuppet(), WellGuard(), BellBearer(), MedicineTree(), JadeGate(), CrystalHeap(), Ginseng();
WraithStyle DrownedOne(), MerchantGhost(), BrokenBlade(), FrostMaid(), WeepingGhost(), OilGhost(), GraveMonk(),
    ZitherMaid();
Outfit SwordPuppet(), ShieldGuard(), BloodAcolyte(), TalismanScribe(), MirrorSoldier();

}  // namespace Veltrane::Figures
