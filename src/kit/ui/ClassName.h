#pragma once

#include <string>
#include <typeinfo>

#include "core/Names.h"

namespace Veltrane::UI {

// The plain name, without namespaces: for nodes and for the event log.
std::string ClassName(const std::type_info& type);

}  // namespace Veltrane::UI
