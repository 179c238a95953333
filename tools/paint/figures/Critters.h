// Small creatures with a body plan of their own.
#pragma once
#include "Creature.h"

namespace Veltrane::Figures {

std::unique_ptr<Creature> makeCrabGeneral();
std::unique_ptr<Creature> makeBloodGu();
std::unique_ptr<Creature> makeBookworm();
std::unique_ptr<Creature> makeFurnace();

}  // namespace Veltrane::Figures
