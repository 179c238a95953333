/*
 * Builds the list of all characters once, on first use, and finds them by id; a member only
 * carries a function that makes its actor.
 */
#include "Roster.h"

#include <stdexcept>

#include "Outfits.h"
#include "Regalia.h"

namespace Veltrane::Figures {

void AddHeroes(Members& m) {
    auto add = [&](const std::string& look, Outfit o) {
        if (!look.empty()) o.wear = RegaliaOf(o.name);
        // Both lambdas copy the outfit, as o ends with this call.
        for (bool female : {false, true})
            m.push_back({std::string(female ? "hero_f" : "hero") + look, Kind::Hero,
                         [o, female] { return PersonActor(o, female); }});
    };
    add("", TravellingClothes());
    for (const Outfit& o : Outfits()) {
        add("_" + o.name, o);
        if (o.name == "n_sonlam") add("_s_toaison", o);  // the set of one skill path goes by this name too
    }
}

const Members& Roster() {
    static const Members all = [] {
        Members m;
        AddHeroes(m);
        AddFoes(m);
        AddPets(m);
        AddWardens(m);
        AddPeople(m);
        return m;
    }();
    return all;
}

// The reference stays valid because the list is static and const. An unknown id throws.
const Member& MemberNamed(const std::string& id) {
    for (const Member& m : Roster())
        if (m.id == id) return m;
    throw std::invalid_argument("no such character: " + id);
}

}  // namespace Veltrane::Figures
