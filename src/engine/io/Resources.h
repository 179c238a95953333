#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/io/Files.h"

// What the build made from the game's content, by path without extension: "Data/combat", "Art/UI/logo". It may still be
// at work: what is not there now may be there later.
namespace Veltrane::Engine::Resources {

enum class Kind { Text, Picture, Sound, Font };

void Open(const Path& root);
const Path& Root();

Path File(std::string_view path, Kind kind);  // empty when there is none
std::string Text(std::string_view path);      // empty when there is none

// The paths of what lies directly in a folder, in order.
std::vector<std::string> In(std::string_view folder, Kind kind);

}  // namespace Veltrane::Engine::Resources
