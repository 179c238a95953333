#include "ui/UIPillarFx.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Maths.h"
#include "engine/base/Random.h"
#include "ui/Art.h"
#include "ui/Pin.h"
#include "ui/ProcSprites.h"
#include "ui/Tw.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

using Random::Range;
using std::cos, std::sin;

namespace {

Sprite Round(const char* painted, int border) {
    Sprite sprite = Art::Get(painted);
    return sprite ? sprite : ProcSprites::Circle(128, {1, 1, 1, 0}, {}, border);
}

}  // namespace

RectNode* UIPillarFx::Build(RectOf parent, Vec2 anchor, Vec2 foot, const Color& color, float height, float width,
                            float life, bool loop) {
    RectNode* root = UIKit::New("Pillar", parent);
    root->At(anchor, foot, {3.4f * width, height}, {0.5f, 0});
    root->Add<UIPillarFx>(color, height, width, life, loop);
    return root;
}

UIPillarFx::UIPillarFx(const Color& color, float height, float width, float life, bool loop)
    : _h(height), _w(width), _life(loop ? 0 : std::max(life, 0.8f)), _loop(loop) {
    _group = rect.Add<CanvasGroup>();
    _group->takesTaps = _group->interactable = false;
    SetColor(color);
    Make();
    Open();
    Update(0);
}

void UIPillarFx::SetColor(const Color& color) {
    _col = {color.r, color.g, color.b, 1};
    _light = _col.Toward({1, 1, 1, 1}, 0.55f);
}

// As high as the body up to `top`, standing on its foot.
Image* UIPillarFx::Rise(RectOf parent, const char* name, const Sprite& sprite, float width, float top, float x) {
    Image* part = UIKit::Image(parent, sprite, {}, false, name);
    part->rect.Place({{0.5f, 0}, {0.5f, top}, {0.5f, 0}, {x, 0}, {width, 0}});
    return part;
}

void UIPillarFx::Make() {
    _sealRt = UIKit::At(UIKit::New("SealFlat", &rect), 0.5f, 0, 0, 0, 3.2f * _w, 3.2f * _w);
    _seal = UIKit::Stretch(UIKit::Image(_sealRt, Round("VFX/rune_flat", 4), {}, false, "Seal"));
    // The body ends in a straight edge, which this light on the ground hides.
    _pool = UIKit::Image(&rect, ProcSprites::Glow(128, 1.3f), {}, false, "Pool");
    UIKit::At(_pool, 0.5f, 0, 0, 0, 3 * _w, 1.1f * _w)->aspect = Aspect::Free;
    _body = UIKit::Pin(UIKit::New("Body", &rect), 0.5f, 0, 0, 0, 2.6f * _w, _h);
    _glow = UIKit::Stretch(UIKit::Image(_body, ProcSprites::PillarGlow(), {}, false, "Glow"));
    _mid = Rise(_body, "Mid", ProcSprites::PillarGlow(), 1.25f * _w);
    for (int k : {0, 1}) {
        float x = (k ? 0.98f : -0.98f) * _w;
        _rim[size_t(k)] = Rise(_body, "Rim", ProcSprites::PillarCore(), 0.14f * _w, 0.85f, x);
    }
    _streaks = UIKit::Stretch(UIKit::New("Streaks", _body));
    _core = Rise(_body, "Core", ProcSprites::PillarCore(), 0.62f * _w);
    for (Image*& mote : _helix) mote = UIKit::Image(&rect, ProcSprites::Glow(32, 1.5f), {}, false, "Qi");
    _sparks = UIKit::At(UIKit::New("Sparks", &rect), 0.5f, 0, 0, 0, 0, 0);
}

void UIPillarFx::Open() {
    struct Burst {
        const char* name;
        Sprite sprite;
        float y, seconds, from, to, flat, alpha;
        bool light;
    };
    const Burst bursts[] = {{"Flash", ProcSprites::Glow(128, 1.3f), 0.3f, 0.45f, 1.6f, 5.2f, 0.8f, 0.9f, true},
                            {"Ring", Round("VFX/shock_ring", 6), 0, 0.7f, 1.2f, 6.5f, 0.3f, 0.85f, false}};
    for (const Burst& burst : bursts) {
        Image* img = UIKit::Image(&rect, burst.sprite, {1, 1, 1, 0}, false, burst.name);
        UIKit::At(img, 0.5f, 0, 0, burst.y * _w, 0, 0);
        // It lives below this node, and so never longer.
        auto grow = [this, img, burst](float k) {
            float size = _w * (burst.from + (burst.to - burst.from) * Tw::Apply(Ease::OutCubic, k));
            img->rect.SetSize({size, size * burst.flat});
            img->color = (burst.light ? _light : _col).Faded(burst.alpha * (1 - k));
        };
        Tw::Run(&img->rect, burst.seconds, grow, Ease::Linear, 0, [img] { img->rect.Destroy(); });
    }
}

void UIPillarFx::Update(float dt) {
    _t += dt;
    _pulse = std::max(0.f, _pulse - 1.8f * dt);
    Moment now{};
    now.grown = Tw::Apply(Ease::OutCubic, Clamp01(_t / 0.24f));
    now.fade = _loop ? 0 : Clamp01(2 * (_t - (_life - 0.5f)));
    now.bright = (1 - now.fade) * Clamp01(_t / 0.06f);
    float flicker = 1 + 0.05f * sin(23 * _t) + 0.03f * sin(41 * _t + 1.3f);
    now.bodyX = (1 + 0.35f * _pulse) * flicker * (1.45f - 0.45f * now.grown) * (1 - 0.88f * now.fade * now.fade);
    _body->scale = {now.bodyX, std::max(now.grown, 0.001f)};

    ColorParts(now);
    TurnSeal(now);
    WindMotes(now);
    Spawn(now, std::min(dt, 0.25f));  // after a stall they would come all at once
    MoveBits(now, dt);
    _group->alpha = Strength;
    if (!_loop && _t >= _life) rect.Destroy();
}

void UIPillarFx::ColorParts(const Moment& now) {
    float flare = now.bright * (1 + 0.4f * _pulse);
    _glow->color = _col.Faded(flare * (_loop ? 0.5f : 0.72f));
    _pool->color = _col.Toward(_light, 0.6f).Faded(now.bright * (_loop ? 0.6f : 0.9f));
    _mid->color = _light.Faded(now.bright * (_loop ? 0.45f : 0.7f));
    for (int k : {0, 1}) {
        float shimmer = 0.8f + 0.2f * sin(float(2 * k) + 17 * _t);
        _rim[size_t(k)]->color = _light.Faded(now.bright * (_loop ? 0.25f : 0.5f) * shimmer);
    }
    _core->color.a = now.bright * (_loop ? 0.75f : 1) * (0.9f + 0.1f * sin(31 * _t));
    _seal->color = _light.Faded(0.8f * now.bright);
}

void UIPillarFx::TurnSeal(const Moment& now) {
    float width = 0.55f + 0.45f * now.grown;
    _sealRt->scale = {width * (1 + 0.15f * _pulse), 0.3f * width};
    _seal->rect.angle = 40 * _t;
}

void UIPillarFx::WindMotes(const Moment& now) {
    const Color gold{1, 0.88f, 0.55f, 1};
    for (int i = 0; i < 2 * Motes; i++) {
        int strand = i / Motes;
        float climb = float(i % Motes) / Motes + 0.42f * _t;
        climb -= std::floor(climb);
        float turn = 2.6f * _t + float(strand) * Pi + 4.4f * Pi * climb;
        float x = now.bodyX * (1 - 0.35f * climb) * 0.95f * _w * sin(turn), y = now.grown * 0.9f * _h * climb;
        float size = (1 - 0.3f * climb) * _w * (0.2f + 0.1f * cos(turn));
        Image* mote = _helix[size_t(i)];
        UIKit::At(mote, 0.5f, 0, x, y, size, size);
        float near = 0.3f + 0.7f * (0.5f + 0.5f * cos(turn));
        float ends = Clamp01(climb / 0.1f) * Clamp01((1 - climb) / 0.2f);
        mote->color = (strand ? _light.Toward(gold, 0.55f) : _light).Faded(now.bright * near * ends);
    }
}

void UIPillarFx::Spawn(const Moment& now, float dt) {
    if ((!_loop && _t >= _life - 0.5f) || now.grown <= 0.5f) return;
    for (_streakT -= dt; _streakT <= 0; _streakT += 0.038f) SpawnStreak();
    for (_sparkT -= dt; _sparkT <= 0; _sparkT += _loop ? 0.16f : 0.07f) SpawnSpark();
}

void UIPillarFx::SpawnStreak() {
    Image* img = UIKit::Image(_streaks, ProcSprites::PillarStreak(), {1, 1, 1, 0}, false, "Streak");
    float width = _w * Range(0.1f, 0.22f), height = _h * Range(0.12f, 0.28f);
    UIKit::At(img, 0.5f, 0, 0, 0, width, height);
    float x = Range(-1.f, 1.f) * 0.42f * _w, y = Range(0.f, 0.25f) * _h;
    float speed = _h * Range(0.9f, 1.6f), life = Range(0.4f, 0.7f);
    _bits.push_back({img, {x, y}, {0, speed}, life, 0, false});
}

void UIPillarFx::SpawnSpark() {
    Image* img = UIKit::Image(_sparks, ProcSprites::Sparkle(), {1, 1, 1, 0}, false, "Spark");
    float side = Random::Value() < 0.5f ? -1.f : 1.f;
    float size = Range(16.f, 34.f) * std::clamp(_w / 160, 0.6f, 1.5f);
    UIKit::At(img, 0.5f, 0.5f, 0, 0, size, size);
    float x = side * Range(0.6f, 1.7f) * _w, y = Range(0.f, 0.35f) * _h;
    float drift = side * Range(-18.f, 30.f), rise = Range(140.f, 300.f) * std::clamp(_h / 1200, 0.6f, 1.6f);
    float life = Range(0.8f, 1.4f), spin = Range(-220.f, 220.f);
    _bits.push_back({img, {x, y}, {drift, rise}, life, spin, true});
}

void UIPillarFx::MoveBits(const Moment& now, float dt) {
    const Color warm{1, 0.9f, 0.6f, 1};
    for (Bit& bit : _bits) {
        bit.age += dt;
        if (!bit.img) continue;
        if (bit.age >= bit.life) {
            bit.img->rect.Destroy();
            continue;
        }
        bit.p = bit.p + bit.v * dt;
        bit.img->rect.SetPosition(bit.p);
        float age = !bit.spark && bit.p.y > 0.92f * _h ? 1 : bit.age / bit.life;
        float alpha = (1 - now.fade) * (bit.spark ? 0.95f : 0.85f) * std::max(0.f, sin(Pi * age));
        bit.img->color = (bit.spark ? _light.Toward(warm, 0.4f) : _light).Faded(alpha);
        bit.img->rect.angle = bit.spin * bit.age;
    }
    std::erase_if(_bits, [](const Bit& bit) { return !bit.img || bit.age >= bit.life; });
}

}  // namespace Veltrane::UI
