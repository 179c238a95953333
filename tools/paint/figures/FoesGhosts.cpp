/*
 * Builds the styles of the ghosts: each function fills in a WraithStyle with colours and
 * proportions, hangs painting functions on it and returns it by value. Those functions run later,
 * so they capture by copy what they need from the builder. `wear` is handed a spot and paints only
 * what belongs there; `face`, where set, paints the features. They store nothing between calls:
 * movement comes from the cue, with its time, breath, coil, strike, charge and flinch. Within a
 * spot, the order of the calls decides what covers what.
 */
#include "Bits.h"
#include "Foes.h"

namespace Veltrane::Figures {

namespace {

const Rgb Dark = Hex(0x1d1526), White = Hex(0xffffff);

// Drops that fall and begin again.
void Drips(Painter& g, V2 from, float width, float fall, int count, float time, Rgb colour) {
    // Each drop keeps its own column, and only its height changes with time. With from.x = -18 and
    // width 24, the first three fall at about -18, 0.1 and -5.8. The different offsets in t stop
    // them from falling in step. A count of 0 paints nothing.
    for (int i = 0; i < count; i++) {
        float t = std::fmod(time * 2 + i * 0.618f, 1.f), x = from.x + width * std::fmod(i * 0.754f, 1.f);
        // The fall goes with t * t, so drops speed up: halfway through its time a drop has covered
        // a quarter of the way and has an opacity of 0.75. It reaches 0 at the bottom, which hides
        // the jump back to the top.
        g.Flat(Shape({{x, from.y + fall * t * t - 7, C},
                      {x + 2.6f, from.y + fall * t * t},
                      {x, from.y + fall * t * t + 3},
                      {x - 2.6f, from.y + fall * t * t}}),
               colour, 1 - t * t);
    }
}

// The mouth opens mostly downwards, since its centre sinks as it grows. At 0 it spans y 12.9 to
// 15.1; at 1.4, the frost maid's widest, about 10.1 to 20.7.
void SmallMouth(Painter& g, float open) {
    g.Flat(Ellipse({11, 14 + open}, 2.6f + open, 1.1f + 3 * open), Hex(0x5a2438));
}

}  // namespace

// Sets no face, unlike the other ghosts here. The wet hair and the single eye are painted from
// `wear` at the head, and the water runs from the hand.
WraithStyle DrownedOne() {
    WraithStyle s{.robe = Hex(0xa8cfe4),
                  .trim = Hex(0x6f9ec0),
                  .hair = Hex(0x22303c),
                  .glow = Hex(0x7fe0ff),
                  .skin = Hex(0xcfe4ea),
                  .sleeve = 1.5f,
                  .claws = false};
    s.wear = [](Painter& g, Spot spot, const Cue& c) {
        if (spot == Spot::Hand) Drips(g, {-18, 30}, 24, 40, 4, c.time, Hex(0x9adcf4));
        if (spot != Spot::Head) return;
        // The same colour as the style's hair field, written out again because this lambda
        // captures nothing. Change both together.
        Look hair = HairLook(Hex(0x22303c), 8);  // wet hair over all but one eye
        g.Part(Shape({{2, -40},
                      {26, -33},
                      {36, -10},
                      {35, 34, C},
                      {29, 22},
                      {25, 44, C},
                      {19, 20},
                      {13, 30, C},
                      {10, 8},
                      {4, -8},
                      {-4, 2},
                      {-6, 34, C},
                      {-14, 24},
                      {-20, 50, C},
                      {-28, 24},
                      {-32, -6},
                      {-22, -32}}),
               hair, [&] {
                   // The strands spread a little towards their ends, as the last x is 5 percent
                   // further out: -22 becomes -23.1.
                   for (float x : {-22.f, -12.f, 18.f, 28.f})
                       g.Stroke(Line({{2, -38}, {x, -16}, {x * 1.05f, 24}}), hair.ramp.light, 0.3f, 1.8f, 0.3f, 0.8f);
               });
        // The eye has to follow the hair, which would cover it otherwise. It is built up from the
        // dark socket through the glow to a small bright centre.
        g.Flat(Ellipse({3, 2}, 5.6f, 7), Hex(0x10182a));
        g.Glow(Ellipse({3, 2}, 4, 5), Hex(0x7fe0ff), 4, 0.9f);
        g.Flat(Ellipse({3.5f, 2.5f}, 2.6f, 3.4f), Hex(0xd8fbff));
        Look leaf = LookOf(Hex(0x6fb85a), 6, 1.7f, 0.3f);  // a lily leaf for a hat
        g.Part(Shape({{-32, -30},
                      {-18, -44},
                      {8, -48},
                      {34, -38},
                      {42, -28, C},
                      {14, -34, C},
                      {36, -22},
                      {6, -24},
                      {-20, -22}}),
               leaf, [&] {
                   for (V2 p : {V2{-28, -30}, V2{-8, -44}, V2{16, -46}, V2{-6, -22}})
                       g.Stroke({{12, -34}, p}, leaf.ramp.deep, 1.2f, 1.4f, 0.4f);
               });
        PaintBlossom(g, {-16, -42}, 0.9f, Hex(0xffb8d0), Hex(0xf8d060));
    };
    return s;
}

WraithStyle MerchantGhost() {
    const Rgb gold = Hex(0xf2c04a);
    WraithStyle s{.robe = Hex(0xb0784a),
                  .trim = Hex(0xe8c070),
                  .hair = Hex(0x3a2a2a),
                  .glow = Hex(0xffd88a),
                  .skin = Hex(0xdcc8b0),
                  .veil = Veil::Hood,
                  .hunch = 0.4f,
                  .claws = false};
    s.face = [=](Painter& g, const Cue& c) {  // still smiling at customers
        // A flinch above 0.4 flips the sign of the curve, so the arcs bend the other way while the
        // merchant is hurt. The grin below takes no notice of it.
        if (c.flinch > 0.4f)
            PaintArcEyes(g, {-1, 0}, {18, 0}, 5, 0.7f, Dark);
        else
            PaintArcEyes(g, {-1, 0}, {18, 0}, 5.4f, -0.9f, Dark);
        for (float x : {-1.f, 18.f}) g.Glow(Ellipse({x, 0}, 4, 3), Hex(0xffd88a), 5, 0.5f);
        // A strike lowers the bottom lip from y 20 to 24. The lines between the teeth end at 24
        // for that reason; if the mouth is to open wider, they must grow too.
        Path grin = Shape({{-4, 9, C}, {9, 13}, {23, 8, C}, {19, 17}, {9, 20 + 4 * c.strike}, {0, 17}});
        g.Part(grin, LookOf(gold, 3, 1.5f), [&] {
            for (float x : {1.f, 6.f, 11.f, 16.f}) g.Stroke({{x, 8}, {x, 24}}, Hex(0x7a4a1a), 1.2f, 1.4f, 1.2f);
        });
        g.Stroke(Line({{6, 8}, {1, 7}, {-6, 12}}), Hex(0x3a2a2a), 1, 2.4f, 0.2f);
        g.Stroke(Line({{11, 8}, {17, 7}, {25, 11}}), Hex(0x3a2a2a), 1, 2.4f, 0.2f);
    };
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        if (spot == Spot::Behind) {
            const Rgb rug[] = {Hex(0xb83a48), Hex(0x3a78a0), Hex(0x8a5aa0), Hex(0xd8903a)};
            const V2 at[] = {{-34, -34}, {-40, -16}, {-30, -50}, {-36, 2}};
            // The order 2, 0, 1, 3 goes from the highest rug to the lowest (y -50, -34, -16, 2),
            // so each roll lies over the one above it. The strap comes afterwards to run across
            // them all.
            for (int i : {2, 0, 1, 3}) PaintScroll(g, at[i], 66, 10, 0.12f, rug[i], gold);
            g.Stroke(Line({{-48, -60}, {-56, -20}, {-46, 16}}), Hex(0x5a3a2a), 3, 3, 3);
        }
        // The coin leaves the hand along the strike: at 0 it is at (17, -6), at 1 at (57, -16). It
        // needs no state of its own, and returns as the strike value falls.
        if (spot == Spot::Hand) PaintCoin(g, V2{17, -6} + V2{40, -10} * c.strike, 8, 12 * c.time);
    };
    return s;
}

WraithStyle BrokenBlade() {
    const Rgb steel = Hex(0xd0dcea);
    WraithStyle s{.robe = Hex(0x9aa0b4),
                  .trim = Hex(0xc8ccd8),
                  .hair = Hex(0x5a5f74),
                  .glow = Hex(0xa8c8ff),
                  .veil = Veil::None,
                  .claws = false};
    // An empty function, which is not the same as leaving the face unset as the drowned one does.
    // The veil and the two lights that stand for a face are painted in `wear`, at the head.
    s.face = [](Painter&, const Cue&) {};
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        if (spot == Spot::Head) {  // a grey veil, two lights behind it
            Look veil = LookOf(Hex(0xb4bace), 12, 1.7f, 0.2f);
            g.Part(Shape({{0, -38},
                          {24, -31},
                          {35, -10},
                          {34, 14},
                          {40, 38, C},
                          {24, 33},
                          {14, 44, C},
                          {2, 34},
                          {-12, 46, C},
                          {-20, 34},
                          {-36, 40, C},
                          {-32, 8},
                          {-31, -14},
                          {-20, -33}}),
                   veil, [&] {
                       // The folds start close together at the crown and end 20 percent further
                       // out at the hem, so -20 becomes -24 and the cloth seems to widen as it
                       // falls.
                       for (float x : {-20.f, -8.f, 24.f})
                           g.Stroke(Line({{2, -36}, {x, -10}, {x * 1.2f, 38}}), veil.ramp.dark, 1, 4, 2, 0.8f);
                       g.Stroke(Line({{-30, 32}, {0, 30}, {36, 30}}), veil.ramp.light, 2, 3, 2);
                   });
            // The second light is smaller, 4 against 5, because the head is turned and that eye is
            // further away. The wide glow comes first, with the narrow bright slit on top.
            for (Dot e : {Dot{{0, 0}, 5}, Dot{{19, 0}, 4}}) {
                g.Glow(Ellipse(e.p, e.r + 2, e.r), Hex(0xa8d8ff), 6, 0.9f);
                g.Flat(Shape({{e.p.x - e.r, e.p.y - 2, C}, {e.p.x + e.r, e.p.y + 1, C}, {e.p.x, e.p.y + 4}}),
                       Hex(0xeafaff));
            }
        }
        if (spot == Spot::Hand) {  // half a sword
            // The strike swings the sword from -1.1 radians, pointing up, to -0.2, almost level.
            // The scale of 1.5 applies to the whole sword, so the blade's furthest point, given as
            // 38, lies 57 from the grip's centre.
            At up(g, Turned(-1.1f + 0.9f * c.strike) * Scaled(1.5f, 1.5f));
            g.Part(Tube({{{-8, 0}, 2.6f}, {{8, 0}, 2.6f}}), LookOf(Hex(0x4a4a5e), 2, 1.2f));
            // These points are passed as they are and not through Shape, so the broken end keeps
            // its jagged corners.
            g.Part({{9, -4}, {34, -4}, {38, 1}, {33, 0}, {36, 4}, {9, 4}}, LookOf(steel, 2.5f, 1.4f));
            // The guard is last because it covers the seam: the grip is drawn to 8, the blade
            // starts at 9, and the guard spans 6 to 11.
            g.Part(Shape({{6, -9, C}, {11, -9, C}, {11, 9, C}, {6, 9, C}}, 2), LookOf(Hex(0xb89a5a), 2, 1.3f));
        }
        if (spot == Spot::Front || spot == Spot::Behind)  // five shards circle it, so that the face stays clear
            for (int i = 0; i < 5; i++) {
                // The shards stand a fifth of a turn apart and go round once per unit of time. The
                // first one is also the one thrown when the ghost strikes.
                float a = 2 * Pi * (c.time + i / 5.f), thrown = i == 0 ? c.strike : 0;
                // The ring is painted in two calls, and this test gives each shard to exactly one
                // of them. At time 0, with no strike, shards 1 and 2 have a sine above 0 and go in
                // front; 0, 3 and 4 go behind. A thrown shard is forced to the front, so it does
                // not pass behind the body in flight.
                if ((std::sin(a) > 0 || thrown > 0) != (spot == Spot::Front)) continue;
                // The orbit is an ellipse of 70 by 30, which makes it look tilted. Charging lifts
                // the whole ring by up to 8 at a charge of 1, and a full throw carries the first
                // shard 50 to the right.
                V2 p = V2{4 + 70 * std::cos(a), -4 + 30 * std::sin(a) - 8 * c.charge} + V2{50, 0} * thrown;
                g.Glow(Ellipse(p, 10, 6), Hex(0xa8d8ff), 6, 0.5f);
                // As the throw grows, the shard's angle goes from following the orbit to 0, so it
                // flies point first. The lengths run from 36 to 52, which keeps the five from
                // looking alike.
                PaintShard(g, p, Mix(a + 0.5f, 0.f, thrown), 36 + 4 * i, steel);
            }
    };
    return s;
}

WraithStyle FrostMaid() {
    const Rgb ice = Hex(0xbfe8ff);
    WraithStyle s{.robe = Hex(0x7ab2e6),
                  .trim = Hex(0xf4faff),
                  .hair = Hex(0x5f82c0),
                  .glow = Hex(0x9adcff),
                  .skin = Hex(0xf0f4fa),
                  .veil = Veil::Hair,
                  .sleeve = 1.4f,
                  .claws = false};
    s.face = [](Painter& g, const Cue& c) {
        PaintArcEyes(g, {-1, 2}, {18, 2}, 6.4f, 0.55f, Hex(0x4a6a9a));
        for (float x : {-6.f, 0.f}) g.Stroke({{x, 5}, {x - 2, 9}}, Hex(0x4a6a9a), 1, 1, 0.3f);
        for (V2 p : {V2{-8, 11}, V2{23, 10}}) g.Soft(Ellipse(p, 4, 2.4f), Hex(0x9ac8ff), 3, 0.8f);
        // Strike and charge both open the mouth, but the larger one wins, so it does not gape when
        // they overlap.
        SmallMouth(g, 1.4f * std::max(c.strike, c.charge));
    };
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        Look crystal = LookOf(ice, 3, 1.5f);
        if (spot == Spot::Head)
            for (float a : {-2.75f, -2.35f, -1.95f, -1.55f, -1.15f}) {  // crystal hair pins
                At here(g, Moved({0, -16}) * Turned(a));
                // The sine makes the middle pin the longest, like a crown: about 46 at the first
                // angle, 53 at the middle one and 45 at the last.
                float len = 44 + 9 * std::sin((a + 2.9f) * 1.7f);
                g.Part({{16, -3}, {len - 8, -5}, {len, 0}, {len - 8, 5}, {16, 3}}, crystal, [&] {
                    // One side of the crystal, from its middle line outwards, is darkened. This
                    // gives a flat shape the look of a cut edge.
                    g.Flat({{16, 0}, {len, 0}, {len - 8, 6}, {16, 5}}, crystal.ramp.dark, 0.8f);
                });
            }
        if (spot == Spot::Hand) {
            // The needle already grows while she coils and keeps its length into the strike. The
            // glow ends at len but the ice reaches 8 further: the point is at 38 at rest and at 64
            // at full length. The turn below goes to 0 with the strike alone, so the needle levels
            // out as it is thrust.
            float len = 30 + 26 * std::max(c.coil, c.strike);
            At needle(g, Turned(0.2f - 0.2f * c.strike));
            g.Glow(Tube({{{10, 0}, 4}, {{len, 0}, 1}}), ice, 6, 0.8f);
            g.Part({{8, -2.4f}, {len * 0.7f, -2.8f}, {len + 8, 0}, {len * 0.7f, 2.8f}, {8, 2.4f}}, crystal);
        }
    };
    return s;
}

WraithStyle WeepingGhost() {
    WraithStyle s{.robe = Hex(0xf4f4f8),
                  .trim = Hex(0xd8dcea),
                  .hair = Hex(0x23203a),
                  .glow = Hex(0x9af0d8),
                  .skin = Hex(0xe4e8f0),
                  .sleeve = 1.3f,
                  .claws = false,
                  .weeps = true};
    s.face = [](Painter& g, const Cue& c) {
        // The strike stretches the sockets from a half-height of 7 to 9 and the mouth from 2 to 7,
        // while the widths stay the same. The scream is a long face, not a bigger one.
        for (Dot e : {Dot{{-1, 1}, 6.4f}, Dot{{18.5f, 1}, 5}}) {
            g.Flat(Ellipse(e.p, e.r, 7 + 2 * c.strike), Hex(0x1a1230));
            g.Flat(Ellipse(e.p + V2{0, 1}, 2, 2.6f), Hex(0xc8fff0));
        }
        g.Flat(Ellipse({10, 16}, 3.4f, 2 + 5 * c.strike), Hex(0x2a1230));
    };
    s.wear = [](Painter& g, Spot spot, const Cue& c) {
        if (spot == Spot::Hand) {  // the red string
            g.Stroke(Line({{-6, -8}, {-3, 0}, {-6, 8}}), Hex(0xe03a4a), 3, 3.4f, 3);
            // Both ends of the string are fixed, and the breath moves just its middle point up and
            // down by 3.
            g.Stroke(Line({{-5, 7}, {-9, 20 + 3 * c.Breath()}, {-6, 32}}), Hex(0xe03a4a), 2, 2, 1);
        }
        // The tears stop as soon as the strike reaches 0.3, so no drops cross the mouth while it
        // is wide open.
        if (spot == Spot::Head && c.strike < 0.3f) Drips(g, {2, 22}, 16, 40, 3, c.time, Hex(0xb8f4ff));
    };
    return s;
}

WraithStyle OilGhost() {
    const Rgb green = Hex(0x6affa0);
    WraithStyle s{.robe = Hex(0x7a8a72),
                  .trim = Hex(0xb8a878),
                  .hair = Hex(0xd8dcd0),
                  .glow = green,
                  .skin = Hex(0xe0d8c0),
                  .veil = Veil::None,
                  .size = 0.95f,
                  .hunch = 1,
                  .claws = false};
    s.face = [](Painter& g, const Cue& c) {
        PaintArcEyes(g, {-1, 0}, {18, 0}, 5.4f, c.flinch > 0.4f ? 0.7f : -0.8f, Dark);
        for (float y : {5.f, 9.f})
            g.Stroke(Line({{-9, y}, {-13, y + 2}, {-15, y + 5}}), Hex(0x9a8870), 0.4f, 1.4f, 0.4f);
        g.Stroke(Line({{4, 13}, {11, 17}, {18, 12}}), Hex(0x6a3a3a), 0.8f, 2.2f, 0.8f);
        Look grey = LookOf(Hex(0xeceee4), 4, 1.4f);
        // Brows, beard and hair come after the eyes and the wrinkles because they lie over the
        // skin. The beard starts at y 19, just below the mouth.
        for (float x : {-3.f, 18.f}) g.Part(Shape({{x - 8, -7}, {x, -13}, {x + 7, -8}, {x + 8, -3, C}, {x, -8}}), grey);
        g.Part(Shape({{4, 20}, {11, 19}, {18, 20}, {16, 32}, {10, 46, C}, {6, 32}}), grey);
        g.Part(Shape({{-22, 6}, {-25, -12}, {-16, -26}, {0, -31}, {-2, -22}, {-12, -14}, {-16, 6, C}}), grey);
        g.Part(Ellipse({-18, -32}, 9, 8), grey);
    };
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        if (spot == Spot::Hand) {  // pot of green fire
            At level(g, Moved({12, 4}) * Turned(-0.5f));
            Look pot = LookOf(Hex(0x8a5a42), 6, 1.7f, 0.3f);
            // The flame goes before the pot and starts at y -6, below the rim at -8, so the clay
            // hides its foot and the fire seems to come from inside. Charging raises its size from
            // 30 to 46.
            PaintFlame(g, {0, -6}, 30 + 16 * c.charge, c.time, green);
            g.Part(Shape({{-17, -8, C}, {17, -8, C}, {20, 6}, {12, 18}, {-12, 18}, {-20, 6}}), pot, [&] {
                g.Stroke({{-20, -3}, {20, -3}}, Hex(0xd8b070), 2.6f, 2.6f, 2.6f);
            });
        }
        if (spot == Spot::Front) {  // the ladle
            // Coiling lifts the ladle, from y -26 to -42. The strike then pushes it 20 to the
            // right and tips it from -0.6 to 0.5 radians, as if throwing the oil.
            At reach(g, Moved({44 + 20 * c.strike, -26 - 16 * c.coil}) * Turned(-0.6f + 1.1f * c.strike));
            g.Part(Tube({{{-26, 0}, 2.4f}, {{10, 0}, 2.4f}}), LookOf(Hex(0xa8784a), 2, 1.3f));
            g.Part(Shape({{8, -5, C}, {26, -5, C}, {24, 6}, {17, 9}, {10, 6}}), LookOf(Hex(0x8a8f9a), 3, 1.5f));
            g.Glow(Ellipse({17, -5}, 8, 3), green, 4, 0.8f);
            g.Flat(Ellipse({17, -5}, 7, 2), green);
        }
    };
    return s;
}

WraithStyle GraveMonk() {
    const Rgb violet = Hex(0xb88aff);
    WraithStyle s{.robe = Hex(0x6a5f80),
                  .trim = Hex(0xa89ab8),
                  .hair = Hex(0x23203a),
                  .glow = violet,
                  .skin = Hex(0xb8b0c4),
                  .veil = Veil::Hood,
                  .size = 1.05f,
                  .claws = false};
    s.face = [=](Painter& g, const Cue& c) {
        for (Dot e : {Dot{{-1, 0}, 6}, Dot{{18.5f, 0}, 4.8f}}) {
            g.Flat(Ellipse(e.p, e.r, 5.6f), Hex(0x150f24));
            g.Glow(Ellipse(e.p, 3, 3), violet, 5, 0.9f);
            // Closing the eyes removes just the bright centre. The dark socket and its violet glow
            // stay, so the hood is not empty during a blink.
            if (c.Shut() < 0.5f) g.Flat(Ellipse(e.p, 2.6f, 2.2f), Hex(0xeedcff));
        }
        for (float x : {4.f, 10.f, 16.f})
            g.Stroke({{x, 12}, {x, 20}}, Hex(0x4a3f5a), 1.4f, 1.6f, 1.4f);  // lips sewn shut
        g.Stroke({{0, 16}, {20, 15.5f}}, Hex(0x4a3f5a), 1, 1.8f, 1);
    };
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        if (spot == Spot::Body) {  // a rosary of coffin nails
            Path beads = Line({{-15, -22}, {-14, 4}, {4, 20}, {18, 2}, {13, -22}});
            // Takes every fifth point of the curve and leaves out the two at either end. The
            // number of beads therefore depends on how many points the path holds, not on the five
            // given above. Writing i + 2 < size() also keeps a short path from wrapping the
            // unsigned subtraction.
            for (size_t i = 2; i + 2 < beads.size(); i += 5) {
                // The nail hangs 11 down from its bead and is painted first, so the bead covers
                // its upper end.
                g.Part(Tube({{beads[i], 2}, {beads[i] + V2{0, 11}, 0.4f}}, 3), LookOf(Hex(0x8a8090), 2, 1.2f));
                g.Part(Ellipse(beads[i], 3.6f, 2.8f), LookOf(Hex(0x4a4256), 2, 1.2f));
            }
        }
        if (spot == Spot::Front) {  // the cracked wooden fish and its stick
            At fish(g, Moved({48, 14 - 2 * c.strike}));
            Look wood = LookOf(Hex(0xa8603a), 7, 1.8f, 0.3f);
            // The sound of the beat: a ring of light that grows from the wooden fish and brightens
            // with the strike, up to 46 by 34. Below 0.2 it would hardly show and is skipped. It
            // stays behind the wood because it is painted first.
            if (c.strike > 0.2f)
                g.Glow(Ellipse({0, 0}, 24 + 22 * c.strike, 18 + 16 * c.strike), violet, 9, 0.6f * c.strike, 0);
            // Body and tail are two shapes in one part. They overlap between x -20 and -18, so
            // that no gap opens at the root of the tail.
            g.Part({Shape({{-20, 2}, {-14, -12}, {4, -15}, {19, -6}, {20, 6}, {8, 15}, {-12, 13}}),
                    Shape({{-18, 0, C}, {-30, -8}, {-28, 8}, {-18, 6, C}})},
                   wood, [&] {
                       g.Flat(Shape({{2, 3}, {22, 1}, {22, 5}, {2, 7}}), Dark);
                       g.Flat(Ellipse({7, -5}, 2.4f, 2.4f), Dark);
                       g.Stroke(Line({{-14, -14, C}, {-8, -4, C}, {-13, 3, C}, {-6, 15, C}}, 1), Dark, 0.5f, 2, 0.5f);
                   });
            // The coil raises the stick by 16 and turns it from -0.7 to -1.5 radians; the strike
            // brings it down to -0.1 once the coil is gone. It turns about the round head at (0,
            // 0), so the handle swings while the head stays over the fish.
            At stick(g, Moved({-4, -24 - 16 * c.coil}) * Turned(-0.7f - 0.8f * c.coil + 0.6f * c.strike));
            g.Part(Tube({{{0, 0}, 2.4f}, {{34, 0}, 2.4f}}), wood);
            g.Part(Ellipse({0, 0}, 6, 5), LookOf(Hex(0xd8b890), 3, 1.4f));
        }
    };
    return s;
}

WraithStyle ZitherMaid() {
    const Rgb silk = Hex(0xd0c0f0), bolt = Hex(0xd8c8ff);
    WraithStyle s{.robe = silk,
                  .trim = Hex(0xf0d890),
                  .hair = Hex(0x4a3f6e),
                  .glow = Hex(0xc0a8ff),
                  .skin = Hex(0xfdeee6),
                  .sleeve = 1.3f,
                  .claws = false};
    s.face = [](Painter& g, const Cue& c) {
        // Besides blinking, she shuts her eyes for part of every breath, whenever it falls below
        // -0.2, as if listening to her own playing.
        if (c.Shut() > 0.5f || c.Breath() < -0.2f)
            PaintArcEyes(g, {-1, 0}, {18, 0}, 5.6f, 0.6f, Hex(0x3a2a4a));
        else {
            PaintEye(g, {18, 0}, 5, {Hex(0x8a6ad0), true});
            PaintEye(g, {-1, 0}, 6.8f, {Hex(0x8a6ad0), true});
        }
        Look veil = LookOf(Hex(0xf4ecff), 7, 1.2f);  // over the mouth
        // Lets a little of the face show through the cloth. It has to be set before the veil is
        // painted with this look.
        veil.alpha = 0.9f;
        g.Part(Shape({{-18, 8, C}, {6, 10}, {27, 7, C}, {26, 22}, {14, 36}, {8, 42, C}, {-4, 32}, {-14, 24}}), veil,
               [&] {
                   g.Stroke(Line({{-18, 9}, {6, 11}, {28, 8}}), Hex(0xe9bb52), 2, 2, 2);
               });
    };
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        if (spot == Spot::Head) {
            Look metal = LookOf(Hex(0xe9bb52), 2.5f, 1.3f);
            for (float a : {-2.2f, -1.57f, -0.95f}) {
                g.Part(Tube({{V2{0, -30}, 2}, {V2{0, -30} + Polar(a, 20), 1}}), metal);
                // The bead sits at 22 along the same angle as the pin, just past its end at 20,
                // and covers the tip. The loops of hair follow later and hide the lower part of
                // the pins.
                g.Part(Ellipse(V2{0, -30} + Polar(a, 22), 3.4f, 3.4f), LookOf(Hex(0xc89aff), 2, 1.2f));
            }
            for (float x : {-13.f, 13.f})
                g.Part(Shape({{x - 8, -30}, {x - 10, -46}, {x, -56}, {x + 10, -46}, {x + 8, -30}, {x, -38}}),
                       HairLook(Hex(0x4a3f6e), 5));
        }
        if (spot != Spot::Front) return;
        At zither(g, Moved({36, 22 + 2 * c.Breath()}) * Turned(-0.12f));
        Look wood = LookOf(Hex(0x9a4a3a), 5, 1.8f, 0.35f);
        g.Part(Shape({{-46, -6, C}, {-30, -11}, {30, -11}, {50, -5, C}, {48, 8, C}, {0, 12}, {-44, 9, C}}), wood, [&] {
            g.Stroke(Line({{-46, 7}, {0, 10}, {50, 6}}), Hex(0xe9bb52), 2, 2.4f, 2);
        });
        for (int i = 0; i < 5; i++) {
            // The strings lie 3.2 apart, from y -8 to 4.8. The middle one trembles during a
            // strike, by up to 3 at its centre, while its ends stay fixed to the wood.
            float y = -8.f + 3.2f * i, shake = i == 2 ? 3 * c.strike * std::sin(40 * c.time) : 0;
            g.Stroke(Line({{-40, y}, {0, y + shake}, {44, y}}), Hex(0xfff4d0), 1, 1, 1);
        }
        float power = std::max(c.strike, c.charge);
        if (power > 0.1f)
            for (float side : {0.f, 1.f}) {
                // Two bolts start from the same point on the strings and move 14 to the right per
                // step, going up 13 and down 9 in turn. The second adds 4 to each step, so they
                // fork: after five steps one is at (82, -29), the other at (82, -9).
                Path p{{12, -8}};
                for (int i = 1; i < 6; i++) p.push_back(p.back() + V2{14, (i % 2 ? -13.f : 9.f) + 4 * side});
                // The halo runs through points 0, 2 and 5 alone, a smooth band around the zigzag.
                // It relies on the path having six points, so a shorter loop above would read past
                // the end.
                g.Glow(Tube({{p[0], 2}, {p[2], 3}, {p[5], 1}}, 2), bolt, 6, 0.4f * power);
                // The white core is painted piece by piece between neighbouring points, which
                // keeps the corners sharp. Coming after the halo, it stays bright on top of it.
                for (size_t i = 0; i + 1 < p.size(); i++)
                    g.Glow(Tube({{p[i], 2.2f}, {p[i + 1], 1.6f}}, 2), White, 1.5f, 0.9f * power, 0.6f);
            }
    };
    return s;
}

}  // namespace Veltrane::Figures
