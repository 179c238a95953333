#pragma once

#include <cstdint>
#include <span>
#include <utility>

#include "core/Names.h"

namespace Veltrane::Core {

// The generator for everything that must repeat from a seed. Every call advances the state once, unless it says so.
class Rng {
public:
    explicit Rng(int seed) : _s(seed ? uint32_t(seed) : 0x9E3779B9u) {}

    uint32_t State() const { return _s; }
    uint32_t NextU();
    float Value();                         // in [0, 1)
    int Range(int min, int maxExclusive);  // an empty range draws nothing
    float Range(float a, float b);
    bool Chance(float p) { return Value() < p; }
    int Weighted(std::span<const float> weights);  // draws nothing when no weight is positive

    template <class List>
    decltype(auto) Pick(List&& list) {
        return list[size_t(Range(0, int(std::size(list))))];
    }
    template <class List>
    void Shuffle(List& list) {
        for (int i = int(std::size(list)) - 1; i >= 1; --i) {
            int j = Range(0, i + 1);
            std::swap(list[size_t(i)], list[size_t(j)]);
        }
    }

    static int NewSeed(int salt);
    static void Reseed(int seed);  // makes the new seeds repeat; 0 lets them vary again
    static bool Repeats();

private:
    uint32_t _s;
};

}  // namespace Veltrane::Core
