#include "Sights.h"

namespace Veltrane::UI {

const std::vector<Sight>& CaveSights() {
    static const std::vector<Sight> sights{};
    return sights;
}

}  // namespace Veltrane::UI
