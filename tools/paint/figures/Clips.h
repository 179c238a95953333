// Key poses of everyone in human shape; man and woman have their own.
#pragma once
#include "Motion.h"

namespace Veltrane::Figures {

const std::vector<Clip>& clipsOf(bool female);
const Clip& clipOf(bool female, const std::string& name);

}  // namespace Veltrane::Figures
