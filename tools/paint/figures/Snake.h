// The coiled snake of the bamboo sea: a hood of two leaves on a raised neck.
#pragma once
#include "Creature.h"

namespace Veltrane::Figures {

struct SnakeStyle {
    Rgb scale, belly, leaf;
    Eye eye;
    float size = 1;
};
std::unique_ptr<Creature> MakeSnake(const SnakeStyle& s);

}  // namespace Veltrane::Figures
