#include "ui/screens/title/BrandSplash.h"

#include "core/Front.h"
#include "engine/canvas/Button.h"
#include "engine/render/Pictures.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"
#include "ui/Tw.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

BrandSplash* BrandSplash::Create(RectNode* layer) {
    return UIKit::Stretch(UIKit::New("BrandSplash", layer))->Add<BrandSplash>();
}

BrandSplash::BrandSplash() {
    _group = rect.Add<CanvasGroup>();
    Image* cover = UIKit::Image(&rect, ProcSprites::White(), {0.02f, 0.028f, 0.042f, 1}, true, "Cover");
    UIKit::Stretch(cover)->rect.Add<Button>([this] { Skip(); });
    _still = UIKit::Stretch(UIKit::OptionalArt(&rect, Art::Get("Backgrounds/brand_splash"), "Logo"));
    _still->aspect = Aspect::Cover;
    _still->color.a = 0;
}

void BrandSplash::Go() {
    if (_shown >= 0) return;
    _shown = 0;
    StillOnlyIn();
}

void BrandSplash::StillOnlyIn() {
    auto appear = [this](float k) {
        _still->color.a = k;
        _still->rect.SetScale(1.04f - 0.04f * k);
    };
    Tw::Run(_still, FadeIn, appear, Ease::OutCubic, 0, [] { Front::Sfx("sfx_gong", 0.45f); });
}

void BrandSplash::Update(float dt) {
    if (_shown < 0) return;
    _shown += dt;
    if (_shown > StillOnly) Leave(FadeOut);
}

void BrandSplash::Skip() {
    if (_shown >= 0) Leave(0.35f);
}

void BrandSplash::Leave(float seconds) {
    if (_leaving) return;
    _leaving = true;
    auto fade = [this](float k) { _group->alpha = 1 - k; };
    Tw::Run(_group, seconds, fade, Ease::InQuad, 0, [this] {
        Pictures::Unload(_still->sprite);
        rect.Destroy();
    });
}

}  // namespace Veltrane::UI
