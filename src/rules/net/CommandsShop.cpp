#include <algorithm>

#include "core/Events.h"
#include "core/G.h"
#include "data/GameData.h"
#include "meta/Collection.h"
#include "meta/Lists.h"
#include "meta/Outfits.h"
#include "meta/ShopSystem.h"
#include "net/AdCredits.h"
#include "net/CommandFamilies.h"

namespace Veltrane::Net::TxCommands {

namespace {

const ChestDef& Chest(const TxArgs& args) {
    return *Known("chest", G::Shop->Chest(args.Str("chest", 32)));
}

// Empty, or one of the week's featured sets.
std::string FeaturedSet(const TxArgs& args, std::string_view name, int maxLen) {
    std::string set = args.OptionalStr(name, maxLen);
    if (!set.empty() && !Contains(G::Shop->FeaturedSets(), set)) TxArgs::Bad(name);
    return set;
}

ChestOut Pulled(const RecordList<GearItem>& items, const std::string& note) {
    ChestOut out{.note = note};
    for (const GearPtr& item : items) out.gear.push_back(item->uid);
    return out;
}

Reward ClaimPulls(const TxArgs& args) {
    const ChestDef& chest = Chest(args);
    int i = args.Int("i", 0, 31);
    std::string set = FeaturedSet(args, "set", 48);
    const auto& milestones = G::Shop->PullMilestones();
    if (set.empty() && i < int(milestones.size()) && milestones[size_t(i)].item == "sItem") TxArgs::Bad("set");
    return Granted(G::Shop->ClaimMilestone(chest.id, i, set));
}

void ClaimFreeGems() {
    Allow(G::Shop->FreeGemsReady());
    G::Shop->ClaimFreeGems();
}

void BuyGold(const TxArgs& args) {
    const GoldPackDef* pack = Known("pack", FindDef(G::Data->Meta.shop.goldPacks, args.Str("pack", 32)));
    Allow(G::Shop->BuyGoldPack(*pack));
}

void ClaimPrivileges() {
    Allow(G::Shop->PrivilegeClaimReady());
    G::Shop->ClaimPrivileges();
}

AmountOut Smelt(const TxArgs& args) {
    int64_t gold = G::Shop->Smelt(OneOrTen(args, "hundreds"));
    Allow(gold > 0);
    return {gold};
}

ChestOut PullLimited(const TxArgs& args) {
    int count = OneOrTen(args, "count");
    RecordList<GearItem> items = G::Shop->OpenLimited(count);
    Allow(!items.empty());
    return Pulled(items, G::Shop->LimitedNote());
}

ChestOut OpenChest(const TxArgs& args) {
    const ChestDef& chest = Chest(args);
    std::string pay = args.OneOf("pay", {"gem", "free", "ad"});
    if (pay == "ad") AdCredits::Spend("chest");
    int count = pay == "gem" ? OneOrTen(args, "count") : 1;
    std::string featured = chest.id == "immortal" ? FeaturedSet(args, "featured", 32) : "";
    RecordList<GearItem> items = G::Shop->Open(chest.id, count, pay, featured);
    Allow(!items.empty());
    if (pay == "ad") Events::Track("ad");
    return Pulled(items, G::Shop->PityNote(chest));
}

GearOut Forge(const TxArgs& args) {
    std::string id = args.Str("item", 48);
    const GearItemDef* item = Known("item", G::Data->GearItems.Find(id));
    const GearSetDef* set = Known("item", G::Data->GearSets.Find(item->setId));
    if (!set->IsS()) TxArgs::Bad("item");
    bool owned = std::ranges::any_of(G::S().items, [&](const GearPtr& held) { return held->itemId == id; });
    Allow(!set->limited && !owned);
    GearPtr forged = Collection::Forge(id);
    Allow(forged != nullptr);
    return Out(forged);
}

Reward ClaimCollection(const TxArgs& args) {
    const GearSetDef* set = Known("set", G::Data->GearSets.Find(args.Str("set", 48)));
    int step = args.Int("step", 1, 6);
    if (!Contains(Collection::Steps, step)) TxArgs::Bad("step");
    return Granted(Collection::Claim(*set, step));
}

void PinOutfit(const TxArgs& args) {
    std::string set = args.OptionalStr("set", 48);
    Allow(set.empty() || Outfits::Unlocked(set));
    Outfits::Pin(set);
}

}  // namespace

CommandTable ShopCommands() {
    return {
        {"shop_milestone", "chest i set", nullptr, ClaimPulls},
        {"shop_free_gems", "", nullptr, ClaimFreeGems},
        {"shop_gold_pack", "pack", nullptr, BuyGold},
        {"shop_privileges", "", nullptr, ClaimPrivileges},
        {"shop_smelt", "hundreds", nullptr, Smelt},
        {"shop_limited", "count", nullptr, PullLimited},
        {"chest_open", "chest pay count featured", nullptr, OpenChest},
        {"collection_forge", "item", nullptr, Forge},
        {"collection_claim", "set step", nullptr, ClaimCollection},
        {"outfit_pin", "set", nullptr, PinOutfit},
    };
}

}  // namespace Veltrane::Net::TxCommands
