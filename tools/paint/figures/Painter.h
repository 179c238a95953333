// Paints one shaped part at a time: ink around it, a cast shadow below it, shade levels, details inside.
// Paths are given in the units of the current frame `f`; ink widths and blurs in units of the whole figure.
#pragma once
#include "Canvas.h"

namespace Veltrane::Figures {

struct Look {
    Ramp ramp;
    float form = 9;    // how far the shading reaches in from the edge
    float ink = 1.6f;  // outline width; 0 for none
    float drop = 0;    // strength of the shadow cast on the parts below
    float lit = 1;     // strength of the light level
    float alpha = 1;   // below 1 for gauze and spirits
};
inline Look LookOf(Rgb base, float form = 9, float ink = 1.6f, float drop = 0) {
    return {RampOf(base), form, ink, drop};
}

// The same stuff out of the light: far limbs, insides of sleeves.
inline Look InShade(Look k) {
    k.ramp.light = k.ramp.base = k.ramp.dark;
    k.ramp.dark = k.ramp.deep;
    return k;
}

class Painter {
public:
    Canvas& c;
    float u;                        // canvas pixels per figure unit
    Xf f;                           // from the current frame to the canvas
    V2 sun = Unit({0.5f, -0.86f});  // towards the light

    Painter(Canvas& c, float unitPx, V2 origin) : c(c), u(unitPx), f(Moved(origin) * Scaled(unitPx, unitPx)) {}

    // Several paths become one shape without inner lines. What `inside` paints is clipped to it.
    template <class F>
    void Part(const std::vector<Path>& paths, const Look& k, F inside) {
        if (Piece piece(*this, paths, k); !piece.mask.IsEmpty()) inside();
    }
    template <class F>
    void Part(const Path& p, const Look& k, F inside) {
        Part(std::vector<Path>{p}, k, inside);
    }
    void Part(const std::vector<Path>& p, const Look& k) { Piece(*this, p, k); }
    void Part(const Path& p, const Look& k) { Piece(*this, {p}, k); }

    Mask Fill(const Path& p) const { return FillMask(f * p, c.Area()); }
    // Inside the current part: an area of another colour that keeps the part's light and shade.
    void Patch(const Path& p, Rgb base, float blur = 0, float alpha = 1);
    void Cast(const Mask& m, float strength, V2 by = {-1.5f, 4});
    void Outline(const Path& p, float width, Rgb ink);
    // Tapered line; widths at start, middle and end.
    void Stroke(const Path& p, Rgb colour, float w0, float w1, float w2, float alpha = 1);
    void Flat(const Path& p, Rgb colour, float alpha = 1) { c.Flat(Fill(p), colour, alpha); }
    // Soft-edged patch of colour.
    void Soft(const Path& p, Rgb colour, float blur, float alpha = 1);
    // Light, for the layer that the game adds; painting a part over it hides it.
    void Glow(const Path& p, Rgb colour, float blur, float alpha = 1, float solid = 0.3f);
    // Inside the current part: colour that grows from nothing at `from` to full at `to`.
    void Wash(V2 from, V2 to, Rgb colour, float alpha = 1);
    // Fades everything painted so far from solid at `from` to nothing at `to`, through a tint of light.
    void Dissolve(V2 from, V2 to, Rgb light);
    // A death: the finished figure turns into rising light, from the ground up; t from 0 to 1.
    void Vanish(float t, Rgb light);
    // Last pass over the finished figure: cool rim light from behind.
    void RimLight(Rgb colour, float strength);

private:
    struct Relief {  // the blurred part, read a step towards the light and a step away
        Mask soft;
        int x, y;
    };
    // A part that is painted, and clips what follows for as long as it lives.
    struct Piece {
        Painter& g;
        Mask mask;
        Relief relief;
        const Relief* outer;
        const Mask* clip;

        Piece(Painter& g, const std::vector<Path>& paths, const Look& k);
        ~Piece();
    };
    const Relief* _relief = nullptr;
    Relief ReliefOf(const Mask& m, float form) const;
    // A filled path with soft edges.
    Mask Soft(const Path& p, float blur) const;
    void Shade(const Mask& m, const Relief& form, const Look& k);
};

// Works in a child frame for as long as it lives.
class At {
    Painter& _g;
    Xf _before;

public:
    At(Painter& g, const Xf& f) : _g(g), _before(g.f) { g.f = g.f * f; }
    ~At() { _g.f = _before; }
};

}  // namespace Veltrane::Figures
