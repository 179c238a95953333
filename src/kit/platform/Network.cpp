#include "platform/Network.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>

#include "engine/base/Clock.h"

namespace Veltrane::Platform {

static bool LeadsOut(const ifaddrs& way) {
    constexpr unsigned needed = IFF_UP | IFF_RUNNING;
    const bool address = way.ifa_addr && (way.ifa_addr->sa_family == AF_INET || way.ifa_addr->sa_family == AF_INET6);
    return address && (way.ifa_flags & needed) == needed && !(way.ifa_flags & IFF_LOOPBACK);
}

static bool AnyLeadsOut() {
    ifaddrs* all = nullptr;
    if (::getifaddrs(&all) != 0) return true;  // let requests find out
    bool any = false;
    for (const ifaddrs* way = all; way && !any; way = way->ifa_next) any = LeadsOut(*way);
    ::freeifaddrs(all);
    return any;
}

Network::Way Network::Now() {
    if (Pretend) return *Pretend;
    static double asked = -1;
    static bool up = false;
    if (asked < 0 || Clock::unscaledTime - asked > 1 || Clock::unscaledTime < asked) {
        asked = Clock::unscaledTime;
        up = AnyLeadsOut();
    }
    return up ? Way::Local : Way::None;
}

}  // namespace Veltrane::Platform
