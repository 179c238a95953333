#pragma once

#include <string>

#include "core/Names.h"

// Roles in a sect. In every record a role is a plain number; unknown ones read as disciples.
namespace Veltrane::Online::ClanRoles {

inline constexpr int Disciple = 0, Elder = 1, Leader = 2, Vice = 3, Guardian = 4;

std::string Name(int role);
int Order(int role);  // higher is more senior
bool Governs(int role);

}  // namespace Veltrane::Online::ClanRoles
