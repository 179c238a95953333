#include "Life.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "core/Events.h"
#include "core/Fmt.h"
#include "core/G.h"
#include "core/Rng.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "meta/AlchemySystem.h"
#include "meta/ArtifactSystem.h"
#include "meta/Collection.h"
#include "meta/CultivationSystem.h"
#include "meta/HeroStats.h"
#include "meta/IdleSystem.h"
#include "meta/InventorySystem.h"
#include "meta/JourneySystem.h"
#include "meta/PassSystem.h"
#include "meta/PetSystem.h"
#include "meta/ProgressSystem.h"
#include "meta/QuestSystem.h"
#include "meta/ShopSystem.h"
#include "meta/Wallet.h"
#include "net/BattleSetup.h"

namespace Veltrane::Balance {
namespace {

constexpr int64_t FirstMorning = 1736125200;                          // 2025-01-06, 08:00 in the game's zone
constexpr int64_t Visits[] = {0, 5 * 3600 - 1800, 12 * 3600 + 1800};  // 08:00, 12:30, 20:30
constexpr double BattleSpeed = 1.5, BetweenBattles = 12, Chores = 150;

void ClaimMail() {
    for (const auto& mail : G::S().mail) {
        if (mail->claimed) continue;
        mail->claimed = true;
        for (const auto& entry : mail->rewards) G::Wallet->Add(entry->id, entry->amount);
    }
}

}  // namespace

Life::Life(unsigned seed, Pace pace) : _chance(seed), _pace(std::move(pace)) {
    TimeUtil::FrozenUnix = FirstMorning;
    TimeUtil::Floor = 0;
    Rng::Reseed(int(seed));
    _save = SaveManager::InMemory();
    _save->IsNew = true;
    _save->Data->createdUtc = FirstMorning;
    G::InitSystems(G::Data, _save.get());
}

int Life::WantedPace(double day) {
    return int(14 * std::pow(day, 0.63));
}

const std::vector<Life::Day>& Life::Live(int days) {
    for (int day = 0; day < days; ++day) {
        _days.emplace_back();
        double before = _seconds;
        for (int64_t hour : Visits) {
            TimeUtil::FrozenUnix = FirstMorning + day * 86400 + hour;
            Visit();
        }
        const PlayerSave& s = G::S();
        Day& now = _days.back();
        now.Stage = s.stageCleared;
        now.RealmStep = s.realmStep;
        now.Tower = s.towerFloor;
        now.Power = G::Hero->Power();
        now.Minutes = (_seconds - before) / 60;
        now.Meridian = s.meridian;
        for (int uid : s.equipped) {
            GearPtr item = G::Inv->Find(uid);
            now.GearLevel += item->level / 6.0;
            now.Rarity += item->rarity / 6.0;
        }
        for (const char* id : {"gold", "forgeStone", "gem", "breakPill", "shardS"}) {
            now.Purse += " " + std::string(id) + " " + Fmt::Num(double(G::Wallet->Get(id)));
        }
    }
    return _days;
}

void Life::Visit() {
    G::Progress->EnsureDaily();
    _seconds += Chores;
    if (G::S().stageCleared > 0) {  // the game begins with a fight
        Claim();
        Grow();
    }
    Campaign();
    SideBattles();
    ClimbTower();
    PlayMiniGames();
    Claim();
    Grow();
}

void Life::Claim() {
    if (G::Idle->CanClaim()) G::Idle->Claim();
    while (G::Idle->QuickFreeLeft() > 0 && G::Idle->QuickIdle()) {
    }
    while (G::Idle->QuickIdleAd()) {
    }
    G::Quests->ClaimLogin();
    if (G::Shop->FreeGemsReady()) G::Shop->ClaimFreeGems();
    if (G::Shop->PrivilegeClaimReady()) G::Shop->ClaimPrivileges();
    ClaimMail();

    PlayerSave& s = G::S();
    for (const auto& quest : s.dailyQuests) G::Quests->ClaimDaily(quest);
    for (const auto& quest : s.weeklyQuests) G::Quests->ClaimWeekly(quest);
    for (const auto& quest : s.achievements) G::Quests->ClaimAchievement(quest);
    for (int i = 0; i < 32; ++i) {
        G::Quests->ClaimMilestone(false, i);
        G::Quests->ClaimMilestone(true, i);
    }
    G::Pass->ClaimAll();
    for (const JourneyGoalDef& goal : G::Journey->Goals()) G::Journey->Claim(goal);
    for (int i = 0; i < int(G::Journey->Milestones().size()); ++i) {
        std::vector<HatchResult> pets;
        G::Journey->ClaimMilestone(i, &pets);
    }
    for (int chapter = 1; chapter <= G::Data->ChapterCount(); ++chapter) {
        for (int tier = 0; tier < 3; ++tier) G::Progress->ClaimStarChest(chapter, tier);
    }
    for (const GearSetDef& set : G::Data->Gear.sets) {
        for (int step : Collection::Steps) {
            if (set.IsS()) Collection::Claim(set, step);
        }
    }
}

void Life::Grow() {
    if (G::S().stageCleared >= 5) Pull();
    WearBest();
    SpendStones();
    Cultivate();
    Brew();
    TendPets();
}

void Life::WearBest() {
    G::Inv->MergeAll();
    G::Inv->AutoEquip();
    RecordList<GearItem> spare;
    for (const GearPtr& item : G::S().items) {
        // Three of a kind become a better one, so the good ones wait for their twins.
        bool keep = G::Inv->SetOf(item)->IsS() || item->rarity >= 3 || G::Inv->IsEquipped(item);
        if (!keep) spare.push_back(item);
    }
    if (spare.size() > 40) G::Inv->Dismantle(spare);
}

// The lowest level first: it costs least. The weapon leads by a few.
void Life::SpendStones() {
    while (true) {
        GearPtr next;
        for (int uid : G::S().equipped) {
            GearPtr item = G::Inv->Find(uid);
            if (!item || !G::Inv->CanUpgrade(item)) continue;
            auto rank = [](const GearPtr& it) { return it->level - (G::Inv->SlotIndex(it) == 0 ? 5 : 0); };
            if (!next || rank(item) < rank(next)) next = item;
        }
        if (!next || !G::Inv->Upgrade(next)) break;
    }
    for (int uid : G::S().equipped) {
        GearPtr item = G::Inv->Find(uid);
        if (item && G::Inv->SetOf(item)->IsS() && G::Inv->CanStar(item)) G::Inv->StarUp(item);
    }
    ForgeSet();
}

// Shards that no star needs complete the set of which most is worn.
void Life::ForgeSet() {
    if (!G::Wallet->Has("shardS", Collection::ForgeCost() + 50)) return;
    RecordList<GearItem> worn;
    for (int uid : G::S().equipped) worn.push_back(G::Inv->Find(uid));
    const GearSetDef* most = nullptr;
    int pieces = 0;
    for (const SetCount& count : HeroStats::CountSets(worn)) {
        if (!count.Set->IsS() || count.Set->limited || count.Pieces <= pieces) continue;
        most = count.Set;
        pieces = count.Pieces;
    }
    if (!most) return;
    for (const GearItemDef& item : most->items) {
        if (!std::ranges::any_of(G::S().items, [&](const GearPtr& owned) { return owned->itemId == item.id; })) {
            Collection::Forge(item.id);
            return WearBest();
        }
    }
}

void Life::Cultivate() {
    if (!G::Progress->IsUnlocked(Feature::Cultivation)) return;
    for (int guard = 0; guard < 100; ++guard) {
        G::Cult->UsePills(1000000);
        if (G::Cult->ReadyForXungQuan()) {
            double stake = G::Cult->BookXungQuan();
            _seconds += 25;
            if (_chance() % 100 < 12) continue;  // slipped: the stake is gone
            G::Cult->UnbookXungQuan(stake);
            G::Cult->XungQuanPass(_chance() % 100 < 25 ? 4 : _chance() % 100 < 60 ? 3 : 2);
        } else if (G::Cult->NeedsBreakthrough() && G::Cult->HasBreakPills()) {
            G::Wallet->Spend("breakPill", G::Cult->BreakPillsNeeded());
            _seconds += 45;
            if (_chance() % 100 < 65)
                G::Cult->Breakthrough();
            else
                G::Cult->TribulationFailed();
        } else {
            break;
        }
    }
    // Half of the gold goes into the body, half into gear.
    int64_t gold = G::Wallet->Get("gold");
    while (G::Cult->Meridian() < G::Cult->MeridianMax() && G::Cult->MeridianCost(G::Cult->Meridian()) < gold / 2) {
        if (!G::Cult->OpenMeridian()) break;
        gold = G::Wallet->Get("gold");
    }
}

void Life::Brew() {
    if (!G::Progress->IsUnlocked(Feature::Alchemy)) return;
    const DanRecipeDef* exam = G::Dan->ExamReady() ? G::Dan->ExamRecipe() : nullptr;
    for (int i = 0; i < 3; ++i) {
        const DanRecipeDef* recipe = exam ? exam : G::Dan->Recipe(G::Dan->Rank() > 1 ? "don_phacanh" : "don_hoixuan");
        if (!G::Dan->CanAfford(recipe, 1, false) || !G::Dan->Pay(*recipe, 1, false)) break;
        _seconds += 30;
        bool rankUp = false, doubled = false;
        G::Dan->Complete(recipe, {1 + int(_chance() % 2), 2, 2}, exam != nullptr, rankUp, doubled);
        if (rankUp) exam = nullptr;
    }
    if (G::Dan->Slot(0).empty() && G::Wallet->Has("dan_hoixuan", 1)) G::Dan->SetSlot(0, "dan_hoixuan");
}

void Life::TendPets() {
    if (!G::Pets->Unlocked()) return;
    G::Pets->EnsureGift();
    while (G::Pets->Eggs() > 0 && G::Pets->Hatch(1)) {
    }
    for (const PetPtr& pet : G::S().pets) {
        while (PetSystem::CanStar(pet) && G::Pets->StarUp(pet)) {
        }
    }
    const PetPtr* best = nullptr;
    auto worth = [](const PetPtr& pet) { return PetSystem::AtkMult(G::Pets->Def(pet->id), 1, pet->star); };
    for (const PetPtr& pet : G::S().pets) {
        if (!best || worth(pet) > worth(*best)) best = &pet;
    }
    if (!best) return;
    if (G::S().petActive != (*best)->id) G::Pets->Deploy((*best)->id);
    while (G::Pets->LevelUpMany(G::Pets->Active(), 100) > 0) {
    }
}

// Scrolls at once; gems for the big chest, ten at a time.
void Life::Pull() {
    while (G::Wallet->Has("scroll", 10) && !G::Arts->Summon(10).empty()) {
    }
    G::Arts->LevelAll();
    G::Arts->QuickEquip();
    if (G::Shop->FreeReady("wood")) G::Shop->Open("wood", 1, "free");
    while (!G::Shop->Open("jade", 1, "ad").empty()) {
    }
    const ChestDef& immortal = *G::Shop->Chest("immortal");
    std::string wanted = G::Shop->FeaturedSets().front();
    while (G::Wallet->Has("gem", G::Shop->Cost(immortal, 10))) G::Shop->Open("immortal", 10, "gem", wanted);
    for (int i = 0; i < int(G::Shop->PullMilestones().size()); ++i) G::Shop->ClaimMilestone("immortal", i, wanted);
    while (G::Wallet->Has("duyen", 10) && !G::Shop->OpenLimited(10).empty()) {
    }
}

BattleResult Life::Battle(BattleConfig cfg) {
    cfg.Hero = G::Hero->Current();
    cfg.Pills = G::Dan->BattlePills();
    BattleResult result = Fight(std::move(cfg), int(_chance() & 0x7fffffff));
    _seconds += double(result.Time) / BattleSpeed + BetweenBattles;
    ++_days.back().Battles;
    _days.back().Lost += !result.Won;
    return result;
}

void Life::Campaign() {
    while (G::Progress->AdEnergy()) {
    }
    if (_pace) GoAtPace();
    bool stuck = _pace != nullptr;
    while (!stuck && G::S().stageCleared < int(G::Data->World.stages.size())) {
        int stage = G::S().stageCleared + 1;
        if (!G::Wallet->Has("energy", G::Progress->StageEnergyCost(G::Data->Stage(stage)))) break;
        // Beaten clearly, the player comes back stronger; beaten narrowly, he tries once more at once.
        stuck = !FightStage(stage) && !(_lastScore > 0.8 && FightStage(stage));
        Grow();
    }
    // What energy is left sweeps the last stage that was won.
    while (G::S().stageCleared > 0 && G::Wallet->Has("energy", G::Data->B().energyCost)) {
        if (!G::Progress->SweepStage(G::Data->Stage(G::S().stageCleared))) break;
    }
}

bool Life::FightStage(int stage) {
    const StageDef& def = G::Data->Stage(stage);
    if (!G::Progress->PayStage(def)) return false;
    BattleResult r = Battle(BattleSetup::Stage(def, G::Progress->FrontierWeak(def)));
    Events::Track("kill", r.Kills);
    if (r.Won) {
        ClearStage(def, r.Stars, r.Gold);
        return true;
    }
    ++_losses[stage];
    _lastScore = r.Score01;
    G::Progress->FailStage(def, r.Gold, r.Score01, true);
    return false;
}

void Life::ClearStage(const StageDef& def, int stars, int64_t gold) {
    _clears[def.id] = {int(_days.size()), _losses[def.id], _seconds / 60, G::Hero->Current()};
    Reward reward = G::Progress->CompleteStage(def, stars, gold);
    G::S().lastWinGold = reward.Amount("gold");
    G::Progress->DoubleLastWin();
}

void Life::GoAtPace() {
    double today = double(TimeUtil::FrozenUnix - FirstMorning) / 86400 + 0.35;
    while (G::S().stageCleared < std::min(_pace(today), int(G::Data->World.stages.size()))) {
        const StageDef& def = G::Data->Stage(G::S().stageCleared + 1);
        Events::Track("stage", 1);
        Events::Track("kill", 35);
        ClearStage(def, 3, G::Progress->ExpectedRunGold(def));
        Grow();
    }
}

// As strong as the monsters of the stage before the player.
bool Life::WithinReach(int enemyLevel) const {
    return _pace ? enemyLevel <= G::Data->Stage(G::S().stageCleared).level
                 : G::Data->RecPower(enemyLevel) < G::Hero->Power();
}

bool Life::EnterDungeon(const DungeonDef& def, int level) {
    BattleResult r{.Won = true, .Score01 = 0.8f};
    if (!_pace) r = Battle(BattleSetup::Dungeon(def, level, 1 + G::S().stageCleared / 20 % 10));
    G::Progress->CompleteDungeon(def, level, r.Score01, r.Won);
    return r.Won;
}

void Life::SideBattles() {
    if (!G::Progress->IsUnlocked(Feature::Dungeons)) return;
    for (const DungeonDef& def : G::Data->World.dungeons) {
        bool stuck = false;
        while (G::S().stageCleared >= def.unlock && G::Progress->DungeonTicketsLeft(def) > 0) {
            int best = G::Progress->DungeonOf(def.id).maxLevel, next = std::min(best + 1, int(def.levels.size()));
            if (best > 0 && (stuck || next == best || !WithinReach(def.levels[size_t(next - 1)].enemyLevel))) {
                G::Progress->SweepDungeon(def);
                continue;
            }
            G::Progress->UseDungeonTicket(def);
            stuck = !EnterDungeon(def, next);
        }
    }
}

void Life::ClimbTower() {
    while (G::Progress->IsUnlocked(Feature::Tower)) {
        int floor = G::Progress->TowerNext();
        if (!WithinReach(G::Progress->TowerEnemyLevel(floor))) break;
        if (!_pace && !Battle(BattleSetup::Tower(floor)).Won) break;
        G::Progress->CompleteTower(floor);
    }
}

void Life::PlayMiniGames() {
    if (!G::Progress->IsUnlocked(Feature::MiniGames)) return;
    for (const MiniGameDef& def : G::Data->Meta.minigames) {
        while (G::S().stageCleared >= def.unlock && G::Progress->UseMiniPlay(def)) {
            bool record = false;
            int before = 0;
            G::Progress->MiniResult(def, 0.55f + 0.4f * float(_chance() % 100) / 100, int(_chance() % 1000), record,
                                    before);
            _seconds += 50;
        }
    }
}

void PrintLife(int days, unsigned seed, Life::Pace pace) {
    Life life(seed, std::move(pace));
    std::puts("day\tstage\trealm step\ttower\tmeridian\tgear\trarity\tpower\tminutes\tbattles\tlost\tpurse");
    int day = 0;
    for (const Life::Day& d : life.Live(days)) {
        std::printf("%d\t%d\t%d\t%d\t%d\t%.0f\t%.1f\t%lld\t%.0f\t%d\t%d\t%s\n", ++day, d.Stage, d.RealmStep, d.Tower,
                    d.Meridian, d.GearLevel, d.Rarity, (long long)d.Power, d.Minutes, d.Battles, d.Lost,
                    d.Purse.c_str());
    }
    std::puts("\nstage\tday\tminutes\tlosses\tpower\trecommended");
    for (const auto& [stage, c] : life.Clears()) {
        std::printf("%d\t%d\t%.0f\t%d\t%lld\t%lld\n", stage, c.Day, c.Minutes, c.Losses, (long long)c.Hero->Power,
                    (long long)G::Data->Stage(stage).recPower);
    }
}

}  // namespace Veltrane::Balance
