// What makes the hero stronger.
#include <algorithm>
#include <set>
#include <tuple>

#include "Life.h"
#include "core/G.h"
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
#include "online/FriendRules.h"

namespace Veltrane::Balance {

using Net::TxArgs;

// Everything that lies ready.
void Life::Claim() {
    std::string deed = std::exchange(_deed, "claims");
    const PlayerSave& s = G::S();
    // Idle gains are left to gather for at least ten minutes, so that short visits do not spend a
    // command on crumbs.
    if (G::Idle->CanClaim() && G::Idle->ElapsedSeconds() > 600) Do("idle_claim");
    // Free runs are used up before those that cost an ad. In these loops the command is part of
    // the condition, so a refusal ends them.
    while (G::Idle->QuickFreeLeft() > 0 && Do("idle_quick", TxArgs::A("ad", false)).Ok) {
    }
    while (G::Idle->QuickAdsLeft() > 0 && Do("idle_quick", TxArgs::A("ad", true)).Ok) {
    }
    while (G::Progress->EnergyAdsLeft() > 0 && G::Wallet->Get("energy") < 100 && Do("energy_ad").Ok) {
    }
    if (G::Quests->LoginReady()) Do("login_claim");
    if (G::Shop->FreeGemsReady()) Do("shop_free_gems");
    if (G::Shop->PrivilegeClaimReady()) Do("shop_privileges");
    if (std::ranges::any_of(s.mail, [](const auto& m) { return !m->claimed && !m->rewards.empty(); }))
        Do("mail_claim_all");
    // Letters are cleared away only after their rewards have been claimed, and only when more than
    // 20 have piled up.
    if (s.mail.size() > 20) Do("mail_clean");
    // The count is asked again before each tab, so the rest are skipped once nothing is left to
    // claim.
    for (int tab = 0; tab < 3 && G::Quests->ClaimableCount() > 0; ++tab) Do("quest_claim_all", TxArgs::A("tab", tab));
    if (G::Journey->Active() && G::Journey->Unlocked() && G::Journey->ClaimableCount() > 0) Do("journey_claim_all");
    if (G::Pass->Claimable() > 0) Do("pass_claim_all");
    for (const GearSetDef& set : G::Data->Gear.sets)
        for (int step : Collection::Steps)
            if (set.IsS() && Collection::Ready(set, step))
                Do("collection_claim", TxArgs::A("set", set.id, "step", step));
    for (int chapter = 1; chapter <= G::Data->ChapterCount(); ++chapter)
        for (int tier = 0; tier < 3; ++tier)
            if (G::Progress->StarChestClaimable(chapter, tier))
                Do("star_chest", TxArgs::A("chapter", chapter, "tier", tier));
    // Gifts are claimed only below the day's energy limit.
    if (FriendRules::PendingGifts() > 0 && FriendRules::EnergyClaimedToday() < FriendRules::GiftEnergyDaily)
        Do("friend_claim");
    _deed = deed;
}

void Life::Grow() {
    std::string deed = std::exchange(_deed, "growth");
    // The order matters: what the chests give is there when Dress chooses, and gear takes its
    // share of the gold before the meridians do. Campaign calls this after each bout and GoAtPace
    // before each stage.
    Shop();
    Dress();
    Cultivate();
    TendPets();
    _deed = deed;
}

// Scrolls at once; gems for the big chest, ten at a time.
void Life::Shop() {
    if (G::S().stageCleared < 2) return;
    const ArtifactSummonDef& summon = G::Data->Meta.artifactSummon;
    while (G::Wallet->Has("scroll", summon.costScroll10) && Do("art_summon", TxArgs::A("n", 10), 4).Ok) {
    }
    if (std::ranges::any_of(G::S().artifacts, [](const auto& a) { return G::Arts->CanLevel(a); })) Do("art_level_all");
    // Artifacts are put on anew only while the number of recorded days is 0, 3, 6 and so on.
    if (_days.size() % 3 == 0) Do("art_quick_equip");
    auto open = [&](const char* chest, const char* pay, int count, const std::string& wanted = {}) {
        TxArgs args = TxArgs::A("chest", chest, "pay", pay, "count", count, "featured", wanted);
        // Opening takes three seconds and half a second for each piece: 3.5 for one, 8 for ten.
        return Do("chest_open", args, 3 + 0.5 * count).Ok;
    };
    if (G::Shop->FreeReady("wood")) open("wood", "free", 1);
    while (G::Shop->AdReady("jade") && open("jade", "ad", 1)) {
    }
    while (G::Wallet->Has("duyen", 10) && Do("shop_limited", TxArgs::A("count", 10), 8).Ok) {
    }
    std::string wanted = G::Shop->FeaturedSets().front();
    int64_t price = G::Shop->Cost(*G::Shop->Chest("immortal"), 10);
    // At least 150 gems stay in the purse: if ten openings cost 2000, he waits for 2150.
    while (G::Wallet->Has("gem", price + 150) && open("immortal", "gem", 10, wanted)) {
    }
    // Milestones are looked at after the openings, so those just reached are taken at once, for
    // the same featured set.
    for (int i = 0; i < int(G::Shop->PullMilestones().size()); ++i)
        if (G::Shop->MilestoneReady("immortal", i))
            Do("shop_milestone", TxArgs::A("chest", "immortal", "i", i, "set", wanted));
}

void Life::Dress() {
    // Merging goes first, so that the better pieces it makes can be worn in the same round.
    if (std::ranges::any_of(G::S().items, [](const auto& it) { return G::Inv->CanMerge(it); })) Do("gear_merge_all");
    bool saving = false;
    // Only a collector ever saves; for the others the flag stays false and Upgrade always runs.
    if (_habit.Collects)
        saving = WearPromising();
    else
        Do("gear_auto_equip");
    // The bag is cleared after dressing, when it is settled what is worn. It also uses the
    // shortage that WearPromising has just noted.
    ClearBag();
    // Upgrading the old pieces now would eat the gold and stones that he saves for a better one.
    if (!saving) Upgrade();
    ForgeTop();
}

// The top set of which most pieces are owned.
static std::string Dream(size_t& pieces) {
    std::map<std::string, std::set<std::string>> owned;
    std::string dream;
    // Item ids are kept in a set, so a second copy of the same piece does not bring the set nearer
    // to completion.
    for (const GearPtr& it : G::S().items)
        if (G::Inv->SetOf(it)->IsS()) owned[G::Inv->SetOf(it)->id].insert(it->itemId);
    for (const auto& [set, items] : owned)
        if (items.size() > pieces) dream = set, pieces = items.size();
    return dream;
}

static double AverageLevel() {
    double level = 0;
    for (int uid : G::S().equipped)
        if (GearPtr it = G::Inv->Find(uid)) level += it->level / 6.0;
    return level;
}

// Wears what will be best when it has caught up with the rest, and brings it near the level of what it replaces.
// Answers whether he saves for that.
bool Life::WearPromising() {
    size_t pieces = 0;
    std::string dream = Dream(pieces);
    int level = int(AverageLevel()) + 12;
    // Pieces alike in item, rarity, level and stars share one reckoning, which spares scoring a
    // full bag again for each comparison. A worth of 0 means not reckoned yet.
    std::map<std::tuple<std::string, int, int, int>, double> known;
    auto promise = [&](const GearPtr& it) {
        double& worth = known[{it->itemId, it->rarity, it->level, it->stars}];
        if (worth > 0) return worth;
        // A copy is raised, so the real piece keeps its level.
        auto later = std::make_shared<GearItem>(*it);
        // At an average of 30 the common level is 42: a piece at level 1 is judged at 42, or at 40
        // if that is its maximum, and one already at 50 stays at 50.
        later->level = std::min(HeroStats::MaxLevel(it), std::max(it->level, level));
        worth = double(G::Inv->Score(later));
        // Each star missing up to the third adds 8%: a top piece without stars counts 1.24 times,
        // one with two stars 1.08 times.
        if (G::Inv->SetOf(it)->IsS()) worth *= 1 + 0.08 * std::max(0, 3 - it->stars);  // its stars will come
        // The wished-for set gains with its size: 5% from two pieces, 12% from four and 25% from
        // six. A single piece gets nothing.
        if (G::Inv->SetOf(it)->id == dream && pieces >= 2) worth *= pieces >= 6 ? 1.25 : pieces >= 4 ? 1.12 : 1.05;
        return worth;
    };
    for (size_t slot = 0; slot < 6; ++slot) {
        GearPtr worn = G::Inv->Find(G::S().equipped[slot]), best = worn;
        for (const GearPtr& it : G::S().items) {
            // A challenger must beat the worn piece by 6%, over 1060 against 1000, so that small
            // gains cause no costly change. Once one leads, the others need only be better than
            // it.
            double edge = best == worn ? 1.06 : 1;
            if (G::Inv->SlotIndex(it) == int(slot) && (!best || promise(it) > promise(best) * edge)) best = it;
        }
        if (best == worn) continue;
        // The new piece has to reach 80% of the old level: 40 if it replaces one at 50, unless its
        // maximum is lower.
        int wanted = worn ? std::min(HeroStats::MaxLevel(best), int(worn->level * 0.8)) : 1;
        int64_t gold = 0, stones = 0;
        // Each level has its own price, so the sum is made step by step on a copy before anything
        // is spent.
        for (auto step = std::make_shared<GearItem>(*best); step->level < wanted; ++step->level) {
            gold += G::Inv->UpgradeGold(step);
            stones += G::Inv->UpgradeStone(step);
        }
        _short = !G::Wallet->Has("gold", gold) ? "gold" : !G::Wallet->Has("forgeStone", stones) ? "forgeStone" : "";
        // One change that he cannot pay for ends the search, later slots included. The answer true
        // keeps Dress from upgrading, and the noted shortage guides ClearBag and the market.
        if (!_short.empty()) return true;
        Do("gear_equip", TxArgs::A("uid", best->uid));
        // The command gets the number of levels to add, not the level to reach.
        if (wanted > best->level) Do("gear_upgrade_many", TxArgs::A("uid", best->uid, "max", wanted - best->level));
    }
    return false;
}

// Three of a kind become a better one, so the good ones wait for their twins. The forge gives stones for the others,
// the market gold.
void Life::ClearBag() {
    std::vector<int> spare;
    for (const GearPtr& it : G::S().items)
        if (!G::Inv->SetOf(it)->IsS() && it->rarity < 3 && !G::Inv->IsEquipped(it)) spare.push_back(it->uid);
    // Up to 40 spare pieces are kept for merging. With 41 all of them go, up to 1000 in one
    // command.
    if (spare.size() <= 40) return;
    spare.resize(std::min<size_t>(spare.size(), 1000));
    // Selling needs both a lack of gold and an open market; in all other cases the pieces become
    // stones.
    bool sell = _short == "gold" && G::Progress->IsUnlocked(Feature::Market);
    Do(sell ? "market_sell" : "gear_dismantle", TxArgs::A("uids", spare), 4);
}

// The lowest level first: it costs least. The weapon leads by a few.
void Life::Upgrade() {
    // The weapon, slot 0, counts five levels lower: at 24 it ranks 19 and comes before another
    // piece at 20.
    auto rank = [](const GearPtr& it) { return it->level - (G::Inv->SlotIndex(it) == 0 ? 5 : 0); };
    while (true) {
        GearPtr next;
        for (int uid : G::S().equipped) {
            GearPtr it = G::Inv->Find(uid);
            if (it && !HeroStats::IsMax(it) && (!next || rank(it) < rank(next))) next = it;
        }
        if (!next) break;
        // Noted before each attempt, so when the loop stops for want of means it names what was
        // lacking: gold if that does not reach, otherwise stones. If every piece is at its
        // maximum, the earlier note stays.
        _short = G::Wallet->Has("gold", G::Inv->UpgradeGold(next)) ? "forgeStone" : "gold";
        if (!G::Inv->CanUpgrade(next) || !Do("gear_upgrade", TxArgs::A("uid", next->uid), 0.3).Ok) break;
    }
    for (int uid : G::S().equipped) {
        GearPtr it = G::Inv->Find(uid);
        // Stars are bought before ForgeTop runs, so worn top pieces have first call on the shards.
        while (it && G::Inv->SetOf(it)->IsS() && G::Inv->CanStar(it) && Do("gear_star", TxArgs::A("uid", uid)).Ok) {
        }
    }
}

// Shards that no star needs complete the set of which most is owned, then any other that was begun.
void Life::ForgeTop() {
    // Who does not collect keeps 50 shards beyond the price: a forging at 100 waits until he has
    // 150.
    if (!G::Wallet->Has("shardS", Collection::ForgeCost() + (_habit.Collects ? 0 : 50))) return;
    std::set<std::string> owned;
    for (const GearPtr& it : G::S().items) owned.insert(it->itemId);
    const GearItemDef* missing = nullptr;
    int most = 0;
    for (const GearSetDef& set : G::Data->Gear.sets) {
        if (!set.IsS() || set.limited) continue;
        int pieces = 0;
        const GearItemDef* gap = nullptr;
        // Counts what is owned and remembers the last item that is missing; the casts to void give
        // both branches the same type.
        for (const GearItemDef& item : set.items) owned.contains(item.id) ? void(++pieces) : void(gap = &item);
        // A complete set has no gap, and one without a single piece does not exceed 0, so only
        // sets already begun are continued. In a tie the first stays.
        if (gap && pieces > most) missing = gap, most = pieces;
    }
    if (missing) Do("collection_forge", TxArgs::A("item", missing->id));
}

void Life::Cultivate() {
    if (!G::Progress->IsUnlocked(Feature::Cultivation)) return;
    while (Have(0)) {
        // Pills are taken only while no advance is waiting. After a trial the loop comes back
        // here, so the rest can go into the next step.
        if (G::Wallet->Has("pill", 1) && !G::Cult->ReadyToAdvance() && !G::Cult->IsMax())
            Do("cult_pills", TxArgs::A("count", 1000000));
        if (G::Cult->ReadyForXungQuan()) {
            TxArgs help =
                TxArgs::A("widen", G::Wallet->Has("dan_xungquan", 1), "heart", G::Wallet->Has("dan_hotam", 1));
            std::string id = Round("xq_start", help, 22);
            if (id.empty()) break;
            // A skill of 0.5 passes nine times in ten, and even a skill of 0 passes at 0.8. Fate
            // draws from its own generator, so the outcomes stay comparable between lives.
            bool passed = Fate(0.8 + 0.2 * double(_habit.Skill));
            Do("xq_finish", TxArgs::A("id", id, "success", passed, "ratio", passed ? Score() : 0.f), 2);
        } else if (G::Cult->NeedsBreakthrough() && G::Cult->HasBreakPills()) {
            std::string id = Round("trib_start", {}, 42);
            if (id.empty()) break;
            // A breakthrough is harder: a skill of 0.5 gives 0.65, to which KiepVan is added.
            bool passed = Fate(0.45 + 0.4 * double(_habit.Skill) + double(G::Cult->KiepVan()));
            Do("trib_finish", TxArgs::A("id", id, "success", passed), 2);
        } else {
            // Nothing to attempt, or the pills for the breakthrough are missing, which Wish and
            // the market try to provide.
            break;
        }
    }
    // Half of the gold goes into the body, half into gear.
    while (G::Cult->Meridian() < G::Cult->MeridianMax() &&
           G::Cult->MeridianCost(G::Cult->Meridian()) < G::Wallet->Get("gold") / 2 &&
           Do("cult_meridians", TxArgs::A("count", 1), 0.3).Ok) {
    }
    if (G::Wallet->Has("dan_kimdan", 1) && G::S().kimDanDay != TimeUtil::DayKey())
        Do("dan_use", TxArgs::A("pill", "dan_kimdan"));
}

void Life::TendPets() {
    if (!G::Pets->Unlocked()) return;
    if (!G::S().petGiftGiven) Do("pet_open");
    // Eggs hatch by tens as long as possible and then singly: 23 take five commands, two of ten
    // and three of one.
    while (G::Pets->Eggs() > 0 && Do("pet_hatch", TxArgs::A("n", G::Pets->Eggs() >= 10 ? 10 : 1), 5).Ok) {
    }
    for (const PetPtr& pet : RecordList<PetState>(G::S().pets))
        while (PetSystem::CanStar(pet) && Do("pet_star", TxArgs::A("id", pet->id)).Ok) {
        }
    // All are compared at level 1 with their own stars, so that the levels already given to one
    // pet do not tip the choice.
    auto worth = [](const PetPtr& pet) { return PetSystem::AtkMult(G::Pets->Def(pet->id), 1, pet->star); };
    // Without this the search below would return the end of an empty list, which must not be read.
    if (G::S().pets.empty()) return;
    std::string best = (*std::ranges::max_element(G::S().pets, {}, worth))->id;
    if (G::S().petActive != best) Do("pet_deploy", TxArgs::A("id", best));
    while (G::Pets->LevelBlock(G::Pets->Active()).empty() && Do("pet_level", TxArgs::A("id", best, "max", 100)).Ok) {
    }
}

// What is short: pills for the breakthrough when it comes near, then what fights and what rests.
static const DanRecipeDef* Wish() {
    struct Want {
        const char *Recipe, *Pill;
        double Enough;
    };
    // Near means more than 40% of the progress that is needed, and only if the next step is a
    // breakthrough.
    bool soon = G::S().tuVi > 0.4 * G::Cult->Required() && G::Cult->NextIsBreakthrough();
    // Aims at 30% more than one attempt takes: for 10 pills he brews while he has fewer than 13.
    double pills = 1.3 * G::Cult->BreakPillsNeeded();
    std::vector<Want> wants{{"don_kimdan", "dan_kimdan", 1e9},  {"don_phacanh", "breakPill", pills},
                            {"don_tulinh", "dan_tulinh", 5},    {"don_hoanhon", "dan_hoanhon", 1e9},
                            {"don_hoixuan", "dan_hoixuan", 11}, {"don_tuvi", "pill", 1e9}};
    // Breakthrough pills take the first place and don_kimdan moves to the second. The first recipe
    // that is open, affordable and still wanted is brewed, so the order is the priority.
    if (soon) std::swap(wants[0], wants[1]);
    for (const Want& want : wants) {
        const DanRecipeDef* recipe = G::Dan->Recipe(want.Recipe);
        if (recipe && G::Dan->Unlocked(*recipe) && G::Dan->CanAfford(recipe, 1, false) &&
            double(G::Wallet->Get(want.Pill)) < want.Enough)
            return recipe;
    }
    return nullptr;
}

void Life::Brew() {
    if (!G::Progress->IsUnlocked(Feature::Alchemy)) return;
    auto grade = [&] {
        float score = Score();
        return score > 0.85f ? 3 : score > 0.6f ? 2 : 1;
    };
    for (int round = 0; round < 12 && Have(40); ++round) {
        // An exam goes before every wish, provided that its ingredients are there.
        bool exam = G::Dan->ExamReady() && G::Dan->CanAfford(G::Dan->ExamRecipe(), 1, false);
        const DanRecipeDef* recipe = exam ? G::Dan->ExamRecipe() : Wish();
        if (!recipe) break;
        // A mastered recipe with a quick yield skips the round and takes 2 seconds instead of 32.
        // It still counts as one of the twelve.
        if (!exam && G::Dan->Mastered(*recipe) && G::Dan->QuickYields(*recipe)) {
            if (!Do("dan_quick", TxArgs::A("recipe", recipe->id, "times", 1), 2).Ok) break;
            continue;
        }
        std::string id = Round("craft_start", TxArgs::A("recipe", recipe->id, "exam", exam, "free", false), 30);
        if (id.empty()) break;
        // Each part is graded by a draw of its own and the total score by another, unlike the free
        // craft in MiniGames, where one score serves for all.
        std::vector<int> grades{grade(), grade(), grade()};
        Do("craft_finish", TxArgs::A("id", id, "grades", grades, "score01", Score()), 2);
    }
    for (int slot = 0; slot < G::Dan->Slots(); ++slot)
        for (const char* pill : {"dan_hoanhon", "dan_tuyetlien", "dan_hoixuan"}) {
            // A slot whose pill is still in stock is left as it is. An empty or used-up one gets
            // the first pill of the list that he owns and that sits in neither of the first two
            // slots.
            if (!G::Dan->Slot(slot).empty() && G::Wallet->Has(G::Dan->Slot(slot), 1)) break;
            if (!G::Wallet->Has(pill, 1) || G::Dan->Slot(0) == pill || G::Dan->Slot(1) == pill) continue;
            Do("dan_slot", TxArgs::A("slot", slot, "pill", pill));
        }
    // The count of energy pills belongs to the day noted beside it; on another day it no longer
    // binds.
    bool hungry = G::S().energyPillDay != TimeUtil::DayKey() || G::S().energyPills < AlchemySystem::EnergyPillsDaily;
    if (G::Wallet->Has("dan_tulinh", 1) && G::Wallet->Get("energy") < 40 && hungry)
        Do("dan_use", TxArgs::A("pill", "dan_tulinh"));
    for (const char* buff : {"dan_longluc", "dan_thietcot", "dan_lietphong", "dan_tuenhan"})
        if (G::Wallet->Has(buff, 1) && G::Dan->BuffLeft(buff) < 1) Do("dan_use", TxArgs::A("pill", buff));
}

}  // namespace Veltrane::Balance
