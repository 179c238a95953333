#include "ui/ConfirmPopup.h"

#include "core/Loc.h"
#include "ui/Pin.h"

namespace Veltrane::UI {

ConfirmPopup::ConfirmPopup(std::string title, std::string msg, std::string ok, std::function<void()> onOk,
                           std::string cancel)
    : _title(std::move(title)),
      _msg(std::move(msg)),
      _ok(std::move(ok)),
      _cancel(cancel.empty() ? Loc::T("Hủy") : std::move(cancel)),
      _onOk(std::move(onOk)) {}

void ConfirmPopup::Build(RectNode* window) {
    auto* message = UIKit::Stretch(UIKit::Text(window, _msg, 36, {}, {}, Tx::Plain), 50, 130, 50, 190);
    UIKit::Shrink(message, 22);
    auto close = [this] { Close(); };
    auto* cancel =
        UIKit::Pin(UIKit::Button(window, _cancel, Btn::Gray, close, 320, 110, 40), 0.5f, 0, -180, 50, 320, 110);
    auto agree = [this] {
        Close();
        if (_onOk) _onOk();
    };
    auto* ok = UIKit::Button(window, _ok, Btn::Primary, agree, 320, 110, 40);
    UIKit::Pin(ok, 0.5f, 0, 180, 50, 320, 110);
    UIKit::SameSize({cancel->rect.GetBelow<Label>(), ok->rect.GetBelow<Label>()});
}

}  // namespace Veltrane::UI
