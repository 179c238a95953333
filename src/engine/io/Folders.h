#pragma once

#include "engine/io/Files.h"

namespace Veltrane::Engine::Folders {

// Where the player's own files lie: the save, the preferences, the log.
const Path& Own();
void UseOwn(const Path& folder);

}  // namespace Veltrane::Engine::Folders
