#pragma once

#include <cstdint>
#include <string>

#include "core/Names.h"
#include "engine/base/JsonReader.h"

namespace Veltrane::Save {

// A whole number that never stands in memory as it is, so that searching memory for an amount finds nothing.
struct MaskedAmount {
    MaskedAmount() : MaskedAmount(0) {}
    MaskedAmount(int64_t amount) { *this = amount; }
    MaskedAmount& operator=(int64_t amount);
    operator int64_t() const { return int64_t(_hidden ^ _mask); }
    MaskedAmount& operator+=(int64_t amount) { return *this = *this + amount; }
    MaskedAmount& operator-=(int64_t amount) { return *this = *this - amount; }

    friend void WriteJson(std::string& out, const MaskedAmount& amount) { out += std::to_string(int64_t(amount)); }
    friend void ReadJson(JsonReader& json, MaskedAmount& amount) {
        if (!json.TakeNull()) amount = json.Number<int64_t>();
    }

private:
    uint64_t _hidden, _mask;
};

}  // namespace Veltrane::Save
