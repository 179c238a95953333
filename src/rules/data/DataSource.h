#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "core/Names.h"

namespace Veltrane::Data {
// Where the texts of data files come from: a downloaded set may replace what is built in.
struct DataSource {
    static inline std::function<std::string(std::string_view path)> Override;

    static std::string Text(std::string_view path);  // empty when there is none
};
}  // namespace Veltrane::Data
