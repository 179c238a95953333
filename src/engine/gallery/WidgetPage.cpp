#include "engine/gallery/Pages.h"

namespace Veltrane::Engine::Gallery {

static Label* Caption(RectNode* parent, const std::string& text, Vec2 at) {
    Label* caption = Write(parent, text, 26, Tone::Dim, Style::Shadow);
    caption->rect.At({0, 1}, at, {460, 40}, {0, 1});
    caption->along = Along::Left;
    caption->wrap = false;
    return caption;
}

static void Buttons(RectNode* page) {
    RectNode* area = AddCard(page, "Buttons", 560);
    struct Row {
        const char* skin;
        uint32_t color;
        const char* caption;
    };
    const Row rows[] = {
        {"btn_primary", 0xFF9F1C, "Đột phá"},  {"btn_jade", 0x23B37F, "Nhận thưởng"},
        {"btn_blue", 0x3C7DF0, "Khiêu chiến"}, {"btn_red", 0xE23E57, "Rời tông môn"},
        {"btn_purple", 0x8255F2, "Song tu"},   {"btn_gray", 0x7C849F, "Chưa mở"},
        {"btn_gold", 0xE7B53A, "Luyện đan"},   {"btn_dark", 0x2D3458, "Bảng xếp hạng tông môn toàn cõi"}};
    area->AddChild("Grid")
        ->Stretch(0, 0, 0, 120)
        ->Add<GridLayout>(GridSettings{.cell = {440, 96}, .spacing = {40, 20}, .columns = 2});
    auto* counted = Write(area, "Taps: 0", 34, Tone::Gold);
    counted->rect.At({0.5f, 0}, {0, 10}, {900, 60}, {0.5f, 0});
    auto taps = std::make_shared<int>(0);
    for (const Row& row : rows) {
        Button* button = PushButton(
            area->Find("Grid"), row.skin, Color::Rgb(row.color), row.caption,
            [=] { counted->SetText("Taps: " + std::to_string(++*taps) + ", last on " + row.caption); }, 96);
        button->interactable = row.skin != std::string_view("btn_gray");
    }
}

static void Sliders(RectNode* page) {
    RectNode* area = AddCard(page, "Slider, bars, countdown", 300);
    Label* value = Caption(area, "", {560, -14});
    RectNode* track = area->AddChild("Track")->At({0, 1}, {0, -10}, {520, 44}, {0, 1});
    Panel(track, Art("UIKit/bar_track"), Tone::Night)->takesTaps = true;
    RectNode* room = track->AddChild("Room")->Stretch(6, 6, 6, 6);
    RectNode* fill = room->AddChild("Fill")->Stretch();
    Panel(fill, Art("UIKit/bar_fill"), Tone::Jade)->color = Tone::Jade;
    RectNode* knob = room->AddChild("Knob")->At({0, 0.5f}, {}, {64, 64});
    knob->Add<RoundBox>(BoxLook{Color::Rgb(0xFFF7D6), Tone::Gold, 32, 4, Tone::Outline});

    // Bars of one value in several sizes: borders that do not fit shrink together.
    std::vector<Ref<RectNode>> bars;
    float y = -90;
    for (float height : {48.f, 32.f, 20.f}) {
        RectNode* bar = area->AddChild("Bar")->At({0, 1}, {0, y}, {720, height}, {0, 1});
        Sprite frame = Art("UIKit/bar_frame"), body = Art("UIKit/bar_fill");
        Panel(bar->AddChild("Back")->Stretch(), Art("UIKit/bar_track"), Tone::Night, 40 / height);
        bars.push_back(bar->AddChild("Fill")->Stretch());
        Panel(bars.back().Get(), body, Tone::Red, 40 / height)->color = Tone::Red;
        if (frame)
            Panel(bar->AddChild("Frame")->At({0.5f, 0.5f}, {}, {720, height * 1.5f}), frame, {},
                  frame.size.y / height / 1.5f);
        y -= height * 1.5f + 14;
    }
    auto* ring = area->AddChild("Ring")->At({1, 1}, {-10, -70}, {160, 160}, {1, 1});
    ring->Add<Ring>(16)->color = Tone::Line;
    auto* left = ring->AddChild("Left")->Stretch()->Add<Ring>(16);
    left->color = Tone::Gold;
    auto* seconds = Write(ring, "", 44);

    auto* slider = track->Add<Slider>();
    slider->handle = knob;
    slider->fill = fill;
    slider->onChange = [=](float at) {
        value->SetText("Âm lượng " + std::to_string(int(std::lround(at * 100))) + " %");
        for (const auto& bar : bars) {
            Placement place = bar->Place();
            place.anchorMax.x = std::max(at, 0.001f);
            bar->Place(place);
        }
        left->sweep = 360 * at;
        seconds->SetText(std::to_string(int(std::lround(at * 30))));
    };
    slider->Set(0.62f);
    slider->onChange(0.62f);
}

static TextField* Field(RectNode* area, const char* hint, float top, float height) {
    RectNode* frame = area->AddChild(hint)->At({0.5f, 1}, {0, top}, {940, height}, {0.5f, 1});
    Sprite skin = Art("UIKit/input_field");
    Panel(frame, skin, Color::Rgb(0x0D1126), skin ? skin.size.y / std::min(height, 96.f) : 1)->takesTaps = true;
    auto* field = frame->Add<TextField>();
    RectNode* text = frame->AddChild("Text Area")->Stretch(30, 6, 30, 6);
    text->Add<Mask>();
    field->area = text;
    field->placeholder = Write(text, hint, 36, Color{0.68f, 0.71f, 0.83f, 0.6f}, Style::Plain);
    field->placeholder->italic = true;
    field->label = Write(text, "", 36, {}, Style::Plain);
    for (Label* label : {field->placeholder.Get(), field->label.Get()}) {
        label->along = Along::Left;
        label->wrap = false;
    }
    field->caretColor = Tone::Gold;
    return field;
}

static void Fields(RectNode* page) {
    RectNode* area = AddCard(page, "Text fields", 440);
    Field(area, "Tên đạo hữu (16)", 0, 84)->limit = 16;
    TextField* code = Field(area, "Mã quà: chữ và số", -100, 84);
    code->filter = [](char32_t typed) -> char32_t {
        if (typed >= 'a' && typed <= 'z') return typed - 32;
        return (typed >= 'A' && typed <= 'Z') || (typed >= '0' && typed <= '9') ? typed : 0;
    };
    code->SetText("SONHAI2026");
    TextField* secret = Field(area, "Mật khẩu", -200, 84);
    secret->masked = true;
    secret->SetText("linhthach");
    TextField* letter = Field(area, "Lời nhắn, nhiều dòng", -300, 150);
    letter->multiline = true;
    letter->submitsOnEnter = false;
    letter->label->wrap = true;
    letter->label->up = Up::Top;
    letter->area->Stretch(30, 18, 30, 14);
    letter->SetText("Gửi đạo hữu,\nhẹn gặp ở Dao Trì.");
}

static void Cells(RectNode* page) {
    RectNode* area = AddCard(page, "Cells", 330);
    area->Add<GridLayout>(GridSettings{.cell = {148, 148}, .spacing = {10, 14}, .columns = 6});
    const char* icons[] = {"cur_gold", "cur_gem", "cur_honor"};
    const uint32_t colors[] = {0x9AA3AD, 0x5BC96B, 0x4DA3FF, 0xA866FF, 0xFF9A2E, 0xFF4D5E};
    for (int i = 0; i < 12; i++) {
        RectNode* cell = area->AddChild("Cell");
        Panel(cell, Art("UIKit/frame_r" + std::to_string(i % 6)), Color::Rgb(colors[i % 6]).Toward(Tone::Night, 0.4f));
        auto* icon = cell->AddChild("Icon")
                         ->At({0.5f, 0.5f}, {}, {104, 104})
                         ->Add<Image>(Art(std::string("Icons/Items/") + icons[i % 3]));
        icon->aspect = Aspect::Kept;
        icon->needsSprite = true;
        RectNode* chip = cell->AddChild("Chip")->At({1, 0}, {-14, 14}, {66, 36}, {1, 0});
        chip->Add<RoundBox>(
            BoxLook{{0.04f, 0.05f, 0.12f, 0.84f}, {0.04f, 0.05f, 0.12f, 0.84f}, 12, 2, {1, 0.85f, 0.45f, 0.5f}});
        Write(chip, "x" + std::to_string((i + 1) * 7), 24, {}, Style::Thick);
    }
}

void WidgetPage(RectNode* page) {
    Buttons(page);
    Sliders(page);
    Fields(page);
    Cells(page);
}

}  // namespace Veltrane::Engine::Gallery
