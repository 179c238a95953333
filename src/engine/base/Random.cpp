#include "engine/base/Random.h"

#include <random>

namespace Veltrane::Engine::Random {

static std::mt19937& Source() {
    static std::mt19937 source{std::random_device()()};
    return source;
}

void Seed(unsigned seed) {
    Source().seed(seed);
}

float Value() {
    return float(Source()() >> 8) / float(1 << 24);
}

float Range(float from, float to) {
    return from + (to - from) * Value();
}

int Range(int from, int toExclusive) {
    if (toExclusive <= from) return from;
    return from + int(Source()() % unsigned(toExclusive - from));
}

Vec2 InDisc() {
    float angle = Range(0.f, 6.2831853f), away = std::sqrt(Value());
    return {away * std::cos(angle), away * std::sin(angle)};
}

}  // namespace Veltrane::Engine::Random
