// The qilin that drank the mountain, and the tiger that slept until the forest grew over it.
#include "Beast.h"
#include "Bits.h"
#include "Dragon.h"
#include "Tiger.h"
#include "Wardens.h"

namespace Veltrane::Figures {

namespace {
const Rgb White = Hex(0xffffff);
}

// Describes the beast as a style with three hooks: coat paints on the trunk, face replaces the
// head and wear adds what lies over the body. They run when the beast is painted, after this
// function has returned, so they capture by value. The nightmare has cooled: grey metal, blue
// flames and crusts of slag.
std::unique_ptr<Creature> MakeMoltenQilin(bool nm) {
    const Rgb scale = nm ? Hex(0xf4e4dc) : Hex(0xa02c2a), gold = nm ? Hex(0x8a8690) : Hex(0xffc84a),
              flame = nm ? Hex(0x4aa0ff) : Hex(0xff8a2a);
    // Designated initialisers have to stay in the order in which BeastStyle declares its fields.
    BeastStyle s{.fur = scale,
                 .belly = nm ? Hex(0xfff6ee) : Hex(0xd8804a),
                 .accent = flame,
                 .eye = {nm ? Hex(0x8ad8ff) : Hex(0xfff07a)},
                 .length = 76,
                 .legs = 58,
                 .bulk = 1.35f,
                 .head = 0.98f,
                 .neck = 14,
                 .tail = TailKind::Flame,
                 .tails = 2,
                 .tailLength = 96,
                 .ruff = false,
                 .hoofs = true,
                 .spirit = flame};
    s.coat = [=](Painter& g, const Xf& t) {
        const Rgb deep = RampOf(scale).deep;
        for (int row = 0; row < 6; row++)
            for (int i = 0; i < 13; i++) {
                // Odd rows are shifted by half a step, 3.7, so the scales overlap like tiles. The
                // grid starts at (-44, -22), and its last row lies at y 10.
                V2 p{-44.f + 7.4f * i + 3.7f * (row & 1), -22.f + 6.4f * row};
                g.Stroke(t * Line({{p.x - 3.6f, p.y - 1}, {p.x, p.y + 3.6f}, {p.x + 3.6f, p.y - 1}}), deep, 0.5f, 1.8f,
                         0.5f, 0.7f);
            }
        // The second and third river start on points of earlier ones, (-28, -8) and (10, -8), so
        // they read as branches. Moving such a point means moving it in both places.
        for (const Path& river :
             {Line({{-40, -16, C}, {-28, -8, C}, {-30, 2, C}, {-16, 8, C}, {-18, 20, C}}, 1),
              Line({{-28, -8, C}, {-12, -12, C}, {-2, -4, C}, {10, -8, C}, {20, 4, C}, {14, 16, C}, {22, 30, C}}, 1),
              Line({{10, -8, C}, {24, -18, C}, {38, -10, C}, {42, 4, C}},
                   1)}) {  // molten metal runs between the scales
            Path p = t * river;
            // The wide, darker band is finished along the whole river before the thin bright core
            // begins. In a single loop each new band would cover the end of the core before it.
            for (size_t i = 0; i + 1 < p.size(); i++) {
                if (!nm) g.Glow(Tube({{p[i], 3}, {p[i + 1], 3}}, 2), gold, 6, 0.5f);
                g.Stroke({p[i], p[i + 1]}, nm ? gold : Hex(0xff9a2a), 5.5f, 5.5f, 5.5f);
            }
            for (size_t i = 0; i + 1 < p.size(); i++)
                g.Stroke({p[i], p[i + 1]}, nm ? Hex(0xb0acb8) : Hex(0xfff0a0), 2.4f, 2.4f, 2.4f);
        }
    };
    // Uses s.eye and therefore copies s as it is here; a later change to the eye would not reach
    // the head.
    s.face = [=](Painter& g, const Cue& c, float jaw) {
        // The jaw never closes below 0.16, so the mouth always stands a little open.
        PaintDragonHead(g,
                        {scale, nm ? Hex(0xfff0e4) : Hex(0xf4b060), flame, s.eye, nm ? Hex(0x9a96a0) : Hex(0xf6d890),
                         Horns::Antlers, false, 0.82f, flame},
                        std::max(jaw, 0.16f), c.time, c.Shut());
    };
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        // The hook may be called for several spots; answering to one paints mane, slag and collar
        // just once.
        if (spot != Spot::Body) return;
        const Rgb core = nm ? Hex(0xbfe6ff) : Hex(0xffe06a);
        // Eight flames from (-22, -22) to (44, -42), growing from about 30 to 56 units. Each
        // flickers twice per unit of time, so the movement closes when time wraps, and the offset
        // by i keeps them from rising together.
        for (int i = 0; i < 8; i++) {  // the flame mane along neck and back
            float t = i / 7.f;
            V2 p = Mix(V2{-22, -22}, V2{44, -42}, t) + V2{0, 4 * std::sin(t * 5)};
            At lean(g, Moved(p) * Turned(-0.75f + 0.2f * t));
            float h = 30 + 26 * t + 7 * std::sin(2 * Pi * (c.time * 2 + i * 0.31f));
            g.Glow(Ellipse({0, -h * 0.4f}, h * 0.3f, h * 0.5f), flame, 9, 0.4f);
            PaintFlame(g, {0, 6}, h, c.time + i * 0.17f, flame);
            g.Flat(Ellipse({0, 1}, 4, 3), core);
        }
        // The sizes come from sines of the index rather than from chance, so every lump and drip
        // keeps its shape from frame to frame.
        if (nm) {  // slag has grown over it and hangs from the belly
            Look slag = LookOf(Hex(0x77727e), 6, 1.8f, 0.3f);
            for (int i = 0; i < 5; i++) {
                V2 p{-48.f + 15 * i, -26 + 3 * std::sin(i * 2.f)};
                float h = 17 + 9 * std::sin(i * 1.7f + 1);
                g.Part({p + V2{-10, 10}, p + V2{-8, -h * 0.5f}, p + V2{-1, -h}, p + V2{8, -h * 0.4f}, p + V2{12, 9},
                        p + V2{1, 14}},
                       slag);
            }
            for (int i = 0; i < 5; i++) {
                V2 p{-18.f + 12 * i, 14};
                g.Part(Tube({{p, 4.4f},
                             {p + V2{0, 9 + 6 * std::sin(i * 2.4f)}, 3},
                             {p + V2{1, 20 + 9 * std::sin(i * 2.4f)}, 0.3f}}),
                       slag);
            }
        }
        Look iron = LookOf(nm ? Hex(0x6a6870) : Hex(0x5a4a4e), 5, 2, 0.35f),
             brass = LookOf(Hex(0xd8a04a), 3, 1.6f);  // the smith's collar and its broken chain
        // Painted after mane and slag, so the collar lies over both.
        g.Part(Tube({{{22, -40}, 8}, {{36, -16}, 9}, {{56, 6}, 8}}), iron, [&] {
            g.Stroke(Line({{20, -42}, {33, -17}, {54, 8}}), iron.ramp.light, 2, 3, 2);
        });
        for (V2 p : {V2{26, -34}, V2{36, -16}, V2{48, -1}}) g.Part(Ellipse(p, 4.4f, 4.4f), brass);
        V2 link{38, -8};
        // Each link hangs from the end of the one before, so the sway adds up down the chain. Even
        // links are wide with a dark hole, odd ones thin as if seen from the side. Four links
        // reach 52 units down.
        for (int i = 0; i < 4; i++) {
            V2 next = link + V2{-3 + 2.5f * std::sin(2 * Pi * c.time + i), 13};
            g.Part(Tube({{link, i & 1 ? 2.4f : 5.2f}, {next, i & 1 ? 2.4f : 5.2f}}), iron, [&] {
                if (!(i & 1)) g.Flat(Ellipse(Mix(link, next, 0.5f), 2.2f, 4.6f), iron.ramp.ink);
            });
            link = next;
        }
    };
    return MakeBeast(s);
}

// One TigerFace colours both the trunk and the head, so they cannot drift apart. The nightmare
// turns the moss red, runs roots through the stripes and wears bark where the other has blossoms.
std::unique_ptr<Creature> MakeMossTiger(bool nm) {
    const Rgb moss = nm ? Hex(0xa02a34) : Hex(0x7fb04a), bark = nm ? Hex(0x4a2c2e) : Hex(0x8a6848);
    const TigerFace face = nm ? TigerFace{Hex(0xc8b4ae), Hex(0xe4d4cc), Hex(0x3a1c22), {Hex(0xff5a3a)}}
                              : TigerFace{Hex(0xf2f3f0), Hex(0xffffff), Hex(0x343a4c), {Hex(0x5affb8)}};
    BeastStyle s{.fur = face.fur,
                 .belly = face.belly,
                 .accent = face.stripe,
                 .eye = face.eye,
                 .length = 94,
                 .legs = 46,
                 .bulk = 1.78f,
                 .head = 1.12f,
                 .neck = 4,
                 .tail = TailKind::Whip,
                 .tailLength = 104,
                 .ruff = false,
                 .claw = nm ? Hex(0xff8a6a) : Hex(0x5ac89a)};
    // Roots are painted after the stripes to lie over them, and go through t like the stripes to
    // follow the trunk.
    s.coat = [=](Painter& g, const Xf& t) {
        TigerStripes(g, t, face.stripe);
        if (nm)  // roots run through the stripes
            for (int i = 0; i < 5; i++)
                g.Stroke(
                    t * Line({{-34.f + 17 * i, -26}, {-40.f + 17 * i, -8}, {-30.f + 17 * i, 6}, {-36.f + 17 * i, 22}}),
                    Hex(0xd8483a), 1, 3.4f, 0.5f);
    };
    s.face = [=](Painter& g, const Cue& c, float jaw) {
        Look root = LookOf(bark, 4, 1.8f, 0.2f), leaf = LookOf(moss, 3, 1.5f);
        // A jaw of at least 0.12 always shows the inside of the mouth, but stays under the 0.2 at
        // which the lower teeth appear.
        PaintTigerHead(g, face, std::max(jaw, 0.12f), c.Shut());
        // Each antler is one part, so its twigs grow out of the branch without an outline between
        // them.
        g.Part({Tube({{{0, -32}, 6}, {{-6, -52}, 4.6f}, {{-20, -66}, 3}, {{-24, -82}, 0}}),
                Tube({{{-8, -54}, 3.4f}, {{4, -66}, 2.4f}, {{4, -78}, 0}}),
                Tube({{{-18, -64}, 2.6f}, {{-32, -64}, 1.8f}, {{-40, -72}, 0}})},
               root);
        g.Part({Tube({{{20, -34}, 4.6f}, {{27, -50}, 3.4f}, {{24, -66}, 0}}),
                Tube({{{26, -48}, 2.6f}, {{37, -56}, 1.6f}, {{38, -66}, 0}})},
               root);
        // These points repeat the tips of the twigs above to within a unit. A twig that moves
        // needs its leaf moved here too.
        for (V2 p : {V2{-24, -82}, V2{4, -79}, V2{-41, -72}, V2{24, -67}, V2{39, -66}}) {
            At here(g, Moved(p) * Turned(0.3f + 0.08f * c.Breath()));
            g.Part(Shape({{0, 4, C}, {-6, -5}, {0, -14, C}, {6, -5}}), leaf);
        }
    };
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        if (spot != Spot::Body) return;
        Look pad = LookOf(moss, 8, 2, 0.35f),
             fern = LookOf(Mix(moss, nm ? Hex(0x601020) : Hex(0x3a7a3a), 0.4f), 4, 1.5f),
             wood = LookOf(bark, 6, 1.8f, 0.3f);
        // The ferns come first so that the moss blanket can cover their roots.
        for (int i = 0; i < 7; i++) {  // ferns on the spine
            V2 p{-56.f + 17 * i, -34.f - 5 * std::sin(i * 0.6f)};
            // With y downwards, -1.57 points straight up, so the three fronds lean back, stand
            // nearly upright and lean forward.
            for (float a : {-2.3f, -1.75f, -1.15f}) {
                V2 tip = p + Polar(a + 0.05f * std::sin(2 * Pi * c.time + i), 38 + 9 * std::sin(i * 2.3f)),
                   bend = Mix(p, tip, 0.6f) + V2{0, -5};
                std::vector<Path> frond{Tube({{p, 1.7f}, {bend, 1.3f}, {tip, 0.2f}})};
                // Leaflets shrink towards the tip: the long point is 17.1 units out at 0.25 but
                // only 5.9 at 0.84. Their roots rise from the straight line by a sine arch of up
                // to 5, to keep close to the bent stem.
                for (float k : {0.25f, 0.4f, 0.55f, 0.7f, 0.84f})
                    for (float side : {-1.f, 1.f}) {
                        V2 o = Mix(p, tip, k) + V2{0, -5 * std::sin(Pi * k)},
                           d = Turned(side * 0.85f).Dir(Unit(tip - p));
                        frond.push_back(
                            Tube({{o, 0.8f}, {o + d * (8 * (1.15f - k)), 2.2f}, {o + d * (19 * (1.15f - k)), 0}}));
                    }
                g.Part(frond, fern);
            }
        }
        std::vector<Path> blanket{Shape({{-66, -24},
                                         {-58, -37},
                                         {-30, -38},
                                         {0, -33},
                                         {30, -42},
                                         {52, -42},
                                         {50, -30},
                                         {36, -26},
                                         {28, -33},
                                         {16, -18},
                                         {6, -26},
                                         {-10, -20},
                                         {-22, -30},
                                         {-36, -17},
                                         {-48, -27}})};
        // Runs along the upper edge of the blanket, about a unit outside it, and joins the same
        // part. A change to that edge has to be made here too.
        blanket += Tufts(Line({{-66, -26}, {-58, -37}, {-30, -39}, {0, -34}, {30, -43}, {52, -43}}), 13, 8, 0.4f);
        g.Part(blanket, pad, [&] {
            for (int i = 0; i < 16; i++) {
                // Multiples of 0.618 and 0.37, wrapped at 1, scatter the marks evenly without
                // chance, so they stay still between frames. Mark 1 lands at about (10.9, -27.9).
                V2 p{-62.f + 118 * std::fmod(i * 0.618f, 1.f), -36.f + 22 * std::fmod(i * 0.37f, 1.f)};
                g.Stroke({p, p + V2{4, -5}}, pad.ramp.light, 0.5f, 2.6f, 0.4f);
            }
        });
        // The else further down belongs to this if, which works only while the loop is a single
        // statement; a second one needs braces.
        if (nm)  // bark armour
            for (float x : {-44.f, -16.f, 14.f})
                g.Part(
                    Shape({{x - 13, -30, C}, {x + 12, -33, C}, {x + 15, -10}, {x + 4, 4, C}, {x - 12, -8}}), wood, [&] {
                        for (float d : {-6.f, 2.f, 9.f})
                            g.Stroke(Line({{x + d, -32}, {x + d + 2, -16}, {x + d, 0}}), wood.ramp.deep, 1, 2.2f, 0.6f);
                    });
        else
            for (const V2& p : {V2{-36, -24}, V2{22, -28}}) PaintBlossom(g, p, 0.8f, White, Hex(0xf8d060));
    };
    return MakeBeast(s);
}

}  // namespace Veltrane::Figures
