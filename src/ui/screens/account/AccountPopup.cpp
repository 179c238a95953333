/*
 * Lays out the account window from top to bottom: the player's id, a Google Play Games card, a
 * transfer code card and the account buttons. Build places the id and the buttons itself and hands
 * the cards to PlayGames and Transfer, which share Head and Write for their texts. Deleting and
 * closing have actions here, while the other buttons are made without one and disabled.
 */
#include "ui/screens/account/AccountPopup.h"

#include "core/G.h"
#include "core/Loc.h"
#include "save/PlayerSave.h"
#include "ui/Pin.h"
#include "ui/screens/account/ProfilePopup.h"

namespace Veltrane::UI {

std::string AccountPopup::Title() const {
    return Loc::T("Tài Khoản");
}

static void Write(RectNode* card, std::string_view text, float size, const Color& color, float y, float w, float h) {
    auto* line = UIKit::Text(card, text, size, color, {Along::Left, Up::Top}, Tx::Plain);
    UIKit::Shrink(UIKit::Pin(line, 0, 1, 44, y, w, h), 20);
}

static void Head(RectNode* card, std::string_view text, float w) {
    auto* head = UIKit::Text(card, text, 34, Theme::Gold, Along::Left, Tx::Thick, "Head");
    UIKit::OneLine(UIKit::Pin(head, 0, 1, 44, -26, w, 50), 24);
}

void AccountPopup::Build(RectNode* window) {
    auto* id =
        UIKit::Text(window, Loc::F("ID người chơi: {0}", G::S().playerId), 26, Theme::TextDim, {}, Tx::Outline, "Id");
    UIKit::Pin(id, 0.5f, 1, 0, -118, 880, 40);
    // Heights are chained by hand: the first card starts at -176 and is 250 high, so it ends at
    // -426. The second starts 20 lower and, 640 high, ends at -1086, just above the button at
    // -1112. A change to one height means moving what follows.
    PlayGames(window);
    Transfer(window);

    auto* others = UIKit::Button(window, Loc::T("Đăng Xuất Máy Khác"), Btn::Dark, nullptr, 560, 96, 30);
    UIKit::SetEnabled(UIKit::Pin(others, 0.5f, 1, 0, -1112, 560, 96), false);
    auto* remove =
        UIKit::Button(window, Loc::T("Xóa tài khoản"), Btn::Red, ProfilePopup::AskDeleteAccount, 420, 96, 30);
    // Centres at -220 and 220 with widths of 420 leave a gap of 20 between the two bottom buttons.
    UIKit::Pin(remove, 0.5f, 0, -220, 46, 420, 96);
    auto* close = UIKit::Button(
        window, Loc::T("Đóng"), Btn::Gray, [this] { Close(); }, 420, 96, 30);
    UIKit::Pin(close, 0.5f, 0, 220, 46, 420, 96);
}

void AccountPopup::PlayGames(RectNode* window) {
    RectNode* card = &UIKit::Pin(UIKit::Panel(window, Pnl::Dark, "Pgs"), 0.5f, 1, 0, -176, 900, 250)->rect;
    Head(card, "Google Play Games", 560);
    Write(card, Loc::T("Cần kết nối máy chủ."), 28, {}, -86, 560, 150);
}

void AccountPopup::Transfer(RectNode* window) {
    RectNode* card = &UIKit::Pin(UIKit::Panel(window, Pnl::Dark, "Transfer"), 0.5f, 1, 0, -446, 900, 640)->rect;
    Head(card, Loc::T("Mã Chuyển Máy"), 812);
    Write(
        card,
        Loc::T("Đổi máy hoặc cài lại game: tạo mã ở đây, rồi ở màn hình đầu của máy mới chọn \"Nhập mã chuyển máy\" và "
               "nhập mã cùng mật khẩu."),
        27, Theme::TextDim, -86, 812, 130);
    Write(card, Loc::T("Cần kết nối máy chủ để dùng mã chuyển máy."), 28, {}, -222, 812, 110);
    auto* make = UIKit::Button(card, Loc::T("Tạo Mã Chuyển Máy"), Btn::Primary, nullptr, 560, 108, 36);
    UIKit::SetEnabled(UIKit::Pin(make, 0.5f, 0, 0, 158, 560, 108), false);
    auto* enter = UIKit::Button(card, Loc::T("Nhập Mã Chuyển Máy"), Btn::Blue, nullptr, 560, 96, 32);
    UIKit::SetEnabled(UIKit::Pin(enter, 0.5f, 0, 0, 40, 560, 96), false);
}

}  // namespace Veltrane::UI
