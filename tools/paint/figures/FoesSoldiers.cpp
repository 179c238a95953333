/*
 * Builds the costumes of five foes. Each factory fills an Outfit with colours and choices, then
 * sets its wear hook, which receives a painter, a spot and a frame. The hook draws only for the
 * spots it knows and leaves the others untouched, so a body, head, hand or front piece can be
 * layered at its own moment. Hooks keep no state between calls: what moves is worked out from the
 * frame. Colours and helpers a hook needs are captured by value, because it outlives the factory
 * call that made it.
 */
#include "Bits.h"
#include "Foes.h"

namespace Veltrane::Figures {

namespace {

const Rgb Dark = Hex(0x1b1222), White = Hex(0xffffff);

// Layers one eye from back to front: dark socket, glow, coloured disc, white highlight. The
// highlight is shifted by (0.8, -0.6), which is right and up, since y points down.
void LampEye(Painter& g, V2 at, float w, float h, Rgb light, Mood mood) {
    // Shutting only flattens the eye. A height of 6 becomes 1.8, while the socket's fixed margin
    // of 2.4 still gives it a half-height of 4.2, so a thick dark rim stays around the slit.
    if (mood == Mood::Closed || mood == Mood::Pain) h *= 0.3f;
    g.Flat(Ellipse(at, w + 2.4f, h + 2.4f), Dark);
    g.Glow(Ellipse(at, w, h), light, 6, 0.9f);
    g.Flat(Ellipse(at, w, h), light);
    g.Flat(Ellipse(at + V2{0.8f, -0.6f}, w * 0.5f, h * 0.5f), White);
}

}  // namespace

// A wooden body that the sword moves.
Outfit SwordPuppet() {
    // Designated initialisers must follow the order in which Outfit declares its fields, and a
    // field left out here keeps its default.
    Outfit o{.name = "kiemkhoi",
             .coat = Hex(0x6a7a8a),
             .robe = Hex(0xb8b09a),
             .trim = Hex(0x8a8068),
             .sash = Hex(0x4a3f3a),
             .light = Hex(0x7affb0),
             .gem = Hex(0x7affb0),
             .metal = Hex(0x9a8a6a),
             .motif = Motif::None,
             .iris = Hex(0x7affb0),
             .guise = Guise::Own};
    o.wear = [](Painter& g, Spot spot, const Frame& f) {
        if (spot == Spot::Body) {  // patches on a dead man's robe
            g.Flat({{-12, -30}, {-3, -32}, {-2, -22}, {-11, -20}}, Hex(0x8a6a5a));
            for (int i = 0; i < 3; i++) g.Stroke({{-13.f + 4 * i, -33}, {-12.f + 4 * i, -28}}, Dark, 0.8f, 1, 0.8f);
        }
        if (spot != Spot::Head) return;
        Look wood = LookOf(Hex(0xd0a070), 9, 1.7f), straw = LookOf(Hex(0xd8c08a), 5, 1.5f, 0.3f);
        g.Part(Shape({{-3, -46},
                      {26, -40},
                      {41, -18},
                      {43, 10},
                      {34, 32},
                      {18, 44},
                      {0, 42},
                      {-20, 28},
                      {-31, 4},
                      {-26, -34}}),
               wood, [&] {
                   for (float y : {-22.f, 4.f, 26.f})
                       g.Stroke(Line({{-34, y}, {-18, y + 5}, {-8, y + 2}}), wood.ramp.deep, 0.5f, 2, 0.3f);
                   // These cuts at x = 3 and x = 29 run down to y = 50, past the chin at 44, so no
                   // uncut wood is left below them.
                   for (float x : {3.f, 29.f})
                       g.Stroke(Line({{x, 20}, {x + 0.5f, 34}, {x - 1, 50}}), wood.ramp.ink, 1.2f, 1.6f,
                                1.2f);  // the jaw is a separate board
                   // The mouth spans the same x = 3 to 29 as the two cuts, so the three strokes
                   // together frame the jaw. Move one and the others must follow.
                   g.Stroke(Line({{3, 30}, {16, 31}, {29, 29}}), wood.ramp.ink, 1.2f, 2, 1.2f);
               });
        // Both eyes get the same mood and so shut together. The one at x = 30 is smaller, 5 by 5.4
        // against 7 by 6, which makes the head look turned towards positive x.
        LampEye(g, {-2, 6}, 7, 6, Hex(0x7affb0), f.mood);
        LampEye(g, {30, 6}, 5, 5.4f, Hex(0x7affb0), f.mood);
        // The hat comes after the head because its brim has to cover the top of the skull, which
        // reaches up to y = -46.
        g.Part(
            Shape({{-40, -10},
                   {-14, -40},
                   {4, -62, C},
                   {26, -42},
                   {50, -14},
                   {56, -4, C},
                   {24, -16},
                   {2, -18},
                   {-22, -12},
                   {-50, 6, C}}),
            straw, [&] {  // a torn straw hat
                // Ten straws fan out from one point at (4, -60). Their lower ends lie at x = 4 +
                // 11i, from -40 for i = -4 to 59 for i = 5.
                for (int i = -4; i <= 5; i++)
                    g.Stroke(Line({{4, -60}, {4 + i * 6.f, -36}, {4 + i * 11.f, -6}}), straw.ramp.deep, 0.5f, 1.6f, 1);
            });
        g.Stroke(Line({{-24, 2}, {-20, 24}, {4, 44}}), Hex(0xb0483a), 1.6f, 2, 1.6f);
    };
    return o;
}

// Draws a tall shield in the Front spot and nothing elsewhere. The shield is placed from the arms
// and leans with the spine, so it follows the pose without storing one.
Outfit ShieldGuard() {
    const Rgb rust = Hex(0xa8684a), iron = Hex(0x7f8694);
    Outfit o{.name = "thietthuanve",
             .coat = Hex(0x5f6674),
             .robe = Hex(0x6a4a42),
             .trim = Hex(0x9a7a5a),
             .sash = Hex(0x3f3a42),
             .light = Hex(0xffb070),
             .gem = Hex(0xd07a4a),
             .metal = iron,
             .sleeve = Sleeve::Bound,
             .over = Over::Pauldron,
             .motif = Motif::None,
             .iris = Hex(0xffb070),
             .guise = Guise::Puppet,
             .sword = false,
             .sweep = false};
    o.wear = [=](Painter& g, Spot spot, const Frame& f) {
        if (spot != Spot::Front) return;
        // The midpoint of both hands, so moving either hand shifts the shield by half as much.
        V2 hand = Mix(f.rig.farArm.end, f.rig.nearArm.end, 0.5f);
        // The rightmost transform acts first: scale, then tilt, then move. As y points down, min
        // keeps the centre at -60 or higher: a hand at -50 gives -44, which becomes -60, while a
        // hand at -80 gives -74. At -60 the untilted lower tip lies at 64 * 0.92 - 60, about -1.1,
        // so a low hand does not push the shield below 0.
        At here(g, Moved({hand.x + 30, std::min(-60.f, hand.y + 6)}) * Turned(0.04f + 0.3f * f.rig.spine) *
                       Scaled(0.82f, 0.92f));
        Look k = LookOf(iron, 14, 2, 0.35f);
        g.Part(Shape({{-30, -62, C}, {0, -72}, {30, -62, C}, {34, 0}, {28, 54, C}, {0, 64}, {-28, 54, C}, {-34, 0}}), k,
               [&] {
                   for (V2 p : {V2{-26, 44}, V2{22, 50}, V2{-22, -50}, V2{28, -10}})
                       g.Soft(Ellipse(p, 17, 15), rust, 6, 0.8f);
                   // Seven groups have four uprights and a slash; the last, at row 3 and i = 1,
                   // has two uprights and no slash. That makes 7 * 5 + 2 = 37 marks.
                   for (int row = 0; row < 4; row++)  // tally marks, five by five
                       for (int i = 0; i < 2; i++) {
                           // Groups start at x = -21 and 3, and rows at y = -34, -15, 4 and 23.
                           // Uprights are 11 tall, so a row step of 19 leaves a gap of 8.
                           V2 p{-21.f + 24 * i, -34.f + 19 * row};
                           for (int j = 0; j < (row == 3 && i ? 2 : 4); j++)
                               g.Stroke({p + V2{4.f * j, 0}, p + V2{4.f * j + 0.8f, 11}}, Hex(0xe8ecf2), 1, 1.6f, 0.8f);
                           if (!(row == 3 && i)) g.Stroke({p + V2{-3, 9}, p + V2{16, 2}}, Hex(0xe8ecf2), 1, 1.6f, 0.8f);
                       }
               });
        // The same knots as the shield face above. Both lists have to change together, or the rim
        // no longer follows the edge.
        Path rim =
            Shape({{-30, -62, C}, {0, -72}, {30, -62, C}, {34, 0}, {28, 54, C}, {0, 64}, {-28, 54, C}, {-34, 0}});
        // The wider ink stroke goes down first, so a dark edge shows on both sides of the narrower
        // rust band.
        g.Stroke(rim, k.ramp.ink, 6, 6, 6);
        g.Stroke(rim, rust, 4, 4, 4);
        for (V2 p : {V2{-29, -58}, V2{29, -58}, V2{-27, 50}, V2{27, 50}, V2{33, 0}, V2{-33, 0}})
            g.Part(Ellipse(p, 3.4f, 3.4f), LookOf(Hex(0xc8b090), 2, 1.2f));
    };
    return o;
}

// Puts a hooked blade in each hand. The frame is ignored, so the blades have no motion of their
// own beyond what the caller's transform gives them.
Outfit BloodAcolyte() {
    Outfit o{.name = "huyetdo",
             .coat = Hex(0x74305e),
             .robe = Hex(0xb83248),
             .trim = Hex(0xe0a04a),
             .sash = Hex(0x2a1628),
             .light = Hex(0xff5a7a),
             .gem = Hex(0xe03a5a),
             .metal = Hex(0xe0a04a),
             .motif = Motif::Flame,
             .iris = Hex(0xffd04a),
             .guise = Guise::Demon,
             .sword = false};
    o.wear = [](Painter& g, Spot spot, const Frame&) {
        if (spot != Spot::Hand && spot != Spot::FarHand) return;
        // The far blade is turned by 0.5 radians, about 29 degrees, so the pair does not sit at
        // one angle to the hands.
        At here(g, Turned(spot == Spot::FarHand ? 0.5f : 0));
        Look steel = LookOf(Hex(0xe8dce4), 3, 1.5f);
        // The knots go out along the back of the blade to the point at (54, 30) and return along
        // the inner edge. Corners mark the point and the two ends at the handle; the rest is
        // smoothed.
        Path hook = Shape(
            {{8, -4, C}, {44, -6}, {66, -2}, {76, 12}, {70, 28}, {54, 30, C}, {62, 20}, {60, 8}, {44, 4}, {8, 4, C}});
        g.Glow(hook, Hex(0xff5a7a), 6, 0.6f);
        g.Part(Tube({{{-14, 0}, 2.8f}, {{8, 0}, 2.8f}}), LookOf(Hex(0x3a1a2a), 2, 1.2f));
        // The red line passes through (60, 8), (62, 20) and (54, 30), knots of the inner edge, so
        // reshaping the blade means moving this line too.
        g.Part(hook, steel, [&] {
            g.Stroke(Line({{10, 3}, {44, 3}, {60, 8}, {62, 20}, {54, 30}}), Hex(0xd83a58), 2, 4, 2);
        });
        // The guard is drawn last to hide the seam at x = 8, where handle and blade meet.
        g.Part(Shape({{4, -10, C}, {12, -7}, {12, 7}, {4, 10, C}, {7, 0}}), LookOf(Hex(0xe0a04a), 2, 1.3f));
    };
    return o;
}

Outfit TalismanScribe() {
    const Rgb paper = Hex(0xf4d870), blood = Hex(0xd02a3e);
    // Paints one paper strip. Its top edge lies at about y = -1 and its foot at 25, so turning
    // about the origin swings it like something pinned at the top.
    auto talisman = [=](Painter& g, V2 at, float angle, float size) {
        At here(g, Moved(at) * Turned(angle) * Scaled(size, size));
        g.Part({{-6, -1}, {6, -1}, {7, 24}, {-5, 25}}, LookOf(paper, 5, 1.4f), [&] {
            g.Stroke(Line({{0, 3}, {3, 8}, {-3, 12}, {2, 17}, {0, 22}}), blood, 1.4f, 2, 1);
            g.Stroke({{-4, 5}, {4, 5}}, blood, 1, 1.4f, 1);
        });
    };
    Outfit o{.name = "huyetphusu",
             .coat = Hex(0x7a2038),
             .robe = Hex(0x3a1e34),
             .trim = Hex(0xd8b060),
             .sash = Hex(0x261424),
             .light = Hex(0xff4a5a),
             .gem = Hex(0xff7a5a),
             .metal = Hex(0xd8b060),
             .over = Over::Cape,
             .motif = Motif::None,
             .iris = Hex(0xff8a5a),
             .guise = Guise::Demon,
             .sword = false};
    o.wear = [=](Painter& g, Spot spot, const Frame& f) {
        // Strips hang at (-24, -30), (-19, -10) and (-14, 10). Each swings 0.08 radians either way
        // around 0.25, once per unit of time, and 0.3 of a cycle ahead of the strip before it, so
        // they never sway in step.
        if (spot == Spot::Body)
            for (int i = 0; i < 3; i++)
                talisman(g, {-24.f + 5 * i, -30.f + 20 * i}, 0.25f + 0.08f * std::sin(2 * Pi * (f.time + 0.3f * i)), 1);
        if (spot == Spot::Head) talisman(g, {16, -34}, 0.05f, 1.1f);
        if (spot != Spot::Hand) return;
        // Enlarges the whole brush, more across than along: the shaft from -44 to 40 becomes -57.2
        // to 52.
        At big(g, Scaled(1.3f, 1.45f));
        Look wood = LookOf(Hex(0x9a4a3a), 3, 1.5f), hair = LookOf(Hex(0x3a2834), 5, 1.6f);  // a brush as long as an arm
        g.Part(Tube({{{-44, 0}, 3}, {{40, 0}, 3.6f}}), wood, [&] {
            for (float x : {-30.f, 20.f}) g.Stroke({{x, -6}, {x, 6}}, Hex(0xe0a04a), 3, 3, 3);
        });
        Path tip = Shape({{40, -7, C}, {54, -11}, {68, -7}, {86, 2, C}, {66, 8}, {52, 10}, {40, 7, C}});
        g.Glow(tip, Hex(0xff4a5a), 7, 0.7f);
        g.Part(tip, hair, [&] { g.Wash({58, 0}, {72, 0}, blood, 1); });
    };
    return o;
}

// Dresses three spots: a faceless head with helmet and crest, a spear in the hand, and a round
// mirror in front on the far arm.
Outfit MirrorSoldier() {
    const Rgb gold = Hex(0xf0c860), white = Hex(0xfaf6ee);
    Outfit o{.name = "kinhbinh",
             .coat = Hex(0xf2eee4),
             .robe = Hex(0xd8dceC),
             .trim = gold,
             .sash = Hex(0xb08a4a),
             .light = Hex(0xfff0b0),
             .gem = Hex(0x9ad0ff),
             .metal = gold,
             .sleeve = Sleeve::Bound,
             .over = Over::Pauldron,
             .guise = Guise::Own,
             .sword = false};
    o.wear = [=](Painter& g, Spot spot, const Frame& f) {
        if (spot == Spot::Head) {  // porcelain without a face, mended with gold
            Look glaze = LookOf(white, 10, 1.7f), metal = LookOf(gold, 3, 1.5f, 0.3f);
            g.Part(Shape({{-3, -46},
                          {26, -40},
                          {41, -18},
                          {43, 10},
                          {34, 32},
                          {18, 45},
                          {0, 42},
                          {-20, 28},
                          {-31, 4},
                          {-26, -34}}),
                   glaze, [&] {
                       // With a step count of 1, Curve returns just the knots, so the seams are
                       // jagged straight lines. Both branches start on knots of the main crack,
                       // (28, 2) and (20, -14), and must stay there to look joined.
                       for (const Path& p :
                            {Line({{30, -40, C}, {20, -14, C}, {28, 2, C}, {12, 20, C}, {18, 46, C}}, 1),
                             Line({{28, 2, C}, {46, 10, C}}, 1), Line({{20, -14, C}, {0, -8, C}, {-10, -20, C}}, 1)})
                           g.Stroke(p, gold, 1.4f, 2.8f, 1);
                       g.Soft(Ellipse({30, -12}, 5, 8), White, 3, 0.9f);
                   });
            g.Part(Shape({{-36, 10, C},
                          {-42, -22},
                          {-26, -50},
                          {2, -60},
                          {30, -52},
                          {47, -26},
                          {46, -14, C},
                          {26, -24},
                          {6, -26},
                          {-18, -16},
                          {-24, 14, C}}),
                   metal);
            // Three crest spikes spread from (4, -54). Negative angles point up, so a = -1.57 puts
            // its tip near (4, -88), at radius 34.
            for (float a : {-2.1f, -1.57f, -1.0f})
                g.Part(Shape({{V2{4, -54} + Polar(a - 0.3f, 6), C},
                              V2{4, -54} + Polar(a - 0.12f, 20),
                              {V2{4, -54} + Polar(a, 34), C},
                              V2{4, -54} + Polar(a + 0.12f, 20),
                              {V2{4, -54} + Polar(a + 0.3f, 6), C}}),
                       LookOf(Hex(0xd8ecff), 4, 1.4f));
        }
        if (spot == Spot::Hand) {  // the spear
            Look steel = LookOf(gold, 3, 1.5f);
            g.Part(Tube({{{-70, 0}, 2.6f}, {{78, 0}, 2.6f}}), LookOf(white, 2, 1.4f));
            g.Glow(Shape({{78, -7}, {112, 0}, {78, 7}}), Hex(0xfff0b0), 6, 0.7f);
            g.Part(Shape({{74, -5, C}, {84, -8}, {114, 0, C}, {84, 8}, {74, 5, C}}), steel, [&] {
                g.Stroke({{78, 0}, {110, 0}}, White, 1.6f, 1.8f, 0.4f);
            });
            // The half-width falls to 0 at the last dot, so Ribbon leaves out the round cap and
            // the tassel ends in a point.
            g.Part(Tube({{{72, 0}, 5}, {{66, 10}, 3.5f}, {{62, 20}, 0}}), LookOf(Hex(0xd0483a), 3, 1.3f));
        }
        if (spot != Spot::Front) return;
        V2 hand = f.rig.farArm.end;  // the mirror shows your own face
        // Squeezing only x turns the round mirror into an oval, 29.2 by 34, as if it were seen
        // slightly from the side.
        At here(g, Moved(hand + V2{13, 2}) * Scaled(0.86f, 1));
        g.Part(Ellipse({0, 0}, 34, 34), LookOf(gold, 5, 2, 0.35f), [&] {
            // Studs sit every 30 degrees at radius 30 and cover 28 to 32, which fits between the
            // glass at 26 and the outer edge at 34.
            for (int i = 0; i < 12; i++) g.Flat(Ellipse(Polar(i * Pi / 6, 30), 2, 2), Hex(0xfff4d0));
        });
        Path glass = Ellipse({0, 0}, 26, 26);
        g.Glow(glass, Hex(0xd8f0ff), 8, 0.35f);
        // The reflection is a fixed picture that reads nothing from the frame. It is built from
        // back to front: shoulders, face, hair, topknot, eyes, and last the pale streak of shine
        // over them all.
        g.Part(glass, LookOf(Hex(0xbfdcf0), 9, 1.5f), [&] {
            g.Flat(Shape({{-20, 30}, {-14, 12}, {0, 7}, {14, 12}, {20, 30}}), Hex(0x4a78a8), 0.75f);
            g.Flat(Ellipse({0, -3}, 11, 12), Hex(0xf8e0d4), 0.85f);
            g.Flat(Shape({{-13, 4}, {-13, -10}, {0, -18}, {13, -10}, {13, 4}, {8, -7}, {-4, -8}}), Hex(0x3a3654), 0.9f);
            g.Flat(Ellipse({0, -19}, 4, 3.4f), Hex(0x3a3654), 0.9f);
            for (float x : {-4.f, 5.f}) g.Flat(Ellipse({x, -2}, 1.7f, 2.4f), Hex(0x2a3a60));
            g.Flat({{-30, 4}, {6, -32}, {14, -32}, {-30, 13}}, White, 0.4f);
        });
    };
    return o;
}

}  // namespace Veltrane::Figures
