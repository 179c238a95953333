#include "Sights.h"

namespace Veltrane::UI {

const std::vector<Sight>& SchoolSights() {
    static const std::vector<Sight> sights{};
    return sights;
}

}  // namespace Veltrane::UI
