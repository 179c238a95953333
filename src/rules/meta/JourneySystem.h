#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "data/MetaDefs.h"
#include "engine/base/Signal.h"
#include "meta/PetSystem.h"
#include "meta/Reward.h"

namespace Veltrane::Meta {

// The goals of a new player's first days, with a few more days to claim what was reached.
class JourneySystem {
public:
    JourneySystem();
    void Dispose() { _events.End(); }

    const JourneyDef& Def() const;
    const std::vector<JourneyGoalDef>& Goals() const { return Def().goals; }
    const std::vector<JourneyMilestoneDef>& Milestones() const { return Def().milestones; }
    const JourneyGoalDef* GoalDef(std::string_view id) const;

    int Day() const;  // the day of creation is day 1
    int OpenDays() const;
    bool DayOpen(int day) const { return day >= 1 && OpenDays() >= day; }
    bool Claiming() const { return Day() > Def().days; }
    bool Over() const { return Day() > Def().days + Def().grace; }
    bool Finished() const;
    bool Active() const;
    bool Unlocked() const;
    bool Visible() const { return Active() && Unlocked(); }
    int64_t EndsIn() const;
    int64_t NextDayIn() const;

    static bool IsState(std::string_view kind);  // read from the save, not counted
    int Progress(const JourneyGoalDef& g) const;
    bool Done(const JourneyGoalDef& g) const { return Progress(g) >= g.goal; }
    bool Claimed(const JourneyGoalDef& g) const;
    bool CanClaim(const JourneyGoalDef& g) const;
    std::optional<Reward> Claim(const JourneyGoalDef& g);

    int Points() const;
    int TotalPoints() const;
    bool MilestoneTaken(int i) const;
    bool MilestoneReady(int i) const;
    std::optional<Reward> ClaimMilestone(int i, std::vector<HatchResult>* pets);
    int PetMilestone() const;

    int ClaimableCount() const;
    int ClaimableOn(int day) const;
    bool Seen() const;
    void MarkSeen();

    void OnEvent(std::string_view ev, int amount);

private:
    bool Reached(const JourneyGoalDef& g) const { return DayOpen(g.day) && Done(g) && !Claimed(g); }
    bool Reached(int milestone) const;

    Subscription _events;
};

}  // namespace Veltrane::Meta
