// Sounds without fixed pitch: air, water, fire, crowds of small noises. For ambience and effects.
#pragma once
#include "Dsp.h"

namespace Veltrane::Compose {

enum class Colour { White, Pink, Brown };
Mono Noise(double seconds, Colour colour, Random& random);

// Noise through one resonance whose pitch and loudness move.
Mono Air(double seconds, Colour colour, const Curve& hz, double q, const Curve& level, Random& random);

// One pure tone whose pitch and loudness move.
Mono PureTone(double seconds, const Curve& hz, const Curve& level);

// Many tiny clicks, `density` a second, each of its own strength: leaves, sparks, sand, rain.
Mono Patter(double seconds, const Curve& density, double hz, double q, double unevenness, Random& random);

// A bubble of `hz` that rises as it closes; water is a crowd of them.
Mono Bubble(double hz, double rise, Random& random);
Mono Water(double seconds, double density, double lowHz, double highHz, Random& random);

Mono Thump(double from, double to, double decay);               // the weight of a blow: a tone that falls quickly
Mono Burst(double hz, double q, double decay, Random& random);  // its edge: a short band of noise
Mono Whoosh(double seconds, double low, double high, double q, Random& random,
            double top = .45);  // something passes quickly
Mono Reversed(Mono sound);

// Ready curves.
Curve Steady(double value);
Curve Sweep(double from, double to, double seconds, double bend = 1);  // even steps of pitch; bend > 1 starts slowly
Curve Hit(double attack, double decay);                                // falls by 60 dB in `decay`
Curve Arch(double seconds, double top = .5);                           // rises to 1 at the share `top`, then falls to 0
Curve Wander(double low, double high, double speed, Random& random, double seconds);  // returns to its start

}  // namespace Veltrane::Compose
