#pragma once

#include <atomic>
#include <cstdint>
#include <memory>

namespace Veltrane::Engine {

// Samples on their way from a decoder, on a thread of its own, to the mixer. A short clip lies here as a whole and may
// be heard by many; a long one passes through in parts, loop after loop, for one voice.
struct SoundData {
    static constexpr int64_t Abandoned = int64_t(1) << 62;

    SoundData(int channelCount, int64_t room, bool isWhole)
        : channels(channelCount),
          frames(room),
          whole(isWhole),
          samples(std::make_unique_for_overwrite<int16_t[]>(size_t(room * channelCount))) {}

    const int channels;
    const int64_t frames;  // for which there is room
    const bool whole;
    const std::unique_ptr<int16_t[]> samples;
    std::atomic<int64_t> ready = 0;   // frames decoded since the start
    std::atomic<int64_t> passed = 0;  // frames that may be overwritten

    void Append(const int16_t* from, int64_t count);  // waits for room
    void Finish(int64_t length);                      // the rest is silence
    void Pass(int64_t frame);                         // those before it were heard
    void WaitFor(int64_t frame) const;                // until all before it are decoded
};

}  // namespace Veltrane::Engine
