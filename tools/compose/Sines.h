// Many sine waves at once: the partials of a tone.
#pragma once
#include "Dsp.h"

namespace Veltrane::Compose {

class Sines {
    std::vector<double> _angle, _fall;
    Mono _re, _im, _turnRe, _turnIm, _level, _slope;
    size_t _alive;

public:
    explicit Sines(size_t count);
    size_t Size() const { return _alive; }
    void Set(size_t k, double hz, double fall = 1);        // fall: what is left of the wave after one sample
    void Tune(double shift = 1);                           // multiplies what was set; has to come before the first Run
    void Aim(size_t k, double level, size_t samples = 0);  // reached after so many samples, or at once
    void Run(float* out, size_t samples);
    void Forget();  // leaves out the last partials once they have died away
};

}  // namespace Veltrane::Compose
