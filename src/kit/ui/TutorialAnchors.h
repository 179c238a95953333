#pragma once

#include <map>
#include <string>
#include <string_view>

#include "ui/RectOf.h"

namespace Veltrane::UI {

// What the tutorial may point at, by name: whoever builds an element registers it.
struct TutorialAnchors {
    static void Set(std::string_view key, RectOf element);
    static RectNode* Get(std::string_view key);  // none while it is hidden

private:
    static inline std::map<std::string, Ref<RectNode>, std::less<>> Map;
};

}  // namespace Veltrane::UI
