/*
 * Enters each warden into the roster twice, as itself and as a nightmare with "_nm" after its id.
 * An entry holds only a recipe, so no creature or outfit is made until it is called.
 */
#include "Wardens.h"

#include "Panda.h"
#include "Roster.h"

namespace Veltrane::Figures {

void AddWardens(Members& m) {
    // The recipe outlives this call, so it captures by value; a reference to make or nightmare
    // would dangle.
    auto add = [&](const char* id, std::function<std::unique_ptr<Creature>(bool)> make) {
        for (bool nightmare : {false, true})
            m.push_back({id + std::string(nightmare ? "_nm" : ""), Kind::Warden,
                         [=] { return CreatureActor([=] { return make(nightmare); }); }});
    };
    // For wardens with a human body: the outfit depends on the nightmare flag, the sex does not.
    auto human = [&](const char* id, bool female, Outfit (*look)(bool)) {
        for (bool nightmare : {false, true})
            m.push_back({id + std::string(nightmare ? "_nm" : ""), Kind::Warden,
                         [=] { return PersonActor(look(nightmare), female); }});
    };
    add("thucthietvuong", [](bool nm) { return MakeGiant(PandaKing(nm)); });
    add("thonnguyetgiao", MakeMoonDragon);
    add("dungkimlan", MakeMoltenQilin);
    add("vongtinhhathau", MakeScorpionQueen);
    human("thutrungtuong", false, GraveGeneral);
    human("hanchungni", true, FrozenNun);
    add("dandangba", MakeLampGrandmother);
    add("bach_ho", MakeMossTiger);
    add("cotlong", MakeBoneDragon);
    human("chapkinhnuong", true, MirrorLady);
}

}  // namespace Veltrane::Figures
