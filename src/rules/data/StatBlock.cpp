#include "data/StatBlock.h"

#include "data/StatUtil.h"

namespace Veltrane::Data {
void StatBlock::Add(const std::vector<StatKV>& kvs, float mult) {
    for (const StatKV& kv : kvs) {
        Stat s;
        if (!StatUtil::TryParse(kv.k, s)) continue;
        float amount = kv.v * mult;
        v[int(s)] += amount;
    }
}

void StatBlock::AddAll(const StatBlock& o) {
    for (size_t i = 0; i < v.size(); ++i) v[i] += o.v[i];
}
}  // namespace Veltrane::Data
