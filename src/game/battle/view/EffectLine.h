#pragma once

#include <span>
#include <string_view>

#include "battle/view/BattleView.h"

namespace Veltrane::Battle {

// What an effect is called with.
struct EffectCue {
    Vec2 at;
    Color tint;         // of its element
    bool plain = true;  // without one
    float strength = 1;
};

// The notation in which most effects are written: each line is one thing that is seen, felt or heard. Heights are from
// the point of the effect, sizes in units of the world.
struct EffectLine {
    enum class Does { Layer, Shockwave, Burst, Spark, Dust, Puff, Bolt, Shake, Beat, Punch, Sound };
    enum class Hue { Own, Event, Element };  // its own, that of the event, that of the event if it has an element
    using Motion = void (*)(BattleView::Fx& f, float k, Vec2 start);

    Does does = Does::Layer;
    std::string_view name;            // of the art or the sound
    Sprite (*otherwise)() = nullptr;  // in place of missing art; without it the layer is left out
    Vec2 at;
    float size = 1, life = 0;
    int order = 0;
    float from = 0, to = 0;  // the share of its size at which it begins and ends, fading; 0: it stays as it is
    Color color;
    Hue hue = Hue::Own;
    bool additive = true;
    float least = 0;  // grows with the strength, which counts as at least this much; 0: it does not
    float climb = 0;  // how far it moves up over its life
    Ease pace = Ease::Linear;
    float angle = 0, delay = 0;
    Motion motion = nullptr;
    float pitch = 1;
    float in = 0, hold = 0, lean = 0;  // a punch: seconds towards the place and there, and how far it leans to it
    std::string_view needs, lacks;     // art without or with which the line is left out

    constexpr EffectLine With(auto EffectLine::*field, auto value) const {
        EffectLine changed = *this;
        changed.*field = value;
        return changed;
    }
    constexpr EffectLine Or(Sprite (*shape)()) const { return With(&EffectLine::otherwise, shape); }
    constexpr EffectLine Tint(const Color& c) const { return With(&EffectLine::color, c); }
    constexpr EffectLine Tint(uint32_t rgb) const { return Tint(Color::Rgb(rgb)); }
    constexpr EffectLine OfEvent() const { return With(&EffectLine::hue, Hue::Event); }
    constexpr EffectLine OfElement() const { return With(&EffectLine::hue, Hue::Element); }
    constexpr EffectLine Solid() const { return With(&EffectLine::additive, false); }
    constexpr EffectLine Grows(float atLeast) const { return With(&EffectLine::least, atLeast); }
    constexpr EffectLine Climbs(float far, Ease how = Ease::Linear) const {
        return With(&EffectLine::climb, far).With(&EffectLine::pace, how);
    }
    constexpr EffectLine Turned(float degrees) const { return With(&EffectLine::angle, degrees); }
    constexpr EffectLine Moves(Motion how) const { return With(&EffectLine::motion, how); }
    constexpr EffectLine After(float seconds) const { return With(&EffectLine::delay, seconds); }
    constexpr EffectLine If(std::string_view art) const { return With(&EffectLine::needs, art); }
    constexpr EffectLine IfNo(std::string_view art) const { return With(&EffectLine::lacks, art); }
};

// The lines of an effect; none for one that is unknown or has only code of its own.
std::span<const EffectLine> LinesOf(std::string_view effect);

}  // namespace Veltrane::Battle
