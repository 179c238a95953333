// The two sorts of actors: people, moved by key poses, and creatures, moved by cues.
#pragma once
#include "Clips.h"
#include "Hero.h"
#include "Studio.h"

namespace Veltrane::Figures {

std::unique_ptr<Actor> PersonActor(Outfit o, bool female, float size = 1);
std::unique_ptr<Actor> CreatureActor(std::function<std::unique_ptr<Creature>()> make);

}  // namespace Veltrane::Figures
