/*
 * Covers the screen with a whirl of light, lets the caller change screens behind it, then fades
 * the light and destroys itself. Play hangs the widget on a layer, and Update drives everything:
 * one frame only to begin, 2.1 seconds of Twist, a single Cover, then a fade of 0.6 seconds. Twist
 * derives its values from one share between 0 and 1, while Fall also reads _t for the streaks.
 */
#include "ui/VortexTransition.h"

#include <cmath>
#include <random>

#include "core/Front.h"
#include "core/Haptics.h"
#include "engine/base/Guarded.h"
#include "engine/base/Maths.h"
#include "ui/Art.h"
#include "ui/ProcSprites.h"
#include "ui/UIKit.h"

namespace Veltrane::UI {

namespace {

constexpr float twistSeconds = 2.1f, fadeSeconds = 0.6f;
constexpr Color warm{1, 0.97f, 0.88f, 1}, light{1, 0.95f, 0.8f, 1};

}  // namespace

void VortexTransition::Play(RectNode* layer, std::function<void()> covered) {
    UIKit::Stretch(UIKit::New("Vortex", layer))->Add<VortexTransition>(std::move(covered));
}

VortexTransition::VortexTransition(std::function<void()> covered) : _covered(std::move(covered)) {
    _playing = this;
    _shot = UIKit::Stretch(UIKit::New("Shot", &rect))->Add<Whirl>();
    _shot->takesTaps = true;
    if (Sprite swirl = Art::Get("UIKit/fx_vortex")) {
        _swirl = UIKit::At(UIKit::Image(&rect, swirl, {1, 1, 1, 0}, false, "Swirl"), 0.5f, 0.5f, 0, 0, 1500, 1500);
        _swirl->aspect = Aspect::Kept;
    }
    MakeStreaks();
    _flash = UIKit::Stretch(UIKit::Image(&rect, ProcSprites::White(), warm.Faded(0), false, "Flash"));
}

// The same pattern every time.
void VortexTransition::MakeStreaks() {
    constexpr int count = 34;
    std::mt19937 source(7);
    // Keeps 24 of the 32 random bits, as many as a float holds exactly, so the result stays below
    // 1.
    auto draw = [&source] { return float(source() >> 8) / float(1 << 24); };
    for (int i = 0; i < count; i++) {
        float width = 220 + 260 * draw();
        float height = 6 + 8 * draw();
        float angle = 2 * Pi * draw();
        float start = 900 + 500 * draw();
        float speed = 0.8f + 0.8f * draw();
        float delay = 1.1f * draw();
        Image* img = UIKit::Image(&rect, ProcSprites::Streak(), light.Faded(0), false, "Streak");
        _streaks.push_back({UIKit::At(img, 0.5f, 0.5f, 0, 0, width, height), angle, start, speed, delay});
    }
}

void VortexTransition::Update(float dt) {
    if (!_begun) {  // the screen is caught when this frame is drawn
        _begun = true;
        Front::Sfx("sfx_realm_surge", 0.9f);
        Haptics::Play(Haptics::Kind::Light);
        return;
    }
    // The last twist step returns too, so Cover waits for the next update, after the flash has
    // come up in full.
    if (_t < twistSeconds) {
        _t += dt;
        return Twist(Clamp01(_t / twistSeconds));
    }
    if (!_isCovered) Cover();
    _fade += dt;
    float faded = Clamp01(_fade / fadeSeconds);
    _flash->color.a = 1 - faded * faded;
    if (faded == 1) rect.Destroy();
}

void VortexTransition::Twist(float part) {
    float cube = part * part * part;
    _shot->twirl = {1.2f * part + 17 * cube, 1 + 2.6f * cube, 0.5f * part * part * (3 - 2 * part), 2.4f * cube};
    if (_swirl) {
        _swirl->color.a = 0.8f * Clamp01(1.7f * part);
        _swirl->rect.angle = -620 * cube - 70 * part;
        _swirl->rect.SetScale(0.5f + 2.1f * cube);
    }
    for (const Streak& streak : _streaks) Fall(streak, part);
    // Clear until part 0.74, half at 0.87, full at 1.
    _flash->color.a = Clamp01((part - 0.74f) / 0.26f);
    if (part > 0.8f && !_struck) {
        _struck = true;
        Front::Sfx("sfx_gong", 0.55f);
    }
}

// Inwards, faster and faster, then again from outside.
void VortexTransition::Fall(const Streak& streak, float part) const {
    float passes = streak.speed * (_t - streak.delay);
    if (passes <= 0) return;
    // Only the fraction counts, so a streak starts over after each pass. With speed 1, delay 0.5
    // and _t 2, passes is 1.5 and way 0.5; from a start of 900 the radius is 900 - 870 * 0.25 =
    // 682.5.
    float way = passes - std::floor(passes);
    float radius = streak.start + (30 - streak.start) * way * way;
    streak.img->rect.SetPosition({radius * std::cos(streak.angle), radius * std::sin(streak.angle)});
    streak.img->rect.angle = streak.angle * 180 / Pi;
    // The sine is zero at both ends of a pass, which hides the jump from the centre back outside.
    streak.img->color.a = 0.75f * std::sin(Pi * way) * Clamp01(2 * part);
}

void VortexTransition::Cover() {
    _isCovered = true;
    _flash->color.a = 1;
    Guarded("[Vortex]", _covered);
    // The old picture must go before the flash fades, or it would show instead of the new screen.
    _shot->rect.SetActive(false);
    if (_swirl) _swirl->rect.SetActive(false);
    for (const Streak& streak : _streaks) streak.img->rect.SetActive(false);
    Haptics::Play(Haptics::Kind::Heavy);
}

}  // namespace Veltrane::UI
