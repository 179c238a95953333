// Sampled sections of the orchestra and drums, played by FluidSynth from a sound font.
#pragma once
#include <compare>
#include "Dsp.h"
#include "Tone.h"

namespace Veltrane::Compose {

struct Patch {
    int bank, program;
    double skip = 0;  // seconds left out at the start of each sample, for short bow strokes
    auto operator<=>(const Patch&) const = default;
};

// A tone of length 0 rings out by itself.
Stereo Play(Patch patch, const std::vector<Tone>& tones);

}  // namespace Veltrane::Compose
