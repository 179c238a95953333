#include "net/AdCredits.h"

#include <algorithm>

#include "core/G.h"
#include "core/TimeUtil.h"
#include "net/TxCommands.h"

namespace Veltrane::Net {

static RecordList<AdCredit>& Fresh() {
    auto& credits = G::S().hidden.ads;
    int64_t oldest = TimeUtil::NowUnix() - AdCredits::Life;
    std::erase_if(credits, [&](const auto& credit) { return !credit || credit->time < oldest; });
    return credits;
}

void AdCredits::Add(const std::string& placement, const std::string& eventId) {
    auto& credits = Fresh();
    if (credits.size() >= Max) credits.erase(credits.begin());
    credits.push_back(std::make_shared<AdCredit>(AdCredit{placement, eventId, TimeUtil::NowUnix()}));
}

bool AdCredits::Take(std::string_view placement) {
    if (TxCommands::AdsOnDevice) return true;
    auto& credits = Fresh();
    auto found = std::ranges::find_if(credits, [&](const auto& credit) { return credit->placement == placement; });
    if (found == credits.end()) return false;
    credits.erase(found);
    return true;
}

void AdCredits::Spend(std::string_view placement) {
    if (!Take(placement)) throw TxFail("ad_pending");
}

}  // namespace Veltrane::Net
