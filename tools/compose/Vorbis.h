#pragma once
#include <filesystem>
#include "Dsp.h"

namespace Veltrane::Compose {

void Save(const std::filesystem::path& file, const Stereo& sound,
          float quality);  // one channel if both sides are alike
Stereo Load(const std::filesystem::path& file);

}  // namespace Veltrane::Compose
