// Short sounds, each a few layers put on top of each other. They answer at once: what they belong to has just been
// seen.
#pragma once
#include <string>
#include "Music.h"

namespace Veltrane::Compose {

class Effect {
    Stereo _dry;

public:
    Random random;
    explicit Effect(std::string_view name) : random(name) {}
    void Add(const Mono& sound, double at = 0, double decibels = 0, double pan = 0);
    void Strike(const Shape& shape, double hz, double force, double seconds, double at = 0, double decibels = 0,
                double pan = 0);
    void Add(const Player& player, const std::vector<Tone>& tones, double at = 0, double decibels = 0);
    void Add(const Stereo& sound, double at = 0, double decibels = 0);
    void Run(const Shape& shape, const std::vector<int>& steps, double at, double every, double decibels,
             double seconds);  // steps: see fiveTone
    void Shards(const Shape& shape, int count, double seconds, double low, double high, double decibels);
    void PutInRoom(const Room& room, double decibels);  // puts all layers so far in a room
    Stereo Finish(double lufs, double seconds);
};

std::vector<Tone> Strum(std::initializer_list<double> pitches, double at, double force, double spread = .015);
std::vector<Tone> Glide(int first, int count, double every, double force);  // up the five-tone scale

struct Recipe {
    std::string name;
    double lufs;  // of the loudest tenth of a second
    std::function<void(Effect& effect)> make;
    double seconds = 99;  // after which it has died away: the game has few voices, and fights are full
};
std::vector<Recipe> CombatEffects(), MenuEffects(), Recipes();
Stereo Perform(const Recipe& recipe);

}  // namespace Veltrane::Compose
