#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <variant>

#include "core/Names.h"

namespace Veltrane::Core {

struct Culture {
    char group, decimal;
};
inline constexpr Culture InvariantCulture{',', '.'};

// A value for a placeholder.
struct TextArg {
    std::variant<int64_t, double, float, std::string> value;

    template <std::integral T>
    TextArg(T number) : value(int64_t(number)) {}
    TextArg(double number) : value(number) {}
    TextArg(float number) : value(number) {}
    template <std::convertible_to<std::string_view> T>
    TextArg(const T& text) : value(std::string(std::string_view(text))) {}
};

namespace NumberText {

// Patterns: "0", "00", "#,0", "0.#", "0.##", "0.###", "+0;-0". Halves are rounded away from zero on the value's 15
// significant digits (7 for a float), so that 0.125 becomes 0.13.
std::string Write(double value, std::string_view pattern, Culture culture = InvariantCulture);
std::string Write(float value, std::string_view pattern, Culture culture = InvariantCulture);
std::string Write(int64_t value, std::string_view pattern, Culture culture = InvariantCulture);

// Fills "{0}" and "{0:0.#}". Throws Failure for a malformed format or an argument that is not there.
std::string Fill(std::string_view format, std::initializer_list<TextArg> args, Culture culture = InvariantCulture);

}  // namespace NumberText

}  // namespace Veltrane::Core
