#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string_view>

#include "meta/Reward.h"

namespace Veltrane::Meta {

// What gathers while the player is away. Twice a day a two-hour tide counts double.
class IdleSystem {
public:
    static constexpr std::array<int, 2> TideStart{11, 19};  // hours of the game's day
    static constexpr int TideHours = 2;
    static constexpr int QuickFree = 2, QuickPerDay = 5, QuickAdsPerDay = 2, QuickSeconds = 7200;

    int CapHours() const;
    double ElapsedSeconds() const;
    static double TideSeconds(double from, double to);
    static bool InTide(int& minutesLeft);
    double RewardSeconds() const;
    float GoldPerMinute(bool gear) const;
    float VeinBonus() const;
    float TuViPerMinute() const;

    static int64_t Carry(std::string_view id, float x, bool commit);
    Reward Preview(double seconds, bool commit = false) const;
    Reward Pending() const { return Preview(RewardSeconds()); }
    bool CanClaim() const { return ElapsedSeconds() >= 60; }
    Reward Claim();

    int QuickFreeLeft() const;
    int QuickGemCost() const;
    bool QuickAvailable() const;
    std::optional<Reward> QuickIdle();
    int QuickAdsLeft() const;
    std::optional<Reward> QuickIdleAd();

private:
    Reward GrantQuick();
};

}  // namespace Veltrane::Meta
