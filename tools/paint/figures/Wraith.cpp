/*
 * Animates and paints a floating robed ghost whose hem, sleeves and hair trail behind it. Step
 * turns a cue into the places of body, head and hands, then hangs the chains of cloth and hair
 * from them. Paint changes nothing and draws that stored state from back to front, calling the
 * style's wear hook between the layers. Step therefore has to run before Paint, and once for each
 * new moment. The style decides between hair and hood, claws and hands, and may bring its own
 * face.
 */
#include "Wraith.h"

namespace Veltrane::Figures {

namespace {

class Wraith : public Creature {
public:
    explicit Wraith(const WraithStyle& s) : _s(s) {
        const Feel cloth{1.5, 0.5, 1, 0.018, 0.12, 0.3}, hair{1, 0.45, 0.9, 0.02, 0.13, 0.22};
        // Four tails, two sleeves and three locks match the offsets used in Step. Sleeves need at
        // least four points, because PaintSleeve reads p[3].
        for (float length : {88.f, 104.f, 92.f, 74.f}) _tails.emplace_back(8, length, cloth);
        for (float length : {52.f, 48.f}) _sleeves.emplace_back(6, length * s.sleeve, cloth);
        for (float length : {74.f, 92.f, 84.f}) _locks.emplace_back(7, length, hair);
    }

    void Step(const Cue& c) override {
        _cue = c;
        // At rest the heart is near {-4, -112}. y grows downward, so coil draws it back 18 and
        // down 8, strike throws it 46 forward, charge lifts it 8 and fall drops it 46.
        _heart = {-18 * c.coil + 46 * c.strike - 20 * c.flinch - 4,
                  -112 + 5 * c.Breath() + 8 * c.coil - 8 * c.charge + 46 * c.fall + 16 * _s.hunch};
        _lean = -0.1f * c.coil + 0.35f * c.strike - 0.3f * c.flinch + 0.15f * c.pace + 0.5f * c.fall + 0.4f * _s.hunch;
        Xf t = Moved(_heart) * Turned(_lean);
        // The head sits in the leaning body's frame and turns back by 0.4 of the lean, so it keeps
        // 0.6 of it: a lean of 0.35 tilts the head by 0.21. A weeping wraith bows 0.3 further,
        // until it strikes.
        _head = t * Moved(V2{5, -34} + V2{7, 5} * _s.hunch) *
                Turned(-0.4f * _lean - 0.15f * _s.hunch + 0.25f * c.flinch + (_s.weeps ? 0.3f * (1 - c.strike) : 0));
        V2 wind{-0.35f - 0.8f * c.pace - 0.5f * c.strike, 0};
        for (size_t i = 0; i < _tails.size(); i++)
            _tails[i].Step(t({-15.f + 10 * i, 22}), {-0.5f + 0.22f * i, 1}, wind, c.time * 2 + 0.2f * i);
        V2 near = V2{22, 15}, far = V2{36, 4};
        // A weeping wraith holds its hands up near its face. strike blends them to the usual rest,
        // so at 0.5 the near hand starts from {19, -1.5}.
        if (_s.weeps) {
            near = Mix(V2{16, -18}, near, c.strike);
            far = Mix(V2{24, -20}, far, c.strike);
        }
        _hands[0] = t(near + V2{-10, -34} * c.coil + V2{24, -6} * c.strike + V2{26, -12} * c.charge);
        _hands[1] = t(far + V2{-8, -26} * c.coil + V2{20, -2} * c.strike + V2{12, -40} * c.charge);
        // The chains come after the hands and head are placed, or they would hang from last step's
        // positions. The time offsets keep neighbours from waving in step.
        for (int i = 0; i < 2; i++) _sleeves[i].Step(_hands[i], {-0.2, 1}, wind, c.time * 2 + 0.4f * i);
        for (size_t i = 0; i < _locks.size(); i++)
            _locks[i].Step(_head({-24.f + 8 * i, -2.f + 8 * i}), {-0.6f + 0.2f * i, 1}, wind, c.time * 2 + 0.15f * i);
    }

    void Paint(Painter& g) const override {
        At sized(g, Scaled(_s.size, _s.size));
        Look robe = LookOf(_s.robe, 11, 1.6, 0.2), hair = LookOf(_s.hair, 9, 1.6);
        g.Glow(Ellipse(_heart + V2{0, 10}, 46, 66), _s.glow, 40, 0.35f + 0.4f * _cue.charge, 0.05);
        Xf t = Moved(_heart) * Turned(_lean);
        Worn(g, Spot::Behind, t);
        if (_s.veil != Veil::Hood) PaintHair(g, hair);
        // The far sleeve goes behind the robe and the near one, further down, in front of it and
        // of whatever the hand holds.
        PaintSleeve(g, 1, robe);
        PaintRobe(g, robe);
        Worn(g, Spot::Body, t);
        {
            At here(g, _head);
            PaintFace(g);
            if (_s.veil == Veil::Hair) PaintFringe(g, hair);
            if (_s.veil == Veil::Hood) PaintHood(g, robe);
        }
        Worn(g, Spot::Head, _head);
        // {-11, -14} is the shoulder PaintSleeve uses for sleeve 0. Keep the two equal, or the
        // thing in the hand no longer lines up with the arm.
        V2 d = _hands[0] - t({-11, -14});
        Worn(g, Spot::Hand, Moved(_hands[0]) * Turned(std::atan2(d.y, d.x)));
        PaintSleeve(g, 0, robe);
        Worn(g, Spot::Front, t);
        g.RimLight(Mix(_s.glow, Hex(0xffffff), 0.4), 0.6);
        // The fade covers y -46 to -2, where the tails hang, and comes after the other layers so
        // that it takes in what they wear.
        g.Dissolve({0, -46}, {0, -2}, _s.glow);
    }
    Rgb Soul() const override { return _s.glow; }

private:
    WraithStyle _s;
    Cue _cue;
    // Index 0 is the near hand and 1 the far one, as in _sleeves.
    V2 _heart, _hands[2];
    Xf _head;
    float _lean = 0;
    std::vector<Chain> _tails, _sleeves, _locks;

    void Worn(Painter& g, Spot spot, const Xf& at) const {
        if (!_s.wear) return;
        At here(g, at);
        _s.wear(g, spot, _cue);
    }
    void PaintHair(Painter& g, const Look& hair) const {
        std::vector<Path> all;
        for (const Chain& c : _locks) all.push_back(Tube(c.SpineOf(11, 9, 0), 5));
        g.Part(all, hair, [&] {
            for (const Chain& c : _locks) g.Stroke(c.p, hair.ramp.light, 0.3, 1.6, 0.2, 0.8);
        });
    }
    void PaintRobe(Painter& g, const Look& robe) const {
        Xf t = Moved(_heart) * Turned(_lean);
        std::vector<Path> all{
            t * Shape({{-12, -22}, {12, -22}, {19, -8}, {20, 14}, {24, 34}, {-24, 34}, {-20, 12}, {-20, -8}})};
        // The chains already hold placed points from Step, so they are not multiplied by t; the
        // body panel and the trims are.
        for (const Chain& c : _tails) all.push_back(Tube(c.SpineOf(13, 10, 0), 5));
        g.Part(all, robe, [&] {
            for (const Chain& c : _tails) {
                Path fold;
                for (V2 p : c.p) fold.push_back(p + V2{-5, 0});
                g.Stroke(fold, robe.ramp.dark, 1, 5, 0.4, 0.8);
            }
            // The two collar bands cross at {3, -4}: one runs from x 12 to 0, the other from -6 to
            // 6.
            for (float side : {-1.f, 1.f})
                g.Stroke(t * Line({{side * 9 + 3, -24}, {3, -4}, {3 - side * 3, 16}}), _s.trim, 4.5, 4.5, 4.5);
            g.Stroke(t * Line({{-26, 15}, {0, 19}, {26, 14}}), _s.trim, 8, 8, 8);
        });
    }
    void PaintSleeve(Painter& g, int i, const Look& robe) const {
        Xf t = Moved(_heart) * Turned(_lean);
        V2 root = t({i ? 12.f : -11.f, -14}), hand = _hands[i], tip = _sleeves[i].p.back(), mid = _sleeves[i].p[3],
           dir = Unit(hand - root);
        if (!_s.claws)
            g.Part(Tube({{hand - dir * 2, 5}, {hand + dir * 7, 4.5f}, {hand + dir * 13, 2}}), LookOf(_s.skin, 4, 1.3));
        // Without claws the loop does not start. With them the three angles are -0.1, 0.25 and
        // 0.6, and strike lengthens the claws from 15 to 19.
        for (int f = -1; f <= 1 && _s.claws; f++) {
            V2 a = hand + dir * 3, b = a + Turned(0.35f * f + 0.25f).Dir(dir) * (15 + 4 * _cue.strike);
            g.Part(Tube({{a, 2.8f}, {Mix(a, b, 0.5), 2.2f}, {b, 0}}), LookOf(Mix(_s.glow, Hex(0xffffff), 0.6), 3, 1.1));
        }
        V2 top = hand - Perp(dir) * 7, under = Mix(root, tip, 0.5) + V2{5, -5};
        // The cuff repeats the outline's points from top to tip, so the trim stays on the sleeve's
        // open edge.
        Path cuff = Line({top, mid + V2{6, 0}, tip});
        g.Part(Shape({root + V2{-4, -9},
                      Mix(root, top, 0.5) + V2{0, -5},
                      {top, C},
                      mid + V2{6, 0},
                      {tip, C},
                      under,
                      root + V2{-5, 11}}),
               robe, [&] {
                   g.Stroke(Line({root + V2{0, 4}, Mix(hand, mid, 0.5) + V2{-8, 0}, tip + V2{-3, -8}}), robe.ramp.dark,
                            1, 6, 1, 0.8);
                   g.Stroke(cuff, _s.trim, 8, 8, 8);
               });
    }
    void PaintFace(Painter& g) const {
        Look skin = LookOf(_s.skin, 8, 1.5);
        g.Part(Shape({{-4, -30},
                      {18, -26},
                      {28, -10},
                      {27, 6},
                      {19, 20},
                      {10, 25},
                      {-4, 22},
                      {-18, 10},
                      {-23, -8},
                      {-18, -24}}),
               skin, [&] {
                   g.Patch(Shape({{-30, -34}, {34, -34}, {32, -10}, {12, -13}, {-10, -6}, {-16, 20}, {-34, 20}}),
                           skin.ramp.dark, 0, 0.8f);
               });
        // A style's own face replaces the eyes and mouth; the skin and its shadow above are kept.
        if (_s.face) return _s.face(g, _cue);
        float wide = 1 + 0.35f * _cue.strike;
        for (Dot e : {Dot{{-1, 0}, 6.6f}, Dot{{18.5f, 0}, 5}}) {
            g.Flat(Ellipse(e.p, e.r, 7.8f * wide, 0.12f), Hex(0x1a1230));
            g.Glow(Ellipse(e.p + V2{0.6f, 1.2f}, e.r * 0.6f, 3.6f), _s.glow, 2.5f, 0.8f);
            g.Flat(Ellipse(e.p + V2{0.6f, 1.2f}, e.r * 0.42f, 2.8f), Mix(_s.glow, Hex(0xffffff), 0.5f));
            // Starting at 8 * wide keeps the streak below the eye, whose half-height is 7.8 *
            // wide, even when strike widens it.
            g.Stroke({e.p + V2{0, 8 * wide}, e.p + V2{-0.5f, 15}}, _s.glow, 1.6, 1.4, 0.1, 0.9);
        }
        // The largest cue wins instead of their sum, so the mouth does not open past 1 while the
        // cues stay within 1.
        float open = std::max({_cue.strike, 0.7f * _cue.charge, _cue.flinch});
        g.Flat(Ellipse({11, 15}, 3.4f + open, 1.4f + 5 * open), Hex(0x2a1230));
    }
    void PaintFringe(Painter& g, const Look& hair) const {
        g.Part(Shape({{2, -38},
                      {22, -32},
                      {33, -14},
                      {33, 18, C},
                      {27, 4},
                      {25, -12},
                      {19, -4, C},
                      {14, -16},
                      {9, 2, C},
                      {2, -16},
                      {-8, 8, C},
                      {-13, -6},
                      {-18, 34, C},
                      {-28, 12},
                      {-30, -12},
                      {-18, -32}}),
               hair, [&] {
                   for (float x : {-16.f, -4.f, 8.f, 20.f})
                       g.Stroke(Line({{2, -37}, {x, -24}, {x * 1.15f, -8}}), hair.ramp.light, 0.2, 1.5, 0.2, 0.8);
               });
    }
    void PaintHood(Painter& g, const Look& robe) const {
        g.Part(Shape({{-14, -44, C},
                      {14, -38},
                      {32, -18},
                      {34, 8, C},
                      {26, -10},
                      {12, -20},
                      {-8, -16},
                      {-17, 0},
                      {-12, 28, C},
                      {-32, 20},
                      {-35, -12}}),
               robe, [&] {
                   g.Stroke(Line({{34, 8}, {26, -10}, {12, -20}, {-8, -16}, {-17, 0}, {-12, 28}}), _s.trim, 5, 5, 5);
               });
    }
};

}  // namespace

std::unique_ptr<Creature> MakeWraith(const WraithStyle& s) {
    return std::make_unique<Wraith>(s);
}

void PaintArcEyes(Painter& g, V2 near, V2 far, float size, float bend, Rgb colour) {
    // bend sets how far the middle sits below the ends, in units of the eye's size; a negative
    // value arches it upward. With size 10 and bend -0.5 the near middle rises 5 and the far one
    // 3.9.
    for (Dot e : {Dot{near, size}, Dot{far, size * 0.78f}})
        g.Stroke(Line({e.p + V2{-e.r, 0}, e.p + V2{0, bend * e.r}, e.p + V2{e.r, 0}}), colour, 0.8f, 2.4f, 0.8f);
}

}  // namespace Veltrane::Figures
