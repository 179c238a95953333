// The scorpion queen who keeps the last water, and the grandmother who leads the dead.
#include "Bits.h"
#include "Wardens.h"
#include "Wraith.h"

namespace Veltrane::Figures {

namespace {

// Draws two desert figures in two ways. The scorpion queen is a Creature of her own: Step turns
// the current Cue into a pose (nested body, chest and head frames, a chain of tail dots and the
// bulb at its end), and the const paint methods only read that pose, so Step has to run before
// Paint. The lamp grandmother has no class: her colours and two drawing callbacks go into a
// WraithStyle, which MakeWraith turns into a Creature. For both, nm picks the second palette and
// adds or drops details. Negative y is up.
const Rgb White = Hex(0xffffff), Dark = Hex(0x1b1222);

class ScorpionQueen : public Creature {
public:
    explicit ScorpionQueen(bool nm) : _nm(nm) {}

    void Step(const Cue& c) override {
        _cue = c;
        // Strike throws her 26 forward, coil pulls her 14 back and 5 down, and a full fall halves
        // her resting height of 48.
        V2 centre{-14 * c.coil + 26 * c.strike - 18 * c.flinch, -48 + 1.4f * c.Breath() + 5 * c.coil + 24 * c.fall};
        _body = Moved(centre) * Turned(0.05f * std::sin(4 * Pi * c.stride) * (c.pace > 0) - 0.04f * c.coil);
        // Chest hangs from body and head from chest, so a lean passes up the chain and these three
        // must be set in this order.
        _chest = _body * Moved({26, -6}) *
                 Turned(0.12f - 0.22f * c.coil + 0.25f * c.strike - 0.25f * c.flinch + 0.5f * c.fall);
        _head = _chest * Moved({12, -70}) *
                Turned(-0.12f + 0.1f * c.coil - 0.15f * c.strike + 0.03f * c.Breath() + 0.2f * c.fall);
        // The tail: from behind, over the crown.
        V2 p = _body({-58, -8});
        // Heading of the first tail joint, in radians; each joint then adds curl. At rest, breath
        // aside, eight steps of 0.335 take -2.62 (up and behind) to about 0.06, nearly level
        // forwards, which arches the tail over the crown.
        float turn = -2.62f - 0.12f * c.coil + 0.03f * c.Breath() + 0.32f * c.strike + 0.3f * c.fall,
              curl = 0.335f + 0.06f * c.coil - 0.03f * c.strike - 0.02f * c.charge;
        // Without this a second Step would add eight more joints to the old ones.
        _tail.clear();
        for (int i = 0; i < 8; i++) {
            // The dot goes in before p advances, so after the loop p lies one step past the eighth
            // joint, which is where the bulb sits. Radii shrink from 17 to 10.7.
            _tail.push_back({p, 17 - 0.9f * i});
            p = p + Polar(turn, 28 - 0.6f * i);
            turn += curl;
        }
        _bulb = p;
        _aim = turn;
    }

    void Paint(Painter& g) const override {
        // Order is depth here: what is painted later covers what came before. The bulb waits until
        // after the head because the tail bends forward over it, though the tail's own joints go
        // in before the trunk.
        Look k = LookOf(_shell, 10, 2, 0.3f), far = InShade(k);
        g.Glow(Ellipse(_body({0, -20}), 90, 60), _water, 46, 0.16f, 0.02f);
        for (int i = 0; i < 4; i++) PaintLeg(g, i, true, far);
        PaintClaw(g, far, true);
        PaintTail(g, k);
        PaintTrunk(g, k);
        for (int i = 0; i < 4; i++) PaintLeg(g, i, false, k);
        PaintChest(g, k);
        {
            At here(g, _head);
            PaintHead(g, k);
        }
        PaintClaw(g, k, false);
        PaintBulb(g, k);
        g.RimLight(_nm ? Hex(0xffb0a0) : Hex(0xffeed0), 0.5);
    }
    Rgb Soul() const override { return _water; }

private:
    // Must stay above the colours: default initialisers run in declaration order, and those below
    // read _nm.
    bool _nm;
    Rgb _shell = _nm ? Hex(0x8a5a48) : Hex(0xb86c34), _belly = _nm ? Hex(0xc8a08a) : Hex(0xf4cc88),
        _water = _nm ? Hex(0xe0303e) : Hex(0x3fd8d0), _tile = _nm ? Hex(0x6a3a3a) : Hex(0xb8583a);
    Cue _cue;
    Xf _body, _chest, _head;
    Brush _tail;
    V2 _bulb;
    // Heading left after the last tail joint; PaintBulb passes a tenth of it on to the sting.
    float _aim = 0;

    // Five kinked branches from o, 1.3 rad apart, ending 1.4 r away: a radius of 11 reaches 15.4.
    // Without nm it returns at once, so callers need no test of their own.
    void Cracks(Painter& g, V2 o, float r) const {
        if (!_nm) return;
        for (int i = 0; i < 5; i++) {
            float a = i * 1.3f;
            g.Stroke(Line({o, o + Polar(a, r * 0.5f), o + Polar(a + 0.4f, r), o + Polar(a + 0.1f, r * 1.4f)}),
                     Hex(0x3a1c1c), 0.6f, 2.4f, 0.4f);
        }
    }
    // The hip follows _body but the foot is set in outer coordinates, so the feet keep their
    // ground line while the trunk bobs and leans. The knee is derived from both.
    void PaintLeg(Painter& g, int i, bool away, const Look& k) const {
        static const float spread[] = {-96, -58, -8, 36};
        // The parity term puts neighbouring legs, and the near and far leg of one pair, half a
        // cycle apart. Subtracting the floor leaves a phase from 0 up to 1.
        float phase = _cue.stride * 2 + 0.5f * ((i + away) & 1), x = 0, up = 0;
        phase -= std::floor(phase);
        if (_cue.pace > 0) {
            // In the first half the foot stands and slides back from 16 to -16; in the second it
            // swings forward in an arc. At phase 0.75, x is 0 and up is 14. The halves meet at the
            // same points, so the cycle closes without a jump.
            x = phase < 0.5f ? Mix(16, -16, phase * 2) : Mix(-16, 16, phase * 2 - 1);
            up = phase < 0.5f ? 0 : 14 * std::sin(2 * Pi * (phase - 0.5f));
        }
        V2 root = _body({-40.f + 22 * i + (away ? 8 : 0), 6}),
           foot{spread[i] + x + (away ? 16 : 0), -1 - up - (away ? 5.f : 0)};
        V2 knee{Mix(root.x, foot.x, 0.62f), root.y - 20 - 4 * _cue.coil};
        g.Part(
            {Tube({{root, 9}, {Mix(root, knee, 0.6), 9}, {knee, 7}}),
             Tube({{knee, 8}, {Mix(knee, foot, 0.5) + V2{foot.x < root.x ? -5.f : 5.f, -4}, 6}, {foot, 0.4f}})},
            k, [&] {
                for (float t : {0.2f, 0.5f})
                    g.Stroke({Mix(knee, foot, t) + V2{-10, 0}, Mix(knee, foot, t) + V2{10, 0}}, _belly, 3, 3, 3, 0.8f);
            });
    }
    void PaintTrunk(Painter& g, const Look& k) const {
        At here(g, _body);
        for (int i = 0; i < 5; i++) {
            // Plates sit 19 apart but are 32 wide, so each covers the front edge of the one
            // before: the first ends at -38 and the second starts at -51. They grow towards the
            // chest, h going from 18 to 31.6.
            float x = -58 + 19 * i, h = 18 + 3.4f * i;
            g.Part(Shape({{x - 12, -h * 0.3f},
                          {x - 3, -h},
                          {x + 17, -h - 1},
                          {x + 20, 0},
                          {x + 15, h * 0.7f},
                          {x - 6, h * 0.62f}}),
                   k, [&] {
                       g.Patch(Shape({{x - 14, h * 0.25f}, {x + 24, h * 0.2f}, {x + 20, h}, {x - 12, h}}), _belly);
                       g.Stroke(Line({{x - 4, -h * 0.7f}, {x + 6, -h * 0.75f}, {x + 13, -h * 0.6f}}), k.ramp.light, 1,
                                3, 0.6f);
                       Cracks(g, {x + 4, -4}, 11);
                   });
        }
    }
    void PaintChest(Painter& g, const Look& k) const {
        At here(g, _chest);
        for (int i = 0; i < 4; i++) {  // a raised breast, like armour
            float y = 10 - 16 * i, w = 30 - 3.6f * i;
            g.Part(Shape({{-w, y - 6},
                          {-w * 0.7f, y - 17},
                          {w * 0.5f, y - 18},
                          {w, y - 4},
                          {w * 0.8f, y + 9},
                          {0, y + 13},
                          {-w * 0.8f, y + 8}}),
                   k, [&] {
                       g.Patch(Shape({{w * 0.1f, y - 20}, {w * 1.2f, y - 16}, {w * 1.2f, y + 14}, {w * 0.3f, y + 14}}),
                               _belly);
                       Cracks(g, {-8, y - 4}, 9);
                   });
        }
        Look rope = LookOf(Hex(0xd8b880), 3, 1.5f, 0.3f),
             wood = LookOf(Hex(0x9a6a42), 4, 1.7f, 0.3f);  // the necklace of well buckets
        Path cord = Line({{-20, -50}, {-14, -32}, {8, -22}, {26, -32}, {26, -50}});
        g.Part(Tube({{cord[0], 3}, {cord[20], 3.4f}, {cord.back(), 3}}, 1), rope);
        g.Stroke(cord, rope.ramp.ink, 6, 6, 6);
        g.Stroke(cord, rope.ramp.base, 3.6f, 3.6f, 3.6f);
        // Positions along the smoothed cord, which must keep at least 29 points for cord[28] to
        // exist. The middle one, 17, is also the test below for the single bucket with water, so
        // change both together.
        for (int i : {6, 17, 28}) {
            V2 p = cord[i];
            At bucket(g, Moved(p) * Turned(0.12f * std::sin(2 * Pi * _cue.time + i)));
            g.Part(Shape({{-8, 6, C}, {8, 6, C}, {6, 20, C}, {-6, 20, C}}, 2), wood, [&] {
                for (float y : {9.f, 16.f}) g.Stroke({{-10, y}, {10, y}}, Hex(0xe0c890), 2, 2, 2);
            });
            g.Stroke(Line({{-7, 7}, {0, -1}, {7, 7}}), rope.ramp.ink, 1.4f, 1.6f, 1.4f);
            if (i == 17) g.Flat(Ellipse({0, 6}, 6, 1.8f), _water);
        }
    }
    void PaintHead(Painter& g, const Look& k) const {
        // The strongest cue wins instead of adding up: full charge alone opens the jaws to 0.7,
        // and a full strike on top gives 1, not 1.7.
        float open = std::max({_cue.strike, 0.7f * _cue.charge, 0.5f * _cue.flinch});
        for (float side : {1.f, -1.f}) {  // mandibles
            // The mirror and the turn both take their sign from side, so the pair spreads evenly,
            // from 0.1 rad closed to 0.5 wide open. The skull is painted afterwards and hides the
            // roots.
            At jaw(g, Moved({20 + 9 * side, 22}) * Turned(-side * (0.1f + 0.4f * open)) * Scaled(side, 1));
            g.Part(Shape({{-4, -6}, {7, -4}, {10, 8}, {3, 22, C}, {-2, 8}}), LookOf(Hex(0x5a3428), 3, 1.6f));
        }
        g.Part(Shape({{-34, 2},
                      {-30, -22},
                      {-10, -36},
                      {16, -36},
                      {38, -24},
                      {44, -4},
                      {38, 14},
                      {24, 26},
                      {4, 27},
                      {-20, 20}}),
               k, [&] {
                   g.Patch(Shape({{-6, 10}, {18, 6}, {46, 4}, {36, 40}, {-10, 40}}), _belly);
                   for (V2 p : {V2{-20, 8}, V2{36, 6}}) g.Soft(Ellipse(p, 7, 4), Hex(0xe06a50), 4, 0.6f);
                   Cracks(g, {-18, -16}, 12);
               });
        g.Stroke(Line({{12, 17}, {20, 15 + 2 * open}, {29, 16}}), Hex(0x7a2a2a), 1, 3, 1);
        for (Dot e : {Dot{{31, -6}, 7.4f}, Dot{{6, -5}, 10}}) {  // heavy painted lids
            PaintEye(g, e.p, e.r, {_water, true}, 0, _cue.Shut());
            // Painted lids belong to an open eye and would float over a closed one. Their shape is
            // drawn for a radius of 10, so the smaller eye of 7.4 gets it scaled by 0.74.
            if (_cue.Shut() > 0.6f) continue;
            float s = e.r / 10;
            g.Flat(Shape({{e.p.x - 15 * s, e.p.y - 8 * s, C},
                          {e.p.x, e.p.y - 14 * s},
                          {e.p.x + 13 * s, e.p.y - 5 * s, C},
                          {e.p.x + 11 * s, e.p.y - 1 * s},
                          {e.p.x, e.p.y - 4 * s},
                          {e.p.x - 11 * s, e.p.y - 1 * s}}),
                   Mix(_water, Hex(0x2a4a7a), 0.5f));
            g.Stroke(Line({{e.p.x + 12 * s, e.p.y - 2 * s},
                           {e.p.x, e.p.y - 5 * s},
                           {e.p.x - 12 * s, e.p.y - 2 * s},
                           {e.p.x - 19 * s, e.p.y - 9 * s}}),
                     Dark, 1, 3.4f, 0.4f);
        }
        // A crown of clay roof tiles.
        Look clay = LookOf(_tile, 5, 1.8f, 0.3f), gold = LookOf(Hex(0xe9bb52), 3, 1.6f, 0.3f);
        for (int i = 0; i < 7; i++) {
            // The fan runs from -2.62 to -0.52, centred on straight up at about -1.57. Tiles are
            // modelled pointing up, hence the quarter turn added when placing them. The middle one
            // is the longest, 56 against 44 at the ends.
            float a = -2.62f + 0.35f * i;
            if (_nm && (i == 2 || i == 5)) continue;
            At up(g, Moved({4, -14}) * Turned(a + Pi / 2));
            float h = 44 + 12 * std::sin(Pi * i / 6);
            g.Part(Shape({{-9, -17, C}, {-8, -h, C}, {0, -h - 8}, {8, -h, C}, {9, -17, C}}), clay, [&] {
                g.Stroke({{0, -16}, {0, -h - 4}}, clay.ramp.light, 4, 4, 3);
                g.Stroke({{-7, -30}, {7, -30}}, clay.ramp.deep, 1.4f, 1.6f, 1.4f);
                g.Flat(Ellipse({0, -h + 1}, 3, 3), Hex(0xf0c860));
            });
        }
        g.Part(Tube({{{-31, -16}, 5}, {{-14, -34}, 5.4f}, {{18, -35}, 5.4f}, {{40, -20}, 4.6f}}), gold, [&] {
            for (V2 p : {V2{-22, -27}, V2{2, -36}, V2{28, -31}}) g.Flat(Ellipse(p, 2.6f, 2.6f), _water);
        });
    }
    void PaintTail(Painter& g, const Look& k) const {
        for (const Dot& b : _tail)
            g.Part(Ellipse(b.p, b.r, b.r * 0.94f), k, [&] {
                g.Patch(Ellipse(b.p + V2{0.5f * b.r, 0.6f * b.r}, b.r * 0.8f, b.r * 0.5f), _belly);
                Cracks(g, b.p, 7);
            });
    }
    // The last water of the desert, and the needle.
    void PaintBulb(Painter& g, const Look& k) const {
        // Only the tail's end point is used, not its heading, so the water stays level apart from
        // slosh, which coil and strike tip in opposite directions.
        At here(g, Moved(_bulb));
        float slosh = 0.16f * std::sin(2 * Pi * _cue.time) + 0.3f * _cue.coil - 0.4f * _cue.strike;
        g.Glow(Ellipse({6, 10}, 38, 38), _water, 22, 0.55f + 0.4f * _cue.charge, 0.05f);
        {
            At sting(g, Moved({10, 12}) * Turned(0.1f * _aim + 0.05f - 0.3f * _cue.coil + 0.45f * _cue.strike));
            g.Part(Shape({{22, -10, C}, {40, -8}, {66, 6, C}, {42, 6}, {22, 12, C}}), LookOf(Hex(0x5a3428), 4, 1.9f));
        }
        g.Part(Ellipse({6, 10}, 33, 32), LookOf(Mix(_water, White, 0.55f), 11, 2.2f, 0.2f), [&] {
            At level(g, Moved({6, 10}) * Turned(slosh));
            g.Patch(Shape({{-40, -6}, {-20, -10}, {0, -5}, {20, -9}, {40, -5}, {40, 40}, {-40, 40}}), _water);
            g.Stroke(Line({{-34, -6}, {-18, -10}, {0, -5}, {18, -9}, {34, -5}}), White, 1.5f, 2.6f, 1.5f, 0.9f);
            for (int i = 0; i < 5; i++) {
                // The fmod sends each bubble from the surface back to the bottom: at time 0 the
                // fourth one has 1.11, which becomes 0.11, so it starts near y 21. The 0.37 offset
                // keeps the five apart.
                float t = std::fmod(_cue.time + i * 0.37f, 1.f);
                g.Stroke(Ellipse({-16.f + 8 * i, 24 - 28 * t}, 2.4f, 2.4f, 0, 12), White, 1, 1, 1, 0.8f);
            }
        });
        g.Flat(Ellipse({-6, -6}, 8, 5, -0.6f), White, 0.9f);
        g.Flat(Ellipse({20, 28}, 4, 2.4f, -0.5f), White, 0.6f);
        for (float a : {-2.4f, -0.6f, 1.3f})
            g.Stroke(
                Line({V2{6, 10} + Polar(a - 0.32f, 33), V2{6, 10} + Polar(a, 34), V2{6, 10} + Polar(a + 0.32f, 33)}),
                k.ramp.base, 2, 6, 2);
    }
    // Only the shoulder follows the chest frame; elbow and wrist are plain offsets from it, so the
    // arm does not tilt with her. A strike carries the near wrist from 52 to 80 ahead of the
    // shoulder, coil draws it back and up, and charge lifts it.
    void PaintClaw(Painter& g, const Look& k, bool away) const {
        V2 root = _chest({away ? 20.f : 4.f, -22}), elbow = root + V2{away ? 36.f : 26.f, away ? 2.f : 22.f},
           wrist = elbow + V2{26, away ? -26.f : -14.f} + V2{28, 4} * _cue.strike + V2{-14, -20} * _cue.coil +
                   V2{-4, -24} * _cue.charge;
        g.Part(Tube({{root, 11}, {elbow, 11}, {wrist, 9}}), k);
        // Each half turns by this angle to its own side, so the gap is twice as wide. Breath aside
        // it is 0.24 at rest, 0.64 when coiled and 0.04 at full strike, when the claw snaps shut.
        float open = 0.24f + 0.4f * _cue.coil - 0.2f * _cue.strike + 0.06f * _cue.Breath(), s = away ? 1.05f : 1.35f;
        At here(g, Moved(wrist) * Turned(-0.35f + 0.3f * _cue.strike) * Scaled(s, s));
        for (float side : {1.f, -1.f}) {
            At half(g, Turned(side * open));
            g.Part(
                side > 0 ? Shape({{0, -4}, {16, 4}, {34, 2}, {46, -7, C}, {34, 12}, {14, 15}, {0, 9}})
                         : Shape({{-2, 10}, {-8, -6}, {8, -18}, {28, -18}, {48, -3, C}, {30, -5}, {14, 0}}),
                k, [&] {
                    g.Stroke(Line({{4, side * 9}, {20, side * 13}, {36, side * 9}}), k.ramp.light, 0.5, 2.6f, 0.3, 0.9);
                    Cracks(g, {12, side * 8}, 8);
                });
        }
    }
};

// A child of the valley: a round head, a sheet, and a sleeve to hold on to.
void LittleGhost(Painter& g, V2 at, float size, float time, bool angry, Rgb glow) {
    // The bob sits outside the scaling and stays 3 units at any size, while the hem sway w shrinks
    // with the ghost.
    At here(g, Moved(at + V2{0, 3 * std::sin(2 * Pi * time)}) * Scaled(size, size));
    float w = 2 * std::sin(2 * Pi * time);
    g.Glow(Ellipse({0, 4}, 17, 20), glow, 9, 0.5f);
    g.Part(Shape({{-14, 0},
                  {-12, -14},
                  {0, -20},
                  {12, -14},
                  {14, 0},
                  {15, 18},
                  {18 + w, 28, C},
                  {7, 23},
                  {2 + w, 31, C},
                  {-6, 23},
                  {-14 + w, 29, C},
                  {-14, 14}}),
           LookOf(angry ? Hex(0xd8b0c0) : Hex(0xf0fff6), 7, 1.7f));
    for (float x : {-4.f, 6.f}) g.Flat(Ellipse({x, -4}, 2.2f, angry ? 4.f : 3.f), Dark);
    g.Flat(Ellipse({1, 4}, 2.2f, angry ? 4.f : 1.6f), angry ? Hex(0x8a1a2a) : Dark);
    if (!angry)
        for (float x : {-9.f, 11.f}) g.Soft(Ellipse({x, 1}, 3, 2), Hex(0xffa0a0), 2, 0.8f);
}

}  // namespace

std::unique_ptr<Creature> MakeScorpionQueen(bool nm) {
    return std::make_unique<ScorpionQueen>(nm);
}

// What sets her apart goes into the style: face paints the features, and wear paints the extras
// for whichever spot it is handed. Both lambdas copy their captures, because glow, light and grey
// end with this function.
std::unique_ptr<Creature> MakeLampGrandmother(bool nm) {
    const Rgb glow = nm ? Hex(0xff4a5a) : Hex(0x8affc0), light = nm ? Hex(0xff5a4a) : Hex(0xffd88a),
              grey = nm ? Hex(0xa89aa4) : Hex(0xe8e4ec);
    // Designated initialisers must follow the member order of WraithStyle.
    WraithStyle s{.robe = nm ? Hex(0x4a2a4a) : Hex(0x7a68a0),
                  .trim = nm ? Hex(0x8a3a4a) : Hex(0xc8a8d8),
                  .hair = grey,
                  .glow = glow,
                  .skin = nm ? Hex(0xc0a8b0) : Hex(0xf2dccc),
                  .veil = Veil::None,
                  .hunch = 1.1f,
                  .sleeve = 1.35f,
                  .claws = false};
    s.face = [=](Painter& g, const Cue& c) {
        for (float y : {4.f, 8.f, 12.f})
            g.Stroke(Line({{-9, y}, {-14, y + 2}, {-17, y + 6}}), Hex(0xa87a70), 0.4f, 1.4f, 0.4f);
        if (nm) {
            for (Dot e : {Dot{{-1, 0}, 6}, Dot{{18, 0}, 4.8f}}) {
                g.Flat(Ellipse(e.p, e.r, 5), Hex(0x2a0a14));
                g.Glow(Ellipse(e.p, 2.6f, 2.6f), glow, 5, 1);
                g.Flat(Ellipse(e.p, 1.8f, 1.8f), Hex(0xffd0c0));
            }
            g.Flat(Shape({{0, 12, C}, {10, 16}, {21, 11, C}, {16, 20 + 6 * c.strike}, {6, 20 + 6 * c.strike}}),
                   Hex(0x3a0a18));
        } else {
            // The blink is a swap to arc eyes past halfway, since PaintEye gets no lid amount
            // here. A strike above 0.3 squeezes them shut too.
            if (c.Shut() > 0.5f || c.strike > 0.3f)
                PaintArcEyes(g, {-1, 0}, {18, 0}, 5.4f, -0.8f, Dark);
            else {
                PaintEye(g, {18, 0}, 4.2f, {Hex(0x6a8a5a), true});
                PaintEye(g, {-1, 0}, 5.6f, {Hex(0x6a8a5a), true});
            }
            g.Stroke(Line({{3, 13}, {11, 17}, {19, 12}}), Hex(0x8a3a3a), 0.8f, 2.4f, 0.8f);
            for (V2 p : {V2{-8, 8}, V2{23, 7}}) g.Soft(Ellipse(p, 4.6f, 2.8f), Hex(0xff9a84), 3, 0.8f);
        }
    };
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        Look hair = LookOf(grey, 6, 1.6f, 0.2f), cloth = LookOf(nm ? Hex(0x6a2a3a) : Hex(0xb85a6a), 6, 1.7f, 0.3f);
        if (spot == Spot::Behind && !nm) {  // they hold on to her sleeves
            LittleGhost(g, {-58, 14}, 0.95f, c.time, false, glow);
            LittleGhost(g, {-36, 44}, 0.8f, c.time + 0.4f, false, glow);
        }
        if (spot == Spot::Body) {  // patches
            const Rgb patch[] = {Hex(0xd8a86a), Hex(0x6a9ab0), Hex(0xb87a9a)};
            const V2 at[] = {{-14, 26}, {6, 36}, {-12, 52}};
            for (int i = 0; i < 3; i++) {
                At here(g, Moved(at[i]) * Turned(0.2f - 0.25f * i));
                g.Flat({{-7, -7}, {7, -7}, {7, 7}, {-7, 7}}, nm ? Mix(patch[i], Hex(0x4a1a2a), 0.6f) : patch[i]);
                for (float t : {-5.f, 0.f, 5.f}) {
                    g.Stroke({{t, -10}, {t, -5}}, White, 1, 1.3f, 1);
                    g.Stroke({{t, 5}, {t, 10}}, White, 1, 1.3f, 1);
                }
            }
        }
        // Painted in layers: bun, hair, scarf over the hair, and the pin last so that it shows
        // across the bun.
        if (spot == Spot::Head) {
            g.Part(Ellipse({-20, -32}, 13, 12), hair, [&] {
                g.Stroke(Line({{-30, -32}, {-20, -38}, {-10, -32}}), hair.ramp.dark, 1, 2.4f, 1);
            });
            g.Part(Shape({{-25, 10},
                          {-28, -14},
                          {-14, -31},
                          {8, -33},
                          {26, -22},
                          {30, -8, C},
                          {18, -18},
                          {2, -21},
                          {-12, -13},
                          {-16, 10, C}}),
                   hair, [&] {
                       for (float x : {-14.f, 0.f, 14.f})
                           g.Stroke(Line({{-10, -30}, {x, -25}, {x + 6, -17}}), hair.ramp.dark, 0.5f, 1.8f, 0.5f);
                   });
            g.Part(Shape({{-30, -8}, {-16, -24}, {8, -28}, {30, -16}, {32, -9, C}, {10, -19}, {-12, -14}, {-26, 0, C}}),
                   cloth);  // headscarf
            g.Part(Tube({{{-30, -46}, 1.6f}, {{-8, -24}, 1.6f}}), LookOf(Hex(0x5ac0a0), 2, 1.3f));
        }
        if (spot == Spot::Hand) {
            if (nm)  // the little ghosts are her fingers
                for (int i = 0; i < 4; i++) {
                    // Fingers fan from -0.9 to 0.6 rad. The sine makes their lengths uneven, about
                    // 46, 55, 38 and 43 at rest, and a full strike adds 12 to each.
                    float a = -0.9f + 0.5f * i;
                    V2 tip = Polar(a, 46 + 10 * std::sin(i * 2.f) + 12 * c.strike);
                    g.Part(Tube({{{0, 0}, 5}, {tip * 0.6f + V2{0, -4}, 4.4f}, {tip, 4}}),
                           LookOf(Hex(0xc0a8b0), 4, 1.6f));
                    LittleGhost(g, tip + V2{2, 0}, 0.62f, c.time + 0.2f * i, true, glow);
                }
        }
        // From here on only the Front layer is painted, so code for another spot belongs above
        // this line.
        if (spot != Spot::Front) return;
        Look pole = LookOf(Hex(0x8a5a3a), 3, 1.8f, 0.3f);  // the lamp on its long pole
        At here(g, Moved({30 + 8 * c.strike, 26 - 14 * c.charge}) * Turned(-0.2f * c.coil + 0.35f * c.strike));
        // Both the pole's end and the lamp's pivot. The lamp frame nests in the pole's, so the
        // lamp tilts with the pole and swing comes on top of that.
        V2 tip{54, -124};
        g.Part(Tube({{{-16, 66}, 3.6f}, {{6, -10}, 3.4f}, {{26, -104}, 3}, {tip, 2}}), pole);
        float swing = 0.16f * std::sin(2 * Pi * c.time) + 0.5f * c.strike;
        At lamp(g, Moved(tip) * Turned(swing) * Scaled(1.75f, 1.75f));
        g.Glow(Ellipse({0, 22}, 34, 34), light, 26, 0.28f + 0.25f * std::max(c.charge, c.strike), 0.05f);
        PaintLantern(g, {0, 4}, 1, nm ? Hex(0xd8b0a0) : Hex(0xfff2d0), light);
        // The lantern becomes an eye: white, iris, pupil, then the two lid lines, all laid over
        // the lantern and so painted after it.
        if (nm) {
            g.Flat(Ellipse({0, 22}, 10, 8), Hex(0xfff0e0));
            g.Flat(Ellipse({2, 22}, 5.4f, 6), Hex(0xd02a2a));
            g.Flat(Ellipse({2.4f, 22}, 2.2f, 4.4f), Dark);
            g.Stroke(Line({{-11, 22}, {0, 13}, {11, 22}}), Hex(0x5a1a1a), 1, 2.4f, 1);
            g.Stroke(Line({{-11, 22}, {0, 31}, {11, 22}}), Hex(0x5a1a1a), 1, 2.4f, 1);
        }
    };
    return MakeWraith(s);
}

}  // namespace Veltrane::Figures
