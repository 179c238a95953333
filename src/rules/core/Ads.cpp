/*
 * Logs the skip, shows a toast and calls onReward before returning; the failure callback is never
 * used.
 */
#include "core/Ads.h"

#include "core/Events.h"
#include "core/Loc.h"
#include "core/Telemetry.h"

namespace Veltrane::Core {

void Ads::ShowRewarded(std::string_view placement, const Callback& onReward, const Callback&) {
    Telemetry::Log("ad_skip", {{"placement", placement}});
    Events::ShowToast(Loc::T("Miễn Quảng Cáo: nhận thưởng ngay"));
    // Calling an empty std::function would throw.
    if (onReward) onReward();
}

}  // namespace Veltrane::Core
