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

const Members& Roster();
const Member& MemberNamed(const std::string& id);

// Each file of the cast adds its own.
void AddHeroes(Members& m);
void AddFoes(Members& m);
void AddWardens(Members& m);
void AddPets(Members& m);
void AddPeople(Members& m);

}  // namespace Veltrane::Figures
