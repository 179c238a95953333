#pragma once

#include <cstddef>
#include <functional>
#include <string>

namespace Veltrane::Engine::Stats {

// A line over everything: what a frame costs, the longest of the last minute, and the memory in use.
void Show(bool shown);

// From now on every frame is drawn, also without a window. The log tells each that took over 8 ms, and at the end what
// the frames of each place cost after its first second, and its memory. `place` names what the player sees.
void Watch(std::function<std::string()> place);

size_t HeapBytes();

}  // namespace Veltrane::Engine::Stats
