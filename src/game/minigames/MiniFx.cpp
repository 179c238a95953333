#include "minigames/MiniFx.h"

#include <algorithm>
#include <cmath>

#include "core/G.h"
#include "core/Haptics.h"
#include "engine/base/Maths.h"
#include "engine/base/Random.h"
#include "minigames/MiniSprites.h"
#include "save/PlayerSave.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"

namespace Veltrane::MiniGames::MiniFx {

static constexpr float Shine = 0.6f;  // how far lights add to what lies below

static int Fewer(int count) {
    return Low() ? std::max(1, count / 2) : count;
}

bool Low() {
    return G::HasSave() && G::S().settings.lowFx;
}

RectNode* Layer(std::string name, RectOf parent) {
    return UIKit::Stretch(UIKit::New(std::move(name), parent));
}

Image* Img(RectOf parent, const Sprite& sprite, const Color& color, Vec2 at, Vec2 size, std::string name) {
    auto* image = UIKit::Image(parent, sprite, color, false, std::move(name));
    image->kind = ImageKind::Simple;
    image->aspect = Aspect::Free;
    return UIKit::At(image, 0.5f, 0.5f, at.x, at.y, size.x, size.y);
}

Image* Glow(RectOf parent, float power, const Color& color, Vec2 at, Vec2 size, std::string name) {
    auto* light = Img(parent, ProcSprites::Glow(128, power), color, at, size, std::move(name));
    light->additive = Shine;
    return light;
}

Engine::Label* Label(RectOf parent, std::string_view text, float size, const Color& color, Vec2 at, float width,
                     Tx style) {
    auto* label = UIKit::Text(parent, text, size, color, {}, style);
    label->wrap = false;
    return UIKit::At(label, 0.5f, 0.5f, at.x, at.y, width, 1.5f * size);
}

void Live(Graphic* shown, float life, std::function<void(Graphic&, float)> look, Ease ease) {
    look(*shown, 0);
    auto step = [shown = Ref(shown), look = std::move(look)](float k) { look(*shown, k); };
    Tw::Run(shown, life, std::move(step), ease, 0, [shown = Ref(shown)] { shown->node.Destroy(); });
}

void Burst(RectOf layer, Vec2 at, const Color& color, const Sparks& sparks) {
    if (!layer) return;
    const Sprite sprite = sparks.sprite ? sparks.sprite : ProcSprites::Sparkle();
    const float side = sparks.sprite ? sparks.size : 2 * sparks.size;  // only the middle of a sparkle is seen
    for (int i = Fewer(sparks.count); i > 0; i--) {
        const float size = side * Random::Range(0.55f, 1.25f);
        const float angle = sparks.direction + Random::Range(-0.5f, 0.5f) * sparks.spread;
        const Vec2 velocity = Toward(angle) * (sparks.speed * Random::Range(0.35f, 1.f));
        const float turn = sparks.spin ? Random::Range(-540.f, 540.f) : 0;
        const float from = sparks.spin ? Random::Range(0.f, 360.f) : 0;
        const float life = sparks.life * Random::Range(0.7f, 1.2f);
        auto fly = [=, pull = sparks.gravity, alpha = color.a](Graphic& p, float k) {
            const float t = k * life;
            p.rect.SetPosition(at + velocity * t + Vec2{0, pull * t * t / 2});
            p.rect.angle = from + turn * t;
            p.rect.SetScale(1 - 0.65f * k);
            p.color.a = (1 - k * k) * alpha;
        };
        auto* spark = Img(layer, sprite, color, at, {size, size}, "P");
        if (!sparks.sprite) spark->additive = Shine;
        Live(spark, life, fly);
    }
}

void Mote(RectOf layer, Vec2 at, const Color& color, Sparks drift) {
    drift.count = 1;
    drift.spin = false;
    drift.sprite = ProcSprites::Glow(64, 1.5f);
    Burst(layer, at, color, drift);
}

void Shreds(RectOf layer, Vec2 at, const Color& color, int count, float speed) {
    if (!layer) return;
    for (int i = Fewer(count); i > 0; i--) {
        const Vec2 size{Random::Range(10.f, 22.f), Random::Range(18.f, 34.f)};
        const Vec2 way = Toward(Random::Range(0.f, 360.f));
        const Vec2 velocity = Vec2{way.x, 0.8f * way.y + 0.4f} * (speed * Random::Range(0.3f, 1.f));
        const float life = Random::Range(0.6f, 1.f), rate = Random::Range(8.f, 16.f), phase = Random::Range(0.f, 6.f);
        auto flutter = [=, alpha = color.a](Graphic& p, float k) {
            const float t = k * life;
            const float w = std::sin(phase + rate * t);
            p.rect.SetPosition(at + velocity * t + Vec2{18 * w, -700 * t * t});
            p.rect.angle = 70 * w;
            p.rect.scale = {std::cos(phase + 1.3f * rate * t), 1};
            p.color.a = (1 - k) * alpha;
        };
        Live(Img(layer, ProcSprites::White(), color, at, size, "Shred"), life, flutter);
    }
}

static auto Growing(const Color& color, float from, float to) {
    return [=](Graphic& p, float e) {
        const float side = from + (to - from) * std::clamp(e, 0.f, 1.f);
        p.rect.SetSize({side, side});
        p.color.a = (1 - e) * color.a;
    };
}

void Ring(RectOf layer, int thickness, Vec2 at, const Color& color, float from, float to, float seconds) {
    if (!layer) return;
    const Sprite painted = Art::Get("VFX/shock_ring");
    auto* ring = Img(layer, painted ? painted : MiniSprites::Ring(thickness), color, at, {from, from}, "Ring");
    ring->additive = Shine;
    Live(ring, seconds, Growing(color, from, to), Ease::OutCubic);
}

void Pulse(RectOf layer, Vec2 at, const Color& color, float from, float to, float seconds, const Sprite& sprite) {
    if (!layer) return;
    auto* glow = Glow(layer, 1.6f, color, at, {from, from}, "Pulse");
    if (sprite) glow->sprite = sprite;
    Live(glow, seconds, Growing(color, from, to), Ease::OutQuad);
}

// Springs up, settles and rises.
static float PopScale(float k) {
    if (k < 0.12f) return 0.3f + 0.95f * k / 0.12f;
    return k < 0.26f ? 1.25f - 0.25f * (k - 0.12f) / 0.14f : 1;
}

Engine::Label* FloatText(RectOf layer, std::string_view text, Vec2 at, const Color& color, float size, float rise,
                         float seconds) {
    if (!layer) return nullptr;
    auto* label = Label(layer, text, size, color, at, 760, Tx::Thick);
    const float room = std::max(0.f, (layer->Width() - 1.25f * label->Preferred().x) / 2 - 10);
    at.x = std::clamp(at.x, -room, room);  // in sight also at its largest
    auto step = [=](Graphic& p, float k) {
        p.rect.SetPosition(at + Vec2{0, rise * Tw::Apply(Ease::OutCubic, k)});
        p.rect.SetScale(PopScale(k));
        p.color.a = k < 0.65f ? 1 : (1 - k) / 0.35f;
    };
    Live(label, seconds, step);
    return label;
}

void PlaceSegment(RectOf rt, Vec2 a, Vec2 b, float width, float overlap) {
    const Vec2 along = b - a;
    rt->SetPosition((a + b) * 0.5f);
    rt->SetSize({along.Length() + width * overlap, width});
    rt->angle = AngleOf(along);
}

Image* FadingSegment(RectOf layer, Vec2 a, Vec2 b, float width, const Color& color, float seconds, bool flicker) {
    if (!layer) return nullptr;
    auto* stroke = Img(layer, MiniSprites::Capsule(), color, {}, {width, width}, "Seg");
    stroke->kind = ImageKind::Sliced;
    PlaceSegment(stroke, a, b, width);
    auto fade = [alpha = color.a, flicker](Graphic& p, float k) {
        p.color.a = (1 - k) * alpha * (flicker ? 0.65f + 0.35f * std::sin(55 * k) : 1);
    };
    Live(stroke, seconds, fade);
    return stroke;
}

void Kill(RectOf rt) {
    if (rt) rt->Destroy();
}

void Buzz() {
    Haptics::Play(Haptics::Kind::Heavy);
}

}  // namespace Veltrane::MiniGames::MiniFx
