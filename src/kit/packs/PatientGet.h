#pragma once

#include <memory>
#include <string>

#include "core/Names.h"
#include "engine/base/Sequence.h"

namespace Veltrane::Platform {

struct PatientAnswer {
    bool ok = false;
    int status = 0;
    std::string body;
};

// Asks up to three times, with growing pauses. `seconds` and `most` bytes are the limits of each try; `trust404`: who
// says that there is no such file is not asked again.
Sequence PatientGet(std::string url, double seconds, bool trust404, std::shared_ptr<PatientAnswer> answer,
                    size_t most = 32 << 20);

}  // namespace Veltrane::Platform
