/*
 * Shows the kit's lettering: the Tx styles, the title and number materials, a paragraph on paper
 * and the names of the languages. Most samples pass through Loc::T and so follow the chosen
 * language. One button changes the game's real text size setting, so its effect reaches beyond
 * this page.
 */
#include "core/G.h"
#include "core/Loc.h"
#include "save/PlayerSave.h"
#include "ui/LangFonts.h"
#include "ui/Pin.h"
#include "ui/UITextScale.h"
#include "ui/gallery/KitPages.h"

namespace Veltrane::UI {

static void Styles(RectNode* page) {
    struct Row {
        Tx style;
        const char *name, *text;
        Color color;
    };
    static const Row rows[] = {{Tx::Outline, "Outline", "Nhận 1 Luận Kiếm Lệnh", {}},
                               {Tx::Thick, "Thick", "Thu hoạch Bế Quan", {}},
                               {Tx::Shadow, "Shadow", "Pháp Bảo lên cấp được", Theme::TextDim},
                               {Tx::Plain, "Plain", "Chưa có mã chuyển máy.", Theme::TextDim},
                               {Tx::Title, "Title", "Kiếm Quyết Chủ Tu", Theme::Gold},
                               {Tx::Title, "Title", "Thần Thú đã bị hạ", {}}};
    // Six rows of 84 with 28 above and below make 560; a new row needs a higher section.
    RectNode* area = Section(page, "Tx", 560);
    auto* panel = UIKit::Stretch(UIKit::Panel(area, Pnl::Dark));
    float y = -28;
    for (const Row& row : rows) {
        UIKit::Pin(UIKit::Text(panel, row.name, 26, Theme::TextDim, Along::Left, Tx::Shadow), 0, 1, 50, y, 180, 80);
        // Titles are shown larger than the rest, in the same row height.
        const float size = row.style == Tx::Title ? 60 : 44;
        UIKit::Pin(UIKit::Text(panel, Loc::T(row.text), size, row.color, Along::Left, row.style), 0, 1, 230, y, 740,
                   84);
        y -= 84;
    }
}

static void Special(RectNode* page) {
    RectNode* area = Section(page, "MatChapter, MatBar, MatButton, MatNumber", 300);
    // Sets font and material on the finished label, replacing what UIKit::Text chose. Labels are
    // 500 wide, in columns at 0 and 510, with rows 100 apart, so three rows fill the 300 of the
    // section.
    auto add = [&](std::string_view text, float size, const Font* font, const TextStyle* style, float x, float y,
                   const Color& color = {}) {
        auto* label = UIKit::Pin(UIKit::Text(area, text, size, color), 0, 1, x, y, 500, 100);
        label->font = font;
        label->style = style;
    };
    add(Loc::T("Kiếm Khách"), 72, Theme::Title(), Theme::MatChapter(), 0, 0, Theme::Gold);
    add(Loc::T("Hạ Phẩm"), 52, Theme::Title(), Theme::MatBar(), 510, 0);
    add(Loc::T("Thu Hoạch"), 44, Theme::Main(), Theme::MatButton(Theme::Hex("#6B2400")), 0, -100);
    add("128.4K", 64, Theme::Main(), Theme::MatNumber(Theme::Hex("#2A0800"), 0.3f, Theme::Hex("#140300"), 0.6f), 510,
        -100, Theme::Orange);
    add("+3 250", 56, Theme::Main(), Theme::MatNumber(Theme::Hex("#083816"), 0.24f, Theme::Hex("#4CFF84"), 0.45f), 0,
        -200, Theme::Green);
    // Signs that the interface uses besides letters and digits; one that the font lacks would show
    // up here.
    add("▶ ◄ ► × √ ◊ · — “…” ✓", 40, Theme::Main(), Theme::MatOutline(), 510, -200);
}

static void Reading(RectNode* page) {
    RectNode* area = Section(page, "A page to read", 420);
    auto* paper = UIKit::Stretch(UIKit::Panel(area, Pnl::Paper));
    auto* title = UIKit::Text(paper, Loc::T("Luận Kiếm Đài"), 46, Theme::TextInk, {}, Tx::Plain);
    UIKit::Pin(title, 0.5f, 1, 0, -30, 900, 70);
    auto* text = UIKit::Text(paper,
                             Loc::T("400 màn chính chia 20 chương, mỗi chương 20 màn xen kẽ các chế độ. Màn 10 Boss lộ "
                                    "diện rồi bỏ chạy, màn 20 là trận quyết đấu Boss; 10 chương sau là Ác Mộng."),
                             32, Theme::TextInk, {Along::Left, Up::Top}, Tx::Plain);
    // The top margin of 112 keeps the paragraph under the title, which ends at 100.
    UIKit::Stretch(text, 60, 112, 60, 40);
}

static void Languages(RectNode* page) {
    RectNode* area = Section(page, "Languages", 240);
    LangFonts::EnsureAll();
    // Three names a row, 80 apart. The button below takes the ninth place (x = 684, y = -160), so
    // there is room for eight languages; a ninth would lie under it.
    for (size_t i = 0; i < Loc::Names.size(); i++) {
        const float x = float(i % 3) * 342, y = -float(i / 3) * 80;
        auto* cell = UIKit::Pin(UIKit::Panel(area, Pnl::Glass), 0, 1, x, y, 326, 70);
        UIKit::Stretch(UIKit::Text(cell, Loc::Names[i], 34));
    }
    auto toggle = [] {
        // A reference, so that the flip lands in the settings themselves. ApplyAll has to come
        // after it to bring the new value to the texts that are already on screen.
        bool& large = G::S().settings.largeText;
        large = !large;
        UITextScale::ApplyAll();
    };
    UIKit::Pin(UIKit::Button(area, "A+", Btn::Green, toggle, 326, 70, 34), 0, 1, 684, -160, 326, 70);
}

void LetterPage(RectNode* page) {
    Styles(page);
    Special(page);
    Reading(page);
    Languages(page);
}

}  // namespace Veltrane::UI
