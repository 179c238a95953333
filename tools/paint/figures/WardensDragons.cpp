// The dragon with a moon in her belly, and the dragon of whom only bones are left.
#include "Bits.h"
#include "Dragon.h"
#include "Wardens.h"

namespace Veltrane::Figures {

namespace {
// Builds two dragons out of data and callbacks: each function fills a DragonStyle and hands it to
// MakeDragon, which returns the Creature. The body is a chain of dots from tail tip to neck, so
// the place and thickness of the silhouette sit in one table. The callbacks add what is special to
// each dragon; wear is given a Spot and paints just what belongs in that layer. nm swaps colours
// and changes details. Motions driven by time repeat after one whole unit, and a new one has to do
// the same to keep the loop closed.
const Rgb White = Hex(0xffffff);
}

std::unique_ptr<Creature> MakeMoonDragon(bool nm) {
    const Rgb moon = nm ? Hex(0xff4a4a) : Hex(0xfff2b0), halo = nm ? Hex(0xff3a4a) : Hex(0x8ac0ff);
    DragonStyle s;
    s.face =
        nm ? DragonFace{Hex(0x3a3450), Hex(0x6a5a74), Hex(0x7a3a58), {Hex(0xff6a5a)}, Hex(0xb08a9a), Horns::Single}
           : DragonFace{Hex(0x6f9cd2), Hex(0xc4dcf4), Hex(0x3f6cb8), {Hex(0xffe07a)}, Hex(0xf4f0e0), Horns::Single};
    // Tail tip first. The radius swells to 42 at the belly and falls to 16 at the neck, whose last
    // dot at (18, -192) must stay near s.head or the two come apart.
    s.body = {{{-128, -66}, 1.5f}, {{-124, -30}, 7}, {{-88, -14}, 14}, {{-42, -26}, 25}, {{2, -50}, 42},
              {{22, -98}, 30},     {{-4, -134}, 22}, {{-4, -170}, 18}, {{18, -192}, 16}};
    s.head = {34, -198};
    s.headSize = 1.02f;
    s.torn = nm;
    s.glow = nm ? Hex(0xff5a6a) : Hex(0x9ad0ff);
    // Painted from the wide glow inwards, the moon's disc covering the middle of the halos. The
    // pulse scales all of it about the local origin: breath aside, the moon's radius of 29 becomes
    // 31.9 at full charge.
    s.heart = [=](Painter& g, const Cue& c) {
        float pulse = 1 + 0.03f * c.Breath() + 0.1f * c.charge;
        At here(g, Scaled(pulse, pulse));
        g.Glow(Ellipse({2, 4}, 33, 33), halo, 18, 0.9f, 0.05f);
        g.Soft(Ellipse({2, 4}, 42, 42), Mix(halo, Hex(0x2a4a9a), nm ? 0.f : 0.35f), 8, 0.7f);
        g.Soft(Ellipse({2, 4}, 34, 34), Mix(moon, halo, 0.3f), 4, 0.8f);
        g.Flat(Ellipse({2, 4}, 29, 29), moon);
        g.Soft(Ellipse({-7, 11}, 20, 20), Mix(moon, nm ? Hex(0x7a1020) : Hex(0xd8c890), 0.55f), 9, 0.8f);
        for (const Dot& d : {Dot{{10, -6}, 6}, {{-9, 3}, 4.5f}, {{9, 16}, 5}, {{-2, -12}, 3}, {{19, 5}, 3}})
            g.Flat(Ellipse(d.p, d.r, d.r * 0.86f), Mix(moon, nm ? Hex(0x8a1a2a) : Hex(0xc8b48a), 0.6f), 0.75f);
        g.Stroke(Ellipse({2, 4}, 29, 29), Mix(moon, White, 0.7f), 1.6f, 1.6f, 1.6f);
    };
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        if (nm && (spot == Spot::Body || spot == Spot::Head))  // ink runs from her
            for (int i = 0; i < 6; i++) {
                V2 p = spot == Spot::Head ? V2{22.f + 7 * i, 14.f - 1.5f * i}
                                          : V2{-52.f + 17 * i, 30 + 9 * std::sin(0.6f * i)};
                // The first sine gives each drip its own length and the second only stretches it
                // by 2 either way: the first drip on the body varies between 13 and 17.
                float len =
                    (spot == Spot::Head ? 9 : 15) + 8 * std::sin(i * 2.3f) + 2 * std::sin(2 * Pi * (c.time + i * 0.2f));
                g.Part(Tube({{p, 3.6f}, {p + V2{0, len * 0.6f}, 1.8f}, {p + V2{0, len}, 3}}),
                       LookOf(Hex(0x17131f), 2, 1));
            }
        if (spot == Spot::Head) {  // lotus caught in the mane
            const V2 at[] = {{-40, 14}, {-52, -12}, {-30, -30}};
            for (int i = 0; i < 3; i++) {
                V2 p = at[i] + V2{0, 2 * std::sin(2 * Pi * (c.time + i * 0.3f))};
                g.Part(Tube({{p, 2}, {p + V2{-12, 18}, 1.8f}, {p + V2{-10, 38}, 1}}),
                       LookOf(Hex(nm ? 0x3a3a34 : 0x5a9a6a), 2, 1.3f));
                At here(g, Moved(p) * Turned(-0.5f + 0.4f * i) * Scaled(0.8f, 0.8f));
                Look petal = LookOf(nm ? Hex(0x5a2a3a) : Hex(0xffb0cc), 4, 1.5f);
                // Outer petals first and the upright one last, so the middle lies on top.
                for (float a : {-1.1f, 1.1f, -0.55f, 0.55f, 0.f}) {
                    At leaf(g, Turned(a));
                    g.Part(Shape({{0, 4, C}, {-8, -9}, {0, -25, C}, {8, -9}}), petal);
                }
            }
        }
        if (spot != Spot::Behind) return;
        for (int i = 0; i < 7; i++) {  // water, or ink, that falls upwards and comes back
            // Height follows half a sine, 30 at both ends and -40 at t 0.5, so the wrap of t shows
            // no jump. Multiples of 0.618 scatter x between -70 and 80: the second drop lands near
            // 23.
            float t = std::fmod(c.time + i * 0.37f, 1.f), x = -70.f + 150 * std::fmod(i * 0.618f, 1.f);
            Path drop = Ellipse({x, 30 - 70 * std::sin(Pi * t)}, 3.4f, 4.6f, 0, 14);
            if (nm)
                g.Part(drop, LookOf(Hex(0x1a1626), 2, 1));
            else
                g.Part(drop, LookOf(Hex(0xbfe6ff), 2, 1));
        }
    };
    return MakeDragon(s);
}

std::unique_ptr<Creature> MakeBoneDragon(bool nm) {
    const Rgb fire = nm ? Hex(0x9a5aff) : Hex(0xff6aa0);
    DragonStyle s;
    // Filled by position, so the order must match the members of DragonFace.
    s.face = {nm ? Hex(0x4a4458) : Hex(0xf0e6d8),
              nm ? Hex(0x4a4458) : Hex(0xf0e6d8),
              fire,
              {nm ? Hex(0xc08aff) : Hex(0xff9ac0)},
              nm ? Hex(0x6a6078) : Hex(0xd8c8b0),
              Horns::Antlers,
              true,
              1,
              fire};
    s.body = {{{-136, -20}, 2}, {{-112, -48}, 7}, {{-70, -50}, 13}, {{-34, -24}, 20},  {{10, -22}, 26},
              {{44, -54}, 27},  {{32, -98}, 24},  {{-8, -126}, 18}, {{-12, -164}, 13}, {{14, -190}, 11}};
    s.head = {32, -198};
    s.headSize = 1.05f;
    s.torn = nm;
    s.bones = true;
    s.glow = fire;
    s.sway = 7;
    s.wear = [=](Painter& g, Spot spot, const Cue& c) {
        if (spot == Spot::Behind)
            for (int i = 0; i < 9; i++) {  // threads of water that flow up to the sky
                float x = -150.f + 30 * i, t = std::fmod(c.time + i * 0.29f, 1.f),
                      top = -190.f + 40 * std::sin(i * 1.7f);
                Path p;
                // Nine points are needed, since p[4] and p[8] are read below as the middle and the
                // end.
                for (int k = 0; k <= 8; k++)
                    p.push_back({x + 5 * std::sin(k * 0.9f + 2 * Pi * c.time + i), 50 + (top - 50) * k / 8.f});
                g.Glow(Ribbon(Spine({{p[0], 0.4f}, {p[4], 1.6f}, {p[8], 0.2f}}, 4)), nm ? Hex(0x8a6aff) : Hex(0x9ad8ff),
                       2, 0.5f);
                // The bead travels the straight line between the thread's ends, not its wave. Its
                // strength follows a half sine that is zero at both ends, which hides the jump
                // back when t wraps.
                V2 q = Mix(p[0], p[8], t);
                g.Glow(Ellipse(q, 2.2f, 5, 0, 12), White, 2, 0.8f * std::sin(Pi * t));
            }
        if (spot == Spot::Head) {  // the one reversed scale at the throat
            At here(g, Moved({-10, 38}) * Turned(0.3f));
            Look gold = LookOf(nm ? Hex(0xc83a3a) : Hex(0xf2c04a), 5, 1.9f, 0.3f);
            // Charge lifts the glow from 0.6 to 1; it goes in before the scale, which then covers
            // its middle.
            g.Glow(Ellipse({0, 0}, 17, 20), nm ? Hex(0xff3a4a) : Hex(0xffd86a), 10, 0.6f + 0.4f * c.charge);
            g.Part(Shape({{0, 20}, {-15, 8}, {-14, -10}, {0, -22, C}, {14, -10}, {15, 8}}), gold, [&] {
                for (float r : {6.f, 12.f})
                    g.Stroke(
                        Line(
                            {{-r, 12 - r * 0.4f}, {-r * 0.9f, -r}, {0, -r * 1.5f}, {r * 0.9f, -r}, {r, 12 - r * 0.4f}}),
                        gold.ramp.light, 0.8f, 2, 0.8f);
                if (nm) g.Stroke(Line({{-8, -20, C}, {2, -6, C}, {-5, 3, C}, {6, 20, C}}, 1), Hex(0xfff0a0), 1, 3, 1);
            });
        }
    };
    return MakeDragon(s);
}

}  // namespace Veltrane::Figures
