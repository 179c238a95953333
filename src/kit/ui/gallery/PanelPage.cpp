/*
 * Shows the kit's panels, tints, framed pictures and rarity frames with sample text on them. Each
 * part opens its own Section and places its content by fixed offsets, so the heights given there
 * must grow with the content. The page keeps no state, which lets ShapePage build it again without
 * the skin.
 */
#include "core/Loc.h"
#include "ui/Art.h"
#include "ui/Pin.h"
#include "ui/UISkin.h"
#include "ui/gallery/KitPages.h"

namespace Veltrane::UI {

static void Panels(RectNode* page) {
    struct Row {
        Pnl style;
        const char* name;
    };
    static constexpr Row rows[] = {{Pnl::Dark, "Dark"},   {Pnl::Mid, "Mid"},   {Pnl::Light, "Light"},
                                   {Pnl::Paper, "Paper"}, {Pnl::Card, "Card"}, {Pnl::Glass, "Glass"}};
    // The grid ends at 262 + 246 = 508, the small panels below it begin at 524 and end at 654.
    RectNode* area = Section(page, "Pnl", 690);
    int i = 0;
    for (const Row& row : rows) {
        const float x = float(i % 3) * 342, y = -float(i / 3) * 262;
        auto* panel = UIKit::Pin(UIKit::Panel(area, row.style), 0, 1, x, y, 326, 246);
        // Paper is the bright one: it takes dark ink for both texts, without outline or shadow.
        const bool paper = row.style == Pnl::Paper;
        const Color ink = paper ? Theme::TextInk : Color();
        UIKit::At(UIKit::Text(panel, row.name, 36, ink, {}, paper ? Tx::Plain : Tx::Outline), 0.5f, 1, 0, -60, 280, 50);
        auto* text = UIKit::Text(panel, Loc::T("Pháp Bảo lên cấp được"), 26, paper ? ink : Theme::TextDim, {},
                                 paper ? Tx::Plain : Tx::Shadow);
        UIKit::At(text, 0.5f, 0.5f, 0, -24, 270, 90);
        i++;
    }
    // Here y counts downwards from the top of the area; it is negated when the panel is pinned.
    struct Size {
        Pnl style;
        float x, y, w, h;
    };
    // Small ones keep their borders apart.
    for (const Size& size : {Size{Pnl::Header, 0, 524, 668, 116},
                             {Pnl::Dark, 684, 524, 326, 60},
                             {Pnl::Card, 684, 594, 156, 60},
                             {Pnl::Glass, 854, 594, 156, 60}}) {
        auto* panel = UIKit::Pin(UIKit::Panel(area, size.style), 0, 1, size.x, -size.y, size.w, size.h);
        const bool header = size.style == Pnl::Header;
        if (header) {
            auto* title = UIKit::Text(panel, Loc::T("Sẵn sàng Độ Kiếp"), 50, Theme::Gold, {}, Tx::Title);
            UIKit::Shrink(UIKit::Stretch(title, 60, 4, 60, 12), 30);
        } else {
            UIKit::Stretch(UIKit::Text(panel, "60", 28));
        }
    }
}

static void Tints(RectNode* page) {
    RectNode* area = Section(page, "TintPanel", 150);
    float x = 0;
    for (const char* tint : {"red", "amber", "teal", "blue", "purple", ""}) {
        auto* panel = UIKit::Pin(UIKit::TintPanel(area, tint), 0, 1, x, 0, 158, 150);
        // The last tint is an empty name, which gets a dash so that its panel still has a label.
        UIKit::Stretch(UIKit::Text(panel, *tint ? tint : "—", 28));
        x += 171;
    }
}

static void Pictures(RectNode* page) {
    RectNode* area = Section(page, "FramedArt, Icon, Frame", 330);
    RectNode* window = UIKit::New("Window", area);
    UIKit::Pin(window, 0, 1, 0, 0, 640, 320);
    auto* art = UIKit::Stretch(UIKit::Image(UIKit::FramedArt(window), Art::Get("Gacha/banner_tuyetanh")));
    // The picture fills the window whatever its own proportions, at the price of cut edges.
    art->aspect = Aspect::Cover;
    float x = 660;
    for (const char* id : {"gold", "gem", "nothing"}) {
        UIKit::Pin(UIKit::Icon(area, Art::Currency(id), 100, id), 0, 1, x, -10, 100, 100);
        x += 115;
    }
    for (int rarity = 0; rarity < 6; rarity++) {
        // Three frames a row, right of the window and under the icons. Rarity 4 gives left = 775
        // and top = -228, and this lower row ends at 328 of the 330.
        const float left = 660 + float(rarity % 3) * 115, top = -120 - float(rarity / 3) * 108;
        UIKit::Pin(UIKit::OptionalArt(area, UISkin::Frame(rarity)), 0, 1, left, top, 100, 100);
    }
}

void PanelPage(RectNode* page) {
    Panels(page);
    Tints(page);
    Pictures(page);
}

}  // namespace Veltrane::UI
