/*
 * Paints free-standing things such as swords, lanterns and graves from a fixed table of SVG
 * outlines. PaintSculpture finds the design of the wanted kind, sizes the picture by its
 * proportions and lays its parts one after another onto the same image, each cut out by a mask.
 * StuffOf finds the material of a part: stone and glow are built from the caller's quarry, other
 * names are looked up. Nothing is kept between calls.
 */
#include "Sculptures.h"

#include "Relief.h"
#include "Vector.h"

namespace Veltrane::Scenery {

namespace {

// Closed outlines joined in one path share a material, form and rim: the last carving of the forge
// holds seven of them.
struct Carving {
    const char* material;  // "stone" and "glow" come from the quarry
    Form form;
    float rim;
    // y runs down from 0 at the top to the height of the design, where the foot stands. What
    // leaves the box, like the silk of the ice sword from -4 to 104, is cut off at the picture's
    // edge.
    const char* path;  // in a box 100 wide
};

// Parts are listed from back to front, since later ones are laid over earlier ones.
struct Design {
    Sculpture kind;
    // Measured in the same units as the width of 100, so 380 makes the sword 3.8 times as tall as
    // wide.
    float height;  // of the box
    std::vector<Carving> parts;
};

// clang-format off
const std::vector<Design> Designs = {
    {Sculpture::Sword, 380, {
        {"steel", Form::Ridge, 3, "M33 108 L35 196 L40 204 L36 212 L39 380 H61 L63 290 L58 281 L64 272 L67 108 Z"},
        {"leather", Form::Rim, 3, "M42 26 H58 L60 98 H40 Z"},
        {"bronze", Form::Rim, 2, "M40 42 H60 V47 H40 Z M39 60 H61 V65 H39 Z M39 78 H61 V83 H39 Z"},
        {"bronze", Form::Rim, 4, "M50 90 C62 90 70 98 80 94 C86 91 88 86 87 80 C100 92 96 114 76 118 C66 120 58 126 50 140 C42 126 34 120 24 118 C4 114 0 92 13 80 C12 86 14 91 20 94 C30 98 38 90 50 90 Z"},
        {"bronze", Form::Rim, 3, "M50 2 C56 8 68 10 68 20 C68 28 60 30 50 30 C40 30 32 28 32 20 C32 10 44 8 50 2 Z"},
        {"glow", Form::Round, 2, "M50 100 L58 111 L50 124 L42 111 Z"}}},
    {Sculpture::IceSword, 150, {
        {"ice", Form::Ridge, 3, "M4 150 L0 108 L14 82 L28 110 L28 150 Z M72 150 L74 104 L88 78 L100 112 L96 150 Z"},
        {"steel", Form::Ridge, 3, "M43 36 L45 150 H55 L57 36 Z"},
        {"bluesilk", Form::Rim, 2, "M46 9 H54 L55 31 H45 Z"},
        {"gold", Form::Rim, 2, "M50 28 C56 28 60 32 65 30 C68 28 69 26 68 23 C75 29 73 40 63 42 C58 43 54 46 50 52 C46 46 42 43 37 42 C27 40 25 29 32 23 C31 26 32 28 35 30 C40 32 44 28 50 28 Z"},
        {"gold", Form::Rim, 2, "M50 0 C53 3 58 4 58 8 C58 12 54 12 50 12 C46 12 42 12 42 8 C42 4 47 3 50 0 Z"},
        {"ice", Form::Ridge, 3, "M24 150 L20 92 L38 58 L48 74 L50 104 L56 70 L68 60 L80 96 L76 150 Z"},
        {"whitesilk", Form::Round, 3, "M-4 150 C4 138 20 142 32 140 C46 134 60 142 72 140 C86 136 98 142 104 150 Z"}}},
    {Sculpture::Forge, 112, {
        {"stone", Form::Rim, 2, "M4 112 L7 104 H93 L96 112 Z M14 104 L17 97 H83 L86 104 Z"},
        {"fire", Form::Round, 3, "M28 46 C20 36 30 30 28 20 C35 23 37 28 39 31 C38 18 48 14 50 0 C52 14 62 18 61 31 C63 28 65 23 72 20 C70 30 80 36 72 46 Z"},
        {"stone", Form::Round, 2, "M44 82 H56 L54 92 L57 98 H43 L46 92 Z M26 74 C18 82 27 90 20 98 H33 C33 92 36 88 40 82 Z M74 74 C82 82 73 90 80 98 H67 C67 92 64 88 60 82 Z"},
        {"bronze", Form::Rim, 2, "M22 62 C8 62 10 42 4 30 H13 C17 40 15 53 24 54 Z M78 62 C92 62 90 42 96 30 H87 C83 40 85 53 76 54 Z"},
        {"stone", Form::Round, 3, "M24 48 H76 C88 66 76 88 50 88 C24 88 12 66 24 48 Z"},
        {"bronze", Form::Rim, 2, "M18 42 H82 L79 50 H21 Z"},
        {"fire", Form::Flat, 2, "M43 76 V66 C43 57 57 57 57 66 V76 Z M27 60 H37 V62 H27 Z M27 65 H37 V67 H27 Z M29 70 H37 V72 H29 Z M63 60 H73 V62 H63 Z M63 65 H73 V67 H63 Z M63 70 H71 V72 H63 Z"}}},
    {Sculpture::Ribs, 78, {
        {"bone", Form::Round, 3, "M6 78 C-4 40 14 8 46 4 C24 18 16 44 20 78 Z M30 78 C22 50 34 22 62 14 C46 28 40 50 44 78 Z"},
        {"bone", Form::Round, 3, "M54 78 C48 56 56 36 78 28 C68 40 64 56 68 78 Z M76 78 C74 62 80 48 94 42 C88 52 86 64 88 78 Z"}}},
    {Sculpture::Crystals, 104, {
        {"ice", Form::Ridge, 3, "M8 104 L0 66 L14 44 L30 70 L32 104 Z M66 104 L68 64 L84 38 L100 68 L92 104 Z"},
        {"ice", Form::Ridge, 3, "M28 104 L24 44 L46 2 L68 48 L70 104 Z"}}},
    {Sculpture::Lantern, 150, {
        {"stone", Form::Rim, 4, "M36 92 H64 L68 138 H32 Z M22 136 H78 L84 150 H16 Z"},
        {"stone", Form::Rim, 3, "M22 82 H78 L70 96 H30 Z M30 46 H70 V84 H30 Z"},
        {"glow", Form::Flat, 2, "M38 54 H62 V78 H38 Z"},
        {"stone", Form::Round, 3, "M4 46 C24 40 34 24 42 12 H58 C66 24 76 40 96 46 C82 56 18 56 4 46 Z M50 0 A8 8 0 1 1 49.900 0 Z"}}},
    {Sculpture::Grave, 120, {
        {"stone", Form::Rim, 5, "M18 108 L20 34 C22 12 36 2 50 2 C64 2 78 12 80 34 L82 108 Z M8 106 H92 L98 120 H2 Z"},
        {"stone", Form::Sunk, 2, "M34 24 H66 V92 H34 Z"},
        {"paper", Form::Rim, 1, "M41 34 H61 L60 78 L41 76 Z"},
        {"cinnabar", Form::Flat, 1, "M46 40 H56 V43 H46 Z M49 43 H53 V60 H49 Z M44 48 H58 V51 H44 Z M45 60 L56 63 L46 67 L56 71 L55 73 L43 68 L50 64 L44 62 Z"}}},
};
// clang-format on

Material StuffOf(const std::string& name, const Quarry& q) {
    // Both quarry names must be caught before the lookup by name, which knows nothing of the
    // region.
    if (name == "stone") return {"stone", Finish::Stone, q.stone};
    if (name != "glow") return MaterialNamed(name);
    Ramp light;
    for (int i = 0; i < 5; i++) {
        // Goes from the pure glow to four fifths of the way to white: a channel of 128 rises to
        // 153, 178, 204 and 229.
        Rgba c = Lerp(Rgb(q.glow), Rgb(0xffffff), i * 0.2f) * 255;
        // Packs the tone as 0xRRGGBB; the casts drop fractions.
        light.tone[i] = uint32_t(c[0]) << 16 | uint32_t(c[1]) << 8 | uint32_t(c[2]);
    }
    return {"glow", Finish::Glow, light};
}

}  // namespace

Image PaintSculpture(Sculpture kind, int width, const Quarry& quarry) {
    for (const Design& d : Designs) {
        if (d.kind != kind) continue;
        // A width of 340 gives 2; below 102 the floor of 0.6 holds.
        float unit = std::max(0.6f, width / 170.0f);  // lines stay fine beside the painted land
        // Keeps the proportions of the box, so that one scale serves both axes: ribs 250 wide
        // become 195 high.
        Image img(width, int(width * d.height / 100));
        // Counts up with the parts, so that they differ in seed while repeated calls use the same
        // ones; the sword takes 3 to 8.
        uint32_t seed = 3;
        for (const Carving& c : d.parts)
            LayPart(img, SvgMask("<path d=\"" + std::string(c.path) + "\"/>", img.w, img.h, 100), c.form,
                    StuffOf(c.material, quarry), c.rim, seed++, unit);
        return img;
    }
    // None and Rocks have no design and end here with an empty image.
    return {};
}

}  // namespace Veltrane::Scenery
