// What the player does for the own sect, and how it grows.
#include <algorithm>
#include <limits>

#include "core/Events.h"
#include "core/G.h"
#include "core/Loc.h"
#include "engine/base/Numbers.h"
#include "meta/Sect.h"
#include "meta/Wallet.h"
#include "online/ClanRules.h"
#include "online/LocalOnlineService.h"
#include "online/WorldTime.h"

namespace Veltrane::Online {

static constexpr int64_t MostExp = std::numeric_limits<int>::max();

bool LocalOnlineService::ClanSignIn() {
    ClanState* clan = Sect::C();
    if (!clan || clan->signedToday) return false;
    clan->signedToday = true;
    Sect::Credit(ClanRules::SignInContrib(clan->level));
    clan->weekSigns++;
    AddClanExp(ClanRules::SignInExp);
    Events::Track("clan");
    G::Save();
    Changed();
    return true;
}

bool LocalOnlineService::ClanDonate(std::string_view donateId) {
    ClanState* clan = Sect::C();
    const ClanDonateDef* d = ClanRules::Donate(donateId);
    if (!clan || !d) return false;
    if (clan->donatesToday >= ClanRules::DonatesPerDay) {
        Events::ShowToast(Loc::T("Hôm nay đã hết lượt cống hiến"));
        return false;
    }
    if (!G::Wallet->TrySpend(d->currency, ClanRules::DonateCost(d))) return false;
    clan->donatesToday++;
    Sect::Credit(d->contrib);
    clan->weekDonates++;
    AddClanExp(d->exp);
    Events::Track("clanDonate");
    G::Save();
    Changed();
    return true;
}

int LocalOnlineService::ClanTechLevel(std::string_view techId) const {
    return ClanRules::TechLevel(Sect::C(), techId);
}

bool LocalOnlineService::ClanUpgradeTech(std::string_view techId) {
    ClanState* clan = Sect::C();
    const ClanTechDef* t = ClanRules::Tech(techId);
    if (!clan || !t) return false;
    if (std::string why = ClanRules::TechBlock(clan, t); !why.empty()) {
        Events::ShowToast(why);
        return false;
    }
    int lv = ClanRules::TechLevel(clan, techId);
    if (!G::Wallet->TrySpend("contrib", ClanRules::TechCost(*t, lv))) return false;
    ClanRules::SetTechLevel(*clan, techId, lv + 1);
    ClanSettled("clanTech");
    return true;
}

bool LocalOnlineService::ClanBuy(std::string_view shopId) {
    const ClanShopDef* s = ClanRules::Shop(shopId);
    if (!Sect::In() || !s || !G::Wallet->TrySpend("contrib", s->cost)) return false;
    G::Wallet->Add(s->item, s->amount);
    Events::Track("clanShop");
    G::Save();
    Changed();
    return true;
}

void LocalOnlineService::ClanAddExp(int amount) {
    AddClanExp(amount);
    G::Save();
    Changed();
}

void LocalOnlineService::AddClanExp(int64_t amount) {
    if (amount < 1 || !Sect::In()) return;
    int64_t& exp = Sect::C()->exp;
    exp = std::min(MostExp, exp + amount);
    CheckClanLevel();
}

std::string LocalOnlineService::LevelLine(int lv) {
    return Loc::F("Tông môn thăng lên cấp {0}! Giới hạn thành viên và Tâm Pháp được mở rộng.", lv);
}

void LocalOnlineService::CheckClanLevel() {
    ClanState& clan = *Sect::C();
    int lv = ClanRules::LevelForExp(clan.exp);
    if (clan.level >= lv) return;
    clan.level = lv;
    ClanChanged(false);
    if (Cosmetic) Announce("clan", LevelLine(lv));
    Toast(Loc::F("Tông Môn thăng cấp {0}!", lv));
    G::Save();
    Changed();
}

double LocalOnlineService::ClanExpPerDay() const {
    const std::string& id = Sect::C()->id;
    if (!IsCreated(id)) {
        const BotClan* bots = BotClanById(id);
        return bots ? bots->ExpPerDay : 0;
    }
    double rate = 0;
    for (const BotPtr& b : MyClanBots()) rate += double(70 * b->Activity + 20);
    return rate;
}

// The others' work since the note was written; a week at most. What is less than a point waits.
void LocalOnlineService::AccrueClanExp(int64_t now) {
    constexpr int64_t Week = 7 * WorldTime::Day;
    if (!Sect::In() || !Authority) return;
    int64_t since = GetKVLong("cexp", 0);
    if (since < 1 || now < since) return SetKV("cexp", now);
    double rate = ClanExpPerDay();
    int64_t gain = ToLong(rate * double(std::min(now - since, Week)) / WorldTime::Day);
    if (gain < 1) return;
    int64_t earned = std::max<int64_t>(1, ToLong(double(gain) * WorldTime::Day / rate));
    SetKV("cexp", now - since < Week ? std::min(now, since + earned) : now);
    AddClanExp(gain);
}

}  // namespace Veltrane::Online
