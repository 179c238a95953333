/*
 * Turns poses of an actor into pictures. Each picture goes through ShotOf, which paints a scene on
 * an enlarged canvas and reduces it to a body layer and a light layer. Film keeps every frame of a
 * pose, cut to what is visible, while the stills let MomentOf pick a single frame and merge its
 * layers. Reels and measurements share the same room around the feet, so whatever a figure paints
 * beyond it is lost to both.
 */
#include "Studio.h"

namespace Veltrane::Figures {

namespace {

constexpr float RoomBehind = 250, RoomBefore = 280, RoomAbove = 360, RoomBelow = 40;  // room around the feet, in units

Shot ShotOf(int w, int h, float scale, V2 foot, const Scene& scene) {
    // One canvas per thread, restarted for each shot. A scene must therefore not call ShotOf
    // itself, or it would wipe the canvas it is painting on.
    static thread_local Canvas c;  // fresh memory costs more than the painting
    c.Start(w * Sharp, h * Sharp);
    // Scale and foot grow by the same factor as the canvas, so the figure keeps its place once the
    // picture is reduced.
    Painter g(c, scale * Sharp, foot * (float)Sharp);
    scene(g);
    return Reduced(c);
}

void MomentOf(const Actor& a, const std::string& pose, float at, const std::function<void(const Scene&)>& use) {
    // Rounds down: 0.5 of 8 frames is frame 4. A frame matches only while `at` is below 1. The
    // other frames are still played but never painted.
    int n = 0, wanted = (int)(at * a.TimingOf(pose).frames);
    a.Play(pose, [&](const Scene& s) {
        if (n++ == wanted) use(s);
    });
}

// What has at least this alpha.
Cutting CutOut(const Image& i, int least) {
    Box b = BoundsOf(i, least);
    // The start goes down to an even pixel and the end up to one: 7 to 11 becomes 6 to 12. The cap
    // keeps the crop inside the picture.
    b = {b.x0 & ~1, b.y0 & ~1, std::min(i.w, (b.x1 + 1) & ~1), std::min(i.h, (b.y1 + 1) & ~1)};
    return {b, Crop(i, b)};
}

// A halo that is larger than the picture must not end in a straight line.
void FadeEdges(Image& i, float margin) {
    for (int y = 0; y < i.h; y++)
        for (int x = 0; x < i.w; x++) {
            float rim = (float)std::min({x, i.w - 1 - x, y, i.h - 1 - y});
            if (rim < margin) i.At(x, y)[3] = (uint8_t)(i.At(x, y)[3] * Smooth(0, margin, rim));
        }
}

// A standing figure's picture: its size, its scale, and how far down the feet are.
struct Outline {
    int w, h;
    float scale, foot;
};

// Measures at one pixel per unit before the real painting. Light counts only from alpha 60, so a
// faint halo does not shrink the figure. The wider side is used for both, which keeps the feet in
// the middle.
Outline OutlineOf(const Scene& s, int tall, int wide) {
    Shot small = ShotOf(RoomBehind + RoomBefore, RoomAbove + RoomBelow, 1, {RoomBehind, RoomAbove}, s);
    Box b = BoundsOf(small.body, 20).With(BoundsOf(small.light, 60));
    float half = std::max(RoomBehind - b.x0, b.x1 - RoomBehind) + 4, up = RoomAbove - b.y0 + 4,
          down = std::max(3.f, b.y1 - RoomAbove + 2);
    // The tighter limit wins. A body from x 200 to 320 and y 160 to 362 gives half 74, up 204 and
    // down 4; with tall 416 and wide 400 the scale is 2, and the picture is 296 by 416.
    float scale = std::min(tall / (up + down), wide / (2 * half));
    return {(int)std::ceil(2 * half * scale), (int)std::ceil((up + down) * scale), scale, up * scale};
}

}  // namespace

Reel Film(const Actor& a, const std::string& pose, float tall) {
    V2 size = a.Size(pose);
    // Bodies wider than 1.6 times their height are scaled by width: 320 by 100 units counts as 200
    // high.
    float scale = tall / std::max(size.y, size.x / 1.6f);
    Reel r{a.TimingOf(pose),
           (int)std::ceil((RoomBehind + RoomBefore) * scale),
           (int)std::ceil((RoomAbove + RoomBelow) * scale),
           V2{RoomBehind, RoomAbove} * scale,
           size * scale,
           {},
           {}};
    constexpr int LeastSeen = 3, LeastFelt = 6;  // least alpha that counts, for bodies and for light
    a.Play(pose, [&](const Scene& s) {
        Shot shot = ShotOf(r.w, r.h, scale, r.foot, s);
        r.bodies.push_back(CutOut(shot.body, LeastSeen));
        r.lights.push_back(CutOut(shot.light, LeastFelt));
    });
    return r;
}

Shot MomentShot(const Actor& a, const std::string& pose, float at, int w, int h, View v) {
    Shot out;
    // Only the width sets the scale; the height just decides how much is seen above and below.
    MomentOf(a, pose, at, [&](const Scene& s) { out = ShotOf(w, h, w / v.width, {v.foot.x * w, v.foot.y * h}, s); });
    return out;
}

Image Still(const Actor& a, const std::string& pose, float at, int w, int h, View v) {
    return Merged(MomentShot(a, pose, at, w, h, v));
}

Image Framed(const Actor& a, const std::string& pose, int w, int h, View v) {
    Shot shot = MomentShot(a, pose, 0, w, h, v);
    FadeEdges(shot.light, 0.14f * std::min(w, h));
    FadeEdges(shot.body, 0.02f * std::min(w, h));
    return Merged(shot);
}

Image Standing(const Actor& a, const std::string& pose, float at, int tall, int wide) {
    Image out;
    MomentOf(a, pose, at, [&](const Scene& s) {
        const Outline o = OutlineOf(s, tall, wide);
        Shot big = ShotOf(o.w, o.h, o.scale, {o.w * 0.5f, o.foot}, s);
        FadeEdges(big.light, 0.14f * std::min(o.w, o.h));
        out = Merged(big);
    });
    return out;
}

Paint::Size SizeOfStanding(const Actor& a, const std::string& pose, float at, int tall, int wide) {
    // Stays zero if no frame matches. Otherwise it is the size Standing would give, found without
    // painting the large picture.
    Outline o{};
    MomentOf(a, pose, at, [&](const Scene& s) { o = OutlineOf(s, tall, wide); });
    return {o.w, o.h};
}

V2 Measured(const Scene& s) {
    // The width spans the whole body, but the height ends at the feet, so anything painted below
    // them is not counted.
    Box b = BoundsOf(ShotOf(RoomBehind + RoomBefore, RoomAbove + RoomBelow, 1, {RoomBehind, RoomAbove}, s).body, 128);
    return {(float)b.W(), RoomAbove - b.y0};
}

}  // namespace Veltrane::Figures
