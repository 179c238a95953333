#include "save/MaskedAmount.h"

#include <random>

namespace Veltrane::Save {

MaskedAmount& MaskedAmount::operator=(int64_t amount) {
    static std::mt19937_64 masks(std::random_device{}());
    _mask = masks();
    _hidden = uint64_t(amount) ^ _mask;
    return *this;
}

}  // namespace Veltrane::Save
