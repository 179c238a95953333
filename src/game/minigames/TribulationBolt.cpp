// A bolt of the tribulation, from the cloud to the ground.
#include <cmath>

#include "core/Front.h"
#include "engine/base/Clock.h"
#include "engine/base/Colors.h"
#include "engine/base/Random.h"
#include "minigames/TribulationGame.h"
#include "ui/ProcSprites.h"
#include "ui/Tw.h"

namespace Veltrane::MiniGames {

// Of several in one frame only the first is drawn in full.
void TribulationGame::Bolt(float x) {
    const bool light = _lastBoltFrame == Clock::frame;
    _lastBoltFrame = Clock::frame;
    const float top = x + Random::Range(-20.f, 20.f), bottom = x + Random::Range(-10.f, 10.f);
    const Vec2 foot{bottom, _groundY + 30};
    Jag({top, _colTop + 30}, foot, light || MiniFx::Low() ? 6 : 9, light);
    MiniFx::Pulse(Fx, foot, {0.82f, 0.78f, 1, 0.9f}, 120, 520, 0.35f);
    Scorch(foot);
    if (!light) Thunderclap(x, foot);
}

// A stroke of light with soft edges.
static void Gleam(RectNode* layer, Vec2 a, Vec2 b, float width, const Color& color, float seconds) {
    Image* stroke = MiniFx::FadingSegment(layer, a, b, width, color, seconds, true);
    stroke->sprite = ProcSprites::SoftPill();
    stroke->additive = 0.7f;
}

void TribulationGame::Jag(Vec2 from, Vec2 foot, int segments, bool light) {
    const bool low = MiniFx::Low();
    Vec2 last = from;
    for (int i = 1; i <= segments; i++) {
        Vec2 next = from + (foot - from) * (float(i) / float(segments));
        if (i < segments) next.x += Random::Range(-0.28f, 0.28f) * _laneW;
        Gleam(Fx.Get(), last, next, 96, {0.62f, 0.55f, 1, 0.45f}, 0.34f);
        if (!light && !low) Gleam(Fx.Get(), last, next, 30, {0.9f, 0.88f, 1, 0.5f}, 0.3f);
        MiniFx::FadingSegment(Fx, last, next, 11, Colors::White, 0.26f, true)->additive = 1;
        if (!light && i >= 2 && i <= (low ? 4 : 7) && Random::Value() < 0.35f) {
            const float aside = Random::Range(-130.f, 130.f), down = Random::Range(80.f, 190.f);
            MiniFx::FadingSegment(Fx, next, next + Vec2{aside, -down}, 9, {0.88f, 0.82f, 1, 0.9f}, 0.2f, true);
        }
        last = next;
    }
}

void TribulationGame::Scorch(Vec2 foot) {
    auto* soot =
        MiniFx::Img(_groundFx, ProcSprites::Shadow(), Colors::White, foot - Vec2{0, 18}, {0.9f * _laneW, 60}, "Scorch");
    auto* ember = MiniFx::Img(_groundFx, ProcSprites::Glow(64, 1.4f), {0.75f, 0.65f, 1, 0.7f}, foot - Vec2{0, 12},
                              {0.7f * _laneW, 40}, "Ember");
    auto fade = [](Graphic& image, float k) { image.color.a = 1 - k; };
    auto cool = [](Graphic& image, float k) { image.color.a = 0.7f * (1 - k) * (1 - k); };
    MiniFx::Live(soot, 1.4f, fade, Ease::InQuad);
    MiniFx::Live(ember, 1.4f, cool, Ease::InQuad);
}

void TribulationGame::Thunderclap(float x, Vec2 foot) {
    if (const Sprite art = Art::Get("VFX/vfx_thunder")) {
        auto* column = MiniFx::Img(Fx, art, Colors::White, {x, (_colTop + _groundY) / 2},
                                   {1.15f * _laneW, _colTop - _groundY}, "Thunder");
        column->additive = 0.8f;
        MiniFx::Live(column, 0.3f,
                     [](Graphic& image, float k) { image.color.a = (1 - k) * (0.7f + 0.3f * std::sin(50 * k)); });
    }
    if (const Sprite art = Art::Get("VFX/fx_thunderhit")) {
        auto* hit = MiniFx::Img(Fx, art, Colors::White, foot + Vec2{0, 70}, {1.3f * _laneW, 1.4f * _laneW}, "Hit");
        hit->additive = 0.6f;
        MiniFx::Live(hit, 0.4f, [](Graphic& image, float k) {
            image.rect.SetScale(std::lerp(0.7f, 1.1f, Tw::Apply(Ease::OutCubic, k)));
            image.color.a = 1 - k * k;
        });
    }
    MiniFx::Ring(Fx, 10, foot, {0.9f, 0.85f, 1, 0.9f}, 80, 460, 0.45f);
    MiniFx::Burst(Fx, foot, {0.85f, 0.85f, 1, 1},
                  {.speed = 800, .size = 24, .life = 0.5f, .gravity = -1800, .spread = 150});
    Flash({0.85f, 0.85f, 1, 0.28f}, 0.18f);
    Shake(16, 0.25f);
    Front::Sfx("sfx_thunder", 0.8f, Random::Range(0.9f, 1.1f), 0.06f);
}

}  // namespace Veltrane::MiniGames
