// Small creatures with a body plan of their own.
#pragma once
#include "Creature.h"

namespace Veltrane::Figures {

std::unique_ptr<Creature> MakeCrabGeneral();
std::unique_ptr<Creature> MakeBloodGu();
std::unique_ptr<Creature> MakeBookworm();
std::unique_ptr<Creature> MakeFurnace();

}  // namespace Veltrane::Figures
