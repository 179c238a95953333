#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "core/Names.h"
#include "engine/io/Files.h"

// Beside a file on its way lies a map of the units that are written: another start goes on from there.
namespace Veltrane::Platform::ResumeMap {

int64_t Units(int64_t size);
std::optional<std::vector<bool>> Read(const Path& path, int64_t size);      // nothing unless it is whole and fits
void Write(const Path& path, int64_t size, const std::vector<bool>& have);  // a failure is logged

}  // namespace Veltrane::Platform::ResumeMap
