#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/Rng.h"
#include "meta/Reward.h"

namespace Veltrane::Meta {

enum class SpinKind : int { None, OneChau, TwoChau, TwoTui, Chau, Tui, Attack, Raid, Shield, Spins };

// The tables and formulas of the cave dwelling. Villages count from 1.
struct DongPhuRules {
    static constexpr int Buildings = 5, MaxLevel = 5, MaxShields = 3, SpinCap = 50, RegenSeconds = 600;
    static constexpr float AttackBase = 20000, RaidCap = 250000, RaidRef = 600000, AwayRaidCap = 400000;
    static constexpr float AwayAttackChance = 0.1f, AwayRaidChance = 0.05f, BotShieldChance = 0.25f,
                           AwayFriendShare = 0.4f;
    static constexpr std::array<int, 5> Bets{1, 2, 3, 5, 10};
    static constexpr std::array<std::string_view, 5> BuildingKeys{"dieu", "lo", "cac", "tri", "thap"};
    static constexpr std::array<std::string_view, 6> Symbols{"chau", "tui", "kiem", "holo", "tran", "phu"};

    struct Outcome {
        SpinKind Kind;
        float Weight;
    };
    static constexpr std::array<Outcome, 10> Table{{{SpinKind::Chau, 14},
                                                    {SpinKind::Tui, 5},
                                                    {SpinKind::Attack, 12},
                                                    {SpinKind::Raid, 7},
                                                    {SpinKind::Shield, 9},
                                                    {SpinKind::Spins, 3},
                                                    {SpinKind::TwoChau, 18},
                                                    {SpinKind::OneChau, 17},
                                                    {SpinKind::TwoTui, 5},
                                                    {SpinKind::None, 10}}};

    static const std::array<std::string, 5>& BuildingNames();
    static const std::array<std::string, 6>& SymbolNames();

    static int NextBet(int b);
    static int PrevBet(int b);
    static float PayFactor(int v);
    static int64_t Cost(int v, int b, int level);
    static int64_t RepairCost(int v, int b, int level);
    static int64_t VillageCost(int v);
    static Reward VillageReward(int v);
    static std::string VillageName(int v);
    static int Theme(int v);  // the art set, 1 to 5

    static SpinKind Pick(float u);
    static std::array<int, 3> Reels(SpinKind k, Rng& rng);
    static std::vector<std::pair<SpinKind, float>> Odds();
    static int64_t Payout(SpinKind k);  // pearls in the first village for a bet of 1

    static std::string AwayText(const DongPhuLog& e);
};

}  // namespace Veltrane::Meta
