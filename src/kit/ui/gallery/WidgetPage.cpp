/*
 * Shows the small widgets of the kit with sample values: cells, marks, currencies, tabs, result
 * banners and bars. WidgetPage and BarPage are two separate gallery pages, each a column of
 * sections. The samples lean towards edge cases, such as a missing picture, an empty amount or a
 * bar that falls, so that a change to a widget shows here.
 */
#include "core/Loc.h"
#include "ui/Art.h"
#include "ui/Pin.h"
#include "ui/SocialKit.h"
#include "ui/gallery/KitPages.h"

namespace Veltrane::UI {

static void Cells(RectNode* page) {
    RectNode* area = Section(page, "ItemCell", 340);
    static constexpr const char* currencies[] = {"gold", "gem", "scroll", "herb", "egg", "spin"};
    // The level texts run from Lv.3 to Lv.88 in steps of 17, and only the last cell sets the flag.
    for (int r = 0; r < 6; r++) {
        const float x = float(r) * 172;
        UIKit::Pin(
            UIKit::ItemCell(area, Art::Currency(currencies[r]), r, 156, "Lv." + std::to_string(r * 17 + 3), r == 5, r),
            0, 1, x, 0, 156, 156);
        // The small row takes the currencies in reverse. The fourth cell has no sprite and the
        // first no amount, to show a cell without them.
        UIKit::Pin(
            UIKit::ItemCell(area, r == 3 ? Sprite() : Art::Currency(currencies[5 - r]), r, 110, r ? "12.5K" : ""), 0, 1,
            x, -180, 110, 110);
    }
    UIKit::Pin(UIKit::Stars(area, 3, 5, 40), 0, 1, 0, -304, 216, 40);
    UIKit::Pin(UIKit::Stars(area, 3, 5, 40, 4, true), 0, 1, 260, -304, 216, 40);
}

static void Marks(RectNode* page) {
    RectNode* area = Section(page, "RedDot, UpBadge, NewTag, Pill", 130);
    float x = 0;
    // The plus turns each lambda into a plain function pointer. Without it the three would have
    // different types and could not share one list.
    for (auto* mark :
         {+[](RectNode* on) { return UIKit::RedDot(on); }, +[](RectNode* on) { return UIKit::UpBadge(on); },
          +[](RectNode* on) { return UIKit::NewTag(on); }}) {
        auto* tile = UIKit::TileButton(
            area, Art::UIIcon("nav_shop"), Loc::T("Thương Hội"), [] {}, 180, 130);
        // The mark is switched on here, as this page has no game state that would do it.
        mark(&UIKit::Pin(tile, 0, 1, x, 0, 180, 130)->rect)->SetActive(true);
        x += 200;
    }
    // x runs on from the tiles, so the pills stand at 600, 736 and 872.
    for (const Btn style : {Btn::Green, Btn::Purple, Btn::Gold}) {
        auto* pill = UIKit::Pin(UIKit::Pill(area, style, 120, 46), 0, 1, x, -40, 120, 46);
        UIKit::Stretch(UIKit::Text(pill, "−20%", 26));
        x += 136;
    }
}

static void Currencies(RectNode* page) {
    RectNode* area = Section(page, "PowerPlaque, CurrencyChip, Chip", 190);
    const auto [plaque, power] = UIKit::PowerPlaque(area, 420);
    UIKit::Pin(plaque, 0, 1, 0, 0, plaque->Width(), plaque->Height());
    power->SetText("128.4K");
    RectNode* row = UIKit::Pin(UIKit::New("Row", area), 1, 1, 0, 0, 560, 60);
    // The chips are made first and then placed together, since the place of each depends on the
    // width of the others.
    UIKit::CenterChips(0, 30, {UIKit::CurrencyChip(row, "gold", "1,250,000"), UIKit::CurrencyChip(row, "gem", "350")});
    float x = 450;
    for (const char* id : {"gold", "energy"}) {
        Label* value = SocialKit::Chip(area, id);
        // Chip returns the label inside, so the chip itself is the label's parent, and that is
        // what gets pinned.
        UIKit::Pin(value->rect.ParentRect(), 0, 1, x, -84, 250, 54);
        value->SetText("12.5K");
        x += 280;
    }
}

static void TabRows(RectNode* page) {
    RectNode* area = Section(page, "Tabs, TabBar, Input", 330);
    const std::vector<std::string> labels{Loc::T("Trang Bị"), Loc::T("Pháp Bảo"), Loc::T("Tu Luyện")};
    RectNode* row = UIKit::Pin(UIKit::New("Row", area), 0.5f, 1, 0, 0, 1000, 90);
    // The callback needs the buttons that Tabs is only about to return. It holds the shared
    // pointer, and the assignment fills the object behind it before a tap can come.
    auto tabs = std::make_shared<UIKit::TabButtons>();
    *tabs = UIKit::Tabs(
        row, labels, [tabs](int i) { UIKit::SetTab(*tabs, i); }, 320);
    UIKit::SetTab(*tabs, 0);
    auto* bar = SocialKit::TabBar::Make(area, labels, nullptr);
    UIKit::Pin(bar->Root, 0.5f, 1, 0, -110, 1000, 90);
    // The selection and the dot go to different tabs, so that both can be seen.
    bar->Select(1);
    bar->SetDot(2, true);
    UIKit::Pin(SocialKit::Input(area, Loc::T("Nhập ID hoặc tên đạo hữu..."), 620, 92), 0, 1, 0, -225, 620, 92);
}

static void Results(RectNode* page) {
    RectNode* area = Section(page, "ResultBanner", 700);
    float y = -170;
    for (const bool won : {true, false}) {
        // Only a thin anchor for the banner, which is higher than its 10; hence the step of 320 to
        // the next.
        RectNode* below = UIKit::Pin(UIKit::New("Below", area), 0.5f, 1, 0, y, 900, 10);
        UIKit::ResultBanner(below, Loc::T(won ? "CHIẾN THẮNG" : "THẤT BẠI"), won);
        y -= 320;
    }
}

void WidgetPage(RectNode* page) {
    Cells(page);
    Marks(page);
    Currencies(page);
    TabRows(page);
    Results(page);
}

void BarPage(RectNode* page) {
    RectNode* area = Section(page, "MakeBar", 520);
    float y = 0;
    for (const float h : {54.f, 40.f, 28.f, 16.f}) {
        float x = 0;
        for (const Color& color : {Theme::HpRed, Theme::ExpGreen, Theme::ShieldBlue}) {
            // The lowest bar, 16 high, is the one that fails h > 20. The last size follows the
            // height: 54 * 0.62 is about 33.
            auto* bar = UIKit::MakeBar(area, color, 320, h, h > 20, h * 0.62f);
            UIKit::Pin(bar->Root, 0, 1, x, y, 320, h);
            // Set high first and then lower, so the bar has a drop to show: in the first column
            // from 0.95 to 0.3.
            bar->Set(0.95f);
            bar->Set(0.3f + x / 900, "1,250/2,000");
            x += 342;
        }
        y -= h + 34;
    }
    auto* exp = UIKit::MakeBar(area, Theme::Gold, 1000, 44);
    UIKit::Pin(exp->Root, 0, 1, 0, y, 1000, 44);
    exp->SetTicks(5);
    // Gives the animation its start, so the bar runs from 0.1 to 0.7.
    exp->Set(0.1f);
    exp->SetAnimated(0.7f, "70%", 3);

    RectNode* boss = Section(page, "SetLayers", 430);
    // A new section with its own area, so y starts from the top again.
    y = 0;
    // From full down to a tenth, with the same five layers each time; the four bars, 104 apart,
    // end at 368 of the 430.
    for (const float left : {1.f, 0.71f, 0.41f, 0.1f}) {
        auto* bar = UIKit::MakeBar(boss, Theme::HpRed, 860, 56, true, 34);
        UIKit::Pin(bar->Root, 0, 1, 0, y, 860, 56);
        bar->SetTicks(4);
        bar->SetLayers(left, 5, "48.2M");
        y -= 104;
    }
}

}  // namespace Veltrane::UI
