#include <cstdio>

#include "core/Events.h"
#include "core/G.h"
#include "core/Live.h"
#include "core/Loc.h"
#include "core/Telemetry.h"
#include "net/Backend.h"
#include "net/OldSave.h"
#include "net/ServerRules.h"
#include "save/PlayerSave.h"
#include "ui/ProcSprites.h"
#include "ui/UIFx.h"
#include "ui/UIKit.h"
#include "ui/UIManager.h"
#include "ui/screens/TitleScreen.h"
#include "ui/screens/account/NetUi.h"
#include "ui/screens/account/ServerPopup.h"
#include "ui/screens/account/TransferEnterPopup.h"

// What stands between the tap and the game where there is a game server.
namespace Veltrane::UI {

void TitleScreen::ServerChip() {
    _serverBtn = UIKit::Button(
        &rect, "", Btn::Dark, [this] { OpenServers(); }, 440, 76, 28);
    UIKit::At(_serverBtn, 0.5f, 0, -150, 160, 440, 76);
    _serverDot = UIKit::Image(_serverBtn, ProcSprites::Circle(32, {}, {}, 3), {}, false, "Online");
    UIFx::Pulse(UIKit::At(_serverDot, 0, 0.5f, 48, 0, 22, 22), 0.2f, 2.4f);
    _serverText = UIKit::Text(_serverBtn, "", 28, {}, Along::Left, Tx::Shadow, "Name");
    UIKit::OneLine(UIKit::Stretch(_serverText, 72, 4, 24, 8), 18);
    RefreshServerChip();
}

static std::string HexOf(const Color& color) {
    char hex[8];
    std::snprintf(hex, sizeof hex, "#%02X%02X%02X", ToByte(color.r), ToByte(color.g), ToByte(color.b));
    return hex;
}

void TitleScreen::RefreshServerChip() {
    if (!_serverBtn) return;
    const ServerList* list = Backend::LastList();
    int id = Backend::WantedServer();
    if (id == 0 && list) id = list->recommended;
    const ServerInfo* server = ServerRules::Find(list, id);
    auto tone = ServerRules::Tone::Unknown;
    const std::string word = ServerRules::Word(server, Backend::HasPlayed(id), tone);
    const std::string name = server ? server->DisplayName() : Backend::RememberedName(id);
    const Color colour = ServerRules::Colour(tone);

    std::string text = id < 1 ? Loc::T("Máy chủ") : "S" + std::to_string(id);
    if (!name.empty()) text += " · " + name;
    if (!word.empty()) text += "  <size=80%><color=" + HexOf(colour) + ">" + word + "</color></size>";
    _serverText->SetText(text);
    _serverDot->color = colour;
}

void TitleScreen::AskForServers() {
    if (!Backend::Online()) return;
    Backend::LoadServerList(
        [title = Ref(this)](const ServerList*) {
            if (title) title->RefreshServerChip();
        },
        false);
    ShowWelcome();
}

void TitleScreen::OpenServers() {
    if (_entering || _connecting) return;
    Backend::LoadServerChoices([title = Ref(this)](const ServerList* list) {
        if (!title) return;
        title->RefreshServerChip();
        if (!list || list->servers.empty())
            return title->Tell(Loc::T("Chọn Máy Chủ"),
                               Loc::T("Chưa tải được danh sách máy chủ. Kiểm tra mạng rồi thử lại."), Loc::T("Đóng"),
                               nullptr);
        auto pick = [title](int id) {
            Backend::SwitchServer(id);
            if (title) title->RefreshServerChip();
        };
        const int wanted = Backend::WantedServer();
        G::UI->Open<ServerPopup>(*list, pick, wanted < 1 ? list->recommended : wanted, false);
        LiftPopup();
    });
}

// A board whose button closes it and goes on.
void TitleScreen::Tell(const std::string& title, const std::string& text, const std::string& ok,
                       std::function<void()> then) {
    auto closed = [this, then = std::move(then)] {
        CloseBoard();
        if (then) then();
    };
    Board(title, text, ok, closed, 34);
}

// Whether the game may be entered; otherwise what is in the way is dealt with, and then entering begins anew.
bool TitleScreen::ServerLetsIn() {
    if (!Backend::Online()) return true;
    if (!Backend::Connected && Live::InMaintenance()) {
        Notice();
        return false;
    }
    if (!Backend::Connected) {
        _connecting = true;
        Backend::ServersToChoose([title = Ref(this)](const ServerList* list) {
            if (title) list ? title->ChooseFirst(*list) : title->Connect();
        });
        return false;
    }
    if (!OldSave::Offer()) return true;
    OfferOldSave();
    return false;
}

void TitleScreen::ChooseFirst(const ServerList& list) {
    _connecting = false;
    auto picked = [title = Ref(this)](int id) {
        Backend::ChooseServer(id);
        if (!title) return;
        title->RefreshServerChip();
        title->Enter();
    };
    G::UI->Open<ServerPopup>(list, picked, 0, true);
    LiftPopup();
}

void TitleScreen::Connect() {
    constexpr double patience = 12;
    auto connected = [title = Ref(this)](bool ok) {
        if (!title) return;
        title->_connecting = false;
        const std::string why = ok                             ? ""
                                : Backend::Block               ? Backend::Block->Kind
                                : Backend::LastRefusal.empty() ? "offline"
                                                               : Backend::LastRefusal;
        Telemetry::Log("server_login", {{"ok", ok}, {"why", why}});
        ok ? title->Enter() : title->TellWhyNot(why);
    };
    Backend::Connect(connected, patience);
}

void TitleScreen::TellWhyNot(const std::string& why) {
    auto again = [this] { Enter(); };
    if (why == ServerBlock::UpdateRequired)
        return Board(Loc::T("Có Phiên Bản Mới"), NetUi::UpdateText(), Loc::T("Cập nhật"), Live::OpenStore, 34);
    if (why == ServerBlock::Maintenance)
        return Tell(Loc::T("Đang Bảo Trì"), NetUi::MaintenanceText(*Backend::Block), Loc::T("Thử lại"), again);
    if (why == ServerBlock::Full)
        return Tell(Loc::T("Máy Chủ Đã Đầy"), Loc::T("Các máy chủ đều đã đủ người. Xin thử lại sau ít phút."),
                    Loc::T("Thử lại"), again);
    if (why == "offline")
        return Tell(Loc::T("Mất Kết Nối"), Loc::T("Chưa kết nối được máy chủ. Kiểm tra mạng rồi thử lại."),
                    Loc::T("Thử lại"), again);
    RefreshServerChip();  // the choice was given up
    const std::string text = why == "server_full"     ? Loc::T("Máy chủ này đã đầy.")
                             : why == "server_closed" ? Loc::T("Máy chủ này không nhận thêm nhân vật.")
                                                      : Loc::T("Máy chủ này không còn nữa.");
    Tell(Loc::T("Không Vào Được Máy Chủ"), text, Loc::T("Chọn Máy Chủ"), [this] { OpenServers(); });
}

// An older game on this device went further than the account.
void TitleScreen::OfferOldSave() {
    auto restore = [this] {
        CloseBoard();
        _connecting = true;
        OldSave::Restore([title = Ref(this)](bool ok, const std::string& why) {
            if (title) title->OldSaveSettled(ok, why);
        });
    };
    auto keep = [this] {
        OldSave::Keep();
        CloseBoard();
        Enter();
    };
    Board(Loc::T("Tiến Độ Bản Cũ"),
          Loc::F("Máy này còn giữ tiến độ của bạn ở bản trước: màn {0}.\nTài khoản hiện tại đang ở màn {1}.\n\nKhôi "
                 "phục tiến độ cũ? Tiến độ hiện tại sẽ được thay thế.",
                 OldSave::OldStage(), G::S().stageCleared),
          Loc::T("Khôi phục"), restore, 30, Loc::T("Giữ hiện tại"), keep);
}

void TitleScreen::OldSaveSettled(bool ok, const std::string& why) {
    _connecting = false;
    if (ok) {
        Events::ShowToast(Loc::T("Đã khôi phục tiến độ cũ."));
    } else if (why != "import_paid" && why != "import_behind") {
        Events::ShowToast(Loc::F("Chưa khôi phục được ({0}). Thử lại ở lần mở game sau.", why.empty() ? "?" : why));
    }
    OldSave::Later();
    Enter();
}

void TitleScreen::OpenTransfer() {
    if (_entering || _connecting || _board) return;
    auto moved = [title = Ref(this)](const AccountReply&) {
        if (!title) return;
        title->RefreshServerChip();
        title->ShowWelcome();
    };
    G::UI->Open<TransferEnterPopup>(moved, false);
    LiftPopup();
}

// An account that has just come to this device.
void TitleScreen::ShowWelcome() {
    const auto welcome = Backend::TakeWelcome();
    if (!welcome) return;
    const std::string name = welcome->first.empty() ? Loc::T("Kiếm Tu") : welcome->first;
    const std::string line = welcome->second < 1 ? Loc::F("Chào mừng trở lại, {0}", name)
                                                 : Loc::F("Chào mừng trở lại, {0} · màn {1}", name, welcome->second);
    auto enter = [this] {
        CloseBoard();
        Enter();
    };
    Board(Loc::T("Chào Mừng Trở Lại"),
          line + "\n\n" + Loc::T("Tài khoản của bạn đã về máy này. Vào game để chơi tiếp."), Loc::T("Vào Game"), enter,
          40);
}

}  // namespace Veltrane::UI
