#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

#include "core/Names.h"

namespace Veltrane::Meta {

// Knuth's subtractive generator, for what every device must draw alike from a day or a session: market stock,
// auction lots, names. Words wrap at 32 bits.
class SubtractiveRng {
public:
    explicit SubtractiveRng(int seed);

    double NextDouble() { return Next() * (1.0 / Max); }  // in [0, 1)
    int Next(int count) { return int(NextDouble() * count); }

private:
    static constexpr int Max = 2147483647;
    int Next();
    static int Minus(int a, int b) { return int(uint32_t(a) - uint32_t(b)); }

    std::array<int, 56> _table{};  // from 1
    int _first = 0, _second = 21;
};

}  // namespace Veltrane::Meta
