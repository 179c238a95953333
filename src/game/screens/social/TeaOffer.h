#pragma once

#include <functional>
#include <string>

#include "core/Names.h"

namespace Veltrane::UI::SocialKit {

bool MayOfferTea(const std::string& playerId);  // they teach, have room, and the player may still choose
// Asks first; `done` follows once the tea is on its way.
void OfferTea(const std::string& playerId, const std::string& name, std::function<void()> done);

}  // namespace Veltrane::UI::SocialKit
