#include <algorithm>
#include <cmath>

#include "battle/view/BattleView.h"
#include "battle/view/FxCurves.h"
#include "engine/base/Maths.h"
#include "engine/base/Random.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"
#include "ui/UIFx.h"

namespace Veltrane::Battle {
namespace {

// The pillar shoots up, stands, and thins away.
struct Moment {
    float t, grow, thin, fade;

    explicit Moment(const BattleView::Fx& f, float k) : t(f.Dur * k) {
        float end = Clamp01((t - (f.Dur - 0.45f)) / 0.45f);
        grow = Out(t / 0.22f);
        thin = 1 - 0.88f * end * end;
        fade = Clamp01(t / 0.05f) * (1 - end);
    }
};

}  // namespace

void BattleView::PillarFx(float x, float y, float height, float width, const Color& tint, float life) {
    int base = SortFor(y), behind = base - 2006, front = base - 1996;
    Color light = tint.Toward({1, 1, 1, tint.a}, 0.55f);

    Fx& glow = NewFx(ProcSprites::PillarGlow(), x, y, 1, WithAlpha(tint, 0.75f), life, true, behind);
    Vec2 own = glow.Sr->Size();
    glow.Step = [full = Vec2{2.6f * width / own.x, height / own.y}](Fx& f, float k) {
        Moment m(f, k);
        f.Tr().scale = {full.x * (1.45f - 0.45f * m.grow) * m.thin * (1 + 0.05f * std::sin(23 * m.t)),
                        full.y * std::max(0.01f, m.grow)};
        f.Fade(m.fade);
    };
    Fx& core = NewFx(ProcSprites::PillarCore(), x, y, 1, {}, life, true, behind + 2);
    own = core.Sr->Size();
    core.Step = [full = Vec2{0.62f * width / own.x, height / own.y}](Fx& f, float k) {
        Moment m(f, k);
        f.Tr().scale = {full.x * (1.3f - 0.3f * m.grow) * m.thin, full.y * std::max(0.01f, m.grow)};
        f.Fade(m.fade * (0.9f + 0.1f * std::sin(31 * m.t)));
    };
    if (Sprite rune = Art::Get("VFX/rune_flat")) {
        NewFx(rune, x, y, 3.2f * width, WithAlpha(light, 0.85f), life, true, behind - 2).Step = [](Fx& f, float k) {
            Moment m(f, k);
            float s = (0.55f + 0.45f * m.grow) * (1 + 0.06f * std::sin(9 * m.t));
            f.Scale(s, 0.3f * s);
            f.Fade(m.fade);
        };
    }
    PillarStreaks(x, y, height, width, light, life, behind + 1);
    PillarStrands({x, y}, height, width, light, life, behind + 3, front);
}

void BattleView::PillarStreaks(float x, float y, float height, float width, const Color& light, float life, int order) {
    for (int i = 0; i < (UIFx::ReduceMotion() ? 6 : 16); i++) {
        float side = x + Random::Range(-1.f, 1.f) * width * 0.42f;
        float delay = Random::Range(0.05f, life - 0.55f);
        float length = height * Random::Range(0.14f, 0.28f);
        float speed = height * Random::Range(1.1f, 1.7f);
        float thick = width * Random::Range(0.1f, 0.2f);
        Fx& streak = NewFx(ProcSprites::PillarStreak(), side, y, 1, WithAlpha(light, 0.85f), life, true, order);
        Vec2 own = streak.Sr->Size();
        streak.Fade(0);
        streak.Step = [=, start = Vec2{side, y + length / 2}, size = Vec2{thick / own.x, length / own.y}](Fx& f,
                                                                                                          float k) {
            Moment m(f, k);
            float a = m.t - delay;
            if (a < 0 || a > 0.5f) return f.Fade(0);
            f.Tr().scale = size;
            f.MoveTo(start + Vec2{0, 0.75f * speed * a});
            f.Fade(std::sin(2 * Pi * a) * m.fade);
        };
    }
}

// Two strands of light wind around the pillar.
void BattleView::PillarStrands(Vec2 foot, float height, float width, const Color& light, float life, int behind,
                               int front) {
    int n = UIFx::ReduceMotion() ? 4 : 8;
    for (int i = 0; i < 2 * n; i++) {
        int strand = i / n;
        float phase = float(i % n) / float(n);
        Color c = strand == 0 ? WithAlpha(light, 1) : Color{1, 0.86f, 0.45f, 1};
        NewFx(ProcSprites::Glow(32, 1.5f), foot.x, foot.y, 0.3f * width, c, life, true, front).Step = [=](Fx& f,
                                                                                                          float k) {
            Moment m(f, k);
            float h = phase + 0.55f * m.t;
            h -= std::floor(h);
            float angle = 2.6f * m.t + 4.4f * Pi * h + Pi * float(strand), near = std::cos(angle);
            f.MoveTo(foot +
                     Vec2{(1 - 0.35f * h) * std::sin(angle) * width * 0.95f * m.thin, m.grow * h * height * 0.9f});
            f.Scale((0.75f + 0.3f * near) * (1 - 0.3f * h));
            f.Sr->order = SortBase + (near >= 0 ? front : behind);
            f.Fade((0.65f + 0.35f * near) * Clamp01(h / 0.1f) * Clamp01((1 - h) / 0.2f) * m.fade);
        };
    }
}

}  // namespace Veltrane::Battle
