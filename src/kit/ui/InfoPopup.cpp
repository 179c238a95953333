#include "ui/InfoPopup.h"

#include "core/Loc.h"
#include "ui/UIFx.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

InfoPopup::InfoPopup(std::string title, std::string msg, std::string ok)
    : _title(std::move(title)), _msg(std::move(msg)), _ok(ok.empty() ? Loc::T("Đã hiểu") : std::move(ok)) {}

void InfoPopup::Build(RectNode* window) {
    auto* message =
        UIKit::Stretch(UIKit::Text(window, _msg, 32, {}, {Along::Left, Up::Top}, Tx::Plain), 60, 140, 60, 180);
    message->autoSize = true;
    message->least = 22;
    message->most = 32;
    UIFx::Messenger(message);
    UIKit::At(UIKit::Button(
                  window, _ok, Btn::Primary, [this] { Close(); }, 340, 110, 40),
              0.5f, 0, 0, 50, 340, 110, 0.5f, 0);
}

}  // namespace Veltrane::UI
