// Instruments whose tone is held: flutes and bowed strings, played as one line with real slurs.
#pragma once
#include <array>
#include "Dsp.h"
#include "Tone.h"

namespace Veltrane::Compose {

struct Singer {
    std::vector<double> harmonics;            // decibels of the first partials in a strong tone; the last step repeats
    double softer;                            // decibels an octave that a weak tone loses
    double ceiling;                           // hertz above which partials fade
    std::vector<std::array<double, 3>> body;  // resonances: hertz, width in octaves, decibels
    double noise, noiseHz;                    // level and middle of breath or bow noise
    double attack, release, glide;            // seconds
    double vibrato, speed, swell;             // half tones, hertz, share of loudness
    double grain = 0;                         // decibels by which a wooden body colours each tone differently
};
namespace Voice {
extern const Singer Dizi, Xiao, Erhu, Suona, Folk;
Singer Throat(double first, double second, double noise,
              double glide);  // a person on one vowel, given by its two main resonances
}  // namespace Voice

Mono Sing(const Singer& singer, const std::vector<Tone>& line, Random& random);

}  // namespace Veltrane::Compose
