#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "save/PlayerSave.h"

namespace Veltrane::Save {

std::string SaveToJson(const PlayerSave& save);
std::shared_ptr<PlayerSave> SaveFromJson(std::string_view json);  // throws Failure, as the next
void ChangeSave(PlayerSave& save, std::string_view json);         // only what the text names

}  // namespace Veltrane::Save
