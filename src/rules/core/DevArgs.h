#pragma once

#include <map>
#include <string>
#include <string_view>

#include "core/Names.h"

namespace Veltrane::Core {

// What developers set for a run. Players' builds set nothing.
struct DevArgs {
    static inline std::map<std::string, std::string, std::less<>> given;

    static std::string Get(std::string_view name) {
        auto value = given.find(name);
        return value == given.end() ? "" : value->second;
    }
};

}  // namespace Veltrane::Core
