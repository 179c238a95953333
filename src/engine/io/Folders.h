#pragma once

#include "engine/io/Files.h"

namespace Veltrane::Engine::Folders {

// Where the player's own files lie: the save, the preferences, the log.
const Path& Own();
void UseOwn(const Path& folder);

// Whether no other copy of the game runs on this folder. From then on none can, until this program ends or starts anew.
bool LockOwn();

}  // namespace Veltrane::Engine::Folders
