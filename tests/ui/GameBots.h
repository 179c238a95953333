#pragma once

#include <functional>

#include "minigames/MiniGameBase.h"

// Players for the mini-games: they see what is on the screen and touch it, for so long or until play has ended.
namespace Veltrane::UI::GameBots {

using Frame = std::function<void()>;  // lets one pass

void BreakGates(MiniGameBase& game, const Frame& next, int gates = 99);
void Dodge(MiniGameBase& game, const Frame& next, float seconds = 99);
void Slash(MiniGameBase& game, const Frame& next, float seconds = 99);
void Brew(MiniGameBase& game, const Frame& next, float seconds = 99);
void Recall(MiniGameBase& game, const Frame& next, int pairs = 8);

}  // namespace Veltrane::UI::GameBots
