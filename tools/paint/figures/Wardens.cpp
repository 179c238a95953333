#include "Wardens.h"

#include "Panda.h"
#include "Roster.h"

namespace Veltrane::Figures {

void addWardens(Members& m) {
  auto add = [&](const char* id, std::function<std::unique_ptr<Creature>(bool)> make) {
    for (bool nightmare : {false, true})
      m.push_back({id + std::string(nightmare ? "_nm" : ""), Kind::Warden, [=] { return creature([=] { return make(nightmare); }); }});
  };
  auto human = [&](const char* id, bool female, Outfit (*look)(bool)) {
    for (bool nightmare : {false, true})
      m.push_back({id + std::string(nightmare ? "_nm" : ""), Kind::Warden, [=] { return person(look(nightmare), female); }});
  };
  add("thucthietvuong", [](bool nm) { return makeGiant(pandaKing(nm)); });
  add("thonnguyetgiao", makeMoonDragon);
  add("dungkimlan", makeMoltenQilin);
  add("vongtinhhathau", makeScorpionQueen);
  human("thutrungtuong", false, graveGeneral);
  human("hanchungni", true, frozenNun);
  add("dandangba", makeLampGrandmother);
  add("bach_ho", makeMossTiger);
  add("cotlong", makeBoneDragon);
  human("chapkinhnuong", true, mirrorLady);
}

}  // namespace Veltrane::Figures
