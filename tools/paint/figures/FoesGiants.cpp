/*
 * Builds eight giants as GiantStyle values: each builder sets colours, limb figures and joint
 * positions, then installs callbacks that paint the torso, face and, where needed, hands, feet or
 * worn things. Nothing is painted while a builder runs; the callbacks draw later, when they are
 * called with a Painter and a Cue. They outlive the builder, so they copy its palette by value,
 * while the detail lambdas inside them capture by reference and are good only during that call.
 * They keep no state between calls, so all motion is worked out afresh from the Cue. Call order is
 * layering, with later shapes covering earlier ones, and y grows downward.
 */
#include "Bits.h"
#include "Foes.h"

namespace Veltrane::Figures {

namespace {

const Rgb Dark = Hex(0x1d1526), White = Hex(0xffffff);

// One husk of a bamboo shoot: broad, pointed, hairy at the rim.
void Husk(Painter& g, V2 tip, float w, float h, const Look& k) {
    // The husk is drawn with its tip at the origin and its body hanging down to y = h, so callers
    // place it by the tip. The moved frame lasts until the function returns.
    At here(g, Moved(tip));
    g.Part(Shape({{0, 0, C},
                  {w * 0.42f, h * 0.3f},
                  {w * 0.5f, h * 0.8f},
                  {w * 0.3f, h, C},
                  {-w * 0.3f, h, C},
                  {-w * 0.5f, h * 0.8f},
                  {-w * 0.42f, h * 0.3f}}),
           k, [&] {
               // The ribs scale with the husk and spread as they descend. For w = 50 the outermost
               // starts 3.9 from the middle and ends at 14.3, just inside the bottom edge at 15.
               for (float x : {-0.26f, -0.1f, 0.1f, 0.26f})
                   g.Stroke(Line({{x * w * 0.3f, h * 0.12f}, {x * w, h * 0.5f}, {x * w * 1.1f, h}}), k.ramp.dark, 0.3f,
                            1.6f, 0.8f, 0.8f);
               // The light rim meets both sides at 0.42 h but passes one unit below the tip
               // whatever the size, so it follows the point on small and large husks alike.
               g.Stroke(Line({{-w * 0.42f, h * 0.42f}, {0, 1}, {w * 0.42f, h * 0.42f}}), k.ramp.light, 0.5f, 2, 0.5f,
                        0.8f);
           });
}

// Paints a crack as three layers, from wide and soft to narrow and pale, so the order matters: the
// pale core has to come last to stay visible. The path must hold at least one point, because the
// first, middle and last are read without a check.
void Crack(Painter& g, const Path& p, Rgb light) {
    // The glow follows only three points of the path, so it is a rough version of the crack; a
    // path that bends sharply between them will stray from its halo.
    g.Glow(Tube({{p[0], 2}, {p[p.size() / 2], 2}, {p.back(), 1}}, 2), light, 5, 0.7f, 0.1);
    g.Stroke(p, light, 4.5, 3.6, 0.4);
    g.Stroke(p, Hex(0xfff6d0), 1.8, 1.4, 0.2, 0.9);
}

// The lower lip sits at at.y + 2 + open, so a mouth with open = 0 is still a thin dark slit and
// not an empty shape. Only the lower lip moves; the corners and upper lip stay put.
void MouthOf(Painter& g, V2 at, float w, float open) {
    g.Flat(Shape({{at.x - w, at.y, C},
                  {at.x, at.y + 1},
                  {at.x + w, at.y - 1, C},
                  {at.x + w * 0.6f, at.y + 2 + open},
                  {at.x - w * 0.6f, at.y + 2 + open}}),
           Dark);
}

// Turns the cues into one jaw opening. The strongest cue wins and they do not add up: strike 1
// with charge 1 gives 9, while flinch 1 alone gives 6.3. The faces scale this value or add to it,
// so changing the 9 alters every mouth that uses it.
float OpenOf(const Cue& c) {
    return 9 * std::max({c.strike, c.charge, 0.7f * c.flinch});
}

}  // namespace

// A shoot wrapped in overlapping husks. The torso and face ignore the Look they are given and use
// their own flesh, shell and leaf colours; only the fist takes the passed one.
GiantStyle BambooShoot() {
    const Rgb brown = Hex(0xa8774a), green = Hex(0x9ccf5a), flesh = Hex(0xf4e8bc);
    GiantStyle s{.body = Hex(0xd9c48a), .arm = 12, .leg = 13, .head = {8, -26}, .shoulder = {33, -4}, .hip = 16};
    s.torso = [=](Painter& g, const Look&, const Cue& c) {
        Look skin = LookOf(flesh, 10, 1.9f, 0.3f), shell = LookOf(brown, 9, 1.7f, 0.35f),
             leaf = LookOf(green, 6, 1.6f, 0.2f);
        g.Part(Shape({{-38, 34},
                      {-42, 8},
                      {-33, -28},
                      {-14, -62},
                      {4, -80},
                      {22, -62},
                      {38, -28},
                      {45, 8},
                      {40, 34},
                      {0, 42}}),
               skin);
        // The middle leaf comes last so that it lies over the two side leaves. Breath adds the
        // same small angle to all three, so the tuft rocks as one piece.
        for (float a : {-0.5f, 0.5f, 0.f}) {
            At here(g, Moved({4, -76}) * Turned(a + 0.04f * c.Breath()) * Scaled(1.25f, 1.25f));
            g.Part(Shape({{-4, 6, C}, {-8, -12}, {0, -34, C}, {8, -12}, {4, 6, C}}), leaf);
        }
        // Husks go on from the upper sides downward, so each lower one laps over those above it.
        Husk(g, {-30, -60}, 30, 62, shell);
        Husk(g, {38, -58}, 26, 58, shell);
        // This cap has to follow the leaves: its tip at y = -90 hides their base, which ends near
        // y = -68.
        Husk(g, {4, -90}, 50, 44, shell);
        Husk(g, {-32, -10}, 46, 50, shell);
        Husk(g, {40, -10}, 42, 50, shell);
        Husk(g, {4, 4}, 64, 40, shell);
    };
    s.face = [=](Painter& g, const Look&, const Cue& c) {
        PaintSleepyEyes(g, {-9, 0}, {14, 0}, 8, flesh, c.Shut());
        for (V2 p : {V2{-16, 10}, V2{21, 10}}) g.Soft(Ellipse(p, 5, 3), Hex(0xf09a70), 3, 0.7f);
        // Dividing by 9 brings the opening back to a 0 to 1 scale. The centre drops by 2 while the
        // half-height grows by 6, so the mouth opens more downward than upward: from 11.7 to 14.3
        // at rest, and from 7.7 to 22.3 at full strike.
        float open = OpenOf(c) / 9;
        g.Flat(Ellipse({4, 13 + 2 * open}, 4 + 4 * open, 1.3f + 6 * open), Hex(0x5a2a2a));
    };
    s.hand = [=](Painter& g, const Look& k, const Cue&) {
        g.Part(Tube({{{-24, 0}, 15}, {{-4, 0}, 16}}), LookOf(brown, 7, 1.7f, 0.3f), [&] {
            for (float y : {-8.f, 0.f, 8.f}) g.Stroke({{-30, y}, {4, y * 1.2f}}, RampOf(brown).dark, 1, 1.8f, 1);
        });
        g.Part({Ellipse({10, 0}, 13, 13), Ellipse({18, -8}, 6, 5), Ellipse({21, 1}, 6, 5), Ellipse({17, 9}, 6, 5)}, k);
    };
    return s;
}

// A rock body with lava in its cracks and mouth, and tongs for a hand. farHand is switched off
// here, and the hand callback draws the whole tool, not just a fist.
GiantStyle LavaPuppet() {
    const Rgb lava = Hex(0xff7a2a);
    GiantStyle s{
        .body = Hex(0x7c6c86), .glow = lava, .arm = 13, .leg = 13, .head = {14, -44}, .farHand = false, .rocks = true};
    s.torso = [=](Painter& g, const Look& k, const Cue&) {
        g.Flat(Ellipse({0, 10}, 24, 26), lava);
        PaintRock(g, {0, 26}, 22, 0.5f, k);
        PaintRock(g, {0, -10}, 40, 0.2f, k);
        // The two short cracks start at {6, -14} and {-2, 0}, which are points of the long one.
        // Move a shared point in one list and it must move in the other, or the branch comes
        // loose.
        for (const Path& p :
             {Line({{-4, -34, C}, {6, -14, C}, {-2, 0, C}, {12, 22, C}}, 1),
              Line({{6, -14, C}, {24, -8, C}, {32, -18, C}}, 1), Line({{-2, 0, C}, {-20, 4, C}, {-30, -6, C}}, 1)})
            Crack(g, p, lava);
    };
    s.face = [=](Painter& g, const Look& k, const Cue& c) {
        PaintRock(g, {2, 0}, 23, 0.3f, k);
        // The flame size swings between 11 and 21, two full cycles per unit of c.time. The sines
        // and wrapped phases fed by c.time in these callbacks all make whole cycles per unit, so a
        // loop of length 1 closes without a jump.
        for (float x : {-14.f, 2.f, 16.f})
            PaintFlame(g, {x, -16}, 16 + 5 * std::sin(2 * Pi * (c.time * 2 + x)), c.time + x * 0.03f, lava);
        PaintLampEyes(g, {-3, 0}, {16, 0}, 5.4f, Hex(0xffc24a), c.Shut());
        // The brow follows the eyes because it has to cover their upper part; its ends are higher
        // than its middle, which makes the frown.
        g.Part(Shape({{-16, -12, C}, {5, -5, C}, {28, -12, C}, {28, -5, C}, {6, 1, C}, {-16, -5, C}}, 1), k);
        // The path is kept in a variable so that fill and glow share one outline. Only the lower
        // edge moves, from y = 13 at rest to y = 22 at full strike.
        Path m = Shape({{-4, 10, C}, {6, 12}, {18, 10, C}, {14, 13 + OpenOf(c)}, {0, 13 + OpenOf(c)}});
        g.Flat(m, lava);
        g.Glow(m, lava, 4, 0.8f);
    };
    s.hand = [=](Painter& g, const Look& k, const Cue& c) {  // the old forge tongs
        PaintRock(g, {2, 0}, 14, 0.2f, k);
        Look iron = LookOf(Hex(0x8a8f9e), 4, 1.8f, 0.3f);
        // Coiling spreads the jaws and striking closes them: 0.16 at rest, 0.36 at coil 1, 0.06 at
        // strike 1. With cues from 0 to 1 the angle stays above zero, so the two halves do not
        // swing through each other.
        float open = 0.16f + 0.2f * c.coil - 0.1f * c.strike;
        for (float side : {1.f, -1.f}) {
            // One half is drawn twice. For side = -1 the scale flips it and the turn changes sign,
            // so both halves are mirror images about the hinge at {14, 0}.
            At half(g, Moved({14, 0}) * Turned(side * open) * Scaled(1, side));
            g.Part(Tube({{{-6, 3}, 5}, {{18, 10}, 6}, {{38, 8}, 6.5f}, {{50, -3}, 4}}), iron);
            g.Glow(Tube({{{36, 8}, 5}, {{50, -3}, 4}}), lava, 4, 0.7f);
            g.Flat(Tube({{{40, 5}, 2}, {{49, -2}, 3}}), Hex(0xffa04a));
        }
        // The pin sits on the same point the halves turn about, and comes last to cover their
        // crossing ends.
        g.Part(Ellipse({14, 0}, 6.5f, 6.5f), iron);
    };
    return s;
}

// A stone guard with a well on his chest and a bucket for a hat. His plates, cuffs and moustache
// use the worn colour, while the body, hands and feet take the Look passed in.
GiantStyle WellGuard() {
    const Rgb sand = Hex(0xcaa070), worn = Hex(0x8c6648), water = Hex(0x5ae0d8);
    GiantStyle s{.body = sand, .arm = 13, .leg = 15, .head = {10, -48}, .shoulder = {36, -22}, .hip = 17};
    s.torso = [=](Painter& g, const Look& k, const Cue& c) {
        Look plate = LookOf(worn, 6, 1.8f, 0.3f), rope = LookOf(Hex(0xe8c88c), 3, 1.5f, 0.3f);
        // Each plate runs from x - 4 to x + 21 and neighbours stand 18 or 19 apart, so they
        // overlap. The outer two come first to lie beneath the inner two, and the torso painted
        // next hides all their top edges.
        for (float x : {-36.f, 20.f, -17.f, 2.f})  // a skirt of stone plates
            g.Part(Shape({{x - 2, 18, C}, {x + 20, 18, C}, {x + 21, 47, C}, {x + 9, 53, C}, {x - 4, 46, C}}, 3), plate,
                   [&] {
                       g.Stroke({{x + 9, 20}, {x + 9, 48}}, plate.ramp.deep, 1, 2, 1);
                   });
        g.Part(Shape({{-42, -34, C},
                      {-22, -46, C},
                      {22, -46, C},
                      {44, -34, C},
                      {38, 2},
                      {35, 27, C},
                      {-33, 27, C},
                      {-37, 2}},
                     4),
               k, [&] {
                   for (const Path& p : {Line({{-38, -14, C}, {-24, -8, C}, {-28, 8, C}, {-18, 20, C}}, 1),
                                         Line({{26, -44, C}, {20, -34, C}, {30, -26, C}}, 1)})
                       g.Stroke(p, k.ramp.ink, 0.5f, 2.2f, 0.5f);
                   g.Soft(Ellipse({-32, 24}, 17, 9), Hex(0x8aa06a), 5, 0.7f);
               });
        g.Part(Ellipse({6, -12}, 21, 19), plate, [&] {  // the well he guards, carved on the breast
            // Ten joints stand 36 degrees apart and run outward from radius 12, where the water
            // begins. The water is painted afterwards and covers their inner ends.
            for (int i = 0; i < 10; i++)
                g.Stroke({V2{6, -12} + Polar(i * Pi / 5, 12), V2{6, -12} + Polar(i * Pi / 5, 24)}, plate.ramp.ink, 1,
                         1.4f, 1);
        });
        g.Part(Ellipse({6, -12}, 12, 11), LookOf(water, 5, 1.8f));
        // With Breath at 0 the strength is 0.4, and a charge of 1 raises it to 0.9, so the well
        // brightens as he winds up an attack.
        g.Glow(Ellipse({6, -12}, 12, 11), water, 7, 0.4f + 0.3f * c.Breath() + 0.5f * c.charge);
        // Mirroring is done by multiplying each x by side, so both shoulder plates come from one
        // list of points.
        for (float side : {-1.f, 1.f})
            g.Part(Shape({{side * 22, -50, C},
                          {side * 46, -44, C},
                          {side * 58, -22, C},
                          {side * 50, -8, C},
                          {side * 31, -18, C}},
                         4),
                   plate, [&] {
                       g.Stroke({{side * 30, -28}, {side * 54, -18}}, plate.ramp.light, 2, 3, 2);
                   });
        g.Part(Tube({{{-38, 8}, 5}, {{0, 21}, 5.5f}, {{37, 13}, 5}}), rope, [&] {  // the well rope as a sash
            // The twelve slanted strokes step by 7 from x = -40 to x = 37, which covers the sash
            // from end to end. Lengthening the rope needs a higher count too.
            for (int i = 0; i < 12; i++)
                g.Stroke({{-40.f + 7 * i, 4}, {-36.f + 7 * i, 30}}, rope.ramp.deep, 1.2f, 1.6f, 1.2f);
        });
        // The loose end starts inside the sash and is painted after it, so the join looks like a
        // knot and leaves no gap.
        g.Part(Tube({{{27, 17}, 4.5f}, {{32, 36}, 4}, {{26, 54}, 3.6f}}), rope);
    };
    s.hand = [=](Painter& g, const Look& k, const Cue&) {
        g.Part({{-22, -15}, {0, -17}, {0, 17}, {-22, 15}}, LookOf(worn, 5, 1.7f, 0.3f));
        g.Part({{-1, -16}, {15, -18}, {26, -9}, {26, 10}, {14, 18}, {-1, 16}}, k, [&] {
            for (float y : {-6.f, 3.f}) g.Stroke({{12, y}, {28, y}}, k.ramp.ink, 0.6f, 1.8f, 1);
        });
    };
    s.foot = [=](Painter& g, const Look& k, const Cue&) {
        g.Part({{-17, 0}, {-17, -17}, {12, -18}, {25, -8}, {25, 0}}, k);
    };
    s.face = [=](Painter& g, const Look& k, const Cue& c) {
        Look plate = LookOf(worn, 4, 1.6f, 0.25f), wood = LookOf(Hex(0xa8703e), 6, 1.8f, 0.35f);
        g.Part(Shape({{-23, 16, C}, {-24, -14, C}, {14, -18, C}, {27, -12, C}, {26, 14, C}, {6, 20, C}}, 4), k, [&] {
            g.Stroke(Line({{-20, -2, C}, {-14, 6, C}, {-19, 16, C}}, 1), k.ramp.ink, 0.4f, 1.8f, 0.4f);
        });
        PaintLampEyes(g, {-5, 0}, {16, 0}, 5, water, c.Shut());
        g.Part({{-17, -11}, {5, -6}, {29, -11}, {29, -5}, {5, 0}, {-17, -5}}, plate);
        MouthOf(g, {7, 14}, 9, 0.7f * OpenOf(c));
        // This follows the mouth so that it hides the mouth's corners; the middle stays free and
        // shows the jaw dropping.
        g.Part({{7, 0}, {12, 8}, {19, 11}, {27, 10}, {24, 16}, {8, 13}, {-7, 17}, {-12, 11}, {-2, 10}, {4, 7}},
               plate);  // a carved moustache
        // The frame lasts to the end of the callback, so the bucket, its hoops and the handle
        // painted last all tilt together. Anything that should stay still with the head must be
        // painted before this line.
        At hat(g, Moved({1, -15}) * Turned(-0.1f + 0.03f * c.Breath()));
        g.Part(Shape({{-29, 4, C}, {-23, -27, C}, {0, -31}, {23, -27, C}, {30, 4, C}, {0, 9}}), wood, [&] {
            for (float x : {-16.f, -5.f, 6.f, 17.f})
                g.Stroke({{x * 0.9f, -32}, {x * 1.1f, 10}}, wood.ramp.deep, 1, 1.6f, 1);
            for (float y : {-20.f, -2.f}) g.Stroke(Line({{-32, y}, {0, y + 4}, {32, y}}), Hex(0x8a8f9a), 4, 4, 4);
        });
        g.Stroke(Line({{-25, 0}, {-32, -30}, {0, -48}, {30, -28}, {28, 0}}), Hex(0x5a5a64), 3, 3, 3);
    };
    return s;
}

// A stone giant with a frosted bell behind him and a beard of ice. The bell hangs in the wear
// callback and the strap is painted in the torso callback, so the two have to be kept lined up by
// hand.
GiantStyle BellBearer() {
    const Rgb stone = Hex(0x9fb0c4), ice = Hex(0xc8ecff), bronze = Hex(0xb08a4e);
    GiantStyle s{.body = stone,
                 .arm = 12,
                 .leg = 14,
                 .head = {32, -24},
                 .shoulder = {28, -16},
                 .nearRest = {16, 44},
                 .farRest = {22, 44}};
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        // Wear takes the spot as an argument and this giant has something for Behind only; without
        // this test the bell would be painted again for every other spot asked for.
        if (spot != Spot::Behind) return;
        At back(g, Moved({-26, -82}) * Turned(0.42f + 0.03f * c.Breath()));  // the bell on his back
        g.Glow(Ellipse({0, 40}, 44, 46), ice, 22, 0.35f);
        PaintBell(g, {0, 0}, 2.3f, bronze);
        Look frost = LookOf(ice, 4, 1.5f);
        g.Part(Shape({{-28, 22},
                      {-22, 2},
                      {0, -8},
                      {24, 2},
                      {30, 24},
                      {22, 30},
                      {16, 48, C},
                      {10, 30},
                      {0, 28},
                      {-6, 42, C},
                      {-12, 28}}),
               frost);
    };
    s.torso = [=](Painter& g, const Look& k, const Cue&) {
        g.Part(Shape({{-34, -14}, {-20, -36}, {12, -38}, {34, -20}, {36, 8}, {26, 36}, {-22, 38}, {-34, 14}}), k, [&] {
            g.Stroke(Line({{-28, 0, C}, {-14, 8, C}, {-18, 24, C}}, 1), k.ramp.ink, 0.4f, 2, 0.4f);
        });
        Look rope = LookOf(Hex(0xb8a888), 3, 1.4f);
        g.Part(Tube({{{-30, -22}, 4.5f}, {{6, -6}, 5}, {{34, -2}, 4.5f}}), rope);
    };
    s.face = [=](Painter& g, const Look& k, const Cue& c) {
        g.Part(Shape({{-22, 6}, {-20, -16}, {-2, -26}, {18, -20}, {26, -4}, {22, 14}, {2, 20}, {-16, 18}}), k);
        PaintSleepyEyes(g, {-2, -4}, {16, -4}, 6.4f, stone, c.Shut());
        Look frost = LookOf(ice, 4, 1.6f, 0.2f);
        float open = OpenOf(c);
        // Below an opening of 1, which is a strike of about 0.11, the mouth is left out. The beard
        // comes next and covers its lower part, so only the gap above the beard shows.
        if (open > 1) g.Flat(Ellipse({8, 12}, 6, open), Dark);
        // Two of the beard's points move down with the jaw, from y = 40 and 46 at rest to 49 and
        // 55 at full strike, while its upper edge stays fixed to the face.
        g.Part(Shape({{-18, 6},
                      {-2, 10},
                      {8, 7},
                      {18, 10},
                      {27, 4},
                      {26, 26, C},
                      {19, 18},
                      {13, 40 + open, C},
                      {6, 22},
                      {-2, 46 + open, C},
                      {-7, 22},
                      {-15, 32, C}}),
               frost, [&] {
                   for (float x : {-8.f, 4.f, 16.f}) g.Stroke({{x, 10}, {x + 1, 26}}, White, 1, 2, 0.3f, 0.8f);
               });
        for (float x : {-4.f, 15.f})
            g.Part(Shape({{x - 9, -10}, {x, -15}, {x + 9, -10}, {x + 6, -3, C}, {x, -9}, {x - 6, -3, C}}), frost);
    };
    return s;
}

GiantStyle MedicineTree() {
    const Rgb bark = Hex(0x8f6b4a), moss = Hex(0x7fae4e);
    GiantStyle s{.body = bark, .glow = Hex(0xb6ff8a), .arm = 10, .leg = 13, .head = {8, -46}, .shoulder = {28, -20}};
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        if (spot != Spot::Behind) return;
        Look leaf = LookOf(moss, 10, 1.7f), wood = LookOf(bark, 5, 1.6f);
        // The middle of each branch is pushed 6 to the right of the straight line, which gives the
        // bend. For the tip {-44, -92} the midpoint {-22, -61} becomes {-16, -61}.
        for (V2 tip : {V2{-44, -92}, {34, -96}})
            g.Part(Tube({{{0, -30}, 9}, {Mix(V2{0, -30}, tip, 0.5) + V2{6, 0}, 6}, {tip, 2}}), wood);
        std::vector<Path> crown;
        for (Dot p : {Dot{{-50, -78}, 22}, {{-28, -100}, 25}, {{8, -108}, 26}, {{40, -92}, 23}, {{54, -72}, 14}}) {
            // Each clump shifts sideways by at most 1.5, and its own x sets the phase, so the
            // crown rustles instead of sliding as a block.
            V2 o = p.p + V2{1.5f * std::sin(2 * Pi * c.time + p.p.x), 0};
            crown.push_back(Ellipse(o, p.r, p.r * 0.85f));
            // The tufts use the same shifted centre as their clump and so move with it. All
            // outlines gather in one list and are painted as a single part.
            crown += Tufts(Ellipse(o, p.r * 0.95f, p.r * 0.8f), 8, 7, 0.5);
        }
        g.Part(crown, leaf, [&] {
            for (int i = 0; i < 14; i++) {
                // The wrapped multiples scatter the light flecks without random numbers, so they
                // stay in place from frame to frame. For i = 1 the fleck lands near {9.2, -101.3};
                // none leaves x from -60 to 52 or y from -122 to -66.
                V2 o{-60.f + 112 * std::fmod(i * 0.618f, 1.f), -122.f + 56 * std::fmod(i * 0.37f, 1.f)};
                g.Stroke({o, o + V2{5, -3}}, leaf.ramp.light, 0.4, 3.4, 0.4, 0.9);
            }
        });
        for (V2 p : {V2{-58, -62}, V2{46, -66}}) {  // herb bundles hung to dry
            float sway = 3 * std::sin(2 * Pi * c.time + p.x);
            g.Stroke({p, p + V2{sway * 0.5f, 14}}, Hex(0xd8c08a), 1.4f, 1.4f, 1.4f);
            // The bundle's origin is the lower end of its string, so both must use the same offset
            // or the bundle comes off. A full sway of 3 moves it 1.5 sideways and turns it by
            // 0.09.
            At here(g, Moved(p + V2{sway * 0.5f, 14}) * Turned(sway * 0.03f));
            g.Part(Shape({{-4, 0, C}, {4, 0, C}, {12, 24, C}, {4, 18}, {0, 27, C}, {-5, 18}, {-12, 23, C}}),
                   LookOf(Hex(0xb8a04a), 4, 1.5f));
            g.Stroke({{-6, 4}, {6, 4}}, Hex(0xb0403a), 3, 3, 3);
        }
    };
    s.torso = [=](Painter& g, const Look& k, const Cue&) {
        g.Part(Shape({{-34, -28}, {-12, -44}, {18, -44}, {36, -28}, {32, 0}, {36, 38}, {-32, 38}, {-30, 0}}), k, [&] {
            for (float x : {-26.f, 30.f}) g.Stroke(Line({{x, -30}, {x + 4, 0}, {x, 34}}), k.ramp.deep, 1, 3, 1, 0.7f);
        });
        Look box = LookOf(Hex(0xb88250), 4, 1.4f, 0.3f);  // the apothecary's drawers
        for (int row = 0; row < 3; row++)
            for (int col = 0; col < 2; col++) {
                // Drawers measure 18 by 13 on a pitch of 21 by 16, which leaves 3 units of wood
                // between them.
                float x = -17.f + 21 * col, y = -14.f + 16 * row;
                bool open = row == 1 && col == 1;
                g.Part({{x, y}, {x + 18, y}, {x + 18, y + 13}, {x, y + 13}}, box, [&] {
                    if (open) g.Flat({{x, y}, {x + 18, y}, {x + 18, y + 5}, {x, y + 5}}, Dark);
                });
                // The herbs reach up to y - 9, into the drawer above. That works because rows are
                // painted from the top down, so the upper drawer is already there.
                if (open)
                    g.Part(
                        Shape(
                            {{x + 3, y + 4, C}, {x + 6, y - 7}, {x + 10, y - 4}, {x + 15, y - 9}, {x + 15, y + 4, C}}),
                        LookOf(moss, 2, 1.2f));
                g.Flat(Ellipse({x + 9, y + 8}, 1.8f, 1.8f), Hex(0xf0c860));
            }
    };
    s.face = [=](Painter& g, const Look& k, const Cue& c) {
        Look wood = LookOf(Hex(0xc89a6a), 8, 1.8f);
        g.Part(Shape({{-20, 14}, {-21, -10}, {-8, -24}, {14, -24}, {26, -10}, {26, 10}, {14, 24}, {-8, 24}}), wood,
               [&] {
                   for (float y : {-16.f, -11.f})
                       g.Stroke(Line({{-10, y}, {4, y - 3}, {20, y}}), k.ramp.deep, 0.4f, 1.6f, 0.4f);
               });
        // The eyes are arcs all the time, so a blink only takes the size from 6.4 to 6.
        PaintArcEyes(g, {-4, 0}, {16, 0}, c.Shut() > 0.5f ? 6.f : 6.4f, -0.75f, Dark);  // a smile that closes the eyes
        g.Part(Tube({{{8, 0}, 4}, {{13, 8}, 6}, {{10, 12}, 4}}), wood);
        Look beard = LookOf(moss, 5, 1.5f, 0.2f);
        if (OpenOf(c) > 1) g.Flat(Ellipse({7, 18}, 5, OpenOf(c) * 0.7f), Dark);
        g.Part(
            Shape({{-20, 8}, {-8, 15}, {4, 14}, {16, 15}, {26, 6}, {22, 26}, {12, 34}, {7, 48, C}, {0, 34}, {-12, 28}}),
            beard);
        for (float x : {-5.f, 16.f})
            g.Part(Shape({{x - 10, -6}, {x, -13}, {x + 9, -7}, {x + 4, -5}, {x - 4, -5}}), beard);
    };
    s.hand = [=](Painter& g, const Look& k, const Cue&) {
        // Each finger narrows to nothing at the tip, and its turn grows from f to 1.2 f on the
        // way, so the outer two curl away from the middle one.
        for (float f : {-0.6f, 0.f, 0.6f})
            g.Part(Tube({{{0, 0}, 7}, {Polar(f, 16) + V2{0, f * 4}, 4.5f}, {Polar(f * 1.2f, 28), 0}}), k);
    };
    return s;
}

// A jade giant whose chest is a double door that slides open as he charges or coils. Light lies
// behind the leaves, so the opening needs no shape of its own.
GiantStyle JadeGate() {
    const Rgb jade = Hex(0xe4f0e6), gold = Hex(0xe9bb52), red = Hex(0xb8483e);
    GiantStyle s{.body = jade, .arm = 14, .leg = 16, .head = {8, -52}, .shoulder = {40, -24}, .hip = 18};
    s.torso = [=](Painter& g, const Look& k, const Cue& c) {
        Look metal = LookOf(gold, 4, 1.6f, 0.3f), door = LookOf(red, 6, 1.5f, 0.2f);
        g.Part(
            Shape({{-46, -34, C}, {-26, -46}, {26, -46}, {48, -34, C}, {42, 4}, {34, 38, C}, {-32, 38, C}, {-40, 4}}),
            k, [&] {
                for (float s2 : {-1.f, 1.f})
                    g.Stroke(Line({{s2 * 40, -34, C}, {s2 * 32, -10, C}, {s2 * 37, 6, C}, {s2 * 28, 36, C}}, 1), gold,
                             1, 2.6f, 1);
            });
        // The clamp keeps the leaves inside their frame: charge 1 with coil 1 would give 1.6 and
        // carry the right leaf's inner edge to x = 33, past its outer edge at 22.
        float ajar = std::clamp(c.charge + 0.6f * c.coil, 0.f, 1.f);  // the gate on the chest
        g.Part({{-21, -22}, {23, -22}, {23, 32}, {-21, 32}}, LookOf(Hex(0xfff2b0), 3, 1.6f));
        if (ajar > 0.05f) g.Glow({{-18, -20}, {20, -20}, {20, 30}, {-18, 30}}, Hex(0xffe28a), 8, 0.9f * ajar);
        for (float s2 : {-1.f, 1.f}) {
            // The inner edge a slides while the outer edge b stays. At ajar 0.5 the right leaf
            // spans 11 to 22 and the left -10 to -20; fully open, the right is one unit wide and
            // the left has no width.
            float in = 20 * ajar, a = s2 > 0 ? 1 + in : -in, b = s2 > 0 ? 22.f : -20.f;
            g.Part({{a, -20}, {b, -20}, {b, 31}, {a, 31}}, door, [&] {
                for (int row = 0; row < 4; row++)
                    for (int i = 0; i < 2; i++)
                        g.Flat(Ellipse({Mix(a, b, 0.3f + 0.4f * i), -13.f + 12 * row}, 2, 2), gold);
            });
        }
        // The lintel comes last to cover the top edge of the bright panel, which starts at y =
        // -22, above the leaves.
        g.Part({{-28, -30}, {30, -30}, {25, -20}, {-23, -20}}, metal);
    };
    s.face = [=](Painter& g, const Look& k, const Cue& c) {
        g.Part(Shape({{-21, 18, C}, {-23, -8}, {-12, -22}, {14, -22}, {25, -8}, {24, 18, C}, {4, 25}}), k, [&] {
            g.Stroke(Line({{8, -2}, {12, 9}, {6, 11}}), k.ramp.deep, 0.5f, 2, 0.5f);
            g.Stroke(Line({{-22, 2, C}, {-13, 8, C}, {-15, 24, C}}, 1), gold, 0.6f, 2, 0.6f);
        });
        PaintLampEyes(g, {-4, 0}, {15, 0}, 4.6f, Hex(0xffd86a), c.Shut());
        MouthOf(g, {6, 16}, 8, 0.6f * OpenOf(c));
        Look roof = LookOf(Hex(0x3f8f80), 5, 1.7f, 0.35f),
             metal = LookOf(gold, 3, 1.5f, 0.2f);  // a palace roof for a helmet
        g.Part(Shape({{-44, -18, C},
                      {-30, -18},
                      {-14, -32},
                      {2, -44, C},
                      {18, -32},
                      {34, -18},
                      {48, -18, C},
                      {42, -10},
                      {2, -14},
                      {-38, -10}}),
               roof, [&] {
                   // The ribs fan out from the ridge: the outermost on the right runs through x =
                   // 14, 30 and 44. The gold eaves painted next cover their lower ends.
                   for (int i = -4; i <= 4; i++)
                       g.Stroke(Line({{2 + i * 3.f, -42}, {2 + i * 7.f, -26}, {2 + i * 10.5f, -8}}), roof.ramp.deep,
                                0.6f, 2, 1);
               });
        g.Part(Shape({{-47, -24, C}, {-38, -16}, {2, -18}, {42, -16}, {51, -24, C}, {44, -8}, {2, -11}, {-40, -8}}),
               metal);
        g.Part(Ellipse({2, -46}, 5.5f, 6.5f), metal);
    };
    return s;
}

// A lump with crystals fanned out behind it and coins in front. The crystals belong to the torso
// callback, not to wear, so they are painted in one go with the body.
GiantStyle CrystalHeap() {
    const Rgb blue = Hex(0x6ab8e8), gold = Hex(0xf2c04a);
    GiantStyle s{.body = Hex(0x7a88b0),
                 .glow = Hex(0x8adcff),
                 .arm = 9,
                 .leg = 11,
                 .head = {6, -14},
                 .shoulder = {38, 0},
                 .hip = 16,
                 .nearRest = {-20, 30},
                 .farRest = {24, 28}};
    s.torso = [=](Painter& g, const Look&, const Cue& c) {
        // Every crystal grows from {2, 24} and differs only in angle, length, width and colour.
        // The dark facet reuses corners of the outline, so a change to one list must be made in
        // the other.
        auto crystal = [&](float a, float len, float w, Rgb col) {
            At here(g, Moved({2, 24}) * Turned(a));
            Look k = LookOf(col, 6, 1.7f, 0.2f);
            g.Part({{-w, 0}, {-w, -len * 0.78f}, {-w * 0.2f, -len}, {w, -len * 0.8f}, {w, 0}}, k, [&] {
                g.Flat({{-w * 0.2f, -len}, {w, -len * 0.8f}, {w, 0}, {w * 0.3f, 0}, {w * 0.2f, -len * 0.7f}},
                       k.ramp.dark, 0.8f);
                g.Stroke({{-w * 0.6f, -len * 0.74f}, {-w * 0.6f, -len * 0.2f}}, White, 0.6f, 2.4f, 0.6f, 0.8f);
            });
        };
        float b = 0.02f * c.Breath();
        // The widest angles come first and the tallest, nearly upright crystal last, so the middle
        // one stands in front. The lump painted afterwards hides the common foot.
        crystal(-0.9f, 66, 12, gold);
        crystal(0.95f, 62, 12, blue);
        // Breath enters with opposite signs, so the inner pair leans together and apart; the other
        // three stand still.
        crystal(-0.5f + b, 92, 14, blue);
        crystal(0.55f - b, 88, 13, gold);
        crystal(0.04f, 106, 16, Hex(0x9ad4f4));
        Look lump = LookOf(blue, 12, 1.9f, 0.3f);
        g.Part({{-48, 34}, {-50, 2}, {-34, -26}, {-6, -36}, {24, -34}, {46, -10}, {52, 20}, {44, 38}}, lump, [&] {
            // These facets take their outer corners from the outline just above, so reshaping the
            // lump means moving them as well.
            g.Flat({{-34, -26}, {-6, -36}, {-10, -4}, {-36, 6}}, lump.ramp.light, 0.7f);
            g.Flat({{24, -34}, {46, -10}, {52, 20}, {30, 8}}, lump.ramp.dark, 0.6f);
            g.Flat({{-50, 2}, {-36, 6}, {-28, 40}, {-50, 40}}, lump.ramp.dark, 0.5f);
        });
        for (const Dot& p :
             {Dot{{-36, 22}, 8}, {{38, 26}, 8}, {{-22, 32}, 7}, {{20, 34}, 7.5f}, {{0, 36}, 7}, {{44, 4}, 6}})
            PaintCoin(g, p.p, p.r, p.p.x * 0.05f);
    };
    s.face = [=](Painter& g, const Look&, const Cue& c) {  // very pleased with itself
        // A flinch above 0.4 or a fall above 0.2 replaces the smiling arcs with round eyes; at
        // exactly those values the smile stays.
        if (c.flinch > 0.4f || c.fall > 0.2f) {
            PaintEye(g, {-10, 0}, 8, {Hex(0x4a78c8), true}, 0, 1);
            PaintEye(g, {16, 0}, 7, {Hex(0x4a78c8), true}, 0, 1);
        } else
            PaintArcEyes(g, {-10, 0}, {16, 0}, 8, -0.8f, Dark);
        for (V2 p : {V2{-20, 8}, V2{24, 8}}) g.Soft(Ellipse(p, 6, 3.4f), Hex(0xff9ab0), 3, 0.8f);
        // The added 4 keeps the mouth open at rest. The teeth do not move with the jaw and reach
        // down to y = 12.5, so the lower lip, at y = 16 in the middle when idle, has to stay below
        // them.
        float open = 4 + OpenOf(c);
        g.Flat(Shape({{-6, 8, C}, {4, 10}, {15, 7, C}, {11, 10 + open}, {4, 12 + open}, {-2, 10 + open}}),
               Hex(0x5a1c38));
        g.Flat(Shape({{-5, 8, C}, {4, 10}, {14, 7, C}, {13, 10}, {4, 12.5f}, {-4, 11}}), White);
    };
    return s;
}

// A running root with a bag on its back. The bag's swing and the leaves' bounce use the same sine
// of c.time, two cycles per unit, so they keep in step.
GiantStyle Ginseng() {
    const Rgb root = Hex(0xf0d29a);
    GiantStyle s{.body = root,
                 .arm = 8,
                 .leg = 10,
                 .head = {4, -22},
                 .shoulder = {20, 0},
                 .hip = 11,
                 .nearRest = {-22, -52},
                 .farRest = {26, -50}};
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        if (spot != Spot::Behind) return;
        At bag(g, Moved({-36, 6}) * Turned(-0.2f + 0.06f * std::sin(4 * Pi * c.time)));  // the stolen herbs
        // Angles near -1.57 point straight up: for a = 0 the leaf tip lands at about {0, -48}. The
        // bag is painted next and covers the stalks where they meet at {0, -18}.
        for (float a : {-0.6f, 0.f, 0.5f})
            g.Part(Shape({V2{0, -18},
                          V2{0, -18} + Polar(a - 1.8f, 18),
                          {V2{0, -18} + Polar(a - 1.57f, 30), C},
                          V2{0, -18} + Polar(a - 1.3f, 18)}),
                   LookOf(Hex(0x7fc05a), 4, 1.4f));
        g.Part(Shape({{-6, -22, C}, {6, -22, C}, {8, -14}, {20, 2}, {16, 20}, {-14, 20}, {-20, 2}, {-8, -14}}),
               LookOf(Hex(0x8a9ac8), 7, 1.7f, 0.2f), [&] {
                   g.Flat({{-4, 0}, {6, -2}, {7, 8}, {-3, 10}}, Hex(0xd8a070));
               });
        g.Stroke({{-9, -15}, {9, -15}}, Hex(0xc0483a), 3, 3, 3);
    };
    s.torso = [=](Painter& g, const Look& k, const Cue& c) {
        Look leaf = LookOf(Hex(0x6fb84a), 5, 1.5f), berry = LookOf(Hex(0xe0403a), 3, 1.3f);
        float bounce = 3 * std::sin(4 * Pi * c.time);
        // Only the top of the stem bounces, so it stretches between y = -67 and y = -73. Its foot
        // at -46 lies under the body, which is painted later. Leaves and berries subtract the same
        // bounce to stay attached.
        g.Part(Tube({{{3, -46}, 2.4f}, {{3, -70 - bounce}, 1.8f}}), leaf);
        for (float a : {-2.7f, -0.45f, -2.1f, -1.05f}) {
            V2 o{3, -62 - bounce};
            g.Part(Shape({{o, C}, o + Polar(a - 0.35f, 17), {o + Polar(a, 32), C}, o + Polar(a + 0.35f, 17)}), leaf,
                   [&] {
                       g.Stroke({o, o + Polar(a, 28)}, leaf.ramp.deep, 1.2f, 1.2f, 0.3f);
                   });
        }
        for (V2 p : {V2{-3, -74}, {9, -74}, {3, -80}, {3, -69}}) {
            g.Part(Ellipse(p + V2{0, -bounce}, 5, 5), berry);
            g.Flat(Ellipse(p + V2{1.5f, -1.5f - bounce}, 1.3f, 1.1f), White);
        }
        std::vector<Path> body{Shape({{-20, 30},
                                      {-27, 8},
                                      {-22, -10},
                                      {-27, -30},
                                      {-14, -48},
                                      {4, -52},
                                      {24, -46},
                                      {34, -28},
                                      {27, -8},
                                      {29, 12},
                                      {22, 32},
                                      {0, 38}})};
        g.Part(body, k, [&] {
            for (float y : {2.f, 10.f, 24.f}) {
                g.Stroke(Line({{-28, y}, {-16, y + 3}, {-10, y + 2}}), k.ramp.dark, 0.5f, 2, 0.3f);
                g.Stroke(Line({{30, y + 3}, {20, y + 5}, {14, y + 4}}), k.ramp.dark, 0.5f, 2, 0.3f);
            }
        });
    };
    s.face = [=](Painter& g, const Look&, const Cue& c) {  // running for its life
        PaintEye(g, {15, 0}, 6.4f, {Hex(0x8a5a2a), true}, 0, c.Shut());
        PaintEye(g, {-6, 0}, 8.4f, {Hex(0x8a5a2a), true}, 0, c.Shut());
        g.Stroke({{-15, -13}, {-4, -16}}, Dark, 0.8f, 2.2f, 0.8f);
        g.Stroke({{23, -13}, {13, -16}}, Dark, 0.8f, 2.2f, 0.8f);
        for (V2 p : {V2{-16, 9}, V2{23, 9}}) g.Soft(Ellipse(p, 5, 3), Hex(0xff8d84), 3, 0.8f);
        // The mouth never shuts: the opening goes from 4 at rest to 10.3 at full strike, and the
        // centre sinks with it so that most of the growth is downward.
        float open = 4 + 0.7f * OpenOf(c);
        g.Flat(Ellipse({5, 11 + open * 0.4f}, 4.4f, open), Hex(0x6a1c30));
        g.Flat(Ellipse({5, 13 + open * 0.8f}, 3, open * 0.4f), Hex(0xf08a86));
        for (int i = 0; i < 2; i++) {
            // Two sweat drops run half a cycle apart. Each drifts 14 left and 10 up while
            // shrinking to nothing at t = 1, which hides the jump back to the start. c.time must
            // not be negative, or t goes below zero and the drops grow.
            float t = std::fmod(c.time * 2 + 0.5f * i, 1.f);
            g.Flat(Ellipse({-24 - 14 * t, -14.f + 14 * i - 10 * t}, 2.6f * (1 - t), 3.6f * (1 - t)), Hex(0x9adcf4));
        }
    };
    s.hand = [=](Painter& g, const Look& k, const Cue&) {
        // The three rootlets are spread unevenly about the arm's line, and each tapers to a point
        // 17 units out.
        for (float f : {-0.5f, 0.1f, 0.7f}) g.Part(Tube({{{0, 0}, 5}, {Polar(f, 8), 3}, {Polar(f, 17), 0}}), k);
    };
    return s;
}

}  // namespace Veltrane::Figures
