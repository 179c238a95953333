/*
 * Turns a cue into the pose of a flying creature and paints it from that pose. Flyer's Step works
 * out the wing beat, its lagging echo and the placing of the body; Bird adds a head and trailing
 * plumes, while the bat, the moth and the paper crane use the shared pose as it is. Paint reads
 * what Step left behind, so Step has to run first for each new cue. Shapes are laid from back to
 * front.
 */
#include "Flyer.h"

namespace Veltrane::Figures {

namespace {

const Rgb White = Hex(0xffffff), Dark = Hex(0x1b1222);

// What all flyers share: the beat of the wings and a body that bobs against it.
class Flyer : public Creature {
public:
    void Step(const Cue& c) override {
        cue = c;
        // Whole beats per unit of time, so the motion closes without a jump if time wraps from 1
        // to 0.
        float turns = c.time * (c.pace > 0.7f ? 3 : 2);
        beat = std::sin(2 * Pi * turns);
        // Runs 0.9 radians behind `beat`, about a seventh of a cycle, so wing tips trail the
        // wrists.
        drag = std::sin(2 * Pi * turns - 0.9f);
        if (c.fall > 0) {
            beat = Mix(beat, -0.9f, c.fall);
            drag = Mix(drag, -0.7f, c.fall);
        }
        // Up is negative y. At full fall the last term takes away 55% of the height, so a flyer at
        // -46 sinks by 25.3 to -20.7, and the bob has faded out.
        heart = {-20 * c.coil + 44 * c.strike - 20 * c.flinch, Height() - 6 * drag * (1 - c.fall) - 16 * c.coil +
                                                                   10 * c.strike + 8 * c.flinch - 10 * c.charge -
                                                                   Height() * 0.55f * c.fall};
        // Turns about the heart first, then moves there. A positive turn tips the nose down, as in
        // a strike or a fall; coil, flinch and charge rear it up.
        body = Moved(heart) * Turned(0.12f * c.pace - 0.25f * c.coil + 0.3f * c.strike - 0.4f * c.flinch -
                                     0.15f * c.charge + 0.9f * c.fall);
    }

protected:
    Cue cue;
    V2 heart;
    Xf body;
    // Both stay within -1 and 1, and the wing formulas below count on that.
    float beat = 0, drag = 0;
    // Resting y of the heart. It also sets how far a fall sinks, so an override changes both.
    virtual float Height() const { return -46; }
};

// ---- birds, from the side ----

class Bird : public Flyer {
public:
    explicit Bird(const BirdStyle& s) : _s(s) {
        // Longer tails become swinging chains; shorter ones leave `_plumes` empty and get
        // PaintTail's stiff feathers. A tail of 100 gives plumes of 100, 88, 76 and so on, with
        // lengths above zero for up to nine.
        if (s.tailLength > 60)
            for (int i = 0; i < s.tail; i++)
                _plumes.emplace_back(9, s.tailLength * (1 - 0.12f * i), Feel{1.4, 0.5, 1.1, 0.018, 0.12, 0.4});
    }
    void Step(const Cue& c) override {
        // Has to go first: the head and the plume roots are placed by the `body` it computes for
        // this cue.
        Flyer::Step(c);
        // A longer neck lifts the head by its full length and moves it forward by half: a neck of
        // 10 rests at 29, -30 in the body's frame.
        _head = body *
                Moved({24 + 0.5f * _s.neck + 8 * c.strike - 6 * c.coil, -20 - _s.neck + 6 * c.coil + 5 * c.strike}) *
                Turned(-0.12f * c.pace + 0.2f * c.coil - 0.2f * c.strike - 0.35f * c.charge);
        for (size_t i = 0; i < _plumes.size(); i++)
            _plumes[i].Step(body({-30, 4}), {-1, 0.15f + 0.25f * i}, {-0.9f - c.pace, _s.soars ? -1.5f : -0.5f},
                            c.time * 2 + 0.2f * i);
    }
    void Paint(Painter& g) const override {
        At sized(g, Scaled(_s.size, _s.size));
        if (Lit(_s.glow)) g.Glow(Ellipse(heart, 40, 34), _s.glow, 26, 0.6, 0.05);
        Worn(g, Spot::Behind, body);
        PaintPlumes(g);
        {
            // Only the far wing, tail and legs use the body's frame here. The plumes and the torso
            // stay outside, because their points have already been put through `body`.
            At here(g, body);
            PaintWing(g, true);
            if (_plumes.empty()) PaintTail(g);
            PaintLegs(g);
        }
        Look k = LookOf(_s.body, 10, 1.7, 0.2);
        // The ends come from the body's and the head's own frames, so the neck stays joined
        // however the two turn. Pushing the middle back by a quarter of the neck's length gives
        // the curve.
        V2 a = body({14, -6}), b = _head({-4, 8}), m = Mix(a, b, 0.5) + V2{-0.25f * _s.neck, 0};
        std::vector<Path> all{
            body * Shape({{-36, 4}, {-22, -13}, {0, -19}, {18, -13}, {26, 2}, {18, 17}, {0, 22}, {-20, 15}}),
            Tube({{a, 13}, {m, _s.neck > 10 ? 7.f : 12.f}, {b, 11 * _s.head}})};
        if (_s.ragged) all += Tufts(body * Line({{24, 6}, {14, 19}, {-4, 22}, {-24, 14}}), 5, 8, 0.9);
        g.Part(all, k, [&] {
            g.Patch(body * Shape({{30, -6}, {14, 2}, {-6, 8}, {-30, 9}, {-10, 30}, {30, 24}}), _s.belly);
        });
        Worn(g, Spot::Body, body);
        PaintHead(g);
        Worn(g, Spot::Head, _head);
        At here(g, body);
        PaintWing(g, false);
        g.RimLight(Lit(_s.glow) ? Mix(_s.glow, White, 0.5) : Hex(0xd8e4ff), 0.45);
    }
    Rgb Soul() const override { return Lit(_s.glow) ? _s.glow : Mix(_s.belly, Hex(0xc0ecff), 0.5); }

private:
    BirdStyle _s;
    Xf _head;
    std::vector<Chain> _plumes;

    void Worn(Painter& g, Spot spot, const Xf& at) const {
        if (!_s.wear) return;
        At here(g, at);
        _s.wear(g, spot, cue);
    }
    // `d` must be a unit vector, as length and width are measured along and across it. Blades win
    // over ragged when a style sets both.
    Path Feather(V2 root, V2 d, float length, float width) const {
        V2 tip = root + d * length, n = Perp(d) * width;
        if (_s.blades)
            return {root - n * 0.6f, Mix(root, tip, 0.7f) - n, tip, Mix(root, tip, 0.75f) + n * 0.5f, root + n * 0.6f};
        if (_s.ragged)
            return {
                root - n, Mix(root, tip, 0.6f) - n,        Mix(root, tip, 0.75f) - n * 0.2f, Mix(root, tip, 0.85f) - n,
                tip,      Mix(root, tip, 0.8f) + n * 0.3f, Mix(root, tip, 0.55f) + n,        root + n};
        return Shape({root, Mix(root, tip, 0.6f) + n, {tip, C}, Mix(root, tip, 0.6f) - n}, 6);
    }
    void PaintWing(Painter& g, bool away) const {
        // Soaring squeezes the beat: `up` runs from 0.5 to 1, so the wings stay raised. Otherwise
        // it swings from -1 to 1, and the wrist goes from 37 above the root to 29 below.
        const float up = _s.soars ? 0.75f + 0.25f * beat : beat, far = _s.soars ? 0.6f + 0.4f * drag : drag;
        V2 root = away ? V2{10, -11} : V2{2, -10}, wrist = root + V2{away ? 6.f : -3.f, -33 * up - 4},
           end = wrist + V2{away ? -10.f : -26.f, -42 * far - 5};
        Look k = LookOf(_s.wing, 7, 1.6, away ? 0 : 0.3f);
        if (away) k = InShade(k);
        V2 out = Unit(end - wrist), back = Unit(V2{-1, 0.22f - 0.12f * up});
        // Starts at the wing tip, so each feather nearer the shoulder overlaps its outer
        // neighbour.
        for (int i = 8; i >= 0; i--) {
            float t = i / 8.f;
            // The first 45% of the row sits on the upper arm, the rest on the hand; dividing by
            // 0.6 stops the last feather at 92% of it. Squaring t keeps inner feathers pointing
            // back: the middle one is mixed only a quarter towards `out`.
            V2 at = t < 0.45f ? Mix(root, wrist, t / 0.45f) : Mix(wrist, end, (t - 0.45f) / 0.6f),
               d = Unit(Mix(back, out, t * t));
            Path p = Feather(at, d, 32 + 22 * t, 5.6f);
            g.Part(p, k, [&] {
                V2 tip = at + d * (32 + 22 * t);
                g.Wash(Mix(at, tip, 0.55f), Mix(at, tip, 0.8f), away ? RampOf(_s.tip).dark : _s.tip, 1);
                if (_s.blades) g.Stroke({at, tip}, White, 0.5f, 1, 0.3f, 0.9f);
            });
        }
        // Bladed wings end here with a thinner arm and no coverts.
        if (_s.blades) return g.Part(Tube({{root, 6}, {wrist, 5}, {Mix(wrist, end, 0.7), 2}}), LookOf(_s.body, 4, 1.5));
        g.Part(Tube({{root, 8}, {wrist, 5}, {Mix(wrist, end, 0.4), 1}}),
               away ? InShade(LookOf(_s.body, 5, 1.5)) : LookOf(_s.body, 5, 1.5));
        for (int i = 4; i >= 0; i--) {  // coverts
            V2 at = Mix(root, wrist, i / 4.f);
            g.Part(Feather(at, Unit(Mix(back, out, 0.15f * i)), 19, 5), LookOf(Mix(_s.wing, _s.body, 0.6f), 5, 1.3));
        }
    }
    void PaintTail(Painter& g) const {
        for (int i = _s.tail - 1; i >= 0; i--) {
            // Pi points straight back. Feather 0 lies 0.3 below that and each next one 0.22
            // higher. The loop runs backwards so that feather 0 ends up on top.
            float a = Pi - 0.3f + 0.22f * i - 0.1f * drag;
            g.Part(Feather({-28, 4}, Polar(a), _s.tailLength, 5.5f), LookOf(_s.wing, 5, 1.5), [&] {
                g.Wash(V2{-28, 4} + Polar(a, _s.tailLength * 0.5f), V2{-28, 4} + Polar(a, _s.tailLength * 0.85f),
                       _s.tip, 1);
            });
        }
    }
    void PaintPlumes(Painter& g) const {
        for (const Chain& p : _plumes) {
            if (Lit(_s.glow)) g.Glow(Tube(p.SpineOf(3, 6, 0), 5), _s.glow, 8, 0.5f, 0.1f);
            g.Part(Tube(p.SpineOf(3, 6, 0), 5), LookOf(_s.wing, 4, 1.5), [&] { g.Stroke(p.p, _s.tip, 0.5f, 4, 0.2f); });
        }
    }
    void PaintLegs(Painter& g) const {
        for (float x : {2.f, -8.f})
            g.Part({Tube({{{x, 18}, 2.6f}, {{x - 4, 29}, 1.8f}}), Tube({{{x - 4, 28}, 1.8f}, {{x + 3, 33}, 0.4f}}),
                    Tube({{{x - 4, 28}, 1.8f}, {{x - 9, 33}, 0.4f}})},
                   LookOf(_s.beak, 2, 1.2));
    }
    void PaintHead(Painter& g) const {
        At here(g, _head * Scaled(_s.head, _s.head));
        Look k = LookOf(_s.body, 8, 1.7, 0.2);
        // The strongest cue opens the beak, not their sum, so a strike during a charge opens it no
        // wider.
        float jaw = std::max({cue.strike, cue.charge, 0.5f * cue.flinch}), b = _s.bill;
        {
            // Has its own frame so that the turn does not reach the upper half, and comes first so
            // that the head covers the hinge.
            At low(g, Moved({11, 5}) * Turned(0.6f * jaw));
            g.Part(Shape({{0, -3, C}, {b * 0.8f, -1 + _s.hook * 0.4f, C}, {b * 0.4f, 4}, {0, 4, C}}),
                   LookOf(Graded(_s.beak, -0.12f, _s.beak, 0), 3, 1.3));
        }
        std::vector<Path> all{Ellipse({0, 0}, 17, 16)};
        if (_s.ragged) all += Tufts(Line({{-14, 10}, {-17, 0}, {-11, -12}, {0, -16}}), 4, 7, -0.6);
        g.Part(all, k, [&] { g.Patch(Ellipse({3, 12}, 13, 8), _s.belly); });
        g.Part(Shape({{11, -6, C},
                      {13 + b * 0.5f, -4},
                      {13 + b, 2 + _s.hook, C},
                      {11 + b * 0.5f, 4 + _s.hook * 0.2f},
                      {11, 6, C}}),
               LookOf(_s.beak, 3, 1.4));
        g.Flat(Ellipse({15 + b * 0.15f, -2}, 1.4f, 0.8f), Dark, 0.7f);
        PaintEye(g, {12, -6}, _s.eye.gentle ? 4.4f : 3.6f, _s.eye, 0.35, cue.Shut());
        PaintEye(g, {1, -4}, _s.eye.gentle ? 7.4f : 6.4f, _s.eye, 0.35, cue.Shut());
    }
};

// ---- bats, from the front ----

class Bat : public Flyer {
public:
    explicit Bat(const BatStyle& s) : _s(s) {}
    void Paint(Painter& g) const override {
        At sized(g, Scaled(_s.size, _s.size));
        if (Lit(_s.glow)) g.Glow(Ellipse(heart, 40, 36), _s.glow, 28, 0.6, 0.05);
        At here(g, body);
        PaintWing(g, true);
        PaintWing(g, false);
        PaintBody(g);
        g.RimLight(Hex(0xd8e4ff), 0.45);
    }
    Rgb Soul() const override { return Lit(_s.glow) ? _s.glow : _s.veins; }

private:
    BatStyle _s;
    float Height() const override { return -38; }

    void PaintWing(Painter& g, bool away) const {
        // One wing shape serves both sides: drawn to the right, it is narrowed to 0.8 for the far
        // wing and mirrored by -1 for the near one.
        At here(g, Moved(away ? V2{16, -8} : V2{-13, -6}) * Scaled(away ? 0.8 : -1, 1));
        // Negative angles point up: the arm goes from -1.15 at the top of the beat to 0.05, almost
        // level, at the bottom.
        float up = -0.55f - 0.6f * beat, tip = -0.1f - 0.8f * drag;  // the wing tip follows the wrist
        V2 root{0, 0}, wrist = Polar(up, 40), end = wrist + Polar(tip, 56);
        Look k = LookOf(_s.wing, 9, 1.7);
        if (away) k = InShade(k);
        // The fingers keep fixed angles of 0.65 and 1.25 to the tip, so the skin swings with it,
        // while `hip` holds the inner corner to the body.
        V2 f1 = wrist + Polar(tip + 0.65f, 54), f2 = wrist + Polar(tip + 1.25f, 47), hip{-4, 24};
        // Pulls the middle between two finger ends 28% towards the wrist. With corners at the ends
        // and smooth knots between, the edge hangs in scallops.
        auto sag = [&](V2 a, V2 b) { return Knot(Mix(Mix(a, b, 0.5), wrist, 0.28)); };
        g.Part(
            Shape(
                {{root, C}, {wrist, C}, {end, C}, sag(end, f1), {f1, C}, sag(f1, f2), {f2, C}, sag(f2, hip), {hip, C}}),
            k, [&] {
                for (V2 f : {f1, f2, Mix(f2, hip, 0.5f)}) {
                    g.Stroke({wrist, f}, k.ramp.deep, 5, 4, 1, 0.6);
                    g.Stroke({wrist, Mix(wrist, f, 0.9f)}, _s.veins, 1.4f, 1.6f, 0.4f);
                    g.Stroke({Mix(wrist, f, 0.45f), Mix(wrist, f, 0.7f) + V2{7, 4}}, _s.veins, 0.8f, 1.1f, 0.2f);
                }
            });
        g.Part(Tube({{root, 5}, {wrist, 3.6f}, {Mix(wrist, end, 0.5), 2.4f}, {end, 0.6f}}), LookOf(_s.fur, 3, 1.5));
        g.Part(Tube({{wrist, 2.5f}, {wrist + Polar(up - 0.3f, 12), 0}}), LookOf(Hex(0xf3ead8), 2, 1.2));
    }
    void PaintBody(Painter& g) const {
        Look fur = LookOf(_s.fur, 10, 1.7, 0.2);
        for (float x : {14.f, -12.f}) {
            Path ear = Shape({{x - 9, -14, C},
                              {x - 9 + x * 0.3f, -34},
                              {x + x * 0.7f, -54, C},
                              {x + 10 + x * 0.2f, -32},
                              {x + 9, -14, C}});
            g.Part(ear, fur, [&] {
                g.Patch(Moved({x * 0.4f, -8}) * Scaled(0.6, 0.66) * ear, Mix(_s.belly, Hex(0xd87888), 0.4));
            });
        }
        for (V2 f : {V2{-6, 24}, {10, 24}})
            g.Part({Tube({{f, 2.6f}, {f + V2{-2, 9}, 2}}), Tube({{f + V2{-2, 8}, 1.8f}, {f + V2{4, 13}, 0.4f}}),
                    Tube({{f + V2{-2, 8}, 1.8f}, {f + V2{-6, 13}, 0.4f}})},
                   LookOf(_s.fur, 2, 1.2));
        std::vector<Path> all{Ellipse({1, 0}, 28, 26)};
        all += Tufts(Line({{22, 17}, {10, 25}, {-6, 25}, {-20, 18}, {-27, 4}, {-24, -8}}), 7, 7, 0.6);
        g.Part(all, fur, [&] {
            g.Patch(Shape({{-12, 22}, {-4, 12}, {10, 9}, {26, 12}, {20, 30}, {-4, 34}}), _s.belly);
        });
        // A bat that is not annoyed keeps its mouth ajar at 0.2, above the 0.1 that picks the open
        // mouth. An annoyed one shows a closed line and shorter fangs until a cue lifts the jaw
        // past 0.1.
        float jaw = std::max({cue.strike, cue.charge, 0.5f * cue.flinch, _s.annoyed ? 0.f : 0.2f});
        if (jaw > 0.1f)
            g.Flat(Shape({{2, 8, C}, {13, 10}, {24, 7, C}, {22, 10 + 9 * jaw}, {13, 13 + 12 * jaw}, {5, 11 + 8 * jaw}}),
                   Hex(0x6a1c30));
        else
            g.Stroke(Line({{7, 13}, {13, 10}, {20, 13}}), fur.ramp.ink, 0.8f, 2, 0.8f);
        for (float x : {5.f, 19.f})
            g.Part(Path{{x, 9}, {x + 4.4f, 9}, {x + 2.2f, jaw > 0.1f ? 18.f : 14.f}}, LookOf(Hex(0xfffaf0), 2, 0.7f));
        g.Flat(Ellipse({14, 4}, 3, 2), fur.ramp.ink);
        if (_s.annoyed) {
            for (Dot e : {Dot{{3, -5}, 8.2f}, Dot{{20, -5}, 6.6f}}) {
                PaintEye(g, e.p, e.r, {_s.eye.colour, true}, 0, cue.Shut());
                // The lid follows the eye to cover it from 1.3 radii above the centre down to 1
                // unit above, which leaves it half shut.
                g.Part(Shape({{e.p.x - e.r * 1.2f, e.p.y - e.r * 1.3f, C},
                              {e.p.x + e.r * 1.2f, e.p.y - e.r * 1.3f, C},
                              {e.p.x + e.r * 1.1f, e.p.y - 1, C},
                              {e.p.x - e.r * 1.1f, e.p.y - 1, C}},
                             3),
                       fur);
            }
            g.Stroke({{-4, -15}, {8, -11}}, Dark, 1, 3, 1);
            return g.Stroke({{28, -15}, {17, -11}}, Dark, 1, 3, 1);
        }
        PaintEye(g, {20, -5}, 6.2f, _s.eye, 0.35, cue.Shut());
        PaintEye(g, {3, -4}, 8.4f, _s.eye, 0.35, cue.Shut());
    }
};

// ---- a moth with a sleeping face on each wing ----

class SoulMoth : public Flyer {
public:
    void Paint(Painter& g) const override {
        const Rgb pale = Hex(0xd9f5d0), green = Hex(0x7fd8a8), glow = Hex(0x9affc8);
        At here(g, body);
        g.Glow(Ellipse({0, 0}, 46, 36), glow, 26, 0.5f + 0.5f * cue.charge + 0.6f * cue.strike, 0.05);
        for (int i = 0; i < 9; i++) {  // dust
            // fmod keeps the sign of its input, so this relies on time not being negative. The
            // strength is 0 at both ends of a grain's life, which hides its return to the start.
            float t = std::fmod(i * 0.618f + cue.time, 1.f);
            g.Glow(
                Ellipse({-30.f - 40 * t + 6 * i, -30.f + 70 * std::fmod(i * 0.37f, 1.f) + 16 * t}, 2.4f, 2.4f, 0, 10),
                glow, 2, std::sin(Pi * t), 0.2);
        }
        // From the front a beat shows as a change of width, from 0.44 to 1. It stays above zero,
        // so the wings narrow without flipping over.
        float flap = 0.72f + 0.28f * beat;
        for (bool away : {true, false}) {
            At wing(g, Moved({away ? 6.f : -4.f, -6}) * Turned(away ? 0.25f : -0.1f) *
                           Scaled((away ? 0.78f : -1) * flap, 1));
            Look k = LookOf(pale, 10, 1.7, 0.2);
            if (away) k = InShade(k);
            g.Part(Shape({{0, 6, C}, {14, 8}, {34, 14}, {40, 32, C}, {24, 44}, {8, 30}}), k, [&] {
                g.Stroke(Line({{12, 34}, {30, 34}, {38, 20}}), green, 2, 4, 1);
            });
            g.Part(Shape({{0, 2, C}, {10, -30}, {40, -48}, {66, -42, C}, {62, -14}, {40, 8}, {12, 12}}), k, [&] {
                g.Stroke(Line({{14, -30}, {42, -44}, {62, -38}, {58, -14}}), green, 3, 6, 2);
                for (float x : {28.f, 46.f})
                    g.Stroke(Line({{x - 6, -22}, {x, -18}, {x + 6, -22}}), Hex(0x3a6a58), 1, 2.2f, 1);  // a face asleep
                g.Stroke(Line({{33, -8}, {37, -6}, {41, -8}}), Hex(0x3a6a58), 0.8f, 1.8f, 0.8f);
                for (float x : {24.f, 50.f}) g.Soft(Ellipse({x, -12}, 4, 2.6f), Hex(0xf0a0a0), 2, 0.7f);
            });
        }
        std::vector<Path> fluff{Tube({{{0, -16}, 11}, {{-2, 6}, 10}, {{-8, 30}, 3}})};
        fluff += Tufts(Line({{-12, 14}, {-12, 0}, {-10, -14}}), 3, 6, 0.6);
        fluff += Tufts(Line({{11, -16}, {12, -4}, {8, 10}}), 3, 6, 0.6);
        g.Part(fluff, LookOf(Hex(0xf4f0dc), 6, 1.6), [&] {
            for (float y : {14.f, 21.f}) g.Stroke({{-14, y}, {6, y}}, green, 2, 2.6f, 2);
        });
        for (float side : {-1.f, 1.f}) {
            V2 tip{6 + 14 * side, -44 - 2 * beat};
            g.Stroke(Line({{3 + 3 * side, -24}, {4 + 10 * side, -34}, tip}), Hex(0x3a6a58), 2.4f, 1.8f, 0.8f);
            g.Flat(Ellipse(tip, 2.6f, 2.6f), green);
        }
        PaintEye(g, {9, -18}, 3.8f, {Hex(0x3a8a6a), true}, 0, cue.Shut());
        PaintEye(g, {-1, -17}, 5.2f, {Hex(0x3a8a6a), true}, 0, cue.Shut());
        g.RimLight(glow, 0.4);
    }
    Rgb Soul() const override { return Hex(0x9affc8); }
};

// ---- a folded prayer ----

class PaperCrane : public Flyer {
public:
    void Paint(Painter& g) const override {
        const Rgb glow = Hex(0xffe9a8);
        Look paper = LookOf(Hex(0xfaf8f2), 12, 1.7), fold = paper, deep = paper;
        fold.ramp.light = fold.ramp.base = Hex(0xd9dce8);
        fold.ramp.dark = Hex(0xc0c6dc);
        deep.ramp.light = deep.ramp.base = Hex(0xb4bcd8);
        At here(g, body);
        g.Glow(Ellipse({0, 0}, 44, 30), glow, 24, 0.22f + 0.6f * std::max(cue.charge, cue.strike), 0.05);
        // Heights of the wing's inner and outer corners. With beat and drag both at 1 the near
        // wing reaches -40 and -72; negative values swing it below the body.
        float up = 40 * beat, tip = 58 * drag;
        // Lights one crease from the first two points of `p`, so it needs at least two.
        auto edge = [&](const Path& p) {
            g.Glow(Tube({{p[0], 1.4f}, {Mix(p[0], p[1], 0.5f), 1.4f}, {p[1], 1.4f}}, 2), glow, 2.5f, 0.9f, 0.2f);
        };
        // Far wing, tail, neck, beak, body, near wing: each plane covers the edges tucked behind
        // it, so the order makes the folds.
        g.Part({{8, -6}, {20, -10 - up * 0.9f}, {2, -16 - tip * 0.9f}, {-8, -4}}, deep);
        g.Part({{-10, 6}, {-58, -20}, {-24, 14}}, fold);
        g.Part({{-10, 6}, {-58, -20}, {-30, -2}, {-6, -4}}, paper);
        g.Part({{8, 8}, {34, -34}, {20, -12}, {2, -2}}, fold);
        g.Part({{8, 8}, {34, -34}, {28, -2}}, paper);
        g.Part({{34, -34}, {56, -24}, {31, -22}}, fold);
        g.Part({{34, -34}, {56, -24}, {38, -30}}, paper);
        g.Part({{-24, 8}, {2, -8}, {26, 6}, {0, 24}}, paper, [&] {
            g.Flat({{-24, 8}, {0, 24}, {26, 6}, {0, 12}}, fold.ramp.base);
            for (int i = 0; i < 4; i++)
                g.Stroke({{-8.f + 5 * i, 1 + 0.5f * i}, {-7.f + 5 * i, 9 + 0.4f * i}}, Hex(0xb0483a), 1.2f, 1.5f, 0.8f);
        });
        g.Part({{-12, 2}, {10, 0}, {-4, -up}, {-34, -14 - tip}}, paper, [&] {
            g.Flat({{-12, 2}, {-4, -up * 0.7f}, {-34, -14 - tip}, {-30, 10}}, fold.ramp.base);
            g.Stroke({{-4, -4 - up * 0.25f}, {-16, -8 - tip * 0.5f}}, Hex(0xb0483a), 1, 1.4f, 0.6f);
        });
        // These repeat corners of the near wing and the beak, so a change to those shapes has to
        // be made here as well.
        edge({{10, 0}, {-4, -up}});
        edge({{-4, -up}, {-34, -14 - tip}});
        edge({{34, -34}, {56, -24}});
        g.Flat(Ellipse({40, -29}, 1.8f, 1.8f), Dark);
        g.RimLight(glow, 0.3);
    }
    Rgb Soul() const override { return Hex(0xffe9a8); }
};

}  // namespace

// The bird keeps its own copy of the style, so the caller's need not outlive this call.
std::unique_ptr<Creature> MakeBird(const BirdStyle& s) {
    return std::make_unique<Bird>(s);
}
std::unique_ptr<Creature> MakeBat(const BatStyle& s) {
    return std::make_unique<Bat>(s);
}
std::unique_ptr<Creature> MakeSoulMoth() {
    return std::make_unique<SoulMoth>();
}
std::unique_ptr<Creature> MakePaperCrane() {
    return std::make_unique<PaperCrane>();
}

}  // namespace Veltrane::Figures
