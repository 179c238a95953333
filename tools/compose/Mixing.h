// Rooms and mastering. Everything here works on loops: no step at the loop point.
#pragma once
#include "Dsp.h"

namespace Veltrane::Compose {

struct Room {
    double decay;   // seconds to fall by 60 dB, at 500 Hz
    double delay;   // seconds before the room answers
    double bright;  // hertz above which the answer dies sooner
};
extern const Room Hall, Valley, Cave, Chamber;

Stereo Answer(const Stereo& sound, const Room& room);  // the room alone, longer than the sound by its decay

// Moves the octaves of a loop half way to the balance of well mastered music, by 5 dB at most.
void Equalise(Stereo& loop);

// Evens out loudness in a loop: `share` 0 leaves it, 1 makes it flat.
void Compress(Stereo& loop, double share);

// The two ends of a loop are coded apart, so it should begin at a quiet moment: the quietest one of its last `within`
// seconds.
void StartQuietly(std::vector<Stereo>& layers, double within);

// Brings the first sound to `lufs`, any further one 4 dB below, and keeps each and their sum under `ceiling` dBTP.
void Master(std::vector<Stereo>& layers, double lufs, double ceiling = -2);

}  // namespace Veltrane::Compose
