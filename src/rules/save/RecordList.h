#pragma once

#include <memory>
#include <vector>

namespace Veltrane::Save {

// Records that others may hold on to while the list changes. It never holds a null.
template <class T>
using RecordList = std::vector<std::shared_ptr<T>>;

}  // namespace Veltrane::Save
