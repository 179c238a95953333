#include "Sculptures.h"

#include "Relief.h"
#include "Vector.h"

namespace Veltrane::Scenery {

namespace {

struct Carving {
    const char* material;  // "stone" and "glow" come from the quarry
    Form form;
    float rim;
    const char* path;  // in a box 100 wide
};

struct Design {
    Sculpture kind;
    float height;  // of the box
    std::vector<Carving> parts;
};

// clang-format off
const std::vector<Design> Designs = {
    {Sculpture::Sword, 380, {
        {"steel", Form::Ridge, 3, "M36 118 L40 380 H60 L64 118 Z"},
        {"gold", Form::Round, 3, "M12 108 C30 98 70 98 88 108 C92 122 80 126 70 122 H30 C20 126 8 122 12 108 Z"},
        {"leather", Form::Rim, 4, "M41 42 H59 L61 106 H39 Z"},
        {"gold", Form::Round, 3, "M50 8 A19 19 0 1 1 49.900 8 Z"}}},
    {Sculpture::IceSword, 150, {
        {"ice", Form::Ridge, 3, "M4 150 L0 108 L14 82 L28 110 L28 150 Z M72 150 L74 104 L88 78 L100 112 L96 150 Z"},
        {"steel", Form::Ridge, 3, "M43 36 L45 150 H55 L57 36 Z"},
        {"gold", Form::Round, 3, "M26 34 C38 28 62 28 74 34 C76 42 68 44 62 42 H38 C32 44 24 42 26 34 Z"},
        {"bluesilk", Form::Rim, 2, "M45.500 10 H54.500 V33 H45.500 Z"},
        {"gold", Form::Round, 2, "M50 0 A6 6 0 1 1 49.900 0 Z"},
        {"ice", Form::Ridge, 3, "M24 150 L20 92 L38 58 L48 74 L50 104 L56 70 L68 60 L80 96 L76 150 Z"},
        {"whitesilk", Form::Round, 3, "M-4 150 C4 138 20 142 32 140 C46 134 60 142 72 140 C86 136 98 142 104 150 Z"}}},
    {Sculpture::Forge, 112, {
        {"stone", Form::Ridge, 3, "M0 112 L6 52 L14 26 L26 60 L30 112 Z M70 112 L76 56 L90 14 L96 60 L100 112 Z"},
        {"stone", Form::Rim, 4, "M8 112 L18 94 H82 L92 112 Z M16 96 L22 84 H78 L84 96 Z"},
        {"fire", Form::Round, 3, "M30 56 C22 40 34 34 36 20 C43 27 45 30 47 34 C50 22 52 10 57 2 C64 16 80 36 70 56 Z"},
        {"stone", Form::Round, 3, "M20 54 H80 C82 76 68 90 50 90 C32 90 18 76 20 54 Z"},
        {"bronze", Form::Rim, 2, "M15 48 H85 V58 H15 Z"},
        {"fire", Form::Flat, 2, "M30 64 L34 72 L32 80 L36 84 L38 74 L35 64 Z M64 62 L62 74 L66 82 L69 80 L67 72 L70 62 Z M48 62 L46 72 L51 80 L49 88 L53 88 L55 78 L51 70 L53 62 Z"}}},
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
    if (name == "stone") return {"stone", Finish::Stone, q.stone};
    if (name != "glow") return MaterialNamed(name);
    Ramp light;
    for (int i = 0; i < 5; i++) {
        Rgba c = Lerp(Rgb(q.glow), Rgb(0xffffff), i * 0.2f) * 255;
        light.tone[i] = uint32_t(c[0]) << 16 | uint32_t(c[1]) << 8 | uint32_t(c[2]);
    }
    return {"glow", Finish::Glow, light};
}

}  // namespace

Image PaintSculpture(Sculpture kind, int width, const Quarry& quarry) {
    for (const Design& d : Designs) {
        if (d.kind != kind) continue;
        float unit = std::max(0.6f, width / 170.0f);  // lines stay fine beside the painted land
        Image img(width, int(width * d.height / 100));
        uint32_t seed = 3;
        for (const Carving& c : d.parts)
            LayPart(img, SvgMask("<path d=\"" + std::string(c.path) + "\"/>", img.w, img.h, 100), c.form,
                    StuffOf(c.material, quarry), c.rim, seed++, unit);
        return img;
    }
    return {};
}

}  // namespace Veltrane::Scenery
