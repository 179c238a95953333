// What makes each outfit a silhouette of its own.
#pragma once
#include "Hero.h"

namespace Veltrane::Figures {

Wear RegaliaOf(const std::string& outfit);

}  // namespace Veltrane::Figures
