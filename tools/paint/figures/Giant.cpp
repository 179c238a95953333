/*
 * Poses and paints large creatures described by a GiantStyle. Step turns a Cue into a stored pose
 * (torso, head, arms, feet), and Paint only reads that pose, so Step has to run first for each new
 * pose. The style supplies sizes, colours and drawing hooks: torso and face are called
 * unconditionally, while wear, hand and foot may be empty. The free functions at the end paint
 * rocks and two kinds of eyes for any caller.
 */
#include "Giant.h"

#include "Biped.h"

namespace Veltrane::Figures {

namespace {

class Giant : public Creature {
public:
    explicit Giant(const GiantStyle& s) : _s(s) {}

    void Step(const Cue& c) override {
        _cue = c;
        // One stride unit is a full walk cycle. With no pace, step is 0 and cancels every walking
        // term below.
        float walk = std::sin(2 * Pi * c.stride), step = c.pace > 0 ? 1 : 0;
        // Negative y is up, so the resting heart hangs 84 above the ground line and a full fall
        // lowers it by 40. The absolute value gives two bobs per stride, one for each foot.
        _heart = {-12 * c.coil + 24 * c.strike - 22 * c.flinch,
                  -84 + 1.5f * c.Breath() + 10 * c.strike + 5 * c.coil - 3 * step * std::fabs(walk) + 40 * c.fall};
        _body = Moved(_heart) * Turned(0.03f - 0.18f * c.coil + 0.28f * c.strike - 0.34f * c.flinch +
                                       0.07f * step * walk + 0.55f * c.fall);
        _head = _body * Moved(_s.head + V2{0, 1.5f * c.Breath()}) *
                Turned(0.1f * c.coil - 0.15f * c.strike + 0.25f * c.flinch + 0.3f * c.fall);
        // Fist positions are offsets from the shoulder in the giant's own space. The body's lean
        // moves the shoulder but does not rotate these offsets.
        V2 nearFist = _s.nearRest + V2{-22, -116} * c.coil + V2{74, 22} * c.strike + V2{-10, -30} * c.flinch +
                      V2{16 * step * walk, -2} + V2{-16, -84} * c.charge;
        V2 farFist = _s.farRest + V2{-14, -104} * c.coil + V2{52, 26} * c.strike + V2{16, -20} * c.flinch +
                     V2{-14 * step * walk, 0} + V2{18, -80} * c.charge;
        V2 a = _body({-_s.shoulder.x, _s.shoulder.y}), b = _body({_s.shoulder.x, _s.shoulder.y + 2});
        _near = Reach(a, a + nearFist, 37, 37, 1);
        _far = Reach(b, b + farFist, 34, 34, 1);
        // The cosine is the rate of change of the sine that moves the foot, so a foot lifts only
        // while it swings forward. At stride 0 foot 0 is 14 up and foot 1 is down; at 0.5 they
        // swap.
        _feet[0] = {-_s.hip - 5 + 20 * step * walk, -14 * step * std::max(0.f, std::cos(2 * Pi * c.stride))};
        _feet[1] = {_s.hip + 6 - 20 * step * walk, -14 * step * std::max(0.f, -std::cos(2 * Pi * c.stride))};
    }

    // Paints from back to front: far arm and leg in the shaded look, near leg, torso, head, and
    // near arm on top. The wear hook is called between these layers, so accessories can lie behind
    // or over each one.
    void Paint(Painter& g) const override {
        At sized(g, Scaled(_s.size, _s.size));
        Look k = LookOf(_s.body, 9, 1.9, 0.4), dim = InShade(k);
        if (Lit(_s.glow)) g.Glow(Ellipse(_heart, 44, 48), _s.glow, 26, 0.4f + 0.4f * _cue.charge, 0.1);
        Worn(g, Spot::Behind, _body);
        PaintArm(g, _far, dim, 0.85, _s.farHand);
        PaintLeg(g, 1, dim);
        PaintLeg(g, 0, k);
        {
            // The braces end this transform before Worn applies _body itself; otherwise the body's
            // pose would count twice.
            At here(g, _body);
            _s.torso(g, k, _cue);
        }
        Worn(g, Spot::Body, _body);
        {
            At here(g, _head);
            _s.face(g, k, _cue);
        }
        Worn(g, Spot::Head, _head);
        PaintArm(g, _near, k, 1, true);
        // An identity transform: front pieces are placed in the giant's space and don't lean with
        // the torso.
        Worn(g, Spot::Front, {});
        g.RimLight(Lit(_s.glow) ? Mix(_s.glow, Hex(0xffffff), 0.5) : Hex(0xe6f0ff), 0.5);
    }
    Rgb Soul() const override { return Lit(_s.glow) ? _s.glow : Hex(0xd8ffc0); }

private:
    GiantStyle _s;
    Cue _cue;
    V2 _heart, _feet[2];
    Xf _body, _head;
    Limb _near, _far;

    void Worn(Painter& g, Spot spot, const Xf& at) const {
        if (!_s.wear) return;
        At here(g, at);
        _s.wear(g, spot, _cue);
    }
    void PaintArm(Painter& g, const Limb& a, const Look& k, float size, bool own) const {
        // An arm width of 0 or less means no arms at all, and the hand is skipped as well.
        if (_s.arm <= 0) return;
        V2 dir = Unit(a.end - a.bend);
        float w = _s.arm * size;
        if (_s.rocks)
            PaintBoulders(g, a, k, size);
        else {
            // Arm and fur tufts are collected and painted as one part, so the tufts belong to the
            // arm's shape instead of lying on it.
            std::vector<Path> all{Tube({{a.root, w * 1.15f},
                                        {Mix(a.root, a.bend, 0.6), w},
                                        {a.bend, w * 0.92f},
                                        {Mix(a.bend, a.end, 0.5), w * 1.05f},
                                        {a.end, w}})};
            if (_s.furry) {
                V2 n = Perp(dir) * (w * 0.9f);
                all += Tufts(Line({a.bend + n * 0.9f, Mix(a.bend, a.end, 0.4f) + n, Mix(a.bend, a.end, 0.8f) + n}), 3,
                             w * 0.4f, 0.9f);
                all += Tufts(Line({a.end - n * 0.9f, Mix(a.bend, a.end, 0.5f) - n, a.bend - n}), 2, w * 0.4f, -0.9f);
            }
            g.Part(all, k);
        }
        // Puts the origin at the wrist with x along the forearm, so a hand hook can draw as if the
        // arm pointed right.
        At here(g, Moved(a.end) * Turned(std::atan2(dir.y, dir.x)) * Scaled(size, size));
        if (_s.hand && own)
            _s.hand(g, k, _cue);
        else
            g.Part(Ellipse({8, 0}, _s.arm * 1.35f, _s.arm * 1.25f), k, [&] {
                for (float y : {-0.5f, 0.05f, 0.55f})
                    g.Stroke({{8 + _s.arm * 0.5f, _s.arm * y}, {8 + _s.arm * 1.4f, _s.arm * y}}, k.ramp.ink, 0.4f, 1.4f,
                             1);
            });
    }
    // The glowing core goes down first and shows between the rocks. The shoulder rock comes last
    // and is the largest, covering the joint.
    void PaintBoulders(Painter& g, const Limb& a, const Look& k, float size) const {
        g.Glow(Tube({{a.root, 5}, {a.bend, 5}, {a.end, 5}}), _s.glow, 5, 0.8, 0.2);
        g.Flat(Tube({{a.root, 5}, {a.bend, 6}, {a.end, 5}}), _s.glow);
        float turn = std::atan2(a.end.y - a.bend.y, a.end.x - a.bend.x);
        PaintRock(g, Mix(a.root, a.bend, 0.6), 13 * size, turn, k);
        PaintRock(g, Mix(a.bend, a.end, 0.4), 15 * size, turn + 0.3f, k);
        PaintRock(g, a.root + V2{0, -3}, 19 * size, 0.2f, k);
    }
    void PaintLeg(Painter& g, int i, const Look& k) const {
        V2 foot = _feet[i], hip = _body({i ? _s.hip : -_s.hip, 26});
        if (_s.rocks) {
            g.Flat(Tube({{hip, 6}, {foot + V2{0, -10}, 6}}), _s.glow);
            PaintRock(g, Mix(hip, foot, 0.35), _s.leg, 0.5, k);
        } else
            g.Part(Tube({{hip, _s.leg * 1.1f},
                         {Mix(hip, foot, 0.5) + V2{2, 0}, _s.leg * 0.95f},
                         {foot + V2{0, -_s.leg}, _s.leg * 0.9f}}),
                   k);
        // Feet are moved but never turned, so the sole stays level whatever the leg does.
        At here(g, Moved(foot));
        if (_s.foot)
            _s.foot(g, k, _cue);
        else
            g.Part(Shape({{-_s.leg, 0}, {-_s.leg * 0.95f, -10}, {0, -15}, {_s.leg * 1.1f, -11}, {_s.leg * 1.5f, 0}}),
                   k);
    }
};

}  // namespace

std::unique_ptr<Creature> MakeGiant(const GiantStyle& s) {
    return std::make_unique<Giant>(s);
}

// The chipped radii are a fixed table, so a rock keeps its shape from frame to frame. Only the
// outline follows turn; the facets stay put, keeping the light side on top.
void PaintRock(Painter& g, V2 o, float r, float turn, const Look& k) {
    static const float chips[] = {1.0f, 0.92f, 1.06f, 0.9f, 1.02f, 0.94f, 1.05f, 0.9f};
    Knots p;
    for (int i = 0; i < 8; i++) p.push_back({o + Polar(turn + i * Pi / 4, r * chips[i]), C});
    g.Part(Shape(p, 1), k, [&] {
        V2 a = o + V2{-r * 0.3f, -r * 0.25f}, b = o + V2{r * 0.5f, -r * 0.35f}, c = o + V2{r * 0.2f, r * 0.5f};
        g.Flat({o + V2{-r * 2, -r * 2}, o + V2{r * 2, -r * 2}, b, a}, k.ramp.light, 0.6);
        g.Flat({a, c, o + V2{-r * 0.4f, r * 2}, o + V2{-r * 2, r * 2}, o + V2{-r * 2, 0}}, k.ramp.dark, 0.55);
        for (V2 q : {a, b, c}) g.Stroke({o + V2{r * 0.1f, 0}, q, q + (q - o) * 1.2f}, k.ramp.deep, 0.4, 1.4, 0.2, 0.8);
    });
}

void PaintLampEyes(Painter& g, V2 near, V2 far, float size, Rgb light, float shut) {
    for (Dot e : {Dot{near, size}, Dot{far, size * 0.8f}}) {
        // There is no half-shut stage: up to 0.6 the eye is fully open, above it a single line.
        if (shut > 0.6f) {
            g.Stroke({e.p + V2{-e.r, 0}, e.p + V2{e.r, 0}}, Mix(light, Hex(0x1d1526), 0.4f), 1, 2, 1);
            continue;
        }
        g.Flat(Ellipse(e.p, e.r * 1.4f, e.r * 1.25f), Hex(0x1d1526));
        g.Glow(Ellipse(e.p, e.r + 1, e.r), light, 5, 0.9, 0.2);
        g.Flat(Ellipse(e.p, e.r, e.r * 0.8f), light);
        g.Flat(Ellipse(e.p + V2{e.r * 0.15f, -e.r * 0.1f}, e.r * 0.5f, e.r * 0.42f), Hex(0xffffff));
    }
}

void PaintSleepyEyes(Painter& g, V2 near, V2 far, float size, Rgb lid, float shut) {
    const Rgb dark = Hex(0x1b1222);
    Ramp r = RampOf(lid);
    for (Dot e : {Dot{near, size}, Dot{far, size * 0.82f}}) {
        // Scaling by the eye's size lets everything below be drawn for an eye of radius about 1.
        At here(g, Moved(e.p) * Scaled(e.r, e.r));
        if (shut > 0.6f) {
            g.Stroke(Line({{-1, 0.1f}, {0, 0.5f}, {1, 0.1f}}), dark, 0.6f, 1.9f, 0.6f);
            continue;
        }
        Path ball = Ellipse({0, 0}, 1.05f, 1);
        g.Outline(ball, 1.4f, dark);
        Mask m = g.Fill(ball);
        g.c.Flat(m, Hex(0xfffdf4));
        // Confines the pupil and lid to the eyeball. The lid is drawn far wider than the ball and
        // ends near y = 0, so it covers roughly the upper half.
        Inside only(g.c, m);
        g.Flat(Ellipse({0.22f, 0.28f}, 0.52f, 0.62f), dark);
        g.Flat(Ellipse({0.42f, 0.12f}, 0.17f, 0.17f), Hex(0xffffff));
        g.Flat(Shape({{-1.4f, -1.4f, C}, {1.4f, -1.4f, C}, {1.4f, 0.12f, C}, {-1.4f, -0.08f, C}}, 2), r.base);
        g.Stroke({{-1.2f, -0.06f}, {1.2f, 0.12f}}, r.ink, 2, 2, 2);
    }
}

}  // namespace Veltrane::Figures
