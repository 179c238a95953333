// Wardens in human shape: the general who counts swords, the nun in the middle of her stroke, the lady with the mirror.
#include "Bits.h"
#include "Clips.h"
#include "Wardens.h"

namespace Veltrane::Figures {

namespace {

const Rgb White = Hex(0xffffff), Dark = Hex(0x1b1222);

// A whole sword that stands in something; the tip is at the origin, the pommel out along +x.
void PlantedSword(Painter& g, float length, Rgb steel, Rgb hilt, float burning, float time) {
    Look k = LookOf(steel, 3, 1.5f), gold = LookOf(hilt, 2.5f, 1.5f, 0.2f);
    // The blade runs from the tip at 0 to length - 30 and reaches its full half-width of 5 at x
    // 10. The length must stay above 40 or the outline folds back on itself; the general's swords
    // measure 102 to 134.
    g.Part({{0, 0}, {10, -5}, {length - 30, -5}, {length - 30, 5}, {10, 5}}, k, [&] {
        g.Flat({{0, 0}, {length, 0}, {length, 6}, {0, 6}}, k.ramp.dark, 0.8f);
        g.Stroke({{4, 0}, {length - 30, 0}}, White, 0.8f, 1.2f, 0.8f);
    });
    // burning is both switch and scale: 0 skips the flames, 1 gives sizes between 10 and 24. They
    // sit at 0.35, 0.55 and 0.75 of the length, so at 42, 66 and 90 on a sword of 120, and the 0.4
    // in the phase keeps them from swelling together.
    if (burning > 0)
        for (int i = 0; i < 3; i++) {
            At up(g, Moved({length * (0.35f + 0.2f * i), 0}) * Turned(-Pi / 2));
            PaintFlame(g, {0, 3}, (17 + 7 * std::sin(2 * Pi * (time * 2 + i * 0.4f))) * burning, time + 0.3f * i,
                       Hex(0xff6a2a));
        }
    // The hilt comes after the flames and covers the blunt end of the blade: the guard spans
    // length - 33 to length - 27, across the join at length - 30.
    g.Part(Tube({{{length - 28, 0}, 2.6f}, {{length - 8, 0}, 2.4f}}), LookOf(Hex(0x4a3438), 2, 1.3f));
    g.Part({{length - 33, -9}, {length - 27, -10}, {length - 27, 10}, {length - 33, 9}}, gold);
    g.Part(Ellipse({length - 5, 0}, 4, 4), gold);
}

}  // namespace

namespace {

// What the general wears and carries.
struct GeneralKit {
    bool nm;
    Rgb iron, rust, bronze, light;
    // Built from iron, which must therefore stay declared above it. GraveGeneral fills the five
    // fields before this one and leaves plate to this initializer.
    Look plate = LookOf(iron, 6, 1.8f, 0.35f);

    // Every sword without a name.
    void Swords(Painter& g, const Frame& f) const {
        // Swords and Shoulder find their own place from f. Armour, Helmet and Blade draw around an
        // origin that is already set for them.
        At back(g, f.Torso() * Moved({-4, -34}));
        for (int i = 0; i < 11; i++) {
            // The fan opens from angle -3.55 to -0.15, a little over half a turn. Lengths come
            // from the sine of the index, so they look uneven but hold still from frame to frame;
            // time enters just through the sway of 0.01.
            float a = -3.55f + 0.34f * i + 0.01f * std::sin(2 * Pi * f.time + i), len = 118 + 16 * std::sin(i * 2.4f);
            At blade(g, Turned(a));
            if (nm) g.Glow(Tube({{{20, 0}, 8}, {{len, 0}, 4}}), light, 10, 0.4f);
            // The steel takes 0.2, 0.3, 0.4 or 0.5 of rust in turn, and swords 0, 3, 6 and 9 get
            // the grey hilt. nm converts to 1 or 0 for burning, so the swords burn at full size or
            // not at all.
            PlantedSword(g, len, Mix(Hex(0xa8b0c0), rust, 0.2f + 0.1f * (i % 4)), i % 3 ? bronze : Hex(0x6a7a8a), nm,
                         f.time);
        }
    }

    void Armour(Painter& g, const Frame&) const {
        g.Part(Shape({{-21, -54}, {0, -47}, {21, -53}, {24, -34}, {17, -14}, {0, -10}, {-16, -14}, {-24, -34}}), plate,
               [&] {  // breastplate of scales
                   // Odd rows shift by 3.5, half the width of a scale, so row 1 starts at x -20.5
                   // where row 0 starts at -24. The scales then overlap like roof tiles instead of
                   // standing in columns.
                   for (int row = 0; row < 5; row++)
                       for (int i = 0; i < 7; i++)
                           g.Stroke(Line({{-24.f + 7 * i + 3.5f * (row & 1), -50.f + 8 * row},
                                          {-20.5f + 7 * i + 3.5f * (row & 1), -45.f + 8 * row},
                                          {-17.f + 7 * i + 3.5f * (row & 1), -50.f + 8 * row}}),
                                    plate.ramp.deep, 0.5f, 1.5f, 0.5f);
                   for (V2 p : {V2{-14, -22}, V2{12, -44}}) g.Soft(Ellipse(p, 9, 8), rust, 4, 0.7f);
               });
        g.Part(Ellipse({4, -34}, 7.5f, 7.5f), LookOf(bronze, 3, 1.5f), [&] {
            g.Stroke(Ellipse({4, -34}, 4, 4), RampOf(bronze).deep, 1.2f, 1.2f, 1.2f);
        });
        // Two hanging plates, 26 apart. Their outline points cover x -25 to -1 and 1 to 25, which
        // leaves a narrow gap in the middle.
        for (float x : {-17.f, 9.f})
            g.Part(Shape({{x - 5, -3, C}, {x + 13, -3, C}, {x + 16, 24}, {x + 4, 31, C}, {x - 8, 24}}), plate, [&] {
                // The bands run 2 past the plate's points on both sides, from x - 10 to x + 18, so
                // that they reach its edges.
                for (float y : {6.f, 14.f, 22.f})
                    g.Stroke(Line({{x - 10, y}, {x + 4, y + 3}, {x + 18, y}}), bronze, 1.4f, 2, 1.4f);
                g.Soft(Ellipse({x + 8, 24}, 8, 6), rust, 3, 0.7f);
            });
    }

    void Ledger(Painter& g, const Frame& f) const {
        // The page hangs from a fixed top edge: its middle points move by 0.4 of sway and its
        // bottom by all of it. The writing has to bend along, hence 0.13 per row below, which
        // gives row 3, near the middle, 0.39.
        float sway = 4 * std::sin(2 * Pi * f.time);
        PaintScroll(g, {21, 6}, 24, 5.5f, 0.3f, Hex(0xf0e4c4), rust);
        Look page = LookOf(Hex(0xf4ead0), 5, 1.4f);
        g.Part(Shape({{15, 8, C},
                      {31, 12, C},
                      {32 + sway * 0.4f, 34},
                      {28 + sway, 62, C},
                      {14 + sway, 60, C},
                      {17 + sway * 0.4f, 34}}),
               page, [&] {
                   for (int row = 0; row < 7; row++)
                       for (int i = 0; i < 3; i++)
                           g.Stroke({{19.f + 4 * i + sway * row * 0.13f, 14.f + 6.6f * row},
                                     {19.4f + 4 * i + sway * row * 0.13f, 18.f + 6.6f * row}},
                                    Dark, 1.2f, 1.5f, 0.8f);
                   if (nm) g.Wash({22, 34}, {22, 62}, Hex(0xb01a20), 0.9f);
               });
        if (nm)
            for (int i = 0; i < 3; i++) {
                // Drops restart twice per unit of time, 0.37 of a fall apart. The fall grows with
                // t * t, so at t 0.5 a drop is 8.5 below its start, at strength 0.5. Strength
                // nears 0 at the bottom, which hides the jump back to the top.
                float t = std::fmod(f.time * 2 + i * 0.37f, 1.f);
                g.Flat(Ellipse({18.f + 5 * i + sway, 63 + 34 * t * t}, 2.2f, 3.4f), Hex(0xb01a20), 1 - t);
            }
    }
    // Of one who never went home.
    void Helmet(Painter& g, const Frame& f) const {
        g.Part(Shape({{-42, 2, C},
                      {-45, -24},
                      {-28, -52},
                      {2, -61},
                      {30, -53},
                      {47, -28},
                      {47, -16, C},
                      {30, -27},
                      {8, -31},
                      {-16, -24},
                      {-25, 4, C}}),
               plate, [&] {
                   g.Stroke(Line({{-44, -6}, {-18, -22}, {8, -29}, {48, -17}}), bronze, 5, 5, 5);
                   g.Stroke(Line({{4, -60}, {12, -46}, {14, -30}}), plate.ramp.light, 2, 4, 1);
                   g.Soft(Ellipse({-26, -34}, 12, 10), rust, 5, 0.7f);
               });
        // s mirrors the pair around x 4, not 0: with nm the tips land at x -36 and 44. Both forms
        // must keep that centre to sit evenly on the helmet.
        for (float s : {-1.f, 1.f})
            g.Part(nm ? Tube({{{4 + 26 * s, -46}, 5}, {{4 + 44 * s, -64}, 4}, {{4 + 40 * s, -88}, 0}})
                      : Shape({{4 + 16 * s, -44, C}, {4 + 34 * s, -52}, {4 + 40 * s, -74, C}, {4 + 24 * s, -62}}),
                   LookOf(bronze, 3, 1.6f));
        // The root of the plume stays put, the third point moves by 0.4 of w and the tip by all of
        // it, up to 5, so the plume bends rather than slides.
        float w = 5 * std::sin(2 * Pi * f.time);
        g.Part(Tube({{{0, -60}, 4}, {{-6, -84}, 7}, {{-26, -94 + w * 0.4f}, 8}, {{-50, -84 + w}, 0}}),
               LookOf(nm ? Hex(0xff5a2a) : Hex(0xb8403a), 4, 1.6f));
    }
    // As broad as a door.
    void Blade(Painter& g, const Frame&) const {
        Look steel = LookOf(nm ? Hex(0xe8dcc8) : Hex(0xb8c0d0), 5, 2);
        // The grip passes through the origin, from x -46 to 14, and the blade goes on from 14
        // along +x. Moving either end means moving the other.
        g.Part(Tube({{{-46, 0}, 3.6f}, {{14, 0}, 3.6f}}), LookOf(Hex(0x4a3438), 2, 1.5f), [&] {
            for (float x : {-36.f, -20.f, -4.f}) g.Stroke({{x, -6}, {x + 4, 6}}, bronze, 2, 2.2f, 2);
        });
        Path blade = Shape({{14, -6, C},
                            {44, -9},
                            {84, -16},
                            {116, -12},
                            {130, -24, C},
                            {128, 0},
                            {112, 14},
                            {76, 15},
                            {40, 9},
                            {14, 6, C}});
        // The glow takes the same outline as the steel and is painted first, so the blade covers
        // its middle and the light shows around the edge.
        g.Glow(blade, light, 9, 0.6f);
        g.Part(blade, steel, [&] {
            g.Flat(Shape({{14, 2, C}, {60, 5}, {112, 6}, {132, -16, C}, {128, 20}, {40, 20}, {14, 8, C}}), White, 0.5f);
            for (V2 p : {V2{52, -8}, V2{94, -6}}) g.Soft(Ellipse(p, 14, 5), rust, 4, 0.7f);
            g.Stroke(Line({{18, -2}, {70, -4}, {118, -8}}), steel.ramp.deep, 1, 1.8f, 0.6f);
        });
        // Painted last to cover the seam at x 14, where grip and blade meet.
        g.Part(Shape({{8, -13, C}, {16, -10}, {19, 0}, {16, 10}, {8, 13, C}, {11, 0}}), LookOf(bronze, 3, 1.6f));
    }

    void Shoulder(Painter& g, const Frame& f) const {
        V2 a = f.rig.nearArm.root;
        // The turn is half the angle between the upper arm and straight down. An arm that hangs
        // has angle Pi / 2 and gives 0; an arm held level along +x has angle 0 and gives -Pi / 4,
        // so the plates follow a raised arm halfway.
        At shoulder(
            g, Moved(a) * Turned(0.5f * std::atan2(f.rig.nearArm.bend.y - a.y, f.rig.nearArm.bend.x - a.x) - Pi / 4));
        // From the lowest plate to the highest, so that each later one overlaps the one below: the
        // first spans y 2 to 24, the next -7 to 15. Reversing the order would turn the overlap
        // upside down.
        for (float y : {14.f, 5.f, -5.f}) {
            float w = 17 + y * 0.16f;
            g.Part(
                Shape({{-w, y - 4, C}, {0, y - 12}, {w, y - 4, C}, {w + 2, y + 6, C}, {0, y + 10}, {-w - 2, y + 6, C}}),
                plate, [&] {
                    g.Stroke(Line({{-w, y + 4}, {0, y + 7}, {w, y + 4}}), bronze, 2, 2, 2);
                });
        }
        Look jaw = LookOf(bronze, 4, 1.7f);  // a beast's face on the shoulder
        g.Part(Shape({{-10, -10}, {-12, -20, C}, {-4, -16}, {4, -16}, {12, -20, C}, {10, -10}, {6, 0}, {-6, 0}}), jaw);
        for (float x : {-4.f, 4.f}) g.Flat(Ellipse({x, -10}, 1.8f, 2), nm ? Hex(0xffb04a) : Dark);
    }
};

}  // namespace

Outfit GraveGeneral(bool nm) {
    const Rgb iron = nm ? Hex(0xd8ccb4) : Hex(0x7a7484), rust = nm ? Hex(0xa8302a) : Hex(0xa8603a),
              bronze = nm ? Hex(0x8a3a30) : Hex(0xb88a4a);
    // Fields not named here keep Outfit's defaults, and the named ones must follow the order in
    // which Outfit declares them. The general's weapon comes from kit.Blade, while sword is false.
    Outfit o{.name = "thutrungtuong",
             .coat = nm ? Hex(0x5a2a2c) : Hex(0x5a5468),
             .robe = nm ? Hex(0x3a1a20) : Hex(0x7a3434),
             .trim = bronze,
             .sash = Hex(0x3a2c34),
             .light = nm ? Hex(0xff5a2a) : Hex(0xb8a8ff),
             .gem = rust,
             .metal = iron,
             .sleeve = Sleeve::Bound,
             .over = Over::None,
             .motif = Motif::None,
             .hairdo = Hairdo::Knot,
             .crown = Crown::Band,
             .hair = nm ? Hex(0xd8d0cc) : Hex(0xb4b2bc),
             .iris = nm ? Hex(0xff4a2a) : Hex(0x8a7ad0),
             .sword = false,
             .beard = Beard::Long};
    // Built after o because it takes o.light. The closure below copies kit, so it stays valid
    // after this function returns; a captured reference would dangle.
    const GeneralKit kit{nm, iron, rust, bronze, o.light};
    o.wear = [=](Painter& g, Spot spot, const Frame& f) {
        switch (spot) {
            case Spot::Behind:
                return kit.Swords(g, f);
            case Spot::Body:
                // Armour first, since the scroll and its page hang in front of the plates.
                kit.Armour(g, f);
                return kit.Ledger(g, f);
            case Spot::Head:
                return kit.Helmet(g, f);
            case Spot::Hand:
                return kit.Blade(g, f);
            case Spot::Front:
                return kit.Shoulder(g, f);
            default:
                return;
        }
    };
    return o;
}

namespace {

// What the nun wears and carries.
struct NunKit {
    bool nm;
    Rgb ice, bronze, red, light, trim;
    // frost and metal are built from ice and bronze, so those must stay declared above them.
    // FrozenNun supplies just the six fields before this one.
    Look frost = LookOf(ice, 4, 1.6f, 0.2f);
    Look metal = LookOf(bronze, 5, 1.8f, 0.25f);

    // Bell fragments behind her head.
    void Halo(Painter& g, const Frame& f) const {
        // Taken from the head's position alone, so the ring follows the head but does not tilt
        // with it.
        V2 heart = f.rig.head + V2{-6, -4};
        g.Glow(Ellipse(heart, 78, 78), light, 26, 0.3f);
        for (int i = 0; i < 12; i++) {
            // The pieces stand a twelfth of a turn apart, about 0.52, and time / 12 moves the ring
            // on by one place per unit of time. The half-width w stays between 0.12 and 0.22, so
            // two neighbours take at most 0.44 and a gap remains.
            float a = 2 * Pi * (i / 12.f + f.time / 12), r = 76 + 3 * std::sin(2 * Pi * f.time + i),
                  w = 0.17f + 0.05f * std::sin(i * 2.6f);
            Path piece;
            // The outer edge is walked from -1 to 1 and the inner edge, next, from 1 back to -1.
            // That order closes the outline without crossing itself. The sines use the index, not
            // time, so a fragment keeps its broken shape while it moves.
            for (float t : {-1.f, -0.3f, 0.4f, 1.f})
                piece.push_back(heart + Polar(a + w * t, r + 11 + 2 * std::sin(i + t * 5)));
            for (float t : {1.f, 0.2f, -0.5f, -1.f})
                piece.push_back(heart + Polar(a + w * t, r - 9 + 2.5f * std::sin(i * 2 + t * 4)));
            if (nm) g.Glow(piece, red, 6, 0.7f);
            g.Part(piece, metal, [&] {
                g.Stroke(Line({heart + Polar(a - w, r + 5), heart + Polar(a, r + 6), heart + Polar(a + w, r + 5)}),
                         metal.ramp.light, 1.6f, 2.4f, 1.6f);
            });
        }
    }

    void Beads(Painter& g, const Frame&) const {
        Path beads = Line({{-11, -50}, {-9, -30}, {2, -22}, {11, -32}, {11, -50}});
        // Takes one point in four of the curve, so the number and spacing of the beads depend on
        // how finely Line samples it.
        for (size_t i = 0; i < beads.size(); i += 4)
            g.Part(Ellipse(beads[i], 3.4f, 3.4f), LookOf(Hex(0x8a5a3a), 2, 1.2f));
        // One long crack and two branches. The branches start at {-4, -34} and {-4, 12}, which are
        // also points of the long crack; move them together or the branches come loose.
        if (nm)
            for (const Path& p :
                 {Line({{-12, -48, C}, {-4, -34, C}, {-10, -22, C}, {2, -8, C}, {-4, 12, C}, {8, 34, C}, {0, 60, C}},
                       1),
                  Line({{-4, -34, C}, {10, -28, C}, {14, -12, C}}, 1),
                  Line({{-4, 12, C}, {-18, 26, C}, {-16, 48, C}}, 1)}) {
                // i + 1 < size() also holds for an empty path, where size() - 1 would wrap around
                // to a huge number.
                for (size_t i = 0; i + 1 < p.size(); i++) {
                    g.Glow(Tube({{p[i], 3}, {p[i + 1], 3}}, 2), red, 6, 0.7f);
                    g.Stroke({p[i], p[i + 1]}, red, 3.4f, 3.4f, 3.4f);
                    g.Stroke({p[i], p[i + 1]}, Hex(0xffd0c0), 1.2f, 1.2f, 1.2f);
                }
            }
    }

    void Hood(Painter& g, const Frame& f) const {
        if (!nm) {
            HeadStyle face{true, Hex(0xe4edf6), Hex(0x6a86ac), Hex(0x7ab8e8)};
            face.fringe = false;
            // Shout and Pain pass through; any other mood becomes Closed, so her eyes stay shut
            // while she is calm.
            PaintFace(g, face, f.mood == Mood::Shout ? Mood::Shout : f.mood == Mood::Pain ? Mood::Pain : Mood::Closed);
            for (V2 p : {V2{-12, 20}, V2{33, 20}})
                g.Part(Tube({{p, 2.4f}, {p + V2{0, 9}, 0.3f}}), frost);  // frozen tears
        }
        // The hood follows the face, so its edge lies over the forehead and cheeks.
        Look hood = LookOf(nm ? Hex(0xb4c0d4) : Hex(0xf4f9fd), 9, 1.8f, 0.3f);
        g.Part(Shape({{-26, -60, C},
                      {4, -62},
                      {34, -48},
                      {49, -20},
                      {47, 12, C},
                      {42, -12},
                      {28, -30},
                      {4, -35},
                      {-16, -26},
                      {-27, -2},
                      {-27, 40, C},
                      {-54, 56, C},
                      {-56, 10},
                      {-48, -32}}),
               hood, [&] {
                   // The trim repeats the points of the hood's opening, from {47, 12} round to
                   // {-27, 40}. Change the outline above and this line has to change with it.
                   g.Stroke(Line({{47, 12}, {42, -12}, {28, -30}, {4, -35}, {-16, -26}, {-27, -2}, {-27, 40}}), trim, 4,
                            4, 4);
                   for (float x : {-34.f, -42.f})
                       g.Stroke(Line({{-16, -58}, {x, -20}, {x, 44}}), hood.ramp.dark, 1, 5, 2);
               });
        if (nm) {  // the face is the mouth of a bell
            g.Part(Ellipse({8, 4}, 35, 41, -0.06f), metal, [&] {
                g.Stroke(Ellipse({8, 4}, 31, 37, -0.06f), metal.ramp.light, 2, 2, 2);
            });
            // The hollow is built from dark to glow to a dim red core, and the clapper comes last
            // so that it hangs in front of them.
            Path deep = Ellipse({9, 5}, 27, 33, -0.06f);
            g.Flat(deep, Hex(0x1a0a14));
            g.Glow(Ellipse({9, 8}, 20, 25), red, 12, 0.7f);
            g.Flat(Ellipse({9, 12}, 16, 20), Hex(0x5a1020), 0.8f);
            // The clapper's top stays at x 9 while its lower end and the ball share the same swing
            // of up to 7, which keeps them joined.
            float swing = 7 * std::sin(2 * Pi * f.time);
            g.Part(Tube({{{9, -26}, 2.4f}, {{9 + swing, 6}, 2.4f}}), metal);
            g.Part(Ellipse({9 + swing, 13}, 9, 10), metal);
        } else {
            for (int i = 0; i < 6; i++) {  // icicles on the hood
                // The absolute value bends the row along the hood's edge: y is -32.4 at i 2, near
                // the top, and -24.6 at i 5. Lengths stay between 3 and 13, so no icicle turns
                // upward.
                V2 p{-14.f + 11 * i, -33.f + 3 * std::fabs(i - 2.2f)};
                g.Part(Tube({{p, 2.6f}, {p + V2{0, 8 + 5 * std::sin(i * 2.f)}, 0}}), frost);
            }
        }
    }
    // For the bell, of ice.
    void Hammer(Painter& g, const Frame&) const {
        g.Glow(Ellipse({66, 0}, 26, 22), light, 14, 0.6f);
        g.Part(Tube({{{-20, 0}, 3}, {{56, 0}, 3.4f}}), LookOf(Hex(0x7a9ac0), 2, 1.5f));
        // The head spans x 40 to 84 and covers the end of the shaft at 56.
        g.Part({{46, -26}, {74, -28}, {84, -10}, {84, 12}, {73, 28}, {47, 26}, {40, 8}, {40, -10}}, frost, [&] {
            g.Flat({{46, -26}, {74, -28}, {68, -8}, {50, -6}}, White, 0.8f);
            g.Flat({{68, -8}, {84, -10}, {84, 12}, {73, 28}, {64, 10}}, frost.ramp.dark, 0.7f);
        });
        // Three splinters around {82, 0}. The base corners lie 6 out, nearly at right angles to
        // the direction a, and the point 24 out along it.
        for (float a : {-0.7f, 0.2f, 0.9f})
            g.Part({V2{82, 0} + Polar(a + 1.5f, 6), V2{82, 0} + Polar(a, 24), V2{82, 0} + Polar(a - 1.5f, 6)}, frost);
    }
    // Under the arm that never came down.
    void Icicles(Painter& g, const Frame& f) const {
        // The nm variant has no raised arm either: the bend hook in FrozenNun returns early for
        // it.
        if (nm) return;
        for (int i = 0; i < 5; i++) {
            // The icicles hang from the straight line between shoulder and hand, at 0.15 to 0.83
            // of the way, and ignore the elbow. They follow the arm wherever the pose puts it.
            V2 p = Mix(f.rig.nearArm.root, f.rig.nearArm.end, 0.15f + 0.17f * i) + V2{-3, 9};
            g.Part(Tube({{p, 3}, {p + V2{0, 13 + 9 * std::sin(i * 2.3f)}, 0.2f}}), frost);
        }
    }
};

}  // namespace

Outfit FrozenNun(bool nm) {
    const Rgb ice = Hex(0xc8efff), bronze = Hex(0xb89058), red = Hex(0xff3a4a);
    Outfit o{.name = "hanchungni",
             .coat = nm ? Hex(0xc4cede) : Hex(0xeaf3fb),
             .robe = Hex(0xb4d2ea),
             .trim = Hex(0x8ab4d8),
             .sash = Hex(0x6a8ab4),
             .light = nm ? red : Hex(0x9adcff),
             .gem = Hex(0x9ae8ff),
             .metal = bronze,
             .motif = Motif::None,
             .iris = Hex(0x7ab8e8),
             .gauze = 0.1f,
             .guise = Guise::Own,
             .sword = false};
    o.bend = [=](Pose& p) {  // her arm is still in the middle of the stroke
        if (nm || p.trail > 0.3f) return;
        // The frozen pose gives way as the body leans. Lean 0 holds the arm fully up, 0.25 leaves
        // raised at 0.6, and from 0.625 the clip's own pose is untouched. Blending this way avoids
        // a jump when she starts to move.
        float raised = 1 - std::min(1.f, std::fabs(p.lean) * 1.6f);
        p.nearHandX = Mix(p.nearHandX, -16, raised);
        p.nearHandY = Mix(p.nearHandY, -46, raised);
        p.blade = Mix(p.blade, -2.05f, raised);
    };
    const NunKit kit{nm, ice, bronze, red, o.light, o.trim};
    o.wear = [=](Painter& g, Spot spot, const Frame& f) {
        switch (spot) {
            case Spot::Behind:
                return kit.Halo(g, f);
            case Spot::Body:
                return kit.Beads(g, f);
            case Spot::Head:
                return kit.Hood(g, f);
            case Spot::Hand:
                return kit.Hammer(g, f);
            case Spot::Front:
                return kit.Icicles(g, f);
            default:
                return;
        }
    };
    return o;
}

namespace {

// The mirror as tall as its keeper; `at` is its centre.
void TallMirror(Painter& g, V2 at, float size, bool cracked, const std::function<void()>& inside) {
    // What follows, inside() included, uses the mirror's own units: glass to radius 78, ring to
    // 92, petals to 110. At size 0.92 the petals reach about 101.
    At here(g, Moved(at) * Scaled(size, size));
    Look gold = LookOf(cracked ? Hex(0xa8803a) : Hex(0xf0c860), 7, 2.2f, 0.2f);
    // The petals start at radius 84 and are painted before the ring of 92, which hides their
    // roots.
    for (int i = 0; i < 16; i++) {  // petals of the frame
        At petal(g, Turned(2 * Pi * i / 16));
        g.Part(Shape({{84, -14, C}, {98, -11}, {110, 0, C}, {98, 11}, {84, 14, C}}), gold, [&] {
            g.Flat(Ellipse({96, 0}, 4, 4), cracked ? Hex(0x8a1a2a) : Hex(0x7ac8f0));
        });
    }
    g.Part(Ellipse({0, 0}, 92, 92), gold, [&] { g.Stroke(Ellipse({0, 0}, 86, 86), gold.ramp.light, 3, 3, 3); });
    Path glass = Ellipse({0, 0}, 78, 78);
    g.Part(glass, LookOf(cracked ? Hex(0x3a1a2e) : Hex(0xb8dcf4), 22, 2), [&] {
        if (!cracked) {
            g.Soft(Ellipse({0, 30}, 70, 40), Hex(0xf4fbff), 18, 0.9f);
            g.Flat({{-90, 20}, {20, -90}, {44, -90}, {-90, 46}}, White, 0.4f);
            g.Flat({{-90, 60}, {64, -90}, {72, -90}, {-90, 70}}, White, 0.35f);
        }
        // Runs after the shine and before the cracks, so the cracks cross whatever is shown in the
        // glass. inside must hold a callable, since an empty std::function throws; a caller with
        // nothing to show passes an empty lambda.
        inside();
        if (cracked)
            for (int i = 0; i < 9; i++) {
                // Nine steps of 0.7 make 6.3, almost a full turn, so the cracks spread evenly.
                // Their centre is about 17 off the middle, and the length of 110 still carries
                // them past the rim of 78 on the far side.
                float a = i * 0.7f + 0.2f;
                V2 o{14, -10};
                g.Stroke(
                    Line({{o, C}, {o + Polar(a, 34), C}, {o + Polar(a + 0.2f, 64), C}, {o + Polar(a + 0.05f, 110), C}},
                         1),
                    Hex(0xffc0c8), 1.6f, 2.4f, 1);
            }
    });
    if (cracked) g.Glow(Ellipse({0, 0}, 70, 70), Hex(0xff3a5a), 30, 0.25f);
}

}  // namespace

Outfit MirrorLady(bool nm) {
    const Rgb gold = Hex(0xf0c860);
    Outfit lady{.name = "chapkinhnuong",
                .coat = Hex(0xfbf7ee),
                .robe = Hex(0xf4e2b4),
                .trim = gold,
                .sash = Hex(0xc89a4a),
                .light = Hex(0xffeeb0),
                .gem = Hex(0x8ad0ff),
                .metal = gold,
                .over = Over::Scarf,
                .hairdo = Hairdo::Loops,
                .crown = Crown::Phoenix,
                .hair = Hex(0xe8e0d8),
                .iris = Hex(0x7ab0d8),
                .gauze = 0.1f,
                .sword = false,
                .sweep = false};
    auto blades = [](Painter& g, const Frame& f, Rgb light) {  // nine blades of light
        for (int i = 0; i < 9; i++) {
            // Blade 4 points straight up and the others spread 0.38 apart, to 1.52 on either side,
            // which makes nearly a half circle. The same angle places a blade and turns it, so it
            // points away from the centre.
            float a = -Pi / 2 + (i - 4) * 0.38f + 0.03f * std::sin(2 * Pi * f.time + i);
            At here(g, Moved(V2{-12, -124} + Polar(a, 116 + 5 * std::sin(2 * Pi * (f.time + i / 9.f)))) * Turned(a));
            Path blade = Shape({{-30, -5, C}, {20, -5}, {40, 0, C}, {20, 5}, {-30, 5, C}}, 3);
            g.Glow(blade, light, 10, 0.6f);
            g.Part(blade, LookOf(Mix(light, White, 0.5f), 3, 1.5f), [&] {
                g.Stroke({{-30, 0}, {36, 0}}, White, 2, 3, 0.6f);
            });
            g.Part(Shape({{-34, -9, C}, {-27, -6}, {-27, 6}, {-34, 9, C}, {-31, 0}}), LookOf(Hex(0xe9bb52), 2, 1.4f));
        }
    };
    if (!nm) {
        lady.bend = [](Pose& p) {  // court manners: the sleeves stay together
            // Beyond these limits the clip keeps its own hands. Within them the hands are set
            // outright, 12 apart, rather than blended.
            if (p.trail > 0.3f || std::fabs(p.lean) > 0.2f) return;
            p.nearHandX = 16;
            p.nearHandY = 26;
            p.farHandX = 4;
            p.farHandY = 24;
        };
        lady.wear = [=](Painter& g, Spot spot, const Frame& f) {
            if (spot == Spot::Behind) {
                // The blades come before the mirror, whose frame hides their inner ends: those
                // start 77 to 87 from the centre, while the petals reach about 101.
                blades(g, f, Hex(0xffe9a0));
                TallMirror(g, {-12, -122 + 2 * std::sin(2 * Pi * f.time)}, 0.92f, false, [] {});
            }
            if (spot == Spot::Head)
                for (float s : {-1.f, 1.f})  // golden pendants beside the face
                    for (int i = 0; i < 4; i++)
                        g.Part(Ellipse({5 + 40 * s, -10.f + 9 * i + std::sin(2 * Pi * f.time + i)}, 2.8f, 3.4f),
                               LookOf(i == 3 ? Hex(0x8ad0ff) : gold, 2, 1.2f));
        };
        return lady;
    }
    // In the nightmare she stands inside the mirror; outside stands your own face.
    Outfit twin{.name = "chapkinhnuong_nm",
                .coat = Hex(0x2a1620),
                .robe = Hex(0x7a1828),
                .trim = Hex(0xc8384a),
                .sash = Hex(0x1a0e18),
                .light = Hex(0xff4a5a),
                .gem = Hex(0xff5a5a),
                .metal = Hex(0x9a8a94),
                .motif = Motif::Flame,
                .hairdo = Hairdo::Knot,
                .crown = Crown::Pin,
                .hair = Hex(0x1c1424),
                .iris = Hex(0xff2a3a)};
    twin.wear = [=](Painter& g, Spot spot, const Frame& f) {
        if (spot != Spot::Behind) return;
        {
            // The shift of 38 brings the centre of the fan from x -12 to 26, the centre of the
            // mirror painted next.
            At aside(g, Moved({38, 0}));
            blades(g, f, Hex(0xff6a6a));
        }
        TallMirror(g, {26, -122}, 0.95f, true, [&] {
            // The figure's origin lies at y 92, below the glass edge at 78, so it is the upper
            // body that appears in the mirror.
            At inside(g, Moved({36, 92}) * Scaled(0.8f, 0.8f));
            Outfit wet = lady;
            wet.coat = Hex(0x5a2030);
            wet.robe = Hex(0x2a1420);
            wet.trim = Hex(0xa8404a);
            wet.hair = Hex(0xb8a8b0);
            wet.over = Over::None;
            // Without hooks the figure in the glass brings no mirror or blades of its own, so
            // painting a figure from inside this hook ends after one level.
            wet.wear = nullptr;
            wet.bend = nullptr;
            // Animated once, on the first call, and kept for later ones. wet must be complete
            // before this line, and later changes to it would not reach the stored frames. f is
            // not used, so the reflection stands still while she moves.
            static const std::vector<Frame> still = Animate(ClipOf(true, "portrait"), wet, true);
            Frame pose = still[0];
            pose.armed = false;
            PaintFigure(g, wet, true, pose);
        });
    };
    return twin;
}

}  // namespace Veltrane::Figures
