#include "save/PlayerSave.h"

#include <algorithm>

namespace Veltrane::Save {

bool PlayerSave::HasFlag(std::string_view flag) const {
    return std::find(flags.begin(), flags.end(), flag) != flags.end();
}

void PlayerSave::SetFlag(std::string_view flag) {
    if (!HasFlag(flag)) flags.emplace_back(flag);
}

}  // namespace Veltrane::Save
