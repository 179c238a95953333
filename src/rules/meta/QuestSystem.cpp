#include "meta/QuestSystem.h"

#include <algorithm>

#include "core/Events.h"
#include "core/G.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "engine/base/Numbers.h"
#include "meta/Lists.h"
#include "meta/PassSystem.h"

namespace Veltrane::Meta {

static const QuestsDef& Quests() {
    return G::Data->Meta.quests;
}

template <class Def>
static RecordList<QuestState> Fresh(const std::vector<Def>& defs) {
    RecordList<QuestState> states;
    for (const Def& def : defs) states.push_back(std::make_shared<QuestState>(QuestState{def.id}));
    return states;
}

// These events report a level or a total that was reached; all others report how many more.
static bool IsAbsolute(std::string_view word) {
    static constexpr std::string_view words[]{"stageMax", "realmStep", "towerMax", "killTotal", "danRank", "veinGrade"};
    return Contains(words, word);
}

QuestSystem::QuestSystem() {
    _events = Events::GameEvent.Listen([this](const std::string& ev, int amount) { OnEvent(ev, amount); });
}

void QuestSystem::ResetDaily() {
    PlayerSave& s = G::S();
    s.dailyQuests = Fresh(Quests().daily);
    s.dailyPts = s.dailyMilestoneMask = 0;
}

void QuestSystem::ResetWeekly() {
    PlayerSave& s = G::S();
    s.weeklyQuests = Fresh(Quests().weekly);
    s.weeklyPts = s.weeklyMilestoneMask = 0;
}

void QuestSystem::EnsureAchievements() {
    auto& states = G::S().achievements;
    for (const AchievementDef& def : Quests().achievements)
        if (!FindId(states, def.id)) states.push_back(std::make_shared<QuestState>(QuestState{def.id}));
}

static int Plus(int a, int b) {
    return ToInt(double(a) + b);
}

static bool Count(const RecordList<QuestState>& states, const std::vector<QuestDef>& defs, std::string_view ev,
                  int amount) {
    bool changed = false;
    for (const auto& st : states) {
        const QuestDef* def = FindDef(defs, st->id);
        if (!def || def->ev != ev || st->progress >= def->goal) continue;
        st->progress = std::min(def->goal, Plus(st->progress, amount));
        changed = true;
    }
    return changed;
}

static bool CountAchievements(std::string_view ev, int amount) {
    bool changed = false;
    for (const auto& st : G::S().achievements) {
        const AchievementDef* def = FindDef(Quests().achievements, st->id);
        if (!def || def->ev != ev) continue;
        int value = std::min(def->goal, IsAbsolute(ev) ? amount : Plus(st->progress, amount));
        if (st->progress >= value) continue;
        st->progress = value;
        changed = true;
    }
    return changed;
}

void QuestSystem::OnEvent(std::string_view ev, int amount) {
    if (!G::HasSave()) return;
    EnsureAchievements();
    PlayerSave& s = G::S();
    bool changed = Count(s.dailyQuests, Quests().daily, ev, amount);
    changed |= Count(s.weeklyQuests, Quests().weekly, ev, amount);
    if (ev == "kill") {
        s.totalKills += amount;
        ev = "killTotal";
        amount = ToInt(double(s.totalKills));
    }
    changed |= CountAchievements(ev, amount);
    if (!changed) return;
    G::Save();
    Events::RaiseQuests();
}

const QuestDef* QuestSystem::DailyDef(std::string_view id) const {
    return FindDef(Quests().daily, id);
}
const QuestDef* QuestSystem::WeeklyDef(std::string_view id) const {
    return FindDef(Quests().weekly, id);
}
const AchievementDef* QuestSystem::AchDef(std::string_view id) const {
    return FindDef(Quests().achievements, id);
}

template <class Def>
static bool Claimable(const QuestPtr& st, const Def* def) {
    return def && !st->claimed && st->progress >= def->goal;
}

static bool ClaimPoints(const QuestPtr& st, const QuestDef* def, int& points) {
    if (!Claimable(st, def)) return false;
    st->claimed = true;
    points += def->pts;
    if (G::Pass) G::Pass->AddXp(def->pts);
    G::Save();
    Events::RaiseQuests();
    return true;
}

bool QuestSystem::ClaimDaily(const QuestPtr& st) {
    return ClaimPoints(st, DailyDef(st->id), G::S().dailyPts);
}
bool QuestSystem::ClaimWeekly(const QuestPtr& st) {
    return ClaimPoints(st, WeeklyDef(st->id), G::S().weeklyPts);
}

static Reward Pay(std::string_view item, int amount) {
    Reward reward = Reward().Add(item, amount);
    reward.Grant();
    G::Save();
    Events::RaiseQuests();
    return reward;
}

std::optional<Reward> QuestSystem::ClaimAchievement(const QuestPtr& st) {
    const AchievementDef* def = AchDef(st->id);
    if (!Claimable(st, def)) return {};
    st->claimed = true;
    return Pay(def->item, def->amount);
}

static bool MilestoneReady(const MilestoneDef& def, int index, int points, int mask) {
    return points >= def.pts && !(mask >> index & 1);
}

std::optional<Reward> QuestSystem::ClaimMilestone(bool weekly, int index) {
    PlayerSave& s = G::S();
    const auto& defs = weekly ? Quests().weeklyMilestones : Quests().dailyMilestones;
    int& mask = weekly ? s.weeklyMilestoneMask : s.dailyMilestoneMask;
    if (index < 0 || index >= std::min(32, int(defs.size()))) return {};
    const MilestoneDef& def = defs[index];
    if (!MilestoneReady(def, index, weekly ? s.weeklyPts : s.dailyPts, mask)) return {};
    mask |= int(1u << index);
    return Pay(def.item, def.amount);
}

int QuestSystem::ClaimableCount() {
    EnsureAchievements();
    const PlayerSave& s = G::S();
    int count = 0;
    for (const auto& st : s.dailyQuests) count += Claimable(st, DailyDef(st->id));
    for (const auto& st : s.weeklyQuests) count += Claimable(st, WeeklyDef(st->id));
    for (const auto& st : s.achievements) count += Claimable(st, AchDef(st->id));
    for (int i = 0; const MilestoneDef& def : Quests().dailyMilestones)
        count += MilestoneReady(def, i++, s.dailyPts, s.dailyMilestoneMask);
    for (int i = 0; const MilestoneDef& def : Quests().weeklyMilestones)
        count += MilestoneReady(def, i++, s.weeklyPts, s.weeklyMilestoneMask);
    return count;
}

bool QuestSystem::LoginReady() const {
    return G::S().lastLoginClaim != TimeUtil::DayKey();
}

const Reward& QuestSystem::DaiLeBonus() {
    static const Reward bonus = Reward().Add("shardS", 10).Add("breakPill", 1);
    return bonus;
}

std::optional<Reward> QuestSystem::ClaimLogin() {
    const auto& cycle = G::Data->Meta.dailyLogin;
    if (!LoginReady() || cycle.empty()) return {};
    PlayerSave& s = G::S();
    size_t day = size_t(s.loginDay) % cycle.size();
    s.loginDay = int((day + 1) % cycle.size());
    s.lastLoginClaim = TimeUtil::DayKey();
    Reward reward = Reward().Add(cycle[day].item, cycle[day].amount);
    if (day + 1 == cycle.size()) reward.Add(DaiLeBonus());
    reward.Grant();
    G::Save();
    return reward;
}

}  // namespace Veltrane::Meta
