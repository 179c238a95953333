/*
 * Paints the stretchable panels, buttons and bars of the interface, its item frames and a silk
 * pattern. Tables of looks feed one painter per family; small helpers write shapes as SVG text,
 * and Canvas turns that text into masks and layers colour or material through them at a larger
 * scale. Painters work from back to front, shadow first, so the order of their calls decides what
 * stays visible. SkinPieces pairs names and sizes with painters that run only when called.
 */
#include "Skin.h"

#include "Noise.h"
#include "Relief.h"
#include "Vector.h"

namespace Veltrane::Scenery {

namespace {

constexpr int Enlarged = 2;  // sprites are painted twice as large and shrunk

// std::to_string takes its decimal sign from the C locale, and SVG needs a point there.
std::string Num(float v) {
    return std::to_string(v);
}

std::string RoundRect(float x, float y, float w, float h, float r) {
    return "<rect x=\"" + Num(x) + "\" y=\"" + Num(y) + "\" width=\"" + Num(w) + "\" height=\"" + Num(h) + "\" rx=\"" +
           Num(r) + "\"/>";
}

// A plaque: a rectangle whose corners are bitten off by small circles.
std::string Plaque(float x, float y, float w, float h, float bite) {
    // The outline runs clockwise and the sweep flag is 0, so the arc turns the other way and bends
    // inwards; with 1 the corners would be rounded instead.
    auto arc = [&](float dx, float dy) {
        return " a" + Num(bite) + " " + Num(bite) + " 0 0 0 " + Num(dx) + " " + Num(dy);
    };
    // Starts behind the upper left bite and returns there. With w = 182 and bite = 9 the straight
    // top is 164 long.
    return "<path d=\"M" + Num(x + bite) + " " + Num(y) + " h" + Num(w - 2 * bite) + arc(bite, bite) + " v" +
           Num(h - 2 * bite) + arc(-bite, bite) + " h" + Num(2 * bite - w) + arc(-bite, -bite) + " v" +
           Num(2 * bite - h) + arc(bite, -bite) + " z\"/>";
}

// Repeats a drawing made for the upper left corner in all four.
std::string FourCorners(const std::string& s, float w, float h) {
    // Mirrors with x to w - x and y to h - y: a disc at 8, 8 on a panel of 192 also appears at
    // 184, 8 and so on.
    return "<g>" + s + "</g><g transform=\"translate(" + Num(w) + " 0) scale(-1 1)\">" + s +
           "</g><g transform=\"translate(0 " + Num(h) + ") scale(1 -1)\">" + s + "</g><g transform=\"translate(" +
           Num(w) + " " + Num(h) + ") scale(-1 -1)\">" + s + "</g>";
}

// The black only marks coverage; the colour comes later from Part, Fill or Shade.
std::string Stroke(float width, const std::string& path) {
    return "<path fill=\"none\" stroke=\"#000\" stroke-linecap=\"round\" stroke-width=\"" + Num(width) + "\" d=\"" +
           path + "\"/>";
}

std::string Path(const std::string& path) {
    return "<path d=\"" + path + "\"/>";
}

// A square whose corner radius is half its side is a circle.
std::string Disc(float x, float y, float r) {
    return RoundRect(x - r, y - r, 2 * r, 2 * r, r);
}

// What is left of a shape around a hole.
std::string Ring(const std::string& shape, const std::string& hole) {
    // White lets the shape through, and the hole hides it because shapes without a fill are black.
    // The id is fixed, so one drawing may hold only one Ring.
    return "<mask id=\"m\"><rect width=\"100%\" height=\"100%\" fill=\"#fff\"/>" + hole +
           "</mask><g mask=\"url(#m)\">" + shape + "</g>";
}

// Repeats a drawing made for the left end at the right one.
std::string BothEnds(const std::string& s, float w) {
    return "<g>" + s + "</g><g transform=\"translate(" + Num(w) + " 0) scale(-1 1)\">" + s + "</g>";
}

// A pixel of a shape, in the pixels of the finished sprite.
struct Spot {
    float x, y;
    // Lets a colour follow the outline, for dark rims and lit edges.
    float depth;  // from the shape's edge inwards
};

// Callers give shapes and lengths in pixels of the finished sprite; the methods convert them to
// the enlarged image. Each call lays its result over what is already there.
struct Canvas {
    int w, h;
    Image img;
    Canvas(int w_, int h_) : w(w_), h(h_), img(w_ * Enlarged, h_ * Enlarged) {}
    // The last argument is the width of the drawing's box, so SVG units stay finished pixels while
    // the mask has twice as many each way.
    Field Mask(const std::string& svg) const { return SvgMask(svg, w * Enlarged, h * Enlarged, float(w)); }
    // The seed is the same for all parts, and lines are scaled up with the enlargement.
    void Part(const std::string& svg, Form form, const std::string& stuff, float rim) {
        LayPart(img, Mask(svg), form, MaterialNamed(stuff), rim, 3, Enlarged * 1.1f);
    }
    // Asks for a colour even where the mask is empty, so colourAt must cope with spots outside the
    // shape. Multiplying by the mask fades colour and opacity together at soft edges.
    void Shade(const std::string& svg, const std::function<Rgba(Spot)>& colourAt) {
        const Field m = Mask(svg), depth = DistanceTo(m, true);
        EachPixel(img.w, img.h, [&](int x, int y) {
            const Spot spot{float(x) / Enlarged, float(y) / Enlarged, depth.At(x, y) / Enlarged};
            img.At(x, y) = Over(colourAt(spot) * m.At(x, y), img.At(x, y));
        });
    }
    void Fill(const std::string& svg, Rgba colour) {
        Shade(svg, [=](Spot) { return colour; });
    }
    // Has to come before the shape that casts it. Reading the blurred mask 2 finished pixels
    // higher moves the shadow down by as much; Clamped covers the rows above the top.
    void Shadow(const std::string& svg, float strength) {
        const Field soft = Blur(Mask(svg), 3.0f * Enlarged);
        EachPixel(img.w, img.h, [&](int x, int y) {
            img.At(x, y) = Over(Rgb(0x120a10) * (strength * soft.Clamped(x, y - 2 * Enlarged)), img.At(x, y));
        });
    }
    Image Done() const { return Shrink(img, Enlarged); }
};

// --- Panels. Ornaments stay within the margin that is never stretched, and out of the way of texts.

enum class Trim { Line, Bronze, Gold, Fret, Clouds };

struct PanelLook {
    const char* name;
    // The ground runs from top to bottom; light tints the sheen and the thin inner lines.
    uint32_t top, bottom, light;
    Trim trim;
    // Thins the ground only, not the trim or the shadow.
    float alpha = 1;

    // Relies on the order of Trim: Fret and Clouds come last and have the large corners. The cloud
    // strokes reach 60 plus half their width of 3.6, so 61.8 of the 64; the bands of the others
    // turn their corners within 24.
    int Slice() const { return trim >= Trim::Fret ? 64 : 24; }
};

// The game writes in light letters on all of them but the paper.
constexpr PanelLook PanelLooks[] = {
    {"panel_dark", 0x243556, 0x16203c, 0x8cb4e0, Trim::Fret},
    {"panel_popup", 0x3e5f8e, 0x26365f, 0x9cd0f0, Trim::Clouds},
    {"panel_paper", 0xfaf0d4, 0xf0deb4, 0x8c6038, Trim::Line},
    {"panel_row", 0x2e4672, 0x203254, 0x98c4f0, Trim::Bronze},
    {"panel_card", 0x38588a, 0x243860, 0xa0ccf8, Trim::Gold},
    {"panel_glass", 0x1c2440, 0x0e1224, 0xd8c8a0, Trim::Line, 0.76f},
    {"panel_tint_red", 0x842838, 0x481222, 0xff9880, Trim::Gold},
    {"panel_tint_amber", 0x8c541c, 0x4c2810, 0xffd070, Trim::Gold},
    {"panel_tint_teal", 0x18645f, 0x0e3844, 0x80f0d0, Trim::Gold},
    {"panel_tint_blue", 0x284c94, 0x172a5c, 0x88c8ff, Trim::Gold},
    {"panel_tint_purple", 0x583490, 0x301a58, 0xd0a0ff, Trim::Gold},
};
constexpr int PanelSide = 192;

std::string PanelShape(const PanelLook& p, float inset) {
    // The 5 pixels outside leave room for the shadow. Inset 0 gives a side of 182; a negative
    // inset grows the shape.
    const float in = 5 + inset, side = PanelSide - 2 * in;
    // The radius shrinks with the inset, which keeps rounded corners concentric; bites keep their
    // size.
    return p.trim == Trim::Line ? RoundRect(in, in, side, side, 16 - inset) : Plaque(in, in, side, side, 9);
}

void PaintPanelGround(Canvas& c, const PanelLook& p) {
    c.Shadow(PanelShape(p, 0), 0.5f);
    c.Shade(PanelShape(p, 0), [&p](Spot s) {
        const bool framed = p.trim != Trim::Line;
        // The sheen is full above 3% of the height and gone below 22%, about 42 pixels down.
        const float down = s.y / PanelSide, sheen = framed ? 0.16f * Smooth(0.22f, 0.03f, down) : 0;
        const Rgba ground = Lerp(Lerp(Rgb(p.top), Rgb(p.bottom), down), Rgb(p.light), sheen);
        // Darkens towards the edge: a framed panel has 0.6 of its brightness there and about 0.85
        // at a depth of 7.
        const float rim = 1 - (framed ? 0.4f : 0.12f) * std::exp(-s.depth / 7);
        const float fibre = 1 + 0.04f * Fbm(s.x * 0.05f, s.y * 0.07f, 4, 5);
        // The rim and fibre change only the colour, alpha then scales colour and opacity alike.
        return ScaleRgb(ground, rim * fibre) * p.alpha;
    });
}

// Goes on top of the finished bands: first the scrolls, then the plates that cover their starts,
// then the stones.
void PaintCloudCorners(Canvas& c) {
    auto corners = [](const std::string& s) { return FourCorners(s, PanelSide, PanelSide); };
    c.Part(corners(Stroke(3.6f,
                          "M11 60 C13 50 24 52 24 44 C24 38 16 38 17 43 M60 11 C50 13 52 24 44 24 C38 24 38 16 43 17")),
           Form::Round, "gold", 2);
    c.Part(corners(Path("M3 3 H40 C38 11 32 13 28 13 C33 22 29 29 25 25 C29 29 22 33 13 28 C13 32 11 38 3 40 Z")),
           Form::Rim, "gold", 3);
    c.Part(corners(Disc(15, 15, 6)), Form::Round, "jade", 2);
}

Image PaintPanel(const PanelLook& p) {
    Canvas c(PanelSide, PanelSide);
    // A frame between two insets, both measured from the panel's edge inwards.
    auto band = [&p](float inset, float width) { return Ring(PanelShape(p, inset), PanelShape(p, inset + width)); };
    auto corners = [](const std::string& s) { return FourCorners(s, PanelSide, PanelSide); };
    PaintPanelGround(c, p);
    switch (p.trim) {
        case Trim::Line:
            c.Fill(band(2, 1.6f), Rgb(p.light, 0.45f));
            break;
        case Trim::Bronze:
            c.Fill(band(6, 1.2f), Rgb(p.light, 0.16f));
            // Spans -1 to 3.4 under the bronze from 0 to 2.4, which leaves a dark line of 1 pixel
            // on either side.
            c.Fill(band(-1, 4.4f), Rgb(0x140c18));
            c.Shade(band(0, 2.4f), [](Spot s) { return Lerp(Rgb(0xd8b474), Rgb(0x84603c), s.y / PanelSide); });
            break;
        case Trim::Gold:
            c.Fill(band(7, 1.2f), Rgb(p.light, 0.24f));
            c.Part(band(0, 3.5f), Form::Rim, "gold", 2.2f);
            c.Part(corners(Disc(8, 8, 3.2f)), Form::Round, "gold", 2);
            break;
        case Trim::Fret:
            c.Fill(corners(Stroke(1.8f, "M13 46 V22 H22 V13 H46 M13 34 H19 V28 M34 13 V19 H28")), Rgb(0xe0b458, 0.75f));
            c.Part(band(0, 4), Form::Rim, "gold", 2.2f);
            c.Part(corners(Disc(8, 8, 3.6f)), Form::Round, "jade", 2);
            break;
        case Trim::Clouds:
            // The gold bands laid next cover both edges of this red, so that it shows from 4.5 to
            // 9.5.
            c.Fill(band(0, 11), Rgb(0x581420));
            c.Part(band(9.5f, 1.8f), Form::Rim, "gold", 1);
            c.Part(band(0, 4.5f), Form::Rim, "gold", 2.2f);
            PaintCloudCorners(c);
            break;
    }
    return c.Done();
}

// Clouds woven into the silk of a dialog, row above row and fainter upwards. The game lays them in with its own
// strength.
constexpr int SilkW = 768, SilkH = 448;

// Odd rows are shifted by half a cloud, 64 pixels; starting at i = -1 fills the gap this leaves at
// the left. All clouds form one mask, so strokes that meet do not add up to a stronger white.
Image PaintSilk() {
    constexpr int w = SilkW, h = SilkH, cloudW = 128, cloudH = 56;
    std::string clouds;
    for (int row = 0; row < h / cloudH; ++row)
        for (int i = -1; i <= w / cloudW; ++i)
            clouds += "<g transform=\"translate(" + Num(float(i * cloudW + (row % 2) * cloudW / 2)) + " " +
                      Num(float(row * cloudH)) + ")\">" +
                      Stroke(2.6f,
                             "M6 42 C4 24 28 22 30 38 C31 48 18 49 18 41 M30 36 C30 8 74 8 76 34 C77 48 57 49 57 38 "
                             "M76 33 C82 18 108 20 107 38 C106 48 93 47 94 40 M14 51 H64 M78 51 H112") +
                      "</g>";
    Canvas c(w, h);
    // Clear in the top 5%, about half strength at y = 235 and full at the bottom.
    c.Shade(clouds, [](Spot s) { return Rgb(0xffffff, Smooth(0.05f, 1, s.y / h)); });
    return c.Done();
}

// --- Buttons. Their faces are deep enough for white letters; the light is in the upper edge.

struct ButtonLook {
    const char* name;
    // From dark to light; the lip takes it at 0.12, the engraving at 0.9 and the lit edge at 1.
    Ramp ramp;
    const char* rim = "gold";
};

constexpr ButtonLook Buttons[] = {
    {"primary", {{0x5c2408, 0xb46014, 0xec9c24, 0xffcc58, 0xfff4c0}}},
    {"gold", {{0x60340c, 0xb07818, 0xe4b030, 0xffe070, 0xffffe0}}},
    {"jade", {{0x08342c, 0x106044, 0x209060, 0x5cc888, 0xe0ffd8}}},
    {"red", {{0x400818, 0x7c1424, 0xb82c30, 0xe86450, 0xffdcc0}}},
    {"blue", {{0x0c2050, 0x184080, 0x2c6cb8, 0x5ca4e4, 0xe0f8ff}}},
    {"purple", {{0x24104c, 0x48247c, 0x7440b0, 0xa878e0, 0xf4e4ff}}},
    {"gray", {{0x22242e, 0x404452, 0x646a7a, 0x949aa8, 0xe8ecf0}}, "steel"},
    {"dark", {{0x0a0c1a, 0x181c34, 0x2a3054, 0x485280, 0xa8b4e0}}, "bronze"},
};

struct ButtonSize {
    const char* prefix;
    int w, h;
    // The lip is the height by which the face ends above the bottom of the body.
    float lip, radius;
    // Must enclose the clouds and the darkened ends, or they would be stretched with the middle.
    int slice;
    const char* clouds;  // engraved at the left end, within the margin
};
constexpr ButtonSize ButtonSizes[] = {
    {"btn_", 192, 112, 7, 22, 40,
     "M17 53 C18 36 36 30 37 41 C38 48 28 49 28 43 M17 53 C18 70 36 76 37 65 C38 58 28 57 28 63"},
    {"btn_s_", 160, 76, 4, 18, 28, "M14 42 C14 54 26 58 26 51 C26 47 21 47 21 50 M14 30 C14 19 26 15 26 22"},
};

// From outside inwards: ink, a rim of metal, the lip below, the face.
Image PaintButton(const ButtonLook& look, const ButtonSize& size) {
    const Ramp& ramp = look.ramp;
    const float w = size.w, h = size.h;
    auto box = [&](float in, float lip = 0) {
        // Leaves 4 pixels at the sides, 3 above and 5 below, where the shadow falls. The lip
        // shortens the box only at the bottom: on the large button the face ends at 95 and box(5)
        // without a lip at 102.
        return RoundRect(4 + in, 3 + in, w - 8 - 2 * in, h - 8 - 2 * in - lip, size.radius - in);
    };
    Canvas c(size.w, size.h);
    c.Shadow(box(0), 0.6f);
    c.Fill(box(0), Rgb(0x1c0e16));
    // Stays visible only below the face, as the lip.
    c.Fill(box(4), ramp.At(0.12f));
    c.Shade(box(5, size.lip), [&](Spot s) {
        // The noise changes ten times faster down than across, which draws it out into level
        // streaks.
        const float down = s.y / h, brush = 0.025f * Fbm(s.x * 0.012f, s.y * 0.12f, 3, 9);
        const float sheen = 0.16f * Smooth(0.42f, 0.12f, down), bounce = 0.1f * Smooth(0.62f, 0.86f, down);
        // Darkens the last pixels at both ends and fades to nothing at the slice, before the
        // stretched middle begins.
        const float ends = 0.14f * Smooth(float(size.slice), 6, std::min(s.x, w - s.x));
        // Halfway down, away from the ends, sheen and bounce are 0 and the tone is 0.64 - 0.18 =
        // 0.46 plus the brush.
        const Rgba face = ramp.At(0.64f - 0.36f * down + sheen + bounce - ends + brush);
        // Full within 2 pixels of the edge and gone at 4, in the upper part only.
        return Lerp(face, ramp.At(1), 0.7f * Smooth(4, 2, s.depth) * Smooth(0.4f, 0.1f, down));
    });
    // Fainter on small buttons, whose letters come close to the ends.
    c.Fill(BothEnds(Stroke(h / 44, size.clouds), w), ramp.At(0.9f) * (h / 400));
    // Covers the edge of the face, which starts at 5, and leaves 1.5 pixels of ink outside.
    c.Part(Ring(box(1.5f), box(5)), Form::Rim, look.rim, 2);
    return c.Done();
}

// --- Item frames

struct Rarity {
    const char* name;
    const char* frame;
    // The ground fades from light at the centre to deep at the edge.
    uint32_t light, deep;
    bool corners;
};

constexpr Rarity Rarities[] = {
    {"frame_r0", "steel", 0x9098a4, 0x2c303c, false},    {"frame_r1", "jade", 0x74c888, 0x103c34, false},
    {"frame_r2", "sapphire", 0x68acec, 0x122458, false}, {"frame_r3", "amethyst", 0xb47ce8, 0x2c1458, true},
    {"frame_r4", "gold", 0xf8b850, 0x68280c, true},      {"frame_r5", "ruby", 0xf87868, 0x540a1c, true},
};

constexpr int FrameSide = 160;

Image PaintItemFrame(const Rarity& r) {
    constexpr int side = FrameSide;
    Canvas c(side, side);
    auto box = [](float in) { return RoundRect(4 + in, 4 + in, side - 8 - 2 * in, side - 8 - 2 * in, 18 - 0.9f * in); };
    c.Shadow(box(0), 0.5f);
    c.Shade(box(0), [&r](Spot s) {  // light blooms behind the item
        // The centre lies at 80, 76, a little above the middle.
        const float dx = s.x / (side / 2) - 1, dy = s.y / (side / 2) - 0.95f, d = Hypotenuse(dx, dy);
        const float brush = 0.07f * Fbm(s.x * 0.04f, s.y * 0.04f, 4, 4);
        // Twelve rays. The whole number makes them meet where the angle jumps from pi to -pi, and
        // the fade hides the centre, where they crowd together.
        const float ray = 0.07f * std::sin(std::atan2(dy, dx) * 12) * Smooth(0.1f, 0.8f, d);
        return Lerp(Rgb(r.light), Rgb(r.deep), Smooth(0, 1.1f, d + brush + ray));
    });
    c.Fill(Ring(box(11), box(12.2f)), Rgb(r.light, 0.45f));
    c.Part(Ring(box(0), box(7)), Form::Rim, r.frame, 3.5f);
    if (!r.corners) return c.Done();
    const std::string corner =
        Path("M3 36 V14 A11 11 0 0 1 14 3 H36 C33 10 28 12 23 12 C24 20 20 24 12 23 C12 28 10 33 3 36 Z");
    c.Part(FourCorners(corner, side, side), Form::Rim, "gold", 3);
    // A gem takes the material of the frame, except on gold, where it would vanish in the gold
    // corner. The std::string makes this compare letters rather than pointers.
    c.Part(FourCorners(Disc(13, 13, 4), side, side), Form::Round, r.frame == std::string("gold") ? "ruby" : r.frame, 2);
    return c.Done();
}

// --- Bars. Numbers stand on them, so all light keeps to the edges.

constexpr int BarW = 192, BarH = 40, BarSlice = 19;

// The radius is half the height that the inset leaves, so the ends are half circles. Growing
// insets of 0.5, 2.5 and 4 nest track, fill and gloss.
Image PaintBar(float inset, const std::function<Rgba(Spot)>& colourAt) {
    Canvas c(BarW, BarH);
    c.Shade(RoundRect(inset, inset, BarW - 2 * inset, BarH - 2 * inset, BarH / 2 - inset), colourAt);
    return c.Done();
}

// Darker at the top than at the bottom, like a groove lit from above.
Rgba TrackAt(Spot s) {
    return Lerp(Rgb(0x08080f), Rgb(0x20223a), s.y / BarH);
}

// The game tints it. A little rose in the grey lets yellow deepen to amber instead of olive.
Rgba FillAt(Spot s) {
    constexpr Ramp tones{{0x70606c, 0x948490, 0xb4a4ac, 0xe0d8dc, 0xffffff}};
    const float down = s.y / BarH;
    // Bright along the top, 0.35 in the middle behind the numbers, and about 0.47 again near the
    // bottom.
    return tones.At(0.55f - 0.4f * down + 0.5f * Smooth(0.34f, 0.1f, down) + 0.3f * Smooth(0.72f, 0.94f, down));
}

// Transparent but for a thin line along the upper edge, at most 0.4 strong and gone from y = 12
// down.
Rgba GlossAt(Spot s) {
    return Rgb(0xffffff, 0.4f * Smooth(3.2f, 1.2f, s.depth) * Smooth(0.3f, 0.15f, s.y / BarH));
}

}  // namespace

// Only lists the pieces; the sizes given must match what the painters return, so both use the same
// constants.
std::vector<SkinPiece> SkinPieces() {
    std::vector<SkinPiece> all = {
        {"bar_track", BarW, BarH, BarSlice, [] { return PaintBar(0.5f, TrackAt); }},
        {"bar_fill", BarW, BarH, BarSlice, [] { return PaintBar(2.5f, FillAt); }},
        {"bar_gloss", BarW, BarH, BarSlice, [] { return PaintBar(4, GlossAt); }},
        {"popup_silk", SilkW, SilkH, 0, PaintSilk},
    };
    // The painters keep references to the table's elements, which live as long as the program.
    // Looping over copies would leave them dangling.
    for (const PanelLook& p : PanelLooks)
        all.push_back({p.name, PanelSide, PanelSide, p.Slice(), [&p] { return PaintPanel(p); }});
    // Pairs each look with both sizes, which gives names such as btn_jade and btn_s_jade, 16 in
    // all.
    for (const ButtonLook& b : Buttons)
        for (const ButtonSize& size : ButtonSizes)
            all.push_back(
                {std::string(size.prefix) + b.name, size.w, size.h, size.slice, [&] { return PaintButton(b, size); }});
    for (const Rarity& r : Rarities)
        all.push_back({r.name, FrameSide, FrameSide, 0, [&r] { return PaintItemFrame(r); }});
    return all;
}

}  // namespace Veltrane::Scenery
