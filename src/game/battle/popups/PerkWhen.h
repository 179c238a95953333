#pragma once

#include <string>
#include <string_view>

#include "data/CombatDefs.h"

// Short texts about a perk, from its data.
namespace Veltrane::Battle::PerkWhen {

const EffectDef* Main(const PerkDef* perk);         // what acts by itself and is shown, or null
std::string Label(const PerkDef* perk, int level);  // "Mỗi 3 giây"
std::string Tag(const PerkDef* perk, int level);    // in capitals
std::string Num(float v);
std::string Power(const PerkDef* perk, int level);             // "120% Công", or empty
std::string Line(const PerkDef* perk, int level);              // when and how strong
std::string Body(const PerkDef* perk, std::string_view desc);  // without the head that the tag already says

}  // namespace Veltrane::Battle::PerkWhen
