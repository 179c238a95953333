#pragma once

#include <cstdint>
#include <optional>

#include "data/MetaDefs.h"
#include "meta/Reward.h"

namespace Veltrane::Meta {

// The season pass: quest points become levels, each level has a reward on two tracks.
class PassSystem {
public:
    const PassDef& Cfg() const;
    int Season() const;
    int64_t EndsIn() const;
    void Ensure();  // begins the new season's account

    int MaxXp() const;
    int Level();
    int XpInLevel();
    void AddXp(int xp);

    static int64_t Bit(int level) { return int64_t(uint64_t(1) << ((level - 1) & 63)); }
    bool Claimed(int level, bool premium) const;
    bool CanClaim(int level, bool premium);
    ItemAmount RewardOf(int level, bool premium) const;
    int Claimable();
    bool ClaimInto(int level, bool premium, Reward& into);
    std::optional<Reward> Claim(int level, bool premium);
    std::optional<Reward> ClaimAll();
    bool BuyLevel();

private:
    int64_t SinceStart() const;  // seconds since season 1 began
};

}  // namespace Veltrane::Meta
