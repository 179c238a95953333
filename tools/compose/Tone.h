// One note as a player plays it.
#pragma once

namespace Veltrane::Compose {

struct Tone {
    double at, length;  // seconds
    double pitch;       // MIDI pitch
    double force;       // 0 to 1: louder and brighter
    enum Start { Breath, Slur, Slide } start = Breath;
};

}  // namespace Veltrane::Compose
