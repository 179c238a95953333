#include "data/BalanceDef.h"

namespace Veltrane::Data {
float BalanceDef::ModeHp(std::string_view mode) const {
    if (mode == "blitz") return modeHp.blitz;
    if (mode == "defense") return modeHp.defense;
    if (mode == "boss") return modeHp.boss;
    if (mode == "survival") return modeHp.survival;
    if (mode == "elite") return modeHp.elite;
    return modeHp.journey;
}
}  // namespace Veltrane::Data
