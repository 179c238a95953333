#pragma once

#include "ui/tutorial/TutorialOverlay.h"

namespace Veltrane::UI {

inline constexpr float SkipW = 176, SkipH = 64;

// Lets taps through to the target and a little beside it.
struct TutorialOverlay::Dark : Spotlight {
    static constexpr float Feather = 40;

    bool TakesTapAt(Vec2 place) const override { return !hole.Inset(-Feather).Contains(place); }
};

}  // namespace Veltrane::UI
