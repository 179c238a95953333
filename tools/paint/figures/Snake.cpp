/*
 * Paints a coiled snake from one cue per frame. Step turns the cue into a neck spine, a head frame
 * and a hood opening, and Paint reads them, so Step has to run before the first Paint. The parts
 * are painted from back to front: tail, coils, hood, neck, head. Coordinates are in units, with y
 * growing downwards and the body resting near y 0, and the size of the style scales the whole
 * figure.
 */
#include "Snake.h"

namespace Veltrane::Figures {

namespace {

class Snake : public Creature {
public:
    explicit Snake(const SnakeStyle& s) : _s(s) {}

    void Step(const Cue& c) override {
        _cue = c;
        // The comparison counts as 0 or 1, so the stride sways the snake by up to 7 units only
        // while it moves, whereas the breath goes on at any pace.
        float sway = 3 * c.Breath() + 7 * std::sin(2 * Pi * c.stride) * (c.pace > 0);
        // The raised end of the neck: a resting point plus one offset for each cue, weighted by
        // its strength. Without sway, a full strike alone moves it from (14, -112) to (70, -78),
        // and a full fall to (60, -20), close to the ground.
        V2 top = V2{14 + sway * 0.6f, -112} + V2{-34, 22} * c.coil + V2{56, 34} * c.strike + V2{-26, 12} * c.flinch +
                 V2{-4, -8} * c.charge + V2{46, 92} * c.fall;
        // The lower joints follow the top only in part, so the neck bends instead of shifting as a
        // whole. At rest the third joint is a quarter of the way from (-2, -76) to (14, -112), at
        // (2, -85).
        _neck =
            Spine({{{8, -26}, 15},
                   {V2{-10, -46} + V2{-8, 4} * c.coil + V2{22, 4} * c.strike + V2{10, 22} * c.fall, 14.5f},
                   {Mix(V2{-2, -76}, top, 0.25f) + V2{-8, 0} * c.coil + V2{10, 2} * c.strike + V2{6, 40} * c.fall, 13},
                   {top + V2{-5, 10}, 12}},
                  8);
        // Turned first and moved afterwards, so the head pivots close to the end of the neck.
        _head = Moved(top + V2{2, -2}) *
                Turned(0.08f + 0.25f * c.coil - 0.12f * c.strike - 0.5f * c.flinch - 0.3f * c.charge + 0.2f * c.fall);
        // The stronger of coil and charge spreads the hood; they do not add up. Apart from the
        // breath, a full coil gives 1.35 and a full fall 0.5.
        _open = std::clamp(1 + 0.05f * c.Breath() + 0.35f * std::max(c.coil, c.charge) - 0.5f * c.fall, 0.f, 1.5f);
    }

    void Paint(Painter& g) const override {
        At sized(g, Scaled(_s.size, _s.size));
        Look k = LookOf(_s.scale, 9, 1.8, 0.3);
        PaintTail(g, k);
        PaintCoils(g, k);
        PaintHood(g);
        PaintNeck(g, k);
        At here(g, _head);
        PaintHead(g, k);
        g.RimLight(Hex(0xdff0ff), 0.45);
    }
    Rgb Soul() const override { return Hex(0xb6ff9a); }

private:
    SnakeStyle _s;
    // Kept beside the values derived from it because the tail, the coils and the jaw read the cue
    // directly.
    Cue _cue;
    Brush _neck;
    Xf _head;
    float _open = 1;

    void PaintTail(Painter& g, const Look& k) const {
        float w = 5 * std::sin(2 * Pi * _cue.time);
        g.Part(Tube({{{-30, -12}, 11}, {{-60, -12}, 8}, {{-80, -24}, 5}, {{-88 - w * 0.4f, -42}, 2}}), k);
        // Uses the same w as the tip of the tube, so the leaf stays attached while the tail
        // swings.
        At here(g, Moved({-88 - w * 0.4f, -42}) * Turned(-0.3f + 0.04f * w));
        g.Part(Shape({{0, 4, C}, {-8, -10}, {0, -30, C}, {7, -10}}), LookOf(_s.leaf, 5, 1.5));
    }
    // Two rings of body lying on each other.
    void PaintCoils(Painter& g, const Look& k) const {
        float slide = _cue.pace > 0 ? _cue.stride * 2 : 0;
        for (int ring = 0; ring < 2; ring++) {
            // The lower, wider ring comes first and the narrower one lies over it.
            V2 o{ring ? -2.f : -6.f, ring ? -27.f : -11.f};
            float rx = ring ? 31 : 46;
            // The upper ring is 0.3 of a cycle ahead, so the two do not slide as one block.
            if (_cue.pace > 0) o.x += 5 * std::sin(2 * Pi * (_cue.stride + 0.3f * ring));
            g.Part(Shape({{o.x - rx, o.y + 1},
                          {o.x - rx * 0.8f, o.y - 11},
                          {o.x, o.y - 14},
                          {o.x + rx * 0.8f, o.y - 11},
                          {o.x + rx, o.y + 1},
                          {o.x + rx * 0.75f, o.y + 10},
                          {o.x, o.y + 13},
                          {o.x - rx * 0.75f, o.y + 10}}),
                   k, [&] {
                       // Reaches down to 20 where the ring ends at 13, relying on the part to cut
                       // it to the outline.
                       g.Patch(Shape({{o.x - rx * 0.95f, o.y + 8},
                                      {o.x, o.y + 4.5f},
                                      {o.x + rx * 0.95f, o.y + 8},
                                      {o.x, o.y + 20}}),
                               _s.belly);
                       for (int i = 0; i < 9; i++) {
                           // Nine marks run along the ring and wrap at its end. A whole stride
                           // shifts them by 0.444 of the width, about four gaps of 1/9, so the
                           // pattern meets itself again. The added 1 keeps the argument of fmod
                           // positive for a small backward slide.
                           float x = o.x - rx + 2 * rx * std::fmod(i / 9.f + slide * 0.111f * 2 + 1, 1.f);
                           g.Stroke(Line({{x - 4, o.y - 8}, {x, o.y - 3}, {x + 4, o.y - 8}}), k.ramp.deep, 0.5f, 1.7f,
                                    0.5f, 0.8f);
                       }
                   });
        }
    }
    void PaintHood(Painter& g) const {
        // The seventh point from the tip. The index is unsigned, so the spine must have at least
        // seven points.
        V2 root = _neck[_neck.size() - 7].p;
        // The shaded leaf is painted first and the lit one over it. A negative side mirrors the
        // blade through the scale.
        for (float side : {1.f, -1.f}) {
            Look leaf = LookOf(_s.leaf, 8, 1.7, 0.2);
            if (side > 0) leaf = InShade(leaf);
            At here(g, Moved(root) * Turned(side * 0.7f * _open + 0.06f) * Scaled(side * 1.2f, 1.1f));
            Path blade = Shape({{-2, 22, C}, {20, 2}, {22, -26}, {8, -64, C}, {-4, -30}, {-6, 0}});
            g.Part(blade, leaf, [&] {
                g.Stroke(Line({{0, 20}, {8, -14}, {8, -60}}), leaf.ramp.deep, 1.6f, 1.8f, 0.3f);
                for (float y : {8.f, -6.f, -20.f, -34.f})
                    g.Stroke({{4, y}, {18, y - 13}}, leaf.ramp.deep, 1, 1, 0.2f, 0.8f);
            });
        }
    }
    void PaintNeck(Painter& g, const Look& k) const {
        Brush belly;
        int n = (int)_neck.size();
        // Entry i of belly belongs to entry i of the neck. The direction comes from both
        // neighbours, or from one at the ends. The strip lies 0.45 of the radius to the side and
        // is 0.6 wide, so it reaches 1.05, just over the edge.
        for (int i = 0; i < n; i++) {
            V2 d = Unit(_neck[std::min(i + 1, n - 1)].p - _neck[std::max(i - 1, 0)].p);
            belly.push_back({_neck[i].p + Perp(d) * (_neck[i].r * 0.45f), _neck[i].r * 0.6f});
        }
        g.Part(Ribbon(_neck), k, [&] {
            g.Patch(Ribbon(belly), _s.belly);
            // Stops before the last point, as each fold needs a neighbour on both sides.
            for (int i = 1; i + 1 < n; i += 2) {
                V2 w = Perp(Unit(_neck[i + 1].p - _neck[i - 1].p)) * belly[i].r;
                g.Stroke(Line({belly[i].p - w, belly[i].p + V2{0, 1.6f}, belly[i].p + w}),
                         Mix(_s.belly, k.ramp.dark, 0.5), 0.6, 1.5, 0.6);
            }
        });
    }
    void PaintHead(Painter& g, const Look& k) const {
        // The strongest cue alone sets the jaw. The tongue flicks three times per unit of time and
        // draws back as the mouth opens, down to nothing at jaw 1.
        float jaw = std::max({_cue.strike, 0.7f * _cue.charge, 0.5f * _cue.flinch}),
              tongue = std::max(0.f, std::sin(6 * Pi * _cue.time)) * (1 - jaw);
        if (tongue > 0.1f)
            for (float y : {4.f, 13.f})
                g.Stroke(Line({{32, 9}, {36 + 10 * tongue, 9}, {36 + 18 * tongue, y}}), Hex(0xe0405a), 2, 2, 0.6);
        {
            // The lower jaw turns about (2, 9). The braces end this frame, so the skull that
            // follows is not turned with it.
            At hinge(g, Moved({2, 9}) * Turned(0.75f * jaw));
            if (jaw > 0.05f) g.Part(Shape({{-4, -8}, {28, -5}, {30, 2}, {-2, 6}}), LookOf(Hex(0x8a2440), 4, 0));
            g.Part(Shape({{-10, 0}, {12, 1}, {28, 0}, {29, 5}, {14, 11}, {-8, 10}}), LookOf(_s.belly, 5, 1.6));
        }
        g.Part(Shape({{-22, 2},
                      {-20, -14},
                      {-4, -24},
                      {14, -22},
                      {26, -12},
                      {35, -2},
                      {35, 7},
                      {20, 11},
                      {0, 14},
                      {-15, 12}}),
               k, [&] {
                   g.Patch(Shape({{-6, 10}, {16, 5}, {40, 4}, {40, 16}, {0, 20}}), _s.belly);
                   g.Stroke(Line({{-20, -6}, {-8, -15}, {6, -19}}), _s.leaf, 1, 5, 1);
                   g.Flat(Ellipse({30, -1}, 1.5, 1), k.ramp.ink);
                   g.Stroke(Line({{34, 7}, {18, 10}, {4, 10}, {-2, 6}}), k.ramp.ink, 0.6f, 1.4f, 0.4f);
               });
        if (jaw > 0.05f)
            for (float x : {28.f, 18.f})
                g.Part(Shape({{x - 2.5f, 7, C}, {x + 2.5f, 7, C}, {x - 1, 18, C}}, 3), LookOf(Hex(0xfffaf0), 2, 0.8));
        PaintEye(g, {24, -6}, 5.6f, _s.eye, 0.35, _cue.Shut());
        PaintEye(g, {5, -5}, 8, _s.eye, 0.35, _cue.Shut());
    }
};

}  // namespace

std::unique_ptr<Creature> MakeSnake(const SnakeStyle& s) {
    return std::make_unique<Snake>(s);
}

}  // namespace Veltrane::Figures
