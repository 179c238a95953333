#pragma once
#include "core/Names.h"

namespace Veltrane::Data {
// The names are the stat keys of the data files.
// clang-format off
enum class Stat : int {
    atk, atkPct, hp, hpPct, shield, shieldPct, dr, aspd, crit, critDmg,
    lifesteal, dodge, counter, thorns, regen, dmg, bossDmg, eliteDmg, mobDmg, kimDmg,
    mocDmg, thuyDmg, hoaDmg, thoDmg, elemDmg, armorPen, moveSpd, goldGain, expGain, healBonus,
    cdr, cleave, waveCount, waveDmg, swordCount, swordDmg, swordPierce, chainCount, lightningDmg, explodeRadius,
    dotDmg, burnStacks, freezeChance, stunChance, shatterDmg, skillDmg, khacBonus, reroll, revive, startPerks,
    idleCap, choiceCount, theGain, theDmg, khiCap, khiRate, khiDmg, tranGain, tranDur, tranDmg,
    bladeDmg, COUNT
};

enum class Elem : int { none, kim, moc, thuy, hoa, tho, all };
}  // namespace Veltrane::Data
