#include <numeric>

#include "core/Events.h"
#include "core/G.h"
#include "core/TimeUtil.h"
#include "meta/DongPhuSystem.h"
#include "meta/VeinSystem.h"
#include "net/AdCredits.h"
#include "net/CommandFamilies.h"

// The greeting, the spirit veins and the cave dwelling.
namespace Veltrane::Net::TxCommands {

namespace {

HelloOut Hello() {
    bool fresh = G::S().stageCleared == 0 && !G::S().HasFlag(ImportedFlag);
    return {TimeUtil::NowUnix(), TimeUtil::DayKey(), TimeUtil::WeekKey(), TimeUtil::SecondsToNextDay(), fresh};
}

// Spirit veins

Reward CollectVeins() {
    Allow(G::Vein->HasPending());
    return G::Vein->CollectAll();
}

void AbandonVein(const TxArgs& args) {
    G::Vein->Abandon(Known("node", G::Vein->HoldOf(args.Str("node", 48))));
}

// The cave dwelling

int Building(const TxArgs& args) {
    return args.Int("building", 0, DongPhuRules::Buildings - 1);
}

SpinOut Spin() {
    std::optional<SpinResult> spin = G::DongPhu->Spin();
    if (!spin) throw TxFail("lack:spin:1");
    return {int(spin->Kind), spin->Bet, spin->Spins, spin->Pearls, {spin->Reels.begin(), spin->Reels.end()}};
}

// A strike at whom the last spin offered, or a free one in return for an old wrong.
StrikeOut Attack(const TxArgs& args) {
    int building = Building(args);
    StrikeOut out;
    if (args.Has("revenge"))
        out.pearls = Granted(G::DongPhu->Revenge(args.Long("revenge", 0, INT64_MAX), building, out.blocked));
    else
        out.pearls = Granted(G::DongPhu->AttackPending(args.Str("target", 48), building, out.blocked));
    return out;
}

// After the last dig the player sees what lay in every cache.
DigOut Dig(const TxArgs& args) {
    DigOut out;
    out.pearls = Granted(G::DongPhu->Dig(args.Int("i", 0, 3), out.done));
    if (!out.done) return out;
    for (int64_t opened : G::S().dongPhu.pendCaches) out.total += std::max<int64_t>(0, opened);
    out.all = std::exchange(G::S().hidden.raidCaches, {});
    return out;
}

void BuySpins(const TxArgs& args) {
    if (!args.Bool("ad", false))
        return Allow(G::DongPhu->BuySpins(args.Int("pack", 0, int(DongPhuSystem::SpinPacks().size()) - 1)));
    AdCredits::Spend("dongphu");
    Allow(G::DongPhu->AdSpins());
    Events::Track("ad");
}

}  // namespace

CommandTable WorldCommands() {
    return {
        {"hello", "", WorldTick, Hello},
        {"sync", "", WorldTick, Hello},

        {"vein_level", "", Vein, [] { Allow(G::Vein->LevelUp()); }},
        {"vein_thang", "", Vein, [] { Allow(G::Vein->Thang()); }},
        {"vein_collect", "", Vein, CollectVeins},
        {"vein_abandon", "node", Vein, AbandonVein},
        {"vein_seen", "", Vein, [] { G::Vein->MarkSeen(); }},

        {"dp_open", "", Dp, [] { return FlagOut{G::DongPhu->Intro()}; }},
        {"dp_spin", "", Dp, Spin},
        {"dp_attack", "building revenge target", Dp, Attack},
        {"dp_dig", "i", Dp, Dig},
        {"dp_bet", "", Dp, [] { G::DongPhu->CycleBet(); }},
        {"dp_upgrade", "building", Dp, [](const TxArgs& args) { Allow(G::DongPhu->Upgrade(Building(args))); }},
        {"dp_repair", "building", Dp, [](const TxArgs& args) { Allow(G::DongPhu->Repair(Building(args))); }},
        {"dp_complete", "", Dp, [] { return Granted(G::DongPhu->CompleteVillage()); }},
        {"dp_seen", "", Dp, [] { G::DongPhu->MarkSeen(); }},
        {"dp_buy", "ad pack", Dp, BuySpins},
    };
}

}  // namespace Veltrane::Net::TxCommands
