#include "meta/JourneySystem.h"

#include <algorithm>

#include "core/Events.h"
#include "core/G.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "engine/base/Numbers.h"
#include "meta/Lists.h"

namespace Veltrane::Meta {

static JourneyState& State() {
    return G::S().journey;
}

static std::shared_ptr<QuestState> StoredGoal(const std::string& id) {
    auto& goals = State().goals;
    if (auto st = FindId(goals, id)) return st;
    return goals.emplace_back(std::make_shared<QuestState>(QuestState{id}));
}

JourneySystem::JourneySystem() {
    _events = Events::GameEvent.Listen([this](const std::string& ev, int amount) { OnEvent(ev, amount); });
}

const JourneyDef& JourneySystem::Def() const {
    return G::Data->Meta.journey;
}

const JourneyGoalDef* JourneySystem::GoalDef(std::string_view id) const {
    return FindDef(Goals(), id);
}

int JourneySystem::Day() const {
    if (!G::HasSave() || G::S().createdUtc < 1) return 0;
    int64_t first = TimeUtil::DayStart(TimeUtil::DayKeyOf(G::S().createdUtc));
    return int((TimeUtil::DayStart(TimeUtil::DayKey()) - first) / 86400) + 1;
}

int JourneySystem::OpenDays() const {
    return std::clamp(Day(), 0, std::max(0, Def().days));
}

bool JourneySystem::Finished() const {
    if (!std::ranges::all_of(Goals(), [this](const JourneyGoalDef& g) { return Claimed(g); })) return false;
    for (int i = 0; i < int(Milestones().size()); i++)
        if (!MilestoneTaken(i)) return false;
    return true;
}

bool JourneySystem::Active() const {
    return !Goals().empty() && Day() >= 1 && !Over() && !Finished();
}

bool JourneySystem::Unlocked() const {
    return G::S().stageCleared >= Def().unlockStage;
}

int64_t JourneySystem::EndsIn() const {
    return TimeUtil::SecondsToNextDay() + int64_t(std::max(0, Def().days + Def().grace - Day())) * 86400;
}

int64_t JourneySystem::NextDayIn() const {
    return Day() < Def().days ? TimeUtil::SecondsToNextDay() : 0;
}

bool JourneySystem::IsState(std::string_view kind) {
    static constexpr std::string_view kinds[]{"stageMax", "realmStep", "towerMax", "pets", "clanJoin", "friends"};
    return Contains(kinds, kind);
}

int JourneySystem::Progress(const JourneyGoalDef& g) const {
    if (!G::HasSave()) return 0;
    const PlayerSave& s = G::S();
    if (g.kind == "stageMax") return s.stageCleared;
    if (g.kind == "realmStep") return s.realmStep;
    if (g.kind == "towerMax") return s.towerFloor;
    if (g.kind == "pets") return G::Pets ? G::Pets->CollectionCount() : int(s.pets.size());
    if (g.kind == "clanJoin") return s.clan && !s.clan->id.empty();
    if (g.kind == "friends") return int(s.friends.size());
    auto st = FindId(s.journey.goals, g.id);
    return st ? st->progress : 0;
}

bool JourneySystem::Claimed(const JourneyGoalDef& g) const {
    auto st = FindId(State().goals, g.id);
    return st && st->claimed;
}

bool JourneySystem::CanClaim(const JourneyGoalDef& g) const {
    return Active() && Reached(g);
}

std::optional<Reward> JourneySystem::Claim(const JourneyGoalDef& g) {
    if (!CanClaim(g)) return {};
    StoredGoal(g.id)->claimed = true;
    State().pts += g.pts;
    Reward reward = Reward().Add(g.item, g.amount);
    reward.Grant();
    G::Save();
    Events::RaiseQuests();
    return reward;
}

int JourneySystem::Points() const {
    return G::HasSave() ? State().pts : 0;
}

int JourneySystem::TotalPoints() const {
    int sum = 0;
    for (const JourneyGoalDef& g : Goals()) sum += g.pts;
    return sum;
}

bool JourneySystem::MilestoneTaken(int i) const {
    return State().milestoneMask >> i & 1;
}

bool JourneySystem::Reached(int milestone) const {
    return Points() >= Milestones()[milestone].pts && !MilestoneTaken(milestone);
}

bool JourneySystem::MilestoneReady(int i) const {
    return i >= 0 && i < std::min(32, int(Milestones().size())) && Active() && Reached(i);
}

std::optional<Reward> JourneySystem::ClaimMilestone(int i, std::vector<HatchResult>* pets) {
    if (!MilestoneReady(i)) return {};
    State().milestoneMask |= int(1u << i);
    const JourneyMilestoneDef& def = Milestones()[i];
    Reward reward = Reward().Add(def.item, def.amount);
    reward.Grant();
    if (const PetDef* pet = G::Pets ? G::Pets->Def(def.pet) : nullptr) {
        HatchResult hatched = G::Pets->Add(pet);
        if (pets) pets->push_back(hatched);
        Events::Track("petJourney");
        G::Pets->Changed();
    }
    G::Save();
    Events::RaiseQuests();
    return reward;
}

int JourneySystem::PetMilestone() const {
    auto found = std::ranges::find_if(Milestones(), [](const JourneyMilestoneDef& def) { return !def.pet.empty(); });
    return found == Milestones().end() ? -1 : int(found - Milestones().begin());
}

int JourneySystem::ClaimableCount() const {
    if (!Active()) return 0;
    int count = int(std::ranges::count_if(Goals(), [this](const JourneyGoalDef& g) { return Reached(g); }));
    for (int i = 0; i < int(Milestones().size()); i++) count += Reached(i);
    return count;
}

int JourneySystem::ClaimableOn(int day) const {
    if (!Active()) return 0;
    return int(std::ranges::count_if(Goals(), [&](const JourneyGoalDef& g) { return g.day == day && Reached(g); }));
}

bool JourneySystem::Seen() const {
    return G::HasSave() && State().seen;
}

void JourneySystem::MarkSeen() {
    if (Seen()) return;
    State().seen = true;
    G::Save();
}

void JourneySystem::OnEvent(std::string_view ev, int amount) {
    if (!G::HasSave() || amount <= 0 || IsState(ev)) return;
    if (int day = Day(); day < 1 || day > Def().days) return;
    bool changed = false;
    for (const JourneyGoalDef& g : Goals()) {
        if (g.kind != ev) continue;
        auto st = StoredGoal(g.id);
        if (st->claimed || st->progress >= g.goal) continue;
        st->progress = ToInt(std::min(double(g.goal), double(st->progress) + amount));
        changed = true;
    }
    if (!changed) return;
    G::Save();
    Events::RaiseQuests();
}

}  // namespace Veltrane::Meta
