#pragma once

#include "ui/FrameClip.h"

// Which frame of a clip a body shows, from what it does and since when. Times in seconds.
namespace Veltrane::Battle::UnitFrames {

struct Shown {
    int Frame = 0;
    bool Ended = false;
};

// A strike is quick up to the frame that hits, and takes its time after it.
Shown Strike(const FrameClip& c, float t, float dur);
// Gathers until just before the hit and holds there for a while, until it is released.
Shown Windup(const FrameClip& c, float t, float dur);
Shown Release(const FrameClip& c, float t, float dur);

// Frames between which a pose is held, to and fro.
struct Hold {
    int From, To;

    static Hold Of(const FrameClip& c);
    int Enter(float t, float dur) const;
    int Sway(float t, float frame) const;
    int Leave(const FrameClip& c, float t, float dur) const;
};

}  // namespace Veltrane::Battle::UnitFrames
