// Key poses of everyone in human shape; man and woman have their own.
#pragma once
#include "Motion.h"

namespace Veltrane::Figures {

const std::vector<Clip>& ClipsOf(bool female);
const Clip& ClipOf(bool female, const std::string& name);

}  // namespace Veltrane::Figures
