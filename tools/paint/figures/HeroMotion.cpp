// Runs a clip through the skeleton and lets hair and cloth follow.
#include "Hero.h"

namespace Veltrane::Figures {

namespace {

// Steps run finer than frames, so hair and cloth move through short intervals whatever the clip's
// frame count.
constexpr int Rate = 120;  // simulation steps per second
constexpr float BladeLength = 112;

Build BuildOf(bool female) {
    // Lengths not named here keep Build's own defaults.
    if (female) return {.hip = 98, .torso = 51, .neck = 31, .shoulder = 11};
    return {.hip = 98, .torso = 58, .neck = 31, .upperArm = 27, .foreArm = 25, .shoulder = 17};
}

// `at` is a point in figure space; `rest` is only a direction and needs no unit length.
struct Hang {
    V2 at, rest;
};

// Where each soft part is fixed, and where it would point if it were stiff.
Hang HangOf(int s, const Rig& r, bool tail, bool female) {
    // These repeat Frame::Head and Frame::Torso, so a change to one belongs in both, or hair and
    // belt ends part from what is placed with those.
    Xf head = Moved(r.head) * Turned(r.headAngle) * Scaled(HeadSize, HeadSize), waist = Moved(r.hip) * Turned(r.spine);
    V2 near = Unit(r.nearArm.end - r.nearArm.bend), far = Unit(r.farArm.end - r.farArm.bend);
    // Uses the enum value as a number, so HairA to HairD must stay 0 to 3. The roots then bunch
    // together: HairA at (-42, -54), HairD at (-34.5, -42), before head scaling.
    if (tail && s <= HairD) return {head({-42.f + 2.5f * s, -54.f + 4 * s}), head.Dir({-1.1f + 0.2f * s, 0.8})};
    switch (s) {
        case HairA:
            return {head({-34, -14}), head.Dir({-0.55, 1})};
        case HairB:
            return {head({-28, 0}), head.Dir({-0.36, 1})};
        case HairC:
            return {head({-18, 10}), head.Dir({-0.2, 1})};
        case HairD:
            return {head({-8, 14}), head.Dir({-0.08, 1})};
        case Side:
            return {head({-27, 8}), head.Dir({0.1, 1})};
        case RibbonA:
            return {head({-12, -60}), head.Dir({-0.9, 0.7})};
        case RibbonB:
            return {head({-10, -57}), head.Dir({-0.6, 1})};
        case SashA:
            return {waist({7, -3}), {0.12, 1}};
        case SashB:
            return {waist({11, -3}), {0.3, 1}};
        case SleeveN:
            // Subtracting part of the forearm's direction lets the sleeve lag behind a stretched
            // arm.
            return {r.nearArm.end, V2{-0.5, 1} - near * 0.2f};
        case SleeveF:
            return {r.farArm.end, V2{-0.35, 1} - far * 0.2f};
        case SkirtF:
            return {waist({female ? 11.f : 14.f, -2}), {female ? 0.6f : 0.3f, 1}};
        case SkirtB:
            return {waist({female ? -11.f : -14.f, -2}), {female ? -0.62f : -0.3f, 1}};
        case CoatF:
            return {waist({14, -3}), {0.42, 1}};
        case CoatN:
            return {waist({3, -3}), {0.02, 1}};
        case CoatB:
            return {waist({-16, -3}), {-0.75, 1}};
        case CapeF:
            return {waist({2, -50}), {-0.1, 1}};
        case CapeN:
            return {waist({-20, -48}), {-0.6, 1}};
        case ScarfN:
            return {Mix(r.nearArm.bend, r.nearArm.end, 0.3) + V2{-5, 0}, {-1, 0.8}};
        case ScarfF:
            return {Mix(r.farArm.bend, r.farArm.end, 0.3) + V2{4, 0}, {0.2, 1}};
        case Tassel:
            return {r.nearArm.end - Polar(r.blade, 15), {0, 1}};
        default:
            return {};
    }
}

// A new Soft needs a chain here and a case in HangOf; without the case it would be pinned to the
// origin.
Softs NewSofts(bool female) {
    const Feel hair{1.0, 0.45, 0.8, 0.02, 0.13, 0.12}, silk{1.6, 0.5, 1.5, 0.016, 0.11, 0.5};
    const Feel cloth{3.2, 0.25, 0.25, 0.04, 0.2, 0.03}, coat{2.6, 0.45, 0.6, 0.03, 0.16, 0.1};
    float locks = female ? 1.2f : 0.8f, skirt = female ? 92 : 60, tails = female ? 76 : 72;
    Softs s;
    s[HairA] = Chain(8, 84 * locks, hair);
    s[HairB] = Chain(8, 100 * locks, hair);
    s[HairC] = Chain(8, 96 * locks, hair);
    s[HairD] = Chain(8, 80 * locks, hair);
    s[Side] = Chain(6, 56 * locks, hair);
    s[RibbonA] = Chain(9, 96, silk);
    s[RibbonB] = Chain(9, 78, silk);
    s[SashA] = Chain(7, 70, coat);
    s[SashB] = Chain(7, 56, coat);
    s[SleeveN] = Chain(4, female ? 62 : 42, cloth);
    s[SleeveF] = Chain(4, female ? 56 : 40, cloth);
    s[SkirtF] = Chain(5, skirt, cloth);
    s[SkirtB] = Chain(5, skirt, cloth);
    s[CoatF] = Chain(6, tails, coat);
    s[CoatN] = Chain(6, tails, coat);
    s[CoatB] = Chain(6, tails + 8, coat);
    s[CapeF] = Chain(8, 118, coat);
    s[CapeN] = Chain(8, 124, coat);
    s[ScarfN] = Chain(11, 130, silk);
    s[ScarfF] = Chain(10, 104, silk);
    s[Tassel] = Chain(4, 26, silk);
    return s;
}

// The outermost x of the legs at height y.
float LegEdge(const Rig& r, float y, float side) {
    // Multiplying by side lets one max serve both directions. For side -1, x of -10 and 5 become
    // 10 and -5; 10 wins and returns as -10.
    float edge = -1e9f;
    for (const Limb* l : {&r.nearLeg, &r.farLeg}) {
        // Above the knee the thigh counts, below it the shin. The divisor of at least 1 keeps a
        // level limb from dividing by zero.
        V2 a = y < l->bend.y ? l->root : l->bend, b = y < l->bend.y ? l->bend : l->end;
        edge = std::max(edge, Mix(a.x, b.x, Clamp01((y - a.y) / std::max(b.y - a.y, 1.f))) * side);
    }
    return edge * side;
}

void KeepOutside(Chain& c, const Rig& r, float side, float room) {
    for (size_t i = 1; i < c.p.size(); i++) {
        float edge = LegEdge(r, c.p[i].y, side) + side * room;
        // Goes only 60% of the way, so cloth yields without snapping: with the edge at 20 and side
        // 1, a point at 10 moves to 16. Point 0 stays on its anchor.
        if ((c.p[i].x - edge) * side < 0) c.p[i].x = Mix(c.p[i].x, edge, 0.6);
    }
}

// Opens a skirt towards its hem.
void Flare(Chain& c, float by) {
    int n = (int)c.p.size();
    // Grows with the square, leaving the waist nearly untouched: five points and by = 16 give
    // shifts of 1, 4, 9 and 16.
    for (int i = 1; i < n; i++) c.p[i].x += by * i * i / ((n - 1) * (n - 1));
}

// In a still picture silk curls up behind the back: trailing, it would need more room than the body.
void CurlUp(Chain& silk, float size) {
    const Path curl = Line({{0, 0}, {-18, 24}, {-40, 20}, {-52, -8}, {-42, -38}, {-24, -40}, {-22, -26}, {-30, -22}});
    const size_t last = silk.p.size() - 1;
    // Spreads the silk's points over the whole curl by index, so the last one lands on the curl's
    // end.
    for (size_t i = 1; i <= last; i++) silk.p[i] = silk.p[0] + curl[i * (curl.size() - 1) / last] * size;
}

// One simulation step. The corrections come after the chains have moved, since they work on the
// new positions.
void StepSofts(Softs& s, const Rig& r, V2 wind, float beat, bool tail, bool female) {
    for (int i = 0; i < SoftCount; i++) {
        Hang h = HangOf(i, r, tail, female);
        // The offset per part keeps them from swinging in unison.
        s[i].Step(h.at, h.rest, wind, beat + 0.13f * i);
        // y grows downwards with the ground at 0, so nothing sinks below it.
        for (V2& p : s[i].p) p.y = std::min(p.y, -2.f);
    }
    KeepOutside(s[SkirtF], r, 1, 9);
    KeepOutside(s[SkirtB], r, -1, 9);
    KeepOutside(s[CoatB], r, -1, 10);
    if (female) {
        Flare(s[SkirtF], 16);
        Flare(s[SkirtB], -22);
        Flare(s[CoatB], -18);
        Flare(s[CoatN], -4);
    }
    // Draws hair in front of the neck back by 30%; hair already behind keeps its x. With the limit
    // at 0, 10 becomes 7 and -10 stays.
    for (int i = HairA; i <= Side; i++)
        for (size_t k = 1; k < s[i].p.size(); k++)
            s[i].p[k].x = std::min(s[i].p[k].x, Mix(s[i].p[k].x, r.neck.x - 6, 0.3));
}

}  // namespace

std::vector<Frame> Animate(const Clip& clip, const Outfit& o, bool female) {
    constexpr int Sweep = 14;  // steps the blade's sweep reaches back
    Build build = BuildOf(female);
    Softs soft = NewSofts(female);
    // Whole steps per frame make each frame fall on a step: 1 second in 7 frames gives 17 each,
    // 119 in total.
    int steps = std::max(1, (int)std::lround(clip.seconds * Rate / clip.frames)), total = steps * clip.frames;
    // A whole number, so a loop closes without a jump in the beat: 1.6 seconds give round(2.3) =
    // 2.
    float beats = std::round(clip.seconds / 0.8f + 0.3f);
    auto pose = [&](int s) {
        Pose p = PoseAt(clip, (float)s / total);
        if (o.bend) o.bend(p);
        return p;
    };
    auto follow = [&](const Rig& r, int s) {
        StepSofts(soft, r, {-0.4f - clip.wind, 0}, beats * s / total, o.hairdo == Hairdo::Tail, female);
    };
    // Settles the chains before the first frame. A loop runs whole rounds, at least two, so it
    // enters step 0 already in motion: 100 steps run 300, 240 run 480. Other clips hold their
    // first pose.
    int warm = clip.loop ? total * std::max(2, 360 / total) : 300;
    for (int s = 0; s < warm; s++) follow(Solve(pose(clip.loop ? s % total : 0), build), s);
    const bool still = clip.frames == 1;
    std::vector<Frame> out;
    Path hands, blades;
    for (int s = 0; s < total; s++) {
        Pose p = pose(s);
        Rig r = Solve(p, build);
        follow(r, s);
        // Recorded on every step, also between frames, so index and step agree when the sweep is
        // cut out below.
        hands.push_back(r.nearArm.end);
        blades.push_back(r.nearArm.end + Polar(r.blade, BladeLength));
        if (s % steps) continue;
        if (still) CurlUp(soft[ScarfN], 1), CurlUp(soft[ScarfF], 0.8f);
        int from = std::max(0, s - Sweep);
        float glow = 0;
        // Takes the strongest trail in the window, so light lingers after the stroke. It asks for
        // poses again, so `bend` must give the same result each time.
        for (int k = from; k <= s; k++) glow = std::max(glow, pose(k).trail);
        // The size before the push is this frame's index; a blink of -1 matches none.
        Mood mood = (int)out.size() == clip.blink ? Mood::Closed : clip.mood;
        float t = (float)s / total;
        // Values follow the order of Frame's fields. As t stays below 1, the factor 1.1 lets
        // vanishing finish early: from 0.5 on, t = 0.75 gives 0.55. The test avoids dividing by
        // zero at 1.
        out.push_back({r, soft, mood, t, Path(hands.begin() + from, hands.end()),
                       Path(blades.begin() + from, blades.end()), glow, clip.seated, clip.armed,
                       clip.vanish < 1 ? Clamp01((t - clip.vanish) / (1 - clip.vanish) * 1.1f) : 0, clip.holds});
    }
    return out;
}

}  // namespace Veltrane::Figures
