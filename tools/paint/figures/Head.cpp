/*
 * Paints a head from a HeadStyle and a Mood, in layers from back to front. PaintHead hands demons
 * and puppets to their own painters; for the others it lays down face, hairdo, fringe and
 * ornament, so that later layers hide the roots and edges of earlier ones. The face is built the
 * same way, with skin and shadows first, then eyes, brows, mouth and beard. The painters share no
 * changing state; what ties them together is fixed coordinates in one head frame, so a moved
 * hairline also means moving locks, crowns and shadows. The view from behind reuses the hairdo and
 * ornament painters over a plain back of hair.
 */
#include "Head.h"

namespace Veltrane::Figures {

namespace {

const Rgb Lash = Hex(0x1b1222), Mouth = Hex(0x7c2c38), Blush = Hex(0xff8d84), White = Hex(0xffffff);

// ---- eyes: each in its own square, x and y from -1 to 1, outer corner at x = -1 ----

void PaintIris(Painter& g, Rgb colour, float shift, float light) {
    // Sizes here are fractions of the eye, since the caller has scaled the unit square. For a male
    // near eye, 10.07 by 8.8, an iris of 0.64 by 1.0 becomes about 6.4 by 8.8, as tall as the open
    // eye.
    Ramp r = RampOf(colour);
    V2 o{shift, 0.04};
    g.Flat(Ellipse(o, 0.64, 1.0), r.ink);
    g.Flat(Ellipse(o, 0.57, 0.92), r.dark);
    g.Soft(Ellipse(o + V2{0, 0.5}, 0.5, 0.55), Mix(r.light, White, 0.3), 1.4, 1);
    g.Flat(Ellipse(o + V2{0, -0.05}, 0.25, 0.42), r.ink);
    // The shadow of the upper lid goes over the iris but under the two highlights, which would be
    // dulled if they came first.
    g.Soft(Shape({{-1.3, -1.4}, {1.3, -1.4}, {1.2, -0.5}, {0, -0.68}, {-1.2, -0.3}}), Lash, 1.6, 0.75);
    // `light` is 1 or -1 and undoes the mirroring of the far eye: 0.24 * -1 under a negative x
    // scale lands to the right again, so both eyes are lit from the same side.
    g.Flat(Ellipse(o + V2{0.24f * light, -0.42}, 0.22, 0.27), White);
    g.Flat(Ellipse(o + V2{-0.26f * light, 0.48}, 0.11, 0.14), White, 0.9);
}

// `open` is the height of the upper lid, from 0 to 1. Below 0.2 a single curved line stands for
// the shut eye. The smallest value PaintFace passes for a mood other than Closed is 0.45 * 0.7 =
// 0.315, for pain above a long beard, so that eye still has an iris.
void PaintEye(Painter& g, const Xf& at, const HeadStyle& s, float open, float light, float shift) {
    At here(g, at);
    if (open < 0.2f) {
        g.Stroke(Line({{-1.2, 0.1}, {-0.5, 0.55}, {0.3, 0.6}, {1.0, 0.2}}), Lash, 0.9, 2.0, 0.6);
        return;
    }
    // y grows downwards, so the lid's top is negative. The points of the upper edge are multiples
    // of it while the lower edge stays fixed, and so the eye closes from above.
    float top = -open, lid = s.female ? 0.3f : 0.24f, wing = s.female ? -1.5f : -1.3f;
    Path white = Shape({{-0.98, -0.2, C},
                        {-0.55, top * 0.84f},
                        {0.1, top},
                        {0.78, top * 0.72f},
                        {1.0, 0.08, C},
                        {0.7, 0.74},
                        {0.05, 1.0},
                        {-0.62, 0.72}});
    Mask m = g.Fill(white);
    g.c.Flat(m, Hex(0xfdf9f6));
    {
        // The block ends the clipping to the eye white before the lashes are drawn; they reach out
        // to x -1.5, well past the white's corner at -0.98.
        Inside only(g.c, m);
        PaintIris(g, s.iris, shift, light);
    }
    // The outline runs along the outer edge of the lashes and back along the inner one. At open 1
    // the inner edge peaks at -0.93 and the white at -1, so they overlap and no skin shows between
    // them.
    g.Flat(Shape({{wing, top * 0.5f - 0.08f, C},
                  {-0.62, top - lid * 0.4f},
                  {0.12, top - lid},
                  {0.88, top * 0.8f - lid * 0.5f},
                  {1.1, -0.02, C},
                  {0.76, top * 0.66f},
                  {0.1, top * 0.93f},
                  {-0.55, top * 0.75f},
                  {-0.95, -0.12, C}}),
           Lash);
    if (s.female) g.Stroke(Line({{-1.0, top * 0.55f}, {-1.35, top * 0.75f}, {-1.6, top * 0.95f}}), Lash, 0.9, 0.7, 0.1);
    g.Stroke(Line({{-0.7, 0.74}, {0.0, 1.04}, {0.6, 0.86}}), Lash, 0.2, 0.8, 0.2, 0.75);
    // The crease hangs on both `top` and `lid`, which keeps it clear of the lashes as the eye
    // closes: for her, -1.66 against -1.3 when fully open, and about -0.95 against -0.75 at 0.45.
    g.Stroke(Line({{-0.8, top * 1.25f - lid}, {0.1, top * 1.3f - lid * 1.2f}, {0.85, top * 1.1f - lid}}), Hex(0xb06a66),
             0.1, 0.6, 0.1, 0.7);
}

// ---- face ----

void PaintBrows(Painter& g, const HeadStyle& s, Mood mood) {
    // `in` pushes the inner ends of the brows down and the outer ends up by half as much. Fierce,
    // at 4.5, puts the near brow's inner end at -3.5 and its outer end at -10.25; a negative value
    // for pain tilts them the other way.
    float in = mood == Mood::Fierce || mood == Mood::Shout ? 4.5f : mood == Mood::Pain ? -3.5f : 0.5f;
    float w = s.female ? 1.5f : s.beard == Beard::Long ? 3.4f : 2.9f;
    Rgb c = s.beard == Beard::Long ? RampOf(s.hair).light : Mix(RampOf(s.hair).ink, s.hair, 0.3);
    g.Stroke(Line({{-17, -8 - in * 0.5f}, {-5, -12.5f - in * 0.2f}, {9, -8 + in}}), c, w * 0.35f, w, w * 0.5f);
    // This brow runs from the nose outwards while the near one runs towards the nose, so the
    // thicker end is listed first here and last there.
    g.Stroke(Line({{25, -8 + in}, {32, -12 - in * 0.1f}, {39.5, -9 - in * 0.5f}}), c, w * 0.5f, w, w * 0.3f);
}

// `h` stretches the lower edge alone. The upper lip stays at 30 to 31, and the lowest point goes
// to 41 for a shout at 1 and to 37.4 for pain at 0.6.
void PaintOpenMouth(Painter& g, float h) {
    Path open = Shape({{11, 31, C}, {18, 30}, {25, 30.5, C}, {23, 31 + 7 * h}, {17, 32 + 9 * h}, {12, 31 + 6 * h}});
    g.Outline(open, 0.7, Mouth);
    Mask m = g.Fill(open);
    g.c.Flat(m, Hex(0x8c2f3c));
    // Tongue and teeth are drawn larger than the mouth and cut to it. The tongue's top is at y 37,
    // so a shout shows a good part of it and pain barely a sliver. The clipping lasts until the
    // function returns.
    Inside only(g.c, m);
    g.Flat(Ellipse({17, 42}, 6, 5), Hex(0xf08a86));
    g.Flat(Shape({{8, 28}, {28, 28}, {26, 32.5}, {10, 33}}), White);
}

void PaintMouth(Painter& g, Mood mood) {
    if (mood == Mood::Shout || mood == Mood::Pain) return PaintOpenMouth(g, mood == Mood::Shout ? 1 : 0.6f);
    // The middle of the line moves down by `up` and the corners move up by less, since y grows
    // downwards. A smile of 2.6 has its middle at 37.6 and its corners near 33; a negative value
    // turns the curve over.
    float up = mood == Mood::Smile ? 2.6f : mood == Mood::Fierce ? -1.2f : 1.0f;
    g.Stroke(Line({{11.5, 34.5f - up * 0.5f}, {17, 35 + up}, {23.5, 33.5f - up * 0.4f}}), Mouth, 0.4, 1.3, 0.4);
    g.Stroke(Line({{15.5, 39}, {17.5, 39.6}, {19.5, 39}}), Hex(0xd08a80), 0.1, 0.7, 0.1, 0.8);
}

// The shaded tones of the ramp are replaced with redder ones, so that shadows on the face look
// warm; the ink is one fixed colour for every skin. DressOf in Hero.cpp repeats the `dark` formula
// for neck and hands, so the two must be changed together.
Look SkinLook(Rgb skin) {
    Look k = LookOf(skin, 6.5, 1.3);
    k.ramp.dark = Graded(skin, -0.11, Hex(0xe08a80), 0.45);
    k.ramp.deep = Graded(skin, -0.2, Hex(0xc86a70), 0.5);
    k.ramp.ink = Hex(0x5c2632);
    return k;
}

void PaintBeard(Painter& g, const HeadStyle& s) {
    if (s.beard == Beard::None) return;
    Look hair = LookOf(Mix(s.hair, Hex(0xffffff), 0.1), 5, 1.3, 0.3);
    // A chin beard is finished here. What follows belongs to the long beard: two halves of a
    // moustache, the beard itself and the lines beside the eye.
    if (s.beard == Beard::Chin)
        return g.Part(Shape({{9, 42}, {18, 45}, {28, 41}, {24, 52}, {18, 60, C}, {12, 52}}), hair);
    for (float side : {1.f, -1.f})
        g.Part(Tube({{{17 + 2 * side, 29}, 2.4f}, {{17 + 11 * side, 32}, 2.6f}, {{17 + 14 * side, 48}, 0}}), hair);
    g.Part(
        Shape({{-3, 39}, {8, 41}, {18, 42}, {28, 40}, {38, 32}, {37, 56}, {28, 82}, {20, 104, C}, {12, 84}, {0, 62}}),
        hair, [&] {
            for (float x : {8.f, 16.f, 25.f})
                g.Stroke(Line({{x, 44}, {x + 1, 66}, {18, 92}}), hair.ramp.dark, 0.4f, 1.8f, 0.3f);
        });
    // The lines of age start at x -14, just beyond the near eye's outer corner, which is at about
    // -12.9 on a male head.
    for (float y : {17.f, 21.f})
        g.Stroke(Line({{-14, y}, {-19, y + 2}, {-22, y + 6}}), Hex(0xb06a5a), 0.3f, 0.9f, 0.3f, 0.8f);
}

}  // namespace

void PaintFace(Painter& g, const HeadStyle& s, Mood mood) {
    Look skin = SkinLook(s.skin);
    float blush = s.female ? 0.55f : 0.3f;
    // The ear comes before the face, so the cheek covers its inner edge.
    g.Part(Shape({{-31, 0}, {-25, -5}, {-19, 4}, {-21, 18}, {-28, 17}}), skin);
    Path face = s.female ? Shape({{-2, -46},
                                  {28, -38},
                                  {42.5, -16},
                                  {43.5, 0},
                                  {43, 15},
                                  {35, 30},
                                  {21.5, 43},
                                  {16, 45},
                                  {8, 43},
                                  {-8, 36},
                                  {-21, 25},
                                  {-30, 10},
                                  {-36, -10},
                                  {-28, -36}})
                         : Shape({{-2, -46},
                                  {28, -38},
                                  {42, -16},
                                  {42.5, 0},
                                  {43.5, 16},
                                  {39, 32},
                                  {27, 46.5},
                                  {18, 49},
                                  {8, 47.5},
                                  {-8, 41},
                                  {-20, 30},
                                  {-29, 10},
                                  {-36, -10},
                                  {-28, -36}});
    g.Part(face, skin, [&] {
        g.Soft(Ellipse({-13, 26}, 8, 4), Blush, 4, blush);
        g.Soft(Ellipse({38, 25}, 4, 4), Blush, 3, blush);
        // `fringe` switches the shadow, not the hair; PaintFringe draws the locks regardless. The
        // shadow belongs to the skin and is painted before the eyes, so it does not darken them.
        if (s.fringe)
            g.Flat(Shape({{-40, -50},
                          {50, -50},
                          {48, -12},
                          {38, -7},
                          {30, -12},
                          {20, -4},
                          {10, -11},
                          {-4, -3},
                          {-14, -10},
                          {-24, 14},
                          {-40, 16}}),
                   skin.ramp.dark, 0.85);
    });
    float open = mood == Mood::Closed   ? 0
                 : mood == Mood::Pain   ? 0.45f
                 : mood == Mood::Fierce ? 0.72f
                 : mood == Mood::Smile  ? 0.9f
                                        : 1;
    float h = s.female ? 12.6f : 8.8f, w = s.female ? 1.05f : 0.95f;
    // Age lowers the lids in every mood: a calm eye goes from 1 to 0.7 and a smiling one from 0.9
    // to 0.63, while a closed one stays 0.
    if (s.beard == Beard::Long) open *= 0.7f;
    PaintEye(g, Moved({-3, 11}) * Scaled(10.6f * w, h), s, open, 1, 0.14);
    // The negative x scale turns the outer corner to the right, and 7.2 against 10.6 narrows the
    // eye that is turned away. The shifts differ in sign because of that mirroring, so both irises
    // move slightly to the right on the page.
    PaintEye(g, Moved({31.5, 11}) * Scaled(-7.2f * w, h), s, open, -1, -0.04);
    PaintBrows(g, s, mood);
    g.Stroke(Line({{23, 20.5}, {25.2, 23.6}, {22.4, 24.8}}), Hex(0xa85450), 0.3, 0.9, 0.3);
    PaintMouth(g, mood);
    PaintBeard(g, s);
}

namespace {

// ---- hair ----

// One pointed lock: root, bend, tip, half-width.
struct Lock {
    float x0, y0, x1, y1, x2, y2, width;
};
using Locks = std::vector<Lock>;
// The root is set 5 lower than listed, which buries it inside the skull cap of PaintFringe. The
// width swells towards the bend and ends in a point.
Path LockShape(const Lock& l) {
    return Tube({{{l.x0, l.y0 + 5}, l.width * 0.72f}, {{l.x1, l.y1}, l.width}, {{l.x2, l.y2}, 0}}, 9);
}

// Both tables are built once and live until the program ends, so the returned reference stays
// valid. Their roots are matched to the skull cap and their tips to the eyes and cheeks.
const Locks& LocksOf(const HeadStyle& s) {
    static const Locks male = {{32, -44, 46, -26, 47.5, 8, 6},  {22, -48, 39, -28, 36, -4, 8},
                               {12, -50, 27, -30, 21, 2, 9},    {-26, -40, -36, -6, -27, 34, 8},
                               {-18, -46, -23, -20, -20, 8, 9}, {-8, -50, -9, -27, -3, -2, 10}};
    static const Locks female = {{32, -44, 47.5, -22, 44, 34, 6}, {22, -48, 40, -28, 39, -2, 8},
                                 {12, -50, 29, -30, 27, -3, 9},   {-26, -40, -37, 0, -25, 56, 8},
                                 {-18, -46, -26, -20, -20, 8, 9}, {-8, -50, -12, -28, -8, -1, 9},
                                 {2, -51, 9, -28, 10, -4, 10}};
    return s.female ? female : male;
}

// The upper edge is a smooth arc and the lower one a zigzag of sharp corners, like light broken by
// locks. It serves the front and the back view, and both draw their parting lines afterwards so
// that these cut through it.
void PaintShine(Painter& g, const Ramp& r) {
    g.Flat(Shape({{-43, -16, C},
                  {-36, -30},
                  {-18, -40},
                  {4, -43},
                  {26, -39},
                  {44, -22, C},
                  {35, -30, C},
                  {31, -24, C},
                  {25, -34, C},
                  {17, -28, C},
                  {10, -37, C},
                  {1, -30, C},
                  {-8, -36, C},
                  {-15, -26, C},
                  {-22, -32, C},
                  {-30, -19, C},
                  {-35, -24, C}}),
           Mix(r.light, Hex(0x9fb8ff), 0.4), 0.7);
}

// Skull cap and locks are one shape; dark halves and lines part the locks.
void PaintFringe(Painter& g, const Locks& locks, const Look& hair) {
    std::vector<Path> all{Shape({{0, -57},
                                 {26, -52},
                                 {42, -36},
                                 {46, -18},
                                 {38, -26},
                                 {24, -34},
                                 {8, -34},
                                 {-10, -30},
                                 {-22, -14},
                                 {-28, 8},
                                 {-37, 14},
                                 {-44, -8},
                                 {-40, -34},
                                 {-24, -52}})};
    for (const Lock& l : locks) all.push_back(LockShape(l));
    g.Part(all, hair, [&] {
        // The dark half is a lock of its own, half as wide and moved left by 0.55 of the width,
        // with the same tip. The first male lock, width 6 at x 32, gets one of width 3 at x 28.7.
        // Its root is 14 lower, which leaves the crown free for the shine.
        for (const Lock& l : locks)
            g.Flat(LockShape(
                       {l.x0 - l.width * 0.55f, l.y0 + 14, l.x1 - l.width * 0.55f, l.y1, l.x2, l.y2, l.width * 0.5f}),
                   hair.ramp.deep, 0.8);
        PaintShine(g, hair.ramp);
        // The lines start close together at the crown and spread to their locks: a root at x 32
        // begins at 6.4, one at -26 begins at -5.2.
        for (const Lock& l : locks)
            g.Stroke(Line({{l.x0 * 0.2f, -56}, {l.x0 - l.width * 0.9f, l.y0 + 8}, {l.x1 - l.width, l.y1 + 4}}),
                     hair.ramp.ink, 0.2, 0.9, 0.4);
    });
}

// She wears it loose, in two soft rolls at the back of the crown.
void PaintRolls(Painter& g, const Look& hair) {
    for (const Path& roll : {Shape({{-34, -42}, {-50, -50}, {-52, -66}, {-38, -74}, {-24, -66}, {-20, -52}}),
                             Shape({{-22, -50}, {-34, -64}, {-28, -80}, {-12, -82}, {-2, -70}, {-4, -54}})})
        g.Part(roll, hair, [&] {
            // The indices count the sampled points of the outline, not its six knots, so Shape has
            // to return at least 31 points. The crease runs between two points of the edge through
            // their midpoint, and the shine hangs on that midpoint too.
            V2 m{(roll[0].x + roll[30].x) * 0.5f, (roll[0].y + roll[30].y) * 0.5f};
            g.Stroke(Line({roll[0], m, roll[30]}), hair.ramp.ink, 0.2f, 1, 0.2f);
            g.Stroke(Line({m + V2{-6, -8}, m + V2{2, -10}, m + V2{9, -6}}), Mix(hair.ramp.light, Hex(0x9fb8ff), 0.4),
                     0.2f, 3, 0.2f, 0.7f);
        });
}

// The base at y -54 is left plain, because the skull cap painted later reaches up to -57 and
// covers it.
void PaintKnot(Painter& g, const Look& hair) {
    g.Part(Shape({{-12, -54}, {-19, -63}, {-14, -75}, {-2, -78}, {10, -73}, {12, -61}, {6, -54}}), hair, [&] {
        g.Stroke(Line({{-12, -58}, {-9, -69}, {2, -77}}), hair.ramp.ink, 0.2, 0.8, 0.2);
        g.Stroke(Line({{2, -56}, {6, -66}, {2, -77}}), hair.ramp.ink, 0.2, 0.8, 0.2);
    });
}

// Root of the high ponytail; the tail itself is a soft part of the figure.
void PaintTailRoot(Painter& g, const Look& hair) {
    g.Part(Shape({{-6, -54}, {-18, -68}, {-34, -70}, {-46, -58}, {-50, -38}, {-38, -46}, {-26, -48}}), hair, [&] {
        g.Stroke(Line({{-10, -58}, {-28, -62}, {-44, -46}}), hair.ramp.ink, 0.2, 0.9, 0.2);
    });
}

void PaintLoops(Painter& g, const Look& hair) {
    // The far loop comes first, narrowed to 0.8, then the near one at full width over it; the sign
    // also leans them apart.
    for (float s : {1.f, -1.f}) {
        At here(g, Moved({s > 0 ? 14.f : -20.f, -58}) * Turned(s * 0.5f) * Scaled(s > 0 ? 0.8 : 1, 1));
        // The tube is open at the bottom, with its ends 10 apart; they sit where the skull cap
        // goes on later.
        Path ring = Tube({{{-5, 4}, 4.5}, {{-13, -12}, 6}, {{0, -27}, 6.5}, {{13, -12}, 6}, {{5, 4}, 4.5}}, 10);
        g.Part(ring, hair, [&] {
            g.Stroke(Line({{-13, -4}, {-10, -20}, {2, -27}}), Mix(hair.ramp.light, Hex(0x9fb8ff), 0.4), 0.2, 2.2, 0.2,
                     0.7);
        });
    }
}

// ---- ornaments ----

void PaintPin(Painter& g, const HeadStyle& s, const Look& metal, const Look& gem) {
    // Her Knot is painted as two rolls further back, so the pin moves with them: x -27 to 21
    // becomes -49 to -1, across rolls that reach from -52 to -2.
    At here(g, s.female && s.hairdo == Hairdo::Knot ? Moved({-22, -2}) : Xf{});
    g.Part(Tube({{{-27, -67}, 1.2}, {{21, -62}, 1.2}}), metal);
    g.Part(Ellipse({-29, -67}, 3.2, 3.2), gem);
    g.Stroke(Line({{-29, -63}, {-31, -54}, {-30, -46}}), gem.ramp.dark, 0.8, 0.9, 0.6);
    g.Part(Ellipse({-30, -45}, 1.8, 2.8), gem);
}

// Scholar's crown: a small cup around the knot.
void PaintGuan(Painter& g, const Look& metal, const Look& gem) {
    // The pin goes first, so the cup hides its middle and it seems to pass through; its ends stick
    // out on both sides.
    g.Part(Tube({{{-24, -63}, 1.1}, {{19, -60}, 1.1}}), metal);
    g.Part(
        Shape({{-13, -52, C}, {-16, -66, C}, {-9, -63}, {-3, -73, C}, {3, -63}, {10, -65, C}, {8, -52, C}, {-3, -50}}),
        metal, [&] {
            g.Stroke(Line({{-15, -56}, {-3, -53}, {10, -56}}), metal.ramp.deep, 0.7, 0.9, 0.7);
        });
    g.Part(Ellipse({-3, -60}, 2.3, 3.1), gem);
}

void PaintBand(Painter& g, const Look& metal, const Look& gem) {
    g.Part(Shape({{-41, -20, C},
                  {-20, -33},
                  {6, -37},
                  {30, -32},
                  {45, -20, C},
                  {45, -15, C},
                  {30, -27},
                  {6, -32},
                  {-20, -28},
                  {-41, -14, C}}),
           metal);
    // The stone sits at x 17, above the middle of the mouth, since the head is turned and its
    // front is not at 0.
    g.Part(Shape({{17, -38, C}, {22, -32}, {17, -24, C}, {12, -32}}), gem);
}

void PaintFlower(Painter& g, V2 at, float size, const Look& petal, const Look& heart) {
    At here(g, Moved(at) * Scaled(size, size));
    std::vector<Path> petals;
    // Five petals stand 72 degrees apart, 6 units from the centre. They go into one Part as a
    // single shape, and the heart painted last hides where they meet.
    for (int i = 0; i < 5; i++)
        petals.push_back(Ellipse(Polar(2 * Pi * i / 5 - 0.5f, 6), 5, 4.2, 2 * Pi * i / 5 - 0.5f));
    g.Part(petals, petal, [&] {
        for (int i = 0; i < 5; i++) g.Stroke({{0, 0}, Polar(2 * Pi * i / 5 - 0.5f, 7)}, petal.ramp.deep, 1.2, 0.6, 0.1);
    });
    g.Part(Ellipse({0, 0}, 2.4, 2.4), heart);
}

void PaintFlowers(Painter& g, const Look& metal, const Look& gem) {
    PaintFlower(g, {-30, -36}, 1.25, gem, metal);
    PaintFlower(g, {-18, -50}, 0.85, gem, metal);
    g.Stroke(Line({{-36, -28}, {-41, -14}, {-40, 0}}), metal.ramp.base, 0.8, 1, 0.8);
    for (float y : {-16.f, -7.f, 2.f}) g.Part(Ellipse({-40.5, y}, 2, 2.2), metal);
}

void PaintPhoenix(Painter& g, const Look& metal, const Look& gem) {
    // The plumes fan from -2.35 to -0.75 radians, with i = 2 at -1.55, almost straight up. Their
    // length is 26 at the sides and 32 in the middle. Counting down puts the rearmost plume on
    // top.
    for (int i = 4; i >= 0; i--) {
        float a = -2.35f + 0.4f * i, len = 26 + 6 * std::sin(Pi * i / 4);
        V2 root{-3, -52}, tip = root + Polar(a, len), side = Perp(Polar(a, 1));
        g.Part(Shape({{root, C}, Mix(root, tip, 0.6) + side * 4, {tip, C}, Mix(root, tip, 0.6) - side * 4}), metal);
        g.Flat(Ellipse(Mix(root, tip, 0.78f), 2, 2), gem.ramp.base);
    }
    g.Part(Shape({{-15, -49, C}, {-12, -57}, {-3, -60}, {6, -57}, {9, -49, C}, {-3, -46}}), metal);
    g.Part(Ellipse({-3, -53}, 3, 3.4), gem);
}

void PaintLotus(Painter& g, const Look& metal, const Look& gem) {
    // The petals are listed from the outside in, so the upright one is painted last, over its
    // neighbours. The test a == 0 is exact here because the value is a literal.
    for (float a : {-0.9f, 0.9f, -0.45f, 0.45f, 0.f}) {
        At here(g, Moved({-3, -50}) * Turned(a));
        g.Part(Shape({{0, 2, C}, {-5.5, -10}, {0, -25, C}, {5.5, -10}}), a == 0 ? gem : metal);
    }
    g.Part(Tube({{{-14, -51}, 2}, {{-3, -48}, 2.2}, {{8, -51}, 2}}), metal);
}

// A flower at the temple and an earring.
void PaintJewels(Painter& g, const Look& metal, const Look& gem) {
    PaintFlower(g, {-33, -22}, 0.8, gem, metal);
    // The earring hangs from y 18, the lower end of the ear drawn in PaintFace.
    g.Stroke(Line({{-25, 18}, {-25, 26}}), metal.ramp.base, 0.8, 0.8, 0.8);
    g.Part(Ellipse({-25, 28}, 2.2, 3.2), gem);
}

void PaintOrnament(Painter& g, const HeadStyle& s) {
    Look metal = LookOf(s.metal, 2.5, 1.0, 0.3), gem = LookOf(s.gem, 2, 0.8);
    // The Flowers crown already fills the temple with blossoms, so the jewels are left out there.
    if (s.female && s.crown != Crown::Flowers) PaintJewels(g, metal, gem);
    switch (s.crown) {
        case Crown::Guan:
            return PaintGuan(g, metal, gem);
        case Crown::Pin:
            return PaintPin(g, s, metal, gem);
        case Crown::Band:
            return PaintBand(g, metal, gem);
        case Crown::Flowers:
            return PaintFlowers(g, metal, gem);
        case Crown::Phoenix:
            return PaintPhoenix(g, metal, gem);
        case Crown::Lotus:
            return PaintLotus(g, metal, gem);
    }
}

void PaintTop(Painter& g, const HeadStyle& s, const Look& hair) {
    switch (s.hairdo) {
        case Hairdo::Knot:
            return s.female ? PaintRolls(g, hair) : PaintKnot(g, hair);
        case Hairdo::Tail:
            return PaintTailRoot(g, hair);
        case Hairdo::Loops:
            return PaintLoops(g, hair);
    }
}

}  // namespace

// Only the light tone is replaced. Hero.cpp uses the same function for the loose strands, with a
// form of 7 instead of 8, so they match the hair on the head.
Look HairLook(Rgb base, float form) {
    Look k = LookOf(base, form, 1.3);
    k.ramp.light = Graded(base, 0.1, Hex(0x8fa0e8), 0.3);
    return k;
}

// The two guises return before any hair or ornament is painted. Guise::Own has no case here and
// would get a human head, so PaintHeadOf does not call this for it.
void PaintHead(Painter& g, const HeadStyle& s, Mood mood) {
    if (s.guise == Guise::Demon) return PaintDemon(g, s, mood);
    if (s.guise == Guise::Puppet) return PaintPuppet(g, s, mood);
    Look hair = HairLook(s.hair, 8);
    // Loops stand behind the head and must come before the face. The other hairdos follow the face
    // but still precede the fringe, whose cap covers their roots.
    if (s.hairdo == Hairdo::Loops) PaintTop(g, s, hair);
    PaintFace(g, s, mood);
    if (s.hairdo != Hairdo::Loops) PaintTop(g, s, hair);
    PaintFringe(g, LocksOf(s), hair);
    PaintOrnament(g, s);
}

void PaintHeadFromBehind(Painter& g, const HeadStyle& s) {
    Look hair = HairLook(s.hair, 8);
    g.Part(
        Shape(
            {{0, -57}, {28, -50}, {45, -24}, {44, 4}, {30, 34}, {0, 46}, {-30, 34}, {-44, 4}, {-44, -26}, {-26, -51}}),
        hair, [&] {
            PaintShine(g, hair.ramp);
            // The lines fan out from the crown: x 30 starts at 6, passes 30 and ends at 33.
            for (float x : {-30.f, -15.f, 0.f, 15.f, 30.f})
                g.Stroke(Line({{x * 0.2f, -56}, {x, -20}, {x * 1.1f, 30}}), hair.ramp.ink, 0.2, 1.2, 0.2);
        });
    PaintTop(g, s, hair);
    PaintOrnament(g, s);
}

}  // namespace Veltrane::Figures
