#include "core/Rng.h"

#include <chrono>

namespace Veltrane::Core {

namespace {

uint32_t fixedSeed = 0, seedsGiven = 0;

float Weight(float w) {
    return w < 0 ? 0 : w;
}

}  // namespace

uint32_t Rng::NextU() {
    _s ^= _s << 13;
    _s ^= _s >> 17;
    _s ^= _s << 5;
    return _s;
}

float Rng::Value() {
    return float(NextU() & 0xFFFFFF) * 0x1p-24f;
}

int Rng::Range(int min, int maxExclusive) {
    if (maxExclusive <= min) return min;
    uint32_t span = uint32_t(maxExclusive) - uint32_t(min);
    return int(uint32_t(min) + NextU() % span);
}

float Rng::Range(float a, float b) {
    return (b - a) * Value() + a;
}

int Rng::Weighted(std::span<const float> weights) {
    float sum = 0;
    for (float w : weights) sum += Weight(w);
    if (!(sum > 0)) return 0;
    float left = sum * Value();
    for (size_t i = 0; i < weights.size(); ++i) {
        left -= Weight(weights[i]);
        if (left <= 0) return int(i);
    }
    return int(weights.size()) - 1;
}

int Rng::NewSeed(int salt) {
    if (fixedSeed) return int(seedsGiven++ * 104729u + uint32_t(salt) * 7919u + fixedSeed * 31u + 104729u);
    auto ticks = std::chrono::steady_clock::now().time_since_epoch();
    return int(uint32_t(salt) ^ uint32_t(std::chrono::duration_cast<std::chrono::milliseconds>(ticks).count()));
}

bool Rng::Repeats() {
    return fixedSeed != 0;
}

void Rng::Reseed(int seed) {
    fixedSeed = uint32_t(seed);
    seedsGiven = 0;
}

}  // namespace Veltrane::Core
