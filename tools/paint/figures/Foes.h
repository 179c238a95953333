// The looks of single foes; `foes.cpp` lists them all.
#pragma once
#include "Giant.h"
#include "Hero.h"
#include "Wraith.h"

namespace Veltrane::Figures {

GiantStyle bambooShoot(), lavaPuppet(), wellGuard(), bellBearer(), medicineTree(), jadeGate(), crystalHeap(), ginseng();
WraithStyle drownedOne(), merchantGhost(), brokenBlade(), frostMaid(), weepingGhost(), oilGhost(), graveMonk(), zitherMaid();
Outfit swordPuppet(), shieldGuard(), bloodAcolyte(), talismanScribe(), mirrorSoldier();

}  // namespace Veltrane::Figures
