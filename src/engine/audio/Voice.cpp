#include "engine/audio/Voice.h"

#include <algorithm>

#include "engine/audio/Limiter.h"

namespace Veltrane::Engine {

// A smooth curve from b to c, which lie between a and d.
static float Between(float a, float b, float c, float d, float share) {
    const float slope = (c - a) / 2;
    const float bend = a - 2.5f * b + 2 * c - d / 2;
    const float twist = (d - a) / 2 + 1.5f * (b - c);
    return ((twist * share + bend) * share + slope) * share + b;
}

void Voice::Mix(std::span<float> stereo, int64_t clock) {
    const int64_t frames = int64_t(stereo.size()) / 2;
    const int64_t before = std::clamp<int64_t>(start - clock, 0, frames);
    const int64_t count = frames - before;
    if (!playing || count == 0) return;
    if (!data || data->ready.load(std::memory_order_acquire) < Needed(count)) {
        if (data && waits) return;
        gain = 0;
        return Advance(count);
    }
    waits = false;
    float around[(Limiter::Block * FastestPitch + 4) * 2];  // from the sample before the place
    Gather(around, (place % One + step * count) / One + 4);
    const float change = (volume - gain) / float(count);
    float* out = stereo.data() + before * 2;
    for (int64_t i = 0, at = place % One; i < count; i++, at += step, out += 2) {
        gain += change;
        const float* a = around + at / One * 2;
        const float share = float(at % One) / float(One);
        out[0] += gain * Between(a[0], a[2], a[4], a[6], share);
        out[1] += gain * Between(a[1], a[3], a[5], a[7], share);
    }
    gain = volume;
    Advance(count);
}

void Voice::Skip(int64_t frames, int64_t clock) {
    const int64_t before = std::clamp<int64_t>(start - clock, 0, frames);
    if (playing) Advance(frames - before);
}

void Voice::WaitForData(int64_t frames) const {
    if (playing && data) data->WaitFor(Needed(frames));
}

// The data's frame up to which these frames of sound need it.
int64_t Voice::Needed(int64_t frames) const {
    constexpr int64_t headStart = 4096;
    const int64_t last = (place + step * frames) / One + (waits ? headStart : 3);
    return data->whole || !loop ? std::min(last, length) - (data->whole ? 0 : origin) : last - origin;
}

void Voice::Gather(float* stereo, int64_t count) const {
    int64_t at = place / One - 1;
    int64_t frame = at - origin;
    int64_t slot = (frame + data->frames) % data->frames;
    for (; count > 0; count--, at++, frame++, stereo += 2) {
        const int16_t* sample = data->samples.get() + slot * data->channels;
        const bool silent = frame < 0 || (!loop && at >= length);
        stereo[0] = silent ? 0 : float(sample[0]) * (1 / 32768.f);
        stereo[1] = silent ? 0 : float(sample[data->channels - 1]) * (1 / 32768.f);
        if (++slot == data->frames) slot = 0;
    }
}

void Voice::Advance(int64_t frames) {
    place += step * frames;
    if (place >= length * One) {
        if (!loop) playing = false;
        origin -= place / One / length * length;
        place %= length * One;
    }
    if (data) data->Pass(place / One - origin - 1);
}

}  // namespace Veltrane::Engine
