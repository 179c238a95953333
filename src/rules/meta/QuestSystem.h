#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "data/MetaDefs.h"
#include "engine/base/Signal.h"
#include "meta/Reward.h"
#include "save/PlayerSave.h"

namespace Veltrane::Meta {

using QuestPtr = std::shared_ptr<QuestState>;

// Daily and weekly quests, achievements and the login rewards. Counts what the rules announce with Events::Track.
class QuestSystem {
public:
    QuestSystem();
    void Dispose() { _events.End(); }

    void ResetDaily();
    void ResetWeekly();
    void EnsureAchievements();
    void OnEvent(std::string_view ev, int amount);

    const QuestDef* DailyDef(std::string_view id) const;
    const QuestDef* WeeklyDef(std::string_view id) const;
    const AchievementDef* AchDef(std::string_view id) const;

    bool ClaimDaily(const QuestPtr& st);
    bool ClaimWeekly(const QuestPtr& st);
    std::optional<Reward> ClaimAchievement(const QuestPtr& st);
    std::optional<Reward> ClaimMilestone(bool weekly, int index);
    int ClaimableCount();

    bool LoginReady() const;
    std::optional<Reward> ClaimLogin();
    static const Reward& DaiLeBonus();  // comes with the last day of the login cycle

private:
    Subscription _events;
};

}  // namespace Veltrane::Meta
