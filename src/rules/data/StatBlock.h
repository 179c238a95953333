#pragma once
#include <array>
#include <string>
#include <vector>

#include "data/Stat.h"

namespace Veltrane::Data {
struct StatKV {
    std::string k;
    float v = 0;
};

struct StatBlock {
    std::array<float, int(Stat::COUNT)> v{};

    float& operator[](Stat s) { return v[int(s)]; }
    float operator[](Stat s) const { return v[int(s)]; }

    void Add(Stat s, float value) { v[int(s)] += value; }
    void Add(const std::vector<StatKV>& kvs, float mult = 1);
    void AddAll(const StatBlock& o);
    void CopyFrom(const StatBlock& o) { v = o.v; }
    StatBlock Clone() const { return *this; }
    void Clear() { v.fill(0); }
};
}  // namespace Veltrane::Data
