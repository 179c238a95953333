#include <limits>

#include "core/Events.h"
#include "core/G.h"
#include "meta/GearPresets.h"
#include "meta/HeroStats.h"
#include "meta/InventorySystem.h"
#include "meta/Wallet.h"
#include "net/CommandFamilies.h"

namespace Veltrane::Net::TxCommands {

namespace {

GearOut UpgradeGear(const TxArgs& args) {
    GearPtr item = Item(args);
    Allow(G::Inv->Upgrade(item));
    return Out(item);
}

void NameTheShortage(const GearPtr& item) {
    if (HeroStats::IsMax(item)) return;
    int64_t gold = G::Inv->UpgradeGold(item);
    if (G::Wallet->Has("gold", gold))
        Events::NeedMore("forgeStone", G::Inv->UpgradeStone(item));
    else
        Events::NeedMore("gold", gold);
}

GearOut UpgradeMany(const TxArgs& args) {
    GearPtr item = Item(args);
    int levels = G::Inv->UpgradeMany(item, args.Int("max", 1, 100));
    if (levels == 0) NameTheShortage(item);
    Allow(levels > 0);
    return Out(item, levels);
}

GearOut Equip(const TxArgs& args) {
    GearPtr item = Item(args);
    G::Inv->Equip(item);
    return Out(item);
}

GearOut StarUp(const TxArgs& args) {
    GearPtr item = Item(args);
    Allow(G::Inv->StarUp(item));
    return Out(item);
}

GearOut Merge(const TxArgs& args) {
    GearPtr item = Item(args);
    Allow(G::Inv->Merge(item));
    return Out(item);
}

GearOut Lock(const TxArgs& args) {
    GearPtr item = Item(args);
    item->locked = args.Bool("locked");
    G::Save();
    Events::RaiseInventory();
    return Out(item);
}

RewardOut Dismantle(const TxArgs& args) {
    RecordList<GearItem> items;
    for (int uid : args.Ints("uids", 1000, 1, std::numeric_limits<int>::max())) {
        GearPtr item = G::Inv->Find(uid);
        if (item && !item->locked && !G::Inv->IsEquipped(item)) items.push_back(item);
    }
    Allow(!items.empty());
    RewardOut out = RewardOut::Of(G::Inv->Dismantle(items));
    out.n = int(items.size());
    return out;
}

}  // namespace

CommandTable GearCommands() {
    return {
        {"gear_upgrade", "uid", nullptr, UpgradeGear},
        {"gear_upgrade_many", "uid max", nullptr, UpgradeMany},
        {"gear_equip", "uid", nullptr, Equip},
        {"gear_unequip", "slot", nullptr, [](const TxArgs& args) { G::Inv->Unequip(args.Int("slot", 0, 5)); }},
        {"gear_auto_equip", "", nullptr, [] { G::Inv->AutoEquip(); }},
        {"gear_star", "uid", nullptr, StarUp},
        {"gear_merge", "uid", nullptr, Merge},
        {"gear_merge_all", "", nullptr, [] { return CountOut{G::Inv->MergeAll()}; }},
        {"gear_lock", "uid locked", nullptr, Lock},
        {"gear_dismantle", "uids", nullptr, Dismantle},
        {"gear_preset_use", "i", nullptr, [](const TxArgs& args) { Allow(GearPresets::Use(args.Int("i", 0, 2))); }},
    };
}

}  // namespace Veltrane::Net::TxCommands
