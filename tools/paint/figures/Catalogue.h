// Every file the game asks this program for, by resource name.
#pragma once
#include "../common/Work.h"

namespace Veltrane::Figures {

Paint::Works Catalogue(const Paint::ProgramState& program);

}  // namespace Veltrane::Figures
