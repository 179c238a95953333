#include "meta/Sect.h"

#include <algorithm>
#include <cmath>

#include "core/Calendar.h"
#include "core/DetMath.h"
#include "core/Events.h"
#include "core/G.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "engine/base/Numbers.h"
#include "meta/HeroStats.h"
#include "meta/IdleSystem.h"
#include "meta/Lists.h"
#include "online/ClanRoles.h"
#include "online/ClanRules.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineHash.h"

namespace Veltrane::Meta {

namespace {

constexpr int64_t mostAway = 7 * SecondsPerDay, buildEvery = 10800;

Subscription gameEvents;

std::string_view CheapestBelow(int top) {
    std::string_view cheapest;
    for (std::string_view id : Sect::BuildOrder) {
        if (Sect::Level(id) >= top) continue;
        if (cheapest.empty() ||
            Sect::UpgradeCost(id, Sect::Level(id)) < Sect::UpgradeCost(cheapest, Sect::Level(cheapest)))
            cheapest = id;
    }
    return cheapest;
}

std::string BuildingName(std::string_view id) {
    auto def = Sect::Building(id);
    return def ? def->name.text : std::string();
}

void LeaderBuilds(ClanState& c, int64_t now) {
    if (c.role == ClanRoles::Leader || now - c.builtStamp < buildEvery) return;
    c.builtStamp = now;
    for (int i = 0; i < 3; ++i) {
        std::string_view id = CheapestBelow(Sect::Level(Sect::ChinhDien));
        if (id.empty()) return;
        int lv = Sect::Level(id);
        int64_t cost = Sect::UpgradeCost(id, lv);
        if (double(cost) * 1.2 > double(c.funds)) return;  // a fifth of the cost stays in reserve
        c.funds -= cost;
        Sect::SetLevel(c, id, lv + 1);
        Sect::Log(&c, Loc::F("Chưởng Môn cho xây {0} lên cấp {1}.", BuildingName(id), lv + 1), 1);
    }
}

void NewDay(ClanState& c, const std::string& today) {
    c.day = today;
    c.stipendToday = c.guardToday = false;
    c.refreshesToday = c.watersToday = c.helpsToday = c.tyvoToday = c.warToday = 0;
    Sect::RollMissions(c, today);
}

}  // namespace

const ClanDef* Sect::Def() {
    return G::Data && !G::Data->Meta.clan.levels.empty() ? &G::Data->Meta.clan : nullptr;
}

ClanState* Sect::C() {
    return G::HasSave() ? G::S().clan.get() : nullptr;
}

bool Sect::In() {
    return C() && !C()->id.empty();
}

int64_t Sect::Now() {
    return TimeUtil::NowUnix();
}

void Sect::Init() {
    gameEvents = Events::GameEvent.Listen(OnGameEvent);
}

void Sect::Tick() {
    if (!In() || !Def()) return;
    EnsureDay();
    if (LocalOnlineService::Authority) Accrue(*C(), Now());
}

void Sect::EnsureDay() {
    if (!In() || !Def()) return;
    ClanState& c = *C();
    EnsureBuildings(c);
    c.level = std::min(c.level, MaxLevel());
    for (auto& building : c.buildings) building->v = std::min(building->v, MaxLevel());

    if (std::string today = TimeUtil::DayKey(); c.day != today) NewDay(c, today);
    std::string week = TimeUtil::WeekKey();
    if (c.missionWeek != week) {
        c.missionWeek = week;
        c.weekMissionsDone = 0;
        c.weekChestClaimed = false;
    }
    if (!G::Online || !LocalOnlineService::Authority) return;
    if (c.tyvoWeek != week) SettleTyVo(c, week);
    if (c.warWeek != week) SettleWar(c, week);
}

// No building counts as higher than the main hall, whose level is the sect's own.
int Sect::Level(std::string_view id) {
    if (!In()) return 0;
    int top = std::max(1, C()->level);
    if (id == ChinhDien) return top;
    for (const auto& building : C()->buildings)
        if (building->k == id) return std::clamp(building->v, 1, top);
    return 1;
}

void Sect::SetLevel(ClanState& c, std::string_view id, int lv) {
    for (auto& building : c.buildings)
        if (building->k == id) return void(building->v = lv);
    c.buildings.push_back(std::make_shared<KVInt>(KVInt{std::string(id), lv}));
}

const ClanBuildingDef* Sect::Building(std::string_view id) {
    return Def() ? FindDef(Def()->buildings, id) : nullptr;
}

int Sect::MaxLevel() {
    return Def() ? Def()->levels.back().lv : 10;
}

std::string Sect::GradeName(int lv) {
    return ClanRules::GradeName(lv);
}

int64_t Sect::UpgradeCost(std::string_view id, int lv) {
    if (id == ChinhDien || !Def()) return 0;
    double cost = Def()->costBase * DetMath::PowD(Def()->costGrowth, std::max(0, lv - 1));
    return ToLong(RoundEven(cost / 50) * 50);
}

bool Sect::Governs() {
    return In() && ClanRoles::Governs(C()->role);
}

std::string Sect::UpgradeBlock(std::string_view id) {
    if (!In()) return Loc::T("Chưa có tông môn");
    if (id == ChinhDien) return Loc::T("Chính Điện lên cấp theo Kinh nghiệm tông môn");
    int lv = Level(id);
    if (lv >= MaxLevel()) return Loc::T("Đã đạt cấp tối đa");
    if (lv >= Level(ChinhDien)) return Loc::F("Cần Chính Điện cấp {0}", lv + 1);
    if (!Governs()) return Loc::T("Chỉ Chưởng Môn, Phó Chưởng Môn và Trưởng Lão được xây dựng");
    return C()->funds >= UpgradeCost(id, lv) ? "" : Loc::T("Tông Khố chưa đủ");
}

bool Sect::Upgrade(std::string_view id) {
    if (std::string why = UpgradeBlock(id); !why.empty()) {
        Events::ShowToast(why);
        return false;
    }
    ClanState& c = *C();
    int lv = Level(id);
    c.funds -= UpgradeCost(id, lv);
    SetLevel(c, id, lv + 1);
    Log(&c, Loc::F("{0} cho xây {1} lên cấp {2}.", G::S().playerName, BuildingName(id), lv + 1), 1);
    Events::Track("sectBuild", 1);
    if (G::Hero) G::Hero->Invalidate();
    G::Save();
    Events::RaiseSocial();
    return true;
}

// A record met for the first time: the buildings as a newcomer finds them, and what the sect has in its chest.
void Sect::EnsureBuildings(ClanState& c) {
    if (!c.buildings.empty()) return;
    int top = std::max(1, c.level);
    for (size_t i = 0; i < BuildOrder.size(); ++i) SetLevel(c, BuildOrder[i], std::clamp(top - JoinLag[i], 1, top));

    if (!LocalOnlineService::IsCreated(c.id)) {
        int64_t cheapest = INT64_MAX;
        for (std::string_view id : BuildOrder) cheapest = std::min(cheapest, UpgradeCost(id, Level(id)));
        float u = OnlineHash::U01(OnlineHash::Hash(OnlineHash::Fnv(c.id), 240, 0));
        c.funds = ToLong((u * 0.4f + 0.2f) * float(cheapest));
    }
    c.fundsStamp = c.builtStamp = Now();
    if (c.tyvoPoints <= 0) c.tyvoPoints = Def() && Def()->tyvo.start ? Def()->tyvo.start : 1000;
}

double Sect::MembersFundsPerDay() {
    if (!In() || !G::Online) return 0;
    double sum = 0;
    for (const ClanMember& member : G::Online->ClanMembers())
        if (member.P && member.P->Id != G::S().playerId) sum += 60 + 240 * double(Keen(member.P->Id));
    return sum;
}

void Sect::Accrue(ClanState& c, int64_t now) {
    if (c.fundsStamp < 1 || now < c.fundsStamp) {
        c.fundsStamp = now;
        return;
    }
    int64_t elapsed = now - c.fundsStamp;
    if (elapsed > mostAway) {
        elapsed = mostAway;
        c.fundsStamp = now - mostAway;
    } else if (elapsed < 60)
        return;

    if (double perDay = MembersFundsPerDay(); perDay > 0) {
        int64_t gain = ToLong(perDay * double(elapsed) / SecondsPerDay);
        if (gain >= 1) {
            c.funds += gain;
            c.fundsStamp = std::min(now, c.fundsStamp + ToLong(std::ceil(double(gain) * SecondsPerDay / perDay)));
        }
    }
    LeaderBuilds(c, now);
}

void Sect::AddFunds(int64_t amount) {
    if (In() && amount > 0) C()->funds += amount;
}

float Sect::Keen(std::string_view memberId) {
    return OnlineHash::U01(OnlineHash::Hash(OnlineHash::Fnv(memberId), 19269, 0));
}

int64_t Sect::HourGold(float hours) {
    float gold = G::Idle ? G::Idle->GoldPerMinute(true) * 60 * hours : 0;
    return std::max<int64_t>(1000, ToLong(RoundEven(double(gold / 100)) * 100));
}

float Sect::WeekFrac() {
    return std::clamp(1 - float(TimeUtil::SecondsToNextWeek()) / 604800, 0.f, 1.f);
}

void Sect::Log(ClanState* c, const std::string& text, int kind) {
    if (!c || text.empty()) return;
    c->log.push_back(std::make_shared<SectLog>(SectLog{Now(), text, kind}));
    KeepNewest(c->log, LogMax);
}

}  // namespace Veltrane::Meta
