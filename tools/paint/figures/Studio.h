// Films actors: every pose becomes a reel of frames, and any moment can be a still of any size.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include "Canvas.h"
#include "Painter.h"

namespace Veltrane::Figures {

struct Timing {
    int frames = 1;
    float seconds = 1;
    bool loop = true;
    int lead = 0, hit = 0;  // last frame of the wind-up, frame of the impact; a held act swings between them
    bool swing = false;
};

using Scene = std::function<void(Painter&)>;
using Shoot = std::function<void(const Scene&)>;

// Anyone who can be filmed. One unit is 1/230 of the hero's height; the feet stand at (0, 0).
class Actor {
public:
    virtual ~Actor() = default;
    virtual Timing TimingOf(const std::string& pose) const = 0;
    virtual void Play(const std::string& pose, const Shoot& shoot) const = 0;  // calls `shoot` once a frame
    virtual V2 Size(const std::string& pose) const = 0;                        // body without weapon and light
};

// What a frame shows, cut out of its cell.
struct Cutting {
    Box box;  // on even pixels
    Image image;
};

struct Reel {
    Timing timing;
    int w = 0, h = 0;  // cell
    V2 foot, body;     // pivot in the cell; size of the body
    std::vector<Cutting> bodies, lights;
};

// `tall` is the height of the body in pixels; very wide bodies get less, as the game shrinks them too.
Reel Film(const Actor& a, const std::string& pose, float tall);

// Where a still picture looks: its width in units, and the place of the figure's foot (0 to 1 across and down).
struct View {
    float width;
    V2 foot;
};
// One frame of a pose; `at` is the time within it, from 0 to 1.
Shot MomentShot(const Actor& a, const std::string& pose, float at, int w, int h, View v);
Image Still(const Actor& a, const std::string& pose, float at, int w, int h, View v);
// A view whose edges fade, for figures that all stand equally tall on one canvas.
Image Framed(const Actor& a, const std::string& pose, int w, int h, View v);
// The whole figure, cut to its outline, feet in the middle of the lower edge, `tall` pixels high or `wide` at most.
Image Standing(const Actor& a, const std::string& pose, float at, int tall, int wide);
Paint::Size SizeOfStanding(const Actor& a, const std::string& pose, float at, int tall, int wide);
// Size of what a scene paints in the body layer, in units above and beside the feet.
V2 Measured(const Scene& s);

}  // namespace Veltrane::Figures
