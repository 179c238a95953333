#include "Effects.h"
#include <algorithm>
#include "Measure.h"

namespace Veltrane::Compose {

void Effect::Add(const Mono& sound, double at, double decibels, double pan) {
    Compose::Add(_dry, sound, at, Gain(decibels), pan);
}

void Effect::Add(const Stereo& sound, double at, double decibels) {
    Compose::Add(_dry, sound, at, Gain(decibels));
}

void Effect::Add(const Player& player, const std::vector<Tone>& tones, double at, double decibels) {
    Add(Render(player, tones, random), at, decibels);
}

void Effect::Strike(const Shape& shape, double hz, double force, double seconds, double at, double decibels,
                    double pan) {
    Add(Compose::Strike(shape, hz, force, seconds, random), at, decibels, pan);
}

void Effect::Run(const Shape& shape, const std::vector<int>& steps, double at, double every, double decibels,
                 double seconds) {
    for (int step : steps) {
        Strike(shape, Hertz(FiveTone(step)), random.Between(.6, .8), seconds, at, decibels, .5 * random.Next());
        at += every;
    }
}

void Effect::Shards(const Shape& shape, int count, double seconds, double low, double high, double decibels) {
    for (int i = 0; i < count; i++) {
        double at = seconds * std::pow(random.Between(0, 1), 2);
        Strike(shape, random.Between(low, high), random.Between(.2, .9), .5, at, decibels - 8 * at / seconds,
               .7 * random.Next());
    }
}

void Effect::PutInRoom(const Room& room, double decibels) {
    Compose::Add(_dry, Answer(_dry, room), 0, Gain(decibels));
}

// Cuts the silent end or what lasts too long, sets the loudness and rounds off peaks.
Stereo Effect::Finish(double lufs, double seconds) {
    Scale(_dry, Gain(lufs - Loudest(_dry)));
    size_t end = _dry.Size();
    while (end > 1 && std::abs(_dry.left[end - 1]) + std::abs(_dry.right[end - 1]) < .008) end--;
    const bool tooLong = end > Samples(seconds);
    _dry.Resize(tooLong ? Samples(seconds) : end);
    Fade(_dry, 0, tooLong ? seconds * .6 : std::min(.2, double(end) / Rate / 4));
    double top = Gain(-2);
    for (Mono* side : {&_dry.left, &_dry.right})
        for (float& x : *side)
            if (std::abs(x) > top * .6)
                x = float(std::copysign(top * (.6 + .4 * std::tanh((std::abs(x) / top - .6) / .4)), x));
    return std::move(_dry);
}

std::vector<Tone> Strum(std::initializer_list<double> pitches, double at, double force, double spread) {
    std::vector<Tone> out;
    for (double pitch : pitches) out.push_back({at + spread * double(out.size()), 1.4, pitch, force});
    return out;
}

std::vector<Tone> Glide(int first, int count, double every, double force) {
    std::vector<Tone> out;
    for (int i = 0; i < count; i++) out.push_back({i * every, .4, FiveTone(first + i), force * (.6 + .4 * i / count)});
    return out;
}

Stereo Perform(const Recipe& recipe) {
    Effect effect(recipe.name);
    recipe.make(effect);
    return effect.Finish(recipe.lufs, recipe.seconds);
}

std::vector<Recipe> Recipes() {
    std::vector<Recipe> out = MenuEffects();
    std::ranges::move(CombatEffects(), std::back_inserter(out));
    return out;
}

}  // namespace Veltrane::Compose
