#include "core/G.h"
#include "meta/DongPhuSystem.h"
#include "meta/ProgressSystem.h"
#include "meta/Sect.h"
#include "meta/SuDo.h"
#include "meta/VeinSystem.h"
#include "net/TxCommands.h"
#include "online/LocalOnlineService.h"

// What commands ask before they begin. A guard refuses while its feature is closed; else it lets the simulated world
// live through the time since it was last looked at.
namespace Veltrane::Net {

namespace {

void LiveOn(DongPhuSystem& dwelling) {
    dwelling.Regen();
    dwelling.SimulateAway();
}

}  // namespace

LocalOnlineService& TxCommands::World() {
    if (!G::Online) {
        static std::unique_ptr<LocalOnlineService> own;
        own = std::make_unique<LocalOnlineService>();
        G::Online = own.get();
        G::Online->Init();
        G::Online->Clock();
    }
    return *G::Online;
}

void TxCommands::WorldTick() {
    if (!LocalOnlineService::Authority) return;
    World().Clock();
    if (G::DongPhu && G::DongPhu->Unlocked() && G::DongPhu->S().intro) LiveOn(*G::DongPhu);
    if (G::Vein && G::Vein->Unlocked()) G::Vein->SimulateRaids();
    if (Sect::In()) Sect::Tick();
}

void TxCommands::MarketOn() {
    Allow(G::Progress->IsUnlocked(Feature::Market));
}

void TxCommands::Vein() {
    Allow(G::Vein && G::Vein->Unlocked());
    World();
    G::Vein->SimulateRaids();
}

void TxCommands::Dp() {
    Allow(G::DongPhu && G::DongPhu->Unlocked());
    World();
    LiveOn(*G::DongPhu);
}

void TxCommands::InSect() {
    Allow(G::Progress->IsUnlocked(Feature::Clan) && Sect::In());
    World();
    Sect::Tick();
}

void TxCommands::SuDoOn() {
    Allow(SuDo::Unlocked());
    World();
    SuDo::Roll();
}

}  // namespace Veltrane::Net
