#include "ui/screens/FillPlaces.h"

#include "core/G.h"
#include "core/Notify.h"
#include "ui/Places.h"
#include "ui/UIManager.h"
#include "ui/screens/gear/DismantlePopup.h"
#include "ui/screens/gear/EquipmentScreen.h"
#include "ui/screens/goals/JourneyPopup.h"
#include "ui/screens/goals/PassPopup.h"
#include "ui/screens/goals/QuestPopup.h"
#include "ui/screens/growth/CultivationScreen.h"
#include "ui/screens/home/EnergyPopup.h"
#include "ui/screens/home/HomeScreen.h"
#include "ui/screens/home/IdlePopup.h"
#include "ui/screens/stages/DungeonScreen.h"
#include "ui/screens/stages/StageMapPopup.h"
#include "ui/screens/stages/StarChestPopup.h"
#include "ui/screens/title/LoginPopup.h"
#include "ui/screens/title/NotifyPopup.h"

namespace Veltrane::UI {

void FillPlaces() {
    Places::Home = [] { G::UI->ShowTab<HomeScreen>(); };
    Places::Equipment = [] { G::UI->ShowTab<EquipmentScreen>(); };
    Places::GearUpgrades = EquipmentScreen::UpgradeCount;
    Places::Dismantle = [] { G::UI->Open<DismantlePopup>(); };
    Places::Cultivation = [] { G::UI->ShowTab<CultivationScreen>(); };
    Places::Alchemy = [] { G::UI->ShowTab<CultivationScreen>()->DevTab(2); };
    Places::Idle = [] { G::UI->Open<IdlePopup>(); };
    Places::Energy = [] { G::UI->Open<EnergyPopup>(); };
    Places::CheckIn = [] { G::UI->Open<LoginPopup>(); };
    Places::Journey = [] { G::UI->Open<JourneyPopup>(); };
    Places::Pass = [] { G::UI->Open<PassPopup>(); };
    Places::Quests = [] { G::UI->Open<QuestPopup>(); };
    Places::Dungeons = [] { G::UI->Show<DungeonScreen>(); };
    Places::Stages = [](int chapter) { G::UI->Open(StageMapPopup::Create(chapter)); };
    Notify::ShowChoices = [] { G::UI->Open<NotifyPopup>(); };
    Places::StarChests = [](int chapter) { G::UI->Open<StarChestPopup>(chapter); };

    FillAccountPlaces();
    FillShopPlaces();
    FillWishPlaces();
    FillPetPlaces();
    FillArtifactPlaces();
    FillSectPlaces();
    FillSocialPlaces();
    FillArenaPlaces();
    FillSchoolPlaces();
    FillCavePlaces();
    FillGamePlaces();
    FillTutorialPlaces();
}

}  // namespace Veltrane::UI
