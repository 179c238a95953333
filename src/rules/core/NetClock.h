#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/Names.h"
#include "engine/base/Sequence.h"

namespace Veltrane::Save {
struct PlayerSave;
}

namespace Veltrane::Core {

// A device clock that was set ahead and back leaves the game waiting for a far day. Once for each save, a public clock
// proves that the device is right again, and the game's time goes back to it.
struct NetClock {
    static inline std::string Url = "https://www.debian.org/";  // any answer with a date
    static constexpr int64_t Slack = 2 * 86400;

    static int64_t DeviceNow();  // in Unix seconds, whatever the game's own clock says
    static Sequence Check();
    static std::optional<int64_t> ReadDate(const std::string& httpDate);
    static bool MayRescue(int64_t floor, int64_t real, int64_t device);
    static void Rescue(PlayerSave& s, int64_t real, int64_t device);
};

}  // namespace Veltrane::Core
