/*
 * Paints a whole clothed figure from an Outfit and a Frame, which holds the limbs and the hanging
 * cloth and hair as chains of points. PaintHero is the way in: it has PaintFigure paint the
 * figure, then adds rim light and the vanishing over the result. PaintFigure finds which way the
 * figure faces, turns the outfit's colours into a Dress of ready looks, and paints from back to
 * front, the body before the head and the near arm after both. Between these layers the outfit's
 * `wear` may add its own pieces. The frame is only read, so the order of calls decides what covers
 * what.
 */
#include "Effects.h"

namespace Veltrane::Figures {

namespace {

struct Dress {
    // A reference, not a copy: the outfit has to outlive the dress, as it does within PaintFigure.
    const Outfit& o;
    bool female;
    Look coat, robe, trim, sash, skin, boot, hair;
};

Dress DressOf(const Outfit& o, bool female) {
    Look skin = LookOf(o.guise == Guise::Puppet  ? Hex(0xc99a6a)
                       : o.guise == Guise::Demon ? Hex(0xd8c8d0)
                                                 : o.skin,
                       5, 1.3);
    // The dark tone uses the same formula as SkinLook in Head.cpp, so neck and hands match the
    // face.
    if (o.guise == Guise::Human) {
        skin.ramp.dark = Graded(o.skin, -0.11, Hex(0xe08a80), 0.45);
        skin.ramp.ink = Mix(Hex(0x5c2632), RampOf(o.skin).ink, 0.3f);
    }
    // The values go in by position, and seven of them are Looks in a row, so a swap would compile
    // without a word. Keep them in the order of the struct: coat, robe, trim, sash, skin, boot,
    // hair.
    return {o,
            female,
            LookOf(o.coat, 9, 1.5, 0.45),
            LookOf(o.robe, 8, 1.4, 0.4),
            LookOf(o.trim, 4, 1.2, 0.3),
            LookOf(o.sash, 5, 1.3, 0.4),
            skin,
            LookOf(Graded(o.sash, -0.08, o.coat, 0.3), 5, 1.4),
            HairLook(o.hair, 7)};
}

// ---- hair ----

void PaintStrands(Painter& g, const Look& hair, const std::vector<const Chain*>& chains, float width) {
    // The strands are gathered into one Part, as one shape, instead of being painted chain by
    // chain; the lines inside tell them apart.
    std::vector<Path> locks;
    for (const Chain* c : chains) locks.push_back(Tube(c->SpineOf(width, width * 0.95f, 0), 5));
    g.Part(locks, hair, [&] {
        for (const Chain* c : chains) {
            Path dark, thin, shine;
            // Counting starts at 1 because the direction comes from the point before. Dark and
            // shine lie on opposite sides of the spine, and the shine is kept to points 2 to 4,
            // near the root; a shorter chain simply gets less of it.
            for (size_t i = 1; i < c->p.size(); i++) {
                V2 n = Perp(Unit(c->p[i] - c->p[i - 1]));
                dark.push_back(c->p[i] + n * (width * 0.45f));
                thin.push_back(c->p[i] + n * (width * 0.05f));
                if (i >= 2 && i <= 4) shine.push_back(c->p[i] - n * (width * 0.4f));
            }
            g.Stroke(dark, hair.ramp.deep, width * 0.4f, width * 0.5f, 0.3, 0.85);
            g.Stroke(thin, hair.ramp.ink, 0.4, 1.0, 0.2);
            g.Stroke(shine, Mix(hair.ramp.light, Hex(0x9fb8ff), 0.4), 0.2, 2.4, 0.2, 0.7);
        }
    });
}

// Flat silk with a swallow-tail end.
void PaintSilk(Painter& g, const Chain& c, const Look& k, float width, Rgb end) {
    // The ribbon widens from 0.45 of its width at the root to the full width. The spine must have
    // at least three points, since the tail's direction is taken from b[n - 3].
    Brush b = Spine(c.SpineOf(width * 0.45f, width, width), 4);
    int n = (int)b.size();
    Path left, right, shade;
    for (int i = 0; i < n; i++) {
        // Neighbours on both sides give the direction, and the clamped indices let the first and
        // last points make do with one.
        V2 across = Perp(Unit(b[std::min(i + 1, n - 1)].p - b[std::max(i - 1, 0)].p)) * b[i].r;
        left.push_back(b[i].p + across);
        right.push_back(b[i].p - across);
        shade.push_back(b[i].p + across * 0.6f);
    }
    // Both corners run on by 1.2 widths and the notch is cut back by 0.2. At a width of 5 the
    // corners reach 6 beyond the spine's end and the notch lies 1 before it.
    V2 tip = Unit(b[n - 1].p - b[n - 3].p) * width;
    left.push_back(left.back() + tip * 1.2f);
    right.push_back(right.back() + tip * 1.2f);
    Path p = left;
    p.push_back(b[n - 1].p - tip * 0.2f);
    // The right edge is added backwards, so the outline goes round the ribbon instead of crossing
    // itself.
    p.insert(p.end(), right.rbegin(), right.rend());
    g.Part(p, k, [&] {
        g.Stroke(shade, k.ramp.dark, 0.5, width * 0.8f, width * 0.5f, 0.8);
        // The stripe sits at 88 percent of the spine: with 25 points, 0.88 * 24 gives index 21.
        int i = (int)(0.88f * (n - 1));
        g.Stroke({left[i], right[i]}, end, 2, 2, 2);
    });
}

// ---- skirts: cloth stretched between two chains ----

struct Panel {
    // The hem is also kept as an open line, so that the trim can follow the same lower edge as the
    // outline.
    Path outline, hem;
};

// The outline goes down chain a, along the hem and back up chain b. Both chains need at least two
// points, because b.p.size() - 2 is unsigned and would wrap round for a single one.
Panel PanelBetween(const Chain& a, const Chain& b, float sag, float lift = 0, int folds = 3) {
    V2 from = a.p.back(), to = b.p.back(), down = Unit(Perp(from - to));
    // The perpendicular may point either way, depending on which chain hangs on the left; flipping
    // it keeps the sag downwards.
    if (down.y < 0) down = down * -1;
    V2 up{0, -lift};
    Knots hem{{from + up, C}};
    for (int i = 1; i < folds * 2; i++) {
        // The hem sags most in the middle, and a wave of 2.2 and -1.2 is laid over it. With three
        // folds and a sag of 4, the point at t = 1/2 drops 6.2 and the one before it, at 1/3,
        // about 2.3.
        float t = i / (folds * 2.f);
        hem.push_back(Mix(from, to, t) + down * (sag * std::sin(Pi * t) + (i % 2 ? 2.2f : -1.2f)) + up);
    }
    hem.push_back({to + up, C});
    Knots k{{a.p[0] + V2{0, -3}, C}};
    // First and last points are skipped: the waist was added above, raised by 3, and the hem
    // supplies the lower corners.
    for (size_t i = 1; i + 1 < a.p.size(); i++) k.push_back(a.p[i]);
    k.insert(k.end(), hem.begin(), hem.end());
    for (size_t i = b.p.size() - 2; i > 0; i--) k.push_back(b.p[i]);
    k.push_back({b.p[0] + V2{0, -3}, C});
    return {Shape(k, 5), Line(hem, 6)};
}

void PaintFolds(Painter& g, const Ramp& r, const Chain& a, const Chain& b, int folds) {
    size_t n = std::min(a.p.size(), b.p.size());
    for (int f = 0; f < folds; f++) {
        // Three folds give t = 0.31, 0.65 and 0.98; the last would lie on the panel's edge and is
        // skipped, so two lines are drawn.
        float t = (f * 2 + 2) / (folds * 2.f) - 0.02f;
        if (t > 0.97f) continue;
        Path p;
        // The folds start nearer the middle and spread to their full t at the hem. A fold at 0.31
        // begins near 0.39 at the top of a long chain.
        for (size_t i = 1; i < n; i++) p.push_back(Mix(a.p[i], b.p[i], Mix(0.5f, t, 0.6f + 0.4f * i / (n - 1))));
        g.Stroke(p, r.dark, 0.4, 3.5, 7, 0.75);
        g.Stroke(p, r.ink, 0.2, 0.5, 1.1, 0.8);
    }
}

// `edge` marks the open coat: it adds the gauze, the motif and a trim down chain a, so the coat's
// open edge has to be passed as a.
void PaintPanel(Painter& g, const Dress& d, const Look& cloth, const Chain& a, const Chain& b, float sag, bool edge) {
    Panel s = PanelBetween(a, b, sag);
    Look sheer = cloth;
    // Gauze thins the cloth itself: 0 keeps it opaque, 0.3 leaves an alpha of 0.7.
    if (edge) sheer.alpha = 1 - d.o.gauze;
    g.Part(s.outline, sheer, [&] {
        V2 top = Mix(a.p[0], b.p[0], 0.5), low = Mix(a.p.back(), b.p.back(), 0.5);
        g.Wash(Mix(top, low, 0.4), low, Mix(cloth.ramp.light, Hex(0xffffff), 0.35), 0.5);
        PaintFolds(g, cloth.ramp, a, b, 3);
        if (edge) {
            // The motif sits a little towards chain a and a quarter of the way on to the hem. Both
            // chains need at least five points for index 4.
            V2 at = Mix(Mix(a.p[4], b.p[4], 0.42), low, 0.25);
            // The motif leans with the cloth. The angle is 0 for a panel that hangs straight and
            // negative for one that swings right, which turns the motif's foot to the right as
            // well.
            PaintMotif(g, d.o.motif, at, 11, std::atan2(low.x - top.x, low.y - top.y) * -1, d.o.trim, 0.85);
        }
        g.Stroke(s.hem, d.trim.ramp.dark, 9, 9, 9);
        // The narrower bright stroke over the wider dark one leaves a dark border on both sides;
        // the order cannot be swapped.
        g.Stroke(s.hem, d.trim.ramp.base, 6.5, 6.5, 6.5);
        if (edge) g.Stroke(a.p, d.trim.ramp.base, 6, 6, 6);
    });
}

void PaintCoatInside(Painter& g, const Dress& d, const Frame& f) {
    // The hem is raised by 5, so the lining stays a little shorter than the coat in front. It is
    // painted before the legs, which then stand in front of it.
    g.Part(PanelBetween(f.soft[CoatF], f.soft[CoatB], 2, 5).outline, InShade(d.coat));
}

// ---- legs ----

void PaintBoot(Painter& g, const Dress& d, const Limb& leg, float toe) {
    // The origin is the ankle, 8 above the sole, and the boot tilts around it.
    At here(g, Moved(leg.end) * Turned(toe));
    g.Part(
        Shape(
            {{-6, -20, C}, {6, -20, C}, {5.5, -6}, {10, -1}, {16, 0}, {19, -3, C}, {18.5, 8, C}, {-6, 8, C}, {-7, 1}}),
        d.boot, [&] {
            g.Flat(Shape({{-10, 5.5, C}, {24, 5.5, C}, {24, 10, C}, {-10, 10, C}}), d.boot.ramp.ink, 0.8);
            g.Stroke(Line({{-8, -17}, {8, -17}}), d.trim.ramp.base, 3, 3, 3);
        });
}

void PaintLeg(Painter& g, const Dress& d, const Limb& l, float toe) {
    Look trousers = LookOf(Mix(d.o.robe, d.o.sash, 0.25), 7, 1.4);
    g.Part(
        Tube({{l.root, 11}, {Mix(l.root, l.bend, 0.6), 10.5}, {l.bend, 9}, {Mix(l.bend, l.end, 0.6), 8.5}, {l.end, 6}}),
        trousers);
    // The boot follows the trousers, so its shaft covers their lower end.
    PaintBoot(g, d, l, toe);
}

// ---- torso ----

// He is a wedge, she an hourglass.
Path TrunkOf(bool female) {
    // Both outlines are in the torso's frame, with the waist near y 0 and the shoulders above it.
    // Hers ends at -52 and his at -60, and the scales in PaintTorso fit one set of collar lines to
    // both.
    return female ? Shape({{-13, 5},
                           {-9.5f, -12},
                           {-14, -30},
                           {-14.5f, -42},
                           {-7, -52},
                           {6, -52},
                           {13, -44},
                           {16.5f, -32},
                           {10, -12},
                           {13, 5}})
                  : Shape({{-15, 5},
                           {-15, -14},
                           {-22, -34},
                           {-25, -49},
                           {-11, -60},
                           {9, -60},
                           {23, -51},
                           {23, -36},
                           {16, -14},
                           {15, 5}});
}

void PaintTorso(Painter& g, const Dress& d, const Frame& f, bool back) {
    At here(g, f.Torso());
    // The neck goes first and reaches down to y -50, so the trunk covers its lower end.
    g.Part(Tube({{{0, -72}, d.female ? 5.f : 7.f}, {{1, -50}, d.female ? 5.5f : 8.f}}), d.skin);
    g.Part(TrunkOf(d.female), d.coat, [&] {
        // The front is drawn once and scaled to the trunk. The collar's -60 becomes about -55 for
        // her and -63 for him, in both cases just past the shoulder line.
        At wide(g, Scaled(d.female ? 0.82f : 1.1f, d.female ? 0.92f : 1.05f));
        // This leaves the callback, not PaintTorso; from behind, the coat shows a single seam.
        if (back) return g.Stroke(Line({{0, -56}, {-1, -30}, {0, 0}}), d.coat.ramp.dark, 1, 4, 1);
        g.Flat(Shape({{-9, -60, C}, {14, -60, C}, {17, -30}, {13, 8, C}, {-3, 8, C}, {-8, -30}}), d.robe.ramp.base);
        g.Flat(Shape({{-9, -60, C}, {-8, -30}, {-3, 8, C}, {1, 8, C}, {-3, -30}, {-3, -60, C}}), d.robe.ramp.dark, 0.8);
        g.Flat(Shape({{-5, -60, C}, {11, -60, C}, {5, -38, C}}), d.skin.ramp.dark);
        g.Stroke(Line({{-6, -60}, {-1, -48}, {5, -38}}), d.sash.ramp.dark, 5, 5, 5);
        // The second lapel crosses over the first and runs on to the waist, so it must be painted
        // later.
        g.Stroke(Line({{13, -60}, {8, -44}, {0, -26}, {-9, -8}}), d.sash.ramp.base, 5.5, 5.5, 5.5);
        g.Stroke(Line({{15.8, -59}, {10.8, -43}, {2.8, -25}, {-6, -6}}), d.robe.ramp.ink, 0.6, 0.8, 0.6);
        for (float w : {7.f, 5.f}) {
            Rgb c = w > 6 ? d.trim.ramp.dark : d.trim.ramp.base;
            g.Stroke(Line({{-10, -59}, {-10, -32}, {-4, 8}}), c, w, w, w);
            g.Stroke(Line({{15, -57}, {18, -32}, {14, 8}}), c, w, w, w);
        }
    });
}

void PaintSash(Painter& g, const Dress& d, const Frame& f) {
    // The loose ends come before the belt, which hides where they are tied.
    for (int i : {SashB, SashA}) PaintSilk(g, f.soft[i], d.sash, 4.5, d.o.trim);
    At here(g, f.Torso() * Scaled(d.female ? 0.78f : 1.06f, d.female ? 1.15f : 1));
    g.Part(Shape({{-16, -12, C}, {0, -10}, {16, -13, C}, {16, 2, C}, {0, 5}, {-16, 3, C}}), d.sash, [&] {
        g.Stroke(Line({{-18, -9}, {0, -7}, {18, -10}}), d.trim.ramp.base, 1.6, 1.6, 1.6);
        g.Stroke(Line({{-18, 0}, {0, 2}, {18, -1}}), d.trim.ramp.base, 1.6, 1.6, 1.6);
    });
    // The clasp is still inside the scaled frame, so it is squeezed or widened with the belt.
    g.Part(Ellipse({8, -4}, 5, 5.5), LookOf(d.o.metal, 3, 1.1));
    g.Part(Ellipse({8, -4}, 2.6, 3), LookOf(d.o.gem, 3, 0.8));
}

// ---- arms ----

void PaintHand(Painter& g, const Dress& d, const Limb& a, bool grip) {
    // This turns +x along the forearm, so both hands below can be drawn pointing right.
    At here(g, Moved(a.end) * Turned(std::atan2(a.end.y - a.bend.y, a.end.x - a.bend.x)));
    if (grip) {
        g.Part(Ellipse({3, 0}, 5.6, 5.8), d.skin, [&] {
            g.Stroke(Line({{3, -5}, {6, 0}, {4, 5}}), d.skin.ramp.ink, 0.3, 0.8, 0.3);
        });
        return;
    }
    g.Part(
        {Tube({{{0, 0}, 4}, {{6, 0}, 4.6}}), Tube({{{6, -2}, 2}, {{16, -3}, 1.6}}), Tube({{{6, 1}, 2}, {{10, 4}, 2}})},
        d.skin);
}

struct SleeveShape {
    Path outline, cuff;
};

SleeveShape WideSleeve(const Limb& a, const Chain& drape) {
    V2 u = Unit(a.bend - a.root), v = Unit(a.end - a.bend), tip = drape.p.back(), mid = drape.p[drape.p.size() / 2];
    // The sign tells on which side of the forearm the drape hangs. It turns the normals nu and nv
    // towards that side, so the sleeve keeps its opening below the arm when the arm swings over.
    float side = Cross(v, tip - a.end) >= 0 ? 1.f : -1.f;
    // `ne` is the mean of both normals and rounds the elbow; `top` is the cuff's corner on the
    // side away from the drape.
    V2 nu = Perp(u) * side, nv = Perp(v) * side, ne = Unit(nu + nv), top = a.end - nv * 6.5f,
       sag = Mix(tip, a.bend, 0.4) + ne * 7.f;
    return {Shape({a.root - nu * 7.5f - u * 3.f,
                   a.bend - ne * 9.f,
                   {top, C},
                   mid + v * 6.f,
                   {tip, C},
                   sag,
                   a.bend + ne * 10.f,
                   a.root + nu * 8.f,
                   a.root - u * 7.f}),
            Line({top, mid + v * 6.f, tip})};
}

// The far side of the cuff, seen through the opening.
Path CuffMouth(const Path& cuff, V2 forward) {
    // The path follows the cuff and returns bulging forward by 8 * sin: nothing at the two ends
    // and 8 in the middle, which makes a thin crescent. It needs a cuff of at least two points, or
    // the division has no meaning.
    Path p = cuff;
    int n = (int)cuff.size();
    for (int i = n; i-- > 0;) p.push_back(cuff[i] + forward * (8 * std::sin(Pi * i / (n - 1))));
    return p;
}

void PaintWideSleeve(Painter& g, const Dress& d, const Limb& a, const Chain& drape, bool grip) {
    V2 tip = drape.p.back(), mid = drape.p[drape.p.size() / 2];
    SleeveShape s = WideSleeve(a, drape);
    g.Part(CuffMouth(s.cuff, Unit(a.end - a.bend)), InShade(d.robe));
    // The hand comes between the shaded lining and the sleeve, so it appears to reach out of the
    // opening.
    PaintHand(g, d, a, grip);
    g.Part(s.outline, d.coat, [&] {
        g.Wash(a.bend, tip, Mix(d.coat.ramp.light, Hex(0xffffff), 0.35), 0.5);
        g.Stroke({a.bend, Mix(a.bend, mid, 0.5), Mix(mid, tip, 0.4)}, d.coat.ramp.dark, 1, 6, 2, 0.75);
        g.Stroke({a.bend, Mix(a.bend, tip, 0.5), Mix(a.bend, tip, 0.8)}, d.coat.ramp.ink, 0.3, 1, 0.2, 0.8);
        PaintMotif(g, d.o.motif, Mix(Mix(a.bend, tip, 0.55), mid, 0.3), 8, 0, d.o.trim, 0.85);
        g.Stroke(s.cuff, d.trim.ramp.dark, 11, 11, 11);
        g.Stroke(s.cuff, d.trim.ramp.base, 8, 8, 8);
    });
}

void PaintBoundSleeve(Painter& g, const Dress& d, const Limb& a, bool grip) {
    PaintHand(g, d, a, grip);
    g.Part(Tube({{a.root, 9}, {Mix(a.root, a.bend, 0.6), 11}, {a.bend, 10}, {Mix(a.bend, a.end, 0.45), 8}}), d.coat);
    // The bracer starts at 0.35 of the forearm and the coat's sleeve ends at 0.45, so they overlap
    // and the arm shows no gap.
    g.Part(Tube({{Mix(a.bend, a.end, 0.35), 7.5}, {a.end, 6}}), d.sash, [&] {
        V2 n = Perp(Unit(a.end - a.bend)) * 8.f;
        for (float t : {0.42f, 0.92f})
            g.Stroke({Mix(a.bend, a.end, t) - n, Mix(a.bend, a.end, t) + n}, d.trim.ramp.base, 1.8, 1.8, 1.8);
    });
}

void PaintArm(Painter& g, const Dress& d, const Limb& a, const Chain& drape, bool grip) {
    if (d.o.sleeve == Sleeve::Wide)
        PaintWideSleeve(g, d, a, drape, grip);
    else
        PaintBoundSleeve(g, d, a, grip);
}

// ---- worn over the coat ----

void PaintCape(Painter& g, const Dress& d, const Frame& f) {
    // With `edge` false the cape stays opaque and has no motif, but it still gets the trimmed hem.
    PaintPanel(g, d, LookOf(Graded(d.o.sash, 0.04, d.o.coat, 0.2), 10, 1.5), f.soft[CapeF], f.soft[CapeN], 6, false);
}

void PaintFurCollar(Painter& g, const Frame& f) {
    At here(g, f.Torso());
    for (const Path& edge :
         {Line({{16, -51}, {19, -40}, {15, -24}}), Line({{-6, -55}, {-19, -47}, {-15, -34}, {-8, -20}})}) {
        std::vector<Path> tufts;
        // Every fourth sampled point carries a tuft, smaller further down: 6.5 wide at the start
        // and 4.9 at point 20. The sizes would reach zero near point 69, so the lines must stay
        // shorter than that.
        for (size_t i = 0; i < edge.size(); i += 4)
            tufts.push_back(Ellipse(edge[i], 6.5f - 0.08f * i, 5.5f - 0.08f * i, 0.4f * i));
        g.Part(tufts, LookOf(Hex(0xf4f0f4), 5, 1.3, 0.3));
    }
}

void PaintPauldron(Painter& g, const Dress& d, const Limb& a) {
    // Taking off a quarter turn makes +y run down the upper arm; for an arm that hangs straight
    // the angle becomes 0.
    At here(g, Moved(a.root) * Turned(std::atan2(a.bend.y - a.root.y, a.bend.x - a.root.x) - Pi / 2));
    Look plate = LookOf(d.o.metal, 4, 1.3, 0.4);
    // The lowest plate is painted first, so the upper ones overlap it like tiles. They also narrow
    // upwards, from 12.7 to about 11.
    for (float y : {10.f, 3.f, -4.f}) {
        float w = 11.5f + y * 0.12f;
        g.Part(Shape({{-w, y - 3, C}, {0, y - 9}, {w, y - 3, C}, {w + 1, y + 5, C}, {0, y + 8}, {-w - 1, y + 5, C}}),
               plate, [&] {
                   g.Stroke(Line({{-w, y + 2.5f}, {0, y + 5}, {w, y + 2.5f}}), d.sash.ramp.base, 1.2, 1.2, 1.2);
               });
    }
    g.Part(Ellipse({0, -5}, 3.4, 3.4), LookOf(d.o.gem, 3, 0.9));
}

void PaintOver(Painter& g, const Dress& d, const Frame& f) {
    if (d.o.over == Over::Cape) PaintFurCollar(g, f);
    if (d.o.over == Over::Pauldron) PaintPauldron(g, d, f.rig.nearArm);
    // This is the near end of the scarf; the far end was painted by PaintFigure before the body.
    if (d.o.over == Over::Scarf)
        PaintSilk(g, f.soft[ScarfN], LookOf(Mix(d.o.trim, d.o.coat, 0.25), 4, 1.2, 0.2), 5, d.o.metal);
}

// The founder's sword, wrapped in old cloth under three paper seals, across the back of whoever carries it.
void PaintSealed(Painter& g, const Frame& f) {
    // Here +x runs along the blade, tilted by about 53 degrees, so the hilt at negative x points
    // up and back and the tip points down.
    At here(g, f.Torso() * Moved({-8, -34}) * Turned(0.93f));
    Look cloth = LookOf(Hex(0xe8e2d2), 4, 1.3, 0.3);
    g.Part(Tube({{{-92, 0}, 2.6f}, {{-68, 0}, 2.6f}}), LookOf(Hex(0x4a3a3a), 2, 1.1));
    g.Part(Ellipse({-94, 0}, 4, 4), LookOf(Hex(0xb89a5a), 2, 1.1));
    // The glow is laid under the cloth, so it shows around the edges and not across the wrapping.
    g.Glow(Tube({{{-60, 0}, 6}, {{70, 0}, 5}}), Hex(0xbfe6ff), 7, 0.35f, 0.1f);
    g.Part(Shape({{-66, -5, C},
                  {-40, -6},
                  {0, -5.5f},
                  {62, -4.5f},
                  {74, 0, C},
                  {62, 4.5f},
                  {0, 5.5f},
                  {-40, 6},
                  {-66, 5, C}}),
           cloth, [&] {
               for (int i = 0; i < 9; i++)
                   g.Stroke({{-62.f + 15 * i, -7}, {-54.f + 15 * i, 7}}, cloth.ramp.deep, 1, 1.4f, 1, 0.8f);
               g.Soft(Ellipse({-60, 1}, 8, 5), Hex(0x7a3a34), 3, 0.8f);
               for (float x : {-44.f, -6.f, 32.f}) {
                   g.Flat(Shape({{x, -8, C}, {x + 8, -8, C}, {x + 8, 8, C}, {x, 8, C}}, 1), Hex(0xf2cf62));
                   g.Stroke({{x + 4, -5}, {x + 4, 5}}, Hex(0xb03030), 1.4f, 1.8f, 1.4f);
               }
           });
    // The guard comes last and hides the cloth's upper end at x -66.
    g.Part(Shape({{-71, -10, C}, {-65, -11, C}, {-64, 11, C}, {-70, 10, C}}, 2), LookOf(Hex(0xb89a5a), 2, 1.2));
}

// Folded legs under the robe, for whoever sits in meditation.
void PaintLap(Painter& g, const Dress& d, const Frame& f) {
    // Only x is taken from the hip. The heights are fixed numbers around y 0, so the lap stays on
    // the ground however the hip rises or sinks.
    V2 h = f.rig.hip;
    g.Part(
        Shape({{h.x - 62, -3},
               {h.x - 44, -24},
               {h.x - 14, -30},
               {h.x + 16, -30},
               {h.x + 50, -24},
               {h.x + 66, -4},
               {h.x + 40, 3},
               {h.x - 34, 3}}),
        d.coat, [&] {
            g.Wash({h.x, -20}, {h.x, 4}, Mix(d.coat.ramp.light, Hex(0xffffff), 0.3), 0.5);
            g.Flat(Shape({{h.x - 16, -36}, {h.x + 18, -36}, {h.x + 34, 6}, {h.x - 22, 6}}), d.robe.ramp.base);
            g.Stroke(Line({{h.x - 50, -8}, {h.x - 10, -14}, {h.x + 30, -4}}), d.coat.ramp.dark, 1, 5, 1);
            g.Stroke(Line({{h.x + 56, -8}, {h.x + 16, -15}, {h.x - 24, -4}}), d.coat.ramp.ink, 0.4f, 1.4f, 0.4f);
            g.Stroke(Line({{h.x - 64, -3}, {h.x - 34, 2}, {h.x + 40, 2}, {h.x + 68, -4}}), d.trim.ramp.base, 5, 5, 5);
        });
}

void Worn(Painter& g, const Outfit& o, Spot spot, const Frame& f, const Xf& at) {
    if (!o.wear) return;
    At here(g, at);
    o.wear(g, spot, f);
}

// Seen from the front: inner robe, open coat. Seen from behind: the coat alone, hair over it.
void PaintBody(Painter& g, const Dress& d, const Frame& f, bool back) {
    // The hair is wrapped in a lambda because its place depends on the view: before the body from
    // the front, after it from behind.
    auto hair = [&] {
        if (d.o.guise == Guise::Human)
            PaintStrands(g, d.hair, {&f.soft[HairA], &f.soft[HairB], &f.soft[HairC], &f.soft[HairD]},
                         d.o.hairdo == Hairdo::Tail ? 7 : 9);
    };
    if (!back) hair();
    if (!back && d.o.sealed) PaintSealed(g, f);
    if (!f.seated) PaintCoatInside(g, d, f);
    // What the far hand holds is painted before the far arm, so the hand lies over it. The turn
    // follows the forearm, as in PaintHand.
    if (f.armed)
        Worn(g, d.o, Spot::FarHand, f,
             Moved(f.rig.farArm.end) * Turned(std::atan2(f.rig.farArm.end.y - f.rig.farArm.bend.y,
                                                         f.rig.farArm.end.x - f.rig.farArm.bend.x)));
    PaintArm(g, d, f.rig.farArm, f.soft[SleeveF], false);
    // A seated figure has no legs, skirt or coat panels; the lap stands in for them and must cover
    // the lower end of torso and sash.
    if (f.seated) {
        PaintTorso(g, d, f, back);
        PaintSash(g, d, f);
        PaintLap(g, d, f);
    } else {
        PaintLeg(g, d, f.rig.farLeg, f.rig.farToe);
        PaintLeg(g, d, f.rig.nearLeg, f.rig.nearToe);
        PaintPanel(g, d, d.robe, f.soft[SkirtF], f.soft[SkirtB], 4, false);
        // From behind, the panel spans CoatF and CoatB, the same pair as the lining. From the
        // front it starts at CoatN and leaves the robe in view.
        PaintPanel(g, d, d.coat, f.soft[back ? CoatF : CoatN], f.soft[CoatB], 4, true);
        PaintTorso(g, d, f, back);
        if (!back) PaintSash(g, d, f);
    }
    if (back) hair();
    if (back && d.o.sealed) PaintSealed(g, f);
    // The side strand falls over the chest, so it comes after torso and sash.
    if (!back && d.o.guise == Guise::Human) PaintStrands(g, d.hair, {&f.soft[Side]}, 5);
}

void PaintHeld(Painter& g, const Frame& f) {
    V2 h = f.rig.nearArm.end;
    Look wood = LookOf(Hex(0xc08a52), 2, 1.3f), china = LookOf(Hex(0xf4f8fa), 4, 1.4f, 0.2f);
    if (f.holds == Holds::Ladle) {
        g.Part(Tube({{h + V2{2, -12}, 2}, {h + V2{14, 30}, 2}}), wood);
        g.Part(Shape({h + V2{5, 28}, h + V2{24, 28}, h + V2{20, 38}, h + V2{9, 38}}), wood);
    }
    if (f.holds != Holds::Bowl) return;
    // The bowl hangs on the far hand and the sticks run to it from the near one. They are painted
    // before bowl and rice, which cover their tips.
    V2 b = f.rig.farArm.end + V2{8, -4};
    g.Part(Tube({{h + V2{-2, -2}, 1.2f}, {b + V2{2, -6}, 0.9f}}), wood);
    g.Part(Tube({{h + V2{1, 2}, 1.2f}, {b + V2{6, -5}, 0.9f}}), wood);
    g.Part(Shape({{b + V2{-12, -7}, C}, {b + V2{12, -7}, C}, b + V2{8, 5}, b + V2{-8, 5}}), china, [&] {
        g.Stroke({b + V2{-13, -2}, b + V2{13, -2}}, Hex(0x4a86c8), 2, 2, 2);
    });
    g.Part(Ellipse(b + V2{0, -8}, 9, 3.4f), LookOf(Hex(0xfffaf0), 2, 1));
}

void PaintHeadOf(Painter& g, const Outfit& o, bool female, const Frame& f, bool back) {
    At head(g, f.Head());
    // The values go in by position and must keep the order of HeadStyle; the coat's colour lands
    // in `cloth`, so a hood matches the coat. `fringe` is left at its default.
    HeadStyle style{female, o.skin, o.hair, o.iris, o.hairdo, o.crown, o.metal, o.gem, o.guise, o.coat, o.beard};
    if (back)
        PaintHeadFromBehind(g, style);
    else if (o.guise != Guise::Own)
        PaintHead(g, style, f.mood);
    // The head's frame is already set, so `wear` is called directly and not through Worn. For
    // Guise::Own seen from the front, this call is what supplies the head.
    if (o.wear) o.wear(g, Spot::Head, f);
}

}  // namespace

void PaintFigure(Painter& g, const Outfit& o, bool female, const Frame& f) {
    Dress d = DressOf(o, female);
    // A full turn is 1. The 0.01 keeps a value just short of a quarter, such as 0.2499, from
    // falling into the one before, and & 3 wraps 1.0 back to the front.
    int quarter = (int)std::floor(f.rig.turn * 4 + 0.01f) & 3;  // front right, front left, back left, back right
    bool mirrored = quarter == 1 || quarter == 2, back = quarter >= 2,
         spinning = f.rig.turn > 0.01f && f.rig.turn < 0.99f && f.trail > 0.05f;
    PaintAura(g, o, f);
    // The whirl is painted twice, once behind the figure and once in front at the end. Both calls
    // lie outside the mirrored block and are told of the mirroring instead.
    if (spinning) PaintWhirl(g, o.light, f, mirrored, false);
    {
        // Mirroring maps x to 2 * hip.x - x, so the hip stays in place: with the hip at 50, a
        // point at 60 goes to 40.
        At whole(g, mirrored ? Moved({2 * f.rig.hip.x, 0}) * Scaled(-1, 1) : Xf{});
        Worn(g, o, Spot::Behind, f, {});
        if (o.over == Over::Cape && !back && !f.seated) PaintCape(g, d, f);
        if (o.over == Over::Scarf) PaintSilk(g, f.soft[ScarfF], LookOf(Mix(o.trim, o.coat, 0.25), 4, 1.2), 5, o.metal);
        if (o.guise == Guise::Human)
            for (int i : {RibbonB, RibbonA}) PaintSilk(g, f.soft[i], d.trim, 3.4, o.sash);
        PaintBody(g, d, f, back);
        Worn(g, o, Spot::Body, f, f.Torso());
        PaintHeadOf(g, o, female, f, back);
        // While the figure spins, the whirl takes the place of the sweep.
        if (!spinning && o.sweep && f.armed) PaintSweep(g, o.light, f);
        // The sword precedes the near arm, so the fist closes over the hilt; the `wear` piece for
        // the hand follows the same rule.
        if (f.armed && o.sword) PaintSword(g, o, f);
        if (f.armed) Worn(g, o, Spot::Hand, f, Moved(f.rig.nearArm.end) * Turned(f.rig.blade));
        if (f.holds != Holds::Nothing) PaintHeld(g, f);
        PaintArm(g, d, f.rig.nearArm, f.soft[SleeveN], f.armed || f.holds != Holds::Nothing);
        PaintOver(g, d, f);
        if (f.rig.spark > 0.02f) PaintSpark(g, o.light, f);
        Worn(g, o, Spot::Front, f, {});
    }
    if (spinning) PaintWhirl(g, o.light, f, mirrored, true);
}

// The rim light needs the finished figure, and the vanishing comes last so that it works on the
// lit result.
void PaintHero(Painter& g, const Outfit& o, bool female, const Frame& f) {
    PaintFigure(g, o, female, f);
    g.RimLight(Mix(o.light, Hex(0xffffff), 0.4), 0.45);
    g.Vanish(f.vanish, o.light);
}

}  // namespace Veltrane::Figures
