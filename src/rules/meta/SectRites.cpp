#include <algorithm>
#include <climits>

#include "core/Events.h"
#include "core/G.h"
#include "core/TimeUtil.h"
#include "meta/HeroStats.h"
#include "meta/Sect.h"
#include "meta/Wallet.h"
#include "online/ClanRules.h"
#include "online/LocalOnlineService.h"

namespace Veltrane::Meta {

namespace {

bool Weekly(const ClanShopDef& s) {
    return s.period == "w";
}

}  // namespace

bool Sect::BaiTo() {
    if (!In() || C()->signedToday || !G::Online || !G::Online->ClanSignIn()) return false;
    AddFunds(50);
    G::Hero->Invalidate();
    Log(C(), Loc::F("{0} bái Tổ Sư.", G::S().playerName), 0);
    return true;
}

bool Sect::Blessed() {
    return In() && C()->signedToday;
}

Sect::Blessing Sect::BlessingOffered() {
    if (!In() || !Def()) return {};
    const ClanBlessDef& bless = Def()->bless;
    const float above = float(Level(ToSu) - 1);
    return {bless.atkBase + bless.atkPer * above, bless.goldBase + bless.goldPer * above};
}

float Sect::BlessAtk() {
    return Blessed() ? BlessingOffered().atk : 0;
}

float Sect::BlessGold() {
    return Blessed() ? BlessingOffered().gold : 0;
}

int64_t Sect::IncenseCost(const ClanDonateDef& d) {
    return ClanRules::DonateCost(&d);
}

bool Sect::Incense(const ClanDonateDef* d) {
    if (!d || !In() || !G::Online || !G::Online->ClanDonate(d->id)) return false;
    AddFunds(d->funds);
    Log(C(), Loc::F("{0} dâng {1}.", G::S().playerName, d->name.empty() ? Loc::T("hương") : d->name), DonationLog);
    G::Save();
    return true;
}

const std::vector<ClanFloorDef>& Sect::Floors() {
    static const std::vector<ClanFloorDef> none;
    return Def() ? Def()->floors : none;
}

bool Sect::FloorOpen(int floor, std::string& why) {
    why.clear();
    auto def = std::ranges::find(Floors(), floor, &ClanFloorDef::floor);
    if (def == Floors().end()) return floor <= 1;
    if (Level(TangKinh) < def->building)
        why = Loc::F("Cần Tàng Kinh Các cấp {0}", def->building);
    else if (Standing() < def->rank)
        why = Loc::F("Cần thân phận {0}", RankName(def->rank));
    return why.empty();
}

int Sect::TechCap(const ClanTechDef& t) {
    if (!In()) return 0;
    int lv = std::max(1, Level(TangKinh));
    return lv >= MaxLevel() ? t.max : std::min(t.max, 2 * lv);
}

bool Sect::TechAffordable() {
    if (!In() || !Def()) return false;
    int64_t contrib = G::Wallet->Get("contrib");
    return std::ranges::any_of(Def()->tech, [&](const ClanTechDef& t) {
        std::string why;
        int lv = ClanRules::TechLevel(C(), t.id);
        return FloorOpen(t.floor, why) && lv < std::min(t.max, TechCap(t)) && contrib >= ClanRules::TechCost(t, lv);
    });
}

bool Sect::ShelfOpen(const ClanShopDef* s, std::string& why) {
    why.clear();
    if (!s) return false;
    if (Level(BaoKho) < std::max(1, s->building)) {
        why = Loc::F("Bảo Khố cấp {0}", s->building);
        return false;
    }
    if (Standing() >= s->rank) return true;
    why = RankName(s->rank);
    return false;
}

void Sect::EnsureShopPeriod(ClanState& c) {
    auto forget = [&](std::string& key, const std::string& now, bool weekly) {
        if (key == now) return;
        key = now;
        std::erase_if(c.bought, [&](const auto& entry) {
            auto row = ClanRules::Shop(entry->k);
            return (row && Weekly(*row)) == weekly;
        });
    };
    forget(c.boughtDay, TimeUtil::DayKey(), false);
    forget(c.boughtWeek, TimeUtil::WeekKey(), true);
}

int Sect::BoughtLeft(const ClanShopDef* s) {
    if (!s || !In()) return 0;
    if (s->limit < 1) return INT_MAX;
    EnsureShopPeriod(*C());
    int count = 0;
    for (const auto& entry : C()->bought)
        if (entry->k == s->id) count = entry->v;
    return std::max(0, s->limit - count);
}

bool Sect::Buy(const ClanShopDef* s) {
    if (!s || !In()) return false;
    if (std::string why; !ShelfOpen(s, why)) {
        Events::ShowToast(Loc::F("Cần {0}", why));
        return false;
    }
    if (BoughtLeft(s) < 1) {
        Events::ShowToast(Weekly(*s) ? Loc::T("Tuần này đã đổi hết") : Loc::T("Hôm nay đã đổi hết"));
        return false;
    }
    if (!G::Online || !G::Online->ClanBuy(s->id)) return false;
    if (s->limit > 0) {
        auto entry = std::ranges::find(C()->bought, s->id, [](const auto& e) { return e->k; });
        if (entry != C()->bought.end())
            ++(*entry)->v;
        else
            C()->bought.push_back(std::make_shared<KVInt>(KVInt{s->id, 1}));
    }
    G::Save();
    return true;
}

float Sect::ArrayIdleBonus() {
    return In() && Def() ? Def()->array.idlePer * float(Level(TuLinh)) : 0;
}

float Sect::ArrayTuViBonus() {
    return In() && Def() ? Def()->array.tuviPer * float(Level(TuLinh)) : 0;
}

bool Sect::Guard() {
    if (!In() || !Def()) return false;
    EnsureDay();
    if (C()->guardToday) {
        Events::ShowToast(Loc::T("Hôm nay đã Hộ Trận"));
        return false;
    }
    C()->guardToday = true;
    Credit(Def()->array.guardContrib);
    AddFunds(Def()->array.guardFunds);
    if (G::Online) G::Online->ClanAddExp(Def()->array.guardExp);
    Events::Track("sectGuard", 1);
    G::Save();
    Events::RaiseSocial();
    return true;
}

}  // namespace Veltrane::Meta
