#pragma once
#include <array>
#include <string_view>

#include "data/Stat.h"

namespace Veltrane::Data::StatUtil {
inline constexpr std::array<Elem, 5> Five{Elem::kim, Elem::moc, Elem::thuy, Elem::hoa, Elem::tho};

bool TryParse(std::string_view key, Stat& s);
Elem ParseElem(std::string_view key);
std::string_view Key(Stat s);
std::string_view Key(Elem e);
Stat ElemDmgStat(Elem e);
bool Beats(Elem a, Elem d);
bool Feeds(Elem a, Elem b);
}  // namespace Veltrane::Data::StatUtil
