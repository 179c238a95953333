// What every creature shares: acts, the cues that drive them, eyes, fur, and the interface of a creature family.
#pragma once
#include <functional>
#include <memory>
#include "Chain.h"
#include "Painter.h"

namespace Veltrane::Figures {

enum class Act { Idle, Walk, Run, Attack, Cast, Stagger, Death };

// A moment of an act in eight numbers. Each family answers them with its own body,
// so a new family has all animations at once.
struct Cue {
    float time = 0;    // 0 to 1 through the act
    float stride = 0;  // leg phase, in turns
    float pace = 0;    // 0 stands, 0.5 walks, 1 runs
    float coil = 0;    // draws back before a strike
    float strike = 0;  // reaches forward
    float charge = 0;  // gathers magic
    float flinch = 0;  // is thrown back
    float fall = 0;    // sinks to the ground
    float blink = 0;   // eyes closed
    float Breath() const { return std::sin(2 * Pi * time); }
    float Shut() const { return std::max({blink, flinch, fall * 2}); }
};
Cue CueAt(Act act, float t);

// Places where a creature can wear things of its own; the painter stands in the frame of that place.
enum class Spot { Behind, FarHand, Body, Head, Hand, Front };
using Extras = std::function<void(Painter&, Spot, const Cue&)>;

class Creature {
public:
    virtual ~Creature() = default;
    virtual void Step(const Cue& c) = 0;  // 1/120 s: poses the body, lets the soft parts follow
    virtual void Paint(Painter& g) const = 0;
    virtual Rgb Soul() const { return Hex(0x9fe8ff); }  // colour of the light it turns into
};

inline bool Lit(Rgb glow) {
    return glow.r + glow.g + glow.b > 0;
}  // black stands for no glow

struct Eye {
    Rgb colour = Hex(0xffd24a);
    bool gentle = false;  // round and glossy for pets, slanted and glowing for foes
};
void PaintEye(Painter& g, V2 at, float size, const Eye& e, float slant = 0.35f, float shut = 0);

// Pointed tufts along a line, to be joined to a body; `lean` turns them along the line.
std::vector<Path> Tufts(const Path& along, int count, float size, float lean);
// Short fur strokes inside a part, starting on a line.
void Hairs(Painter& g, const Path& along, int count, float length, Rgb colour, float lean = 0.5f);
void operator+=(std::vector<Path>& a, const std::vector<Path>& b);

}  // namespace Veltrane::Figures
