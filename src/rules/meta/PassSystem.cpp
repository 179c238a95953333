#include "meta/PassSystem.h"

#include <algorithm>

#include "core/Events.h"
#include "core/G.h"
#include "core/Loc.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "meta/InventorySystem.h"
#include "meta/Lists.h"
#include "meta/ShopSystem.h"
#include "meta/Wallet.h"

namespace Veltrane::Meta {

static int64_t& Mask(bool premium) {
    return premium ? G::S().passPremMask : G::S().passFreeMask;
}

const PassDef& PassSystem::Cfg() const {
    return G::Data->Meta.battlePass;
}

int64_t PassSystem::SinceStart() const {
    return TimeUtil::NowUnix() - TimeUtil::DayStart(Cfg().start);
}

static int64_t SeasonSeconds(const PassDef& cfg) {
    return int64_t(std::max(1, cfg.days)) * 86400;
}

int PassSystem::Season() const {
    return int(std::max<int64_t>(0, SinceStart() / SeasonSeconds(Cfg()))) + 1;
}

int64_t PassSystem::EndsIn() const {
    return std::max<int64_t>(0, Season() * SeasonSeconds(Cfg()) - SinceStart());
}

void PassSystem::Ensure() {
    if (!G::HasSave() || G::S().passSeason == Season()) return;
    PlayerSave& s = G::S();
    s.passSeason = Season();
    s.passXp = 0;
    s.passFreeMask = s.passPremMask = 0;
    G::Save();
}

int PassSystem::MaxXp() const {
    return Cfg().xpPerLevel * (Cfg().levels - 1);
}

int PassSystem::Level() {
    Ensure();
    return std::min(Cfg().levels, G::S().passXp / std::max(1, Cfg().xpPerLevel) + 1);
}

int PassSystem::XpInLevel() {
    return Level() >= Cfg().levels ? Cfg().xpPerLevel : G::S().passXp % std::max(1, Cfg().xpPerLevel);
}

void PassSystem::AddXp(int xp) {
    if (xp <= 0 || !G::HasSave()) return;
    int before = Level();
    int& held = G::S().passXp;
    held = std::min(MaxXp(), held + std::min(xp, MaxXp()));
    G::Save();
    if (Level() > before) Events::ShowToast(Loc::F("{0} lên cấp {1}!", Cfg().name.str(), Level()));
    Events::RaiseQuests();
}

bool PassSystem::Claimed(int level, bool premium) const {
    return Mask(premium) & Bit(level);
}

bool PassSystem::CanClaim(int level, bool premium) {
    return level >= 1 && Level() >= level && !Claimed(level, premium);
}

ItemAmount PassSystem::RewardOf(int level, bool premium) const {
    return Clamped(premium ? Cfg().premium : Cfg().free, level - 1);
}

int PassSystem::Claimable() {
    if (!G::HasSave() || !G::Data) return 0;
    int count = 0;
    for (int level = 1; level <= Level(); level++) count += CanClaim(level, false) + CanClaim(level, true);
    return count;
}

bool PassSystem::ClaimInto(int level, bool premium, Reward& into) {
    if (!CanClaim(level, premium)) return false;
    Mask(premium) |= Bit(level);
    ItemAmount prize = RewardOf(level, premium);
    if (prize.item == "sLimited") {
        const LimitedBannerDef* banner = G::Shop->CurrentLimited();
        for (int i = 0; i < std::max(1, prize.amount); i++)
            into.Gear.push_back(G::Inv->RollS(banner ? banner->set : std::string(), 4, true));
        return true;
    }
    Reward().Add(prize.item, prize.amount).Grant();
    into.Add(prize.item, prize.amount);
    return true;
}

static void AnnounceClaim() {
    G::Save();
    Events::RaiseInventory();
    Events::RaiseQuests();
}

std::optional<Reward> PassSystem::Claim(int level, bool premium) {
    Reward reward;
    if (!ClaimInto(level, premium, reward)) return {};
    AnnounceClaim();
    return reward;
}

std::optional<Reward> PassSystem::ClaimAll() {
    Reward reward;
    for (int level = 1; level <= Level(); level++) {
        ClaimInto(level, false, reward);
        ClaimInto(level, true, reward);
    }
    if (reward.IsEmpty()) return {};
    AnnounceClaim();
    return reward;
}

bool PassSystem::BuyLevel() {
    if (Level() >= Cfg().levels) {
        Events::ShowToast(Loc::T("Đã đạt cấp tối đa"));
        return false;
    }
    if (!G::Wallet->TrySpend("gem", Cfg().levelGems)) {
        Events::ShowToast(Loc::T("Không đủ Tiên Ngọc"));
        return false;
    }
    AddXp(Cfg().xpPerLevel - XpInLevel());
    return true;
}

}  // namespace Veltrane::Meta
