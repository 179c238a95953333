#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "meta/Reward.h"
#include "online/OnlineRecords.h"

namespace Veltrane::Online {

// Paying respect to the first place of each leaderboard, once a day, for gold.
struct WorshipRules {
    static bool Done(Board b);
    static bool AnyLeft();
    static int64_t Gold();
    static std::optional<Reward> Claim(Board b);
    static int Count(std::string_view playerId, Board b);  // how many have worshipped today
};

}  // namespace Veltrane::Online
