#include "engine/audio/Voice.h"

#include <algorithm>

namespace Veltrane::Engine {

void Voice::Mix(std::span<float> stereo, int64_t clock) {
    const int64_t frames = int64_t(stereo.size()) / 2;
    const int64_t before = std::clamp<int64_t>(start - clock, 0, frames);
    if (!playing || before == frames) return;
    if (!data || !Decoded(frames)) {
        if (data && waits) return;
        gain = 0;
        return Advance(frames - before);
    }
    waits = false;
    const float change = (volume - gain) / float(frames - before);
    for (float* out = stereo.data() + before * 2; out != stereo.data() + frames * 2 && playing; out += 2) {
        gain += change;
        const int64_t at = place / One;
        const float share = float(place % One) / float(One);
        const float left = Between(at, share, 0);
        out[0] += gain * left;
        out[1] += gain * (data->channels == 2 ? Between(at, share, 1) : left);
        Advance(1);
    }
    gain = volume;
}

void Voice::Skip(int64_t frames, int64_t clock) {
    const int64_t before = std::clamp<int64_t>(start - clock, 0, frames);
    if (playing) Advance(frames - before);
}

void Voice::Advance(int64_t frames) {
    place += step * frames;
    if (place < length * One) return;
    if (loop)
        place %= length * One;
    else
        playing = false;
}

bool Voice::Decoded(int64_t frames) const {
    constexpr int64_t lead = 4096;  // a head start for the decoder
    const int64_t needed = (place + step * frames) / One + (waits ? lead : 2);
    return data->ready.load(std::memory_order_acquire) >= std::min(needed, length);
}

// A smooth curve through the two samples around and the two beyond.
float Voice::Between(int64_t at, float share, int channel) const {
    auto sample = [&](int64_t i) {
        if (i < 0 || i >= length) {
            if (!loop) return 0.f;
            i += i < 0 ? length : -length;
        }
        return float(data->samples[size_t(i * data->channels + channel)]) * (1 / 32768.f);
    };
    const float b = sample(at);
    if (share == 0) return b;
    const float a = sample(at - 1), c = sample(at + 1), d = sample(at + 2);
    const float slope = (c - a) / 2;
    const float bend = a - 2.5f * b + 2 * c - d / 2;
    const float twist = (d - a) / 2 + 1.5f * (b - c);
    return ((twist * share + bend) * share + slope) * share + b;
}

}  // namespace Veltrane::Engine
