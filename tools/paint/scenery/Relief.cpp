/*
 * Paints flat masks onto a picture as if they were raised, sunk or glowing pieces of a material.
 * LayPart cuts the mask out, lays shadow and ink line, builds a height field from the distance to
 * the edge or from a blown-up membrane, and lets Relief turn slopes into tones of the material's
 * ramp. Each call paints over what the canvas holds, so parts must be laid from the lowest to the
 * topmost. Light skips the relief and is laid as a halo with a hot core. Inked works afterwards on
 * a finished picture and puts an outline behind it.
 */
#include "Relief.h"

#include <stdexcept>

#include "Noise.h"

namespace Veltrane::Scenery {

namespace {

// clang-format off
const std::vector<Material> Materials = {
    {"gold", Finish::Metal, {{0x4a2410, 0x9a5a18, 0xe0a030, 0xffdc70, 0xfffbe0}}},
    {"rosegold", Finish::Metal, {{0x4c1c1c, 0x984838, 0xe08c68, 0xffc8a0, 0xfff4e4}}},
    {"bronze", Finish::Metal, {{0x301a14, 0x6c3c24, 0xb06c3c, 0xe4a868, 0xfff0d0}}},
    {"verdigris", Finish::Metal, {{0x0c2c30, 0x1c5c58, 0x4c9c84, 0x9cd8b0, 0xf0fce0}}},
    {"silver", Finish::Metal, {{0x303c58, 0x7484a0, 0xb8c8d8, 0xeef4f8, 0xffffff}}},
    {"steel", Finish::Metal, {{0x1c2438, 0x4c5c78, 0x8ca4b8, 0xd4e4ec, 0xffffff}}},
    {"iron", Finish::Metal, {{0x14161e, 0x30343f, 0x5a606c, 0x98a0a8, 0xe8ecf0}}},
    {"darksteel", Finish::Metal, {{0x100c1c, 0x28203c, 0x4c4068, 0x8c80ac, 0xe4dcf8}}},
    {"bluesteel", Finish::Metal, {{0x0c1c44, 0x1c4888, 0x4488c8, 0xa4d8f4, 0xffffff}}},
    {"redsteel", Finish::Metal, {{0x30080c, 0x781c1c, 0xc04030, 0xf49070, 0xffecd8}}},
    {"jade", Finish::Stone, {{0x0c3c38, 0x1c7058, 0x3cac78, 0x94e0a4, 0xf4ffe0}}},
    {"whitejade", Finish::Stone, {{0x546c70, 0x94b0a8, 0xccdccc, 0xf4f4e4, 0xffffff}}},
    {"pearl", Finish::Stone, {{0x7c6c94, 0xb4a4c4, 0xe4d4e0, 0xfff4ec, 0xffffff}}},
    {"stone", Finish::Stone, {{0x24242e, 0x4c4e58, 0x808488, 0xb8bab4, 0xf0eee0}}},
    {"earth", Finish::Stone, {{0x30180c, 0x6c4420, 0xac7c3c, 0xdcb470, 0xfff0c0}}},
    {"obsidian", Finish::Stone, {{0x080610, 0x181424, 0x302a44, 0x5c5480, 0xd8d0f4}}},
    {"bone", Finish::Stone, {{0x4c3830, 0x947c60, 0xd0bc94, 0xf4e8c8, 0xffffff}}},
    {"clay", Finish::Stone, {{0x38181a, 0x74342c, 0xb4603c, 0xe89c60, 0xffe0b0}}},
    {"porcelain", Finish::Stone, {{0x3c5c90, 0x88a8cc, 0xd0e0ec, 0xf8fcfc, 0xffffff}}},
    {"ruby", Finish::Gem, {{0x48081c, 0x98102c, 0xe02c40, 0xff7c70, 0xffe8dc}}},
    {"sapphire", Finish::Gem, {{0x0c1850, 0x1c3ca0, 0x3880e0, 0x7cc8ff, 0xf0fcff}}},
    {"amethyst", Finish::Gem, {{0x28104c, 0x582490, 0x9048d0, 0xcc90f8, 0xfcecff}}},
    {"emerald", Finish::Gem, {{0x083428, 0x0c6c44, 0x24b068, 0x80ec98, 0xf0fff0}}},
    {"topaz", Finish::Gem, {{0x501c08, 0xa84c0c, 0xf09420, 0xffd464, 0xfffce0}}},
    {"ice", Finish::Gem, {{0x1c4878, 0x4488b8, 0x84c8e4, 0xd0f4fc, 0xffffff}}},
    {"turquoise", Finish::Gem, {{0x0c4454, 0x12808c, 0x30c8c0, 0x94f8e4, 0xffffff}}},
    {"rosequartz", Finish::Gem, {{0x6c1c50, 0xb84080, 0xf080ac, 0xffc4d4, 0xffffff}}},
    {"redsilk", Finish::Silk, {{0x40101c, 0x88182c, 0xcc3438, 0xf07858, 0xffd0a8}}},
    {"bluesilk", Finish::Silk, {{0x101c40, 0x204080, 0x3c74b8, 0x80b4dc, 0xe0f4fc}}},
    {"violetsilk", Finish::Silk, {{0x24143c, 0x4c2c74, 0x8050a8, 0xb88cd0, 0xf4dcf8}}},
    {"greensilk", Finish::Silk, {{0x103028, 0x20604c, 0x409470, 0x8cc898, 0xe8f8d4}}},
    {"whitesilk", Finish::Silk, {{0x58607c, 0x98a4b8, 0xd0d8e0, 0xf4f4f4, 0xffffff}}},
    {"blacksilk", Finish::Silk, {{0x0c0a14, 0x1c1a2c, 0x34324c, 0x645f80, 0xb8b0cc}}},
    {"goldsilk", Finish::Silk, {{0x5c3010, 0xa8681c, 0xe0a438, 0xf8d878, 0xfff8d8}}},
    {"leather", Finish::Cloth, {{0x28140e, 0x58301c, 0x8c5430, 0xc08850, 0xf0c890}}},
    {"leaf", Finish::Cloth, {{0x103824, 0x20683c, 0x4ca048, 0xa0d060, 0xf4f8b0}}},
    {"petal", Finish::Cloth, {{0x782850, 0xbc4c78, 0xf088a0, 0xffc8c8, 0xfffaf0}}},
    {"cloud", Finish::Cloth, {{0x6c84b4, 0xa4bcd8, 0xdce8f0, 0xfcfcf8, 0xffffff}}},
    {"fur", Finish::Cloth, {{0x5c3420, 0xa06438, 0xdc9c58, 0xf8cc90, 0xfff4dc}}},
    {"wood", Finish::Wood, {{0x2c140c, 0x5c3018, 0x985828, 0xcc9048, 0xf4d088}}},
    {"darkwood", Finish::Wood, {{0x1c0e10, 0x3c1c1c, 0x683430, 0x9c5c48, 0xdca480}}},
    {"bamboo", Finish::Wood, {{0x20401c, 0x4c742c, 0x8cac48, 0xccd878, 0xf8f8c8}}},
    {"paper", Finish::Paper, {{0x6c4c30, 0xb89060, 0xe8cc94, 0xf8e8c0, 0xfffcec}}},
    {"ink", Finish::Paper, {{0x100c14, 0x1c1820, 0x302a34, 0x4c4450, 0x8c8490}}},
    {"cinnabar", Finish::Paper, {{0x4c0c10, 0x941c1c, 0xd83c2c, 0xf87850, 0xffd0a8}}},
    {"fire", Finish::Glow, {{0xb01c14, 0xf05018, 0xff9c28, 0xffdc60, 0xfffce0}}},
    {"sun", Finish::Glow, {{0xb05c0c, 0xf0a01c, 0xffcc48, 0xfff0a0, 0xffffff}}},
    {"spirit", Finish::Glow, {{0x1060a0, 0x1ca0d0, 0x50dcf0, 0xb0fcf8, 0xffffff}}},
    {"water", Finish::Glow, {{0x1038a0, 0x2068d8, 0x48a8f8, 0xa8e0ff, 0xffffff}}},
    {"frost", Finish::Glow, {{0x3070b0, 0x70b4e4, 0xacdcf8, 0xe0f8ff, 0xffffff}}},
    {"venom", Finish::Glow, {{0x1c5c1c, 0x48a018, 0x94dc28, 0xdcfc70, 0xfcffe0}}},
    {"life", Finish::Glow, {{0x086048, 0x18a06c, 0x50dc94, 0xb4fcc4, 0xffffff}}},
    {"shadow", Finish::Glow, {{0x280c48, 0x581c90, 0x983cd8, 0xd88cff, 0xfcecff}}},
    {"thunder", Finish::Glow, {{0x4020b0, 0x7c54f0, 0xb498ff, 0xe8dcff, 0xffffff}}},
    {"blood", Finish::Glow, {{0x5c0414, 0xac0c24, 0xf0343c, 0xff8c78, 0xffece0}}},
    {"blossom", Finish::Glow, {{0xa82468, 0xec5c98, 0xff9cc0, 0xffd8e4, 0xffffff}}},
    {"lacquer", Finish::Plain, {{0x1c080c, 0x481018, 0x842028, 0xc04838, 0xffb088}}},
    {"indigo", Finish::Plain, {{0x0c1020, 0x1c2440, 0x303c68, 0x5468a0, 0xb0c4f0}}},
    {"mint", Finish::Plain, {{0x5c9c8c, 0x98ccb8, 0xd0f0e0, 0xf0fff8, 0xffffff}}},
    {"skin", Finish::Plain, {{0x8c4438, 0xd88c6c, 0xffc8a0, 0xffe4c8, 0xfffaf0}}},
    {"hair", Finish::Plain, {{0x0e0c1c, 0x1c1c34, 0x303458, 0x6470a8, 0xc8d4f4}}},
    {"blush", Finish::Plain, {{0xe86c64, 0xf0847c, 0xf89c8c, 0xffb4a0, 0xffd0c0}}},
    {"tongue", Finish::Plain, {{0x8c1830, 0xc83c50, 0xf47880, 0xffa8a4, 0xffe0d8}}},
    {"line", Finish::Plain, {{0x140c18, 0x1c1220, 0x281a2c, 0x3c2c40, 0x7c6c84}}},
    {"chalk", Finish::Plain, {{0x98a0b4, 0xc8d0dc, 0xf0f4f8, 0xffffff, 0xffffff}}},
    {"night", Finish::Plain, {{0x0a0810, 0x181420, 0x28222f, 0x3c3444, 0x6c6074}}},
    {"white", Finish::Glow, {{0x9cacc8, 0xccd8e8, 0xf0f4fc, 0xffffff, 0xffffff}}},
};
// clang-format on

// A part of a picture; it may reach beyond it.
struct Window {
    // A width of zero stands for nothing covered. The corner may be negative and the far side may
    // lie past the picture, so walk a window through EachWithin, which skips the places outside.
    int x0 = 0, y0 = 0, w = 0, h = 0;
};

// Where a mask covers anything, with a margin around it.
Window WindowOf(const Field& mask, int margin) {
    // Sums per column let a single pass over the rows find all four sides.
    std::vector<float> columns(mask.w);
    int top = mask.h, bottom = -1;
    for (int y = 0; y < mask.h; y++) {
        const float* row = &mask.At(0, y);
        int any = 0;
        for (int x = 0; x < mask.w; x++) any |= row[x] > 0;
        if (!any) continue;
        for (int x = 0; x < mask.w; x++) columns[x] += row[x];
        top = std::min(top, y), bottom = y;
    }
    // An empty mask gives an empty window without the margin, which is what LayPart tests for.
    // Past this line some column has cover, so both searches below find one.
    if (bottom < 0) return {};
    auto covered = [](float sum) { return sum > 0; };
    int left = int(std::find_if(columns.begin(), columns.end(), covered) - columns.begin());
    int right = mask.w - 1 - int(std::find_if(columns.rbegin(), columns.rend(), covered) - columns.rbegin());
    // With cover in columns 10 to 19 and a margin of 3 the window starts at 7 and is 16 wide. It
    // is not clipped to the picture.
    return {left - margin, top - margin, right - left + 1 + 2 * margin, bottom - top + 1 + 2 * margin};
}

// Calls work(x, y, place) for all places of the picture within the window; x and y count from its corner.
template <class Picture, class Work>
void EachWithin(Picture& picture, Window at, Work work) {
    // With a corner at -3 the walk starts at 3, which is row 0 of the picture; the work still gets
    // coordinates counted from the window's corner.
    for (int y = std::max(0, -at.y0); y < std::min(at.h, picture.h - at.y0); y++)
        for (int x = std::max(0, -at.x0); x < std::min(at.w, picture.w - at.x0); x++)
            work(x, y, picture.At(x + at.x0, y + at.y0));
}

Window Clipped(Window at, const Field& whole) {
    // The size is taken from the clipped far side, not from the old width: a window from -4 with
    // width 20 on a picture 12 wide becomes 0 to 12.
    const int x0 = std::max(0, at.x0), y0 = std::max(0, at.y0);
    return {x0, y0, std::min(whole.w, at.x0 + at.w) - x0, std::min(whole.h, at.y0 + at.h) - y0};
}

Field CutOut(const Field& whole, Window at) {
    // Places of the window outside the whole are not written and keep the value a new Field starts
    // with.
    Field part(at.w, at.h);
    EachWithin(whole, at, [&](int x, int y, float cover) { part.At(x, y) = cover; });
    return part;
}

Field Halved(const Field& in) {
    // Averages blocks of two by two. An odd last row or column would be lost, so Membrane halves
    // even sizes only.
    Field out(in.w / 2, in.h / 2);
    for (int y = 0; y < out.h; y++)
        for (int x = 0; x < out.w; x++)
            out.At(x, y) = 0.25f * (in.At(2 * x, 2 * y) + in.At(2 * x + 1, 2 * y) + in.At(2 * x, 2 * y + 1) +
                                    in.At(2 * x + 1, 2 * y + 1));
    return out;
}

// A membrane blown up from the rim (Poisson's equation, coarse to fine), in pixels of height.
Field Membrane(const Field& mask) {
    Field u(mask.w, mask.h);
    const Window body = WindowOf(mask, 1);
    // The outermost pixels are left out because the rounds below read all four neighbours. They
    // stay at zero and hold the membrane down where a shape touches the border.
    const int left = std::max(1, body.x0), right = std::min(mask.w - 1, body.x0 + body.w);
    const int top = std::max(1, body.y0), bottom = std::min(mask.h - 1, body.y0 + body.h);
    if (mask.w > 24 && mask.w % 2 == 0 && mask.h % 2 == 0) {
        const Field coarse = Membrane(Halved(mask));
        // The same shape at twice the size bulges four times as high in pixels, hence the factor
        // 4. The offset matches pixel centres: fine pixel 0 lies at -0.25 on the coarse grid.
        for (int y = top; y < bottom; y++)
            for (int x = left; x < right; x++) u.At(x, y) = 4 * Sample(coarse, x * 0.5f - 0.25f, y * 0.5f - 0.25f);
    }
    // The smallest grid starts from nothing and needs many rounds. Larger ones start from the
    // coarse solution and only need smoothing, provided their sides could be halved.
    for (int rounds = mask.w > 24 ? 10 : 200; rounds > 0; rounds--)
        for (int y = top; y < bottom; y++) {
            float last = 0;  // added at the end: the sum of the others need not wait for it
            for (int x = left; x < right; x++) {
                // The 1 is the pressure from below. Values are updated in place, so the row above
                // and the left neighbour already count with their new heights, which settles
                // faster than working from a copy.
                float others = 0.25f * (u.At(x + 1, y) + u.At(x, y - 1) + u.At(x, y + 1) + 1);
                u.At(x, y) = last = mask.At(x, y) > 0.5f ? others + 0.25f * last : 0;
            }
        }
    return u;
}

struct Surface {
    float nx, ny, nz;  // normal; x right, y down, z to the viewer
    float light;       // -1..1 towards the sun
    float gloss;       // mirror of the sun
};

Surface SurfaceAt(const Field& z, int x, int y) {
    // The differences span two pixels, so the matching z part of the normal is 2 and its square is
    // the 4 below. Level ground gives the normal 0, 0, 1 and a light of 0.6.
    float dx = z.At(x - 1, y) - z.At(x + 1, y), dy = z.At(x, y - 1) - z.At(x, y + 1);
    float norm = 1 / std::sqrt(dx * dx + dy * dy + 4);
    Surface s{dx * norm, dy * norm, 2 * norm, 0, 0};
    // With y pointing down, the negative weights put the sun at the upper left. The gloss uses the
    // direction halfway between sun and viewer, so it peaks on faces tilted slightly that way.
    s.light = -0.5f * s.nx - 0.62f * s.ny + 0.6f * s.nz;
    s.gloss = std::max(0.0f, -0.27f * s.nx - 0.34f * s.ny + 0.9f * s.nz);
    return s;
}

// Metal mirrors a bright sky, a dark horizon and a warm ground.
float MetalTone(const Surface& s, float brushed) {
    float m = -0.55f * s.nx - 0.8f * s.ny + brushed;
    // The bright sky begins at m = -0.05 and the ground below -0.25; between them lies the dark
    // band centred on -0.2, where the tone falls to 0.22 before gloss is added.
    float sky = Smooth(-0.05f, 0.55f, m), ground = Smooth(-0.25f, -0.8f, m);
    return 0.42f + 0.5f * sky + 0.22f * ground - 0.2f * Smooth(0.18f, 0, std::fabs(m + 0.2f)) +
           0.5f * std::pow(s.gloss, 30.0f);
}

// Woven waves: rings in shifted rows, each covering the one above.
float Brocade(float x, float y) {
    // Tries the row whose centres lie next below the point, then the two after it; the first ring
    // that reaches the point wins. Every second row is shifted by half a ring.
    for (int row = FloorInt(y * 2), left = 3; left > 0; row++, left--) {
        float shift = row & 1 ? 0.5f : 0, dx = x - shift - std::round(x - shift), dy = (row + 1) * 0.5f - y;
        float r = std::sqrt(dx * dx + dy * dy);
        // The cosine runs through about two waves from the centre to the rim at 0.56, which draws
        // the rings. Points that no ring reaches get 0.
        if (r < 0.56f) return std::cos(r * 24);
    }
    return 0;
}

// Gives the place on the material's ramp, dark to bright; sums may pass 1 at highlights. u and v
// are shares of the picture's width, so textures scale with the icon. Only Glow uses deep, the
// height relative to the highest point.
float ToneOf(Finish finish, const Surface& s, float u, float v, float deep, uint32_t seed) {
    switch (finish) {
        case Finish::Metal:
            // Noise that changes quickly across one diagonal and slowly along the other makes
            // brush strokes. It bends the mirror angle rather than the tone, so strokes show most
            // where the reflection changes.
            return MetalTone(s, 0.06f * Noise(u * 3 + v * 3, (v - u) * 40, seed));
        case Finish::Stone: {
            // The second term lets light seep through steep faces turned from the sun. It is zero
            // on level ground and wherever the light reaches 0.5.
            float vein = 0.1f * Fbm(u * 5, v * 5, 3, seed),
                  through = 0.28f * (1 - s.nz) * std::max(0.0f, -s.light + 0.5f);
            return 0.2f + 0.45f * s.light + through + vein + 0.8f * std::pow(s.gloss, 60.0f);
        }
        case Finish::Gem: {
            // Adding the normal moves the facet pattern with the relief, and the lower side is
            // brightened below as if light had passed through the stone.
            float cut = 0.22f * Facets(u * 5 + s.nx, v * 5 + s.ny, seed);
            return 0.3f + 0.35f * s.light + cut + 0.3f * Smooth(0.2f, 0.9f, s.ny) + 0.9f * std::pow(s.gloss, 50.0f);
        }
        case Finish::Silk:
            return 0.12f + 0.6f * s.light + 0.06f * Fbm(u * 4, v * 2, 3, seed) + 0.07f * Brocade(u * 13, v * 13);
        case Finish::Cloth:
            return 0.12f + 0.6f * s.light + 0.1f * Fbm(u * 4, v * 2, 3, seed);
        case Finish::Wood: {
            // 9 times 9 is 81 radians across the width, so about thirteen rings, slanted a little
            // by v and bent by the noise.
            float ring = std::sin((u * 9 + v * 2 + 1.2f * Fbm(u * 3, v * 3, 2, seed)) * 9);
            return 0.15f + 0.52f * s.light + 0.07f * ring + 0.25f * std::pow(s.gloss, 25.0f);
        }
        case Finish::Paper:
            return 0.3f + 0.55f * s.light + 0.08f * Fbm(u * 9, v * 9, 3, seed);
        case Finish::Plain:
            return 0.28f + 0.5f * s.light;
        case Finish::Glow:
            // Depth rather than sun sets the tone: from 0.14 at the rim to 0.86 at the highest
            // point, before light and noise.
            return 0.14f + 0.72f * deep + 0.1f * s.light + 0.2f * Fbm(u * 7, v * 5, 3, seed);
    }
    return 0.5f;
}

}  // namespace

// Matches the exact name and throws for an unknown one. The reference points into the static
// table, so Relief may hold on to it.
const Material& MaterialNamed(const std::string& name) {
    for (const Material& m : Materials)
        if (name == m.name) return m;
    throw std::runtime_error("no material " + name);
}

// Distance from each pixel on the chosen side to the nearest pixel on the other; pixels on the
// other side get 0. It is measured between centres, so the first pixel within the edge has 1.
// Values are exact up to reach and capped just beyond it. The picture's border does not count as
// an edge.
Field DistanceTo(const Field& mask, bool inside, float reach) {
    const int w = mask.w, h = mask.h;
    const float far = std::min(reach + 1, float(w + h));
    Field out(w, h, far);
    for (int y = 0; y < h; y++) {  // first to the nearest in the same column
        const float *cover = &mask.At(0, y), *above = &out.At(0, std::max(0, y - 1));
        float* steps = &out.At(0, y);
        for (int x = 0; x < w; x++) {
            const float open = float((cover[x] > 0.5f) == inside);
            steps[x] = std::min(above[x] + 1, far) * open;
        }
    }
    // The first pass only knew what lies above; this one brings in what lies below.
    for (int y = h - 2; y >= 0; y--) {
        const float* below = &out.At(0, y + 1);
        float* steps = &out.At(0, y);
        for (int x = 0; x < w; x++) steps[x] = std::min(steps[x], below[x] + 1);
    }
    constexpr int few = 32;
    const int farthest = std::min(int(far), w);
    ParallelFor(h, threadsPerPicture, [&](int y) {  // then to the nearest of those columns, for a few places at once
        // The row is copied because the result overwrites it. The padding holds the capped
        // distance, so the reads to both sides need no bounds checks and find nothing near outside
        // the picture.
        std::vector<float> columns(farthest + w + few + farthest, far * far);  // squared, with room on both sides
        float* row = &out.At(0, y);
        for (int x = 0; x < w; x++) columns[farthest + x] = row[x] * row[x];
        for (int x = 0; x < w; x += few) {
            const float* here = &columns[farthest + x];
            float nearest[few];
            std::copy_n(here, few, nearest);
            // A column that many steps aside adds at least steps * steps, so once each place in
            // the block is at or below that, no farther column can improve it and the search
            // stops.
            auto beyond = [&](int steps) {
                int any = 0;
                for (int k = 0; k < few; k++) any |= nearest[k] > steps * steps;
                return any;
            };
            for (int aside = 1; aside < farthest && beyond(aside); aside++)
                for (int k = 0; k < few; k++)
                    nearest[k] = std::min(nearest[k], std::min(here[k - aside], here[k + aside]) + aside * aside);
            for (int k = 0; k < few; k++) nearest[k] = std::sqrt(nearest[k]);
            // The last block may stick out: at a width of 100 it starts at 96 and writes back only
            // 4 places.
            std::copy_n(nearest, std::min(few, w - x), row + x);
        }
    });
    return out;
}

Form FormNamed(const std::string& name) {
    // The index is cast straight to Form, so this order must follow the enum, and the 7 below must
    // grow with the list.
    constexpr const char* names[] = {"rim", "round", "ridge", "sunk", "flat", "wash", "light"};
    for (int i = 0; i < 7; i++)
        if (name == names[i]) return Form(i);
    throw std::runtime_error("no form " + name);
}

namespace {

Field Blown(const Field& mask) {
    Field u = Membrane(mask);
    // The membrane's height grows with the square of a shape's width; the root makes it
    // proportional and the shoulders round. A long strip 20 pixels from edge to middle settles
    // near 200 there and ends near 17.7.
    for (float& p : u.px) p = 1.25f * std::sqrt(p);
    return Blur(std::move(u), 2);
}

Field HeightOf(const Field& depth, Form form, float rim) {
    Field z = depth;
    for (float& p : z.px) {
        // A quarter ellipse that reaches 0.9 of the rim and then stays level: with a rim of 10,
        // depth 5 gives 7.8 and depth 10 or more gives 9. Sunk turns it over, from 10 at the edge
        // down to 1. The rim divides, so it must be above zero.
        float t = std::min(p / rim, 1.0f), bevel = rim * 0.9f * std::sqrt(1 - (1 - t) * (1 - t));
        p = form == Form::Ridge ? 0.75f * p : form == Form::Sunk ? rim - bevel : bevel;
    }
    return Blur(std::move(z), form == Form::Ridge ? 2 : 2.5f);
}

// Everything needed to shade one part during a single LayPart call. Mask, depth and height share
// one size and count from the corner of the body's window; only at and around are in the picture's
// coordinates.
struct Relief {
    const Material& m;
    Form form;
    Field mask, depth, height;  // cover; distance from the edge inwards; relief
    Window at;                  // where they lie in the whole picture
    Window around;              // with room for a shadow
    int whole;                  // its width, for the scale of textures
    float unit;                 // one hundredth of an icon, in pixels
    uint32_t seed;

    // A fine light along the edge that faces the sun, a shade along the other.
    float EdgeLight(int x, int y) const {
        float d = depth.At(x, y) / unit;
        if (d > 2.2f || m.finish == Finish::Glow || form == Form::Flat) return 0;
        // Depth grows inwards, so on edges facing the upper left both differences are positive and
        // the edge is lit; Sunk reverses that. Where depth grows by one per pixel from a straight
        // top edge, sun is 0.8 and the light 0.24 before it fades.
        float gx = depth.At(x + 2, y) - depth.At(x - 2, y), gy = depth.At(x, y + 2) - depth.At(x, y - 2);
        float sun = (0.6f * gx + 0.8f * gy) / 4;
        return (form == Form::Sunk ? -1 : 1) * (sun > 0 ? 0.3f : 0.16f) * sun * Smooth(2.2f, 0.7f, d);
    }

    Rgba ColourAt(int x, int y, float top) const {
        float u = float(x + at.x0) / whole, v = float(y + at.y0) / whole;
        if (form == Form::Wash) {  // light blooms in the middle, as on the ground of an item frame
            float dx = float(x + at.x0 - around.x0) / around.w - 0.5f,
                  dy = float(y + at.y0 - around.y0) / around.h - 0.46f;
            // The tone is 0.62 a little above the middle and falls to about 0.05 half a width
            // aside. Neither height nor normal is used here.
            return m.ramp.At(0.62f - 1.15f * std::sqrt(dx * dx + dy * dy) + 0.05f * Fbm(u * 7, v * 7, 4, seed));
        }
        Surface s = SurfaceAt(height, x, y);
        // Adds a slight fall of light over the picture, from +0.06 at the top to -0.06 one picture
        // width further down.
        float tone = ToneOf(m.finish, s, u, v, height.At(x, y) / top, seed) + 0.12f * (0.5f - v) + EdgeLight(x, y);
        Rgba c = m.ramp.At(tone);
        float below = 0.62f * s.nx + 0.55f * s.ny;  // cool light comes from there
        if (m.finish == Finish::Glow || below <= 0.5f) return c;
        return Lerp(c, Lerp(m.ramp.At(0.6f), Rgb(0x88b0e0), 0.35f), 0.5f * Smooth(0.5f, 0.9f, below));
    }

    void Paint(Image& canvas) const {
        // Starting at 1 avoids dividing by zero for the level forms, whose height is zero
        // throughout.
        float top = 1;
        for (float h : height.px) top = std::max(top, h);
        EachWithin(canvas, at, [&](int x, int y, Rgba& below) {
            float cover = mask.At(x, y);
            if (cover > 0) below = Over(ColourAt(x, y, top) * cover, below);
        });
    }
};

// The soft shadow on what lies below.
void DropShadow(Image& canvas, const Field& mask, Window at, float unit) {
    const Field shade = Blur(mask, 2.2f * unit);
    // Moves the shadow to the lower right, away from the sun. The window is a copy, so the
    // caller's stays put.
    at.x0 += int(1.6f * unit), at.y0 += int(2.2f * unit);
    EachWithin(canvas, at, [&](int x, int y, Rgba& below) {
        float shadow = 0.55f * shade.At(x, y);
        // Blue is dimmed less, which cools the shadow. The factor 1 leaves alpha alone, so the
        // shadow darkens what is there but adds no cover.
        below *= Rgba{1 - shadow, 1 - shadow, 1 - shadow * 0.85f, 1};
    });
}

// The ink line around the shape.
void DrawLine(Image& canvas, const Field& mask, Window at, Rgba ink, float width) {
    const Field away = DistanceTo(mask, false, width + 1);
    EachWithin(canvas, at, [&](int x, int y, Rgba& below) {
        // Away is zero inside the shape, so the ink also fills the body, and no gap shows under
        // soft edges once the body is painted on top. With a width of 2, distance 1 is solid, 2 is
        // half and 3 is clear.
        float cover = Clamp01(width - away.At(x, y) + 0.5f);
        if (cover > 0) below = Over(ink * cover, below);
    });
}

// White-hot within, coloured around, laid over everything without a line.
void LayLight(Image& canvas, const Field& whole, const Material& m, float reach) {
    // The margin gives the halo room to spread; what falls outside the picture is cut off before
    // the blurs.
    const Window at = Clipped(WindowOf(whole, int(2 * reach) + 3), whole);
    const Field mask = CutOut(whole, at), halo = Blur(mask, reach), core = Blur(mask, reach * 0.2f);
    EachWithin(canvas, at, [&](int x, int y, Rgba& below) {
        float strength = Clamp01(1.3f * halo.At(x, y)), hot = core.At(x, y);
        below = Over(m.ramp.At(0.45f + 0.2f * strength) * (0.8f * strength), below);
        // The core goes on after the halo, or the halo would tint it.
        below = Over(m.ramp.At(0.95f) * hot, below);
    });
}

}  // namespace

// The rim is given in units and the unit in pixels, so their product is the bevel's width in
// pixels. An empty mask leaves the canvas unchanged for every form that reaches the relief.
void LayPart(Image& canvas, const Field& whole, Form form, const Material& m, float rim, uint32_t seed, float unit) {
    if (form == Form::Light) return LayLight(canvas, whole, m, rim * unit);
    Window around = WindowOf(whole, int(9 * unit));
    if (around.w == 0) return;
    // Rounds up, so 70 becomes 96. Multiples of 32 can be halved five times, which takes widths up
    // to 768 down to the 24 at which Membrane solves thoroughly.
    around.w = (around.w + 31) / 32 * 32, around.h = (around.h + 31) / 32 * 32;  // the membrane halves them
    const Field mask = CutOut(whole, around);
    const bool glows = m.finish == Finish::Glow;
    if (form != Form::Flat && !glows) DropShadow(canvas, mask, around, unit);

    // The margin leaves room for the ink line and for the neighbours read while shading, which lie
    // up to two pixels away in EdgeLight.
    const Window body = WindowOf(mask, int(unit) + 3);
    Relief r{m, form, CutOut(mask, body), {}, {}, body, around, whole.w, unit, seed};
    // The body was measured within the cut-out, so its corner is moved into the picture's
    // coordinates here. The local body stays as it was, since the cuts below still need it.
    r.at.x0 += around.x0, r.at.y0 += around.y0;
    const Rgba ink = Lerp(Rgb(m.ramp.tone[0]), Rgb(0x140c18), glows ? 0.0f : 0.45f);
    if (form != Form::Flat) DrawLine(canvas, r.mask, r.at, ink, 0.95f * unit);
    // EdgeLight ends at 2.2 units and looks two pixels further, so depth must be right up to
    // there. A ridge rises to its middle and needs the full distance; a short reach spares the
    // search elsewhere.
    const float edge = glows ? 0 : 2.2f * unit + 3;  // as far as the light along it reaches inwards
    r.depth = DistanceTo(r.mask, true,
                         form == Form::Ridge   ? Everywhere
                         : form == Form::Round ? edge
                                               : std::max(edge, rim * unit));
    // Level forms get a height of zero. Round is blown from the padded mask, whose sides can be
    // halved, and cut down to the body only afterwards.
    if (form == Form::Flat || form == Form::Wash)
        r.height = Field(body.w, body.h);
    else if (form == Form::Round)
        r.height = CutOut(Blown(mask), body);
    else
        r.height = HeightOf(r.depth, form, rim * unit);
    // Comes last so that the body covers the ink and shadow beneath it.
    r.Paint(canvas);
}

// Takes the picture by value and returns the changed copy. Its alpha serves as the mask for the
// outline.
Image Inked(Image picture, float width, Rgba ink) {
    Field solid(picture.w, picture.h);
    for (size_t i = 0; i < solid.px.size(); i++) solid.px[i] = picture.px[i][3];
    // Leaves room for a line thickened by 0.35 of its width and for its soft edge: at width 10
    // that is 14 pixels, against a reach of 15.
    const float reach = 1.4f * width + 1;
    const Window around = WindowOf(solid, int(reach) + 1);
    const Field away = DistanceTo(CutOut(solid, around), false, reach);
    EachWithin(picture, around, [&](int x, int y, Rgba& place) {
        float off = away.At(x, y), heavy = width;
        if (off > reach) return;
        if (off > 0) heavy *= 1 + 0.35f * Noise((x + around.x0) * 0.02f, (y + around.y0) * 0.02f, 5);  // as a brush's
        // The picture goes over the ink, not under it, so the line shows outside the shape and
        // through its half-clear edge pixels.
        place = Over(place, ink * Clamp01(heavy - off + 0.5f));
    });
    return picture;
}

}  // namespace Veltrane::Scenery
