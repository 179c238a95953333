#include "engine/gallery/Pages.h"

namespace Veltrane::Engine::Gallery {

static Image* Scene(RectNode* parent, Vec2 focus = {0.5f, 0.5f}) {
    auto* image = parent->AddChild("Scene")->Stretch()->Add<Image>(Art("Backgrounds/bg_home"));
    image->aspect = Aspect::Cover;
    image->focus = focus;
    if (!image->sprite) image->color = Tone::Purple;
    return image;
}

// Faces in circles, in rows, in a list with soft ends, in a panel that is turned and fading.
static void Nested(RectNode* page) {
    RectNode* area = AddCard(page, "Masks in a list that is turned", 620);
    RectNode* window = area->AddChild("Window")->At({0.5f, 0.5f}, {}, {860, 520});
    window->angle = -3;
    window->Add<RoundBox>(BoxLook{Tone::Dusk, Tone::Night, 32, 4, Tone::Gold})->takesTaps = true;
    RectNode* view = window->AddChild("View")->Stretch(20, 12, 20, 12);
    view->Add<Mask>()->softness = {0, 40};
    RectNode* content = view->AddChild("Content");
    content->Place({{0, 1}, {1, 1}, {0.5f, 1}, {0, 64}, {}});
    content->Add<ListLayout>(ListSettings{.spacing = 12, .fillAcross = true});
    content->Add<ContentFit>();
    auto* scroll = window->Add<ScrollView>();
    scroll->content = content;
    scroll->viewport = view;
    for (int i = 0; i < 12; i++) {
        RectNode* row = content->AddChild("Row")->At({0, 1}, {}, {0, 116});
        row->Add<RoundBox>(BoxLook{Color::Rgb(0x3A4370), Color::Rgb(0x2A3158), 20, 2, Color::Rgb(0x5A659A)});
        RectNode* face = row->AddChild("Face")->At({0, 0.5f}, {16, 0}, {92, 92}, {0, 0.5f});
        face->Add<Mask>(Mask::Shape::Rounded);
        Scene(face, {0.1f * float(i), 0.3f});
        row->AddChild("Ring")->At({0, 0.5f}, {12, 0}, {100, 100}, {0, 0.5f})->Add<Ring>(6)->color =
            i % 2 ? Tone::Purple : Tone::Gold;
        Label* name =
            Write(row, "<color=#F4C95D>" + std::to_string(i + 1) + ".</color> Lăng Tiêu Kiếm Khách Nguyễn Vô Danh", 34);
        name->rect.Stretch(130, 0, 200, 0);
        name->along = Along::Left;
        name->wrap = false;
        name->ellipsis = true;
        Label* power = Write(row, "98.4" + std::to_string(10 + i), 34, Tone::Gold);
        power->rect.Stretch(600, 0, 24, 0);
        power->along = Along::Right;
    }
}

static void Shapes(RectNode* page) {
    RectNode* area = AddCard(page, "Shapes", 300);
    area->Add<ListLayout>(ListSettings{.vertical = false, .spacing = 26, .up = Up::Middle});
    auto add = [area](Vec2 size) { return area->AddChild("Shape")->At({0, 1}, {}, size); };
    RectNode* circle = add({200, 200});
    circle->Add<Mask>(Mask::Shape::Rounded);
    Scene(circle);
    RectNode* window = add({300, 220});
    auto* rounded = window->Add<Mask>(Mask::Shape::Rounded);
    rounded->radius = 40;
    Scene(window);
    RectNode* sampled = add({200, 200});
    sampled->Add<Image>(Art("Icons/Items/cur_honor"));
    sampled->Add<Mask>(Mask::Shape::Picture);
    Scene(sampled, {0.5f, 0.7f});
    RectNode* soft = add({200, 220});
    soft->Add<Mask>()->softness = {60, 60};
    Scene(soft, {0.7f, 0.3f});
}

// A window that opens over a picture that stands still.
struct Opening : Widget {
    float time = 0;
    void Update(float seconds) override {
        time += seconds;
        rect.SetWidth(620 + 300 * std::sin(time));
    }
};

static void Moving(RectNode* page) {
    RectNode* area = AddCard(page, "A growing window; a hole in the dark", 300);
    RectNode* window = area->AddChild("Window")->At({0.5f, 1}, {}, {620, 130}, {0.5f, 1});
    window->Add<Mask>()->softness = {40, 0};
    Scene(window)->rect.At({0.5f, 0.5f}, {}, {960, 130});
    window->Add<Opening>();

    RectNode* below = area->AddChild("Below")->At({0.5f, 0}, {}, {960, 150}, {0.5f, 0});
    Scene(below, {0.5f, 0.8f});
    auto* dark = below->AddChild("Dark")->Stretch()->Add<Spotlight>();
    dark->color = {0, 0, 0, 0.74f};
    dark->hole = {-120, -55, 240, 110};
    dark->radius = 30;
}

void MaskPage(RectNode* page) {
    Nested(page);
    Shapes(page);
    Moving(page);
}

}  // namespace Veltrane::Engine::Gallery
