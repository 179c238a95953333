#include "core/Privacy.h"

#include "engine/io/Preferences.h"

namespace Veltrane::Core {

static constexpr std::string_view key = "privacy.analytics";

bool Privacy::Analytics() {
    return Preferences::Int(key, 1) == 1;
}

void Privacy::SetAnalytics(bool on) {
    if (on == Analytics()) return;
    Preferences::Save(key, on);
    Changed.Raise();
}

}  // namespace Veltrane::Core
