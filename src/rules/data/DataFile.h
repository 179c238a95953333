#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "data/DisplayText.h"

namespace Veltrane::Data {
// The JSON form of one of the five data records. Each is instantiated in a .cpp of its own, as it compiles slowly.
template <class Db>
struct DataFile {
    static void Read(std::string_view json, Db& db);
    static std::string Write(const Db& db);
    static void EachText(Db& db, const std::function<void(DisplayText&)>& visit);
};
}  // namespace Veltrane::Data
