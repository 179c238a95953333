#include "Roster.h"

#include <stdexcept>

#include "Outfits.h"
#include "Regalia.h"

namespace Veltrane::Figures {

void addHeroes(Members& m) {
  auto add = [&](const std::string& look, Outfit o) {
    if (!look.empty()) o.wear = regaliaOf(o.name);
    for (bool female : {false, true})
      m.push_back({std::string(female ? "hero_f" : "hero") + look, Kind::Hero, [o, female] { return person(o, female); }});
  };
  add("", outfits()[0]);  // the plain hero wears his travelling clothes
  for (const Outfit& o : outfits()) {
    add("_" + o.name, o);
    if (o.name == "n_sonlam") add("_s_toaison", o);  // the set of one skill path goes by this name too
  }
}

const Members& roster() {
  static const Members all = [] {
    Members m;
    addHeroes(m);
    addFoes(m);
    addPets(m);
    addWardens(m);
    addPeople(m);
    return m;
  }();
  return all;
}

const Member& member(const std::string& id) {
  for (const Member& m : roster())
    if (m.id == id) return m;
  throw std::invalid_argument("no such character: " + id);
}

}  // namespace Veltrane::Figures
