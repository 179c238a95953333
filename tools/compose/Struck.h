// Everything plucked or struck: a set of partials that die away, with a pitch that may bend.
#pragma once
#include "Dsp.h"

namespace Veltrane::Compose {

struct Partial {
    double hz, gain, decay;  // decay: seconds to fall by 60 dB
    double rise = 0;         // seconds to bloom, for gongs
};

// `bend` gives the shift of pitch in half tones.
Mono Ring(const std::vector<Partial>& partials, double seconds, const Curve& bend = {});

// A plucked string on a wooden body.
struct String {
    double sustain;   // decay of the open string's ground tone at 220 Hz, in seconds
    double damping;   // how much faster high partials die
    double point;     // where it is plucked, as a part of its length
    double hardness;  // hertz up to which a strong pluck excites it
    double knock;     // level of the body's own sound
    double nail;      // level of the plectrum's noise
    std::vector<Partial> body;
};
Mono Pluck(const String& string, double pitch, double force, double seconds, Random& random, const Curve& bend = {});

namespace Voice {
extern const String Guzheng, Flageolet, Pipa, Konghou, Ruan;
}

// Metal and wood: ratios to the ground tone.
struct Shape {
    std::vector<Partial> partials;
    double scatter = 0;  // random share by which the partials differ
    double glide = 0;    // half tones by which the pitch moves after the blow, as in opera gongs
};
Mono Strike(const Shape& shape, double hz, double force, double seconds, Random& random, const Curve& bend = {});

namespace Voice {
extern const Shape Bell, SmallBell, Chime, Tine, Bowl, Wood, Clay, Glass, Blade, Gong, HandGong;
}

}  // namespace Veltrane::Compose
