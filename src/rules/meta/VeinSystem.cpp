#include "meta/VeinSystem.h"

#include <algorithm>
#include <cmath>

#include "core/Calendar.h"
#include "core/DetMath.h"
#include "core/Events.h"
#include "core/Fmt.h"
#include "core/Front.h"
#include "core/G.h"
#include "core/TimeUtil.h"
#include "data/GameData.h"
#include "engine/base/Numbers.h"
#include "engine/base/Random.h"
#include "meta/CultivationSystem.h"
#include "meta/HeroStats.h"
#include "meta/IdleSystem.h"
#include "meta/Lists.h"
#include "meta/ProgressSystem.h"
#include "meta/Wallet.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineHash.h"

namespace Veltrane::Meta {

const VeinDef& VeinSystem::D() {
    static const VeinDef none;
    return G::Data ? G::Data->Meta.veins : none;
}

bool VeinSystem::On() const {
    return !D().nodes.empty() && !D().grades.empty();
}

bool VeinSystem::Unlocked() const {
    return On() && G::Progress && G::Progress->IsUnlocked(Feature::Veins);
}

int VeinSystem::Grade() const {
    return std::clamp(G::S().veinGrade, 0, std::max(0, GradeCount() - 1));
}

int VeinSystem::Level() const {
    return std::clamp(G::S().veinLevel, 1, std::max(1, D().levels));
}

const VeinGradeDef& VeinSystem::GradeDef(int g) const {
    static const VeinGradeDef none;
    return On() ? D().grades[size_t(std::clamp(g, 0, GradeCount() - 1))] : none;
}

std::string VeinSystem::GradeIcon(int g) {
    return "vein_" + std::to_string(std::clamp(g + 1, 1, 6));
}

float VeinSystem::IdleBonus() const {
    return BonusAt(Grade(), Level());
}

float VeinSystem::BonusAt(int grade, int level) const {
    return On() ? GradeDef(grade).bonus + D().levelBonus * float(level - 1) : 0;
}

int64_t VeinSystem::LevelCost() const {
    float gold = G::Idle ? G::Idle->GoldPerMinute(true) : 0;
    float cost = gold * 60 * D().costHours * DetMath::Pow(D().costGrowth, float(Level() - 1)) * float(Grade() + 1);
    return ToLong(std::max(500.f, cost));
}

int VeinSystem::ThangCost() const {
    return IsMaxGrade() ? 0 : GradeDef(Grade() + 1).thang;
}

bool VeinSystem::LevelUp() {
    if (!On() || IsMaxLevel() || !G::Wallet->TrySpend("gold", LevelCost())) return false;
    G::S().veinLevel = Level() + 1;
    Events::Track("veinLevel", 1);
    G::Save();
    Events::RaiseProfile();
    return true;
}

bool VeinSystem::Thang() {
    if (!On() || !IsMaxLevel() || IsMaxGrade() || !G::Wallet->TrySpend("veinStone", ThangCost())) return false;
    G::S().veinGrade = Grade() + 1;
    G::S().veinLevel = 1;
    Events::Track("veinGrade", G::S().veinGrade);
    G::Save();
    Events::RaiseProfile();
    return true;
}

const VeinNodeDef* VeinSystem::Node(std::string_view id) const {
    return On() ? FindDef(D().nodes, id) : nullptr;
}

void VeinSystem::EnsureDay() {
    std::string today = TimeUtil::DayKey();
    if (G::S().veinDay == today) return;
    G::S().veinDay = today;
    G::S().veinAttempts = 0;
}

int VeinSystem::AttemptsLeft() {
    EnsureDay();
    return std::max(0, D().attempts - G::S().veinAttempts);
}

int VeinSystem::HoldMax() const {
    return G::Cult && G::Cult->RealmIndex() >= D().holdRealm ? D().holdMaxRealm : D().holdMax;
}

RecordList<VeinHold> VeinSystem::Held() const {
    RecordList<VeinHold> held;
    std::ranges::copy_if(G::S().veins, std::back_inserter(held), [](const auto& h) { return h->lostAt <= 0; });
    return held;
}

std::shared_ptr<VeinHold> VeinSystem::HoldOf(std::string_view node) const {
    for (const auto& h : G::S().veins)
        if (h->node == node && h->lostAt <= 0) return h;
    return nullptr;
}

// The player, today's last raider who took it, or whom the world has put there for the day.
PlayerPtr VeinSystem::Owner(const VeinNodeDef& n, bool& mine) const {
    mine = HoldOf(n.id) != nullptr;
    if (!G::Online) return nullptr;
    if (mine) return G::Online->Me();
    int64_t now = TimeUtil::NowUnix(), dayStart = now - (now + ZoneSeconds) % SecondsPerDay;
    const auto& log = G::S().veinLog;
    auto last =
        std::find_if(log.rbegin(), log.rend(), [&](const auto& l) { return l->node == n.id && l->time >= dayStart; });
    if (last != log.rend() && (*last)->kind == 0 && !(*last)->avenged) return Raider(**last);
    return G::Online->VeinOwner(n.id, n.grade);
}

Reward VeinSystem::Pending(const VeinHold& h, bool roll) const {
    Reward reward;
    const VeinNodeDef* node = Node(h.node);
    if (!node) return reward;
    const VeinGradeDef& g = GradeDef(node->grade);
    double hours = PendingHours(h);
    reward.Add("tuvi", ToLong(hours * double(G::Cult->PillValue() * g.tuvi)));
    reward.Add("herb", Amount(float(hours * double(g.herb)), roll));
    reward.Add("herbRare", Amount(float(hours * double(g.herbRare)), roll));
    reward.Add("veinStone", Amount(float(hours * double(g.stone)), roll));
    return reward;
}

int64_t VeinSystem::Amount(float x, bool roll) {
    float whole = std::floor(x);
    return ToLong(whole) + (roll && x - whole > Random::Value());
}

double VeinSystem::PendingHours(const VeinHold& h) const {
    int64_t end = h.lostAt > 0 ? h.lostAt : TimeUtil::NowUnix();
    return std::min(double(D().capHours), std::max(0.0, double(end - h.collected) / 3600));
}

bool VeinSystem::HasPending() const {
    return std::ranges::any_of(G::S().veins, [&](const auto& h) { return h->lostAt > 0 || PendingHours(*h) >= 1; });
}

Reward VeinSystem::CollectAll() {
    SimulateRaids();
    Reward total;
    auto& holds = G::S().veins;
    for (const auto& h : holds) {
        total.Add(Pending(*h, true));
        h->collected = h->lostAt > 0 ? h->lostAt : TimeUtil::NowUnix();
    }
    std::erase_if(holds, [](const auto& h) { return h->lostAt > 0; });
    total.Grant();
    if (!total.IsEmpty()) Events::Track("veinCollect", 1);
    G::Save();
    return total;
}

void VeinSystem::Abandon(const std::shared_ptr<VeinHold>& h) {
    Pending(*h, true).Grant();
    std::erase(G::S().veins, h);
    G::Save();
}

std::string VeinSystem::YieldLine(const VeinNodeDef& n) const {
    const VeinGradeDef& g = GradeDef(n.grade);
    std::string line =
        Loc::F("Tu vi {0}/giờ · Linh dược {1:0.#}/giờ", Fmt::Num(double(G::Cult->PillValue() * g.tuvi)), g.herb);
    if (g.herbRare > 0) line += Loc::F(" · Tiên thảo {0:0.##}/giờ", g.herbRare);
    if (g.stone > 0) line += Loc::F(" · Linh Mạch Tinh {0:0.##}/giờ", g.stone);
    return line;
}

std::string VeinSystem::WhyNot(const VeinNodeDef& n, bool revenge) {
    if (!Unlocked())
        return Loc::F("Linh Mạch mở khi vượt màn {0}", G::Progress ? G::Progress->UnlockStage(Feature::Veins) : 0);
    if (HoldOf(n.id)) return Loc::T("Linh mạch này đã là của đạo hữu");
    int most = HoldMax();
    if (int(Held().size()) < most)
        return revenge || AttemptsLeft() > 0 ? "" : Loc::T("Hôm nay đã hết lượt chiếm linh mạch");
    std::string more;
    if (most < D().holdMaxRealm)
        more = Loc::F(" ({0} từ {1})", D().holdMaxRealm, Clamped(G::Data->Meta.realms, D().holdRealm).name);
    return Loc::F("Đang giữ tối đa {0} linh mạch{1}", most, more);
}

void VeinSystem::Seize(const VeinNodeDef& n, const std::function<void(bool)>& done,
                       std::shared_ptr<VeinLog> revengeOf) {
    if (std::string why = WhyNot(n, revengeOf != nullptr); !why.empty()) {
        Events::ShowToast(why);
        return done(false);
    }
    Front::StartVein(n.id, std::move(revengeOf), done);
}

bool VeinSystem::BeginSeize(const VeinNodeDef& n, const std::shared_ptr<VeinLog>& revengeOf, PlayerPtr& owner) {
    bool mine = false;
    owner = revengeOf ? Raider(*revengeOf) : Owner(n, mine);
    EnsureDay();
    if (revengeOf)
        revengeOf->revengeTried = true;
    else
        ++G::S().veinAttempts;
    if (!owner) {
        Take(n, nullptr, false);
        return false;
    }
    G::Save();
    return true;
}

void VeinSystem::Take(const VeinNodeDef& n, const PlayerSnapshot* from, bool revenge) {
    PlayerSave& s = G::S();
    int64_t now = TimeUtil::NowUnix();
    std::erase_if(s.veins, [&](const auto& h) { return h->node == n.id && h->lostAt > 0 && PendingHours(*h) <= 0; });
    auto hold = std::make_shared<VeinHold>();
    hold->node = n.id;
    hold->since = hold->collected = hold->raidChecked = now;
    hold->shieldUntil = now + ToLong(D().shieldHours * 3600);
    s.veins.push_back(hold);

    VeinLog entry;
    entry.time = now;
    entry.node = n.id;
    entry.kind = revenge ? 3 : 2;
    if (from) {
        entry.who = from->Name;
        entry.whoId = from->Id;
        entry.avatar = from->Avatar;
        entry.realm = from->RealmStep;
        entry.power = from->Power;
    }
    Log(std::move(entry));
    Events::Track("veinSeize", 1);
    G::Save();
}

void VeinSystem::EndSeize(std::string_view node, const PlayerPtr& owner, const std::shared_ptr<VeinLog>& revengeOf,
                          bool won) {
    const VeinNodeDef* n = Node(node);
    if (n && won && !HoldOf(node) && int(Held().size()) < HoldMax()) {
        Take(*n, owner.get(), revengeOf != nullptr);
        if (revengeOf) revengeOf->avenged = true;
    }
    G::Save();
}

// What the stages around the player's own ask for: the geometric mean of their powers.
double VeinSystem::TypicalPower() {
    double sum = 0;
    int count = 0, cleared = G::S().stageCleared;
    for (int id = std::max(1, cleared); id <= cleared + 2 && id <= int(G::Data->World.stages.size()); ++id) {
        int64_t power = G::Data->Stage(id).recPower;
        if (power <= 0) continue;
        sum += DetMath::LogD(double(power));
        ++count;
    }
    return count ? DetMath::ExpD(sum / count) : double(std::max<int64_t>(1, G::Hero->Power()));
}

double VeinSystem::SimOwnerPower(const VeinNodeDef& n) const {
    const VeinGradeDef& g = GradeDef(n.grade);
    uint32_t today = uint32_t((TimeUtil::NowUnix() + ZoneSeconds) / SecondsPerDay);
    float u = OnlineHash::U01(OnlineHash::Hash(OnlineHash::Fnv(n.id), today, 221));
    return TypicalPower() * double(g.powLo + (g.powHi - g.powLo) * u);
}

void VeinSystem::ResolveSimulated(const VeinNodeDef& n, bool won) {
    EnsureDay();
    ++G::S().veinAttempts;
    if (won) Take(n, nullptr, false);
    G::Save();
}

}  // namespace Veltrane::Meta
