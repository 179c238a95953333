#include "ui/RealmFilm.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "meta/Outfits.h"
#include "ui/Art.h"
#include "ui/Pin.h"
#include "ui/ProcSprites.h"
#include "ui/Tw.h"
#include "ui/UIFrameAnim.h"
#include "ui/UIFx.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

static Sprite Land(int realm) {
    std::string number = std::to_string(std::clamp(realm, 1, 10));
    return Art::Get("Backgrounds/bg_region_" + std::string(number.size() < 2 ? "0" : "") + number);
}

RealmFilm::RealmFilm(int realm, const Color& light) {
    auto painting = [this](const char* name, const Sprite& sprite, const Color& color) {
        Image* img = UIKit::Stretch(UIKit::OptionalArt(&rect, sprite, name));
        img->aspect = Aspect::Cover;
        img->color = color;
        return img;
    };
    _land = painting("Land", Land(realm), {0.55f, 0.6f, 0.8f, 1});
    _far = painting("Sky", Art::Get("Backgrounds/bg_starsea"), {1, 1, 1, 0});
    RectNode* halo = UIFx::Halo(&rect, light.Faded(0.8f), 1300, 16, true);
    UIKit::At(halo, 0.5f, 0.5f, 0, -120, 1300, 1300)->SetIndex(2);
    _light = UIKit::Image(&rect, ProcSprites::Glow(128, 1.5f), light.Faded(0), false, "Light");
    UIKit::At(_light, 0.5f, 0.5f, 0, -160, 1100, 1100);
    _hero = UIKit::At(UIKit::New("Hero", &rect), 0.5f, 0.5f, 0, -420, 600, 600);
    Image* figure = UIKit::Pin(UIKit::OptionalArt(_hero, {}, "Figure"), 0.5f, 0, 0, 0, 520, 520);
    UIFrameAnim::Attach(figure, Outfits::HeroClip("hero_cultivate"), 470);
}

void RealmFilm::HideHero(float delay) {
    Tw::Fade(_hero->Add<CanvasGroup>(), 1, 0, 0.5f, delay);
}

// The land sinks, the stars come, and the hero rises into the light.
void RealmFilm::Update(float dt) {
    if (!_playing) return;
    _t = std::min(_t + dt, Length);
    float part = _t / Length, risen = Tw::Apply(Ease::InOutQuad, std::min(part * 1.5f, 1.f));
    _land->rect.SetScale(1.12f + 0.18f * part);
    _land->rect.SetPosition({0, -160 * risen});
    _far->color.a = 0.75f * std::clamp((part - 0.15f) * 2.2f, 0.f, 1.f);
    _far->rect.SetScale(1.3f - 0.12f * part);
    _light->color.a = 0.25f + 0.3f * risen + 0.05f * std::sin(5 * _t);
    _hero->SetPosition({0, -420 + 150 * risen + 8 * std::sin(1.6f * _t)});
}

}  // namespace Veltrane::UI
