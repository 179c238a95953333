/*
 * Shows the kit's buttons in the gallery: each style at two sizes, then disabled, then the round,
 * icon, wide and tile kinds. The handlers are empty, so a tap changes nothing outside the button.
 * ShapePage builds this page a second time with the skin switched off.
 */
#include "core/Loc.h"
#include "ui/Art.h"
#include "ui/Pin.h"
#include "ui/gallery/KitPages.h"

namespace Veltrane::UI {

struct StyleRow {
    Btn style;
    const char* caption;
};
static constexpr StyleRow styles[] = {
    {Btn::Primary, "Thu Hoạch"}, {Btn::Green, "Nhận +10"}, {Btn::Blue, "Khiêu Chiến Đồng Môn"},
    {Btn::Red, "Trục Xuất"},     {Btn::Gray, "Hủy"},       {Btn::Purple, "Lĩnh Hội"},
    {Btn::Paper, "Hồ sơ"},       {Btn::Dark, "Sưu tầm"},   {Btn::Gold, "Cầu Tiên Giới Hạn"}};

// All styles in one size, three a row; disabled ones below.
static void Grid(RectNode* page, const char* title, float w, float h, float fontSize, bool on = true) {
    // Room for three rows and the two gaps of 20 between them, enough for nine styles; a tenth
    // needs a taller section.
    RectNode* area = Section(page, title, 3 * h + 40);
    int i = 0;
    for (const StyleRow& row : styles) {
        // Columns are 342 apart, and narrower buttons are centred in a width of 326. At 240 × 76
        // the fifth button (i = 4) gets x = 342 + 43 = 385 and y = -96.
        const float x = float(i % 3) * 342 + (326 - w) / 2, y = -float(i / 3) * (h + 20);
        auto* button = UIKit::Button(
            area, Loc::T(row.caption), row.style, [] {}, w, h, fontSize);
        UIKit::Pin(button, 0, 1, x, y, w, h);
        if (!on) UIKit::SetEnabled(button, false);
        i++;
    }
}

static void Others(RectNode* page) {
    RectNode* area = Section(page, "RoundButton, IconButton, TileButton", 320);
    float x = 0;
    for (const char* sign : {"×", "◄", "►"}) {
        UIKit::Pin(UIKit::Button(
                       area, sign, Btn::Red, [] {}, 110, 110),
                   0, 1, x, 0, 115, 115);
        x += 130;
    }
    // Starts clear of the round buttons, which end at 375.
    x = 400;
    for (const char* id : {"ic_quest", "ic_mail", "none"}) {
        UIKit::Pin(UIKit::IconButton(area, Art::UIIcon(id), Loc::T("Hòm Thư"), [] {}), 0, 1, x, 0, 132, 166);
        x += 200;
    }
    auto wide = UIKit::Button(
        area, Loc::T("Sẵn sàng Độ Kiếp"), Btn::Primary, [] {}, 560, 130, 52);
    // The icon buttons above are 166 high, so -185 leaves a gap of 19.
    UIKit::Pin(wide, 0, 1, 0, -185, 560, 130);
    auto tile = UIKit::TileButton(
        area, Art::UIIcon("nav_shop"), Loc::T("Hòm Thư"), [] {}, 200, 130);
    UIKit::Pin(tile, 0, 1, 800, -185, 200, 130);
}

void ButtonPage(RectNode* page) {
    Grid(page, "Button 326 × 116", 326, 116, 40);
    Grid(page, "Button 240 × 76", 240, 76, 32);
    Grid(page, "SetEnabled (false)", 326, 100, 36, false);
    Others(page);
}

}  // namespace Veltrane::UI
