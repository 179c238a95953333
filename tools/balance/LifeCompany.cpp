// What is done with others: sect, school, veins, dwelling, market, friends.
#include <algorithm>

#include "Life.h"
#include "core/G.h"
#include "data/GameData.h"
#include "meta/CultivationSystem.h"
#include "meta/DongPhuSystem.h"
#include "meta/HeroStats.h"
#include "meta/InventorySystem.h"
#include "meta/Market.h"
#include "meta/MarketRules.h"
#include "meta/Sect.h"
#include "meta/SuDo.h"
#include "meta/VeinSystem.h"
#include "meta/Wallet.h"
#include "online/ArenaRules.h"
#include "online/ClanRules.h"
#include "online/FriendRules.h"
#include "online/WorshipRules.h"

namespace Veltrane::Balance {

using Meta::Sect;
using Meta::SuDo;
using Net::TxArgs;

// The best sect that takes him. Who has little time asks a small one.
void Life::JoinSect() {
    // The first clan that passes the tests is asked, so the order in which the search lists them
    // decides which one he gets.
    for (const auto& clan : _world->SearchClans("")) {
        if (clan.MinPower > G::Hero->Power() || clan.Members >= clan.MaxMembers) continue;
        // A habit with a single sitting a day passes over clans above level 3; from two sittings
        // on there is no such limit.
        if (_habit.Day.size() == 1 && clan.Level > 3) continue;
        // An accepted request does not yet prove membership, so Sect::In() is asked too, and if he
        // is still outside the next clan is tried.
        if (Do("clan_join", TxArgs::A("id", clan.Id), 15).Ok && Sect::In()) return;
    }
}

void Life::SectDay() {
    if (!Sect::In()) JoinSect();
    // Joining may have failed, so membership is checked again before anything reads Sect::C().
    if (!Sect::In()) return;
    if (!Sect::C()->signedToday) Do("clan_signin");
    if (!Sect::C()->stipendToday) Do("sect_stipend");
    if (!Sect::C()->guardToday) Do("sect_guard");
    while (Sect::C()->donatesToday < Online::ClanRules::DonatesPerDay) {
        // Gold is given only while more than twice the price is at hand: a price of 1000 needs
        // over 2000. Otherwise the gem offering is made, if he has 20 gems.
        bool gold = G::Wallet->Get("gold") > 2 * Online::ClanRules::DonateCost(Online::ClanRules::Donate("huong_1"));
        if (!gold && !G::Wallet->Has("gem", 20)) break;
        // A refusal leaves the day's count as it was, so without this break the loop would not
        // end.
        if (!Do("clan_donate", TxArgs::A("id", gold ? "huong_1" : "huong_2"), 2).Ok) break;
    }
    const auto& missions = Sect::C()->missions;
    for (int i = 0; i < int(missions.size()); ++i)
        if (!missions[size_t(i)]->claimed && missions[size_t(i)]->progress >= missions[size_t(i)]->target)
            Do("sect_mission", TxArgs::A("i", i));
    // Missions are drawn anew once a day at most, and only if an unclaimed one is left and no
    // finished one still waits for its reward.
    bool open = std::ranges::any_of(missions, [](const auto& m) { return !m->claimed; });
    if (open && Sect::C()->refreshesToday == 0 && Sect::MissionsClaimable() == 0) Do("sect_missions_refresh");
    if (!Sect::C()->weekChestClaimed && Sect::C()->weekMissionsDone >= Sect::Def()->weekMissions) Do("sect_week_chest");
    SectStudy();
    Sect::TakeRankUp();
}

// Techniques first, the cheapest one each time; then the treasury.
void Life::SectStudy() {
    using namespace Online;
    while (true) {
        const ClanTechDef* next = nullptr;
        // The price follows from the level held now, so after each purchase the search starts
        // afresh and another technique may have become the cheapest.
        auto price = [](const ClanTechDef& t) { return ClanRules::TechCost(t, ClanRules::TechLevel(Sect::C(), t.id)); };
        for (const ClanTechDef& t : Sect::Def()->tech)
            if (ClanRules::TechBlock(Sect::C(), &t).empty() && (!next || price(t) < price(*next))) next = &t;
        // When the cheapest is out of reach all the others are too, so the search can end here.
        if (!next || !G::Wallet->Has("contrib", price(*next))) break;
        if (!Do("clan_tech", TxArgs::A("id", next->id), 0.5).Ok) break;
    }
    std::string why;
    // The purchase is part of the condition, hence the empty body. More than 800 contributions
    // must remain after it: a shelf at 200 is bought only with over 1000 in the purse.
    for (const auto& shelf : Sect::Def()->shop)
        while (Sect::ShelfOpen(&shelf, why) && Sect::BoughtLeft(&shelf) > 0 &&
               G::Wallet->Get("contrib") > 800 + shelf.cost && Do("clan_buy", TxArgs::A("id", shelf.id), 0.5).Ok) {
        }
}

void Life::SectDuels() {
    if (!Sect::In()) return;
    while (Have(50) && Sect::TyVoLeft() > 0) {
        // The list is asked for again before every duel, and its middle entry is taken: index 2 of
        // five rivals, and also of four.
        auto rivals = Sect::TyVoRivals();
        if (rivals.empty()) break;
        // Fight answers null when no bout came about, and that ends the duels; a lost bout does
        // not.
        if (!Fight("tyvo", TxArgs::A("kind", "tyvo", "rival", rivals[rivals.size() / 2].P->Id))) break;
    }
    while (Have(50) && Sect::WarLeft() > 0) {
        // Whoever promises most points for the odds that are shown.
        std::string sect, who;
        double best = 0;
        for (const auto& s : Sect::WarBracket())
            for (const PlayerPtr& p : Sect::WarTargets(s)) {
                double odds = double(Online::ArenaRules::WinChance(G::Hero->Power(), p->Power));
                // Points are weighed by the chance to get them: 30 points at even odds count 15
                // and go before 10 points at 0.9, which count 9.
                double gain = odds * Sect::WarGain(p.get(), true);
                if (gain > best) best = gain, sect = s.Id, who = p->Id;
            }
        // The name stays empty when no target promises more than nothing, as on an empty bracket.
        if (who.empty() || !Fight("war", TxArgs::A("kind", "war", "sect", sect, "target", who))) break;
    }
}

void Life::Beast() {
    if (!Sect::In()) return;
    while (Have(45) && _world->ClanBossAttemptsLeft() > 0 && _world->ClanBossHp() > 0)
        if (!Fight("beast", TxArgs::A("kind", "clanboss"))) break;
}

void Life::Garden() {
    if (!Sect::In()) return;
    for (int i = 0; i < Sect::PlotCount(); ++i) {
        // Harvest comes before the test for an empty plot, so a plot that it clears is planted
        // again in the same visit.
        if (Sect::Ripe(*Sect::Plot(i))) Do("sect_harvest", TxArgs::A("i", i));
        if (!Sect::Plot(i)->seed.empty()) continue;
        std::string why;
        auto open = [&](const char* seed) { return Sect::SeedOpen(Sect::Seed(seed), why); };
        // The place of the plot chooses the seed, so that the garden stays mixed: plots 0, 1 and 2
        // get seed_herb, seed_rare and sam, and the pattern repeats from plot 3. What is not open
        // yet falls back, sam to seed_rare and that to seed_herb.
        const char* seed = i % 3 == 2 && open("sam") ? "sam" : i % 3 && open("seed_rare") ? "seed_rare" : "seed_herb";
        Do("sect_plant", TxArgs::A("i", i, "seed", seed));
    }
    // Watering follows planting, so fresh seeds get their share; ripe plots would waste it.
    for (int i = 0; i < Sect::PlotCount() && Sect::WatersLeft() > 0; ++i)
        if (!Sect::Plot(i)->seed.empty() && !Sect::Ripe(*Sect::Plot(i))) Do("sect_water", TxArgs::A("i", i));
    for (const auto& neighbour : Sect::HelpTargets())
        if (!neighbour.Done && Sect::HelpsLeft() > 0) Do("sect_help", TxArgs::A("i", neighbour.Index));
}

void Life::Master() {
    // A pending offer bars a second one. The ceremony is looked at only after the sync, so a bond
    // that is sealed by then gets its rite in this visit.
    if (SuDo::CanTakeMaster() && !SuDo::Pending()) {
        auto cards = _world->MasterCandidates(false);
        auto open = std::ranges::find_if(cards, [](const auto& card) { return !card.Full(); });
        if (open != cards.end()) {
            Do("sd_offer", TxArgs::A("id", open->P->Id), 12);
            Do("sync", {}, 5);
        }
    }
    if (!SuDo::Ceremony().empty()) Do("sd_rite", {}, 10);
    if (!SuDo::HasMaster()) return;
    if (!SuDo::S().greeted) Do("sd_greet", {}, 2);
    if (!SuDo::S().lessonRead) Do("sd_lesson", {}, 4);
    if (!SuDo::S().sparred && Have(60)) Do("sd_spar", {}, 45);
    for (int task = 0; task < 4; ++task)
        if (SuDo::TaskReady(Meta::SuDoTask(task))) Do("sd_task", TxArgs::A("task", task));
    if (SuDo::TransferReady()) Do("sd_transfer", {}, 3);
    // The command stands in the condition: gifts are taken until none is ready or one is refused.
    while (SuDo::BondGiftReady() && Do("sd_bond").Ok) {
    }
    for (int i = 0; i < 3; ++i)
        if (SuDo::MilestoneReady(i)) Do("sd_milestone", TxArgs::A("i", i));
    // Leaving the master comes last, after the day's duties, tasks and milestones, which all need
    // him. The rite follows only if the graduation was accepted.
    if (SuDo::ReadyToGraduate() && Do("sd_graduate").Ok) Do("sd_rite", {}, 20);
}

void Life::Disciples() {
    if (!SuDo::CanTeach()) return;
    // Each pupil who is taken may fill the last place, so a free one is asked for before every
    // applicant.
    for (const auto& a : RecordList<DiscipleState>(SuDo::S().applicants))
        if (SuDo::SlotFree() && Do("sd_take", TxArgs::A("id", a->id), 5).Ok) Do("sd_rite", {}, 10);
    for (const auto& d : SuDo::Active()) {
        TxArgs who = TxArgs::A("id", d->id);
        if (SuDo::CanGuide(*d)) Do("sd_guide", who);
        if (SuDo::CanFeed(*d)) Do("sd_feed", who);
        if (SuDo::TeaReady(*d)) Do("sd_morning_tea", who);
        // A negative milestone means that none is due.
        while (SuDo::DiscipleMilestone(*d) >= 0 && Do("sd_pupil_milestone", who).Ok) {
        }
        if (SuDo::DiscipleReady(*d) && Do("sd_pupil_graduate", who).Ok) Do("sd_rite", {}, 15);
    }
    const auto& shop = Meta::SuDoRules::Shop();
    // Ware 3 is bought up to its limit before the others get a turn. One that he cannot pay for
    // does not hold up those after it.
    for (int i : {3, 0, 1, 2, 4, 5})
        while (SuDo::Bought(i) < shop[size_t(i)].Limit && G::Wallet->Has("sude", shop[size_t(i)].Cost) &&
               Do("sd_buy", TxArgs::A("i", i)).Ok) {
        }
}

void Life::Veins() {
    if (G::Vein->HasPending()) Do("vein_collect", {}, 3);
    // A level may cost less than a third of the gold: with 9000 in the purse, less than 3000. The
    // bound sinks with every level paid.
    while (!G::Vein->IsMaxLevel() && G::Vein->LevelCost() < G::Wallet->Get("gold") / 3 && Do("vein_level").Ok) {
    }
    if (G::Vein->IsMaxLevel() && !G::Vein->IsMaxGrade() && G::Wallet->Has("veinStone", G::Vein->ThangCost()))
        Do("vein_thang", {}, 3);
    while (Have(50)) {
        const VeinNodeDef* best = nullptr;
        for (const VeinNodeDef& node : G::Vein->D().nodes) {
            // Only a higher grade replaces the choice so far, so among equal grades the first that
            // can be won stays.
            if (!G::Vein->WhyNot(node, false).empty() || (best && node.grade <= best->grade)) continue;
            bool mine = false;
            PlayerPtr owner = G::Vein->Owner(node, mine);
            // A vein without an owner always qualifies; otherwise the owner may be slightly
            // stronger. A hero of power 1000 challenges owners below 1050.
            if (!owner || double(owner->Power) < 1.05 * double(G::Hero->Power())) best = &node;
        }
        if (!best || !Fight("vein", TxArgs::A("kind", "vein", "node", best->id))) break;
    }
}

void Life::Dwelling() {
    if (!G::S().dongPhu.intro) Do("dp_open", {}, 10);
    while (G::DongPhu->SpinAdsLeft() > 0 && Do("dp_buy", TxArgs::A("ad", true, "pack", 0)).Ok) {
    }
    // The reels are spun before anything is built, so pearls that they bring can be spent at once.
    SpinReels();
    while (true) {
        int next = -1;
        auto cost = [](int b) {
            return G::DongPhu->Broken(b) ? G::DongPhu->RepairCost(b) : G::DongPhu->UpgradeCost(b);
        };
        for (int b = 0; b < 5; ++b) {
            // A broken building is never done, even at the highest level, since it still needs its
            // repair.
            bool done = !G::DongPhu->Broken(b) && G::DongPhu->Level(b) >= Meta::DongPhuRules::MaxLevel;
            if (!done && (next < 0 || cost(b) < cost(next))) next = b;
        }
        // The cheapest work decides: if the pearls do not reach for it, they reach for none.
        if (next < 0 || !G::Wallet->Has("pearl", cost(next))) break;
        if (!Do(G::DongPhu->Broken(next) ? "dp_repair" : "dp_upgrade", TxArgs::A("building", next)).Ok) break;
        // Asked after each single step, so a finished village is closed before the next building
        // is chosen.
        if (G::DongPhu->VillageDone()) Do("dp_complete", {}, 6);
    }
    // Every raid is answered once, while it is not avenged; the time of the raid tells the command
    // which one is meant. Entries of kind 1 are left alone.
    for (const auto& raid : RecordList<DongPhuLog>(G::S().dongPhu.log))
        if (!raid->avenged && raid->kind != 1 && Have(6))
            Do("dp_attack", TxArgs::A("building", 4, "revenge", raid->time), 4);
}

// A high stake saves time.
void Life::SpinReels() {
    while (Have(10) && G::DongPhu->Spins() > 0) {
        // Reckoned anew for each spin, because the stock changes: 120 spins are played at 10, 50
        // at 5, 20 at 2 and 14 at 1.
        int spins = G::DongPhu->Spins(), stake = spins >= 100 ? 10 : spins >= 40 ? 5 : spins >= 15 ? 2 : 1;
        // The command names no stake, so it is repeated until the wanted one shows, five times at
        // most. After that he spins with whatever stake is set.
        for (int i = 0; i < 5 && G::DongPhu->Bet() != stake && Do("dp_bet", {}, 0.3).Ok; ++i) {
        }
        if (!Do("dp_spin", {}, 2.5).Ok) break;
        const auto& cave = G::S().dongPhu;
        if (cave.pend == "attack") {
            // Takes the first target that has a name. If there is none, the attack is still sent,
            // with an empty name.
            auto target = std::ranges::find_if(cave.pendTargets, [](const auto& t) { return !t.empty(); });
            std::string who = target == cave.pendTargets.end() ? "" : *target;
            Do("dp_attack", TxArgs::A("building", 4, "target", who), 5);
        }
        // The pending state is read again before each dig, so digging stops as soon as the raid is
        // over.
        for (int i = 0; i < 3 && cave.pend == "raid"; ++i) Do("dp_dig", TxArgs::A("i", i), 1.5);
    }
}

static bool Bargain(const Meta::StockSlot& slot, const std::string& wanted) {
    const auto& ware = slot.Ware;
    // For gold, a ware must cost less than a third of the purse, and forge stones are bought only
    // when they are what the next piece of gear waits for.
    if (ware.Currency == "gold")
        return G::Wallet->Get("gold") > 3 * slot.Price && (ware.Id != "forgeStone" || wanted == "forgeStone");
    // Breakthrough pills need no discount, only that he lacks them and keeps 100 gems.
    if (ware.Id == "breakPill") return !G::Cult->HasBreakPills() && G::Wallet->Has("gem", slot.Price + 100);
    double worth = double(Meta::MarketRules::GemValue(ware.Id)) * ware.Amount;
    // Other wares must be discounted and cost under 85% of their worth. At a worth of 100 a price
    // of 84 passes, but only with 384 gems, since 300 are kept.
    return slot.Discount > 0 && double(slot.Price) < 0.85 * worth && slot.Price < 150 && ware.Id != "duyen" &&
           G::Wallet->Has("gem", slot.Price + 300);
}

void Life::MarketHall() {
    // Each slot is judged just before it is bought, so what earlier purchases cost is already
    // counted.
    auto buy = [&] {
        for (const auto& slot : Meta::Market::Stock())
            if (!slot.Bought && Bargain(slot, _short))
                Do("market_buy", TxArgs::A("index", slot.Index, "ware", slot.Ware.Id, "price", slot.Price));
    };
    // Looking round the hall takes time even when nothing is bought.
    Use(4);
    buy();
    // Only a free refresh is used, one a visit, and the new stock is gone through by the same
    // rules.
    if (Meta::Market::RefreshesLeft() > 0 && Meta::Market::RefreshPrice() == 0 && Do("market_refresh").Ok) buy();
    int placed = int(Meta::Market::S().consigned.size());
    for (const GearPtr& it : RecordList<GearItem>(G::S().items)) {
        if (placed >= Meta::MarketRules::ConsignMax) break;
        // Offered are pieces of rarity 2 and 3 that are neither worn nor of a top set; ClearBag
        // draws on rarity below 3, so the two overlap at 2.
        if (G::Inv->IsEquipped(it) || G::Inv->SetOf(it)->IsS() || it->rarity < 2 || it->rarity > 3) continue;
        // Ok counts as one or nought, so a refused piece takes up no place.
        placed += Do("market_consign", TxArgs::A("uid", it->uid, "tier", 1), 2).Ok;
    }
    // Uses what WearPromising or Upgrade noted as missing: stones are smelted only when gold holds
    // up the gear and more than 3000 stones lie there.
    if (_short == "gold" && G::Wallet->Get("forgeStone") > 3000) Do("shop_smelt", TxArgs::A("hundreds", 10));
}

void Life::Friends() {
    for (const auto& asked : RecordList<FriendState>(G::S().friendRequests))
        Do("friend_answer", TxArgs::A("id", asked->id, "accept", true));
    int invited = 0;
    for (const PlayerPtr& p : _world->Recommended())
        if (G::S().friends.size() < 20 && !_world->FriendRequestSent(p->Id) && invited++ < 3)
            Do("friend_request", TxArgs::A("id", p->Id));
    if (FriendRules::GiftsSendable() > 0) Do("friend_gift", TxArgs::A("all", true));
    for (int board = 0; board < 4; ++board)
        if (!WorshipRules::Done(Online::Board(board))) Do("worship", TxArgs::A("board", board));
}

}  // namespace Veltrane::Balance
