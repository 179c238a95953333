// Dungeons, the tower and the mini-games' rewards.
#include <algorithm>
#include <cmath>

#include "core/Events.h"
#include "core/G.h"
#include "core/Loc.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "engine/base/Numbers.h"
#include "meta/Lists.h"
#include "meta/ProgressSystem.h"
#include "meta/Wallet.h"

namespace Veltrane::Meta {

template <class T>
static std::shared_ptr<T> Read(const RecordList<T>& list, std::string_view id) {
    if (auto state = FindId(list, id)) return state;
    auto fresh = std::make_shared<T>();
    fresh->id = id;
    return fresh;
}

template <class T>
static std::shared_ptr<T> Stored(RecordList<T>& list, std::string_view id) {
    auto state = Read(list, id);
    if (!Contains(list, state)) list.push_back(state);
    return state;
}

std::shared_ptr<DungeonState> ProgressSystem::Dungeon(std::string_view id) {
    return Stored(G::S().dungeons, id);
}
DungeonState ProgressSystem::DungeonOf(std::string_view id) const {
    return *Read(G::S().dungeons, id);
}

int ProgressSystem::DungeonTicketsLeft(const DungeonDef& def) const {
    return std::max(0, DungeonTicketsMax(def) - DungeonOf(def.id).used);
}

bool ProgressSystem::CanEnterDungeon(const DungeonDef& def) const {
    return DungeonTicketsLeft(def) > 0 || G::Wallet->Has("ticket", 1);
}

bool ProgressSystem::UseDungeonTicket(const DungeonDef& def) {
    if (DungeonTicketsLeft(def) > 0) {
        Dungeon(def.id)->used++;
    } else if (!G::Wallet->Spend("ticket", 1)) {
        Events::ShowToast(Loc::T("Hết lượt hôm nay"));
        return false;
    }
    Events::Track("dungeon");
    G::Save();
    return true;
}

Reward ProgressSystem::DungeonReward(const DungeonDef& def, int lv, float score01) const {
    int amount = Clamped(def.levels, lv - 1).amount;
    float factor = score01 < 0 ? 0.35f : score01 > 1 ? 1.f : 0.35f + 0.65f * score01;
    Reward reward;
    reward.Add(def.reward, ToLong(factor * float(amount)));
    if (def.reward == "gold") reward.Add("forgeStone", 3 * lv);
    if (def.id == "herb") {
        reward.Add("herb", ToLong(factor * float(lv + 4)));
        if (lv >= 8) reward.Add("herbRare", (lv - 8) / 6 + 1);
    }
    return reward;
}

Reward ProgressSystem::CompleteDungeon(const DungeonDef& def, int lv, float score01, bool cleared) {
    Reward reward = DungeonReward(def, lv, score01);
    auto state = Dungeon(def.id);
    bool first = cleared && lv > state->maxLevel;
    if (first) reward.Add("gem", DungeonFirstClear(lv));
    reward.Grant();
    if (first) state->maxLevel = lv;
    G::Save();
    Events::RaiseProgress();
    return reward;
}

std::optional<Reward> ProgressSystem::SweepDungeon(const DungeonDef& def) {
    int best = DungeonOf(def.id).maxLevel;
    if (best < 1) {
        Events::ShowToast(Loc::T("Cần vượt ít nhất 1 cấp để càn quét"));
        return {};
    }
    if (!UseDungeonTicket(def)) return {};
    Reward reward = DungeonReward(def, best, 1);
    reward.Grant();
    G::Save();
    return reward;
}

int ProgressSystem::TowerNext() const {
    return G::S().towerFloor + 1;
}

int ProgressSystem::TowerEnemyLevel(int floor) const {
    const std::vector<int>& table = G::Data->B().towerLevels;
    int f = std::max(1, floor), n = int(table.size());
    if (n <= 1) return ToInt(RoundEven(float(f) * 1.15f)) + 8;
    if (f <= n) return table[f - 1];
    int span = std::min(n - 1, 20);
    float slope = float(table.back() - table[n - 1 - span]) / float(span);
    return table.back() + ToInt(RoundEven(slope * float(f - n)));
}

Reward ProgressSystem::CompleteTower(int floor) {
    Reward reward;
    reward.Add("gold", ToLong(std::pow(1.1f, float(floor)) * 800));
    if (TowerIsBossFloor(floor))
        reward.Add("gem", floor + 30).Add("shardS", floor / 10 + 2);
    else
        reward.Add("gem", 5);
    if (floor % 10 == 0) reward.Add("scroll", 10).Add("breakPill", 1);
    reward.Grant();
    if (floor > G::S().towerFloor) {
        G::S().towerFloor = floor;
        Events::Track("towerMax", floor);
    }
    G::Save();
    Events::RaiseProgress();
    return reward;
}

std::shared_ptr<MiniState> ProgressSystem::Mini(std::string_view id) {
    return Stored(G::S().minis, id);
}
MiniState ProgressSystem::MiniOf(std::string_view id) const {
    return *Read(G::S().minis, id);
}

int ProgressSystem::MiniPlaysLeft(const MiniGameDef& def) const {
    return std::max(0, def.plays - MiniOf(def.id).plays);
}

bool ProgressSystem::UseMiniPlay(const MiniGameDef& def) {
    if (MiniPlaysLeft(def) < 1) {
        Events::ShowToast(Loc::T("Hết lượt chơi hôm nay"));
        return false;
    }
    Mini(def.id)->plays++;
    Events::Track("minigame");
    G::Save();
    return true;
}

bool ProgressSystem::TakePerfectGem(std::string_view id) {
    auto state = Mini(id);
    std::string today = TimeUtil::DayKey();
    if (state->gemDay == today) return false;
    state->gemDay = today;
    return true;
}

static float MiniBase(std::string_view currency) {
    float progress = G::Progress->ProgressIndex();
    if (currency == "gold") return (1 + 0.15f * progress) * 3000;
    if (currency == "pill") return progress / 15 + 3;
    if (currency == "forgeStone") return (1 + 0.05f * progress) * 25;
    return 0.25f * progress + 6;
}

Reward ProgressSystem::MiniReward(const MiniGameDef& def, float score01) {
    float factor = score01 < 0 ? 0.3f : score01 > 1 ? 1.2f : 0.3f + 0.9f * score01;
    Reward reward;
    reward.Add(def.reward, ToLong(factor * float(ToInt(MiniBase(def.reward)))));
    if (score01 >= 0.95f && TakePerfectGem(def.id)) reward.Add("gem", 20);
    if (def.id == "alchemy" && score01 >= 0.8f) reward.Add("breakPill", 1);
    if (def.id == "tribulation" && score01 >= 0.75f) reward.Add("breakPill", 1);
    reward.Grant();
    return reward;
}

Reward ProgressSystem::MiniResult(const MiniGameDef& def, float score01, int score, bool& record, int& prevBest) {
    Reward reward = MiniReward(def, score01);
    auto state = Mini(def.id);
    prevBest = state->best;
    record = score > 0 && score > prevBest;
    state->best = std::max(prevBest, score);
    if (std::string today = TimeUtil::DayKey(); record && state->recordDay != today) {
        state->recordDay = today;
        G::Wallet->Add("gem", MiniRecordGems);
        reward.Add("gem", MiniRecordGems);
    }
    G::Save();
    return reward;
}

}  // namespace Veltrane::Meta
