#include "engine/gallery/Pages.h"

namespace Veltrane::Engine::Gallery {

// Moves a value of its graphic from 0 to 1, again and again.
struct Cycle : Widget {
    Cycle(float period, std::function<void(float)> step) : seconds(period), act(std::move(step)) {}
    void Update(float passed) override {
        time = std::fmod(time + passed / seconds, 1.f);
        act(time);
    }

    float seconds, time = 0.4f;
    std::function<void(float)> act;
};

static Image* Icon(RectNode* area, const char* name = "cur_gem", float size = 150) {
    auto* icon =
        area->AddChild(name)->At({0, 1}, {}, {size, size})->Add<Image>(Art(std::string("Icons/Items/") + name));
    icon->aspect = Aspect::Kept;
    return icon;
}

static RectNode* RowCard(RectNode* page, const char* title, float height) {
    RectNode* area = AddCard(page, title, height);
    area->Add<ListLayout>(ListSettings{.vertical = false, .spacing = 30, .up = Up::Middle});
    return area;
}

static void Fills(RectNode* page) {
    RectNode* area = RowCard(page, "Filled: a disc, from the left, from the right", 180);
    for (int i = 0; i < 5; i++) {
        Image* icon = Icon(area, "cur_honor");
        icon->kind = i < 3 ? ImageKind::Radial : ImageKind::Horizontal;
        icon->filled = i == 4 ? -0.5f : 0.5f;
        if (i < 3) icon->node.Add<Cycle>(2 + float(i), [icon, i](float at) { icon->filled = i == 1 ? -at : at; });
    }
}

static void Lights(RectNode* page) {
    RectNode* area = RowCard(page, "Tint, flash, silhouette, additive, faded", 180);
    Icon(area)->color = Tone::Red;
    Icon(area)->flash.a = 0.5f;
    Icon(area)->flash = Tone::Gold;
    Icon(area)->additive = 1;
    Icon(area)->node.Add<CanvasGroup>()->alpha = 0.4f;

    RectNode* shining = RowCard(page, "Shine", 150);
    Button* button = PushButton(shining, "btn_primary", Tone::Gold, "Đột phá", nullptr, 130);
    button->rect.SetWidth(480);
    auto shine = [](Image* image, float period) {
        if (!image) return;
        image->shineStrength = 0.7f;
        image->node.Add<Cycle>(period, [image](float at) { image->shineAt = at * 1.4f - 0.2f; });
    };
    shine(button->node.Get<Image>(), 2.4f);
    shine(Icon(shining, "cur_gold", 130), 1.7f);
    shine(Icon(shining, "cur_honor", 130), 3);
}

static void Computed(RectNode* page) {
    RectNode* area = AddCard(page, "Rings stay sharp at every size", 420);
    for (int i = 0; i < 7; i++) {
        float size = 54 * std::pow(1.45f, float(i));
        auto* ring = area->AddChild("Ring")->At({0.5f, 0.5f}, {}, {size, size})->Add<Ring>(3 + float(i));
        ring->color = Tone::Gold.Toward(Tone::Purple, float(i) / 6);
        ring->sweep = 270;
        ring->node.Add<Cycle>(4 + float(i), [ring, i](float at) { ring->start = (i % 2 ? 360.f : -360.f) * at; });
        if (size > 300) break;
    }
}

static void Paintings(RectNode* page) {
    RectNode* area = AddCard(page, "Under an ink wash; in a rounded window", 420);
    auto* painting =
        area->AddChild("Painting")->At({0, 0.5f}, {}, {460, 400}, {0, 0.5f})->Add<Image>(Art("Backgrounds/bg_home"));
    painting->aspect = Aspect::Cover;
    painting->ink = Image::Ink{0.5f, 0.92f, 0.14f};
    painting->node.Add<Cycle>(6, [painting](float at) { painting->ink->reveal = 0.5f + 0.5f * std::sin(at * 6.283f); });

    RectNode* right = area->AddChild("Right")->At({1, 0.5f}, {}, {460, 400}, {1, 0.5f});
    auto* clear = right->AddChild("Clear")->Stretch()->Add<Image>(Art("Backgrounds/bg_home"));
    clear->aspect = Aspect::Cover;
    right->Add<Mask>(Mask::Shape::Rounded)->radius = 30;
    Write(right, "Dao Trì", 90, {}, Style::Title)->gradient = GoldGradient;
}

static void Transition(RectNode* page) {
    RectNode* area = AddCard(page, "The screen in a whirl", 640);
    auto* whirl = area->AddChild("Whirl")->At({0.5f, 0.5f}, {}, {360, 640})->Add<Whirl>();
    whirl->node.Add<Cycle>(5, [whirl](float at) {
        float strength = 0.5f - 0.5f * std::cos(at * 6.283f);
        whirl->twirl = {5 * strength, 1 + strength, 0.2f * strength, 0.5f * strength};
    });
}

void EffectPage(RectNode* page) {
    Fills(page);
    Lights(page);
    Computed(page);
    Paintings(page);
    Transition(page);
}

}  // namespace Veltrane::Engine::Gallery
