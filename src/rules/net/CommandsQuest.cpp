#include "core/G.h"
#include "data/GameData.h"
#include "meta/JourneySystem.h"
#include "meta/Lists.h"
#include "meta/PassSystem.h"
#include "meta/QuestSystem.h"
#include "net/CommandFamilies.h"

namespace Veltrane::Net::TxCommands {

namespace {

// What several claims have given together.
struct Haul {
    Reward reward;
    int n = 0;

    bool Add(const std::optional<Reward>& more) {
        if (!more) return false;
        reward.Add(*more);
        ++n;
        return true;
    }
};

std::optional<Reward> ClaimQuest(const TxArgs& args) {
    std::string kind = args.OneOf("kind", {"daily", "weekly", "ach"});
    std::string id = args.Str("id", 48);
    if (kind == "ach") {
        G::Quests->EnsureAchievements();
        return Granted(G::Quests->ClaimAchievement(Known("id", FindId(G::S().achievements, id))));
    }
    bool weekly = kind == "weekly";
    QuestPtr quest = Known("id", FindId(weekly ? G::S().weeklyQuests : G::S().dailyQuests, id));
    Allow(weekly ? G::Quests->ClaimWeekly(quest) : G::Quests->ClaimDaily(quest));
    return {};
}

QuestAllOut ClaimAllAchievements() {
    G::Quests->EnsureAchievements();
    Haul haul;
    for (const QuestPtr& quest : RecordList<QuestState>(G::S().achievements))
        haul.Add(G::Quests->ClaimAchievement(quest));
    return {RewardOut::Of(haul.reward), 0, haul.n};
}

// The quests come first: their points open milestones.
QuestAllOut ClaimAllQuests(const TxArgs& args) {
    int tab = args.Int("tab", 0, 2);
    if (tab == 2) return ClaimAllAchievements();
    bool weekly = tab == 1;
    Haul haul;
    int points = 0;
    for (const QuestPtr& quest : RecordList<QuestState>(weekly ? G::S().weeklyQuests : G::S().dailyQuests)) {
        if (!(weekly ? G::Quests->ClaimWeekly(quest) : G::Quests->ClaimDaily(quest))) continue;
        points += (weekly ? G::Quests->WeeklyDef(quest->id) : G::Quests->DailyDef(quest->id))->pts;
        ++haul.n;
    }
    const QuestsDef& defs = G::Data->Meta.quests;
    size_t milestones = (weekly ? defs.weeklyMilestones : defs.dailyMilestones).size();
    for (size_t i = 0; i < milestones; ++i) haul.Add(G::Quests->ClaimMilestone(weekly, int(i)));
    return {RewardOut::Of(haul.reward), points, haul.n};
}

Reward ClaimMilestone(const TxArgs& args) {
    bool weekly = args.Bool("weekly");
    return Granted(G::Quests->ClaimMilestone(weekly, args.Int("index", 0, 31)));
}

Reward ClaimGoal(const TxArgs& args) {
    return Granted(G::Journey->Claim(*Known("id", G::Journey->GoalDef(args.Str("id", 48)))));
}

JourneyOut ClaimJourneyMilestone(const TxArgs& args) {
    std::vector<HatchResult> pets;
    Reward reward = Granted(G::Journey->ClaimMilestone(args.Int("index", 0, 31), &pets));
    return JourneyOut::Of(reward, pets, 0, 1);
}

JourneyOut ClaimWholeJourney() {
    Haul haul;
    int points = 0;
    for (const JourneyGoalDef& goal : G::Journey->Goals())
        if (haul.Add(G::Journey->Claim(goal))) points += goal.pts;
    std::vector<HatchResult> pets;
    for (size_t i = 0; i < G::Journey->Milestones().size(); ++i) haul.Add(G::Journey->ClaimMilestone(int(i), &pets));
    Allow(haul.n > 0);
    return JourneyOut::Of(haul.reward, pets, points, haul.n);
}

Reward ClaimPassLevel(const TxArgs& args) {
    int level = args.Int("level", 1, G::Pass->Cfg().levels);
    return Granted(G::Pass->Claim(level, args.Bool("premium")));
}

CountOut BuyPassLevel() {
    Allow(G::Pass->BuyLevel());
    return {G::Pass->Level()};
}

}  // namespace

CommandTable QuestCommands() {
    return {
        {"quest_claim", "kind id", nullptr, ClaimQuest},
        {"quest_claim_all", "tab", nullptr, ClaimAllQuests},
        {"quest_milestone", "weekly index", nullptr, ClaimMilestone},
        {"login_claim", "", nullptr, [] { return Granted(G::Quests->ClaimLogin()); }},
        {"journey_claim", "id", nullptr, ClaimGoal},
        {"journey_milestone", "index", nullptr, ClaimJourneyMilestone},
        {"journey_claim_all", "", nullptr, ClaimWholeJourney},
        {"journey_seen", "", nullptr, [] { G::Journey->MarkSeen(); }},
        {"pass_claim_all", "", nullptr, [] { return Granted(G::Pass->ClaimAll()); }},
        {"pass_claim", "level premium", nullptr, ClaimPassLevel},
        {"pass_buy_level", "", nullptr, BuyPassLevel},
    };
}

}  // namespace Veltrane::Net::TxCommands
