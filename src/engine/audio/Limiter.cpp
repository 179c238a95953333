#include "engine/audio/Limiter.h"

#include <algorithm>
#include <cmath>

namespace Veltrane::Engine {

namespace {

constexpr float Ceiling = .89f;   // -1 dB
constexpr float Recovery = .01f;  // a block: from half to full in a quarter of a second

}  // namespace

void Limiter::Pass(Frames& stereo) {
    float peak = 0;
    for (float x : stereo) peak = std::max(peak, std::abs(x));
    const float allowed = peak > Ceiling ? Ceiling / peak : 1;
    const float next = std::min({_allowed, allowed, _gain + Recovery});

    std::swap(stereo, _held);
    const float change = (next - _gain) / float(Block);
    if (next < 1 || _gain < 1)
        for (size_t i = 0; i < stereo.size(); i++) stereo[i] *= _gain + change * float(i / 2);
    _gain = next;
    _allowed = allowed;
}

}  // namespace Veltrane::Engine
