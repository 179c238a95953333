#include "core/NetClock.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <iomanip>
#include <sstream>

#include "core/G.h"
#include "core/TimeUtil.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/io/Http.h"
#include "meta/ProgressSystem.h"
#include "save/PlayerSave.h"
#include "save/SaveManager.h"

namespace Veltrane::Core {

int64_t NetClock::DeviceNow() {
    return std::chrono::duration_cast<std::chrono::seconds>(Clock::Device().time_since_epoch()).count();
}

// "Tue, 15 Nov 1994 08:12:31 GMT"
std::optional<int64_t> NetClock::ReadDate(const std::string& httpDate) {
    std::istringstream words(httpDate);
    words.imbue(std::locale::classic());
    std::tm date{};
    words >> std::get_time(&date, "%a, %d %b %Y %H:%M:%S");
    if (words.fail()) return {};
    return int64_t(timegm(&date));
}

bool NetClock::MayRescue(int64_t floor, int64_t real, int64_t device) {
    constexpr int64_t tolerance = 600;
    return std::abs(device - real) <= tolerance && floor - real >= Slack;
}

Sequence NetClock::Check() {
    if (!G::HasSave() || G::S().clockRescued || TimeUtil::FrozenUnix > 0) co_return;
    if (TimeUtil::Floor - DeviceNow() < Slack) co_return;
    HttpCall call({.url = Url, .method = "HEAD", .seconds = 8});
    co_await call;
    auto real = call.Succeeded() ? ReadDate(call.Header("Date")) : std::nullopt;
    int64_t device = DeviceNow();
    if (!real || !G::HasSave() || !MayRescue(TimeUtil::Floor, *real, device)) co_return;
    Log::Message("[Clock] this save's clock stood " + std::to_string((TimeUtil::Floor - *real) / 86400) +
                 " days ahead of the real time: back to it (once)");
    Rescue(G::S(), *real, device);
    if (G::Progress) G::Progress->EnsureDaily();
    G::SaveMgr->WriteNow();
}

void NetClock::Rescue(PlayerSave& s, int64_t real, int64_t device) {
    int64_t oldFloor = std::max(TimeUtil::Floor, s.clockMax);
    std::string today = TimeUtil::DayKeyOf(real);
    auto ahead = std::ranges::count_if(s.resetDays, [&today](const std::string& day) { return day > today; });
    TimeUtil::Floor = s.clockMax = device;
    s.clockRescued = true;
    if (ahead <= 1 || device >= oldFloor) return;
    // What was opened in advance is not opened again.
    TimeUtil::DayHold = s.dayHold = oldFloor;
    Log::Message("[Clock] " + std::to_string(ahead) +
                 " days were opened ahead of the real time: the day keys wait for them");
}

}  // namespace Veltrane::Core
