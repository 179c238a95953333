/*
 * Keeps the regions in one constant table and derives their cursed forms on demand. Regions hands
 * out the whole table and RegionNamed looks up a single row; both return references into it, so
 * nothing is copied until Cursed makes its own Region. Cursed first pulls the palettes towards a
 * mood's ramp, then swaps sky, air, trees and ground by rules that depend on the omen. Several of
 * its steps read the untouched day region while the copy is already changed, so their order
 * matters.
 */
#include "Regions.h"

#include <stdexcept>

namespace Veltrane::Scenery {

namespace {

// The tones of a ramp run from darkest to brightest, and Cursed relies on tone 2 being the middle
// one. These ramps are constexpr, so they are ready before the table below is built from them.
constexpr Ramp Bark{{0x2a1d1c, 0x4f3830, 0x7d5d48, 0xb08d67, 0xe5cda0}};
constexpr Ramp Cane{{0x163a2c, 0x2f6b45, 0x6aa355, 0xb5cf74, 0xf2f2b0}};
// Shared between regions: a change here shows in the plants, leaves and tufts of bamboo, the tufts
// of lake and the leaves of ghost.
constexpr Ramp LeafRamp{{0x103a36, 0x1c5f4b, 0x3d9560, 0x98c868, 0xf0f2a0}};
constexpr Ramp Pink{{0x7a2f4a, 0xb5526d, 0xe88fa0, 0xffc9cc, 0xfff2ee}};
// Fills the leaf slot of the bare trees in volcano, swords and demon.
constexpr Ramp FireRamp{{0x4a1418, 0x93291f, 0xd8552a, 0xf9a03c, 0xffe28c}};
constexpr Ramp SnowRamp{{0x5f87ac, 0x8fb6d2, 0xc4dfec, 0xeff8fb, 0xffffff}};
constexpr Ramp Lacquer{{0x3a1218, 0x7c2222, 0xb23a2c, 0xdc6a45, 0xffc08a}};
constexpr Ramp Teal{{0x10283a, 0x1d4d63, 0x2f7f8c, 0x6fb9b0, 0xd8f0d0}};
constexpr Ramp GoldTile{{0x3a2010, 0x7c4a18, 0xc98a28, 0xf2c558, 0xfff3c0}};
constexpr Ramp DarkTile{{0x14121c, 0x2a2636, 0x463f56, 0x746a86, 0xb8aec4}};
// Bare ground of bamboo, lake and jungle alike; give a region its own ramp if only one of them
// should change.
constexpr Ramp Earth{{0x4c3c2c, 0x84683c, 0xbc9c60, 0xe4cc94, 0xfff4d0}};
constexpr Ramp WhiteCloud{{0x86aec4, 0xb4d4dc, 0xe4efe9, 0xfffaf0, 0xffffff}};

// clang-format off
const std::vector<Region> AllRegions = {
    {"bamboo", {0x4fa5b5, 0xa6dccb, 0xfbf0c4, 0.62f, 0.21f, 0.085f}, WhiteCloud,
     {{0x16393d, 0x2f6360, 0x64968a, 0xbfcb9c, 0xfdf3c8}}, LeafRamp, 0xe2f1d6, {105, 0.36f, 48, 0.62f},
     Grove::Bamboo, {Cane, LeafRamp}, Landmark::Pavilion, {2, Teal, Lacquer},
     {Soil::Turf, {{0x1d4a36, 0x3c7a48, 0x7fae5c, 0xcfd48a, 0xf6eeb8}}, 0, Earth, Dab::Grass, LeafRamp, 1}, Air::Leaves, 0xf4ffb0, 11, {Sculpture::Lantern, Sculpture::Lantern},
     {Paving::Flags, {{0x54402c, 0x907048, 0xc4a46c, 0xe8d09c, 0xfff4d0}}, Rail::Fence}},
    {"lake", {0x3d6fa8, 0x93b9d8, 0xffdcc0, 0.32f, 0.22f, 0.10f}, {{0x7f8fc0, 0xb0bcdc, 0xead6dc, 0xfff0e0, 0xffffff}},
     {{0x22335c, 0x40608a, 0x7a9cb0, 0xd4cfb8, 0xfff0d0}}, {{0x17404a, 0x28706a, 0x58a084, 0xb0cc90, 0xf6f0b4}}, 0xf3e2dc,
     {120, 0.4f, 52, 0.5f}, Grove::Blossom, {Bark, Pink}, Landmark::Pagoda, {5, Teal, Lacquer},
     {Soil::Water, {{0x173a66, 0x2c6690, 0x5fa0b8, 0xb4dcd8, 0xfff6e0}}, 0, Earth, Dab::Grass, LeafRamp, 0}, Air::Petals, 0xffd0dc, 22, {},
     {Paving::Tiles, {{0x3c4468, 0x747c98, 0xb4b0b8, 0xe4dcd0, 0xfff8ec}}, Rail::Balustrade, Flood::Water}},
    {"volcano", {0x2a1226, 0x8a2a24, 0xffa040, 0.55f, 0.42f, 0}, {{0x30141e, 0x5e2222, 0xa8402a, 0xf08a40, 0xffd888}},
     {{0x140a14, 0x2c161e, 0x54282a, 0xa04c34, 0xffa458}}, {{0x2c0c10, 0x5e1a14, 0xb03c18, 0xff8a28, 0xffe080}}, 0xc4502c,
     {150, 0.62f, 60, 0}, Grove::Bare, {{{0x120a10, 0x281820, 0x452a2c, 0x7c4a3c, 0xd89060}}, FireRamp}, Landmark::Forge, {},
     {Soil::Basalt, {{0x120a12, 0x2c1a22, 0x553638, 0x8c5c50, 0xd8a080}}, 0xff7a20, {}, Dab::Grass, {}, 0}, Air::Embers, 0xffa040, 33, {Sculpture::Rocks, Sculpture::Rocks},
     {Paving::Flags, {{0x18141c, 0x3c3440, 0x686068, 0x9c8c88, 0xe0c0a4}}, Rail::Chains, Flood::Lava}},
    {"desert", {0x3f86b0, 0xf2cf98, 0xffe9b8, 0.74f, 0.26f, 0.075f}, {{0xd8a070, 0xecc490, 0xfbe2b8, 0xfff4dc, 0xffffff}},
     {{0x5a2a2c, 0x97503a, 0xcf8850, 0xf2c480, 0xfff0c0}}, {{0x74482c, 0xa87a3e, 0xd0a858, 0xe8d088, 0xfff0c0}}, 0xf8dca8,
     {170, 0.3f, 66, 0.25f}, Grove::Palm, {Bark, {{0x2a4a2c, 0x4c7a38, 0x84a84c, 0xc8cc70, 0xf8f0b0}}}, Landmark::Ruins,
     {3, GoldTile, {{0x54301c, 0x94603a, 0xcc9660, 0xecc890, 0xfff0d0}}},
     {Soil::Sand, {{0x8a5230, 0xc08648, 0xe6b870, 0xf8dca0, 0xfff4d0}}, 0, {}, Dab::Grass, {{0x6a5a2c, 0x947c3c, 0xb8a050, 0xdcc878, 0xf8f0b0}}, 0.2f},
     Air::Clear, 0xfff0c0, 44, {Sculpture::Ribs, Sculpture::Rocks},
     {Paving::Flags, {{0x44404c, 0x7c7478, 0xb0a8a0, 0xdcd4c0, 0xfff8e4}}}},
    {"swords", {0x2c2840, 0x96546a, 0xffb98a, 0.62f, 0.40f, 0.12f, 0xffd0a0}, {{0x4c3a5c, 0x7c5468, 0xbc7c78, 0xf0b490, 0xffe4c0}},
     {{0x201a30, 0x443850, 0x786070, 0xc09a8c, 0xffdcb4}}, {{0x2c2430, 0x504046, 0x846a5c, 0xb89a78, 0xf0d8a8}}, 0xd89a88,
     {100, 0.5f, 46, 0.2f}, Grove::Bare, {{{0x1c1420, 0x36283a, 0x5a4450, 0x907068, 0xe0b090}}, FireRamp}, Landmark::Sword, {},
     {Soil::Turf, {{0x2c2030, 0x5a4048, 0x92685c, 0xc8987c, 0xf4d0a4}}, 0, {{0x241c2c, 0x4c4450, 0x847478, 0xbca49c, 0xf4dcc4}}, Dab::Grass, {{0x3a2834, 0x66483e, 0x9c7450, 0xcca470, 0xf6dca0}}, 0.6f},
     Air::Fireflies, 0xffc890, 55, {Sculpture::Sword, Sculpture::Sword},
     {Paving::Flags, {{0x3c2c34, 0x746064, 0xb09c90, 0xdcc8b0, 0xfff0d8}}}},
    {"ice", {0x2c5c9c, 0x86bce0, 0xe8f4f8, 0.28f, 0.26f, 0.07f}, {{0x7ca4cc, 0xacd0e4, 0xdcf0f6, 0xf8fcfe, 0xffffff}},
     {{0x1c3c6c, 0x3a6c9c, 0x74a8c8, 0xc0e0ec, 0xffffff}}, SnowRamp, 0xe2f2fa, {120, 0.75f, 54, 0.6f},
     Grove::Pine, {{{0x22283c, 0x404a60, 0x6c7888, 0xa8b4bc, 0xf0f6fa}}, {{0x1c4658, 0x3c7484, 0x8cb8c0, 0xdcf0f4, 0xffffff}}},
     Landmark::IceSword, {3, {{0x1c2c50, 0x34588c, 0x6c9cc8, 0xc8e4f4, 0xffffff}}, {{0x28304c, 0x485878, 0x7c90a8, 0xb8ccd8, 0xf4fafc}}},
     {Soil::Snow, SnowRamp, 0, {}, Dab::Grass, {{0x5c8cac, 0x88b4cc, 0xb8d8e4, 0xe4f4f8, 0xffffff}}, 0.12f}, Air::Snow, 0xffffff, 66, {Sculpture::Crystals, Sculpture::Sword},
     {Paving::Flags, {{0x182444, 0x34507c, 0x587ca8, 0x94b8d4, 0xf0faff}}}},
    {"ghost", {0x0a1c2c, 0x1c5058, 0x6cb49c, 0.66f, 0.30f, 0.10f, 0xd4ffe4}, {{0x143840, 0x28605c, 0x4c9484, 0x90ccac, 0xdcf8d8}},
     {{0x0a1c28, 0x1a3c44, 0x34645f, 0x68a088, 0xc0e8c0}}, {{0x10302c, 0x1c5044, 0x347c60, 0x70b084, 0xc8f0b8}}, 0x5ca890,
     {95, 0.42f, 46, 0.4f}, Grove::Bare, {{{0x0a141c, 0x182c34, 0x30504e, 0x588478, 0xa8d8b8}}, LeafRamp}, Landmark::Gate,
     {1, DarkTile, {{0x101c24, 0x24383c, 0x40605a, 0x709484, 0xc0e0c4}}, 0xa8c8a0, 0xa0ffd0},
     {Soil::Turf, {{0x0c2428, 0x1c4440, 0x3a7064, 0x74a88c, 0xc4e8c0}}, 0, {{0x101c28, 0x28404c, 0x587874, 0x90b4a0, 0xd4f0d0}}, Dab::Grass, {{0x0c2c2c, 0x1c504a, 0x3c8070, 0x78b494, 0xccf0c8}}, 0.8f},
     Air::Fireflies, 0x90ffd0, 77, {Sculpture::Grave, Sculpture::Lantern},
     {Paving::Flags, {{0x141c2c, 0x344454, 0x607880, 0x98b4ac, 0xd8f0dc}}, Rail::Fence}},
    {"jungle", {0x2c8c94, 0x9cdcb4, 0xf8f8c0, 0.42f, 0.34f, 0}, {{0x74b0a4, 0xa8d4bc, 0xdcf0d0, 0xf8fce8, 0xffffff}},
     {{0x14302c, 0x2c5844, 0x5c8c5c, 0xa8b878, 0xf0eab0}}, {{0x0c3428, 0x185c38, 0x349048, 0x90c850, 0xf0f890}}, 0xcfeec0,
     {150, 0.38f, 58, 0.8f}, Grove::Leafy, {Bark, {{0x0c3c30, 0x186440, 0x309850, 0x88cc58, 0xecf89c}}}, Landmark::Pagoda,
     {3, {{0x1c2c20, 0x345438, 0x5c8450, 0x9cb874, 0xe4e8b4}}, {{0x2c2c28, 0x54544a, 0x84826c, 0xb8b494, 0xeeeacc}}},
     {Soil::Turf, {{0x103c2c, 0x2a6c3c, 0x60a04c, 0xb4cc70, 0xf0f0a8}}, 0, Earth, Dab::Grass, {{0x0c3c30, 0x186440, 0x309850, 0x88cc58, 0xecf89c}}, 1.3f},
     Air::Fireflies, 0xf0ff90, 88, {},
     {Paving::Planks, {{0x34241c, 0x68482c, 0xa07c4c, 0xccac74, 0xf4e4b0}}, Rail::Fence, Flood::Water}},
    {"demon", {0x140820, 0x5c1848, 0xe04858, 0.64f, 0.32f, 0.13f, 0xff8878}, {{0x280c30, 0x501848, 0x8c2c58, 0xd8586c, 0xffb0a0}},
     {{0x100820, 0x2c1840, 0x583060, 0xa05480, 0xffa8a8}}, {{0x300c28, 0x641838, 0xa82c44, 0xe8605c, 0xffb898}}, 0x8c2858,
     {80, 0.7f, 48, 0}, Grove::Bare, {{{0x0c0614, 0x201028, 0x402040, 0x78386c, 0xe088a8}}, FireRamp}, Landmark::Gate,
     {1, DarkTile, {{0x180818, 0x401028, 0x701c34, 0xa83848, 0xf08880}}, 0xc87858, 0xff6060},
     {Soil::Basalt, {{0x100818, 0x28142c, 0x4c2848, 0x805078, 0xd098b0}}, 0xff3c6c, {}, Dab::Grass, {}, 0}, Air::Embers, 0xff6c8c, 99, {Sculpture::Rocks, Sculpture::Rocks},
     {Paving::Tiles, {{0x140c20, 0x342844, 0x5c4c6c, 0x907c98, 0xd8b8c8}}, Rail::Chains, Flood::Lava}},
    {"heaven", {0x5c94d8, 0xc4dcf4, 0xffeccc, 0.36f, 0.2f, 0.1f, 0xfff8dc}, {{0xb0b4dc, 0xd8d4ec, 0xf8ece8, 0xfffaec, 0xffffff}},
     {{0x5c6c9c, 0x8ca0c0, 0xbccfd4, 0xf0e8cc, 0xfffcec}}, {{0x2c7c7c, 0x58ac94, 0x98d0a4, 0xdcecb4, 0xfffce0}}, 0xfff4e4,
     {95, 0.34f, 46, 0.45f}, Grove::Blossom, {{{0x5c4a48, 0x8c7868, 0xbca890, 0xe4d8c0, 0xffffff}}, {{0xb07cac, 0xd8a4c4, 0xf4ccd8, 0xffecec, 0xffffff}}},
     Landmark::Pagoda, {3, GoldTile, {{0x8c5848, 0xc49880, 0xecd4c0, 0xfcf0e4, 0xffffff}}, 0xffd060},
     {Soil::Tiles, {{0x7c90b8, 0xa8bcd4, 0xd4e0e4, 0xf8f0dc, 0xffffff}}, 0, {{0x8c6430, 0xc0903c, 0xe8c060, 0xfce8a0, 0xffffff}}, Dab::Grass, {}, 0}, Air::Petals, 0xfff0b0, 110, {Sculpture::Lantern, Sculpture::Lantern},
     {Paving::Tiles, {{0x2c4870, 0x54809c, 0x84b0b4, 0xc8e0d0, 0xfffff4}}, Rail::Balustrade, Flood::Clouds}},
};
// clang-format on

}  // namespace

// The table has static storage, so the reference and the rows in it stay valid until the program
// ends. Code that runs during another file's static initialisation must not rely on it being
// filled yet.
const std::vector<Region>& Regions() {
    return AllRegions;
}

const Region& RegionNamed(const std::string& name) {
    for (const Region& r : AllRegions)
        if (name == r.name) return r;
    throw std::runtime_error("no region " + name);
}

namespace {

uint32_t HexOf(Rgba c) {
    // Clamping comes before the cast, because turning a negative float into an unsigned integer is
    // undefined. Adding 0.5 rounds to the nearest step: 0.5 gives 128, or 0x80. Alpha is dropped.
    auto byte = [](float v) { return uint32_t(Clamp01(v) * 255 + 0.5f); };
    return byte(c[0]) << 16 | byte(c[1]) << 8 | byte(c[2]);
}

// A mood recolours by lightness and leaves a share of the place's own hue.
struct Mood {
    Ramp ramp;
    // The strength is the share taken from the mood's ramp, the rest staying with the place's own
    // colour. The light dims both that colour and the place where the ramp is read.
    float strength, light;
    uint32_t Of(uint32_t hex) const {
        Rgba c = Rgb(hex);
        // The weights add up to 1, so white has lightness 1. Under Blood the grey 0x808080 has
        // about 0.50, the ramp is read at 0.50 * 0.68 = 0.34, and the result is 72% of that tone
        // and 28% of the dimmed grey.
        float lightness = 0.3f * c[0] + 0.55f * c[1] + 0.15f * c[2];
        return HexOf(Lerp(ScaleRgb(c, light), ramp.At(lightness * light), strength));
    }
    // Works in place, tone by tone. A second call dims and tints again, so each ramp should pass
    // through here once.
    void Apply(Ramp& r) const {
        for (uint32_t& tone : r.tone) tone = Of(tone);
    }
};

constexpr Mood Blood{{{0x0c0614, 0x34102c, 0x84203c, 0xd8584c, 0xffc0a0}}, 0.72f, 0.68f};
// Cold, so that the way stands out from a red land, and red warnings from the way.
constexpr Mood Moonlit{{{0x100c20, 0x342c50, 0x68587c, 0xb08c9c, 0xffd0c0}}, 0.85f, 0.72f};
constexpr Mood Ash{{{0x0e0a0e, 0x2c2224, 0x5e4c44, 0xa48c74, 0xf0dcb8}}, 0.8f, 0.68f};

}  // namespace

// Takes a day region and returns a changed copy. Landmark, sculptures, rails and flood stay as
// they are by day. Passing a region that is already cursed would darken its colours a second time.
Region Cursed(const Region& day, Omen omen) {
    Region r = day;
    r.omen = omen;
    // Without an omen the copy goes back with its colours and shapes untouched.
    if (omen == Omen::None) return r;
    bool blood = omen == Omen::BloodMoon;
    const Mood& mood = blood ? Blood : Ash;
    for (Ramp* ramp : {&r.cloud, &r.stone, &r.plants, &r.tree.bark, &r.tree.leaves, &r.house.roof, &r.house.wall,
                       &r.ground.ramp, &r.ground.bare, &r.ground.tufts})
        mood.Apply(*ramp);
    // The way gets its own mood instead of the one used for the rest, which keeps it apart from
    // the ground it crosses.
    Moonlit.Apply(r.way.stone);
    Mood night = mood;  // bright ground sinks deeper, or the fight would stand on plain pink
    Rgba middle = Rgb(day.ground.ramp.tone[2]);
    // Caps the light so that the middle ground tone is read at 0.4 of the ramp or lower. The cap
    // takes effect above a lightness of 0.4 / 0.68 = 0.59: the tiles of heaven, at about 0.87, get
    // a light of 0.46 instead of 0.68.
    night.light = std::min(mood.light, 0.4f / (0.3f * middle[0] + 0.55f * middle[1] + 0.15f * middle[2]));
    // The loop above has recoloured this ramp already, so it is taken afresh from the day;
    // otherwise both moods would pile up on it.
    r.ground.ramp = day.ground.ramp;
    night.Apply(r.ground.ramp);
    // Mist is dimmed twice, by 0.62 here and by the mood's light inside Of, so its own colour
    // keeps about 0.42 of its brightness.
    r.mist = mood.Of(HexOf(ScaleRgb(Rgb(r.mist), 0.62f)));
    // The whole sky is replaced except for sunX, which leaves the sun or moon where the region's
    // composition has it.
    r.sky = blood ? Sky{0x0e0618, 0x421030, 0xb43c40, day.sky.sunX, 0.25f, 0.15f, 0xff6450}
                  : Sky{0x16121a, 0x56302a, 0xf48c40, day.sky.sunX, 0.3f, 0.06f, 0xffb478};
    r.house.lamp = blood ? 0xff5040 : 0xff9838;
    r.glow = blood ? 0xff5c58 : 0xff9840;
    // Petals and snow go on falling under a blood moon; in the other cases embers take their
    // place.
    r.air = blood && (day.air == Air::Petals || day.air == Air::Snow) ? day.air : Air::Embers;
    if (blood && r.grove == Grove::Leafy) r.grove = Grove::Maple;
    // Ash strips the trees of each grove but bamboo, while the blood moon changes leafy groves
    // alone, into maples.
    if (!blood && r.grove != Grove::Bamboo) r.grove = Grove::Bare;
    // Must run before the glow is set below: turf and water burnt to basalt here then get glowing
    // ground as well, while sand keeps its soil and its glow by day.
    if (!blood && (r.ground.soil == Soil::Turf || r.ground.soil == Soil::Water)) r.ground.soil = Soil::Basalt;
    if (r.ground.soil == Soil::Basalt || r.ground.soil == Soil::Snow || r.ground.soil == Soil::Tiles)
        r.ground.glow = blood ? 0xff2c50 : 0xff7820;
    // Half the plants on the peaks are gone: a cover of 0.62 becomes 0.31.
    r.peaks.cover *= 0.5f;
    return r;
}

}  // namespace Veltrane::Scenery
