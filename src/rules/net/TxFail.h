#pragma once

#include <stdexcept>
#include <string>

#include "core/Names.h"

namespace Veltrane::Net {

// Refuses the running command; the word tells the caller why.
struct TxFail : std::runtime_error {
    explicit TxFail(const std::string& code) : std::runtime_error(code), Code(code) {}
    std::string Code;
};

}  // namespace Veltrane::Net
