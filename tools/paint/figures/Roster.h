// The whole cast by id.
#pragma once
#include "Actors.h"

namespace Veltrane::Figures {

enum class Kind { Hero, Foe, Warden, Pet, Person };

struct Member {
  std::string id;
  Kind kind;
  std::function<std::unique_ptr<Actor>()> make;
};
using Members = std::vector<Member>;

const Members& roster();
const Member& member(const std::string& id);

// Each file of the cast adds its own.
void addHeroes(Members& m);
void addFoes(Members& m);
void addWardens(Members& m);
void addPets(Members& m);
void addPeople(Members& m);

}  // namespace Veltrane::Figures
