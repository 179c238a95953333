#pragma once

#include <algorithm>
#include <array>
#include <cstdint>

#include "core/Calendar.h"
#include "meta/MarketRules.h"

namespace Veltrane::Meta {

// The auction's clock and measures. A session lasts twenty minutes, by the wall clock of the game's zone.
struct AuctionRules {
    static constexpr int64_t SessionSeconds = 1200, VnOffset = Core::ZoneSeconds;
    static constexpr int LotsPerSession = 6;
    static constexpr std::array<int, 2> GrandHours{12, 20};  // their first two sessions have the best lots
    static constexpr float StartShare = 0.55f, StepShare = 0.05f;
    static constexpr float LotTimer = 14, AfterBid = 8, MinGap = 0.7f;

    static constexpr int64_t SessionOf(int64_t unix) { return (unix + VnOffset) / SessionSeconds; }
    static constexpr int64_t SessionStart(int64_t session) { return session * SessionSeconds - VnOffset; }
    static constexpr int64_t SessionEnd(int64_t session) { return SessionStart(session + 1); }
    static constexpr bool IsGrand(int64_t session) {
        int64_t second = (session * SessionSeconds % 86400 + 86400) % 86400;
        return std::ranges::find(GrandHours, int(second / 3600)) != GrandHours.end() && second % 3600 < 2400;
    }
    static constexpr int64_t NextGrand(int64_t now) {
        for (int64_t session = SessionOf(now), last = session + 200; session < last; ++session)
            if (IsGrand(session)) return SessionStart(session);
        return now;
    }
    static int64_t StepOf(int64_t start) { return MarketRules::Nice(float(start) * StepShare); }
};

}  // namespace Veltrane::Meta
