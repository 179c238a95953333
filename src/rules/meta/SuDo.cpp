#include "meta/SuDo.h"

#include <algorithm>

#include "core/Events.h"
#include "core/G.h"
#include "core/TimeUtil.h"
#include "engine/base/Numbers.h"
#include "meta/CultivationSystem.h"
#include "meta/HeroStats.h"
#include "meta/IdleSystem.h"
#include "meta/ProgressSystem.h"
#include "online/FriendAssist.h"
#include "online/LocalOnlineService.h"
#include "online/OnlineHash.h"

namespace Veltrane::Meta {

namespace {

const SuDoRules::TaskDef& TaskOf(SuDoTask t) {
    return SuDoRules::Tasks()[size_t(std::clamp(int(t), 0, 3))];
}

std::string WhyNoTea() {
    if (!SuDo::Unlocked())
        return Loc::F("Sư Đồ mở khi vượt màn {0}", G::Progress ? G::Progress->UnlockStage(Feature::SuDo) : 0);
    if (SuDo::HasMaster()) return Loc::T("Mỗi lúc chỉ bái một vị Sư Tôn");
    if (SuDo::Graduated()) return Loc::T("Đạo hữu đã xuất sư");
    if (G::S().realmStep >= SuDoRules::XuatSuStep) return Loc::T("Tu vi đã tới Nguyên Anh — đủ để tự thu đồ đệ");
    if (int64_t left = SuDo::CooldownLeft(); left >= 1)
        return Loc::F("Vừa rời sư môn — đợi {0} nữa", TimeUtil::Hms(double(left)));
    return SuDo::Pending() ? Loc::F("Đang chờ {0} đáp lời", SuDo::S().masterName) : "";
}

}  // namespace

SuDoState& SuDo::S() {
    return G::S().suDo;
}

int64_t SuDo::Now() {
    return TimeUtil::NowUnix();
}

std::string SuDo::Today() {
    return TimeUtil::DayKey();
}

bool SuDo::Unlocked() {
    return G::Progress && G::Progress->IsUnlocked(Feature::SuDo);
}

bool SuDo::HasMaster() {
    return !S().masterId.empty();
}

bool SuDo::Graduated() {
    return !S().exMasterId.empty();
}

bool SuDo::Pending() {
    return !S().pendingId.empty();
}

int64_t SuDo::CooldownLeft() {
    return std::max<int64_t>(0, S().leftAt + SuDoRules::LeaveCooldown - Now());
}

bool SuDo::CanTakeMaster() {
    return Unlocked() && !HasMaster() && !Graduated() && G::S().realmStep < SuDoRules::XuatSuStep && CooldownLeft() < 1;
}

bool SuDo::CanTeach() {
    return Unlocked() && G::S().realmStep >= SuDoRules::ThuDoStep;
}

bool SuDo::ReadyToGraduate() {
    return HasMaster() && G::S().realmStep >= SuDoRules::XuatSuStep;
}

int SuDo::Style() {
    return std::clamp(S().masterStyle, 0, 2);
}

int SuDo::BondLevel() {
    return SuDoRules::BondLevel(S().bond);
}

PlayerPtr SuDo::Master() {
    return HasMaster() && G::Online ? G::Online->GetPlayer(S().masterId) : nullptr;
}

void SuDo::Roll() {
    if (!G::HasSave() || S().day == Today()) return;
    SuDoState& s = S();
    s.day = Today();
    s.tasksClaimed = s.battles = s.refreshes = 0;
    s.greeted = s.lessonRead = s.sparred = s.transferred = s.masterAssist = s.masterSpoke = false;
    s.lesson = -1;
}

bool SuDo::OfferTea(const std::string& masterId) {
    if (std::string why = WhyNoTea(); !why.empty()) {
        Events::ShowToast(why);
        return false;
    }
    if (!G::Online || !G::Online->OfferTea(masterId)) return false;
    PlayerPtr master = G::Online->GetPlayer(masterId);
    S().pendingId = masterId;
    S().masterName = master ? master->Name : "";
    S().pendingAt = Now();
    Changed();
    return true;
}

void SuDo::Accepted(const PlayerPtr& master, int style) {
    if (!master || HasMaster()) return;
    SuDoState& s = S();
    s.masterId = master->Id;
    s.masterName = master->Name;
    s.masterStyle = std::clamp(style, 0, 2);
    s.masterSince = Now();
    s.bond = 0;
    s.bondClaimed = 1;
    s.pendingId.clear();
    s.pendingAt = 0;
    s.ceremony = "baisu";
    Roll();
    Events::Track("baiSu");
    Changed();
}

void SuDo::Declined(std::string_view masterId) {
    if (!Pending() || S().pendingId != masterId) return;
    S().pendingId.clear();
    S().pendingAt = 0;
    Changed();
}

void SuDo::Leave() {
    if (!HasMaster()) return;
    SuDoState& s = S();
    std::string master = std::exchange(s.masterId, {});
    s.masterName.clear();
    s.bond = 0;
    s.bondClaimed = 1;
    s.leftAt = Now();
    if (s.ceremony == "baisu" || s.ceremony == "xuatsu") s.ceremony.clear();
    Tell(Online::MentorNews::Leave, master);
    Changed();
}

bool SuDo::Graduate() {
    if (!ReadyToGraduate()) return false;
    S().ceremony = "xuatsu";
    G::Save();
    return true;
}

int SuDo::Progress(SuDoTask t) {
    Roll();
    const SuDoState& s = S();
    switch (t) {
        case SuDoTask::ThinhAn:
            return s.greeted;
        case SuDoTask::LuyenCong:
            return std::min(s.battles, TaskOf(t).Goal);
        case SuDoTask::ThuGiao:
            return s.lessonRead;
        default:
            return s.sparred;
    }
}

bool SuDo::TaskDone(SuDoTask t) {
    return Progress(t) >= TaskOf(t).Goal;
}

bool SuDo::TaskClaimed(SuDoTask t) {
    return S().tasksClaimed >> int(t) & 1;
}

bool SuDo::TaskReady(SuDoTask t) {
    return HasMaster() && TaskDone(t) && !TaskClaimed(t);
}

int SuDo::TasksClaimedCount() {
    Roll();
    return int(std::ranges::count_if(SuDoRules::Tasks(), [](const auto& task) { return TaskClaimed(task.Task); }));
}

Reward SuDo::TaskReward(SuDoTask t) {
    float f = Style() == 1 ? 1.5f : 1;
    Reward reward;
    switch (t) {
        case SuDoTask::ThinhAn:
            return reward.Add("gold", ToLong(f * float(IdleGold(15))));
        case SuDoTask::LuyenCong:
            return reward.Add("pill", ToLong(RoundEven(6 * f)));
        case SuDoTask::ThuGiao:
            return reward.Add("scroll", ToLong(RoundEven(4 * f)));
        default:
            return reward.Add("forgeStone", ToLong(RoundEven(25 * f)));
    }
}

std::optional<Reward> SuDo::ClaimTask(SuDoTask t) {
    if (!TaskReady(t)) return {};
    S().tasksClaimed |= 1 << int(t);
    S().bond += TaskOf(t).Bond;
    Reward reward = TaskReward(t);
    reward.Grant();
    Events::Track("khoaNghiep");
    Changed();
    return reward;
}

bool SuDo::Greet() {
    Roll();
    if (!HasMaster() || S().greeted) return false;
    S().greeted = true;
    Events::Track("thinhAn");
    Tell(Online::MentorNews::Greet, S().masterId);
    Changed();
    return true;
}

int SuDo::LessonIndex() {
    Roll();
    SuDoState& s = S();
    if (s.lesson < 0)
        s.lesson = int(OnlineHash::Hash(OnlineHash::Fnv(G::S().playerId), OnlineHash::Fnv(s.day), 32341) % 16);
    return std::min(s.lesson, 15);
}

double SuDo::ReadLesson() {
    Roll();
    if (!HasMaster() || S().lessonRead) return 0;
    S().lessonRead = true;
    double points = std::max(1.0, G::Cult->Required() * double(SuDoRules::LessonShare));
    G::Cult->AddTuVi(points);
    Tell(Online::MentorNews::Lesson, S().masterId);
    Changed();
    return points;
}

// The master as an opponent who is always a little stronger than the player.
PlayerPtr SuDo::SparOpponent() {
    PlayerPtr master = Master();
    if (!master) return nullptr;
    double power = double(std::max<int64_t>(1, G::Hero->Power())) * 1.12;
    float c = float(power / double(std::max<int64_t>(1, master->Power)));
    auto opponent = std::make_shared<PlayerSnapshot>(*master);
    opponent->Power = ToLong(power);
    opponent->Atk *= c;
    opponent->Hp *= c;
    opponent->Shield *= c;
    opponent->Female = false;
    opponent->Pet.clear();
    opponent->PetLevel = opponent->PetStar = 1;
    return opponent;
}

void SuDo::SparStarted() {
    Roll();
    if (!HasMaster() || S().sparred) return;
    S().sparred = true;
    Tell(Online::MentorNews::Spar, S().masterId);
    G::Save();
}

void SuDo::OnStageWon() {
    if (!G::HasSave() || !HasMaster()) return;
    Roll();
    ++S().battles;
}

bool SuDo::TransferDone() {
    Roll();
    return S().transferred;
}

bool SuDo::TransferReady() {
    return HasMaster() && !TransferDone() && TasksClaimedCount() >= SuDoRules::TasksForTransfer;
}

double SuDo::TransferAmount() {
    float style = Style() == 0 ? 1.25f : 1, bond = float(BondLevel() - 1) * 0.1f + 1;
    return std::max(1.0, G::Cult->Required() * double(SuDoRules::TransferShare) * double(style * bond));
}

double SuDo::Transfer() {
    if (!TransferReady()) return 0;
    double amount = TransferAmount();
    S().transferred = true;
    S().bond += SuDoRules::TransferBond;
    G::Cult->AddTuVi(amount);
    Events::Track("truyenCong");
    Changed();
    return amount;
}

bool SuDo::BondGiftReady() {
    return HasMaster() && S().bondClaimed < BondLevel();
}

std::optional<Reward> SuDo::ClaimBond() {
    if (!BondGiftReady()) return {};
    Reward gift = SuDoRules::BondGift(++S().bondClaimed);
    gift.Grant();
    Changed();
    return gift;
}

bool SuDo::MilestoneTaken(int i) {
    return S().milestones >> i & 1;
}

bool SuDo::MilestoneReady(int i) {
    return HasMaster() && i >= 0 && i < 3 && G::S().realmStep >= SuDoRules::MilestoneStep[size_t(i)] &&
           !MilestoneTaken(i);
}

std::optional<Reward> SuDo::ClaimMilestone(int i) {
    if (!MilestoneReady(i)) return {};
    S().milestones |= 1 << i;
    Reward gift = SuDoRules::MilestoneGift(i);
    gift.Grant();
    Tell(Online::MentorNews::Milestone, S().masterId);
    Changed();
    return gift;
}

bool SuDo::MasterAssistLeft() {
    Roll();
    return HasMaster() && !S().masterAssist;
}

float SuDo::AssistMult(int64_t masterPower, int64_t myPower) {
    return std::min(0.8f, FriendAssist::Mult(masterPower, myPower) * (Style() == 2 ? 1.2f : 1));
}

void SuDo::UseMasterAssist() {
    Roll();
    S().masterAssist = true;
    G::Save();
}

int64_t SuDo::IdleGold(float minutes) {
    return std::max<int64_t>(500, G::Idle ? ToLong(G::Idle->GoldPerMinute(true) * minutes) : 0);
}

void SuDo::Changed() {
    G::Save();
    Events::RaiseSocial();
}

void SuDo::Tell(Online::MentorNews news, const std::string& id) {
    if (G::Online) G::Online->MentorNews(news, id);
}

}  // namespace Veltrane::Meta
