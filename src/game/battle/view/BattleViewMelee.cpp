#include <algorithm>

#include "battle/view/BattleView.h"
#include "battle/view/FxCurves.h"
#include "core/Haptics.h"
#include "engine/base/Random.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"
#include "ui/Theme.h"

namespace Veltrane::Battle {

static Sprite ArtOr(std::string_view name, Sprite (*otherwise)()) {
    Sprite art = Art::Get(name);
    return art ? art : otherwise();
}

void BattleView::MeleeFx(const BattleEvent& e, float x, float y, const Color& elemCol) {
    if (e.S == "cleave") return Cleave(x, y, std::max(0.8f, e.Value));
    if (e.S == "whirl") return Whirl(x, y, std::max(1.f, e.Value), elemCol);
    if (e.S == "reach") return Reach({e.X + 0.45f, e.Y + 0.8f}, {e.X2 - 0.2f, e.Y2 + 0.75f});
    if (e.S == "lunge") return LungeFx(e, elemCol);
    if (e.S == "parry") return Parry(x, y + 0.85f, e.I == 1);
    if (e.S == "rift") return Rift(x, y, std::max(1.f, e.Value));
}

// A heavy cut from above.
void BattleView::Cleave(float x, float y, float a) {
    Sprite art = Art::Get("VFX/slash_heavy");
    if (!art) art = ArtOr("VFX/vfx_slash", ProcSprites::Crescent);
    NewFx(art, x, y + 0.55f, 3.1f * a, {}, 0.42f, true, 1110).Step = [](Fx& f, float k) {
        float t = Out(2.6f * k);
        f.Tr().angle = 38 - 62 * t;
        f.Scale(0.8f + 0.3f * t);
        f.Fade(Late(k, 0.5f));
    };
    Dust(x - 0.7f, y, 0.9f);
    Dust(x + 0.8f, y, 0.8f);
    Shake(0.12f, 0.16f);
    Haptics::Play(Haptics::Kind::Light);
    Sfx("sfx_hit", 0.5f, 0.72f);
}

// Two flat rings of light turn about the hero.
void BattleView::Whirl(float x, float y, float a, const Color& elemCol) {
    Sprite art = ArtOr("VFX/slash_spin", ProcSprites::Crescent);
    auto ring = [&](float size, float life, const Color& c, int order, float spin) {
        NewFx(art, x, y + 0.6f, size, c, life, true, order).Step = [spin](Fx& f, float k) {
            float t = Out(k), s = 0.55f + 0.5f * t;
            f.Tr().angle = spin * t;
            f.Scale(s, 0.46f * s);
            f.Fade(Late(k, 0.55f));
        };
    };
    Color c = MeleeTint();
    ring(2.1f * a, 0.44f, c.Toward({}, 0.35f), 1105, -720);
    ring(2.352f * a, 0.5f, WithAlpha(c, 0.55f), 1106, -560);
    Shockwave(x, y, elemCol.Toward({}, 0.3f), 2 * a, 0.45f);
    Dust(x, y, 1.2f);
    Shake(0.1f, 0.15f);
    Haptics::Play(Haptics::Kind::Light);
    Sfx("sfx_swipe", 0.55f, 0.85f);
}

// A thrust from one point to the other.
void BattleView::Reach(Vec2 from, Vec2 to) {
    Vec2 way = to - from, middle = from + way * 0.5f;
    Color c = MeleeTint();
    Fx& thrust = NewFx(ArtOr("VFX/slash_thrust", ProcSprites::Crescent), middle.x, middle.y, 1, WithAlpha(c, 0.8f),
                       0.2f, true, 1095);
    Vec2 own = thrust.Sr->Size();
    float full = std::max(0.5f, way.Length()) / std::max(own.x, 0.01f), thick = 0.42f / std::max(own.y, 0.01f);
    thrust.Tr().angle = AngleOf(way);
    thrust.Step = [full, thick](Fx& f, float k) {
        float t = Out(3 * k);
        f.Tr().scale = {full * (0.6f + 0.45f * t), thick * (1 - 0.6f * k)};
        f.Fade(1 - k * k);
    };
}

void BattleView::LungeFx(const BattleEvent& e, const Color& elemCol) {
    Vec2 from{e.X + 0.4f, e.Y + 0.75f}, to{e.X2 + 0.3f, e.Y2 + 0.7f}, way = to - from;
    float len = std::max(1.f, way.Length());
    Fx& thrust = NewFx(ArtOr("VFX/slash_thrust", ProcSprites::Crescent), from.x, from.y, 1,
                       MeleeTint().Toward({}, 0.25f), 0.36f, true, 1110);
    Vec2 own = thrust.Sr->Size();
    float thick = 0.9f / std::max(own.y, 0.01f), width = std::max(own.x, 0.01f);
    thrust.Tr().angle = AngleOf(way);
    thrust.Step = [from, dir = way * (1 / len), full = len + 0.8f, thick, width](Fx& f, float k) {
        float shown = full * Out(3.2f * k);
        f.Tr().scale = {shown / width, thick * (1.15f - 0.55f * k)};
        f.MoveTo(from + dir * (0.5f * shown - 0.2f));
        f.Fade(Late(k, 0.55f));
    };
    Schedule(0.1f, [this, to, c = elemCol.Toward({}, 0.5f)] {
        HitSpark(to.x, to.y, 1.5f, {});
        Burst(to.x, to.y, 1.2f, c);
    });
    Dust(e.X, e.Y, 0.9f);
    Shake(0.08f, 0.12f);
    Sfx("sfx_dash", 0.5f, 1.1f);
}

void BattleView::Parry(float x, float y, bool heavy) {
    NewFx(ArtOr("VFX/slash_x", ProcSprites::Sparkle), x, y, heavy ? 1.9f : 1.4f, {1, 0.93f, 0.62f, 1},
          heavy ? 0.36f : 0.26f, true, 1250)
        .Step = [](Fx& f, float k) { FadeScale(f, k, 0.5f, 1.25f); };
    HitSpark(x, y, heavy ? 1.6f : 1.1f, {});
    if (!heavy) return Sfx("sfx_thrust", 0.55f, Random::Range(1.3f, 1.45f));
    Shockwave(x, y - 0.85f, Theme::Gold, 2.6f, 0.4f);
    Shake(0.14f, 0.16f);
    Haptics::Play(Haptics::Kind::Medium);
    Sfx("sfx_shield_break", 0.6f, 1.15f);
}

// Spikes burst out of the ground, one after another.
void BattleView::Rift(float x, float y, float life) {
    for (int i = 0; i < 5; i++) {
        Vec2 at{x + 0.2f + 0.85f * float(i), y};
        Schedule(0.06f * float(i), [this, at, size = 1.25f - 0.08f * float(i), life] { Spike(at, size, life); });
    }
    Sfx("sfx_vs_slam", 0.45f, 0.9f);
}

void BattleView::Spike(Vec2 foot, float size, float life) {
    Sprite earth = Art::Get("VFX/fx_earth");
    if (!earth) return Dust(foot.x, foot.y, 0.8f);
    Vec2 start = foot + Vec2{0, 0.45f};
    Fx& spike = NewFx(earth, start.x, start.y, size, {}, life, false, 1090);
    spike.Sr->flipped = Random::Value() < 0.5f;
    spike.Step = [start](Fx& f, float k) {
        float t = f.Dur * k, up = t < 0.18f ? Tw::Apply(Ease::OutBack, t / 0.18f) : 1;
        f.MoveTo(start - Vec2{0, 0.3f * (1 - up)});
        f.Scale(1, std::max(0.05f, up));
        f.Fade(std::clamp((f.Dur - t) / 0.35f, 0.f, 1.f));
    };
    Dust(foot.x, foot.y, 0.7f);
}

}  // namespace Veltrane::Battle
