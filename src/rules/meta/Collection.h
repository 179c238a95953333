#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "data/GearDefs.h"
#include "meta/InventorySystem.h"
#include "meta/Reward.h"

namespace Veltrane::Meta {

// The codex of top-grade gear: what was ever obtained stays in it.
struct Collection {
    static constexpr std::array<int, 3> Steps{2, 4, 6};

    static void Note(std::string_view itemId);
    static void Sync();
    static int Count(const GearSetDef& set);
    static bool IsForged(std::string_view itemId);
    static bool Claimed(const GearSetDef& set, int step);
    static bool Ready(const GearSetDef& set, int step);
    static Reward RewardOf(int step);
    static std::optional<Reward> Claim(const GearSetDef& set, int step);
    static int ForgeCost();
    static GearPtr Forge(std::string_view itemId);
    static int ClaimableCount();
};

}  // namespace Veltrane::Meta
