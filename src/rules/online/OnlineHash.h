#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>

#include "core/Names.h"

// Values that are fixed by a key instead of being stored: the same bots, stocks and holders at every start.
namespace Veltrane::Online::OnlineHash {

uint32_t Fnv(std::string_view text);  // over UTF-16 units
uint32_t Mix(uint32_t h);
uint32_t Hash(uint32_t a, uint32_t b, uint32_t c);
float U01(uint32_t h);                                            // in [0, 1)
size_t Index(uint32_t h, size_t count, size_t first = SIZE_MAX);  // of one of `count` entries, or of the first ones

}  // namespace Veltrane::Online::OnlineHash
