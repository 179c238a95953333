#include "engine/gallery/Pages.h"

namespace Veltrane::Engine::Gallery {

static RectNode* Block(RectNode* parent, Vec2 size, const Color& color, const std::string& text = "") {
    RectNode* block = parent->AddChild("Block")->At({0, 1}, {}, size);
    block->Add<RoundBox>(BoxLook{color.Toward({}, 0.25f), color, 14, 3, Tone::Outline});
    if (!text.empty()) Write(block, text, 28);
    return block;
}

static void Rows(RectNode* page) {
    RectNode* area = AddCard(page, "Rows", 420);
    area->Add<ListLayout>(ListSettings{.spacing = 16, .fillAcross = true});
    for (Along along : {Along::Left, Along::Centre, Along::Right}) {
        RectNode* row = area->AddChild("Row")->At({0, 1}, {}, {0, 80});
        row->Add<ListLayout>(ListSettings{.vertical = false, .spacing = 12, .along = along, .up = Up::Middle});
        for (int i = 0; i < 4; i++)
            Block(row, {80 + float(i) * 40, 80 - float(i) * 12}, Tone::Blue, std::to_string(i + 1));
    }
    RectNode* tabs = area->AddChild("Tabs")->At({0, 1}, {}, {0, 100});
    tabs->Add<ListLayout>(ListSettings{.vertical = false, .spacing = 10, .fillAcross = true, .shareLength = true});
    const char* names[] = {"Tu luyện", "Luyện đan", "Linh thú", "Tông môn"};
    std::vector<Ref<Graphic>> faces;
    for (const char* name : names) {
        Button* tab = PushButton(tabs, "btn_s_dark", Color::Rgb(0x2A3052), name, nullptr, 100);
        faces.push_back(tab->node.Get<Graphic>());
    }
    for (size_t i = 0; i < faces.size(); i++) {
        faces[i]->node.Get<Button>()->AddTap([faces, i] {
            for (size_t j = 0; j < faces.size(); j++) faces[j]->color = i == j ? Color() : Color{0.6f, 0.6f, 0.7f, 1};
        });
    }
}

static void Grids(RectNode* page) {
    RectNode* area = AddCard(page, "Grid: as many columns as fit, centred", 280);
    area->Add<GridLayout>(GridSettings{.cell = {130, 80}, .spacing = {12, 12}});
    for (int i = 0; i < 17; i++) Block(area, {}, i % 3 ? Tone::Jade : Tone::Purple, std::to_string(i + 1));
}

// Boxes as large as what they hold.
static void Bubbles(RectNode* page) {
    RectNode* area = AddCard(page, "Bubbles fit their text", 330);
    const char* says[] = {"Đạo hữu!", "Đêm nay trăng sáng, sao không cùng ta luận đạo một phen bên Dao Trì?", "Được."};
    float y = 0;
    for (const char* said : says) {
        bool mine = said == says[2];
        RectNode* bubble = area->AddChild("Bubble");
        bubble->Add<RoundBox>(mine ? BoxLook{Tone::Jade, Color::Rgb(0x1E8C6B), 26, 3, Tone::Outline}
                                   : BoxLook{Tone::Paper, Color::Rgb(0xE2CFA6), 26, 3, Color::Rgb(0x7A5A34)});
        Label* text = Write(bubble, said, 32, mine ? Color() : Tone::Ink, mine ? Style::Outline : Style::Plain);
        text->rect.Stretch(28, 14, 28, 14);
        text->along = Along::Left;
        float width = std::min(text->Preferred().x, 560.f), height = text->Preferred(width + 0.5f).y;
        float side = mine ? 1 : 0;
        bubble->At({side, 1}, {0, y}, {width + 57, height + 28}, {side, 1});
        y -= height + 44;
    }
}

static void Frames(RectNode* page) {
    RectNode* area = AddCard(page, "Anchors, pivots, turns, mirrors", 420);
    RectNode* frame = area->AddChild("Frame")->At({0.5f, 0.5f}, {}, {900, 380});
    frame->Add<RoundBox>(BoxLook{Tone::Night, Tone::Night, 20, 3, Tone::Line});
    for (float x : {0.f, 0.5f, 1.f}) {
        for (float y : {0.f, 0.5f, 1.f})
            frame->AddChild("Corner")
                ->At({x, y}, {}, {56, 56}, {x, y})
                ->Add<RoundBox>(BoxLook{Tone::Gold, Tone::Gold, 12, 0, {}});
    }
    for (int i = 0; i < 3; i++) {
        RectNode* flat =
            frame->AddChild("Flat")->At({0.25f + 0.25f * float(i), 0.5f}, {float(i - 1) * 40, 0}, {10, 10});
        flat->scale = {i == 1 ? -1.f : 1.f, i == 2 ? 0.4f : 1};
        RectNode* turned = flat->AddChild("Turned")->At({0.5f, 0.5f}, {}, {150, 150});
        turned->angle = 20;
        turned->Add<RoundBox>(BoxLook{Tone::Purple, Tone::Dusk, 16, 4, Tone::Gold});
        Write(turned, "Đạo", 56, {}, Style::Title)->gradient = GoldGradient;
    }
}

static void Strip(RectNode* page) {
    RectNode* area = AddCard(page, "A strip that scrolls sideways", 130);
    area->Add<Image>()->color.a = 0;
    area->Get<Image>()->takesTaps = true;
    area->Add<Mask>()->softness = {60, 0};
    RectNode* content = area->AddChild("Content");
    content->Place({{0, 0}, {0, 1}, {0, 0.5f}, {-40, 0}, {}});
    content->Add<ListLayout>(ListSettings{.vertical = false, .spacing = 12, .up = Up::Middle});
    content->Add<ContentFit>(true, false);
    auto* scroll = area->Add<ScrollView>();
    scroll->content = content;
    scroll->horizontal = true;
    scroll->vertical = false;
    for (int i = 0; i < 20; i++) Block(content, {150, 110}, i % 2 ? Tone::Red : Tone::Gold, std::to_string(i + 1));
}

void LayoutPage(RectNode* page) {
    Rows(page);
    Strip(page);
    Grids(page);
    Bubbles(page);
    Frames(page);
}

}  // namespace Veltrane::Engine::Gallery
