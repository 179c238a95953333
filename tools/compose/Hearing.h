// What is left of the effects in a recorded play, beside the music and each other.
#pragma once
#include <filesystem>

namespace Veltrane::Compose {

// Prints a table for a folder that the game has recorded into; `content` holds the sounds it played.
void Hear(const std::filesystem::path& content, const std::filesystem::path& recording);

}  // namespace Veltrane::Compose
