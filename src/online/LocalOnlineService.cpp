#include "online/LocalOnlineService.h"

#include "core/Events.h"
#include "core/G.h"
#include "core/Loc.h"
#include "online/WorldTime.h"

namespace Veltrane::Online {

std::string LocalOnlineService::BackendName() const {
    return Loc::T("Mô phỏng ngoại tuyến (Local)");
}

void LocalOnlineService::Init() {
    const PlayerSave& s = G::S();
    _playerId = s.playerId;
    _epoch = s.createdUtc >= 1 ? s.createdUtc : WorldTime::Now();
    _anchor = -1;
    Generate();
    Refresh(true);
    _ready = true;
}

void LocalOnlineService::Tick(float) {
    if (!_ready || !G::HasSave() || _playerId == G::S().playerId) return;
    Init();
    OnSocialChanged.Raise();
    Events::RaiseSocial();
}

}  // namespace Veltrane::Online
