#pragma once

#include <optional>

#include "core/Names.h"
#include "engine/base/Geometry.h"

namespace Veltrane::UI {

// Where things are on the painted scroll, in pixels of its frame from the upper left.
struct ScrollLayout {
    float frameW = 0, frameH = 0;
    float windowX = 0, windowY = 0, windowW = 0, windowH = 0;  // the painting shows here
    float sealX = 0, sealY = 0, sealSize = 0;                  // its middle and side
    float feet = 0;                                            // where figures walk, as a share of the window's height

    static constexpr float DioW = 760, DioH = 620;  // of the stage that it hangs in
    static constexpr float ScrollW = 720;           // as drawn

    static std::optional<ScrollLayout> Load();  // none without its art

    float Sc() const { return ScrollW / frameW; }
    float FrameH() const { return frameH * Sc(); }
    Rect Window() const;  // from the stage's lower left
    Vec2 Seal() const;    // from the stage's middle
    float SealSide() const;
};

}  // namespace Veltrane::UI
