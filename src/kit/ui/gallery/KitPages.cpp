/*
 * Registers the kit's pages with the gallery and gives them Section, the titled block from which
 * they are put together.
 */
#include "ui/gallery/KitPages.h"

#include "engine/gallery/Gallery.h"
#include "ui/Pin.h"

namespace Veltrane::UI {

// The node is 60 higher than asked, as the title takes the top; callers place their content in the
// returned area, not in the section.
RectNode* Section(RectNode* page, std::string_view title, float height) {
    RectNode* section = UIKit::New(std::string(title), page);
    section->SetHeight(height + 60);
    UIKit::Pin(UIKit::Text(section, title, 30, Theme::Gold, Along::Left, Tx::Shadow), 0, 1, 10, 0, 1000, 44);
    return UIKit::Stretch(UIKit::New("Area", section), 0, 56);
}

void AddKitPages() {
    Gallery::Add("Panels", PanelPage);
    Gallery::Add("Letters", LetterPage);
    Gallery::Add("Buttons", ButtonPage);
    Gallery::Add("Shapes", ShapePage);
    Gallery::Add("Cells", WidgetPage);
    Gallery::Add("Bars", BarPage);
    Gallery::Add("People", PeoplePage);
}

}  // namespace Veltrane::UI
