// The players: which sound each one has, where it sits in the room and what it can play.
#pragma once
#include <map>
#include <variant>
#include "Foley.h"
#include "Sampled.h"
#include "Sung.h"

namespace Veltrane::Compose {

struct Stroke {
    std::variant<Patch, const Shape*, Event> voice;
    double pitch, force;
};
using Kit = std::map<char, std::vector<Stroke>>;  // one letter may sound several strokes at once

struct Player {
    const char* name;
    std::variant<const Singer*, const String*, const Shape*, const Kit*, Patch> voice;
    double level;                // decibels
    double pan = 0;              // -1 left, 1 right
    double room = .3;            // share that goes to the room
    double lowCut;               // hertz
    double air = 0;              // decibels added above 4000 Hz
    double early = 0;            // seconds by which a slow attack must come before the beat
    double ring = 0;             // seconds a string rings on after its note
    double low = 0, high = 127;  // MIDI pitches between which it plays melodies
    double breath = 0;           // seconds it can go on without a rest; 0 if it needs none
    int people = 1;              // singers who never quite agree
    bool backwards = false;      // plucked tones swell up to their beat
};

extern const Player Dizi, Xiao, Erhu, Suona, Folk, Guzheng, GuzhengBack, Flageolet, Pipa, Konghou, Ruan;
extern const Player Bell, ToyBells, Chime, MusicBox, Bowl, Gong;
extern const Player Violins, Strings, LowStrings, Spiccato, Pizzicato, Tremolo, Choir, Horns, Brass, Bassoon;
extern const Player Drums, LeftDrums, RightDrums;

Stereo Render(const Player& player, const std::vector<Tone>& tones, Random& random);

}  // namespace Veltrane::Compose
