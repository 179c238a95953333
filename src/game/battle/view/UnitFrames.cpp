#include "battle/view/UnitFrames.h"

#include <algorithm>

namespace Veltrane::Battle::UnitFrames {

static int Last(const FrameClip& c) {
    return int(c.Frames.size()) - 1;
}

// From the hit on, to the end.
static int After(const FrameClip& c, float t, float dur) {
    return std::min(Last(c), c.Hit + int(t / std::max(dur, 0.01f) * float(int(c.Frames.size()) - c.Hit)));
}

Shown Strike(const FrameClip& c, float t, float dur) {
    bool ended = t >= dur;
    if (!c.Swing) {
        float hit = std::min(0.3f * dur, 0.12f);
        if (t < hit) return {std::min(c.Hit, int(t / hit * float(c.Hit + 1))), ended};
        return {After(c, t - hit, dur - hit), ended};
    }
    float lead = c.Lead >= 1 ? std::min(0.15f * dur, 0.06f) : 0;
    float swing = std::min(std::max(0.028f * float(c.Hit - c.Lead), 0.08f), std::max(0.5f * dur, 0.08f));
    if (t < lead) return {std::min(c.Lead, int(t / lead * float(c.Lead + 1))), ended};
    t -= lead;
    if (t < swing) return {std::min(c.Hit, c.Lead + int(t / swing * float(c.Hit - c.Lead + 1))), ended};
    return {After(c, t - swing, dur - lead - swing), ended};
}

Shown Windup(const FrameClip& c, float t, float dur) {
    return {std::min(c.Hit - 1, int(t / dur * float(c.Hit))), t > dur + 0.6f};
}

Shown Release(const FrameClip& c, float t, float dur) {
    return {After(c, t, dur), t >= dur};
}

// A clip of a frame or two has nothing to sway between.
Hold Hold::Of(const FrameClip& c) {
    int last = Last(c), from = std::clamp(c.Lead >= 1 ? std::min(c.Lead, last - 1) : 1, 0, last);
    return {from, std::min(std::max(c.Hit, from + 1), last)};
}

int Hold::Enter(float t, float dur) const {
    return std::min(From, int(t / dur * float(From + 1)));
}

int Hold::Sway(float t, float frame) const {
    int span = To - From;
    if (span == 0) return From;
    int k = int(t / frame) % (2 * span);
    return From + (k <= span ? k : 2 * span - k);
}

int Hold::Leave(const FrameClip& c, float t, float dur) const {
    return std::min(Last(c), To + int(t / dur * float(int(c.Frames.size()) - To)));
}

}  // namespace Veltrane::Battle::UnitFrames
