/*
 * Shows what data leaves the device, a switch for sending it, and up to two link buttons, for the
 * privacy page and for support mail. Both addresses come from text resources, and an empty one
 * drops its button. Size and Build ask the same questions about the addresses, so the window's
 * height fits the buttons made.
 */
#include "ui/screens/account/PrivacyPopup.h"

#include "core/G.h"
#include "core/Loc.h"
#include "core/Privacy.h"
#include "engine/app/Browser.h"
#include "engine/io/Http.h"
#include "engine/io/Resources.h"
#include "online/OnlineText.h"
#include "platform/FirebaseKit.h"
#include "save/PlayerSave.h"
#include "ui/Pin.h"
#include "ui/Switches.h"

namespace Veltrane::UI {

using PrivacyPopup = ProfilePopup::PrivacyPopup;

static std::string Address(const char* name) {
    return OnlineText::Trim(Resources::Text(name));
}

static std::string Page() {
    return Address("Net/privacy_url");
}

static std::string Support() {
    return Address("Net/support_mail");
}

bool PrivacyPopup::Mail() {
    return !Support().empty();
}

static constexpr float rowHeight = 116;

Vec2 PrivacyPopup::Size() const {
    // Each bool counts as 0 or 1, so the height is 584 without links, 700 with one and 816 with
    // both.
    return {920, 584 + rowHeight * float(!Page().empty() + Mail())};
}

std::string PrivacyPopup::Title() const {
    return Loc::T("Quyền riêng tư");
}

static std::string Explanation() {
    if (FirebaseKit::Connect)
        return Loc::T(
            "Game gửi dữ liệu phân tích và báo lỗi qua Firebase để sửa lỗi và cải thiện game. Dữ liệu không chứa tên "
            "thật hay nội dung bạn nhập. Tắt đi thì máy này ngừng gửi ngay.");
    return Loc::T(
        "Bản này không gửi dữ liệu phân tích hay báo lỗi nào ra khỏi máy. Nếu bản sau có gửi, dữ liệu cũng không chứa "
        "tên thật hay nội dung bạn nhập, và chỉ gửi khi mục dưới đây đang bật.");
}

void PrivacyPopup::Build(RectNode* window) {
    auto* about = UIKit::Text(window, Explanation(), 28, Theme::TextDim, {Along::Left, Up::Top}, Tx::Plain, "About");
    UIKit::Shrink(UIKit::Pin(about, 0.5f, 1, 0, -118, 820, 170), 22);

    auto* label = UIKit::Text(window, Loc::T("Gửi dữ liệu phân tích và báo lỗi"), 30, {}, Along::Left);
    UIKit::Shrink(UIKit::At(label, 0.5f, 1, -410, -340, 590, 84, 0, 0.5f), 22);
    UIKit::At(UIKit::OnOff(window, Privacy::Analytics(), Privacy::SetAnalytics), 0.5f, 1, 320, -340, 180, 84);

    float y = -460;
    // Lowers y after each button, so the mail link takes the place at -460 when there is no page.
    // The address is copied into the action, which runs after Build's strings are gone.
    auto link = [&](const std::string& text, const std::string& address) {
        auto open = [address] { Browser::Open(address); };
        UIKit::At(UIKit::Button(window, text, Btn::Dark, open, 600, 96, 30), 0.5f, 1, 0, y, 600, 96);
        y -= rowHeight;
    };
    if (const std::string page = Page(); !page.empty()) link(Loc::T("Chính sách quyền riêng tư"), page);
    if (Mail())
        link(Loc::T("Liên hệ hỗ trợ"),
             "mailto:" + Support() + "?subject=" + UrlEscaped("Veltrane · " + G::S().playerId));

    auto* close = UIKit::Button(
        window, Loc::T("Đóng"), Btn::Gray, [this] { Close(); }, 300, 104, 36);
    UIKit::Pin(close, 0.5f, 0, 0, 40, 300, 104);
}

}  // namespace Veltrane::UI
