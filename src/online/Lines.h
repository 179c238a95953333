#pragma once

#include <initializer_list>
#include <string>
#include <vector>

#include "core/Loc.h"

namespace Veltrane::Online {

using Lines = std::vector<std::string>;

// For function-local tables: the language is known by the time they are first used.
inline Lines Translated(std::initializer_list<const char*> texts) {
    Lines lines;
    for (const char* text : texts) lines.push_back(Loc::T(text));
    return lines;
}

}  // namespace Veltrane::Online
