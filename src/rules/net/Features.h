#pragma once

#include <set>
#include <string>
#include <string_view>

#include "core/Names.h"
#include "engine/base/Signal.h"

namespace Veltrane::Net {

// What a game server has switched off for the moment. It says so with every answer.
struct Features {
    static constexpr std::string_view Header = "X-Off";

    static inline Signal<> Changed;

    static void Heard(std::string_view header);  // empty when the answer had none
    static bool IsOn(std::string_view id) { return !Off().contains(id); }
    static const std::set<std::string, std::less<>>& Off();
    static std::string OffText();
};

}  // namespace Veltrane::Net
