/*
 * Paints a squat toad whose moves come mostly from squashing, stretching and turning one body
 * frame. Step works that frame out of the cue, along with a stretch for the limbs, and Paint then
 * layers far limbs, trunk, thigh, arm, eyes and tongue in it. Between the layers it calls the wear
 * hook of the style, so clothing can lie behind or in front of the right parts. Step has to come
 * before Paint for the picture to match the cue.
 */
#include "Toad.h"

namespace Veltrane::Figures {

namespace {

class Toad : public Creature {
public:
    explicit Toad(const ToadStyle& s) : _s(s) {}

    void Step(const Cue& c) override {
        _cue = c;
        // One stride is one hop: the sine's first half lifts the toad, at most at stride 0.25, and
        // the second half presses it down, at most at 0.75. Without pace both are 0.
        float hop = c.pace > 0 ? std::max(0.f, std::sin(2 * Pi * c.stride)) : 0,
              land = c.pace > 0 ? std::max(0.f, -std::sin(2 * Pi * c.stride)) : 0;
        // Above 0 the toad is squashed, below 0 drawn tall. Coil, landing and flinch press it
        // flat; strike and hop stretch it.
        float flat =
            0.16f * c.coil + 0.1f * land + 0.14f * c.flinch - 0.16f * c.strike - 0.12f * hop + 0.025f * c.Breath();
        // With swell 0 this stays 1. With swell 0.2 a full strike gives 1.28.
        float big = 1 + _s.swell * (c.coil + 1.4f * c.strike + 0.6f * c.charge);
        flat += 0.3f * c.fall;
        // Scaling comes first and works from the ground line, so squashing does not lift the feet;
        // turn and shift follow. A full coil alone has flat 0.16, which makes the toad 1.128 wide
        // and 0.84 high.
        _body = Moved({-10 * c.coil + 16 * c.strike - 14 * c.flinch, -30 * hop - 5 * c.strike}) *
                Turned(-0.12f * c.strike - 0.1f * hop + 0.06f * c.coil - 0.15f * c.flinch) *
                Scaled(big * (1 + flat * 0.8f), big * (1 - flat));
        _stretch = hop + 0.4f * c.strike;
    }

    void Paint(Painter& g) const override {
        // The size is applied outside the body frame, so small toads also hop less high. Feet and
        // clothing share the frame and leave the ground with the body.
        At here(g, Scaled(_s.size, _s.size) * _body);
        Look skin = LookOf(_s.skin, 13, 1.8, 0.35), far = InShade(skin);
        Worn(g, Spot::Behind);
        PaintFoot(g, {44, -3}, far, 0.85);
        PaintFoot(g, {-8, -3}, far, 0.85);
        g.Part(Tube({{{42, -26}, 10}, {{46, -12}, 7}, {{44, -4}, 6}}), far);
        PaintBody(g, skin);
        Worn(g, Spot::Body);
        PaintThigh(g, skin);
        PaintArm(g, skin);
        PaintEyes(g, skin);
        Worn(g, Spot::Head);
        // Comes after the eyes and whatever is worn on the head, but before what is worn in front.
        if (_s.tongue && _cue.strike > 0.1f) PaintTongue(g);
        Worn(g, Spot::Front);
        g.RimLight(Lit(_s.glow) ? Mix(_s.glow, Hex(0xffffff), 0.5) : Hex(0xe0f0ff), 0.45);
    }
    // Black glow means none, and then the colour of the warts stands in.
    Rgb Soul() const override { return Lit(_s.glow) ? _s.glow : _s.wart; }

private:
    ToadStyle _s;
    Cue _cue;
    Xf _body;
    float _stretch = 0;

    void Worn(Painter& g, Spot spot) const {
        if (_s.wear) _s.wear(g, spot, _cue);
    }
    void PaintBody(Painter& g, const Look& skin) const {
        // A full strike opens the mouth by 14 units, a full flinch by 7. Both values also move
        // points of the trunk's outline, so jaw and throat bulge with it.
        float sac = 3 + 3 * _cue.Breath() + 12 * _cue.charge, open = 14 * std::max(_cue.strike, 0.5f * _cue.flinch);
        std::vector<Path> all{Shape({{-56, -10},
                                     {-58, -28},
                                     {-44, -48},
                                     {-22, -59},
                                     {0, -66},
                                     {24, -68},
                                     {46, -60},
                                     {60, -46},
                                     {64, -34},
                                     {60, -20 + open},
                                     {46, -6 + open * 0.5f + sac * 0.4f},
                                     {20, 0 + sac * 0.3f},
                                     {-24, 0},
                                     {-48, -1}})};
        // The bumps for the eyes join the trunk in one part, so they share its outline. They sit
        // under the eyeballs of PaintEyes and have to move along with them.
        all.push_back(Ellipse({8, -68}, 16, 15));
        all.push_back(Ellipse({42, -66}, 13, 13));
        g.Part(all, skin, [&] {
            g.Patch(Shape({{70, -36}, {48, -30}, {22, -26}, {0, -14}, {-8, 8}, {50, 12}, {72, 0}}), _s.belly);
            for (float y : {-18.f, -10.f, -3.f})
                g.Stroke(Line({{10 - y * 0.3f, y}, {34, y + 3}, {56, y - 3}}), Mix(_s.belly, _s.skin, 0.45), 0.4, 1.6,
                         0.4);
            PaintWarts(g);
            PaintMouth(g, skin, open);
        });
    }
    void PaintWarts(Painter& g) const {
        const Dot warts[] = {{{-38, -36}, 6}, {{-24, -50}, 5},    {{-46, -20}, 4.5f}, {{-10, -54}, 4},
                             {{-20, -34}, 4}, {{-32, -22}, 3.2f}, {{-4, -40}, 3}};
        for (const Dot& w : warts) {
            // The glow goes down first, so the wart stays sharp on top of it.
            if (Lit(_s.glow)) g.Glow(Ellipse(w.p, w.r, w.r), _s.glow, 4, 0.6, 0.1);
            g.Part(Ellipse(w.p, w.r, w.r * 0.9f), LookOf(_s.wart, 3, 1));
            g.Flat(Ellipse(w.p + V2{1.2f, -1.4f}, w.r * 0.28f, w.r * 0.22f), Hex(0xffffff), 0.9);
        }
    }
    void PaintMouth(Painter& g, const Look& skin, float open) const {
        // The inside shows only once the gap is over 1 unit, which a strike passes at about 0.07.
        // The line of the lips is drawn either way.
        if (open > 1) {
            g.Flat(Shape({{66, -40, C}, {40, -30}, {10, -30, C}, {34, -24 + open}, {66, -30 + open, C}}),
                   Hex(0x6a1c30));
            g.Flat(Ellipse({48, -26 + open * 0.7f}, 16, 6), Hex(0xf08a86));
        }
        g.Stroke(Line({{66, -39}, {44, -29}, {22, -28}, {6, -36}}), skin.ramp.ink, 0.8, 2.2, 0.6);
        g.Stroke(Line({{4, -40}, {6, -35}, {10, -33}}), skin.ramp.ink, 0.4, 1.4, 0.4);
        g.Flat(Ellipse({56, -50}, 1.6, 1.1), skin.ramp.ink);
    }
    void PaintThigh(Painter& g, const Look& skin) const {
        PaintFoot(g, {-30, -3}, skin, 1);
        // Turns about the hip at (-34, -18): that point is moved to the origin, turned and moved
        // back. The foot was painted before this, so it does not swing with the thigh.
        At here(g, Moved({-34, -18}) * Turned(-0.5f * _stretch) * Moved({34, 18}));
        g.Part(Shape({{-58, -8}, {-60, -24}, {-46, -38}, {-26, -36}, {-14, -22}, {-16, -8}, {-30, -1}, {-48, 0}}), skin,
               [&] {
                   for (float x : {-48.f, -38.f, -28.f})
                       g.Stroke(Line({{x, -36}, {x + 3, -28}, {x + 2, -21}}), skin.ramp.deep, 3, 4, 0.3, 0.7);
               });
    }
    void PaintArm(Painter& g, const Look& skin) const {
        // Foot and lower end of the arm move by the same 6 * _stretch, which keeps them joined.
        PaintFoot(g, {20 + 6 * _stretch, -3}, skin, 1);
        g.Part(Tube({{{14, -26}, 11}, {{12, -12}, 8.5}, {{18 + 6 * _stretch, -4}, 7}}), skin);
    }
    void PaintFoot(Painter& g, V2 at, const Look& skin, float size) const {
        At here(g, Moved(at) * Scaled(size, size));
        // Sole, toes and toe tips are gathered into one part, so no outlines cross inside the
        // foot.
        std::vector<Path> toes{Ellipse({2, 0}, 8, 5)};
        for (V2 t : {V2{20, 2}, {16, 5}, {9, 6}}) {
            toes.push_back(Tube({{{2, 0}, 4}, {t, 2.6f}}));
            toes.push_back(Ellipse(t, 3.2, 2.8));
        }
        g.Part(toes, skin);
    }
    void PaintEyes(Painter& g, const Look& skin) const {
        struct {
            V2 at;
            float r;
        } eyes[] = {{{45, -67}, 8.6f}, {{12, -69}, 10.6f}};
        for (auto& e : eyes) {
            g.Part(Ellipse(e.at, e.r, e.r), LookOf(_s.eye, 6, 1.5));
            g.Flat(Ellipse(e.at + V2{2.5f, 0.5f}, e.r * 0.62f, e.r * 0.26f), Hex(0x1b1222));
            g.Flat(Ellipse(e.at + V2{3.5f, -3.6f}, e.r * 0.2f, e.r * 0.16f), Hex(0xffffff));
            // How far the lid is down. A gentle eye rests at -0.3, clear above the ball, and
            // reaches 1.1 when shut; the others rest at 0.35, narrow further in a coil and reach 1
            // when shut.
            float lid = _s.gentle ? -0.3f + 1.4f * _cue.Shut() : 0.35f + 0.35f * _cue.coil + 0.65f * _cue.Shut();
            Mask ball = g.Fill(Ellipse(e.at, e.r + 0.5f, e.r + 0.5f));
            // Keeps the lid on the ball. It holds until the end of this round, so the next eye is
            // not cut by it.
            Inside only(g.c, ball);
            // The lower edge slants: at lid 1 it is 0.7 of the radius below the centre on the
            // right and 0.4 above it on the left. The stroke below follows this edge and must
            // change with it.
            Path cover = Shape({{e.at.x - 16, e.at.y - 16, C},
                                {e.at.x + 16, e.at.y - 16, C},
                                {e.at.x + 16, e.at.y - e.r + e.r * 1.7f * lid, C},
                                {e.at.x - 16, e.at.y - e.r + e.r * 0.6f * lid, C}},
                               2);
            g.Flat(cover, skin.ramp.base);
            g.Stroke({{e.at.x - 14, e.at.y - e.r + e.r * 0.65f * lid}, {e.at.x + 14, e.at.y - e.r + e.r * 1.65f * lid}},
                     skin.ramp.ink, 2.2, 2.2, 2.2);
        }
    }
    void PaintTongue(Painter& g) const {
        float out = 70 * _cue.strike;
        g.Part({Tube({{{50, -24}, 5}, {{50 + out * 0.5f, -20}, 3.4f}, {{50 + out, -28}, 4}}),
                Ellipse({52 + out, -29}, 7, 6)},
               LookOf(Hex(0xf0707c), 4, 1.4));
    }
};

}  // namespace

std::unique_ptr<Creature> MakeToad(const ToadStyle& s) {
    return std::make_unique<Toad>(s);
}

}  // namespace Veltrane::Figures
