#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "save/PlayerSave.h"

namespace Veltrane::Save {

// Puts what a game server has changed into the live save, in place: who holds a record of a list sees it change. What
// belongs to this device stays as it is.
struct SaveMerge {
    static constexpr std::string_view ServerFlags = "net.", PhoneFlags = "vl.";

    // The text holds some of the save's fields. Answers the names of those that were taken over. Throws a Failure when
    // it cannot be read; nothing has changed then.
    static std::vector<std::string> Apply(PlayerSave& target, std::string_view fieldsJson);
};

}  // namespace Veltrane::Save
