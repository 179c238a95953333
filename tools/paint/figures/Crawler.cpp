/*
 * Poses and paints an eight-legged creature, spider or scorpion by its style. Step stores the cue,
 * places the body and then solves the legs from it; Paint only reads that state, so Step has to
 * run first. Legs, claws and tail are worked out in the creature's space from the body's frame,
 * while head and plates are drawn inside that frame. Painting goes from the far side to the near
 * one, so the order of calls decides what covers what.
 */
#include "Crawler.h"

namespace Veltrane::Figures {

namespace {

struct Leg {
    // In the creature's space, with the ground at y = 0; shin is a bend between knee and foot.
    V2 root, knee, shin, foot;
};

class Crawler : public Creature {
public:
    // The height is that of the body's centre above the ground; the scorpion crawls lower.
    explicit Crawler(const CrawlerStyle& s) : _s(s), _height(s.scorpion ? 34 : 52) {}

    void Step(const Cue& c) override {
        _cue = c;
        // A full fall takes the centre to -20 for both kinds: -52 + 32 for the spider, -34 + 14
        // for the scorpion.
        V2 centre{-16 * c.coil + 30 * c.strike - 18 * c.flinch,
                  -_height + 1.5f * c.Breath() + 8 * c.coil - 12 * c.strike - 6 * c.charge + (_height - 20) * c.fall};
        _body = Moved(centre) * Turned(-0.16f * c.coil - (_s.scorpion ? 0.05f : 0.3f) * c.strike - 0.15f * c.flinch);
        // Must follow the two assignments above, as the roots hang on _body. Legs 0 to 3 are the
        // near side, 4 to 7 the far side.
        for (int i = 0; i < 8; i++) _legs[i] = SolveLeg(i % 4, i >= 4);
    }

    void Paint(Painter& g) const override {
        At sized(g, Scaled(_s.size, _s.size));
        Look shell = LookOf(_s.shell, 10, 1.8, 0.35), far = InShade(shell);
        g.Glow(Ellipse(_body({-10, 0}), 50, 34), _s.glow, 34, 0.14f + 0.3f * _cue.charge, 0.05);
        for (int i = 4; i < 8; i++) PaintLeg(g, _legs[i], far);
        if (_s.scorpion) {
            PaintClaw(g, far, true);
            PaintSting(g, shell);
        } else
            PaintAbdomen(g, shell);
        for (int i = 0; i < 4; i++) PaintLeg(g, _legs[i], shell);  // behind the head, which stays clear
        {
            At here(g, _body);
            if (_s.scorpion) PaintPlates(g, shell);
            Worn(g, Spot::Body);
            PaintHead(g, shell);
            Worn(g, Spot::Head);
        }
        if (_s.scorpion) PaintClaw(g, shell, false);
        g.RimLight(Mix(_s.glow, Hex(0xffffff), 0.5), 0.5);
    }

private:
    CrawlerStyle _s;
    float _height;
    Cue _cue;
    Xf _body;
    Leg _legs[8];

    void Worn(Painter& g, Spot spot) const {
        // Wear is optional; a style without it paints the bare creature.
        if (_s.wear) _s.wear(g, spot, _cue);
    }
    Leg SolveLeg(int i, bool away) const {
        // Foot places from the rearmost leg to the foremost, before the span is applied.
        static const float spread[] = {-86, -46, 48, 92};
        // Neighbours are half a cycle apart, and so are the two legs of a pair. Near legs 0 and 2
        // thus step with far legs 1 and 3, and four feet are on the ground at each moment of the
        // walk.
        float span = _s.scorpion ? 0.66f : 1.1f, phase = _cue.stride * 2 + 0.5f * ((i + away) & 1), x = 0, up = 0;
        phase -= std::floor(phase);
        // Without pace x and up stay 0, so a standing creature has all feet at rest wherever
        // stride stopped.
        if (_cue.pace > 0) {
            // The first half of the phase slides the foot back on the ground, the second brings it
            // forward in an arc that peaks at 14 when phase is 0.75.
            x = phase < 0.5f ? Mix(14, -14, phase * 2) : Mix(-14, 14, phase * 2 - 1);
            up = phase < 0.5f ? 0 : 14 * std::sin(2 * Pi * (phase - 0.5f));
        }
        // The root moves with the body but the foot does not, so feet stay planted while the body
        // sinks, leans or breathes. The far side is set a little ahead and higher, for depth.
        V2 root = _body({(_s.scorpion ? 2.f : 14.f) + spread[i] * (_s.scorpion ? 0.34f : 0.18f) + (away ? 6 : 0), 2}),
           foot{spread[i] * span + 8 + x + (away ? 12 : 0), -1 - up - (away ? 5.f : 0)};
        // The spider's front legs rear up for a blow. At full coil and no strike the foot moves by
        // 25.2 - 20 = 5.2 forward and 63 up.
        if (!_s.scorpion && i == 3)
            foot = foot + V2{28, -70} * std::max(_cue.strike, 0.9f * _cue.coil) + V2{-20, 0} * _cue.coil;
        // Measured from the higher of root and foot, so the knee is above both: by 46 for the
        // spider's arched legs, by 6 for the scorpion's flat ones.
        V2 knee{Mix(root.x, foot.x, 0.62), std::min(root.y, foot.y) - (_s.scorpion ? 6 : 46) - 6 * _cue.coil};
        return {root, knee, Mix(knee, foot, 0.55) + V2{spread[i] > 0 ? 7.f : -7.f, -4}, foot};
    }
    void PaintLeg(Painter& g, const Leg& l, const Look& k) const {
        float w = _s.scorpion ? 0.8f : 1.1f;
        std::vector<Path> all{Tube({{l.root, 6 * w}, {Mix(l.root, l.knee, 0.6), 6.5f * w}, {l.knee, 5 * w}}),
                              Tube({{l.knee, 5.4f * w}, {l.shin, 4.4f * w}, {l.foot, 0.3f}})};
        if (!_s.scorpion)
            all +=
                Tufts(Line({l.root + V2{0, -6}, Mix(l.root, l.knee, 0.6) + V2{0, -6}, l.knee + V2{0, -4}}), 4, 6, 0.6);
        g.Part(all, k, [&] {
            for (float t : {0.2f, 0.55f}) {
                // n stands at right angles to the lower leg, so the bands cross it whichever way
                // it points.
                V2 p = Mix(l.knee, l.shin, t), n = Perp(Unit(l.shin - l.knee)) * 8.f;
                g.Stroke({p - n, p + n}, _s.belly, 3.2, 3.2, 3.2, 0.9);
            }
        });
    }

    // ---- spider ----

    void PaintAbdomen(Painter& g, const Look& shell) const {
        At here(g, _body * Moved({-48, -36}) * Turned(0.12f + 0.03f * _cue.Breath() - 0.3f * _cue.charge));
        std::vector<Path> all{
            Shape({{-52, 2}, {-46, -24}, {-22, -40}, {10, -38}, {34, -20}, {38, 4}, {24, 24}, {-8, 32}, {-38, 24}})};
        // The line for the tufts runs about two units inside the outline, so that the hairs grow
        // out of the body and not from its edge.
        all += Tufts(
            Shape({{-50, 2}, {-44, -22}, {-22, -38}, {10, -36}, {32, -18}, {36, 4}, {22, 22}, {-8, 30}, {-38, 22}}), 15,
            8, -0.7);
        g.Part(all, shell, [&] {
            g.Patch(Shape({{-54, 10}, {-10, 18}, {38, 6}, {30, 36}, {-40, 40}}), _s.belly);
            // At rest, with no breath or charge, this is 0.7; a full charge adds 0.5, so the marks
            // flare before a cast.
            float pulse = 0.7f + 0.3f * _cue.Breath() + 0.5f * _cue.charge;
            for (const Path& mark : {Shape({{-30, -12, C},
                                            {-14, -24},
                                            {-6, -10},
                                            {2, -25},
                                            {18, -12, C},
                                            {6, -2},
                                            {14, 12, C},
                                            {-6, 4},
                                            {-26, 12, C},
                                            {-18, -2}}),
                                     Shape({{-40, -2, C}, {-34, -8}, {-32, 0}, {-36, 8, C}})}) {
                g.Glow(mark, _s.glow, 6, 0.9f * pulse, 0.1);
                g.Flat(mark, _s.glow);
                g.Flat(Moved({-1.5f, -1.5f}) * Scaled(0.6, 0.6) * mark, Hex(0xffffff), 0.55);
            }
            Hairs(g, Line({{-40, -14}, {-10, -30}, {24, -16}}), 8, 9, shell.ramp.light, 0.6);
        });
    }
    void PaintHead(Painter& g, const Look& shell) const {
        // Leaves before the enlargement below, which is meant for the spider's head only.
        if (_s.scorpion) return PaintScorpionFace(g);
        At larger(g, Moved({4, 0}) * Scaled(1.25, 1.25));
        // A strike opens the fangs fully and a flinch a little over halfway; they turn from 0.25
        // when closed to -0.45 when open.
        float open = std::max(_cue.strike, 0.6f * _cue.flinch);
        std::vector<Path> all{
            Shape({{-8, -20}, {14, -28}, {36, -22}, {46, -6}, {42, 10}, {24, 18}, {0, 16}, {-12, 0}})};
        all += Tufts(Line({{-4, -22}, {14, -28}, {34, -23}}), 5, 8, -0.6);
        g.Part(all, shell, [&] { g.Soft(Ellipse({26, 12}, 18, 9), _s.belly, 4, 0.6); });
        for (float x : {24.f, 38.f}) {
            At fang(g, Moved({x, 8}) * Turned(0.25f - 0.7f * open));
            g.Part(Shape({{-6, -5}, {6, -5}, {6, 8}, {2, 26, C}, {-5, 10}}),
                   LookOf(Mix(_s.shell, Hex(0x1d1526), 0.5), 4, 1.4), [&] {
                       g.Wash({0, 8}, {1, 24}, _s.glow, 1);
                   });
        }
        const Dot eyes[] = {{{22, -6}, 6.6f}, {{37, -6}, 5},     {{13, -15}, 3.4f},
                            {{25, -18}, 3},   {{36, -17}, 2.6f}, {{10, -4}, 2.6f}};
        for (const Dot& e : eyes) {
            g.Glow(Ellipse(e.p, e.r, e.r), _s.glow, 5, 0.7, 0.1);
            g.Part(Ellipse(e.p, e.r, e.r), LookOf(_s.glow, 3, 1.4));
            g.Flat(Ellipse(e.p + V2{0.5f, 0.5f}, e.r * 0.24f, e.r * 0.66f), Hex(0x1d1526));
            g.Flat(Ellipse(e.p + V2{e.r * 0.35f, -e.r * 0.4f}, e.r * 0.26f, e.r * 0.22f), Hex(0xffffff));
        }
        // These two dark shapes come after the eyes, so they lie over them as a frown.
        g.Flat(Shape({{10, -14, C}, {24, -13, C}, {31, -7, C}, {24, -10, C}}), shell.ramp.ink);
        g.Flat(Shape({{46, -15, C}, {38, -13, C}, {31, -7, C}, {38, -10, C}}), shell.ramp.ink);
    }

    // ---- scorpion ----

    void PaintPlates(Painter& g, const Look& shell) const {
        // From tail to head, growing from 12 to 22.4 in height. Each plate is 24 long but only 14
        // further on, so it overlaps the one behind it by 10.
        for (int i = 0; i < 5; i++) {
            float x = -46 + 14 * i, h = 12 + 2.6f * i;
            g.Part(Shape({{x - 9, -h * 0.4f},
                          {x - 2, -h},
                          {x + 14, -h - 1},
                          {x + 15, 0},
                          {x + 12, h * 0.7f},
                          {x - 4, h * 0.6f}}),
                   shell, [&] {
                       g.Stroke(Line({{x - 6, h * 0.2f}, {x + 14, h * 0.25f}}), _s.belly, 2, 3, 2, 0.8);
                   });
        }
        g.Part(Shape({{2, -22}, {22, -31}, {44, -25}, {55, -8}, {48, 10}, {26, 17}, {6, 14}}), shell, [&] {
            g.Patch(Shape({{4, 6}, {30, 4}, {56, 2}, {56, 24}, {4, 24}}), _s.belly);
        });
    }
    void PaintScorpionFace(Painter& g) const {
        Eye e{_s.glow};
        PaintEye(g, {42, -10}, 5.4, e, 0.35, _cue.Shut());
        PaintEye(g, {26, -11}, 7.4, e, 0.35, _cue.flinch);
        for (float x : {36.f, 46.f})
            g.Part(Shape({{x - 4, 4}, {x + 4, 3}, {x + 6, 12, C}, {x - 1, 9}}), LookOf(_s.belly, 3, 1.2));
    }
    void PaintSting(Painter& g, const Look& shell) const {
        V2 p = _body({-48, -4});
        // The tail is a walk that turns by curl at each bead. At rest it sets out at -2.75, back
        // and up, and after seven turns of 0.44 ends at 0.33, pointing forward over the body. A
        // strike lessens the curl and lengthens the steps, which throws the sting ahead.
        float turn = -2.75f - 0.2f * _cue.coil + 0.05f * _cue.Breath() + 0.9f * _cue.strike,
              curl = 0.44f + 0.12f * _cue.coil - 0.16f * _cue.strike;
        std::vector<Dot> beads;
        for (int i = 0; i < 7; i++) {
            // The bead is stored before p moves on, so after the loop p is one step past the last
            // bead, where the sting goes.
            beads.push_back({p, 14 - 0.9f * i});
            p = p + Polar(turn, 17 + 3 * _cue.strike);
            turn += curl;
        }
        // Painted from root to tip, so each bead covers part of the one before.
        for (const Dot& b : beads)
            g.Part(Ellipse(b.p, b.r, b.r * 0.9f), shell, [&] {
                g.Flat(Ellipse(b.p + V2{-1, b.r * 0.7f}, b.r * 0.7f, b.r * 0.35f), _s.belly, 0.7);
            });
        At here(g, Moved(p) * Turned(turn + 0.3f));
        Path sting = Shape({{-12, -7}, {0, -11}, {12, -6}, {28, 8, C}, {10, 5}, {-2, 9}, {-12, 6}});
        g.Glow(sting, _s.glow, 9, 0.9, 0.1);
        g.Part(sting, LookOf(_s.glow, 5, 1.6));
        g.Flat(Ellipse({2, -5}, 4, 2), Hex(0xffffff), 0.8);
        Worn(g, Spot::Hand);
    }
    void PaintClaw(Painter& g, const Look& shell, bool away) const {
        // Only the root follows the body's frame; the offsets to elbow and wrist are fixed in
        // direction, so the arm does not tip with the body.
        V2 root = _body({34, away ? 2.f : 12.f}), elbow = root + V2{away ? 26.f : 20.f, away ? -14.f : -1.f},
           wrist = elbow + V2{24, away ? -4.f : 2.f} + V2{30, -10} * _cue.strike + V2{-16, -10} * _cue.coil;
        g.Part(Tube({{root, 6}, {elbow, 7}, {wrist, 6}}), shell);
        // Each half turns by this much, one either way. Leaving breath aside it is 0.25 at rest,
        // 0.7 at full coil and 0.05 at full strike, so the claw gapes first and then snaps shut.
        float open = 0.25f + 0.45f * _cue.coil - 0.2f * _cue.strike + 0.08f * _cue.Breath();
        At here(g, Moved(wrist) * Turned(-0.1f) * Scaled(away ? 0.85 : 1, away ? 0.85 : 1));
        for (float side : {1.f, -1.f}) {
            At half(g, Turned(side * open));
            g.Part(side > 0 ? Shape({{0, -4}, {16, 4}, {34, 2}, {46, -7, C}, {34, 12}, {14, 15}, {0, 9}})
                            : Shape({{-2, 10}, {-8, -6}, {8, -18}, {28, -18}, {48, -3, C}, {30, -5}, {14, 0}}),
                   shell, [&] {
                       g.Stroke(Line({{4, side * 9}, {20, side * 13}, {36, side * 9}}), shell.ramp.light, 0.5, 2.4, 0.3,
                                0.8);
                   });
        }
    }
};

}  // namespace

// The creature keeps its own copy of the style, so the caller's may go away afterwards.
std::unique_ptr<Creature> MakeCrawler(const CrawlerStyle& s) {
    return std::make_unique<Crawler>(s);
}

}  // namespace Veltrane::Figures
