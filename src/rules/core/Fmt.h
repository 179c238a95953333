#pragma once

#include <cstdint>
#include <string>

#include "core/Names.h"
#include "data/Stat.h"

namespace Veltrane::Data {
class GameData;
}

// Numbers as every screen shows them, with the separators of the player's language.
namespace Veltrane::Core::Fmt {

std::string Num(double value);                                         // 9,999; 12.3K; 1.23M
std::string Full(int64_t value);                                       // 1,234,567
std::string Times(double value);                                       // ×2.5
std::string Pct(float fraction);                                       // 12.5%
std::string Stat(Data::Stat stat, float value, const GameData& data);  // +12%

}  // namespace Veltrane::Core::Fmt
