// Every picture of places, skin, icons and effects under its resource name.
#pragma once
#include "../common/Work.h"
#include "Scenes.h"

namespace Veltrane::Scenery {

// The books must outlive what is returned.
Paint::Works Catalogue(const IconBook& icons, const std::vector<Scene>& scenes, const Paint::ProgramState& program);

}  // namespace Veltrane::Scenery
