#include "engine/gallery/Pages.h"

namespace Veltrane::Engine::Gallery {

static Label* Line(RectNode* area, std::string_view text, float size, const Color& color, Style style) {
    Label* label = Write(area, text, size, color, style);
    label->along = Along::Left;
    label->wrap = false;
    label->rect.SetHeight(size * 1.4f);
    return label;
}

static void Styles(RectNode* page) {
    RectNode* area = AddCard(page, "Styles", 1250);
    area->Add<ListLayout>(ListSettings{.spacing = 4, .fillAcross = true});
    for (int i = 0; i < 10; i++) {
        auto style = Style(i);
        bool golden = style == Style::Title || style == Style::Chapter;
        for (float size : {30.f, 54.f}) {
            Label* line = Line(area, std::string(StyleName(style)) + " Vạn Kiếm Quy Tông 12.480", size, {}, style);
            if (golden) line->gradient = GoldGradient;
            if (size > 50) line->SetText(std::string(StyleName(style)) + " Vạn Kiếm 12.480");
        }
    }
}

static void Tags(RectNode* page) {
    RectNode* area = AddCard(page, "Tags", 290);
    Label* text = Write(area,
                        "<b>Tụ Linh Đan</b> <color=#F4C95D>(Thượng phẩm)</color> <sprite name=\"cur_gold\"> 1.250 "
                        "<s>1.800</s>\nTăng <color=#35C99B>+12%</color> tốc độ tu luyện trong 30 phút. <i>Đan thành, "
                        "hương tỏa ba ngày không tan.</i>\n<size=80%>Cần: Linh thảo × 12 · Ngọc tủy × 3 · <nobr>Nước "
                        "suối Thiên Trì</nobr>.</size>\n<cspace=0.2em>CÁCH CHỮ</cspace> <noparse><b>như đã viết</b>"
                        "</noparse> <lạ>",
                        36);
    text->along = Along::Left;
    text->up = Up::Top;
}

static RectNode* Framed(RectNode* area) {
    RectNode* frame = area->AddChild("Frame");
    frame->Add<RoundBox>(BoxLook{Tone::Night, Tone::Night, 12, 2, Tone::Line});
    return frame;
}

static void Fitting(RectNode* page) {
    RectNode* area = AddCard(page, "Fitting", 520);
    area->Add<GridLayout>(GridSettings{.cell = {300, 120}, .spacing = {25, 14}, .columns = 3});
    const char* text = "Đệ tử chân truyền của Lăng Tiêu Kiếm Tông";
    struct Way {
        const char* name;
        void (*set)(Label&);
    };
    const Way ways[] = {
        {"wraps", [](Label&) {}},
        {"shrinks", [](Label& l) { l.autoSize = true, l.least = 12, l.most = 44; }},
        {"shrinks in one line", [](Label& l) { l.autoSize = true, l.least = 10, l.most = 44, l.wrap = false; }},
        {"ellipsis", [](Label& l) { l.wrap = false, l.ellipsis = true; }},
        {"ellipsis, wrapped", [](Label& l) { l.ellipsis = true, l.size = 40; }},
        {"typed so far", [](Label& l) { l.shown = 17; }}};
    for (const Way& way : ways) {
        Label* label = Write(Framed(area), text, 32);
        label->rect.Stretch(12, 8, 12, 8);
        way.set(*label);
    }
    for (Along along : {Along::Left, Along::Centre, Along::Right}) {
        for (Up up : {Up::Top, Up::Bottom}) {
            if (along == Along::Centre && up == Up::Top) continue;
            Label* label = Write(Framed(area), "Góc\nnày", 30);
            label->rect.Stretch(12, 8, 12, 8);
            label->along = along;
            label->up = up;
            label->lineSpacing = -10;
        }
    }
}

static void Sizes(RectNode* page) {
    RectNode* area = AddCard(page, "Sizes and accents", 540);
    area->Add<ListLayout>(ListSettings{.fillAcross = true});
    for (float size : {16.f, 20.f, 24.f, 30.f, 40.f})
        Line(area, "Ẫ Ẵ Ễ Ỗ Ỡ Ữ ẳ ễ ộ ợ ự Đột phá cảnh giới 12.480", size, {}, Style::Outline);
    Line(area, "Ẫ Ẵ Ễ Ỗ Ỡ Ữ ẳ ễ ộ ợ ự", 80, {}, Style::Outline);
    Label* last = Line(area, "Ẫ Ẵ Ễ ẳ ễ ộ", 150, {}, Style::Title);
    last->gradient = GoldGradient;
}

void TextPage(RectNode* page) {
    Styles(page);
    Tags(page);
    Fitting(page);
    Sizes(page);
}

void LanguagePage(RectNode* page) {
    struct Sample {
        const char *name, *line, *text;
    };
    const Sample samples[] = {
        {"Tiếng Việt", "Kiếm khí tung hoành",
         "Vạn dặm mây bay, một kiếm phá trời. Đạo hữu Nguyễn Vẫn Ưỡn đã đột phá cảnh giới Kim Đan!"},
        {"English", "The sword rises",
         "Ten thousand miles of cloud part before a single blade. Your sect awaits its master."},
        {"简体中文", "剑气纵横三万里", "一剑光寒十九洲。道友已突破境界，灵气充盈，可前往瑶池领取奖励。"},
        {"繁體中文", "劍氣縱橫三萬里", "一劍光寒十九洲。道友已突破境界，靈氣充盈，可前往瑤池領取獎勵。"},
        {"ไทย", "กระบี่เหินฟ้า", "ผู้ฝึกตนทะลวงขอบเขตบ่มเพาะขั้นสูงสุด น้ำพุศักดิ์สิทธิ์กำลังรอท่านอยู่ที่สระเหยาฉือ"},
        {"Bahasa Melayu", "Pedang terbang menembus awan",
         "Naik ke alam baharu dan terima ganjaran mazhab anda di Kolam Permata."},
        {"한국어", "검기가 삼만 리를 가로지르다",
         "도우가 새로운 경지를 돌파했습니다. 요지에서 보상을 받을 수 있습니다."},
        {"日本語", "剣気が三万里を駆ける",
         "境界を突破しました。「瑶池」で報酬を受け取れます。仙門があなたを待っています。"}};
    for (const Sample& sample : samples) {
        RectNode* area = AddCard(page, sample.name, 190);
        Label* title = Write(area, sample.line, 52, {}, Style::Title);
        title->rect.At({0, 1}, {0, 0}, {960, 70}, {0, 1});
        title->along = Along::Left;
        title->gradient = GoldGradient;
        Label* text = Write(area, sample.text, 32);
        text->rect.Stretch(0, 78, 0, 0);
        text->along = Along::Left;
        text->up = Up::Top;
    }
    Label* signs = Write(AddCard(page, "Signs", 130), "◄ ► ▶ × √ ◊ · — − → » ≈ ▲ ▼ ◆ ↔ • ≥ ✓ ★ “ ” … ›", 44);
    signs->lineSpacing = 10;
}

}  // namespace Veltrane::Engine::Gallery
