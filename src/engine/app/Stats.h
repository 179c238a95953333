#pragma once

#include <cstddef>

namespace Veltrane::Engine::Stats {

// A line over everything: what a frame costs, the longest of the last minute, and the memory in use.
void Show(bool shown);

size_t HeapBytes();

}  // namespace Veltrane::Engine::Stats
