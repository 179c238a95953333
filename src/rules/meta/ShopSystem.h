#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Ads.h"
#include "core/Rng.h"
#include "data/MetaDefs.h"
#include "meta/InventorySystem.h"
#include "meta/Reward.h"

namespace Veltrane::Meta {

// The treasure shop: chests and the limited banner with their guarantees, and the daily exchanges.
class ShopSystem {
public:
    static constexpr int GoldPacksPerDay = 5;

    const ChestDef* Chest(std::string_view id) const;
    std::shared_ptr<PityState> Pity(std::string_view chest);  // made when missing
    PityState PityOf(std::string_view chest) const;
    std::vector<std::string> FeaturedSets() const;
    bool FreeReady(std::string_view chestId) const;
    int64_t FreeIn(std::string_view chestId) const;
    bool AdReady(std::string_view chestId) const;
    int64_t Cost(const ChestDef& chest, int count) const;
    bool FirstTen(const ChestDef& chest) const;
    // pay: "free", "ad" or anything else for the chest's price. Empty when refused.
    RecordList<GearItem> Open(std::string_view chestId, int count, std::string_view pay,
                              std::string_view featuredSet = {});
    std::string PityNote(const ChestDef& chest) const;

    const std::vector<PullMilestoneDef>& PullMilestones() const;
    bool MilestoneClaimed(std::string_view chest, int i) const;
    bool MilestoneReady(std::string_view chest, int i) const;
    std::optional<Reward> ClaimMilestone(std::string_view chest, int i, std::string_view setId = {});

    const LimitedDef& Limited() const;
    std::shared_ptr<PityState> LimitedPity() { return Pity("limited"); }
    PityState LimitedPityOf() const { return PityOf("limited"); }
    const LimitedBannerDef* CurrentLimited() const;  // null without banners
    int64_t LimitedEndsIn() const;
    float LimitedSChance(int pullNo) const;
    int64_t LimitedCost(int count) const;
    bool LimitedUsesTickets(int count) const;
    std::string LimitedNote() const;
    RecordList<GearItem> OpenLimited(int count);

    bool FreeGemsReady() const;
    int64_t FreeGemsAmount() const;
    void ClaimFreeGems();
    int64_t SmeltRate() const;  // gold for 100 forge stones
    int64_t Smelt(int hundreds);
    int GoldPacksLeft() const;
    int64_t GoldPackAmount(const GoldPackDef& pack, bool gear) const;
    bool BuyGoldPack(const GoldPackDef& pack);
    int DailyPrivilegeGems() const;
    bool PrivilegeClaimReady() const;
    void ClaimPrivileges();
    void ShowRewardedAd(const std::function<void()>& onDone, std::string_view placement,
                        const std::function<void()>& onFail = nullptr) {
        Ads::ShowRewarded(placement, onDone, onFail);
    }

private:
    // What a chest and the banner share.
    struct Odds {
        const std::vector<int>& weights;
        int pityRarity, pityCount;
    };
    bool PayChest(const ChestDef& chest, PityState& pity, int& count, std::string_view pay);
    GearPtr RollRarity(int rarity);
    GearPtr PullNormal(const Odds& odds, PityState& pity);
    GearPtr PullFeatured(PityState& pity);
    void GuaranteeTen(const Odds& odds, PityState& pity, RecordList<GearItem>& items);
    RecordList<GearItem> Finish(const Odds& odds, PityState& pity, RecordList<GearItem> items);
    int64_t LimitedCycle() const;

    Rng _rng{Rng::NewSeed(30583)};
};

}  // namespace Veltrane::Meta
