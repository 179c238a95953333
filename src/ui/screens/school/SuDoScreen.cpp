/*
 * Runs a screen with four tabs whose content is cleared and built anew from the current state.
 * Open stores the wanted tab in _want and shows the screen, then OnShow settles the tab and calls
 * Rebuild. Tick compares Signature with the text saved at the last rebuild and rebuilds on a
 * difference. Requests go through Ask, on which Send and then Claim are layered.
 */
#include "ui/screens/school/SuDoScreen.h"

#include <algorithm>
#include <sstream>

#include "audio/AudioManager.h"
#include "core/Fmt.h"
#include "core/G.h"
#include "core/Loc.h"
#include "meta/ProgressSystem.h"
#include "meta/Wallet.h"
#include "online/LocalOnlineService.h"
#include "save/PlayerSave.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"
#include "ui/RewardPopup.h"
#include "ui/SocialKit.h"
#include "ui/SuDoCeremony.h"
#include "ui/UIManager.h"

namespace Veltrane::UI {

// --- From elsewhere

void SuDoScreen::Open(int tab) {
    // Leaves before _want is set, so a refused visit doesn't change the tab of a later one.
    if (!G::Progress->CheckUnlocked(Feature::SuDo)) return;
    _want = tab;
    G::UI->Show<SuDoScreen>();
}

void SuDoScreen::TakeIn(const std::string& id, std::function<void(bool ok)> done) {
    Backend::Send("sd_take", TxArgs::A("id", id), [id, done = std::move(done)](const TxReply& reply) {
        Said(reply, MentorNews::TakeIn, id);
        if (reply.Ok && G::Audio) G::Audio->Sfx("sfx_gong", 0.6f);
        // done hears of a refusal too, with false.
        if (done) done(reply.Ok);
    });
}

void SuDoScreen::Said(const TxReply& r, MentorNews news, const std::string& id) {
    if (r.Ok && !r.Local && !id.empty() && G::Online) G::Online->MentorNews(news, id);
}

// --- The frame

Sprite SuDoScreen::Background() const {
    return Art::Get("Backgrounds/bg_sumon");
}

void SuDoScreen::Build(RectNode* root) {
    const Sprite shade = ProcSprites::Gradient({0.02f, 0.03f, 0.08f, 0.3f}, {0.02f, 0.03f, 0.08f, 0.82f});
    UIKit::Stretch(UIKit::Image(root, shade, {}, false, "Veil"))->kind = ImageKind::Simple;
    _sude = SocialKit::Chip(SocialKit::Header(root, Loc::T("Sư Đồ")).Right, "sude", 240, 58);
    const std::vector<std::string> names{Loc::T("Sư Môn"), Loc::T("Khóa Nghiệp"), Loc::T("Đồ Đệ", "tab"),
                                         Loc::T("Sư Đức Các")};
    _tabs = SocialKit::TabBar::Make(
        root, names, [this](int i) { SelectTab(i); }, 32);
    UIKit::Strip(_tabs.Get(), true, TabsTop, TabsH, 20, 20);
    _scroll = UIKit::Stretch(UIKit::ScrollV(root, 18, 16), 0, BodyTop, 0, 0);
    _scroll->node.name = "Body";
    _content = _scroll->content;
    _tabs->Select(School, false);
}

void SuDoScreen::OnShow() {
    SuDo::Roll();
    // A negative _want means that no tab was asked for. It is reset at once, so the next plain
    // visit gets the default again.
    _tab = _want < 0 ? DefaultTab() : _want;
    _want = -1;
    _tabs->Select(_tab, false);
    Rebuild();
}

int SuDoScreen::DefaultTab() {
    // The whole || expression is the condition: a student sees School when ready to graduate or
    // when the transfer is done, and Tasks otherwise.
    if (SuDo::HasMaster()) return SuDo::ReadyToGraduate() || SuDo::TransferDone() ? School : Tasks;
    return SuDo::CanTeach() ? Disciples : School;
}

void SuDoScreen::SelectTab(int i) {
    _tab = i;
    // The scroll goes back to the top before Rebuild, which keeps whatever position it finds.
    _scroll->Stop();
    _scroll->SetContentPosition({});
    Rebuild();
}

void SuDoScreen::DevTab(int i) {
    _tabs->Select(i, false);
    SelectTab(i);
}

void SuDoScreen::Rebuild() {
    if (!_content) return;
    _sig = Signature();
    _sude->SetText(Fmt::Num(double(G::Wallet->Get("sude"))));
    // Read before the rows are cleared and restored once the new ones exist, so a refresh from
    // Tick doesn't lose the reader's place.
    const Vec2 place = _scroll->ContentPosition();
    SocialKit::ClearNow(_content);
    ShowDots();
    if (_tab == School) BuildMon();
    if (_tab == Tasks) BuildTasks();
    if (_tab == Disciples) BuildTeach();
    if (_tab == Shop) BuildShop();
    _scroll->SetContentPosition(place);
}

static bool MilestoneAny() {
    // Stops before the last entry: with five steps, indexes 0 to 3 would be asked.
    for (int i = 0; i < int(SuDoRules::MilestoneStep.size()) - 1; i++)
        if (SuDo::MilestoneReady(i)) return true;
    return false;
}

static bool TaskAny() {
    return std::ranges::any_of(SuDoRules::Tasks(), [](const auto& def) { return SuDo::TaskReady(def.Task); });
}

static bool TeachAny() {
    // Applicants earn a dot just while there is a free slot to take one in.
    if (!SuDo::S().applicants.empty() && SuDo::SlotFree()) return true;
    return std::ranges::any_of(SuDo::Active(), [](const DisciplePtr& d) {
        return SuDo::CanGuide(*d) || SuDo::CanFeed(*d) || SuDo::TeaReady(*d) || SuDo::DiscipleMilestone(*d) >= 0 ||
               SuDo::DiscipleReady(*d);
    });
}

void SuDoScreen::ShowDots() {
    const bool learns = SuDo::HasMaster();
    // A waiting ceremony stands outside the learns test, so it marks School even for a player
    // without a master.
    _tabs->SetDot(School, (learns && (SuDo::BondGiftReady() || SuDo::ReadyToGraduate() || MilestoneAny())) ||
                              !SuDo::Ceremony().empty());
    _tabs->SetDot(Tasks, learns && (SuDo::TransferReady() || TaskAny()));
    _tabs->SetDot(Disciples, SuDo::CanTeach() && TeachAny());
}

void SuDoScreen::Tick(float dt) {
    _t += dt;
    if (_t < 0.5f) return;
    _t = 0;
    if (Signature() != _sig) Rebuild();
    // Tried at every half-second check, changed or not, but held back while a popup is open.
    if (!G::UI->HasPopup()) SuDoCeremony::TryShowPending();
}

// All that the tabs show and that can change without a tap on them.
std::string SuDoScreen::Signature() {
    std::ostringstream out;
    // Writes a bar after each value, so that 1, 23 and 12, 3 give different texts: "1|23|" and
    // "12|3|".
    auto add = [&out](const auto&... values) { ((out << values << '|'), ...); };
    const SuDoState& s = SuDo::S();
    // Battles are capped at 3: going from 2 to 3 changes the text and causes a rebuild, going from
    // 3 to 4 doesn't.
    add(s.masterId, s.pendingId, s.ceremony, s.day, s.tasksClaimed, s.greeted, s.lessonRead, s.sparred, s.transferred,
        std::min(s.battles, 3), s.bond, s.bondClaimed, s.milestones, s.exMasterId, s.applicants.size(),
        G::S().realmStep, G::Wallet->Get("sude"), s.shopWeek, s.shopBought.size());
    for (const DisciplePtr& d : s.disciples)
        add(d->id, SuDo::RealmOf(*d), d->guided, d->fed, d->tea, d->milestones, d->graduated);
    return out.str();
}

// --- What the tabs share

RectNode* SuDoScreen::Plate(RectNode* row, Pnl style) {
    return &UIKit::At(UIKit::Panel(row, style, "Plate", false), 0.5f, 0.5f, 0, 0, W, row->Height())->rect;
}

RectNode* SuDoScreen::Card(RectNode* row, bool highlight) {
    return &UIKit::At(SocialKit::Card(row, highlight), 0.5f, 0.5f, 0, 0, W, row->Height())->rect;
}

void SuDoScreen::Nobody(const Sprite& icon, std::string_view text, std::string_view way, UIKit::Action go) {
    Plate(SocialKit::Empty(_content, icon, text, way, std::move(go), 460), Pnl::Glass)->MoveFirst();
}

void SuDoScreen::Ask(std::string_view command, const TxArgs& args, Reply then) {
    // exchange sets the flag and returns its old value, so a request made while another is waiting
    // is dropped and its then isn't called. The flag is cleared before then runs, which lets then
    // ask again.
    if (std::exchange(_asking, true)) return;
    Backend::Send(command, args, [this, then = std::move(then)](const TxReply& reply) {
        _asking = false;
        if (then) then(reply);
    });
}

void SuDoScreen::Send(std::string_view command, const TxArgs& args, Reply then) {
    // then runs before Rebuild, so the new rows include whatever it changed. A failed reply
    // rebuilds as well.
    Ask(command, args, [this, then = std::move(then)](const TxReply& reply) {
        if (then) then(reply);
        Rebuild();
    });
}

void SuDoScreen::Claim(std::string_view command, const TxArgs& args, const std::string& title) {
    Send(command, args, [title](const TxReply& reply) {
        // A failed reply, or one without a RewardOut, becomes an empty Reward and opens no popup.
        const auto won = reply.Ok ? reply.Result<RewardOut>() : std::nullopt;
        if (const Reward reward = won.value_or(RewardOut()).ToReward(); !reward.IsEmpty())
            G::UI->Open<RewardPopup>(title, reward);
    });
}

}  // namespace Veltrane::UI
