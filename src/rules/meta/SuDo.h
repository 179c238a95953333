#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "meta/SuDoRules.h"
#include "online/OnlineRecords.h"
#include "online/PlayerSnapshot.h"

namespace Veltrane::Meta {

using DisciplePtr = std::shared_ptr<DiscipleState>;

// Master and disciple: first the player learns, later the player teaches. Whatever is not allowed gives nothing and
// changes nothing. Every reward that is returned has been granted.
struct SuDo {
    static SuDoState& S();
    static int64_t Now();
    static std::string Today();

    // The disciple's path (SuDo.cpp)
    static bool Unlocked();
    static bool HasMaster();
    static bool Graduated();
    static bool Pending();
    static int64_t CooldownLeft();
    static bool CanTakeMaster();
    static bool CanTeach();
    static bool ReadyToGraduate();
    static int Style();
    static int BondLevel();
    static std::string Ceremony() { return S().ceremony; }
    static PlayerPtr Master();
    static void Roll();
    static bool OfferTea(const std::string& masterId);
    static void Accepted(const PlayerPtr& master, int style);
    static void Declined(std::string_view masterId);
    static void Leave();
    static bool Graduate();

    // The day with the master (SuDo.cpp)
    static int Progress(SuDoTask t);
    static bool TaskDone(SuDoTask t);
    static bool TaskClaimed(SuDoTask t);
    static bool TaskReady(SuDoTask t);
    static int TasksClaimedCount();
    static Reward TaskReward(SuDoTask t);
    static std::optional<Reward> ClaimTask(SuDoTask t);
    static bool Greet();
    static int LessonIndex();
    static double ReadLesson();
    static PlayerPtr SparOpponent();
    static void SparStarted();
    static void OnStageWon();
    static bool TransferReady();
    static bool TransferDone();
    static double TransferAmount();
    static double Transfer();
    static bool BondGiftReady();
    static std::optional<Reward> ClaimBond();
    static bool MilestoneTaken(int i);
    static bool MilestoneReady(int i);
    static std::optional<Reward> ClaimMilestone(int i);
    static bool MasterAssistLeft();
    static float AssistMult(int64_t masterPower, int64_t myPower);
    static void UseMasterAssist();
    static int64_t IdleGold(float minutes);

    // Teaching (SuDoTeaching.cpp)
    static int Rank();
    static int Slots();
    static RecordList<DiscipleState> Active();
    static RecordList<DiscipleState> GraduatedDisciples();  // the newest first
    static bool SlotFree();
    static DisciplePtr FindDisciple(std::string_view id);
    static DisciplePtr FindApplicant(std::string_view id);
    static bool IsMyDisciple(std::string_view id);
    static int RealmOf(const DiscipleState& d, int64_t now);
    static int RealmOf(const DiscipleState& d) { return RealmOf(d, Now()); }
    static bool MayApply(const std::string& id);
    static bool AddApplicant(const PlayerPtr& p, int startStep, float pace, const std::string& note);
    static bool TakeIn(std::string_view id);
    static void Decline(std::string_view id);
    static void Expel(std::string_view id);
    static bool CanGuide(const DiscipleState& d);
    static int Guide(const DisciplePtr& d);
    static bool CanFeed(const DiscipleState& d);
    static int Feed(const DisciplePtr& d);
    static bool TeaReady(const DiscipleState& d);
    static std::optional<Reward> CollectTea(const DisciplePtr& d);
    static int DiscipleMilestone(const DiscipleState& d);  // -1 when none is due
    static int ClaimDiscipleMilestone(const DisciplePtr& d);
    static bool DiscipleReady(const DiscipleState& d);
    static bool GraduateDisciple(const DisciplePtr& d);

    // Virtue, its shop and the ceremonies (SuDoTeaching.cpp)
    static void GiveSude(int n);
    static void GrantSudeAware(const Reward& reward);
    static void TrimGraduated();
    static void RollShop();
    static int Bought(int i);
    static int64_t ShopAmount(int i);
    static bool Buy(int i);
    static Reward CeremonyGift(std::string_view kind);
    static std::optional<Reward> ClaimCeremony();
    static bool HasNews();

    // After a change: it is saved, and those whom it concerns hear of it (SuDo.cpp)
    static void Changed();
    static void Tell(Online::MentorNews news, const std::string& id);
};

}  // namespace Veltrane::Meta
