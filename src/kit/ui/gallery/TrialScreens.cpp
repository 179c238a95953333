/*
 * Fills two screens with buttons that each set off one thing of the shell: popups, toasts,
 * requests, cut-ins, celebrations and screen changes. Fill lays out the buttons from pairs of
 * label and action, and small helpers supply a sample reward, a boss and a player from the game's
 * own data. The actions look these up on the tap, not when the screen is built, so the data and
 * online services must be ready by then.
 */
#include "ui/gallery/TrialScreens.h"

#include "core/Events.h"
#include "core/G.h"
#include "data/GameData.h"
#include "meta/InventorySystem.h"
#include "meta/Outfits.h"
#include "net/Backend.h"
#include "online/LocalOnlineService.h"
#include "ui/Art.h"
#include "ui/Celebration.h"
#include "ui/ConfirmPopup.h"
#include "ui/CutIn.h"
#include "ui/InfoPopup.h"
#include "ui/Pin.h"
#include "ui/RealmCinematic.h"
#include "ui/RewardDeal.h"
#include "ui/RewardPopup.h"
#include "ui/RewardView.h"
#include "ui/UIKit.h"
#include "ui/UIManager.h"
#include "ui/VersusSplash.h"

namespace Veltrane::UI {

namespace {

// Four currencies and three pieces of gear, of rarity 2, 3 and 4. All three are the first item in
// the data, so the gear list must not be empty.
Reward SomeReward() {
    Reward reward;
    reward.Add("gold", 12500).Add("gem", 250).Add("energy", 30).Add("scroll", 10);
    for (int rarity = 2; rarity < 5; rarity++)
        reward.Gear.push_back(G::Inv->Create(G::Data->GearItems.begin()->id, rarity, false));
    return reward;
}

// Asks for something, and may be gone when the answer comes.
class ClaimPopup : public Popup {
public:
    Vec2 Size() const override { return {860, 640}; }
    std::string Title() const override { return "Quà Đăng Nhập"; }
    void Build(RectNode* window) override {
        // Holds a Ref instead of a bare this, because the player can close the popup before the
        // server answers. The Ref then tests false and Close is skipped.
        auto claim = [popup = Ref(this)] {
            Backend::Send("login_claim", {}, [popup](const TxReply& reply) {
                if (popup) popup->Close();
                // The result is read only from a good reply. On a failure the popup closes and no
                // reward opens; on success the reward opens even if this popup is already gone.
                const auto given = reply.Ok ? reply.Result<RewardOut>() : std::nullopt;
                if (given) G::UI->Open<RewardPopup>("Đã nhận", given->ToReward());
            });
        };
        UIKit::At(UIKit::Button(window, "Nhận quà", Btn::Green, claim), 0.5f, 0.5f, 0, 0, 320, 116);
    }
};

// Opens others like it, one over the other.
class StackPopup : public Popup {
public:
    explicit StackPopup(int depth) : _depth(depth) {}
    // Each level is 60 narrower and 120 lower, so the one beneath stays visible around it: 840 ×
    // 980 at depth 1, 780 × 860 at depth 2.
    Vec2 Size() const override { return {900 - 60 * float(_depth), 1100 - 120 * float(_depth)}; }
    std::string Title() const override { return "Tầng " + std::to_string(_depth); }
    void Build(RectNode* window) override {
        // Copies the depth, so the action does not need this popup.
        auto deeper = [depth = _depth] { G::UI->Open<StackPopup>(depth + 1); };
        UIKit::At(UIKit::Button(window, "Mở tầng " + std::to_string(_depth + 1), Btn::Blue, deeper), 0.5f, 0.5f, 0, 80,
                  420, 116);
        UIKit::At(UIKit::Button(window, "Đóng hết", Btn::Red, [] { G::UI->CloseAllPopups(); }), 0.5f, 0.5f, 0, -80, 420,
                  116);
    }

private:
    int _depth;
};

class DealPopup : public Popup {
public:
    Vec2 Size() const override { return {1060, 1000}; }
    std::string Title() const override { return "Chia Thưởng"; }
    void Build(RectNode* window) override {
        auto* box = UIKit::Pin(UIKit::Panel(window, Pnl::Dark, "Box"), 0.5f, 1, 0, -180, 340, 294);
        // Starts below the box's head, whose height RewardDeal itself defines. The grid is filled
        // before Play, which gets it with the rewards inside.
        RectNode* grid = UIKit::Stretch(UIKit::New("Grid", box), 0, RewardDeal::Head, 0, 0);
        RewardView::Fill(grid, SomeReward(), 130, false);
        RewardDeal::Play(box, grid, 0.5f);
    }
};

// Two columns, 150 from row to row, with the first three Btn values in turn. The fourth button (i
// = 3) has style 0, x = 240 and y = -570.
void Fill(RectNode* root, std::initializer_list<std::pair<const char*, UIKit::Action>> actions) {
    int i = 0;
    for (const auto& [label, action] : actions) {
        const Btn style = Btn(i % 3);
        UIKit::At(UIKit::Button(root, label, style, action, 420, 116, 40), 0.5f, 1, i % 2 ? 240 : -240,
                  -420 - 150 * float(i / 2), 420, 116);
        i++;
    }
}

void Celebrate() {
    CelebrationSpec spec;
    spec.Headline = "ĐỘT PHÁ THÀNH CÔNG";
    spec.Hero = Art::Get(Outfits::HeroStill("hero_attack"));
    spec.HeroSize = 520;
    spec.Title = "Trúc Cơ tầng 1";
    spec.Line = "Thân thể thoát thai hoán cốt";
    spec.Stats = {{"Công", 1200, 2400, nullptr}, {"Sinh lực", 9800, 19600, nullptr}};
    spec.Reward = SomeReward();
    Celebration::Play(spec);
}

// The first boss in the data; the list must not be empty.
Sprite Boss() {
    return Art::Get(G::Data->Bosses.begin()->sprite);
}

// The first bot stands in for another player, so that requests and messages have a sender without
// a real one. There must be at least one bot.
std::string Somebody() {
    return G::Online->Bots().front()->Id;
}

}  // namespace

void TrialScreen::Build(RectNode* root) {
    // The title ends above the first row of buttons at -420, the offset that Fill uses for both
    // screens.
    UIKit::At(UIKit::Text(root, "Thử Kiếm Đài", 64, Theme::Gold, {}, Tx::Title), 0.5f, 1, 0, -270, 900, 90);
    Fill(root,
         {{"Phòng trong", [] { G::UI->Show<TrialRoom>(); }},
          {"Hỏi", [] { G::UI->Open<ConfirmPopup>("Phân Giải", "Phân giải <b>3</b> món trang bị thừa?", "Phân Giải"); }},
          {"Báo tin", [] { G::UI->Open<InfoPopup>("Bảo Trì", "Máy chủ bảo trì lúc <b>03:00</b>."); }},
          {"Phần thưởng", [] { G::UI->Open<RewardPopup>("Đã nhận", SomeReward()); }},
          {"Thiếu tiền", [] { Events::NeedMore("gold", 120000); }},
          {"Nhận từ xa", [] { G::UI->Open<ClaimPopup>(); }},
          {"Chồng lớp", [] { G::UI->Open<StackPopup>(1); }},
          {"Chia thưởng", [] { G::UI->Open<DealPopup>(); }},
          {"Lời nhắn", [] { Events::ShowToast("Đã lưu trang bị vào Túi Càn Khôn"); }},
          {"Kết bạn", [] { Events::RaiseFriendRequest(Somebody()); }},
          {"Bái sư", [] { Events::RaiseMentorRequest(Somebody()); }},
          {"Truyền âm", [] { Events::RaisePm(Somebody(), "Tối nay cùng vào Bí Cảnh nhé? :fire:"); }}});
}

Sprite TrialRoom::Background() const {
    return Art::Get("Backgrounds/bg_dongphu");
}

void TrialRoom::Build(RectNode* root) {
    UIKit::Header(root, "Phòng Trong");
    // The first two actions both lead to TrialScreen, once through ShowScreen and once as a tab
    // through ShowTab, to compare the two ways.
    Fill(
        root,
        {{"Vào sâu hơn", [] { G::UI->ShowScreen(G::UI->Get<TrialScreen>(), true); }},
         {"Về sảnh", [] { G::UI->ShowTab<TrialScreen>(); }},
         {"Chúc mừng", Celebrate},
         {"Cảnh giới", [] { RealmCinematic::Play(4, "Nguyên Anh"); }},
         {"Tuyệt kỹ", [] { CutIn::BossUlt(Boss(), "Hắc Phong Yêu Vương", "Vạn Phong Trảm", Theme::Blue, 0.95f); }},
         {"Trùm xuất hiện",
          [] { CutIn::BossIntro(Boss(), "Hắc Phong Yêu Vương", "Lạc Vân Trúc Hải", nullptr, 1.25f); }},
         {"Thần hợp",
          [] {
              CutIn::Show(Art::Get(Outfits::HeroStill("hero_attack")), "Thần Hợp · Thanh Liên", "Vạn Kiếm Quy Tông",
                          Theme::Jade, false, 0.85f);
          }},
         {"Đối đầu", [] {
              // Both players are fetched at the tap, so the splash shows their state at that
              // moment.
              PlayerPtr me = G::Online->Me(), other = G::Online->GetPlayer(Somebody());
              VersusSplash::Play({me, other, "Khí Vận +5%", "Khí Vận -3%", "LUẬN KIẾM", "Mùa 3 · Thiên Thời"}, nullptr);
          }}});
}

}  // namespace Veltrane::UI
