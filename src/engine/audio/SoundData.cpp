#include "engine/audio/SoundData.h"

#include <algorithm>

namespace Veltrane::Engine {

void SoundData::Append(const int16_t* from, int64_t count) {
    int64_t at = ready;
    for (int64_t gone; (gone = passed) + frames < at + count;) passed.wait(gone);
    while (count > 0) {
        const int64_t place = at % frames;
        const int64_t part = std::min(count, frames - place);
        std::copy_n(from, part * channels, samples.get() + place * channels);
        from += part * channels;
        at += part;
        count -= part;
    }
    ready.store(at, std::memory_order_release);
    ready.notify_all();
}

void SoundData::Finish(int64_t length) {
    const int16_t silence[1024] = {};
    while (ready < length && passed != Abandoned) Append(silence, std::min<int64_t>(512, length - ready));
}

// Waking the decoder costs the mixer a moment, so it is done for a good piece at a time.
void SoundData::Pass(int64_t frame) {
    if (whole || frame - passed.load(std::memory_order_relaxed) < frames / 8) return;
    passed.store(frame, std::memory_order_release);
    passed.notify_one();
}

void SoundData::WaitFor(int64_t frame) const {
    for (int64_t now; (now = ready) < frame;) ready.wait(now);
}

}  // namespace Veltrane::Engine
