/*
 * Fills the tutorial's list of steps: what starts one, what it points at, what it says and what
 * ends it. Small questions about the save, the current screen, the top popup and the battle serve
 * as conditions, and the Add functions push them into _steps as closures. Position in the list is
 * priority, so the order of calls in BuildSteps matters. Steps are chained by id: a later one asks
 * Flag() for the id of an earlier one, so both spellings must match. Conditions read the live game
 * whenever they are called, while the texts are made once, when the list is built.
 */
#include "battle/hud/BattleManager.h"
#include "battle/popups/PerkChoicePopup.h"
#include "core/Events.h"
#include "core/G.h"
#include "core/Loc.h"
#include "data/GameData.h"
#include "meta/CultivationSystem.h"
#include "meta/IdleSystem.h"
#include "meta/InventorySystem.h"
#include "meta/KiemPho.h"
#include "meta/Outfits.h"
#include "meta/ProgressSystem.h"
#include "meta/QuestSystem.h"
#include "meta/Wallet.h"
#include "minigames/MiniGameBase.h"
#include "minigames/MiniGameHubScreen.h"
#include "minigames/MiniGames.h"
#include "net/Backend.h"
#include "save/PlayerSave.h"
#include "ui/UIManager.h"
#include "ui/screens/CultivationScreen.h"
#include "ui/screens/DungeonScreen.h"
#include "ui/screens/EquipmentScreen.h"
#include "ui/screens/HomeScreen.h"
#include "ui/screens/IdlePopup.h"
#include "ui/screens/ItemDetailPopup.h"
#include "ui/screens/LoginPopup.h"
#include "ui/screens/arena/ArenaScreen.h"
#include "ui/screens/artifacts/ArtifactScreen.h"
#include "ui/screens/artifacts/CodexScreen.h"
#include "ui/screens/caves/VeinScreen.h"
#include "ui/screens/school/SuDoScreen.h"
#include "ui/screens/sect/ClanScreen.h"
#include "ui/screens/shop/ShopScreen.h"
#include "ui/screens/social/FriendsScreen.h"
#include "ui/tutorial/FeatureUnlockPopup.h"
#include "ui/tutorial/FeedbackPopup.h"
#include "ui/tutorial/GenderPopup.h"
#include "ui/tutorial/KiemPhoPopup.h"
#include "ui/tutorial/StoryPopup.h"
#include "ui/tutorial/Tutorial.h"

// What there is to learn, in the order in which it matters when more than one could begin.
namespace Veltrane::UI {

// --- When

static int Cleared() {
    // 0 means that no stage is cleared yet. The first lessons ask for exactly 0, most later ones
    // for a minimum.
    return G::S().stageCleared;
}

// Flag("story") looks up "ftue.story" in the save. Whoever renames a step's Id must change the
// Flag() calls that name it too, or the steps waiting for it stop coming; the compiler does not
// notice.
static bool Flag(std::string_view id) {
    return G::S().HasFlag("ftue." + std::string(id));
}

template <class T>
static bool Screen() {
    // During a battle the answer is no, whatever Current still holds. The cast gives null for a
    // null Current as well, so having no screen is just another no.
    return !G::UI->InBattle && dynamic_cast<T*>(G::UI->Current);
}

template <class T>
static bool Top() {
    // Looks at the topmost popup alone. A condition written as !Top<T>() therefore turns true when
    // another popup covers T, not just when T closes.
    return dynamic_cast<T*>(G::UI->TopPopup());
}

static bool NoPopup() {
    return !G::UI->HasPopup();
}

// Screen() already rules out a battle. Opening a popup makes this false, so whatever waits for it
// does not start on top of another popup.
static bool Home() {
    return Screen<HomeScreen>() && NoPopup();
}

// Null while there is no battle, so a caller tests it or goes through Fight() first.
static const BattleSim* Sim() {
    return G::Battle ? G::Battle->Sim.get() : nullptr;
}

// The running fight, or nothing.
static const BattleSim* Fight() {
    // A popup makes this null, so the lessons of the battle wait until it closes. A result that is
    // not null also proves that Sim() is not null, which is why steps below can write Fight() &&
    // Sim()->... with no second test.
    const BattleSim* sim = G::UI->InBattle && NoPopup() && G::Battle && G::Battle->Active ? Sim() : nullptr;
    return sim && sim->State == SimState::Running ? sim : nullptr;
}

// Passes on just the name of the step, with no item or amount. Each caller gives the Id of its own
// step.
static void Gift(const char* step) {
    Backend::Send("tutorial_gift", TxArgs::A("step", step), nullptr);
}

// On the home screen with two stages cleared, "art_tab" and "login" can both be due; "art_tab" is
// pushed earlier and so goes first. Put a new step where it should win or lose such a tie. The
// tips come last, behind the lessons and the cards.
void Tutorial::BuildSteps() {
    AddFirstSteps();
    AddBattleSteps();
    AddGearSteps();
    AddCultivationSteps();
    AddLaterSteps();
    for (Feature feature : {Feature::MiniGames, Feature::Dungeons, Feature::Social, Feature::Arena, Feature::Clan,
                            Feature::Tower, Feature::Veins, Feature::SuDo, Feature::Market})
        AddUnlock(feature);
    // AddKiemPho keeps a reference to the set, so the objects behind these pointers must outlive
    // the steps.
    for (const SkillSetDef* set : KiemPho::Ordered()) AddKiemPho(*set);
    AddCard(
        "login", [] { return Cleared() >= 2 && Home() && G::Quests->LoginReady(); }, [] { G::UI->Open<LoginPopup>(); },
        [] { return !Top<LoginPopup>(); });
    AddCard(
        "feedback", [] { return Cleared() >= 5 && Home(); }, [] { G::UI->Open<FeedbackPopup>(); },
        [] { return !Top<FeedbackPopup>(); });
    AddTips();
}

// --- The first minutes

// The story begins at once, so that it cannot come a second time when it is skipped at once.
static void ChooseHero() {
    G::UI->Open<GenderPopup>(true, true)->Chosen = [] {
        // Once the story has its flag, choosing again does not replay it.
        if (Flag("story")) return;
        // Opened before StartNow, so that the OnStart of the "story" step finds the popup on top
        // and does not open a second one.
        G::UI->Open<StoryPopup>();
        Tutorial::AutoNext();
        Tutorial::Instance->StartNow("story");
    };
}

void Tutorial::AddFirstSteps() {
    // Done wants both the choice and the popup out of the way: closing it without a choice does
    // not end the step, nor does a choice while it is still on top.
    AddCard(
        "gender", [] { return Cleared() == 0 && Home() && !G::S().genderChosen && Outfits::FemaleArt(); }, ChooseHero,
        [] { return G::S().genderChosen && !Top<GenderPopup>(); });
    // Home() is false while the story is open. The second half keeps the condition true for a
    // story that ChooseHero has already opened.
    AddCard(
        "story", [] { return Cleared() == 0 && (Home() || Top<StoryPopup>()); },
        [] {
            if (!Top<StoryPopup>()) G::UI->Open<StoryPopup>();
        },
        [] { return !Top<StoryPopup>(); });
    // AddCard marks its steps as not guided, but the story belongs to the lessons, so the mark is
    // turned back. back() is the story just as long as this line directly follows its AddCard.
    _steps.back().Guided = true;
    _steps.push_back({.Id = "start",
                      .When = [] { return Cleared() == 0 && Home(); },
                      .Anchor = "home.start",
                      .Text = Loc::T("Yêu thú đang tràn xuống Lạc Vân Sơn! Nhấn <b>BẮT ĐẦU</b> để xuất kiếm, đồ nhi."),
                      .Done = [] { return G::UI->InBattle; }});
    // Words over a fight that goes on: no anchor, nothing darkened, ended by the button or after 5
    // seconds. Sim() is tested before Time is read, as the battle may not have one yet.
    _steps.push_back(
        {.Id = "battle",
         .When = [] { return G::UI->InBattle && Cleared() == 0 && NoPopup() && Sim() && Sim()->Time > 0.6f; },
         .Text = Loc::T("Kiếm tu <b>tự chiến đấu</b>. Hạ yêu thú để nhận kinh nghiệm — đầy thanh là lên cấp!"),
         .Block = false,
         .Next = true,
         .AutoDone = 5});
    // Falls back to 3 when no data is loaded. The number is written into the text here, so data
    // that changes later does not reach the step.
    const int awaken = G::Data ? G::Data->B().AwakenAt() : 3;
    // Top<PerkChoicePopup> is a plain function and fits When as it is; Done needs a lambda because
    // it negates the answer.
    _steps.push_back({.Id = "perk",
                      .When = Top<PerkChoicePopup>,
                      .Anchor = "perk.card0",
                      .Text = Loc::F("Mỗi lần lên cấp, chọn <b>1 Kiếm Quyết</b>. Gom đủ {0} kỹ năng cùng bộ sẽ thức "
                                     "tỉnh <b>Kiếm Ý</b>!",
                                     awaken),
                      .Done = [] { return !Top<PerkChoicePopup>(); }});
}

// --- In battle, which waits meanwhile

void Tutorial::AddBattleSteps() {
    // Such a lesson gets a button but neither a Done nor a time limit, and it keeps the default
    // Block. With Hold set, the fight waits while the player reads.
    auto hold = [this](std::string id, std::function<bool()> when, std::string anchor, std::string text) {
        _steps.push_back({.Id = std::move(id),
                          .When = std::move(when),
                          .Anchor = std::move(anchor),
                          .Text = std::move(text),
                          .Next = true,
                          .Guided = false,
                          .Hold = true});
    };
    // Wants a kill and some gold, because the text explains both counters and neither should still
    // read 0. Flag("battle") places it after the opening words of the fight.
    hold(
        "loot",
        [] {
            const BattleSim* sim = Fight();
            return sim && Cleared() == 0 && Flag("battle") && sim->Kills > 0 && sim->RunGold > 0;
        },
        "hud.loot",
        Loc::T("Góc trên: <b>số yêu thú</b> con đã hạ, và <b>Linh thạch</b> chúng rơi ra — thắng màn là mang về, dùng "
               "để Cường Hóa trang bị."));
    // Fits the gap between the first eye and the opening: one eye with TranT at 0 starts it, while
    // a TranT above 0 belongs to "tran_open".
    hold(
        "dao_kiemtran",
        [] {
            const BattleSim* sim = Fight();
            return sim && sim->DaoKiemTran > 0 && sim->TranEyes > 0 && sim->TranT <= 0;
        },
        "hud.dao.kiemtran",
        Loc::T("Ô <b>Trận Nhãn</b>: hạ yêu, trúng đòn, đỡ đòn đều thắp nhãn — mỗi nhãn cắm một thanh kiếm quanh con. "
               "Đủ 4 nhãn, <b>Kiếm Trận</b> mở: chém mọi quái quanh con, con giảm sát thương và hồi máu. Chạm dấu "
               "<b>!</b> để xem chi tiết."));
    // Follows the lesson above through its flag. It has no Hold, so the opened formation can be
    // seen at work while the words stand for up to 4.5 seconds.
    _steps.push_back({.Id = "tran_open",
                      .When = [] { return Fight() && Flag("dao_kiemtran") && Sim()->TranT > 0; },
                      .Text = Loc::T("<b>Kiếm Trận</b> đã mở! Quái trong vòng kiếm bị chém liên tục; con giảm sát "
                                     "thương và hồi máu."),
                      .Block = false,
                      .Next = true,
                      .AutoDone = 4.5f,
                      .Guided = false});
    // Waits until KiemThe has reached 35, so the bar is not explained while it is empty: 34 is too
    // early, 35 is enough.
    hold(
        "dao_tatsat", [] { return Fight() && Sim()->DaoTatSat > 0 && Sim()->KiemThe >= 35; }, "hud.dao.tatsat",
        Loc::T("Thanh <b>Kiếm Thế</b>: mỗi đòn đánh làm thanh đầy thêm (chí mạng gấp đôi), có Boss hay Tinh anh thì tự "
               "đầy. Đầy thanh, đòn kế là <b>TẤT SÁT</b> — một nhát cực mạnh vào kẻ địch nhiều máu nhất. Chạm dấu "
               "<b>!</b> để xem chi tiết."));
    hold(
        "dao_vankiem", [] { return Fight() && Sim()->DaoVanKiem > 0 && Sim()->KiemKhi >= 2; }, "hud.dao.vankiem",
        Loc::T("Ô <b>Kiếm khí</b>: đánh càng lâu, kiếm khí tụ quanh con càng nhiều. Cứ mỗi nhịp, kiếm khí phóng thành "
               "một loạt phi kiếm — càng nhiều kiếm khí, loạt càng dày. Chạm dấu <b>!</b> để xem chi tiết."));
    // The test for an empty list must stand before Arts[0]. A cooldown of up to half a second
    // counts as ready, and an enemy must be there to use the art on. With 29 stages cleared the
    // lesson can still come, with 30 it cannot.
    hold(
        "art_first",
        [] {
            const BattleSim* sim = Fight();
            return sim && Cleared() <= 29 && !sim->Arts.empty() && sim->Arts[0].Cd <= 0.5f && !sim->Enemies.empty();
        },
        "hud.art0",
        Loc::T("Đây là <b>Pháp Bảo</b> — tuyệt chiêu của con. Bóng tối trên nút rút hết là dùng được: khi <b>Tự "
               "Chiêu</b> bật, nó tự thi triển đúng lúc; con cũng có thể chạm vào nút để tung ngay."));
}

// --- Growing stronger

void Tutorial::AddGearSteps() {
    // Copied into the closures below, because this local is gone by the time a When is called.
    auto gear = [] { return Screen<EquipmentScreen>() && NoPopup(); };
    // A result popup that shows while Cleared() is still 0 does not start this praise.
    _steps.push_back({.Id = "result",
                      .When = [] { return Cleared() >= 1 && Top<BattleResultPopup>(); },
                      .Anchor = "result.btn0",
                      .Text = Loc::T("Làm tốt lắm! Về Kiếm Đường, sư phụ chỉ con cách mạnh lên."),
                      .Done = [] { return !Top<BattleResultPopup>(); },
                      .After = 2});
    // Done asks about the screen and not about a tap on the anchor, so reaching it by another way
    // ends the step too.
    _steps.push_back({.Id = "equip_tab",
                      .When = [] { return Cleared() >= 1 && Home(); },
                      .Anchor = "nav.1",
                      .Text = Loc::T("Hãy mặc trang bị tốt hơn. Vào <b>Trang Bị</b>."),
                      .Done = Screen<EquipmentScreen>});
    _steps.push_back({.Id = "equip_auto",
                      .When = gear,
                      .Anchor = "equip.auto",
                      .Text = Loc::T("Nhấn <b>Tự Trang Bị</b> để mặc ngay món mạnh nhất. Lực chiến càng cao, vượt màn "
                                     "càng dễ.")});
    // When the item popup opens, gear() turns false and Done turns true. "equip_up" waits for this
    // step's flag and for that same popup, so it takes over from here.
    _steps.push_back({.Id = "equip_slot",
                      .When = [gear] { return Flag("equip_auto") && gear(); },
                      .Anchor = "equip.slot0",
                      .Text = Loc::T("Món đồ còn mạnh lên được nữa. Chạm vào <b>Kiếm</b>."),
                      .Done = Top<ItemDetailPopup>});
    _steps.push_back(
        {.Id = "equip_up",
         .When = [] { return Flag("equip_slot") && Top<ItemDetailPopup>(); },
         .Anchor = "item.up10",
         .Text = Loc::T("Nhấn <b>x10</b> để <b>Cường Hóa</b>. Linh thạch và Đoán Tạo Thạch rơi ở mỗi màn đều dùng "
                        "vào đây."),
         .Block = false,
         .Done =
             [] {
                 // Slot 0 is the one that "equip.slot0" pointed at. It may hold nothing, hence the
                 // test of worn. Level 4 keeps the step open and level 5 ends it; leaving the
                 // popup ends it as well, so a player who cannot reach 5 is not held here.
                 const GearPtr worn = G::Inv->Find(G::S().equipped[0]);
                 return (worn && worn->level >= 5) || !Top<ItemDetailPopup>();
             },
         .OnStart = [] { Gift("equip_up"); }});
}

void Tutorial::AddCultivationSteps() {
    auto cultivation = [] { return Screen<CultivationScreen>() && NoPopup(); };
    auto artifacts = [] { return Screen<ArtifactScreen>() && NoPopup(); };
    // NoPopup() delays this until the item popup of the lesson before is closed.
    _steps.push_back({.Id = "cult_tab",
                      .When = [] { return Flag("equip_up") && Screen<EquipmentScreen>() && NoPopup(); },
                      .Anchor = "nav.4",
                      .Text = Loc::T("Tu vi quyết định cảnh giới. Vào <b>Tu Luyện</b>."),
                      .Done = Screen<CultivationScreen>});
    _steps.push_back({.Id = "cult_pill",
                      .When = cultivation,
                      .Anchor = "cult.pill1",
                      .Text = Loc::T("Uống <b>Tu Vi Đan</b> để tăng tu vi. Đủ tu vi là lên tầng, cả Công lẫn Sinh lực "
                                     "đều tăng!"),
                      .OnStart = [] {
                          // Whoever already owns a pill gets no gift; with none, the lesson would
                          // ask for something that cannot be done.
                          if (!G::Wallet->Has("pill", 1)) Gift("cult_pill");
                      }});
    _steps.push_back({.Id = "back_battle",
                      .When = [cultivation] { return Flag("cult_pill") && cultivation(); },
                      .Anchor = "nav.2",
                      .Text = Loc::T("Sức mạnh đã tăng. Trở về <b>Chiến Đấu</b> và vượt màn tiếp!"),
                      .Done = Screen<HomeScreen>});
    // Hangs on the number of cleared stages and on no flag, so it does not need the cultivation
    // lessons to have been finished.
    _steps.push_back({.Id = "art_tab",
                      .When = [] { return Cleared() >= 2 && Home(); },
                      .Anchor = "nav.3",
                      .Text = Loc::T("<b>Pháp Bảo</b> đã mở! Mỗi pháp bảo là một tuyệt chiêu tự thi triển trong trận."),
                      .Done = Screen<ArtifactScreen>});
    _steps.push_back({.Id = "art_summon",
                      .When = artifacts,
                      .Anchor = "art.summon1",
                      .Text = Loc::T("Sư phụ tặng con 10 <b>Bí Kíp</b>. Triệu hồi pháp bảo đầu tiên nào!"),
                      .OnStart = [] {
                          // With 10 scrolls in hand both the gift and its toast are skipped; with
                          // 9 both still come.
                          if (G::Wallet->Has("scroll", 10)) return;
                          Gift("art_summon");
                          Events::ShowToast(Loc::T("Sư phụ tặng 10 Bí Kíp"));
                      }});
    _steps.push_back({.Id = "art_auto",
                      .When = [artifacts] { return Flag("art_summon") && artifacts(); },
                      .Anchor = "art.auto",
                      .Text = Loc::T("Nhấn <b>Tự trang bị</b> để mang pháp bảo vào ô trống.")});
    // Waits for "back_battle", so it stays out of the tour of equipment and cultivation. The 90
    // seconds let something gather before the player is sent to collect it: at 89 it still waits.
    _steps.push_back(
        {.Id = "idle",
         .When = [] { return Cleared() >= 1 && Flag("back_battle") && Home() && G::Idle->ElapsedSeconds() >= 90; },
         .Anchor = "home.idle",
         .Text = Loc::T("<b>Bế Quan</b> tích lũy Linh thạch, Tu vi và Tu Vi Đan ngay cả khi con rời game. Nhận thưởng "
                        "thôi!"),
         .Done = Top<IdlePopup>});
    // An idle popup that the player opens before "idle" has its flag does not start this.
    _steps.push_back({.Id = "idle_claim",
                      .When = [] { return Flag("idle") && Top<IdlePopup>(); },
                      .Anchor = "idle.claim",
                      .Text = Loc::T("Nhấn <b>Nhận Thưởng</b>. Mỗi lần mở game nhớ ghé Bế Quan nhé!"),
                      .Done = [] { return !Top<IdlePopup>(); }});
}

// --- Later, a word where it helps: these never darken the screen

void Tutorial::AddLaterSteps() {
    // A hint has no button and no time limit, so Done is the end it is given. when and done have
    // the same type: swapping them compiles, so mind the order.
    auto hint = [this](std::string id, std::string anchor, std::function<bool()> when, std::function<bool()> done,
                       std::string text) {
        _steps.push_back({.Id = std::move(id),
                          .When = std::move(when),
                          .Anchor = std::move(anchor),
                          .Text = std::move(text),
                          .Block = false,
                          .Done = std::move(done),
                          .Guided = false});
    };
    // "tip_dungeon" is the tip that AddTips makes for this screen. Asking for its flag lets the
    // general words come before the hints that point at single buttons.
    auto dungeons = [] { return Screen<DungeonScreen>() && NoPopup() && Flag("tip_dungeon"); };
    auto cultivation = [] { return Screen<CultivationScreen>() && NoPopup(); };
    // The hints take copies of these small questions through [=]. They hold no values of their
    // own, so each call sees the present state of the game.
    auto mineTried = [] { return G::Progress->DungeonOf("mine").maxLevel > 0; };
    auto meridians = [] { return G::S().meridian > 0; };
    auto breakthrough = [] { return G::Cult->NeedsBreakthrough(); };
    auto gate = [] { return G::Cult->ReadyForXungQuan(); };

    // Entering a battle of whatever kind ends the hint, not just one in the mine. It stands before
    // "tower_go", so it goes first while both are due.
    hint(
        "dungeon_go", "dungeon.go.mine", [=] { return dungeons() && !mineTried(); },
        [=] { return G::UI->InBattle || mineTried(); },
        Loc::T("Thử <b>Linh Thạch Khoáng Mạch</b> cấp 1: đập vỡ Linh Thạch Khôi để nhặt Linh thạch. Mỗi ngày có lượt "
               "miễn phí."));
    // The unlock stage is looked up on each call and not fixed when the list is built.
    hint(
        "tower_go", "tower.go",
        [=] { return dungeons() && Cleared() >= G::Progress->UnlockStage(Feature::Tower) && G::S().towerFloor == 0; },
        [] { return G::UI->InBattle || G::S().towerFloor > 0; },
        Loc::T("<b>Trấn Yêu Tháp</b> đã mở: mỗi tầng một trận, không tốn lượt. Tầng 5, 10, 15… có Yêu Vương giữ Tiên "
               "Ngọc."));
    hint(
        "meridian_tab", "cult.tab1", [=] { return cultivation() && Cleared() >= 3 && !meridians(); }, meridians,
        Loc::T("<b>Kinh Mạch</b>: dùng Linh thạch đả thông huyệt đạo, mỗi huyệt cộng chỉ số mãi mãi."));
    hint(
        "meridian_open", "cult.meridian", [=] { return Flag("meridian_tab") && cultivation() && !meridians(); },
        meridians, Loc::T("Nhấn <b>Đả Thông</b> để mở huyệt đầu tiên."));
    // Leads to the tab; "break_go" then shows the button. Once that one has its flag, the way
    // there needs no more pointing out. The hint also ends if the breakthrough is no longer due.
    hint(
        "break_tab", "nav.4", [=] { return Home() && breakthrough() && !Flag("break_go"); },
        [=] { return Screen<CultivationScreen>() || !breakthrough(); },
        Loc::T("Tu vi tầng 9 đã viên mãn! Vào <b>Tu Luyện</b> để <b>Độ Kiếp</b>."));
    // A running minigame ends the hint even though the breakthrough is still due at that moment.
    hint(
        "break_go", "cult.break", [=] { return cultivation() && breakthrough(); },
        [=] { return !breakthrough() || MiniGames::Current; },
        Loc::T("Nhấn <b>Độ Kiếp</b>: vượt kiếp lôi để phá cảnh giới — Công, Sinh lực và Hộ thể nhân đôi (×2)."));
    // The same two parts as for the breakthrough, with the same two anchors. What tells them apart
    // is gate() in place of breakthrough().
    hint(
        "xq_tab", "nav.4", [=] { return Home() && gate() && !Flag("xq_go"); },
        [=] { return Screen<CultivationScreen>() || !gate(); },
        Loc::T("Tu vi đã đầy! Vào <b>Tu Luyện</b> để <b>Xung Quan</b> lên tầng mới."));
    // Here an opening popup ends the hint, where "break_go" watches for a minigame.
    hint(
        "xq_go", "cult.break", [=] { return cultivation() && gate(); }, [=] { return !gate() || !NoPopup(); },
        Loc::T("Nhấn <b>Xung Quan</b>: chạm đúng lúc chân khí qua Quan Khẩu. Hoàn Mỹ cả vòng để được <b>Căn Cơ</b> cao "
               "nhất."));
}

// --- Popups of their own, each once

void Tutorial::AddCard(std::string id, std::function<bool()> when, std::function<void()> open,
                       std::function<bool()> gone) {
    // The popup itself is the content, so Text and Anchor stay empty and open runs as OnStart.
    // Done asks Settled() first and gone() after it. The closure keeps this, so the steps must not
    // outlive the tutorial.
    _steps.push_back({.Id = std::move(id),
                      .When = std::move(when),
                      .Block = false,
                      .Done = [this, gone = std::move(gone)] { return Settled() && gone(); },
                      .OnStart = std::move(open),
                      .Guided = false});
}

void Tutorial::AddUnlock(Feature feature) {
    auto opened = [feature] {
        // An unlock stage of 0 is raised to 1, so a new player with nothing cleared does not meet
        // the card; a stage of 6 stays 6. With unlockAll set there is nothing to announce, and the
        // card stays away.
        const int stage = std::max(G::Progress->UnlockStage(feature), 1);
        return !G::S().settings.unlockAll && Cleared() >= stage && Home();
    };
    AddCard(
        "unlock_" + FeatureUnlockPopup::Name(feature), opened, [feature] { G::UI->Open<FeatureUnlockPopup>(feature); },
        [] { return !Top<FeatureUnlockPopup>(); });
}

void Tutorial::AddKiemPho(const SkillSetDef& set) {
    // Both closures refer to the caller's set and do not copy it. Its id makes the step's Id
    // differ from set to set, which keeps their flags apart.
    AddCard(
        "kq_" + set.id, [&set] { return KiemPho::Announce(set) && Home(); }, [&set] { G::UI->Open<KiemPhoPopup>(set); },
        [] { return !Top<KiemPhoPopup>(); });
}

// --- A word on the first visit of a screen

template <class T>
void Tutorial::AddTip(std::string_view key, std::string text) {
    // Needs one cleared stage, which keeps tips out of the very first minutes. Leaving the screen
    // ends the tip, as does its button; a popup over the screen does not, because Done does not
    // ask NoPopup().
    _steps.push_back({.Id = "tip_" + std::string(key),
                      .When = [] { return Screen<T>() && NoPopup() && Cleared() >= 1; },
                      .Text = std::move(text),
                      .Block = false,
                      .Next = true,
                      .Done = [] { return !Screen<T>(); },
                      .Guided = false});
}

// The key becomes part of the Id, and so of the flag: a new key makes a tip new again for players
// who have already seen it.
void Tutorial::AddTips() {
    AddTip<ShopScreen>("shop",
                       Loc::T("<b>Thương Hội</b>: Mộc Bảo Rương mở <b>miễn phí</b> mỗi 2 giờ. Mở x10 luôn có ít nhất "
                              "một món Cực phẩm."));
    // AddLaterSteps asks for "tip_dungeon", so changing this key would silence the dungeon and
    // tower hints.
    AddTip<DungeonScreen>("dungeon",
                          Loc::T("<b>Bí Cảnh</b> cho nguyên liệu mỗi ngày. Vượt tầng mới để mở tầng cao hơn; tầng đã "
                                 "qua thì <b>Càn quét</b> nhận thưởng ngay."));
    AddTip<ArenaScreen>("arena",
                        Loc::T("<b>Luận Kiếm Đài</b>: khiêu chiến kiếm tu khác để leo bậc. Hết mùa, bậc càng cao "
                               "thưởng càng lớn."));
    AddTip<ClanScreen>("clan",
                       Loc::T("<b>Sơn Môn</b>: chạm từng công trình — bái <b>Tổ Sư</b>, nhận <b>Bổng Lộc</b>, làm "
                              "<b>Nhiệm Vụ</b>, gieo <b>Linh Điền</b>, Tỷ Võ và cùng đánh <b>Thần Thú</b> mỗi ngày."));
    AddTip<MiniGameHubScreen>("mini",
                              Loc::T("<b>Tiểu Du Hí</b>: mỗi trò có lượt chơi mỗi ngày. Độ Kiếp cho Linh Thạch, Phá "
                                     "Phù cho Đoán Tạo Thạch, Kỳ Cục cho Bí Kíp; Luyện Đan mở <b>Đan Phòng</b>."));
    AddTip<VeinScreen>("vein",
                       Loc::T("<b>Linh Mạch</b>: Khai Mạch <b>Bản Mạch</b> để Bế Quan nhanh hơn. Trên <b>Linh Mạch "
                              "Đồ</b>, chiếm mạch của đạo hữu khác (5 lượt mỗi ngày), giữ mạch để nhận Tu vi, linh "
                              "dược và Linh Mạch Tinh — nhớ Thu hoạch, và Phục Thù khi bị đoạt."));
    AddTip<SuDoScreen>("sudo",
                       Loc::T("Đồ nhi, những gì ta dạy được con đã học cả. Hãy <b>dâng trà bái một vị Sư Tôn</b> — mỗi "
                              "ngày làm <b>Khóa Nghiệp</b> để được <b>Truyền Công</b>, tới Nguyên Anh thì <b>Xuất "
                              "Sư</b>."));
    AddTip<FriendsScreen>("friends",
                          Loc::T("<b>Đạo Hữu</b>: kết bạn để tặng nhau Linh Lực mỗi ngày và luận kiếm giao hữu."));
    AddTip<CodexScreen>("codex",
                        Loc::T("<b>Kiếm Điển</b> ghi lại kiếm quyết, trang bị, ngũ hành và yêu thú đã gặp. Tab <b>Yêu "
                               "Thú</b> chỉ cách khắc chế từng loại."));
}

}  // namespace Veltrane::UI
