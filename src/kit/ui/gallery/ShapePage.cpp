/*
 * Shows the sprites that the kit draws by itself, then builds the panel and button pages again
 * with the skin off. The second part works through the shared flag UISkin::Enabled, so it depends
 * on those pages reading it while they are built.
 */
#include "ui/Pin.h"
#include "ui/ProcSprites.h"
#include "ui/UISkin.h"
#include "ui/gallery/KitPages.h"

namespace Veltrane::UI {

static void Shapes(RectNode* page) {
    using namespace ProcSprites;
    const std::pair<const char*, Sprite> shapes[] = {
        {"White", White()},
        {"Gradient", Gradient(Theme::Gold, Theme::RedDark)},
        {"Rounded", Rounded(30, Theme::Panel, Theme::Outline, 4, Theme::PanelDark, 8, Theme::PanelLight)},
        {"Circle", Circle(96, Theme::Jade, Theme::Outline, 4)},
        {"Glow", Glow()},
        {"SoftPill", SoftPill()},
        {"Shadow", ProcSprites::Shadow()},
        {"BandH", BandH()},
        {"Crescent", Crescent()},
        {"Star", ProcSprites::Star(true)},
        {"Star off", ProcSprites::Star(false)},
        {"Heart", Heart()},
        {"UpBadge", UpBadge()},
        {"Burst", Burst()},
        {"Streak", Streak()},
        {"PillarCore", PillarCore()},
        {"PillarGlow", PillarGlow()},
        {"PillarStreak", PillarStreak()},
        {"Sparkle", Sparkle()},
        {"FlameAura 0", FlameAura(0)},
        {"FlameAura 1", FlameAura(1)},
        {"FlameAura 2", FlameAura(2)}};
    // 22 shapes at five a row make five rows, 270 apart; the last ends at 1340. Three more fit
    // before the section must grow.
    RectNode* area = Section(page, "ProcSprites", 1400);
    int i = 0;
    for (const auto& [name, sprite] : shapes) {
        const float x = float(i % 5) * 205, y = -float(i / 5) * 270;
        auto* cell = UIKit::Pin(UIKit::Panel(area, Pnl::Glass), 0, 1, x, y, 195, 260);
        UIKit::Pin(UIKit::Image(cell, sprite), 0.5f, 1, 0, -18, 160, 180);
        UIKit::Pin(UIKit::Text(cell, name, 24, Theme::TextDim), 0.5f, 0, 0, 14, 185, 40);
        i++;
    }
}

// The kit as it looks with no art at all.
static void Bare(RectNode* page) {
    // The flag holds for the whole kit, not for this page alone. It has to be on again before
    // anything else is built, or that would come out bare too.
    UISkin::Enabled = false;
    PanelPage(page);
    ButtonPage(page);
    UISkin::Enabled = true;
}

void ShapePage(RectNode* page) {
    Shapes(page);
    Bare(page);
}

}  // namespace Veltrane::UI
