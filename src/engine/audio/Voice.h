#pragma once

#include <cstdint>
#include <memory>
#include <span>

#include "engine/audio/SoundData.h"

namespace Veltrane::Engine {

// One sound on its way through a clip. Places are whole numbers of 2^-32 samples: voices that start together at one
// pitch stay together for good.
struct Voice {
    static constexpr int64_t One = int64_t(1) << 32;
    static constexpr int FastestPitch = 4;

    std::shared_ptr<SoundData> data;  // none: time passes in silence
    int64_t length = 0;               // of the clip
    int64_t place = 0;
    int64_t origin = 0;  // the place at hand, less this, is the frame of the data
    int64_t step = One;
    int64_t start = 0;   // frame of the audio clock
    bool waits = false;  // for its first samples to be decoded
    bool playing = false;
    bool loop = false;
    float volume = 1;  // asked for
    float gain = 0;    // reached

    void Mix(std::span<float> stereo, int64_t clock);  // adds its sound, on the way from its gain to its volume
    void Skip(int64_t frames, int64_t clock);
    void WaitForData(int64_t frames) const;

private:
    int64_t Needed(int64_t frames) const;
    void Gather(float* stereo, int64_t count) const;
    void Advance(int64_t frames);
};

}  // namespace Veltrane::Engine
