#include "core/G.h"

#include <algorithm>
#include <memory>

#include "core/TimeUtil.h"
#include "meta/AlchemySystem.h"
#include "meta/ArtifactSystem.h"
#include "meta/CultivationSystem.h"
#include "meta/DongPhuSystem.h"
#include "meta/HeroStats.h"
#include "meta/IdleSystem.h"
#include "meta/InventorySystem.h"
#include "meta/JourneySystem.h"
#include "meta/NewGame.h"
#include "meta/PassSystem.h"
#include "meta/PetSystem.h"
#include "meta/ProgressSystem.h"
#include "meta/QuestSystem.h"
#include "meta/Sect.h"
#include "meta/ShopSystem.h"
#include "meta/VeinSystem.h"
#include "meta/Wallet.h"
#include "save/SaveManager.h"

namespace Veltrane::Core {

namespace {

// The old one goes first, so that it stops listening before the new one begins.
template <class System>
void Renew(System*& slot) {
    static std::unique_ptr<System> system;
    slot = nullptr;
    system.reset();
    system = std::make_unique<System>();
    slot = system.get();
}

}  // namespace

PlayerSave& G::S() {
    return *SaveMgr->Data;
}

bool G::HasSave() {
    return SaveMgr && SaveMgr->Data;
}

void G::Save() {
    SaveMgr->MarkDirty();
}

void G::InitSystems(GameData* data, SaveManager* save) {
    Data = data;
    SaveMgr = save;
    if (HasSave()) TimeUtil::Floor = std::max<int64_t>(1, S().clockMax);
    TimeUtil::DayHold = HasSave() ? S().dayHold : 0;

    Renew(Wallet);
    Renew(Hero);
    Renew(Inv);
    Renew(Cult);
    Renew(Dan);
    Renew(Vein);
    Renew(DongPhu);
    Renew(Arts);
    Renew(Pets);
    Renew(Shop);
    Renew(Idle);
    Renew(Quests);
    Renew(Journey);
    Renew(Pass);
    Renew(Progress);
    Sect::Init();

    Progress->EnsureDaily();
    if (SaveMgr->IsNew) NewGame::Setup();
    Cult->Migrate070();
    Hero->Invalidate();
}

}  // namespace Veltrane::Core
