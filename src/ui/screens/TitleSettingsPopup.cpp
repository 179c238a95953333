/*
 * Builds the popup's single row: a language label and, beside it, a button that names the current
 * choice and leads to LanguagePopup.
 */
#include "ui/screens/TitleSettingsPopup.h"

#include "core/G.h"
#include "core/Loc.h"
#include "ui/UIKit.h"
#include "ui/UIManager.h"
#include "ui/screens/LanguagePopup.h"
#include "ui/screens/TitleScreen.h"

namespace Veltrane::UI {

std::string TitleSettingsPopup::Title() const {
    return Loc::T("Cài Đặt");
}

void TitleSettingsPopup::Build(RectNode* window) {
    constexpr float depth = -195;
    Label* label = UIKit::Text(window, Loc::T("Ngôn ngữ"), 34, {}, Along::Left);
    UIKit::OneLine(UIKit::At(label, 0, 1, 70, depth, 330, 70, 0, 0.5f), 22);

    // An empty choice means that the language follows the device, so the button then names
    // Loc::Lang() inside the "Theo máy" text.
    std::string chosen = Loc::Chosen();
    std::string name =
        chosen.empty() ? Loc::F("Theo máy · {0}", LanguagePopup::NameOf(Loc::Lang())) : LanguagePopup::NameOf(chosen);
    auto choose = [this] {
        Close();
        G::UI->Open<LanguagePopup>()->OverTitle = true;
        TitleScreen::LiftPopup();
    };
    UIKit::At(UIKit::Button(window, name, Btn::Blue, choose, 420, 90, 30), 1, 1, -70, depth, 420, 90, 1, 0.5f);
}

}  // namespace Veltrane::UI
