/*
 * Reports a lack of currency and resets the shared events.
 */
#include "core/Events.h"

#include "core/G.h"
#include "core/Loc.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"

namespace Veltrane::Core {

void Events::NeedMore(const std::string& currency, int64_t amount) {
    // The toast is only for when Raise returns false; without game data it shows the raw currency
    // id.
    if (Lack.Raise(currency, amount)) return;
    ShowToast(Loc::F("Không đủ {0}", G::Data ? G::Data->CurrencyName(currency) : currency));
}

void Events::ResetAll() {
    WalletChanged.Clear();
    InventoryChanged.Clear();
    ProfileChanged.Clear();
    ProgressChanged.Clear();
    QuestsChanged.Clear();
    SocialChanged.Clear();
    Toast.Clear();
    Answered.Clear();
    GameEvent.Clear();
    Lack.Clear();
    // The debug clock offset is static too, so it would otherwise outlast the reset.
    TimeUtil::DebugOffsetSeconds = 0;
}

}  // namespace Veltrane::Core
