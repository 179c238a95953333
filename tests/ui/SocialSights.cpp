#include "Sights.h"

namespace Veltrane::UI {

const std::vector<Sight>& SocialSights() {
    static const std::vector<Sight> sights{};
    return sights;
}

}  // namespace Veltrane::UI
