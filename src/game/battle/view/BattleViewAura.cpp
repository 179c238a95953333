#include <algorithm>
#include <cmath>

#include "battle/view/BattleView.h"
#include "battle/view/FxCurves.h"
#include "battle/view/UnitView.h"
#include "core/Juice.h"
#include "engine/base/Maths.h"
#include "engine/base/Motion.h"
#include "engine/base/Numbers.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"

namespace Veltrane::Battle {

// What the layers of the aura are drawn from in one frame.
struct BattleView::AuraLook {
    Vec2 foot;
    float height, width, flame;  // of the body, of the flames
    float seen, fade, beat;
    bool full, low;
    Color own, light;
    int order;
};

void BattleView::MakeAura() {
    _auraRoot = _fxRoot->AddChild("KiemThe");
    for (int v = 0; v < 3; v++) _flames[size_t(v)] = ProcSprites::FlameAura(v);
    auto make = [this](std::string_view name, const Sprite& s, bool additive = true) {
        return NewSprite(name, *_auraRoot, s, SortBase, additive);
    };
    _auraBody = make("Flame", _flames[0], false);
    _auraLight = make("FlameLight", _flames[0]);
    _auraFront = make("FlameFront", _flames[0]);
    _auraLight->additive = _auraFront->additive = 0.25f;  // thin as they are, they would take on the colour of the land
    _auraFloor = make("Floor", ProcSprites::Glow(128, 1.4f));
    for (auto*& streak : _auraStreak) streak = make("Streak", ProcSprites::PillarStreak());
    for (auto*& spark : _auraSpark) spark = make("Spark", ProcSprites::Sparkle());
    Sprite ring = Art::Get("VFX/shock_ring");
    _auraRingPainted = bool(ring);
    if (!ring) ring = ProcSprites::Circle(128, {1, 1, 1, 0}, {}, 8);
    for (auto*& r : _auraRing) r = make("Ring", ring);
}

// Whether there is anything to draw.
bool BattleView::AuraSeen(float stance, float dt) {
    if (_auraRel > 0) {
        _auraRel = Approach(_auraRel, 0, 4 * dt);
        if (_auraRel > 0) return true;
        _auraVis = 0;
        return false;
    }
    float u = Clamp01((stance - 0.06f) / 0.94f), target = 3 * u * u - 2 * u * u * u;
    _auraVis = Approach(_auraVis, target, (target > _auraVis ? 1.2f : 2.5f) * dt);
    return _auraVis > 0.003f;
}

float BattleView::HeartBeat(float stance, bool full, float live) {
    float pace = full ? 15 : 7 + 5 * Clamp01((stance - 0.85f) / 0.15f);
    _beatPh = std::fmod(_beatPh + pace * live, 2 * Pi);
    float rise = std::max(0.f, std::sin(_beatPh));
    return full ? std::pow(rise, 4.f) : stance > 0.85f ? std::pow(rise, 6.f) : 0;
}

void BattleView::StepAura(const SimUnit& hero, float dt, float live, int heroOrder) {
    bool held = Sim->DaoTatSat >= 1 && hero.Alive;
    float stance = held ? Clamp01(Sim->KiemThe / BattleSim::TheFull) : 0;
    bool full = held && Sim->KiemThe >= BattleSim::TheFull;
    UnitView* hv = ViewOf(hero.Id);
    if (held && stance < 0.2f && _theLast > 0.6f) _auraRel = 1;
    if (full && !_theWasFull) TheFullFx(hero, hv);
    _theWasFull = full;
    _theLast = stance;
    if (!AuraSeen(stance, dt)) {
        if (_auraRoot) _auraRoot->SetActive(false);
        return;
    }
    if (!_auraRoot) MakeAura();
    _auraRoot->SetActive(true);

    AuraLook a{};
    a.foot = hv ? hv->BodyPos() : Vec2{hero.X, hero.Y};
    a.height = hv ? hv->HeadY() - 0.45f : 2.5f;
    a.seen = _auraVis;
    a.fade = _auraRel > 0 ? _auraRel : 1;
    a.full = full;
    a.low = Juice::Off();
    a.beat = HeartBeat(stance, full, live);
    a.own = TheColor();
    a.light = a.own.Toward({}, 0.5f);
    a.order = heroOrder;
    float swell = _auraRel > 0 ? 1 - _auraRel : 0;
    a.width = a.height * (0.8f + 0.2f * a.seen) * (1 + 0.05f * a.beat + 0.3f * swell);
    a.flame = a.height * (1.16f + 0.28f * a.seen) *
              (1 + 0.035f * float(std::sin(23 * _daoT)) + 0.06f * a.beat + 0.25f * swell);
    AuraFlames(a);
    AuraStreaks(a, live);
    AuraSparks(a, live);
    AuraFloor(a, live);
}

void BattleView::AuraFlames(const AuraLook& a) {
    int shape = int(std::floor(12 * _daoT));
    Color ember = a.own.Toward({1, 0.55f, 0.1f, 1}, 0.35f);
    float light = a.fade * (0.18f + 0.32f * a.seen + 0.08f * a.beat);
    float front = a.low ? 0 : light * 0.07f * Clamp01((a.seen - 0.6f) / 0.4f);
    Flame(*_auraBody, shape + 1, a.foot, 1.08f * a.width, 1.04f * a.flame, ember, a.fade * (0.1f + 0.22f * a.seen),
          a.order - 2, true);
    Flame(*_auraLight, shape, a.foot, a.width, a.flame, a.light, light, a.order - 1, false);
    Flame(*_auraFront, shape + 2, a.foot, 0.9f * a.width, 0.92f * a.flame, a.light, front, a.order + 2, true);
}

void BattleView::Flame(SpriteRenderer& r, int variant, Vec2 foot, float w, float h, const Color& c, float a, int order,
                       bool flip) {
    r.SetEnabled(a > 0.003f);
    if (a <= 0.003f) return;
    const Sprite& shape = _flames[size_t(variant % 3)];
    if (r.sprite != shape) r.sprite = shape;
    Vec2 own = r.Size();
    r.node.SetPosition(foot - Vec2{0.04f, 0.1f});
    r.node.scale = {w / own.x, h / own.y};
    r.flipped = flip;
    r.order = order;
    r.color = WithAlpha(c, a);
}

// Each climb begins at another place.
void BattleView::AuraStreaks(const AuraLook& a, float live) {
    int most = a.low ? 4 : 8, count = int(RoundEven(2 + float(most - 2) * Clamp01(a.seen)));
    for (int i = 0; i < int(_auraStreak.size()); i++) {
        SpriteRenderer& r = *_auraStreak[size_t(i)];
        r.SetEnabled(i < count);
        if (i >= count) continue;
        float& phase = _streakPh[size_t(i)];
        float n = float(i);
        phase = std::fmod(phase + (0.9f + 0.5f * a.seen + 0.35f * Frac(0.618f * n) + (a.full ? 0.5f : 0)) * live, 1000);
        float c = 0.37f * n + phase, turn = std::floor(c), q = c - turn, h = Hash01(3.7f * n + 7.13f * turn);
        float side = (i % 2 ? 1.f : -1.f) * (0.15f + 0.6f * h);
        bool front = i % 3 == 0;
        Vec2 own = r.Size();
        r.node.SetPosition(a.foot + Vec2{side * 0.5f * a.width, 0.1f + q * 0.95f * a.flame});
        r.node.scale = {0.09f / own.x, (0.45f + 0.4f * a.seen) * (0.8f + 0.4f * h) / own.y};
        r.order = a.order + (front ? 3 : -1);
        r.color = a.light;
        r.color.a = std::sin(Pi * q) * (0.35f + 0.35f * a.seen) * a.fade * (front ? 0.55f : 1);
    }
}

void BattleView::AuraSparks(const AuraLook& a, float live) {
    float alpha = a.fade * Clamp01((a.seen - 0.25f) / 0.3f);
    for (int i = 0; i < int(_auraSpark.size()); i++) {
        SpriteRenderer& r = *_auraSpark[size_t(i)];
        bool shown = alpha > 0.01f && !(a.low && i % 2);
        r.SetEnabled(shown);
        if (!shown) continue;
        float& phase = _sparkPh[size_t(i)];
        float n = float(i);
        phase = std::fmod(phase + (1.4f + 0.8f * a.seen + 0.6f * Frac(0.43f * n)) * live, 1000);
        float c = 0.29f * n + phase, turn = std::floor(c), q = c - turn;
        float across = Hash01(5.3f * n + 3.1f * turn), up = Hash01(9.1f * n + 1.7f * turn);
        r.node.SetPosition(a.foot + Vec2{(across - 0.5f) * 0.8f * a.width, a.height * (0.1f + 0.7f * up) + 0.9f * q});
        r.node.SetScale((1 - 0.5f * q) * (0.14f + 0.12f * a.seen) / r.Size().x);
        r.order = a.order + 3;
        r.color = i % 2 ? a.light : Color();
        r.color.a = std::sin(Pi * q) * 0.9f * alpha;
    }
}

void BattleView::AuraFloor(const AuraLook& a, float live) {
    float lit = a.fade * Clamp01((a.seen - 0.5f) / 0.4f);
    bool shown = lit > 0.01f;
    _auraFloor->SetEnabled(shown);
    if (shown) {
        Vec2 own = _auraFloor->Size();
        _auraFloor->node.SetPosition(a.foot + Vec2{0, 0.03f});
        _auraFloor->node.scale = {1.3f * a.width / own.x, 0.39f * a.width / own.y};
        _auraFloor->order = a.order - 2;
        _auraFloor->color = {a.own.r, a.own.g, a.own.b, 0.28f * lit + 0.1f * a.beat};
    }
    float period = (1.1f - 0.55f * Clamp01(lit)) * (a.full ? 0.7f : 1);
    _ringPh = Frac(_ringPh + live / period);
    for (int i = 0; i < 2; i++) {
        SpriteRenderer& r = *_auraRing[size_t(i)];
        r.SetEnabled(shown);
        if (!shown) continue;
        float q = Frac(0.5f * float(i) + _ringPh), d = a.width * (0.55f + 0.9f * Out(q));
        Vec2 own = r.Size();
        r.node.SetPosition(a.foot + Vec2{0, 0.04f});
        r.node.scale = _auraRingPainted ? Vec2{d / own.x, d / own.x} : Vec2{d / own.x, 0.38f * d / own.y};
        r.order = a.order - 2;
        r.color = {a.own.r, a.own.g, a.own.b, lit * (1 - q) * (1 - q) * 0.55f};
    }
    if (live <= 0 || a.low || lit <= 0.6f) return;
    _auraDust -= live;
    if (_auraDust > 0) return;
    _auraDust = a.full ? 0.3f : 0.55f;
    float side = Hash01(float(3.7 * _daoT)) < 0.5f ? -1 : 1;
    if (LiveFx() <= 89) Dust(a.foot.x + side * 0.32f * a.width, a.foot.y, 0.3f + 0.1f * lit);
}

// --- The gauge is full, and is spent

void BattleView::TheFullFx(const SimUnit& hero, UnitView* hv) {
    Vec2 at = hv ? hv->BodyPos() : Vec2{hero.X, hero.Y};
    float s = hv ? hv->HeadY() - 0.45f : 2.5f, middle = at.y + 0.55f * s;
    Color c = TheColor();
    if (Sprite rays = Art::Get("VFX/fx_rays")) {
        NewFx(rays, at.x, middle, 1.5f * s, WithAlpha(c, 0.8f), 0.45f, true, 1200).Step = [](Fx& f, float k) {
            FadeScale(f, k, 0.45f, 1.35f);
            f.Tr().angle = 20 * k;
        };
    }
    Burst(at.x, middle, 0.9f * s, WithAlpha(c, 0.7f));
    Shockwave(at.x, at.y, c, 3.6f, 0.5f);
    Shake(0.12f, 0.2f);
    if (hv) hv->Flash(Color::Rgb(0xFFE9A0), 0.1f);
    Sfx("sfx_seal_perfect", 0.4f, 1.15f);
}

void BattleView::TatSatFx(float x, float y) {
    Juice::HitStop(0.12f, 0);
    CamPunch(0.9f, x, 0.06f, 0.14f, 0.4f, 0.4f);
    Burst(x, y + 1.2f, 3.8f, Color::Rgb(0xFFE9A0));
    Sfx("sfx_crit", 0.9f, 0.8f);
}

}  // namespace Veltrane::Battle
