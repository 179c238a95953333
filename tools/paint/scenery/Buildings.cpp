/*
 * Draws houses of one or more storeys, and gates, as vector pictures with cairo. PaintHouse sizes
 * the tiers, sums their heights to get the picture's height, and then places the floors from the
 * bottom up; drawing starts only after that. Each storey is a wall followed by its roof, lowest
 * first, so that the next storey covers the top of the roof below. PaintGate sets the same roofs
 * on posts and beams of its own. As y grows downwards, heights are subtracted from the floor.
 */
#include "Buildings.h"

#include "Vector.h"

namespace Veltrane::Scenery {

namespace {

// All measures follow the width of the lowest roof.
struct Tier {
    float cx, floor;   // centre and foot of the storey
    float span;        // roof width from tip to tip
    float wall, rise;  // heights of wall and roof
};

// Leaves a closed path on the pen and draws nothing, so the caller can fill, clip or stroke it.
// ridge is half the length of the ridge; the tips stand above the eave by lift, while its middle
// sags a tenth of the rise below it.
void RoofOutline(Pen* pen, const Tier& t, float eave, float ridge) {
    float l = t.cx - t.span / 2, r = t.cx + t.span / 2, top = eave - t.rise, lift = t.rise * 0.42f;
    cairo_new_path(pen);
    cairo_move_to(pen, l, eave - lift);
    cairo_curve_to(pen, l + t.span * 0.14f, eave - lift * 0.35f, t.cx - ridge * 1.25f, eave - t.rise * 0.55f,
                   t.cx - ridge, top);
    cairo_line_to(pen, t.cx + ridge, top);
    cairo_curve_to(pen, t.cx + ridge * 1.25f, eave - t.rise * 0.55f, r - t.span * 0.14f, eave - lift * 0.35f, r,
                   eave - lift);
    cairo_curve_to(pen, r - t.span * 0.1f, eave + t.rise * 0.1f, t.cx + t.span * 0.2f, eave + t.rise * 0.1f, t.cx,
                   eave + t.rise * 0.1f);
    cairo_curve_to(pen, t.cx - t.span * 0.2f, eave + t.rise * 0.1f, l + t.span * 0.1f, eave + t.rise * 0.1f, l,
                   eave - lift);
    cairo_close_path(pen);
}

void PaintRoof(Pen* pen, const Tier& t, const House& h, bool last) {
    // The top roof of a house with several tiers runs up almost to a point; the others keep a
    // ridge of 0.48 of the span.
    float eave = t.floor - t.wall, ridge = t.span * (last && h.tiers > 1 ? 0.05f : 0.24f),
          line = std::max(1.0f, t.span * 0.008f);
    RoofOutline(pen, t, eave, ridge);
    SetGradient(pen, t.cx - t.span * 0.4f, eave - t.rise, t.cx + t.span * 0.45f, eave,
                {h.roof.At(0.8f), h.roof.At(0.5f), h.roof.At(0.25f)});
    // The path is kept because the clip below needs it.
    cairo_fill_preserve(pen);
    cairo_save(pen);
    cairo_clip(pen);
    int tiles = 17;
    // The outer rows run past the tips and the eave, and the clip trims them.
    for (int i = 0; i <= tiles; i++) {  // tile rows fan out from the ridge
        float u = 2.0f * i / tiles - 1;
        cairo_move_to(pen, t.cx + u * ridge, eave - t.rise);
        cairo_curve_to(pen, t.cx + u * ridge * 1.3f, eave - t.rise * 0.5f, t.cx + u * t.span * 0.42f,
                       eave - t.rise * 0.3f, t.cx + u * t.span * 0.54f, eave + t.rise * 0.15f);
        SetColour(pen, Rgb(h.roof.tone[0], 0.55f));
        cairo_set_line_width(pen, line * 1.5f);
        cairo_stroke_preserve(pen);
        cairo_translate(pen, -line * 1.1f, 0);
        SetColour(pen, Rgb(h.roof.tone[4], 0.35f));
        cairo_set_line_width(pen, line * 0.8f);
        cairo_stroke(pen);
        cairo_translate(pen, line * 1.1f, 0);
    }
    cairo_restore(pen);
    // Clipping used up the path and cairo_restore does not bring it back, so it is laid again for
    // the outline.
    RoofOutline(pen, t, eave, ridge);
    SetColour(pen, Rgb(h.roof.tone[0]));
    cairo_set_line_width(pen, line * 1.4f);
    cairo_stroke(pen);
    // Golden eave and ridge.
    float l = t.cx - t.span / 2, lift = t.rise * 0.42f;
    cairo_set_line_cap(pen, CAIRO_LINE_CAP_ROUND);
    // Called three times with shrinking widths: a dark rim, the gold on it, and a pale glint
    // raised by half a line. In another order the wide strokes would hide the narrow ones.
    auto trim = [&](Rgba c, float width, float dy) {
        cairo_move_to(pen, l, eave - lift + dy);
        cairo_curve_to(pen, l + t.span * 0.1f, eave + t.rise * 0.1f + dy, t.cx - t.span * 0.2f,
                       eave + t.rise * 0.1f + dy, t.cx, eave + t.rise * 0.1f + dy);
        cairo_curve_to(pen, t.cx + t.span * 0.2f, eave + t.rise * 0.1f + dy, t.cx + t.span * 0.4f,
                       eave + t.rise * 0.1f + dy, t.cx + t.span / 2, eave - lift + dy);
        cairo_move_to(pen, t.cx - ridge, eave - t.rise + dy);
        cairo_line_to(pen, t.cx + ridge, eave - t.rise + dy);
        SetColour(pen, c);
        cairo_set_line_width(pen, width);
        cairo_stroke(pen);
    };
    trim(Rgb(h.roof.tone[0]), line * 3.6f, 0);
    trim(Rgb(h.trim), line * 2.2f, 0);
    trim(Rgb(0xfff3c4, 0.8f), line * 0.8f, -line * 0.5f);
}

void PaintWall(Pen* pen, const Tier& t, const House& h) {
    // The wall takes 0.62 of the span, so the roof juts out by 0.19 of it on either side.
    float half = t.span * 0.31f, top = t.floor - t.wall, line = std::max(1.0f, t.span * 0.007f);
    int bays = 3;
    // An open pavilion skips wall and windows but still gets its posts, shade and rail.
    if (!h.open) {
        cairo_rectangle(pen, t.cx - half, top, half * 2, t.wall);
        SetGradient(pen, t.cx - half, 0, t.cx + half, 0, {h.wall.At(0.7f), h.wall.At(0.5f), h.wall.At(0.2f)});
        FillAndInk(pen, Rgb(h.wall.tone[0]), line);
        for (int i = 0; i < bays; i++) {
            float w = half * 2 / bays, x = t.cx - half + w * (i + 0.2f), y = top + t.wall * 0.3f;
            // The middle opening starts at 0.3 of the wall and is 0.7 high, so it reaches the foot
            // like a door; the side ones end at 0.72.
            cairo_rectangle(pen, x, y, w * 0.6f, t.wall * (i == 1 ? 0.7f : 0.42f));
            SetGradient(pen, 0, y, 0, y + t.wall * 0.6f, {ScaleRgb(Rgb(h.lamp), 1.0f), ScaleRgb(Rgb(h.lamp), 0.78f)});
            FillAndInk(pen, Rgb(h.wall.tone[0]), line * 1.2f);
            for (int k = 1; k < 3; k++) {
                // Bars at 0.2 and 0.4 of the bay split the opening of 0.6 into thirds.
                cairo_move_to(pen, x + w * 0.2f * k, y);
                cairo_rel_line_to(pen, 0, t.wall * (i == 1 ? 0.7f : 0.42f));
            }
            cairo_stroke(pen);
        }
    }
    // One post more than there are bays, the outer two centred on the edges of the wall.
    for (int i = 0; i <= bays; i++) {
        float x = t.cx + half * (2.0f * i / bays - 1), w = t.span * 0.022f;
        cairo_rectangle(pen, x - w, top, w * 2, t.wall);
        SetGradient(pen, x - w, 0, x + w, 0, {h.wall.At(0.55f), h.wall.At(0.9f), h.wall.At(0.15f)});
        FillAndInk(pen, Rgb(h.wall.tone[0]), line);
    }
    // Shade under the eave, rail at the foot.
    cairo_rectangle(pen, t.cx - half - line * 3, top, half * 2 + line * 6, t.wall * 0.45f);
    // Comes after the posts, so that they are shaded along with the wall.
    SetGradient(pen, 0, top, 0, top + t.wall * 0.45f, {Rgb(0x1a1420, 0.7f), Rgb(0x1a1420, 0)});
    cairo_fill(pen);
    cairo_rectangle(pen, t.cx - half * 1.18f, t.floor - t.wall * 0.1f, half * 2.36f, t.wall * 0.1f);
    SetColour(pen, h.wall.At(0.75f));
    FillAndInk(pen, Rgb(h.wall.tone[0]), line);
}

void PaintFinial(Pen* pen, float cx, float y, float size, uint32_t gold) {
    for (int i = 0; i < 3; i++) {
        // With radii of 0.3, 0.23 and 0.16 the balls reach from 0.3 of size below y to one full
        // size above it (0.84 + 0.16).
        float r = size * (0.3f - 0.07f * i), at = y - size * 0.42f * i;
        cairo_arc(pen, cx, at, r, 0, 2 * Pi);
        SetGradient(pen, cx - r, at - r, cx + r, at + r, {Rgb(0xfff3c4), Rgb(gold), ScaleRgb(Rgb(gold), 0.5f)});
        FillAndInk(pen, Rgb(0x3a2412), size * 0.05f);
    }
}

}  // namespace

// h.tiers must be at least 1, since the last tier is read for the finial.
Image PaintHouse(int width, const House& h) {
    float span = width * 0.96f, height = 0;
    std::vector<Tier> tiers;
    for (int i = 0; i < h.tiers; i++, span *= h.narrowing)
        tiers.push_back({width / 2.0f, 0, span, span * (h.tiers > 1 ? 0.2f : 0.32f),
                         span * (h.tiers > 1 && i + 1 < h.tiers ? 0.2f : 0.3f)});
    // Only 0.62 of a rise counts, as the next storey stands that high on the roof. The 0.3 of the
    // width added below holds the rest of the top roof and the finial. A single tier at width 400
    // has a wall of 123 and a roof of 115 in a picture 314 high.
    for (const Tier& t : tiers) height += t.wall + t.rise * 0.62f;
    height += width * 0.3f;
    float floor = height - 2;
    for (Tier& t : tiers) {
        t.floor = floor;
        floor -= t.wall + t.rise * (h.tiers > 1 ? 0.62f : 1);
    }
    return DrawVector(width, int(height), [&](Pen* pen) {
        for (size_t i = 0; i < tiers.size(); i++) {
            PaintWall(pen, tiers[i], h);
            PaintRoof(pen, tiers[i], h, i + 1 == tiers.size());
        }
        const Tier& t = tiers.back();
        PaintFinial(pen, t.cx, t.floor - t.wall - t.rise - width * 0.02f, width * 0.08f, h.trim);
    });
}

Image PaintGate(int width, const House& h) {
    float height = width * 0.9f, line = width * 0.008f;
    return DrawVector(width, int(height), [&](Pen* pen) {
        // The posts end just above the eaves they carry, 0.25 against 0.26 of the height and 0.42
        // against 0.44, so beam and roof hide their tops.
        for (float u : {-0.3f, -0.13f, 0.13f, 0.3f}) {
            float x = width * (0.5f + u), w = width * 0.022f, top = height * (std::fabs(u) < 0.2f ? 0.25f : 0.42f);
            cairo_rectangle(pen, x - w, top, 2 * w, height - top);
            SetGradient(pen, x - w, 0, x + w, 0, {h.wall.At(0.6f), h.wall.At(0.95f), h.wall.At(0.1f)});
            FillAndInk(pen, Rgb(h.wall.tone[0]), line);
        }
        // The middle comes last, to lie over the side roofs where they meet.
        for (float u : {-0.215f, 0.215f, 0.0f}) {
            float span = width * (u == 0 ? 0.5f : 0.34f), eave = height * (u == 0 ? 0.26f : 0.44f);
            // With a wall of 0, PaintRoof takes the floor itself as the eave.
            Tier t{width * (0.5f + u), eave, span, 0, span * 0.32f};
            cairo_rectangle(pen, t.cx - span * 0.36f, eave, span * 0.72f, height * 0.09f);
            SetColour(pen, h.wall.At(0.45f));
            FillAndInk(pen, Rgb(h.wall.tone[0]), line);
            PaintRoof(pen, t, h, false);
        }
    });
}

}  // namespace Veltrane::Scenery
