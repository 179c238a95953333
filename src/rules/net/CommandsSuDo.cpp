#include "meta/SuDo.h"
#include "net/CommandFamilies.h"

namespace Veltrane::Net::TxCommands {

namespace {

// One of the player's disciples who still learns.
DisciplePtr Pupil(const TxArgs& args) {
    DisciplePtr pupil = Known("id", SuDo::FindDisciple(Who(args)));
    if (pupil->graduated) TxArgs::Bad("id");
    return pupil;
}

TuViOut Learned(double tuvi) {
    Allow(tuvi > 0);
    return {tuvi};
}

AmountOut Earned(int sude) {
    Allow(sude > 0);
    return {sude};
}

// With the player's master

void Refresh() {
    int& refreshes = SuDo::S().refreshes;
    Allow(refreshes < SuDoRules::FreeRefreshes);
    ++refreshes;
}

void LeaveMaster() {
    Allow(SuDo::HasMaster());
    SuDo::Leave();
}

void Spar() {
    Allow(SuDo::HasMaster() && !SuDo::S().sparred);
    SuDo::SparStarted();
}

Reward ClaimTask(const TxArgs& args) {
    return Granted(SuDo::ClaimTask(SuDoTask(args.Int("task", 0, int(SuDoRules::Tasks().size()) - 1))));
}

Reward ClaimOwnMilestone(const TxArgs& args) {
    return Granted(SuDo::ClaimMilestone(args.Int("i", 0, int(SuDoRules::MilestoneStep.size()) - 2)));
}

// A ceremony that has lost its reason ends without gifts.
Reward HoldCeremony() {
    Allow(!SuDo::Ceremony().empty());
    return SuDo::ClaimCeremony().value_or(Reward());
}

// With the player's disciples

void TakeIn(const TxArgs& args) {
    Allow(SuDo::CanTeach());
    Allow(SuDo::TakeIn(Who(args)));
}

void Decline(const TxArgs& args) {
    std::string id = Who(args);
    Allow(SuDo::FindApplicant(id) != nullptr);
    SuDo::Decline(id);
}

}  // namespace

CommandTable SuDoCommands() {
    return {
        {"sd_offer", "id", SuDoOn, [](const TxArgs& args) { Allow(SuDo::OfferTea(Who(args))); }},
        {"sd_refresh", "", SuDoOn, Refresh},
        {"sd_leave", "", SuDoOn, LeaveMaster},
        {"sd_greet", "", SuDoOn, [] { Allow(SuDo::Greet()); }},
        {"sd_lesson", "", SuDoOn, [] { return Learned(SuDo::ReadLesson()); }},
        {"sd_spar", "", SuDoOn, Spar},
        {"sd_task", "task", SuDoOn, ClaimTask},
        {"sd_transfer", "", SuDoOn, [] { return Learned(SuDo::Transfer()); }},
        {"sd_bond", "", SuDoOn, [] { return Granted(SuDo::ClaimBond()); }},
        {"sd_milestone", "i", SuDoOn, ClaimOwnMilestone},
        {"sd_graduate", "", SuDoOn, [] { Allow(SuDo::Graduate()); }},
        {"sd_rite", "", SuDoOn, HoldCeremony},

        {"sd_take", "id", SuDoOn, TakeIn},
        {"sd_decline", "id", SuDoOn, Decline},
        {"sd_expel", "id", SuDoOn, [](const TxArgs& args) { SuDo::Expel(Pupil(args)->id); }},
        {"sd_guide", "id", SuDoOn, [](const TxArgs& args) { return Earned(SuDo::Guide(Pupil(args))); }},
        {"sd_feed", "id", SuDoOn, [](const TxArgs& args) { return Earned(SuDo::Feed(Pupil(args))); }},
        {"sd_morning_tea", "id", SuDoOn, [](const TxArgs& args) { return Granted(SuDo::CollectTea(Pupil(args))); }},
        {"sd_pupil_milestone", "id", SuDoOn,
         [](const TxArgs& args) { return Earned(SuDo::ClaimDiscipleMilestone(Pupil(args))); }},
        {"sd_pupil_graduate", "id", SuDoOn, [](const TxArgs& args) { Allow(SuDo::GraduateDisciple(Pupil(args))); }},
        {"sd_buy", "i", SuDoOn,
         [](const TxArgs& args) { Allow(SuDo::Buy(args.Int("i", 0, int(SuDoRules::Shop().size()) - 1))); }},
    };
}

}  // namespace Veltrane::Net::TxCommands
